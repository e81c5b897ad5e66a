/*
 * Answers from the message config what is switched on, and combines that with the shown base to
 * tell whether a building can be put up.
 */
#include "Classes/buildings/BuildingSwitches.h"

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DvConfig.h"
#include "Classes/map/CurrentBody.h"

int getBuildingMaxLevel(const std::string& category, const std::string& kind) {
  return json::intAt(DvConfig::shared()->getMessageConfig(), "buildSwitch", category, kind);
}

bool getIsCanBuild(const std::string& category, const std::string& kind) {
  const DVBuildingSystem* buildings = shownBuildingSystem();
  // The basement level needed is read from the entry of the building's level 1, whatever levels
  // come later.
  const int needed = json::intAt(DvConfig::shared()->getBuildingConfig(), category, kind, "1", "_need",
                                 "basement.basement", 0);
  return buildings && !buildings->getBuildingByInfo(category, kind) &&
         buildings->getBasementLevel() >= needed && getBuildingMaxLevel(category, kind) >= 1;
}

bool isSwitchedOn(const std::string& feature) {
  for (const Json::Value& entry : json::get(DvConfig::shared()->getMessageConfig(), "switch"))
    if (json::toText(entry) == feature) return true;
  return false;
}
