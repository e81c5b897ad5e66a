/*
 * Brings the game up, runs its first scene, and carries it through a stay in the background. At
 * launch the design size, the picture key and the first settings are in place before doLogin runs
 * the loading scene, which lays itself out by that size. Going to the background and coming back
 * are a pair: the replay time and the music put away by one are taken up again by the other. The
 * splash pictures form a chain in which a timed action on the scene calls the next step.
 */
#include "Classes/DovraneApp.h"

#include <algorithm>

#include "Classes/MainLoadingLayer.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/script/ScriptBindings.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/system/Audio.h"
#include "engine/system/Device.h"
#include "engine/system/HttpTransfer.h"
#include "engine/system/Settings.h"

namespace {

// A tablet gets a fixed 1024 by 768, fitted exactly to its screen. Elsewhere, once the window is
// taller in proportion than kDesignArea, the height becomes the design's width times the window's
// ratio, so fixing the height still shows the full width.
void chooseDesign() {
  Director& director = Director::shared();
  if (Device::target() == Device::Target::Tablet) {
    director.setDesign({1024, 768}, Director::Policy::ExactFit);
    return;
  }
  const Size window = director.windowSize();
  log("wwww---%f --hhh---%f---", window.width, window.height);
  // A window never loses its sides: on a narrow screen the design is taller instead.
  const float height = std::max(kDesignArea.height, kDesignArea.width * window.height / window.width);
  director.setDesign({kDesignArea.width, height}, Director::Policy::FixedHeight);
}

void writeFirstSettings() {
  Settings& settings = Settings::shared();
  // While this flag is stored, later launches return here and leave the player's own choices
  // alone.
  if (settings.getBool(setting::kFirstRun)) return;
  settings.setText(setting::kLanguage, "English");
  settings.setBool(setting::kFirstRun, true);
  // The language held by DvGM goes first, and the one I18N reports stands in when that is empty.
  // Building names start switched off for Arabic alone.
  std::string language = DvGM::shared()->getUsingLanguange();
  if (language.empty()) language = I18N::getInstance()->getCurLanguage();
  settings.setBool(setting::kBuildingNames, language != "Arabic");
  settings.setBool(setting::kMusic, true);
  settings.setBool(setting::kEffects, true);
  settings.setBool(setting::kReplayHint, true);
  settings.flush();
}

constexpr int kSplashTag = 1, kLastSplashTag = 2;

void showSplash(Scene* scene, const char* file, float scale, int z, int tag) {
  Sprite* picture = Sprite::create(file);
  // A missing picture is skipped; the timer hangs on the scene, not on the picture, so the chain
  // still moves on.
  if (!picture) return;
  picture->setPosition(Director::shared().center());
  picture->setScale(scale);
  scene->add(picture, z, tag);
}

void after(Scene* scene, float seconds, void (*next)()) {
  scene->run(act::sequence(act::delay(seconds), act::call(next)));
}

void openSplash(const char* file, float seconds, void (*next)()) {
  Scene* scene = Scene::create();
  showSplash(scene, file, 1.3f, 0, kSplashTag);
  after(scene, seconds, next);
  Director::shared().replace(scene);
}

}  // namespace

bool DovraneApp::launched() {
  chooseDesign();
  Image::setPackKey(ServerSettings::shared().textureKey);
  writeFirstSettings();
  // Wakes the sound device up; every later effect sets its own volume.
  Audio::shared().playEffect("Music/Button.mp3");
  Audio::shared().setEffectsVolume(0);
  openGameScripts();
  HttpTransfer::startUp();
  doLogin();
  return true;
}

// One second here, two in load and two in load2 make five before doLogin.
void DovraneApp::load0() { openSplash("mevvo_loadingbg.png", 1, load); }

void DovraneApp::load() {
  log("222");
  openSplash("publisher.png", 2, load2);
}

void DovraneApp::load2() {
  // The last picture goes into the scene that load opened, where kSplashTag finds the one before
  // it. With no scene running, the loading scene comes at once.
  Scene* scene = Director::shared().running();
  if (!scene) return doLogin();
  scene->remove(kSplashTag);
  showSplash(scene, "UI/mainloading/gandle_en.jpg", 1, 2, kLastSplashTag);
  after(scene, 2, doLogin);
}

void DovraneApp::doLogin() { Director::shared().run(MainLoadingLayer::scene()); }

void DovraneApp::enteredBackground() {
  // The phone may end the game without another word.
  if (PlayerBody* base = DvGM::shared()->getPlayer()) base->sendUnsent();
  DVAudioGM::sharedEngine()->setIsOnEffect(false);
  if (CommandUI* battle = CommandUI::shareInstance()) battle->recordReplayTime();
  Audio::shared().pauseMusic();
  Audio::shared().setResting(true);
  const int64_t now = Clock::sinceStart();
  // Whole seconds and the microseconds left over: 12,345,678 becomes 12 and 345,678.
  DvGM::shared()->setSwitchTimeOut({now / 1'000'000, now % 1'000'000});
  DvGM::shared()->setSwitchServerTimeOut(serverTime());
}

void DovraneApp::enteringForeground() {
  if (CommandUI* battle = CommandUI::shareInstance()) battle->recoverReplayTime();
  // The rest ends before the music resumes, and the music resumes only if the setting asks for it.
  Audio::shared().setResting(false);
  if (Settings::shared().getBool(setting::kMusic)) Audio::shared().resumeMusic();
  // Effects stay off until the Java side has done with its own sounds and says so.
  DVAudioGM::sharedEngine()->setIsOnEffect(false);
  NetAPI::shareInstance()->checkTimeOut();
}
