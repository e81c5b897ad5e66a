#include "Classes/net/NetAPI.h"

#include <algorithm>
#include <climits>
#include <functional>
#include <span>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/Forward.h"
#include "Classes/net/Loss.h"
#include "Classes/net/Rewards.h"
#include "Classes/net/RoutedActions.h"
#include "Classes/net/TimeAway.h"
#include "Classes/ui/alliance/AllianceUICtrl.h"
#include "Classes/ui/alliance/OwnAlliance.h"
#include "Classes/ui/army/DVTransformSoldier.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/events/contest/IndividualUIController.h"
#include "Classes/ui/hero/HeroItemNode.h"
#include "Classes/ui/hero/RecruitHeroNode.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/ShopUICtrol.h"
#include "engine/base/Log.h"
#include "engine/base/Singleton.h"
#include "engine/scene/Director.h"
#include "engine/script/Script.h"
#include "engine/system/HttpClient.h"
#include "engine/system/Notifications.h"

NetAPI* NetAPI::shareInstance() { return Singleton<NetAPI>::get(); }

NetAPI* NetAPI::create(const std::string& pid, const std::string& mid) {
  NetAPI* api = shareInstance();
  api->setUserPid(pid);
  api->setUserMid(mid);
  api->setLoginStamp(0);
  api->apart_.clear();
  return api;
}

void NetAPI::destroyInstance() {
  const auto last = RefPtr<NetAPI>::adopt(Singleton<NetAPI>::existing());
  Singleton<NetAPI>::set(nullptr);
}

