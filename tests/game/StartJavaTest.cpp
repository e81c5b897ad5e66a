// What Java tells the game and asks of it, from whatever thread; and what the game makes of Java's answers.
#include <jni.h>

#include <thread>

#include "Classes/MainLoadingLayer.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "engine/system/Settings.h"
#include "tests/game/StartStage.h"

extern "C" {
// The tests call these entry points themselves, so they are declared by hand. With C linkage only
// the name is matched when linking: a wrong parameter list here would go unnoticed.
jstring Java_com_pexal_dovrane_Dovrane_getGameId(JNIEnv*, jclass);
jstring Java_com_pexal_dovrane_Dovrane_getPaypal(JNIEnv*, jclass);
void Java_com_pexal_dovrane_Dovrane_InviteDone(JNIEnv*, jclass, jint);
void Java_com_pexal_dovrane_Dovrane_nativeReloadGame2(JNIEnv*, jclass);
void Java_com_pexal_dovrane_Dovrane_nativeReloadGame3(JNIEnv*, jclass);
void Java_com_pexal_dovrane_Dovrane_nativeResumeEffect(JNIEnv*, jclass);
void Java_com_pexal_dovrane_Login_nativeReloadGame3(JNIEnv*, jclass);
void Java_com_pexal_dovrane_Login_nativePostAward(JNIEnv*, jclass);
}

namespace {

using JavaSide = StartStage;

// Calls a native method as Java does, from a thread of its own.
template <class... Args>
void javaCalls(void (*native)(JNIEnv*, jclass, Args...), Args... args) {
  // Joining at once means the native call has returned before the test goes on, so whatever has
  // not happened yet is waiting for a frame. It also keeps the captured references valid.
  // Environment and class are null, so this suits only natives that use neither.
  std::thread([&] { native(nullptr, nullptr, args...); }).join();
}

// Asks a native method for a string without a Java machine. The environment is a table of
// functions in which only NewString is filled in, and that one writes the text down instead of
// making a Java object. A native that used another JNI function would call a null pointer.
std::u16string javaAsks(jstring (*native)(JNIEnv*, jclass)) {
  // Static because a lambda has to be without captures to serve as a C function pointer, and so
  // can reach no ordinary local.
  static std::u16string answer;
  JNINativeInterface_ functions{};
  functions.NewString = [](JNIEnv*, const jchar* units, jsize count) -> jstring {
    // The text is copied during the call, as the caller's buffer need not last any longer. The
    // null returned is simply passed back by the native and ignored.
    answer.assign(units, units + count);
    return nullptr;
  };
  JNIEnv_ java{&functions};
  std::thread([&] { native(&java, nullptr); }).join();
  return answer;
}

}  // namespace

TEST_F(JavaSide, CallsWaitForTheRenderingThread) {
  // The value is still 0 after the thread has ended and becomes 3 with the next frame: the call is
  // queued and then carried out on the rendering thread.
  javaCalls(Java_com_pexal_dovrane_Dovrane_InviteDone, 3);
  EXPECT_EQ(DvGM::shared()->getMVInviteState(), 0);
  frame();
  EXPECT_EQ(DvGM::shared()->getMVInviteState(), 3);

  // Any value but 0 would do; the reload has to clear it.
  DvGM::shared()->setGameIdNeedToBind(7);
  Director::shared().pause();  // behind the dialog of an idle player
  javaCalls(Java_com_pexal_dovrane_Dovrane_nativeReloadGame2);
  frame();
  EXPECT_TRUE(MainLoadingLayer::instance());
  EXPECT_EQ(DvGM::shared()->getGameIdNeedToBind(), 0);
  EXPECT_FALSE(Director::shared().paused()) << "the loading scene must go on";

  // Holding the old scene keeps its address from being used again, so the comparison below can't
  // mistake a new scene for the old one.
  const RefPtr<Scene> loading = scene();
  javaCalls(Java_com_pexal_dovrane_Dovrane_nativeReloadGame3);
  frame();
  EXPECT_NE(scene(), loading);
  EXPECT_FALSE(Director::shared().ended());
  // The two classes have a method of the same name with different effects: Dovrane's brings a new
  // scene and lets the game run on, Login's ends the Director.
  javaCalls(Java_com_pexal_dovrane_Login_nativeReloadGame3);
  frame();
  EXPECT_TRUE(Director::shared().ended());
}

