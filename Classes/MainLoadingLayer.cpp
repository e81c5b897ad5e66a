/*
 * Shows the loading screen, fetches an update, clears away the last game and builds the player's
 * base behind a progress bar. The updater's success and failure both end in startLoading, which
 * wipes the old state, rereads the package, draws the bar and starts the network and a repeating
 * step. That step moves the bar by itself up to kAlone and starts the base on the way;
 * setLoadingProgress moves it from there. At 100 the step calls finish, which puts the waiting
 * playerScene_ on screen. One layer counts as current, and a new one first abandons the old.
 */
#include "Classes/MainLoadingLayer.h"

#include <algorithm>
#include <string_view>
#include <vector>

#include "Classes/ChooseServerUICtrl.h"
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/STL/DVLabel.h"
#include "Classes/STL/Priorities.h"
#include "Classes/battle/DVMagicManager.h"
#include "Classes/battle/defences/DVWeaponsSystem.h"
#include "Classes/buildings/DVBuildingCache.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DataPool.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Platform.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/core/items/DiamondManager.h"
#include "Classes/core/items/PropertyModel.h"
#include "Classes/core/items/SoldierCardManager.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceTechDonateNode.h"
#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/nodes/ColorLayer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Files.h"

namespace {

// 128 times 5.546875 makes a bar 710 points wide.
constexpr float kBarScale = 5.546875f;      // the picture of the bar is 128 points wide
// progressStep tests for kBuildAt with ==, so it must be a multiple of the step of 0.5 and lie
// below kAlone; otherwise the bar passes it by or never gets there, and no base is built.
constexpr float kBuildAt = 5, kAlone = 20;  // per cent: the base is built; the bar waits there for the base

// Where a store's edition finds its updates; any other edition has them on the content server.
struct Channel {
  const char *edition, *package, *version;
};
constexpr Channel kChannels[] = {
    {"android_yidongmm", "updatePackage_m.zip", "packageVersion_m.php"},
    {"android_dianxin", "updatePackage_t.zip", "packageVersion_t.php"},
    {"android_liantong", "updatePackage_u.zip", "packageVersion_u.php"},
};

// The directory and the public key are the same for all editions; only the two addresses differ.
// An edition listed in kChannels takes both from the API address, and any other takes just the
// version from there.
UpdateManager::Source updateSource(const std::string& edition) {
  const ServerSettings& servers = ServerSettings::shared();
  UpdateManager::Source source;
  source.directory = Files::shared().writableDirectory();
  source.publicKey = servers.updatePublicKey;
  for (const Channel& channel : kChannels)
    if (edition == channel.edition) {
      source.package = servers.apiAddress() + channel.package;
      source.version = servers.apiAddress() + channel.version;
      return source;
    }
  // The first package brings the map's pictures too.
  const bool hasMap = Files::shared().exists(source.directory + "map/mapBgLeft2.jpg");
  source.package = servers.contentServer + "/marrowkit/kestrum/cdn3.5/" +
                   (hasMap ? "updatePackage.zip" : "updatePackageMap.zip");
  source.version = servers.apiAddress() + "packageVersion.php";
  return source;
}

// What the phone knows, and what the next log-in needs: the rest of the game's state ends with the game.
constexpr std::string_view kOutlasting[] = {
    "Android_package_name", "Udid",        "PushUserId", "SwitchTimeOut",    "ServerId",
    "ServerInfo",           "ServerUrl",   "ChatUrl",    "GameIdNeedToBind", "IfLogin",
    "IsHadLogIn",           "InvitedList", "InvitedNum"};

void forgetState() {
  DvGM* game = DvGM::shared();
// DVGM_PROPERTIES applies one macro to each group of properties; the second group gets this one,
// and the others get OTHER, which expands to nothing. #Name turns the property's name into text,
// so an entry in kOutlasting must match it letter for letter, or the value is silently reset to
// its first one.
#define KEPT(Type, Name, first) \
  if (std::ranges::count(kOutlasting, #Name) == 0) game->set##Name(first);
#define OTHER(...)
  DVGM_PROPERTIES(OTHER, KEPT, OTHER, OTHER)
#undef KEPT
#undef OTHER
  game->init();
}

// The models that know of no base.
void forgetAccount() {
  DiamondManager::drop();
  PropertyModel::drop();
  SoldierCardManager::drop();
  AllianceTechInfo::shareInstance()->init();
  AllianceTechDonateInfo::shareInstance()->read(json::kNull);
  AchievementInfo::shareInstance()->setAchievementInfo(json::kNull);
  DailyTaskInfo::shareInstance()->setDailyTaskInfo(json::kNull);
  DVUIConfig::shared()->init();
  DvConfig::shared()->setMessageConfig(json::kNull);
  DvConfig::shared()->setActiveConfig(json::kNull);
}

// An update may have brought texts, tables, descriptions and pictures: all that is read from now on comes
// from the same package.
void readPackage() {
  I18N::getInstance()->reloadData();
  DvConfig::shared()->init();
  DataPool::shared()->getBuildingCache().clear();
  Pictures::shared().purgeUnused();
}

void storeEdition() { DvGM::shared()->setAndroid_package_name(Platform::sharePlantform()->getEdition()); }

}  // namespace

Scene* MainLoadingLayer::scene() { return scene("", ""); }

Scene* MainLoadingLayer::scene(const std::string& pid, const std::string& mid, bool chooseServer) {
  // The old layer must be stopped while instance() still returns it, since set puts the new one in
  // its place.
  if (MainLoadingLayer* old = instance()) old->abandon();
  Scene* scene = Scene::create();
  MainLoadingLayer* layer = create(pid, mid, chooseServer);
  OpenWindow<MainLoadingLayer>::set(layer);
  scene->add(layer);
  return scene;
}

MainLoadingLayer* MainLoadingLayer::instance() { return OpenWindow<MainLoadingLayer>::shared(); }

MainLoadingLayer::~MainLoadingLayer() = default;

// A reload has overtaken this loading: nothing of it goes on, and its half-built base goes.
void MainLoadingLayer::abandon() {
  // Stops the delayed update check and the progress step, whichever is pending; dropping the
  // updater then keeps its callbacks from starting a second load.
  unscheduleAll();
  updates_ = nullptr;
  // No scene here means that no base has been begun or that finish has already handed it over, so
  // the current player stays.
  if (!playerScene_) return;
  playerScene_ = nullptr;
  DvGM::shared()->setPlayer(nullptr);
}

bool MainLoadingLayer::init(const std::string& pid, const std::string& mid, bool chooseServer) {
  if (!Layer::init()) return false;
  pid_ = pid;
  mid_ = mid;
  // What earlier updates have brought holds whatever becomes of the next check.
  Files::shared().putFirst(Files::shared().writableDirectory());
  setTouchPriority(priority::kLoading, true);
  setTouchEnabled(true);
  DVAudioGM::sharedEngine()->stopBackgroundMd();

  // 16:9 is 1.78 and takes the wide picture; 4:3 is 1.33 and takes the other. Width and height are
  // scaled apart, so either one fills the screen.
  const bool wide = width() / height() >= 1.7f;
  if (Sprite* picture = Sprite::create(wide ? "loading_gamebg5.jpg" : "loading_gamebg.jpg")) {
    picture->setScale(width() / picture->width(), height() / picture->height());
    picture->setPosition(width() / 2, height() / 2);
    add(picture, 1);
  }
  // With the chooser open, the update check does not start from here; the chooser is given this
  // layer instead.
  if (chooseServer)
    add(ChooseServerUICtrl::createCS(pid, this), 12);
  else
    startDowloadingNewContent();
  return true;
}

// Claims touches during loading, but declines them while the server chooser is up.
bool MainLoadingLayer::touchBegan(Touch*) { return !ChooseServerUICtrl::shared(); }

void MainLoadingLayer::startDowloadingNewContent() {
  if (Sprite* logo = Sprite::create("logo.png")) {
    logo->setPosition(width() - 220, height() - 100);
    add(logo, 2);
  }
  // Both labels must exist before showDownload below, which writes to the two of them.
  for (RefPtr<DVLabel>* label : {&statusShadow_, &status_}) {
    *label = DVLabel::create("");
    (*label)->setScale(0.7f);
  }
  // The shadow lies 1 point to the right of the text and 1.5 below it.
  statusShadow_->setColor(kBlack);
  statusShadow_->setPosition(width() / 2 + 1, 76.5f);
  add(statusShadow_, 6);
  status_->setPosition(width() / 2, 78);
  add(status_, 6, 3);
  showDownload(0);
  // The timer lets init return first, so the check starts only after the layer has been set up.
  scheduleOnce(call(this, &MainLoadingLayer::checkForUpdate), 0.2f);
}

void MainLoadingLayer::showStatus(const std::string& text) {
  status_->setText(text);
  statusShadow_->setText(text);
}

void MainLoadingLayer::showDownload(int percent) { showStatus(tr("DownloadingNewContent", percent)); }

void MainLoadingLayer::checkForUpdate() {
  // updateSource goes by the edition held in DvGM, so that has to be stored first.
  storeEdition();
  const UpdateManager::Source source = updateSource(DvGM::shared()->getAndroid_package_name());
  // An address may hold a password or a key; the package's name does not.
  const std::string path = source.package.substr(0, source.package.find('?'));
  // Without a slash rfind gives npos, and adding 1 wraps it to 0, so the whole text is logged;
  // "a/b.zip" gives "b.zip".
  log("----%s", path.substr(path.rfind('/') + 1).c_str());
  updates_ = UpdateManager::create(source);
  updates_->onProgress = call(this, &MainLoadingLayer::showDownload);
  // The lambda holds a bare this, so the updater must not outlive the layer.
  updates_->onSuccess = [this] {
    log("download ok");
    startLoading();
  };
  updates_->onError = call(this, &MainLoadingLayer::updateFailed);
  updates_->start();
}

// No error stops the game: whether there is nothing new or the network fails, it loads with the
// files already in place.
void MainLoadingLayer::updateFailed(UpdateManager::Error error) {
  if (error == UpdateManager::Error::NoNewVersion) log("no new version");
  if (error == UpdateManager::Error::Network) log("network error");
  startLoading();
}

// The order matters: the old game goes before its tables are reread, the bar and the tip take
// their pictures and texts from the reread package, and initGame comes last because its step reads
// bar_.
void MainLoadingLayer::startLoading() {
  clearOldGame();
  readPackage();
  // Replaces the ids that scene() was given; NetAPI gets these two.
  pid_ = Platform::sharePlantform()->getUserId();
  mid_ = ServerSettings::shared().accessWord;
  storeEdition();
  addBar();
  addTip();
  initGame();
}

void MainLoadingLayer::addBar() {
  const float middle = width() / 2, y = 80;
  Sprite* picture = Sprite::create("mainui/new_progress_bar.png");
  // An empty sprite stands in for a missing picture, so that the pointer can be used below.
  if (!picture) picture = Sprite::create();
  barWidth_ = picture->width() * kBarScale;
  // With a bar of 710 points this is 357 left of the middle: half the width and 2 more. The
  // marker's position is counted from here.
  barStart_ = {middle - barWidth_ / 2 - 2, y};
  ColorLayer* groove = ColorLayer::create(Color4{14, 29, 51, 150}, Size{barWidth_, picture->height()});
  // The layer is placed by its lower left corner, hence the two halves taken off; the bar itself
  // is placed by its middle.
  groove->setPosition(middle - barWidth_ / 2, y - picture->height() / 2);
  add(groove, 2);
  bar_ = ProgressBar::create(picture);
  // Fills along x only, from the left.
  bar_->setGrowth({0, 0}, {1, 0});
  bar_->setScaleX(kBarScale);
  bar_->setPosition(middle, y);
  add(bar_, 3);
  marker_ = Sprite::create("mainui/loading_effect.png");
  if (!marker_) marker_ = Sprite::create();
  marker_->setPosition(barStart_);
  marker_->setScale(0.8f);
  add(marker_, 5);
}

void MainLoadingLayer::addTip() {
  std::vector<std::string> tips;
  for (int i = 1; i < 100; ++i) {
    const std::string key = "loadingTip" + std::to_string(i);
    // The first gap ends the search: with texts 1, 2 and 4, only two tips are found.
    if (!I18N::getInstance()->has(key)) break;
    tips.push_back(tr(key));
  }
  if (Sprite* background = Sprite::create("UI/loading/loadingTipBg.png")) {
    background->setPosition(width() / 2, 28);
    add(background, 1);
  }
  DVLabel* label =
      DVLabel::create(tips.empty() ? "" : tips[Random::between(0, static_cast<int>(tips.size()) - 1)]);
  label->setPosition(width() / 2, 28);
  label->setScale(5 / 6.0f);
  add(label, 2);
}

void MainLoadingLayer::initGame() {
  // The network has to be there before the step runs, because the base that the step builds asks
  // for the user's data.
  NetAPI::create(pid_, mid_);
  schedule(call(this, &MainLoadingLayer::progressStep));
}

// Nothing of the last game goes on in the next one, which may be another account's.
void MainLoadingLayer::clearOldGame() {
  DvGM* game = DvGM::shared();
  // What fights goes first, while the base it stands in still exists.
  Soldiers::disposeAll();
  DVMagicManager::disposeAll();
  DVWeaponsSystem::freeWeaponsMember();  // the tutorial fights in the own base too
  // The current place is read here, before forgetState resets DvGM's values.
  if (PlayerBody* player = game->getPlayer(); player && game->getCurPlace() == kPlaceOwnBase)
    player->releasePlayerCacheWhenAttack();
  game->setPlayer(nullptr);
  game->dropOtherBody();
  forgetState();
  forgetAccount();
}

// The marker may run ahead of the bar.
void MainLoadingLayer::setProgress(float percent, float ahead) {
  bar_->setPercentage(percent);
  // At 10 per cent, with 0.5 ahead and a width of 710, the marker stands 74.55 points from
  // barStart_.
  marker_->setPosition(barStart_.x + (percent + ahead) * barWidth_ / 100, barStart_.y);
  // The fraction is cut off, so 98.9 shows as 98, but from 99 on the text already says 100.
  showStatus(tr("loading") + std::to_string(percent >= 99 ? 100 : static_cast<int>(percent)) + "%");
}

void MainLoadingLayer::setLoadingProgress(float percent) {
  // Calls are ignored when no loading layer is current or when its bar has not been made yet.
  if (MainLoadingLayer* layer = instance(); layer && layer->bar_) layer->setProgress(percent);
}

void MainLoadingLayer::progressStep() {
  const float percent = bar_->percentage();
  // The next line moves the bar on to 5.5, so the following step does not build a second base.
  if (percent == kBuildAt) buildPlayerScene();
  // Forty steps take the bar from 0 to 20, where it stands until setLoadingProgress moves it.
  if (percent < kAlone) setProgress(percent + 0.5f, 0.5f);
  // Reads the bar again, since it may have moved since the top. Ending here, and not in
  // setLoadingProgress, keeps the change of scene out of its caller's work.
  if (bar_->percentage() >= 100) finish();
}

void MainLoadingLayer::buildPlayerScene() {
  DvGM::shared()->getMsCapacity();
  Pictures::shared().purgeUnused();
  // The base is put together off screen while the loading scene still runs; playerScene_ holds it
  // until finish shows it or abandon drops it.
  playerScene_ = Scene::create();
  playerScene_->add(GameBackground::create());
  PlayerBody::create();  // asks for the user's data, and drives the bar from here on
}

void MainLoadingLayer::finish() {
  // Must stop first: another step at 100 would call finish again with no scene left to show.
  unschedule(call(this, &MainLoadingLayer::progressStep));
  Director::shared().replace(playerScene_);
  // Once this is empty, abandon no longer takes the player away.
  playerScene_ = nullptr;
  // From here on setLoadingProgress finds no layer and does nothing.
  OpenWindow<MainLoadingLayer>::clear(this);
  // The timer belongs to DvGM: when it runs, this layer has gone with its scene.
  Scheduler::shared().schedule([](float) { removeLoadingTexture(); }, 0, 1, 0.5f, false, DvGM::shared());
}

void MainLoadingLayer::removeLoadingTexture() {
  for (const char* picture :
       {"mainui/loading_effect.png", "UI/mainloading/loading_gamebg.jpg", "loading/HK_bg.png"})
    Pictures::shared().removeTexture(picture);
}
