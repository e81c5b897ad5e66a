// The smithy.
#pragma once

#include "Classes/ui/common/DVUIController.h"

// Adds nothing to DVUIController but a static create.
class SmithUIController : public DVUIController {
 public:
  static SmithUIController* create();
};
