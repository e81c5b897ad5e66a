// The units in the field.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

class Soldiers : public Object {
 public:
  static void disposeAll();
};
