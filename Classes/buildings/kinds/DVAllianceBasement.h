// The headquarters of the alliance's base.
#pragma once

#include "Classes/buildings/kinds/DVBasement.h"

class DVAllianceBasement : public DVHeadquarters {
 public:
  void setLevel(int level) override;
};
