// Log-in, the server's clock, the heartbeat, and players who have gone away.
#include <algorithm>
#include <climits>
#include <cstdlib>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/MainLoadingLayer.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Platform.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/BaseBinding.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/TimeAway.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/social/ChatView.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/HttpClient.h"
#include "engine/system/Notifications.h"
#include "engine/system/Settings.h"

namespace {

// In seconds of the server's clock.
constexpr int kHeartbeat = 60, kIdle = 300, kDrift = 10;
constexpr int kForegroundDelay = 2;  // before the server hears of the return
constexpr int kIdleDialogZ = 999;

// How things stood when the status was asked for that is just being answered. It does not know what has been
// gained since; and of absences, the server has heard of the one that began at `leftAt`.
struct Standing {
  int xp = INT_MAX, vip = INT_MAX, leftAt = 0;
  static Standing of(const NetAccount* account, int leftAt) {
    return {ask(account, &NetAccount::getXp), ask(account, &NetAccount::getVipLevel), leftAt};
  }
} asked;

int leftAt = 0;  // the second of leaving the app, until the server has confirmed that it knows

// What the game tells a player once, it tells each account, and each invites its own friends.
void beginAccount(int account) {
  Settings& settings = Settings::shared();
  const int last = settings.getInt(setting::kAccount);
  if (account == last || account == 0) return;
  DvGM::shared()->setInvitedList(Json::Value());
  DvGM::shared()->setInvitedNum(0);
  settings.setInt(setting::kAccount, account);
  if (last != 0) {
    settings.setBool(setting::kRenameHintSeen, false);
    settings.setInt(setting::kBindPromptLevel, 0);
  }
  settings.flush();
}

}  // namespace

void NetAPI::sendGetUserInfo() {
  DvGM* game = DvGM::shared();
  Json::Value request;
  Json::Value& params = request["params"];
  params["retF"] = true;
  params["ifLogin"] = game->getIfLogin();
  params["testerid"] = params["id"] = getUserPid();
  params["name"] = ServerSettings::shared().signatureWord;
  params["mid"] = getUserMid();
  const int bound = baseToBind(getUserPid());
  if (bound != 0) params["changeid"] = bound;
  params["udid"] = game->getUdid();
  params["pf"] = Platform::sharePlantform()->getPlatForm();
  params["v"] = Platform::sharePlantform()->getVersion();
  log("bind id: %d", bound);
  loggingIn_ = true;
  messageToServerWithParams(std::move(request), "init.getUserinfo", false);
}

void NetAPI::getUserInfoEnd(const Json::Value& reply) {
  loggingIn_ = false;
  DvGM* game = DvGM::shared();
  const RefPtr<PlayerBody> base = game->getPlayer();
  if (!base) return log("a log-in's reply without an own base is ignored");
  if (baseToBind(getUserPid()) != 0) endBinding();  // another account does not end it
  userId_ = json::intAt(reply, "d", "u", "id");
  beginAccount(userId_);
  // The clock starts before the base takes the reply, as the base stops it again when nobody may play.
  setClock(json::has(reply, "t") ? json::intAt(reply, "t") : getTimeStamp());
  const int now = getTimeStamp();
  if (game->getIfLogin()) {
    setLoginStamp(now);
    game->setIfLogin(false);
    lastStatusTime_ = leftAt = 0;
  }
  setLastScreenActionTime(now);
  setlastMoveMapTime(now);
  base->getUserInfoEnd(reply);
  game->getFarmers().clear();
  game->getHfarmers().clear();
  game->setlastPlayerID(0);
}

// A second begins with it. One that was under way would end too early, and the game would be ahead of the
// server: jobs would look shorter, and their end cheaper, than they are there.
void NetAPI::setClock(int second) {
  const int64_t leap = int64_t{second} - getTimeStamp();
  setLastScreenActionTime(addClamped(getLastScreenActionTime(), leap));  // it makes nobody idle
  setTimeStamp(second);
  lastStatusTime_ = std::min(lastStatusTime_, second);  // set back, the clock must not wait to be checked
  doubt_ = 0;
  Scheduler::shared().schedule(call(this, &NetAPI::timerStamp), 1, 0, 1);
}

void NetAPI::timerStamp(float seconds) {
  setTimeStamp(addClamped(getTimeStamp(), 1));
  if (getTimeStamp() <= addClamped(lastStatusTime_, kHeartbeat)) return;
  updatestatusBySp(false, leftAt);
  lastStatusTime_ = getTimeStamp();
}

