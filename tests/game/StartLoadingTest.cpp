// From the phone's first call to the own base: first settings, update check, loading, and reloads in between.
#include <jni.h>

#include "Classes/DovraneApp.h"
#include "Classes/MainLoadingLayer.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Platform.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/map/MapLayer.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/tutorial/GuideOverlay.h"
#include "backend/Http.h"
#include "engine/base/Clock.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/system/Files.h"
#include "engine/system/Notifications.h"
#include "engine/system/Settings.h"
#include "tests/game/StartStage.h"

// The phone's call when there is a surface to draw on. The first one starts the game; a later one
// finds it running.
extern "C" void Java_com_pexal_engine_Surface_created(JNIEnv*, jclass, jint width, jint height);

namespace {

class Start : public StartStage {
 protected:
  // The text on the loading bar.
  static std::string status() {
    // Gives an empty text when the layer or its label, the child with tag 3, is not there, so a
    // check fails with a readable message and not with a crash.
    MainLoadingLayer* layer = MainLoadingLayer::instance();
    const Label* label = layer ? layer->child<Label>(3) : nullptr;
    return label ? label->text() : "";
  }
};

}  // namespace

TEST_F(Start, OnlyTheFirstLaunchWritesSettings) {
  Settings& settings = Settings::shared();
  DovraneApp().launched();
  EXPECT_EQ(settings.getText("language"), "English");
  for (const char* name : {"firstrun", "isMusic", "isEffect", "showbattlereportTip", "showBuildingName"})
    EXPECT_TRUE(settings.getBool(name)) << name;
  // The file itself is read, not the settings in memory: a first launch that is cut short must
  // still count as one.
  EXPECT_NE(phone.folder.read("preferences.json").find("firstrun"), std::string::npos) << "kept at once";

  // These are values a player may have chosen. The second launch must leave them alone, which it
  // can tell by firstrun.
  settings.setText("language", "Arabic");
  settings.setBool("isMusic", false);
  settings.setBool("showBuildingName", false);
  DovraneApp().launched();
  EXPECT_EQ(settings.getText("language"), "Arabic");
  EXPECT_FALSE(settings.getBool("isMusic"));
  EXPECT_FALSE(settings.getBool("showBuildingName"));
}

TEST_F(Start, WindowsAndWhatTheGuidePointsAtAreWhollySeenOnATabletToo) {
  // The first size is the screen, the second the window in design units. Wide screens keep the
  // height of 640. Narrower ones keep the width of 960: 1024x768 is scaled by 1024/960, and 768
  // divided by that gives 720; likewise 1280x1024 gives 768.
  const std::pair<Size, Size> screens[] = {{{1440, 640}, {1440, 640}},
                                           {{960, 640}, {960, 640}},
                                           {{1024, 768}, {960, 720}},
                                           {{1280, 1024}, {960, 768}}};
  for (const auto& [screen, window] : screens) {
    Director::shared().start(nullptr, static_cast<int>(screen.width), static_cast<int>(screen.height));
    DovraneApp().launched();
    EXPECT_EQ(Director::shared().windowSize(), window);
    // A box of the full design size has to begin where the design area begins, however much higher
    // the window is.
    EXPECT_EQ(overEdge(-480, 0, 960, 640).inWindow().origin(), designOrigin());
  }
}

TEST_F(Start, TheSplashPicturesFollowEachOtherToTheLoadingScene) {
  DovraneApp::load0();
  // Half a second in, the first look falls well inside a picture. The looks are then at 0.5, 1.5
  // and 3.5 seconds, and the loading scene must be there at 5.3.
  play(0.5f);
  for (const auto& [picture, seconds] : {std::pair{"mevvo_loadingbg.png", 1.f},
                                         {"publisher.png", 2.f},
                                         {"UI/mainloading/gandle_en.jpg", 1.8f}}) {
    EXPECT_FALSE(MainLoadingLayer::instance());
    ASSERT_EQ(scene()->children().size(), 1u) << picture;
    // The cast is unchecked and relies on the picture being the scene's only child, which is why
    // the count is asserted first.
    const auto* sprite = static_cast<Sprite*>(static_cast<Node*>(*scene()->children().begin()));
    ASSERT_TRUE(sprite->frame()) << picture;
    EXPECT_EQ(sprite->frame()->texture->file(), picture);
    play(seconds);
  }
  EXPECT_TRUE(MainLoadingLayer::instance());
}

TEST_F(Start, ALostSurfaceChangesNothingButPictures) {
  int told = 0;
  // Counts how often the game is told that it has come back: not at the first surface, once at the
  // second.
  Notifications::shared().listen("event_come_to_foreground", [&](const std::string&) { ++told; });
  Java_com_pexal_engine_Surface_created(nullptr, nullptr, 960, 640);
  frame();
  const RefPtr<Scene> first = scene();
  ASSERT_TRUE(MainLoadingLayer::instance());
  EXPECT_EQ(told, 0);
  // The same call as before, but with a game running it must keep the scene; only what was drawn
  // on the lost surface has to be restored.
  Java_com_pexal_engine_Surface_created(nullptr, nullptr, 960, 640);
  frame();
  EXPECT_EQ(scene(), first);
  EXPECT_EQ(told, 1);
}

