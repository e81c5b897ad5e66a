/*
 * Sends the player's words as a request for troops and starts the wait for the next one. The time
 * is noted at once, before a reply can tell how it went, and noteUndo is left a callback that sets
 * it back to 0.
 */
#include "Classes/ui/alliance/ApplyAllianceSoldier.h"

#include <algorithm>

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DvGM.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"

bool ApplyAllianceSoldier::init() {
  initWords({.text = "needalliancesoldier", .mostCharacters = 24, .fieldY = 30, .buttonsY = -120});
  addLabel(frame_, tr("action_reinforcements_lab"), fromMiddle(0, 185),
           {.size = 30, .color = kPaleBlue, .fit = 500});
  return true;
}

void ApplyAllianceSoldier::askAlliance(std::string words) {
  std::ranges::replace(words, '&', '*');
  cheer("reinapplyed");
  NetAPI::shareInstance()->applyForSoldier(words);
  NetAPI::shareInstance()->noteUndo([] { noteCall(0); });
  noteCall(serverTime());
}

void ApplyAllianceSoldier::noteCall(int second) {
  // Without a base nothing is noted, and the building menu is not opened again either.
  BaseBody* home = currentBody(true);
  if (!home) return;
  home->setLastAllianceTime(second);
  if (DVBuilding* bastion = home->getBuildingSystem()->getBuildingByInfo("bastion", "b1"))
    bastion->showBuildingTip();
  if (DVBuilding* chosen = DvGM::shared()->getLightBuilding())
    BuildingOpUICtrl::openBuildOperateMenuWithBuilding(chosen, 0);
}
