// The discounts of the upgrade event: a page of the message centre.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVFullSpeedUpgradeNode : public Layer {
 public:
  CREATE(DVFullSpeedUpgradeNode)
  bool init() override;
};
