// Replies of the rankings, the individual contest, the arena and the elite campaign.
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/net/Forward.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/Rewards.h"
#include "Classes/ui/events/DVAdvancedBattlefieldNode.h"
#include "Classes/ui/events/arena/ArenaRankingUICtrol.h"
#include "Classes/ui/events/contest/HallOfFameUIController.h"
#include "Classes/ui/events/contest/IndividualRewardNode.h"
#include "Classes/ui/events/contest/IndividualUIController.h"
#include "Classes/ui/events/contest/QualifyingNode.h"
#include "Classes/ui/events/contest/individualSchedule.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/social/MessageUICtrol.h"
#include "Classes/ui/social/RankingUIController.h"

// The handlers that use forward() keep no copy of the reply: they name the window's method that
// takes it and leave the delivery to forward().
void NetAPI::intoRankCtrl(const Json::Value& reply) { forward(&RankingUIController::reloadTabelView, reply); }
void NetAPI::reloadAllianceRanking(const Json::Value& reply) {
  forward(&RankingUIController::reloadAllianceRanking, reply);
}
void NetAPI::intoHallOfFame(const Json::Value& reply) {
  forward(&HallOfFameUIController::reloadHallOfFame, reply);
}
void NetAPI::intoIndividual(const Json::Value& reply) {
  forward(&IndividualUIController::reloadTabelView, reply);
}
void NetAPI::intoSchedule(const Json::Value& reply) { forward(&individualSchedule::reloadTabelView, reply); }
void NetAPI::reLoadIndividualRewardData(const Json::Value& reply) {
  forward(&IndividualRewardNode::reloadData, reply);
}
// Goes to a static method of the node instead of through forward(), so no instance has to be found
// first.
void NetAPI::reLoadIndividualReward(const Json::Value& reply) { IndividualRewardNode::addReward(reply); }
void NetAPI::intoArenaRankingInit(const Json::Value& reply) {
  forward(&ArenaRankingUICtrol::reloadInitValue, reply);
}
void NetAPI::intoArenaBaoMingInit(const Json::Value& reply) {
  forward(&ArenaRankingUICtrol::reloadInitBaoMingValue, reply);
}

void NetAPI::intoQualifying(const Json::Value& reply) {
  IndividualUIController* window = IndividualUIController::shared();
  // Without the window the reply is dropped as a whole, and the ranking value kept in DvGM stays
  // as it was.
  if (!window) return;
  if (auto* tab = window->child<QualifyingNode>(IndividualUIController::kQualifyingPage))
    tab->reloadData(reply);
  // Set even if the qualifying page is not there. The page has taken the reply before this, so
  // during its reloadData() DvGM still holds the former value; intoPlayer() overwrites the same
  // field when a search succeeds.
  DvGM::shared()->setRankingResFix(json::at(reply, "d", "rc"));
}

void NetAPI::reloadAdvancedBattlefieldInfo(const Json::Value& reply) {
  const auto* centre = onHud<MessageUICtrol>(hud::kMessageCentre);
  // Two lookups can fail here, the message centre on the HUD and its page; either one leaves tab
  // null, and the reply is dropped.
  if (auto* tab = centre ? centre->pageOf<DVAdvancedBattlefieldNode>(MessageUICtrol::kEliteStages) : nullptr)
    tab->reloadData(reply);
}

// A reward reply whose "flag" is false adds nothing, yet it still goes on to reloadRewardValue().
void NetAPI::intoArenaShuaXinUpdate(const Json::Value& reply, int kind) {
  // What was won counts whether or not the window is still open.
  if (kind == kArenaReward && json::boolAt(reply, "d", "flag")) addRewards(json::at(reply, "d", "r"));
  // A kind that is neither kArenaReward nor kArenaCoolDown ends in reloadNumValue(), so a new kind
  // needs its own branch here.
  forward(kind == kArenaReward     ? &ArenaRankingUICtrol::reloadRewardValue
          : kind == kArenaCoolDown ? &ArenaRankingUICtrol::reloadCDValue
                                   : &ArenaRankingUICtrol::reloadNumValue,
          reply);
}