namespace {

constexpr char kSentAwayText[] = "kickoutTip", kNoRightText[] = "allianceErrorTip4";

// What happens with a reply that arrived in good order. HomeOnly ones mean nothing while the player is away
// from the own base; what has no row goes to the scripts.
constexpr bool HomeOnly = true;
struct ReplyRoute {
  const char* action;
  std::function<void(NetAPI*, const Json::Value&)> handle;
  bool homeOnly = false;
};

void executeRequestCallBack(NetAPI* api, const Json::Value& reply) {
  if (const int handler = api->getScriptRequestHandler())
    Script::shared().callFunction(handler, json::styled(reply));
}

void equipmentUpgraded(NetAPI*, const Json::Value& reply) {
  Notifications::shared().post(notice::kEquipmentForged, std::to_string(json::intAt(reply, "d", "status")));
}

void gemUpgraded(NetAPI*, const Json::Value& reply) {
  const bool done = json::intAt(reply, "d", "status") == 1;
  Notifications::shared().post(notice::kGemsForged, done ? json::textAt(reply, "d", "newDiamondName") : "0");
}

void troopsCalled(NetAPI* api, const Json::Value& reply) {
  DailyTaskInfo::shareInstance()->setDailyTaskAdd("b1", 1);
  executeRequestCallBack(api, reply);
}

void heroPointsWon(NetAPI*, const Json::Value& reply) {
  const int points = json::intAt(reply, "d");
  if (SoldierConfig* army = currentSoldierConfig(true)) army->setJifen(addClamped(army->getJifen(), points));
  showCheer(tr("addjifen") + " x" + amountText(points));
}

void warRewarded(NetAPI*, const Json::Value& reply) { addRewardsWithToast(json::at(reply, "d", "good")); }

void warMapChanged(NetAPI*, const Json::Value& reply) {
  AllianceBattleBody* map = DvGM::shared()->getAllianceBattle();
  if (map && DvGM::shared()->getIsAllianceBattle()) map->refreshwithJson(reply);
}

// The new hero is also shown when the window that asked for him has closed.
template <class Window>
std::function<void(NetAPI*, const Json::Value&)> newHero(void (Window::*show)(const Json::Value&)) {
  return [show](NetAPI*, const Json::Value& reply) {
    const Json::Value& hero = json::at(reply, "d", "d");
    if (!forward(show, hero)) HeroItemNode::present(hero);
  };
}

// Calls the handler only when "d"."flag" says that the request has worked.
std::function<void(NetAPI*, const Json::Value&)> ifDone(void (NetAPI::*handle)(const Json::Value&)) {
  return [handle](NetAPI* api, const Json::Value& reply) {
    if (json::boolAt(reply, "d", "flag")) (api->*handle)(reply);
  };
}

std::function<void(NetAPI*, const Json::Value&)> arena(NetAPI::ArenaUpdate kind) {
  return [kind](NetAPI* api, const Json::Value& reply) { api->intoArenaShuaXinUpdate(reply, kind); };
}

std::span<const ReplyRoute> routes() {
  static const ReplyRoute kRoutes[] = {
      {"init.getUserinfo", &NetAPI::getUserInfoEnd},
      {"c.updateStatus", &NetAPI::handleStatus},

      {"fun.initArmFriend", &NetAPI::intoAttack},
      {"user.initAttackBarrier", &NetAPI::intoAttack},
      {"user.initFriend", &NetAPI::intoAttack},
      {"user.replayBattle", &NetAPI::intoAttack},
      {"fun.initFubenInfo", &NetAPI::intoAttack},
      {"alliance.initAllianceBasement", &NetAPI::enterAllianceBase},
      {"active.getA245Details", &NetAPI::reloadAllianceBattle},
      {"active.getA245FlushDetails", warMapChanged},
      {"user.refreshBattle", &NetAPI::intoPlayer},
      {"fun.freshRankingBattle", &NetAPI::intoPlayer},
      {"alliance.refreshBattle", &NetAPI::intoPlayer},
      {"user.addAttackRecord", &NetAPI::callbacktogetadvancereward},
      {"fun.endJingjiBattle", &NetAPI::callbacktogetadvancereward},
      {"fun.endFubenBattle", &NetAPI::callbacktogetadvancereward},

      {"alliance.initAlliance", &NetAPI::handleAllianceCtrl, HomeOnly},
      {"alliance.getAllianceInfo", &NetAPI::handleAllicaneInfo, HomeOnly},
      {"alliance.joinAlliance", &NetAPI::handleJoinedAlliance, HomeOnly},
      {"alliance.exitAlliance", [](NetAPI* api, auto&) { api->handleLeaveAlliance(); }, HomeOnly},
      {"alliance.createAlliance", &NetAPI::createAllianceCallback, HomeOnly},
      {"alliance.getAllianceMsg", &NetAPI::initAllianceInfoMessageData, HomeOnly},
      {"alliance.shareBattleVideo", [](NetAPI* api, auto&) { api->getAllianceInfoMessage(); }},
      {"alliance.applyBastion", troopsCalled},
      {"alliance.checkWhetherHaveNewMsg", &NetAPI::isHaveNewMessage},
      {"alliance.donateBastion", &NetAPI::donateSoldier, HomeOnly},
      {"active.getA245Bastion", &NetAPI::donateSoldier},
      {"alliance.initFcList", &NetAPI::reloadAllianceRevengeList},
      {"active.zhanbaolist", &NetAPI::reloadAllianceBattleReport},
      {"active.getA245Reward", warRewarded},
      {"active.getA233Details", &NetAPI::intoAllianceInstance},
      {"fun.signUpFuben", &NetAPI::requestSignUpFuben},
      {"fun.exchangeFubenReward", &NetAPI::requestexchangeFubenReward},

      {"fun.getPRankInfo", &NetAPI::intoRankCtrl},
      {"fun.getARankInfo", &NetAPI::reloadAllianceRanking},
      {"fun.getJRankInfo", executeRequestCallBack, HomeOnly},
      {"fun.getRankerInfo", &NetAPI::intoHallOfFame},
      {"fun.getRankingfaceInfo", &NetAPI::intoIndividual},
      {"fun.getRankingVsInfo", &NetAPI::intoQualifying},
      {"fun.getRankingResultInfo", &NetAPI::intoSchedule},
      {"fun.getRankingRewardDetails", &NetAPI::reLoadIndividualRewardData},
      {"fun.getRankingReward", &NetAPI::reLoadIndividualReward},
      {"active.get219Details", &NetAPI::reloadAdvancedBattlefieldInfo},
      {"active.getA229Details", &NetAPI::intoArenaRankingInit},
      {"active.sportSignUp", &NetAPI::intoArenaBaoMingInit},
      {"active.getSportsNum", arena(NetAPI::kArenaNumber)},
      {"active.getSpeed", arena(NetAPI::kArenaCoolDown)},
      {"active.getA229Reward", arena(NetAPI::kArenaReward)},
      {"active.getActiviesDetails", executeRequestCallBack, HomeOnly},

      {"fun.getSignReward", ifDone(&NetAPI::intoSignIn)},
      {"fun.getTotalDay", ifDone(&NetAPI::intoSignInBox)},
      {"fun.getDailySignReward", &NetAPI::infoNewAward},
      {"fun.getCdkeyReward", &NetAPI::infoCDKEY, HomeOnly},
      {"active.getSystemReward", &NetAPI::infoSystemReward},
      {"active.getA225Details", &NetAPI::intoChest},
      {"user.recycleBox", &NetAPI::requestCollectChest},
      {"user.getVipDailyReward", &NetAPI::completeVipDailyReward},

      {"user.upgradeEquipment", equipmentUpgraded, HomeOnly},
      {"user.upgradeDiamond", gemUpgraded, HomeOnly},
      {"user.changeSoildersAttribute",
       [](NetAPI*, auto& reply) { forward(&DVTransformSoldier::setChangeInfo, reply); }},
      {"hero.recruitHero", newHero(&RecruitHeroNode::setheroValue)},
      {"hero.useHeroCard", newHero(&ShopUICtrol::setHeroValue)},
      {"hero.useHeroJfBook", heroPointsWon},
      {"hero.smeltHero", &NetAPI::reloadSmeltHero},
      {"hero.getVipHeroWindow", &NetAPI::responseHeroVIP},

      {"fun.getNotice", &NetAPI::initNoticeData, HomeOnly},
      {"user.getAttacklogs", &NetAPI::initReportListData, HomeOnly},
      {"fun.getFriends", [](NetAPI*, auto& reply) { DvGM::shared()->setFriendsInfo(json::get(reply, "d")); }},
      {"fun.reportChat", &NetAPI::reportCallBack},
      {"fun.deleteUserData", &NetAPI::deleteAccountCallBack},
  };
  return kRoutes;
}

const ReplyRoute* findRoute(const std::string& action) {
  for (const ReplyRoute& route : routes())
    if (action == route.action) return &route;
  return nullptr;
}

// A refusal that comes as a success.
bool saysNo(const Json::Value& data) { return json::has(data, "flag") && !json::boolAt(data, "flag"); }

// Looking at another alliance, or asking to join it: those that are gone are not the player's own.
constexpr std::string_view kAboutOthers[] = {"alliance.getAllianceInfo", "alliance.joinAlliance",
                                             "alliance.refreshBattle"};

bool isAboutOthers(const std::string& action) { return std::ranges::count(kAboutOthers, action) > 0; }

// The key of the text that tells why the server has refused; "" where it has not, or gives no reason.
std::string reasonOf(const Json::Value& reply, const std::string& action) {
  constexpr std::pair<int, const char*> kReasons[] = {{kAllianceGone, "alliancEerrorTips"},
                                                      {kHasAlliance, "havealliace"},
                                                      {kContestOver, "pointsRaceEnd"},
                                                      {kSkillRefused, "AllianceSkillErrorTip1"}};
  const int code = json::intAt(reply, "c");
  if (code == kAllianceGone && isAboutOthers(action)) return "allianceErrorTip1";
  for (const auto& [refusal, reason] : kReasons)
    if (code == refusal) return reason;
  const Json::Value& data = json::get(reply, "d");
  if (code == 1 && json::has(data, "eid")) {  // an error that comes as a success
    const int error = json::intAt(data, "eid");
    return error == kSentAway ? kSentAwayText : "allianceErrorTip" + std::to_string(error);
  }
  return code > 0 && saysNo(data) && refusedMeans(action) == Refused::GivenBack ? "notSoldNow" : "";
}

// The window asks anew, unless it is that question which was refused.
void leaveGoneAlliance(const std::string& action) {
  if (!action.empty() && !isAboutOthers(action)) setOwnAlliance(json::kNull, kPlainMember);
  if (Node* window = AllianceUICtrl::shared()) {
    window->removeFromParent();
    if (action != "alliance.initAlliance") openOnHud(AllianceUICtrl::create(), hud::kAlliance);
  }
}

void leaveContest() {
  if (IndividualUIController* window = IndividualUIController::shared()) window->doGoBack();
}

bool isAmongMembers() { return DvGM::shared()->getIsAlliance() || DvGM::shared()->getIsAllianceBattle(); }

// Among the members of an alliance, the only way on leads home.
void tellMembershipEnded(const std::string& reason) {
  endMembership();
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (!hud) return toast(reason);  // in a battle or on a visit, which go on
  const auto goHome = [](Node*) { DvGM::shared()->backHome(); };
  hud->add(isAmongMembers() ? SmallDialog::creatConfirmCallBack(tr(reason), goHome, 0)
                            : SmallDialog::creatRevengeTips(tr(reason).c_str()),
           INT_MAX);
}

void tellRefusal(int code, const std::string& reason, const std::string& action) {
  if (code == kAllianceGone) leaveGoneAlliance(action);
  if (code == kContestOver) leaveContest();
  // He has been accepted meanwhile, or holds another post. If it is that question which was refused, asking
  // again would go on for ever.
  if ((code == kHasAlliance || reason == kNoRightText) && action != "alliance.initAlliance")
    NetAPI::shareInstance()->getAllianceLogs();
  const bool stranded = code == kAllianceGone && ownAllianceId() == 0 && isAmongMembers();
  reason == kSentAwayText || stranded ? tellMembershipEnded(reason) : toast(reason);
}

// What an open window shows wrongly after a refusal is asked for anew.
void showTruth(NetAPI& api, const std::string& action) {
  constexpr struct {
    const char* action;
    void (*show)(NetAPI&);
  } kTruths[] = {
      {"alliance.acceptJoinAlliance", [](NetAPI& api) { api.getAllianceInfoMessage(); }},
      {"alliance.refuseJoinAlliance", [](NetAPI& api) { api.getAllianceInfoMessage(); }},
      {"alliance.trainAllianceSkill", [](NetAPI& api) { api.getAllianceLogs(); }},
      {"alliance.donateBastion", [](NetAPI& api) { api.donateSoldier(json::kNull); }},
      {"active.getA245Bastion", [](NetAPI& api) { api.donateSoldier(json::kNull); }},
      {"fun.exchangeFubenReward", [](NetAPI& api) { api.getAllianceInstance(); }},
      {"active.getSportsNum", [](NetAPI& api) { api.sendInitArenaRanking(0, 0); }},
      {"active.getSpeed", [](NetAPI& api) { api.sendInitArenaRanking(0, 0); }},
  };
  for (const auto& truth : kTruths)
    if (action == truth.action) truth.show(api);
}

constexpr char kReplayGone[] = "replayIsWrong", kPlayerGone[] = "playerIsGone";

// The key of the text that tells of a reply which brings neither a success nor a reason.
std::string failureOf(const Json::Value& reply) {
  const std::string action = json::textAt(reply, "s", "u", "action");
  const bool visits = action == "user.initFriend" || action == "fun.initArmFriend";
  if (action == "user.replayBattle") return kReplayGone;
  return visits && json::intAt(reply, "c") == 0 ? kPlayerGone : "wrongResponse";
}

// Behind the closed door nothing is left of the last place, and there is no next one: the way on leads home.
void tellWayHome(const std::string& reason) {
  if (Scene* scene = Director::shared().upcoming())
    scene->add(SmallDialog::creatWayHome(tr(reason)), INT_MAX);
}

// Whether the answer itself is what has been asked for. Of anything else a bare success tells enough.
bool isToBeSeen(const std::string& action) {
  const Loss loss = lossOf(action);
  return loss != Loss::Apart && loss != Loss::Unseen;
}

bool isLost(const HttpResponse& response) { return !response.ok && response.status == -1; }

// A reply tells the time unless it took long, or was asked for before the phone slept.
bool tellsTheTime(const HttpResponse& response) {
  constexpr double kFresh = 10;
  return response.age <= kFresh && response.age <= static_cast<double>(microsecondsAway()) * 1e-6;
}

// A battle runs from the first drop until the server has answered its end. No dialog may cut it off.
bool battleRuns() {
  return CommandUI::shareInstance() && CommandUI::getBattleStarted() && !CommandUI::getIsReplay() &&
         (!DvGM::shared()->getisEndBattle() || HttpClient::shared().awaited());
}

}  // namespace

