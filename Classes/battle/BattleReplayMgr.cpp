/*
 * Gathers the parts of a replay into one JSON object and deals a received one out again. Both
 * directions go through the same owners: buildings, soldiers, thrown alliance units and magic,
 * with the time and the highest destruction added here. The last reply and that maximum are shared
 * by the whole program and keep their values until they are set again.
 */
#include "Classes/battle/BattleReplayMgr.h"

#include <algorithm>

#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/DVMagicManager.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Json.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"

namespace {
Json::Value lastReply;
int maxDp = 0;
}  // namespace

Json::Value BattleReplayMgr::getReplayJson() {
  Json::Value replay(Json::objectValue);
  if (DVBuildingSystem* buildings = currentBuildingSystem(false)) buildings->getBuildingJson(replay);
  Soldiers::getSoldierJson(replay);
  Soldiers::getThrowAllianceJson(replay);
  DVMagicManager::getMagicJson(replay);
  replay["time"] = CommandUI::getBattlePassTime();
  replay["dp"] = maxDp;
  return replay;
}

void BattleReplayMgr::initReplayJson(const Json::Value& reply) {
  // The reply is copied first, so that the reference taken below points into the kept copy and not
  // into the caller's object.
  lastReply = reply;
  const Json::Value& replay = json::at(lastReply, "d", "replay");
  if (DVBuildingSystem* buildings = currentBuildingSystem(false)) buildings->initReplayData(replay);
  Soldiers::initReplayData(replay);
  Soldiers::initThrowAllianceData(replay);
  DVMagicManager::initReplayData(replay);
  CommandUI::setReplaySubTime(json::intAt(replay, "time"));
  // Goes through the setter, which brings a value outside 0 to 100 back into range.
  setMaxDp(json::intAt(replay, "dp"));
}

Json::Value BattleReplayMgr::getLastReplayJsonData() { return lastReply; }
int BattleReplayMgr::getMaxDp() { return maxDp; }
void BattleReplayMgr::setMaxDp(int percent) { maxDp = std::clamp(percent, 0, 100); }
