// Replies about the alliance: membership, messages, donations, war and instance.
#include <algorithm>

#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/Forward.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/Rewards.h"
#include "Classes/ui/alliance/AllianceDonateSoldierNode.h"
#include "Classes/ui/alliance/AllianceUICtrl.h"
#include "Classes/ui/alliance/OwnAlliance.h"
#include "Classes/ui/alliance/ViewAllianceInfo.h"
#include "Classes/ui/alliance/instance/AllianceInstanceUICtrl.h"
#include "Classes/ui/alliance/war/AllianceBattleBuildItem.h"
#include "Classes/ui/alliance/war/AllianceBattleReportUICtrl.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/social/ChatView.h"
#include "Classes/ui/social/RankingUIController.h"

namespace {

// The member base on the war map that got the troops.
AllianceBattleBuildItem* receiver(int id) {
  // The selected base is tried first, which spares the search through the map. The result is null
  // when no war map is open or no base on it has this id, so callers must test it.
  AllianceBattleBuildItem* selected = DvGM::shared()->getSelectAllianceItem();
  if (selected && selected->getId() == id) return selected;
  if (const AllianceBattleBody* map = DvGM::shared()->getAllianceBattle())
    for (AllianceBattleBuildItem* item : map->getItems())
      if (item && item->getId() == id) return item;
  return nullptr;
}

// The second at which the player last became an officer or the chairman, as the alliance's news tell.
int lastAppointment(const Json::Value& news) {
  // Values of an entry's "c"; entries of other kinds are passed over.
  constexpr int kMadeChairman = 8, kMadeOfficer = 9;
  int last = 0;
  for (const Json::Value& entry : json::at(news, "d", "info"))
    if (const int kind = json::intAt(entry, "c");
        isOwnId(json::intAt(entry, "id")) && (kind == kMadeChairman || kind == kMadeOfficer))
      last = std::max(last, json::intAt(entry, "t"));
  // Still 0 when no entry tells of an appointment of this player, which is lower than any real
  // time. With appointments at 100 and 250 it is 250, whatever their order in the list.
  return last;
}

}  // namespace

// Membership is read from the reply only when no list view has taken it.
void NetAPI::handleAllianceCtrl(const Json::Value& reply) {
  if (!forward(&AllianceUICtrl::reloadAllianceListView, reply)) readMembership(json::get(reply, "d"));
}

// The chain stops at the first window that takes the reply, so the order of the lines decides who
// gets it when several are open. With none open it is dropped.
void NetAPI::handleAllicaneInfo(const Json::Value& reply) {
  forward(&AllianceUICtrl::reloadInfoAllianceView, reply) ||
      forward(&RankingUIController::reloadAllianceInfo, reply) ||
      forward(&ViewAllianceInfo::reloadAllianceMember, reply);
}

void NetAPI::reloadAllianceRevengeList(const Json::Value& reply) {
  forward(&AllianceUICtrl::reloadRevengeListValue, reply);
}

// The reply is of use only while the report window is in its slot; otherwise it is dropped.
void NetAPI::reloadAllianceBattleReport(const Json::Value& reply) {
  if (auto* window = onHud<AllianceBattleReportUICtrl>(hud::kWarReport)) window->reloadData(reply);
}

void NetAPI::intoAllianceInstance(const Json::Value& reply) {
  if (auto* window = onHud<AllianceInstanceUICtrl>(hud::kInstance)) window->reloadData(reply);
}

void NetAPI::requestexchangeFubenReward(const Json::Value& reply) {
  addRewardsWithToast(json::at(reply, "d", "reward"));
}

// Besides storing the news, this compares them with the previous ones to notice that the player's
// membership or rank has changed, and then asks for the alliance anew.
void NetAPI::initAllianceInfoMessageData(const Json::Value& reply) {
  const auto hasNews = [](const Json::Value& news) { return json::size(json::at(news, "d", "info")) > 0; };
  // A copy, taken before the new news replace the old: both are compared further down.
  const Json::Value known = DvGM::shared()->getallianceInfoMessage();
  // Without earlier news there is nothing to compare with, and an old appointment would pass for a
  // new one. If the known news end at 500, an appointment at 800 counts, while the one at 500 seen
  // again does not.
  const bool appointed = json::has(known, "d") && lastAppointment(reply) > lastAppointment(known);
  DvGM::shared()->setallianceInfoMessage(reply);
  if (ChatView* chat = ChatView::sharedChat()) chat->refreshAllianceInfoMessage();
  // Only members get any: who gets the first has been accepted meanwhile, and who gets none any more may have
  // been sent away.
  const bool changed = ownAllianceId() == 0 ? hasNews(reply) : hasNews(known) && !hasNews(reply);
  // A member whose news were empty before and still are causes no request, and neither does a
  // player without an alliance who gets none.
  if (changed || appointed) getAllianceLogs();
}