std::vector<std::string> routedActions() {
  std::vector<std::string> actions;
  for (const ReplyRoute& route : routes()) actions.push_back(route.action);
  return actions;
}

// A script's request. Nobody here knows what the script has changed for one that is answered with a failure,
// so the game is loaded anew then. One that is lost is only logged.
void NetAPI::onHttpRequestCompleted(const HttpResponse& response) {
  const std::string failure = hear(response, {});
  if (!isLost(response) && !failure.empty()) apart_ = failure;
  reloadWhenDue();
}

std::string NetAPI::hear(const HttpResponse& response, const Sent& sent) {
  DvGM::shared()->setisGetChat(true);
  if (Scene* scene = Director::shared().running()) scene->remove(kSpinnerTag);
  // A reply before this one, in the same frame, has halted the game: only its dialog leads on.
  if (Director::shared().paused()) return "";
  if (isLost(response)) {
    warn("no response: %s", response.error.c_str());
    return "lostConnection";
  }

  bool readable = false;
  Json::Value reply = readReply(response.body, &readable);
  log("response: %s, %zu bytes", json::textAt(reply, "s", "u", "action").c_str(), response.body.size());
  if (!readable) {
    warn("============ json parse error in json in http response");
    // Reported only once: if the answer to the report cannot be read either, this would go on for ever.
    if (!std::exchange(errorLogSent_, true)) sendErrorLog("JsonError", encodeUtf8(decodeUtf8(response.body)));
  } else {
    errorLogSent_ = false;
  }
  // The first log-in takes any time, as there is no clock yet; the next status puts it right.
  if (reply.isObject() && !tellsTheTime(response) && !DvGM::shared()->getIfLogin()) reply.removeMember("t");
  return examine(reply, sent);
}