TEST_F(Start, BackFromTheBackgroundEffectsWaitForJava) {
  Java_com_pexal_engine_Surface_created(nullptr, nullptr, 960, 640);
  frame();
  DVAudioGM* audio = DVAudioGM::sharedEngine();
  audio->setIsOnEffect(true);
  Director::shared().enterBackground();
  EXPECT_FALSE(audio->getIsOnEffect());
  // The clock counts in microseconds, so 2,500,000 would be noted as 2 seconds.
  EXPECT_EQ(DvGM::shared()->getSwitchTimeOut().seconds, Clock::sinceStart() / 1'000'000);
  Director::shared().enterForeground();
  // Going to the background silences the effects without touching the player's setting, so it is
  // still known what to bring back.
  EXPECT_TRUE(Settings::shared().getBool("isEffect"));
  EXPECT_FALSE(audio->getIsOnEffect()) << "until Java has done with its own sounds";
}

// Whatever the check meets, the bar has to go on. The rows build on each other: the package
// offered in the second is spoilt there, installed in the third and already present in the fourth,
// so their order matters.
TEST_F(Start, UpdateCheckAlwaysEndsInLoading) {
  const std::string texts = R"({"loading": "Fetching ", "DownloadingNewContent": "%d%%"})";
  I18N::getInstance()->reloadData();
  // Read before any update, since the package replaces this very text. Seeing "Fetching " later
  // shows that the new texts are in use at once.
  const std::string old = tr("loading");
  const struct {
    const char* name;
    std::function<void()> prepare;
    std::string says, status;
    bool installed;
  } cases[] = {
      {"no server", [&] { server.refuseConnections(true); }, "network error", old, false},
      {"a broken package",
       [&] {
         server.refuseConnections(false);
         server.setUpdatePackage("8", {{"i18n/lang_en.txt", texts}});
         // The web page takes the package's place for one request only; the next row prepares
         // nothing and gets the real package.
         server.misbehave("/updatePackage", {.body = "<html>", .type = "text/html"});
       },
       "", old, false},
      {"an update", [] {}, "download ok", "Fetching ", true},
      {"the same again", [] {}, "no new version", "Fetching ", true},
  };
  Settings::shared().setText("language", "English");
  for (const auto& c : cases) {
    c.prepare();
    // Each row looks for its own message, so those of the rows before must be gone.
    phone.forgetLogged();
    reloadGame();
    play(0.1f);
    EXPECT_TRUE(status().ends_with("0%")) << c.name << ": " << status();
    play(0.3f);
    // Only the beginning is compared, because a percentage follows the text.
    EXPECT_EQ(status().substr(0, c.status.size()), c.status) << c.name;
    EXPECT_TRUE(c.says.empty() || phone.wasLogged(c.says)) << c.name;
    EXPECT_EQ(phone.folder.has("i18n/lang_en.txt"), c.installed) << c.name;
    show();
  }
}

TEST_F(Start, EachEditionHasItsUpdateAddresses) {
  std::vector<std::string> asked;  // by the update's thread, one request after the other
  // The first request of each row asks for the version and is told 9; the one after it, for the
  // package, gets 404. So both addresses are seen and nothing is installed that could affect the
  // next row.
  backend::HttpServer files([&](const backend::HttpRequest& request) {
    asked.push_back(request.path);
    return backend::HttpReply{.status = asked.size() == 1 ? 200 : 404, .body = "9"};
  });
  ASSERT_TRUE(files.open());
  // The API host is given without a scheme, the content server with one.
  ServerSettings::shared().apiHost = "127.0.0.1:" + std::to_string(files.port());
  ServerSettings::shared().contentServer = "http://127.0.0.1:" + std::to_string(files.port());

  const struct {
    std::string edition, version, package;
  } cases[] = {
      {"android_yidongmm", "/backend-3.5/packageVersion_m.php", "/backend-3.5/updatePackage_m.zip"},
      {"android_dianxin", "/backend-3.5/packageVersion_t.php", "/backend-3.5/updatePackage_t.zip"},
      {"android_liantong", "/backend-3.5/packageVersion_u.php", "/backend-3.5/updatePackage_u.zip"},
      {"android_mm", "/backend-3.5/packageVersion.php", "/marrowkit/kestrum/cdn3.5/updatePackageMap.zip"},
      {"with the map", "/backend-3.5/packageVersion.php", "/marrowkit/kestrum/cdn3.5/updatePackage.zip"},
  };
  for (const auto& c : cases) {
    // The picture stays in the phone's folder from here on, so this row must come last. Without it
    // the android_mm row asks for updatePackageMap.zip; with it the smaller name,
    // updatePackage.zip, is used.
    if (c.edition == "with the map") phone.folder.put("map/mapBgLeft2.jpg", "a picture");
    phone.java["Dovrane.getPackagename"] = c.edition;
    asked.clear();
    reloadGame();
    play(0.3f);
    EXPECT_EQ(asked, (std::vector{c.version, c.package})) << c.edition;
    EXPECT_EQ(DvGM::shared()->getAndroid_package_name(), c.edition);
    show();
  }
}

