// What the Java side tells the game. Java may call from any thread; the work is done on the rendering thread.
#include <jni.h>

#include "Classes/MainLoadingLayer.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/BaseBinding.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/shop/ShopUICtrol.h"
#include "Classes/ui/social/DVFriendsNode.h"
#include "Classes/ui/social/MessageUICtrol.h"
#include "engine/base/Log.h"
#include "engine/base/RenderThread.h"
#include "engine/scene/Director.h"
#include "engine/system/Java.h"
#include "engine/system/Settings.h"

namespace {

// Runs the work before returning when the caller is already on the rendering thread and queues it
// otherwise, so an entry point can't count on the work being done when it returns. Queued work
// outlives the call, which is why the lambdas below capture by value.
void onRenderThread(std::function<void()> work) {
  if (RenderThread::isCurrent())
    work();
  else
    RenderThread::post(std::move(work));
}

void reloadFor(const std::string& userId) {
  // Without a base, while the game is loading, the one that waits to be bound still does.
  if (const int id = Platform::ownGameId(); id != 0) DvGM::shared()->setGameIdNeedToBind(id);
  reloadGame();  // its last request is still the old user's
  NetAPI::shareInstance()->setUserPid(userId);
}

// Either step may give null: the message centre need not be on the HUD, and it need not hold a
// friends page. Then there is nothing to refresh.
void reloadFriends() {
  const auto* centre = onHud<MessageUICtrol>(hud::kMessageCentre);
  if (auto* page = centre ? centre->pageOf<DVFriendsNode>(MessageUICtrol::kFriends) : nullptr)
    page->initNode();
}

// A reward for sharing, as long as the server grants some.
void rewardSharing() {
  log("jni call");
  const Json::Value& messages = DvConfig::shared()->getMessageConfig();
  const int left = json::intAt(messages, "share", "num"), gold = json::intAt(messages, "share", "gold");
  NetAccount* own = ownAccount();
  // An absent "num" reads as 0 and ends here too, before any request or gold.
  if (left <= 0 || !own) return;
  NetAPI::shareInstance()->getShareFeedAward();
  own->addGold(gold);
  // Counting down locally makes the next share see the smaller number: with num 3 and gold 50,
  // three calls credit 150 and the fourth returns above.
  updateMessageConfig([left](Json::Value& config) { json::into(config, "share", "num") = left - 1; });
  cheer("obstackeAward", gold);
  // Away from the own base the share button may still be on a battle report, so it is hidden
  // there; scene, report and button may each be absent.
  if (ownBaseIsShown()) return;
  constexpr int kShareButton = 10012;  // in the editions whose report has one
  Scene* scene = Director::shared().running();
  Node* report = scene ? scene->child(CommandUI::kReportTag) : nullptr;
  if (Node* button = report ? report->child(kShareButton) : nullptr) button->setVisible(false);
}

// None while the game is loading: the log-in brings the gold.
NetAccount* accountToCredit() { return MainLoadingLayer::instance() ? nullptr : ownAccount(); }

}  // namespace

// JNI finds these functions by package, class and method name, so a name changed here has to
// change in the Java declaration as well.
#define FROM_DOVRANE(name) JNIEXPORT void JNICALL Java_com_pexal_dovrane_Dovrane_##name
#define FROM_LOGIN(name) JNIEXPORT void JNICALL Java_com_pexal_dovrane_Login_##name

extern "C" {

// Answers on the calling thread, because Java takes the result from the return value. An id of 0
// arrives as the text "0", not as null.
JNIEXPORT jstring JNICALL Java_com_pexal_dovrane_Dovrane_getGameId(JNIEnv* env, jclass) {
  return static_cast<jstring>(Java::toJava(env, std::to_string(Platform::ownGameId())));
}

JNIEXPORT jstring JNICALL Java_com_pexal_dovrane_Dovrane_getPaypal(JNIEnv* env, jclass) {
  return static_cast<jstring>(Java::toJava(env, Platform::paypal()));
}

FROM_DOVRANE(nativePayGold)(JNIEnv*, jclass, jint type) {
  onRenderThread([type] {
    if (NetAccount* own = accountToCredit()) own->buyGoldSuccessWithType(type);
  });
}
// Credits the gold alone: unlike nativePayGold, it neither counts towards the VIP total nor uses
// up a bonus. The shop closes even when no account was credited.
FROM_DOVRANE(nativePayGoldByAmount)(JNIEnv*, jclass, jint amount) {
  onRenderThread([amount] {
    if (NetAccount* own = accountToCredit()) own->addGold(amount);
    if (ShopUICtrol* shop = ShopUICtrol::shared()) shop->closeMenu(nullptr);
  });
}

FROM_DOVRANE(InviteDone)(JNIEnv*, jclass, jint result) {
  onRenderThread([result] { DvGM::shared()->setMVInviteState(result); });
}
FROM_DOVRANE(reloadFriend)(JNIEnv*, jclass) { onRenderThread(reloadFriends); }
FROM_DOVRANE(nativeConnectFacebook)(JNIEnv*, jclass, jint) {}
FROM_LOGIN(nativePostAward)(JNIEnv*, jclass) { onRenderThread(rewardSharing); }

// The text is converted in the capture, still on the calling thread: env belongs to that thread,
// and the reference in user ends with this call.
FROM_DOVRANE(nativeReloadGame)(JNIEnv* env, jclass, jstring user) {
  onRenderThread([id = Java::fromJava(env, user)] { reloadFor(id); });
}
FROM_LOGIN(nativeReloadGame)(JNIEnv* env, jclass, jstring user) {
  onRenderThread([id = Java::fromJava(env, user)] {
    log("gameid---%d----userid--%s", Platform::ownGameId(), id.c_str());
    reloadFor(id);
  });
}
// Of the reload entries, the one that calls endBinding() first.
FROM_DOVRANE(nativeReloadGame2)(JNIEnv*, jclass) {
  onRenderThread([] {
    endBinding();
    reloadGame();
  });
}
FROM_LOGIN(nativeReloadGame2)(JNIEnv*, jclass) { onRenderThread(reloadGame); }
FROM_DOVRANE(nativeReloadGame3)(JNIEnv*, jclass) { onRenderThread(reloadGame); }
// Ends the director instead of reloading, unlike the Dovrane method of the same name.
FROM_LOGIN(nativeReloadGame3)(JNIEnv*, jclass) {
  onRenderThread([] { Director::shared().end(); });
}
FROM_DOVRANE(nativeReloadGame4)(JNIEnv*, jclass) { onRenderThread(reloadGame); }

FROM_DOVRANE(nativeResumeEffect)(JNIEnv*, jclass) {
  onRenderThread([] {
    log("native--come");
    // The player's stored choice wins: with effects switched off, the call leaves them off.
    if (!Settings::shared().getBool(setting::kEffects, true)) return;
    log("native-- on");
    DVAudioGM::sharedEngine()->setIsOnEffect(true);
  });
}

}  // extern "C"