void NetAPI::onRequestCompleted(const Sent& sent, const HttpResponse& response) {
  const std::string failure = hear(response, sent);
  if (Director::shared().paused()) return;
  const bool lost = !failure.empty();
  const Loss loss = lossOf(sent.action);
  if (isStuckWithout(sent.action)) {
    if (apart_.empty() && (failure == kReplayGone || failure == kPlayerGone)) return tellWayHome(failure);
    const std::string reason = std::exchange(apart_, "");
    return ErrorDialog(tr(!reason.empty() ? reason : lost ? failure : "wrongResponse"));
  }

  // The tutorial's steps are booked with the next one, but its end has none: it would go on at some later
  // log-in, and set the player's stocks back.
  const bool endsTutorial = sent.action == "fun.newGuildStep" && !DvGM::shared()->getCurNewTask();
  if (lost && (loss == Loss::Apart || endsTutorial)) apart_ = failure;
  if (lost && loss == Loss::Search) endSearch(sent.action);
  if (lost && (loss == Loss::Search || loss == Loss::Told)) toast("lostConnection");
  reloadWhenDue();
}

// The answer was the place to go to. From where he is, the player can ask again, but not from behind the
// loading picture or a closed door: there he would wait for ever.
bool NetAPI::isStuckWithout(const std::string& action) const {
  const DVLoadingDoor* door = DVLoadingDoor::waiting();
  return lossOf(action) == Loss::Stuck &&
         (loggingIn_ || (door && door->parent() == Director::shared().upcoming()));
}