void NetAPI::stopClock() { Scheduler::shared().unschedule(call(this, &NetAPI::timerStamp)); }

void NetAPI::updatestatusBySp(bool unused, int isIn) {
  if (getUserPid().empty()) return;
  DvGM* game = DvGM::shared();
  if (!game->getCurNewTask()) TimeOutDialog();
  Json::Value request;
  if (isIn > 0) request["params"]["isIn"] = isIn;
  if (game->getIsAlliance()) request["params"]["a"] = 1;
  putPublicDataToParams(request);
  send(std::move(request), "c.updateStatus", false,
       [net = WeakPtr<NetAPI>(this), had = Standing::of(ownAccount(), isIn)](const HttpResponse& response) {
         if (!net) return;
         asked = had;
         net->onRequestCompleted({.action = "c.updateStatus"}, response);
         asked = {};
       });
}

// A clock that is far ahead ends jobs which still run, and one far behind asks too much gold for them. So no
// status alone is believed to show the clock that wrong: the next one is asked for at once, and has to agree.
void NetAPI::checkClock(int second) {
  const int64_t error = int64_t{second} - getTimeStamp();
  const bool wrong = second > 0 && std::abs(error) > kDrift;
  if (wrong && (std::abs(error) <= kHeartbeat || std::abs(error - doubt_) <= kDrift)) return setClock(second);
  if (wrong && doubt_ == 0) lastStatusTime_ = 0;
  doubt_ = wrong ? error : 0;
}

void NetAPI::handleStatus(const Json::Value& reply) {
  if (asked.leftAt == leftAt) leftAt = 0;
  if (json::has(reply, "t")) checkClock(json::intAt(reply, "t"));
  NetAccount* account = ownAccount();
  if (!account) return;
  // Only lower values are taken: gains come with the replies to what earned them. What has been gained since
  // the status was asked for is not in it yet.
  const Json::Value& user = json::at(reply, "s", "u");
  if (json::has(user, "xp") && json::intAt(user, "xp") < account->getXp() && account->getXp() <= asked.xp)
    account->setXp(json::intAt(user, "xp"));
  const Json::Value& data = json::get(reply, "d");
  if (json::has(data, "vip") && json::intAt(data, "vip", "level") < account->getVipLevel() &&
      account->getVipLevel() <= asked.vip)
    account->setVipLevel(json::intAt(data, "vip", "level"));
}

// Sets the clock at once: what runs in the next frame must not take the second of leaving for the present.
void NetAPI::checkTimeOut() {
  if (getTimeStamp() == 0) return;  // nobody is logged in
  setTimeStamp(addClamped(getTimeStamp(), microsecondsAway() / 1'000'000));
  if (!TimeOutDialog()) Scheduler::shared().schedule(call(this, &NetAPI::timeOut), 0, 1, kForegroundDelay);
}

void NetAPI::timeOut() {
  if (getLoginStamp() == 0) return;  // the game has been loaded anew meanwhile
  leftAt = DvGM::shared()->getSwitchServerTimeOut();
  DvGM::shared()->setSwitchServerTimeOut(0);
  updatestatusBySp(true, leftAt);
}

// Whoever lets a long download run and comes back later has not left the game: it is not there yet.
bool NetAPI::TimeOutDialog() {
  if (MainLoadingLayer::instance()) return false;
  const int64_t idle = static_cast<int64_t>(getTimeStamp()) - getLastScreenActionTime();
  const Scene* scene = Director::shared().upcoming();
  if (getTimeStamp() == 0 || idle <= kIdle || !scene || scene->child(DVLoadingDoor::kTag)) return false;
  haltGame("", kIdleDialogZ);
  return true;
}

void NetAPI::haltGame(const std::string& text, int z) {
  if (Director::shared().paused()) return;  // behind another such dialog
  Scene* scene = Director::shared().upcoming();
  SmallDialog* dialog = scene ? SmallDialog::creatNoScreenAction(false) : nullptr;
  if (!dialog) return warn("nothing can show: %s", text.c_str());
  scene->add(dialog, DVLoadingDoor::standsIn(scene) ? INT_MAX : z);  // a halted door never opens
  if (Label* label = dialog->getSmallLabel(); label && !text.empty()) label->setText(text);
  stopClock();
  Director::shared().pause();
  ChatView::cancelAllSelectors();
  Notifications::shared().post(notice::kEndEditing);
}
