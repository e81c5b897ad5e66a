#include "Classes/battle/BattleReplayMgr.h"

#include "engine/base/Log.h"

Json::Value BattleReplayMgr::getLastReplayJsonData() {
  NOT_BUILT();
  return {};
}