void NetAPI::onBlockingLost(const std::string& action) {
  if (lossOf(action) != Loss::Apart) return;
  apart_ = "lostConnection";
  reloadWhenDue();
}

void NetAPI::reloadWhenDue() {
  if (apart_.empty() || battleRuns()) return;
  const std::string reason = std::exchange(apart_, "");
  ErrorDialog(tr(reason));
}

std::string NetAPI::examine(const Json::Value& reply, const Sent& sent) {
  if (json::has(reply, "issend")) return "";
  const int code = json::intAt(reply, "c");
  const std::string action = json::textAt(reply, "s", "u", "action");
  const std::string reason = reasonOf(reply, sent.action);
  const bool byScript = sent.action.empty();
  if (code == kOtherDevice) {
    ErrorDialog(tr("multiAccount"));
  } else if (!reason.empty()) {
    if (lossOf(sent.action) == Loss::Search) endSearch(sent.action);
    takeRefusal(code, reason, sent);
  } else if (code <= 0) {
    const bool concernsNobody = byScript && action.empty() && !json::isEmpty(json::get(reply, "s"));
    return concernsNobody ? "" : failureOf(reply);
  } else if (!byScript && action != sent.action && (!action.empty() || isToBeSeen(sent.action))) {
    return "wrongResponse";  // it answers something else, and who has asked would wait for ever
  } else {
    if (saysNo(json::get(reply, "d"))) sent.undo();
    const bool saysNothing = action.empty() && !json::has(reply, "d");  // no handler must take it for a "no"
    if (!saysNothing) dispatch(byScript ? action : sent.action, reply);
  }
  return "";
}

