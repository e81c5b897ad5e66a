/*
 * Covers a change of place with four clouds and a running figure. closeDoor moves the clouds to
 * the middle, then callRadar registers the door as the waiting one and shows the figure, and call
 * takes the old place down and lets route pick the next one from the flags in DvGM. The door then
 * stays closed until openDoor is called, which sends the clouds back and ends in freeDoor.
 * homeDoor skips the closing and everything that follows from it.
 */
#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"

#include <algorithm>

#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/STL/Priorities.h"
#include "Classes/battle/BattleReplayMgr.h"
#include "Classes/battle/DVMagicManager.h"
#include "Classes/battle/Pathing.h"
#include "Classes/battle/defences/DVWeaponsSystem.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/items/DiamondManager.h"
#include "Classes/core/items/PropertyModel.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/MapLayer.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/social/ChatView.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/system/Files.h"

namespace {

constexpr const char* kCloud = "UI/loading/cloud.png";
constexpr float kMoveSeconds = 0.7f;

// Where each cloud rests off the screen: windows' widths beside the middle, and a height.
struct Cloud {
  float widths, y, grown;
  int z;
  bool mirrored;
};
// The order matters: clouds_ uses the same indices, and the two constants below point into this
// table.
constexpr Cloud kClouds[] = {
    {-1, -500, 0.1f, 99, true},  // front left
    {1, 600, 0.1f, 99, false},   // front right
    {-3, -800, 0.2f, 98, true},  // back left
    {3, 1000, 0.2f, 98, false},  // back right
};
constexpr int kFrontRight = 1, kBackRight = 3;

// The x counts from the middle, while the y is taken as it stands. In a window 960 wide with its
// middle at 480, widths of -1 give -480 and widths of 3 give 3360.
Point restOf(const Cloud& cloud) {
  return {Director::shared().center().x + cloud.widths * Director::shared().windowSize().width, cloud.y};
}

void loadHudPictures() {
  Pictures::shared().loadAtlas("pvr/Main_UI.plist");
  Pictures::shared().loadAtlas("pvr/ArenaRanking.plist");
}

}  // namespace

bool DVLoadingDoor::init() {
  if (!Layer::init()) return false;
  setTouchPriority(priority::kLoading, true);
  setTouchEnabled(true);
  for (size_t i = 0; i < clouds_.size(); ++i) {
    const Cloud& cloud = kClouds[i];
    clouds_[i] = Sprite::create(kCloud);
    // An empty sprite stands in for a missing picture, so the moves and the calls that hang on
    // them still run.
    if (!clouds_[i]) clouds_[i] = Sprite::create();
    clouds_[i]->setMirrored(cloud.mirrored, cloud.mirrored);
    // At a width of 1024 the front pair gets 2.1 and the back pair 2.2.
    clouds_[i]->setScale(Director::shared().windowSize().width / 512 + cloud.grown);
    clouds_[i]->setVisible(false);
    add(clouds_[i], cloud.z);
  }
  addFigure();
  return true;
}

void DVLoadingDoor::addFigure() {
  const Point center = Director::shared().center();
  Pictures::shared().loadAtlas("UI/DoorLoading.plist");
  // 13 frames of 0.08 seconds make a round of 1.04 seconds. The door keeps the animation because
  // showFigure may start it again.
  animation_ = frames("doorLoading%d.png", 1, 13, 0.08f);
  figure_ = Sprite::fromFrame("doorLoading1.png");
  if (!figure_) figure_ = Sprite::create();
  figure_->setPosition(center.x - 100, center.y);
  add(figure_, 100);
  label_ = Label::create(tr("loadingLabel"), 30);
  label_->setColor(kBlack);
  label_->setAnchor(0, 0.5f);
  label_->setPosition(center.x - 70, center.y);
  add(label_, 999999);
  showFigure(false);
}

void DVLoadingDoor::showFigure(bool shown) {
  // Stopping first keeps a second call from running two animations at once.
  figure_->stopActions();
  figure_->setVisible(shown);
  label_->setVisible(shown);
  if (shown) playForever(figure_, animation_);
}

void DVLoadingDoor::closeDoor() {
  chat_ = ChatView::sharedChat();
  for (size_t i = 0; i < clouds_.size(); ++i) {
    clouds_[i]->setPosition(restOf(kClouds[i]));
    clouds_[i]->setVisible(true);
    Action* close = act::moveTo(kMoveSeconds, Director::shared().center());
    // One cloud carries the next step, so that it happens once: 0.7 seconds of moving and 0.5 of
    // rest put callRadar at 1.2 seconds.
    if (i == kFrontRight)
      close =
          act::sequence(close, act::delay(0.5f), act::call(engine::call(this, &DVLoadingDoor::callRadar)));
    clouds_[i]->run(close);
  }
}

// Nothing is taken down or requested here, and the door isn't registered, so waiting() doesn't
// find it by this call.
void DVLoadingDoor::homeDoor() {
  for (const auto& cloud : clouds_) {
    cloud->setPosition(Director::shared().center());
    cloud->setVisible(true);
  }
  showFigure(true);
}

void DVLoadingDoor::openDoor() {
  showFigure(false);
  for (size_t i = 0; i < clouds_.size(); ++i) {
    // Starting from the middle lets a door open that was never closed, such as one just made.
    clouds_[i]->setPosition(Director::shared().center());
    clouds_[i]->setVisible(true);
    Action* open = act::moveTo(kMoveSeconds, restOf(kClouds[i]));
    if (i == kBackRight) open = act::sequence(open, act::call(engine::call(this, &DVLoadingDoor::freeDoor)));
    clouds_[i]->run(open);
  }
  if (DvGM::shared()->getIsAllianceBattle()) return;
  if (BaseBody* body = shownBody(); body && body->getMapLayer()) body->getMapLayer()->mapFarIn();
}

