// The levels of the alliance's technologies and what they multiply.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

class AllianceTechInfo : public Object {
 public:
  static AllianceTechInfo* shareInstance();
  float getAllianceBuff(int id) const;
};
