#include "Classes/ui/social/RankingUIController.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

RankingUIController* RankingUIController::shared() { return OpenWindow<RankingUIController>::shared(); }
void RankingUIController::reloadTabelView(const Json::Value& reply) { NOT_BUILT(); }
void RankingUIController::reloadAllianceRanking(const Json::Value& reply) { NOT_BUILT(); }
void RankingUIController::reloadAllianceInfo(const Json::Value& reply) { NOT_BUILT(); }

RankingUIController* RankingUIController::create() { NOT_BUILT(); return {}; }