// The reply only tells that something is new; the messages take a request of their own.
void NetAPI::isHaveNewMessage(const Json::Value& reply) {
  if (json::boolAt(reply, "d", "flag")) getAllianceInfoMessage();
}

// The founder is chairman at once, so the rank is set here and not read from the reply.
void NetAPI::createAllianceCallback(const Json::Value& reply) {
  setOwnAlliance(json::at(reply, "d", "m"), kChairman);
  cheer("Alliance_complete");
}

// The tests run from the strongest result to the weakest: an alliance with an id means that the
// player is in, and only without one do the flags of an application count.
void NetAPI::handleJoinedAlliance(const Json::Value& reply) {
  const Json::Value& data = json::get(reply, "d");
  const Json::Value& alliance = json::get(data, "info");
  if (json::intAt(alliance, "id") != 0) {
    setOwnAlliance(alliance);
    cheer("Alliance_joined");
  } else if (json::boolAt(data, "aFlag")) {
    toast("haveaapplyalliance");
  } else if (json::boolAt(data, "flag")) {
    cheer("Alliance_applyed");
  } else {  // it has closed since, or another one has accepted him
    toast("AllianceSkillErrorTip1");
    getAllianceLogs();
  }
}

// The null alliance clears the membership, and the rank must go back with it, or a former chairman
// would keep his. The time of leaving is noted by the game's own clock.
void NetAPI::handleLeaveAlliance() {
  setOwnAlliance(json::kNull, kPlainMember);
  DvGM::shared()->setEditAllianceTime(getTimeStamp());
}

// One reply stands for one soldier given. It is booked on the player's own troops first, and then
// the panel and the base that received it are refreshed.
void NetAPI::donateSoldier(const Json::Value& reply) {
  DvGM* game = DvGM::shared();
  const Json::Value& data = json::get(reply, "d");
  AllianceDonateSoldierNode* panel = AllianceDonateSoldierNode::share();
  // Comes before the test for failure, because a refused donation can also bring the notice about
  // lack of room.
  callBackToApplyForSoldier(reply);
  // The kind of troop is the key of an entry in "bds", not its value, and only the first key is
  // used.
  const auto kinds = json::members(json::get(data, "bds"));
  const SoldierConfig* army = currentSoldierConfig(true);
  SoldierModel* troop = army && !kinds.empty() ? army->getSoldierModelWithName(kinds.front()) : nullptr;
  NetAccount* account = ownAccount();
  if (!json::boolAt(data, "flag") || !troop || !account) {  // nothing was given: the panel may try again
    if (panel) panel->setCurDonateNum(panel->getCurDonateNum() - 1);
    return;
  }

  // Achievement, daily task and experience count only while no war map is open.
  if (!game->getAllianceBattle()) {
    AchievementInfo::shareInstance()->setAchievementAdd(kAchieveDonations, 1);
    DailyTaskInfo::shareInstance()->setDailyTaskAdd("b2", 1);
    account->setXp(addClamped(account->getXp(), json::intAt(data, "addXp")));
  }
  if (ChatView* chat = ChatView::sharedChat()) chat->refreshWithJson(reply);
  // The local count may already be at 0, and must not fall below it.
  troop->setC(std::max(troop->getC() - 1, 0));
  // The soldier's housing is freed: with a population of 100 and a house of 5, 95 remain. During
  // an alliance battle the population stays as it is, though the troop count has fallen.
  if (!game->getIsAllianceBattle())
    account->setPopulation(addClamped(account->getPopulation(), -static_cast<int64_t>(troop->getHouse())));
  if (panel) panel->donateSoldierInfo(reply);

  // In the player's own base the tips about soldiers are brought up to date. Elsewhere the base
  // named by "tid" is refreshed, if it can still be found.
  if (game->getCurIsPlayer())
    game->gettipsSystem()->soldierTipsWithBuilding();
  else if (AllianceBattleBuildItem* item = receiver(json::intAt(data, "tid")))
    item->callbacktorefresh(reply);
}

// Also run for each answer to a donation, so it must stay silent unless "bfull" is set.
void NetAPI::callBackToApplyForSoldier(const Json::Value& reply) {
  const Json::Value& data = json::get(reply, "d");
  if (!json::boolAt(data, "bfull")) return;
  // With a "max" of 30 and 25 used, the message names 5 free places; with 30 used it says that
  // there is no room at all.
  const int free = addClamped(json::intAt(data, "max"), -static_cast<int64_t>(json::intAt(data, "used")));
  if (free == 0)
    toast("AllianceMessage_populationFull");
  else
    toast("AllianceMessage_populationFullLast", free);
}
