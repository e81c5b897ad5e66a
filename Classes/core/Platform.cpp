/*
 * Hands the game's questions and orders to the Java classes as calls by name, and reads their
 * answers as text. The friends that Java lists are turned into JSON, kept in DvGM and, if they
 * have the game, asked for at the server through NetAPI. The store's text and the own game id are
 * kept here, ready for other threads. The reload functions take the running game apart in a fixed
 * order before a new loading scene replaces it.
 */
#include "Classes/core/Platform.h"

#include <atomic>
#include <mutex>

#include "Classes/MainLoadingLayer.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/Notices.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/social/DVFriendsNode.h"
#include "engine/base/Log.h"
#include "engine/base/Singleton.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/HttpClient.h"
#include "engine/system/Java.h"
#include "engine/system/Notifications.h"

namespace {

constexpr size_t kShortestFriendsText = 11;  // anything shorter holds no friend

// One row of the table that getPlatForm searches: the package name to match and the id that stands
// for it at the log-in.
struct PlatformId {
  const char *edition, *id;
};
constexpr PlatformId kPlatformIds[] = {
    {"com.pexal.kr.google.dovrane", "kr_google"}, {"com.pexal.kr.naver.dovrane", "kr_naver"},
    {"com.pexal.kr.tstore.dovrane", "kr_tstore"}, {"com.pexal.kr.olleh.dovrane", "kr_olleh"},
    {"com.pexal.ar.google.dovrane", "ar_google"}, {"com.pexal.jp.google.dovrane", "jp_google"},
    {"com.pexal.dovrane.uc", "android_uc"},
};

std::atomic<int> gameId{0};
std::mutex paypalLock;
std::string paypalText;

// The friends that a text lists, keyed by their platform ids; an empty object for any other text.
Json::Value readFriends(const std::string& text) {
  // Text that is too short never reaches the parser; it becomes a null value, which the next line
  // turns into an empty object like every other non-object.
  const Json::Value friends = text.size() < kShortestFriendsText ? Json::Value() : json::parse(text);
  return friends.isObject() ? friends : Json::Value(Json::objectValue);
}

// The keys alone, as the array that the server request and DvGM take.
Json::Value idsOf(const Json::Value& friends) {
  Json::Value ids(Json::arrayValue);
  for (const std::string& id : json::members(friends)) ids.append(id);
  return ids;
}

}  // namespace

Platform* Platform::sharePlantform() { return Singleton<Platform>::get(); }

std::string Platform::getEdition() const { return Java::text(kMainActivity, "getPackagename"); }
std::string Platform::getUserId() const { return Java::text(kMainActivity, "getUserid"); }

std::string Platform::getPlatForm() const {
  // A package name without a row is returned as it is: "com.pexal.kr.naver.dovrane" gives
  // "kr_naver", while "android_nd" stays "android_nd". The loop may run on after a match, since no
  // id is also an edition.
  std::string id = DvGM::shared()->getAndroid_package_name();
  for (const PlatformId& row : kPlatformIds)
    if (id == row.edition) id = row.id;
  log("pf_----%s", id.c_str());
  return id;
}

void Platform::showFloatButton(bool shown) const {
  const std::string edition = DvGM::shared()->getAndroid_package_name();
  if (edition == "android_uc" || edition == "android_nd" || edition == "android_mm")
    Java::run(kMainActivity, "isShowFloatButton", {shown ? 1 : 0});
}

std::string Platform::getVersion() const { return Java::text(kMainActivity, "getVersonName"); }
// The answer comes as text, and whatever is not exactly "true" counts as no network.
bool Platform::isNetworkAvailble() const { return Java::text(kMainActivity, "isNetworkAvailble") == "true"; }

void Platform::inviteFriends(const std::string& ids) {
  log("str--%s", ids.c_str());
  Java::run(kMainActivity, "inviteFriends", {ids, tr("inviteMessage")});
  log("str--%s", ids.c_str());
}
void Platform::inviteFriendToAlliance(const std::string& ids, const std::string& allianceName) {
  Java::run(kMainActivity, "inviteFriends", {ids, tr("welcomeToMyAlliance", allianceName)});
}
// Without ids Java gets the message alone, so the choice of friends is not made here.
void Platform::inviteFriends() {
  log("fff111");
  Java::run(kMainActivity, "inviteFriends", {tr("inviteMessage")});
}

void Platform::getFriendsInfo() {
  DvGM* game = DvGM::shared();
  const std::string text = Java::text(kMainActivity, "getFBFriends");
  Java::text(kMainActivity, "getFBid");  // asked with the friends, though nothing here needs the answer
  log("fffff_%s", text.c_str());
  const Json::Value friends = readFriends(text);
  // The friends are stored before the server is asked about their ids. Without any, no request
  // goes out, and the friends page is told only if it is there.
  if (!friends.empty()) {
    game->setFriends(friends);
    NetAPI::shareInstance()->getFriendsInfo(idsOf(friends), false);
  } else if (DVFriendsNode* page = DVFriendsNode::shared()) {
    page->setNoFriend();
  }
  // The friends without the game are a second, separate list. An empty answer leaves what DvGM
  // held before untouched.
  const Json::Value others = readFriends(Java::text(kMainActivity, "getNotFBFriends"));
  if (!others.empty()) {
    game->setNotInstalledFriends(others);
    game->setNotInstalledFriendsId(idsOf(others));
  }
}

// A plain atomic read: the id is a single number, so it needs no lock.
int Platform::ownGameId() { return gameId; }
void Platform::setOwnGameId(int id) { gameId = id; }

void Platform::payGold(int product) { Java::run(kMainActivity, "PayGold", {product}); }
void Platform::payGoldForZelbor() { Java::run(kMainActivity, "PayGoldForZelbor"); }

std::string Platform::paypal() {
  // The lock is held while the text is copied for the caller; a reference could change under him
  // as soon as setPaypal runs on another thread.
  const std::lock_guard lock(paypalLock);
  return paypalText;
}

void Platform::setPaypal(const std::string& text) {
  const std::lock_guard lock(paypalLock);
  paypalText = text;
}

void reloadGame() { reloadGameAs("", ""); }

void reloadGameAs(const std::string& pid, const std::string& mid) {
  DvGM* game = DvGM::shared();
  // What the player did still reaches the server, ahead of the log-in. But a late reply would put its place
  // in front of the loading scene.
  if (PlayerBody* base = game->getPlayer()) base->sendUnsent();
  // Comes after sendUnsent, so that the answers to what was just sent are dropped as well.
  HttpClient::shared().dropAnswers();
  NetAPI::shareInstance()->stopClock();
  game->setIfLogin(true);
  game->setCurIsPlayer(true);
  game->endTrip();
  game->setCurNewTask(false);  // the next log-in says whether the tutorial goes on
  // Each DVHeroesInfo listens for this and stops its repair timer, which would otherwise go on
  // stepping while the scenes change.
  Notifications::shared().post(notice::kStopHeroRepair);
  Director::shared().resume();  // a dialog may have halted the game
  Director::shared().replace(MainLoadingLayer::scene(pid, mid));
}

// Only the answer "no" asks for binding; an empty or unexpected text counts as bound.
bool Platform::needsAccountBinding() const { return Java::text(kMainActivity, "getIsZelbor") == "no"; }
void Platform::deleteAccount() { Java::run(kLoginClass, "deleteAccount"); }
void Platform::enterSNS() { Java::run(kMainActivity, "enterSNS"); }