void DVLoadingDoor::freeDoor() {
  // The clouds go before their texture is dropped. The door may be gone after this, so the next
  // line uses no member.
  removeFromParent();
  Pictures::shared().removeTexture(kCloud);
}

DVLoadingDoor* DVLoadingDoor::waiting() { return OpenWindow<DVLoadingDoor>::shared(); }

// Looks at the direct children of the scene alone; a null scene gives false.
bool DVLoadingDoor::standsIn(const Scene* scene) {
  return scene && std::ranges::any_of(scene->children(),
                                      [](Node* child) { return dynamic_cast<DVLoadingDoor*>(child); });
}

void DVLoadingDoor::callRadar() {
  OpenWindow<DVLoadingDoor>::set(this);  // until the door goes with its scene
  showFigure(true);
  run(act::sequence(act::delay(0), act::call(engine::call(this, &DVLoadingDoor::call))));
}

void DVLoadingDoor::call() {
  chat_ = nullptr;
  takeDown();
  // Playing the same battle again keeps its pictures. Otherwise the purge comes before the
  // loading, since it could drop atlases that nothing uses yet.
  if (!DvGM::shared()->getReplayAgain()) {
    Pictures::shared().purgeUnused();
    loadHudPictures();
  }
  if (Scene* scene = Director::shared().running()) scene->remove(kSnapshotTag);
  Pathing::clear();
  route();
}

// The parts of the old place go in this order, because each may still use those that go after it.
void DVLoadingDoor::takeDown() {
  DvGM* game = DvGM::shared();
  Soldiers::disposeAll();
  DVMagicManager::disposeAll();
  // Going home drops the player's body too, as goHome makes a new one. On the way to any other
  // place the player stays and just releases caches.
  if (game->getIsBackHome()) {
    game->setHfarmers({});
    game->setH2farmers({});
    game->setCurIsPlayer(true);
    DiamondManager::drop();
    PropertyModel::drop();
    DVWeaponsSystem::freeWeaponsMember();
    game->setPlayer(nullptr);
    game->dropOtherBody();
    return;
  }
  game->setCurIsPlayer(false);
  if (PlayerBody* player = game->getPlayer()) player->releasePlayerCacheWhenAttack();
  // Coming from any place but these two, there is no other body or alliance battle to drop.
  if (game->getCurPlace() == kPlaceOtherBase) {
    DVWeaponsSystem::freeWeaponsMember();
    game->dropOtherBody();
  } else if (game->getCurPlace() == kPlaceAllianceWar) {
    DVWeaponsSystem::freeWeaponsMember();
    game->setAllianceBattle(nullptr);
  }
}

namespace {

void goHome() {
  Scene* scene = Scene::create();
  scene->add(GameBackground::create());
  PlayerBody* body = PlayerBody::create();
  Director::shared().replace(scene);
  if (body && body->getMapLayer()) body->getMapLayer()->setIsEnableScroll(true);
}

// The tutorial's battles come from a file of the game, without a request.
void startGuidedBattle(const char* record) {
  // A missing file reads as empty text, which fails to parse and leads to the warning.
  const std::string text = Files::shared().read("checketPoint.json").value_or("");
  bool parsed = false;
  const Json::Value battles = json::parse(text, parsed);
  if (!parsed) warn("Json::Reader Parse Error!");
  // The check for an object matters: setting "t" on a null value would turn it into an object that
  // holds nothing but the time.
  Json::Value battle = json::get(battles, record);
  // The game sets its clock by the time in a reply, and this file has none.
  if (battle.isObject()) battle["t"] = serverTime();
  NetAPI::shareInstance()->intoAttack(battle);
}

}  // namespace

// The first match wins, so the order of the tests is part of the rule: going home beats a repeated
// battle, and that beats a replay.
void DVLoadingDoor::route() {
  DvGM* game = DvGM::shared();
  NetAPI* net = NetAPI::shareInstance();
  const int target = game->getAtkUid();
  if (game->getIsBackHome()) return goHome();
  if (game->getReplayAgain()) return net->intoAttack(BattleReplayMgr::getLastReplayJsonData());
  if (CommandUI::getIsReplay()) return net->initReplayBattleWithFid(target, game->getBattleId());
  if (game->getAttackLevel() == 1 && game->getCurNewTask()) return startGuidedBattle("100001");
  if (game->getAttackLevel() == 2 && game->getCurNewTask()) return startGuidedBattle("100002");
  // Levels 1 and 2 also come here when no tutorial is running.
  if (game->getAttackLevel() != 0) return net->initAttackBarrierByWid(target);

  // The alliance flag alone leads to the war map; together with either of the other two it means a
  // different place, tested first below.
  const bool toWarMap = game->getIsAllianceBattle() && !game->getIsAllianceFuBen() && !game->getIsAlliance();
  if (!toWarMap) net->updatestatusBySp(true, 0);
  if (game->getIsAllianceFuBen()) return net->initFuBenInfo(target, game->getCid(), game->getSid());
  if (game->getIsAlliance()) return net->getalliancebaseInfo();
  if (toWarMap) return net->getAllianceBattle();
  if (game->getIsAllianceBattleField() || game->getIsAllianceBattleFieldVisit())
    return net->getAllianceBattlePerson(target, false);
  net->initFriendWithFid(target, false, false, false);
}