TEST_F(Start, LeavingTheLayerEndsTheCheck) {
  server.setUpdatePackage("8", {{"new", "x"}});
  // The delay is far longer than the test, so the package can't arrive before the layer has been
  // left.
  server.misbehave("/updatePackage", {.delayMs = 60000}, 1, true);
  reloadGame();
  frames(20);  // the package is on its way
  // Another scene takes the layer's place while the download is still running; after that nothing
  // may be written or logged.
  show();
  waitForServers();
  frames(5);
  EXPECT_FALSE(phone.folder.has("new"));
  EXPECT_FALSE(phone.wasLogged("download ok"));
  EXPECT_FALSE(MainLoadingLayer::instance());
}

TEST_F(Start, TheBarWaitsForTheBase) {
  server.misbehave("init.getUserinfo", {.delayMs = 60000});  // neither an answer nor a failure comes
  reloadGame();
  play(0.25f);
  ASSERT_FALSE(DvGM::shared()->getPlayer());
  // The limit of 100 frames lets a base that never comes fail the checks below, where an open loop
  // would hang.
  for (int i = 0; i < 100 && !DvGM::shared()->getPlayer(); ++i) frame();
  const std::string built = status();
  EXPECT_EQ(built, tr("loading") + "5%");
  // With no answer to the log-in the bar moves from 5% to 20% and stops there, however many frames
  // pass.
  frames(120);
  EXPECT_EQ(status(), tr("loading") + "20%");

  // At 99 the label already reads 100%, yet the scene stays. Only the value 100 ends the loading.
  MainLoadingLayer::setLoadingProgress(99);
  frame();
  EXPECT_EQ(status(), tr("loading") + "100%");
  const RefPtr<Scene> loading = scene();
  MainLoadingLayer::setLoadingProgress(100);
  frame();
  EXPECT_NE(scene(), loading);
  EXPECT_FALSE(MainLoadingLayer::instance());
  frames(60);  // the old scene is cleaned up without a fault
}

TEST_F(Start, AReloadIsAFreshLogInWhereverThePlayerWas) {
  reloadGame();
  play(2);
  DvGM* game = DvGM::shared();
  // The game is left in the middle of someone else's place, with flags that a fresh log-in must
  // not inherit.
  game->setIsAllianceBattle(true);
  game->setCurIsPlayer(false);
  NetAPI::shareInstance()->initFriendWithFid(10001, false, false, false);
  // Waiting puts the friend's answer into the queue, undelivered. The reload has to discard it, or
  // a ghost would be built over the new base.
  waitForServers();  // the answer has come, and would be the next scene
  reloadGame();
  play(2);
  EXPECT_FALSE(game->getGhost());
  ASSERT_TRUE(game->getPlayer());
  EXPECT_EQ(game->getPlayer()->getMapLayer()->contentSize(), (Size{2560, 2048}));
  EXPECT_TRUE(game->getPlayer()->getMapLayer()->onStage());
  // The stamp shows that a real log-in was made and the old session not just continued.
  EXPECT_NE(NetAPI::shareInstance()->getLoginStamp(), 0);
}

TEST_F(Start, AReloadWhileLoadingLeavesNothingHalfBuilt) {
  // The slow answer leaves time for a second reload while the first base is already there but not
  // yet filled.
  server.misbehave("init.getUserinfo", {.delayMs = 200}, 1, true);
  reloadGame();
  while (!DvGM::shared()->getPlayer()) frame();
  // Weak, so that the test itself doesn't keep the base alive that it expects to go.
  const WeakPtr<PlayerBody> halfBuilt = DvGM::shared()->getPlayer();
  reloadGame();
  MainLoadingLayer::setLoadingProgress(100);  // the first loading has gone, and can't end any more
  frame();
  EXPECT_FALSE(halfBuilt);
  ASSERT_TRUE(MainLoadingLayer::instance());
  const RefPtr<Scene> loading = scene();
  play(0.5f);
  const WeakPtr<PlayerBody> base = DvGM::shared()->getPlayer();
  EXPECT_TRUE(base);
  MainLoadingLayer::setLoadingProgress(100);
  frame();
  EXPECT_NE(scene(), loading);
  // Ending the loading hands over the very base that was built during it, not a second one.
  EXPECT_EQ(DvGM::shared()->getPlayer(), base.get());

  reloadGame();
  play(0.6f);
  EXPECT_FALSE(base) << "the finished base goes as well";
  EXPECT_TRUE(DvGM::shared()->getPlayer());
}
