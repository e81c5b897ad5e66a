#include "Classes/buildings/BuildingSwitches.h"

#include "Classes/core/DvConfig.h"

int getBuildingMaxLevel(const std::string& category, const std::string& kind) {
  return json::intAt(DvConfig::shared()->getMessageConfig(), "buildSwitch", category, kind);
}