// No frame is run between question and answer, unlike the calls above, because Java needs the id
// as the return value.
TEST_F(JavaSide, TheGameIdIsAnsweredAtOnceFromAnyThread) {
  const auto ask = [] { return javaAsks(Java_com_pexal_dovrane_Dovrane_getGameId); };
  EXPECT_EQ(ask(), u"0");
  {
    // adopt() takes over the reference that new has made, so the account dies at the closing brace
    // and the id falls back to 0.
    const auto own = RefPtr<PlayerNetAccount>::adopt(new PlayerNetAccount);
    own->setBelongPlayer(true);
    own->setGameId(12345);
    const auto other = RefPtr<PlayerNetAccount>::adopt(new PlayerNetAccount);
    // This account is newer but not marked as the player's own, so its 999 must not replace 12345.
    other->setGameId(999);
    EXPECT_EQ(ask(), u"12345");
  }
  EXPECT_EQ(ask(), u"0") << "the base has gone";
}

TEST_F(JavaSide, ThePaymentAddressComesWithTheLogIn) {
  EXPECT_EQ(javaAsks(Java_com_pexal_dovrane_Dovrane_getPaypal), u"");
  // The address is slipped into the log-in's reply under d, fun, paypal. It has to be in place
  // before reloadGame() sends the request.
  server.editReplies([](const std::string& action, Json::Value& reply) {
    if (action == "init.getUserinfo") reply["d"]["fun"]["paypal"] = "pay/here";
  });
  reloadGame();
  play(2);
  EXPECT_EQ(javaAsks(Java_com_pexal_dovrane_Dovrane_getPaypal), u"pay/here");
}

TEST_F(JavaSide, EffectsComeBackWhenThePlayerWantsThem) {
  DVAudioGM* audio = DVAudioGM::sharedEngine();
  for (const bool wanted : {false, true}) {
    Settings::shared().setBool("isEffect", wanted);
    // Effects start switched off in both rounds, so with the setting on it must be the call that
    // turns them on, and with it off they must stay as they are.
    audio->setIsOnEffect(false);
    Java_com_pexal_dovrane_Dovrane_nativeResumeEffect(nullptr, nullptr);
    EXPECT_EQ(audio->getIsOnEffect(), wanted);
  }
}

TEST_F(JavaSide, SharingIsRewardedAsLongAsTheServerGrantsIt) {
  reloadGame();
  play(2);
  ASSERT_TRUE(ownAccount());
  // The balance depends on the account the server hands out, so the reward is measured against it.
  const int gold = ownAccount()->getGold();
  Json::Value messages;
  messages["share"]["gold"] = 20;
  messages["share"]["num"] = "1";
  DvConfig::shared()->setMessageConfig(messages);
  // Two shares are reported while num is "1". One request goes out and the gold rises by 20, not
  // by 40.
  for (int i = 0; i < 2; ++i) Java_com_pexal_dovrane_Login_nativePostAward(nullptr, nullptr);
  waitForServers();
  EXPECT_EQ(ownAccount()->getGold(), gold + 20);
  EXPECT_EQ(server.countRequests("fun.getkrShareReward"), 1u);
}

TEST_F(JavaSide, EditionsVersionsAndNetwork) {
  Platform* platform = Platform::sharePlantform();
  const std::pair<const char*, const char*> editions[] = {{"com.pexal.jp.google.dovrane", "jp_google"},
                                                          {"com.pexal.dovrane.uc", "android_uc"},
                                                          {"android_yidongmm", "android_yidongmm"}};
  // Package names are turned into a short edition id, while a name such as android_yidongmm comes
  // back unchanged.
  for (const auto& [edition, id] : editions) {
    DvGM::shared()->setAndroid_package_name(edition);
    EXPECT_EQ(platform->getPlatForm(), id);
  }
  // Only the exact lower-case word counts as a network; "TRUE", "1" and an empty answer all mean
  // there is none.
  for (const char* answer : {"true", "TRUE", "1", ""}) {
    phone.java["Dovrane.isNetworkAvailble"] = answer;
    EXPECT_EQ(platform->isNetworkAvailble(), std::string(answer) == "true") << answer;
  }
}

TEST_F(JavaSide, OnlyAListOfFriendsIsSent) {
  NetAPI::create("ada", "lantern");
  // The text must be a JSON object whose values are objects too. An empty object, the number in
  // {"a":1}, an array, a web page and a bare string are all held back; the last row, with two
  // friends, makes one request.
  const struct {
    const char* text;
    size_t sent;
  } cases[] = {{"", 0},
               {"{}", 0},
               {R"({"a":1})", 0},
               {R"(["a","b","c"])", 0},
               {"<html></html>", 0},
               {R"("a long text")", 0},
               {R"({"b1":{},"a1":{}})", 1}};
  for (const auto& c : cases) {
    phone.java["Dovrane.getFBFriends"] = c.text;
    server.clearRequests();
    Platform::sharePlantform()->getFriendsInfo();
    waitForServers();
    EXPECT_EQ(server.countRequests("fun.getFriends"), c.sent) << c.text;
  }
  // The last row's b1 and a1 are the two friends kept, so this depends on that row staying last.
  EXPECT_EQ(json::size(DvGM::shared()->getFriends()), 2);
}