void NetAPI::takeRefusal(int code, const std::string& reason, const Sent& sent) {
  const bool mustReload = refusedMeans(sent.action) == Refused::Apart && code != kContestOver;
  if (mustReload || (isStuckWithout(sent.action) && !loggingIn_)) {  // no log-in is refused for these reasons
    apart_ = reason;
    return;
  }
  if (NetAccount* account = ownAccount()) {
    for (const Resource resource : kResources) addStock(account, resource, sent.resources[resource]);
    account->addGold(sent.gold);
  }
  sent.undo();
  tellRefusal(code, reason, sent.action);
  showTruth(*this, sent.action);
}

void NetAPI::dispatch(const std::string& action, const Json::Value& reply) {
  if (action.empty()) return;
  const ReplyRoute* route = findRoute(action);
  if (!route) return executeRequestCallBack(this, reply);
  if (!route->homeOnly || DvGM::shared()->getisMyHome()) route->handle(this, reply);
}

void NetAPI::ErrorDialog(const std::string& text) {
  haltGame(text, INT_MAX);
  if (CommandUI* battle = CommandUI::shareInstance()) battle->unschedule(call(battle, &CommandUI::startTick));
}

// --- Scripts

void NetAPI::customRequest(const std::string& text) {
  const Json::Value wish = readReply(text);
  const Json::Value& action = json::get(wish, "action");
  if (!action.isString()) return warn("a script's request without an action is not sent");
  Json::Value request;
  putPublicDataToParams(request);
  for (const std::string& name : json::members(wish)) {
    const Json::Value& value = wish[name];
    if (name == "action") continue;
    if (value.isInt64() || value.isString())
      request["params"][name] = value.isString() ? value : Json::Value(value.asInt64());
    else if (!json::isEmpty(value))
      request["params"][name] = true;
  }
  send(std::move(request), action.asString(), false, call(this, &NetAPI::onHttpRequestCompleted));
}

void NetAPI::registerScriptRequestHandler(int handler) {
  unregisterScriptRequestHandler();
  setScriptRequestHandler(handler);
}

void NetAPI::unregisterScriptRequestHandler() {
  if (getScriptRequestHandler() != 0) Script::shared().releaseFunction(getScriptRequestHandler());
  setScriptRequestHandler(0);
}
