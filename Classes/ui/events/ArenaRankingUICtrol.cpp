/*
 * Finds the arena window through the OpenWindow template, which is told the class as its
 * parameter, so the class itself declares no static pointer to the window.
 */
#include "Classes/ui/events/ArenaRankingUICtrol.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

ArenaRankingUICtrol* ArenaRankingUICtrol::shared() { return OpenWindow<ArenaRankingUICtrol>::shared(); }
void ArenaRankingUICtrol::reloadInitValue(const Json::Value& reply) { NOT_BUILT(); }
void ArenaRankingUICtrol::reloadInitBaoMingValue(const Json::Value& reply) { NOT_BUILT(); }
void ArenaRankingUICtrol::reloadRewardValue(const Json::Value& reply) { NOT_BUILT(); }
void ArenaRankingUICtrol::reloadCDValue(const Json::Value& reply) { NOT_BUILT(); }
void ArenaRankingUICtrol::reloadNumValue(const Json::Value& reply) { NOT_BUILT(); }

ArenaRankingUICtrol* ArenaRankingUICtrol::create() { NOT_BUILT(); return {}; }
