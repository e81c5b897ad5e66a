#include "Classes/map/GhostBody.h"

#include "Classes/battle/BattleReplayMgr.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/ChestEvent.h"
#include "Classes/buildings/DVBuildingAtt.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVBasement.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Resource.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/MapLayer.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Touches.h"
#include "engine/system/Notifications.h"

namespace {

// Seconds. An ordinary tap is over before the second drop.
constexpr float kFirstDrop = 0.2f, kDropInterval = 0.15f;

// Points by which two fingers must change their distance to zoom. Thumbs that tap at once tremble.
constexpr float kLeastZoom = 5, kLeastZoomOfTaps = 12;

bool allowsDrop(Point point) {
  const Point cell = Pathing::fromISOForBuilding(point);
  const bool onGrid = cell == Pathing::fromISO(point);
  return !onGrid || Pathing::getPlaceInfo(static_cast<int>(cell.x), static_cast<int>(cell.y), false) == 0;
}

}  // namespace

GhostBody* GhostBody::createWithGameIDAndAttackLevel(int uid, int attackLevel, bool visit,
                                                     const Json::Value& reply) {
  Notifications::shared().post(notice::kStopHeroRepair);
  GhostBody* body = make<GhostBody>();
  if (!body) return nullptr;
  DvGM* game = DvGM::shared();
  game->setisEndBattle(false);
  if (game->getRankingBattle()) game->setAttackLevel(attackLevel = 0);
  DVAudioGM::sharedEngine()->starSchedule();
  game->setCurPlace(attackLevel == 0 ? kPlaceOtherBase : kPlaceStage);
  game->setGhost(body);
  body->initWithGameIdAndAttackLevle(uid, attackLevel, visit, reply);
  body->mapLayer_->loadBg(attackLevel == 0 ? body->account_->getUsingMapId() : 1);
  body->mapLayer_->drawPlayerHome();
  return body;
}

GhostBody::~GhostBody() {
  DvGM::shared()->setLightBuilding(nullptr);
  forgetWalkers();
}

void GhostBody::initWithGameIdAndAttackLevle(int uid, int attackLevel, bool visit, const Json::Value& reply) {
  DvGM* game = DvGM::shared();
  const Json::Value& data = json::get(reply, "d");
  setattackLevel(attackLevel);
  visit_ = visit;
  Pathing::clear();
  if (game->getCurNewTask()) showGuide();
  readBase(data);
  readChests(json::get(data, "b"));
  game->setFcNum(game->getRevengeId() != 0 ? json::intAt(data, "fcNum") : 0);
  game->getCurNewTask() ? forgetWalkers() : initlizeNpc();
  if (game->getReplayAgain()) {
    CommandUI::setIsReplay(true);
    game->setIsReplay(true);
  }
  if (CommandUI::getIsReplay()) BattleReplayMgr::initReplayJson(reply);
  buildingSystem_->setNeedTickBuildings();
  initallenceSoldier();
  initSoldiers();
  readAlliance(json::get(data, "alliance"));
  addBattleHud(json::intAt(data, "time"));
  initEnemyAllianceSoldier();
  buildingSystem_->enterBattlefield();
  buildingSystem_->setUiStatusByLife();
  buildingSystem_->setmaxlife();  // after the looks, which go by the life without bonuses
}

void GhostBody::readBase(const Json::Value& data) {
  buffInfo_ = DVBuffInfo::create(json::at(data, "u", "buff"));
  buildingAtt_ = DVBuildingAtt::create(json::get(data, "attr"));
  makeAccount(false);
  account_->setValueWithJson(json::get(data, "u"), json::get(data, "x"));
  // In the alliances' war it is not the member's own stock that is at stake.
  if (DvGM::shared()->getIsAllianceBattleField())
    for (Resource resource : kResources)
      setStock(account_, resource, json::intAt(data, "resource", keyOf(resource)));
  buildingSystem_ = DVBuildingSystem::create(false);
  takeAllianceBuff(json::get(data, "alliance"));  // the commanders count with it
  soldierConfig_ = SoldierConfig::createWithData(json::get(data, "s"), this);
  itemConfig_ = ItemConfig::createWithData(json::get(data, "g"), json::get(data, "a"));
  buildingSystem_->initBuildings(json::get(data, "b"));
  soldierConfig_->setHeroInfo(json::get(data, "hero"));
}

void GhostBody::readChests(const Json::Value& buildings) {
  DvGM* game = DvGM::shared();
  game->setIsboxActivities(json::has(buildings, "box") && chestsCanBeRobbedAt(serverTime()));
  game->setBoxNumGhost(json::size(json::at(buildings, "box", "b1", "_ab")));
}

void GhostBody::readAlliance(const Json::Value& alliance) {
  account_->setAllianceInfo(alliance);
  if (auto* headquarters = dynamic_cast<DVBasement*>(building("basement", "basement")))
    headquarters->showAllianceBuffIcon();
  allianceTroops_ = json::get(alliance, "s");
  buildingSystem_->showAllianceIcon();
}

void GhostBody::addBattleHud(int battleId) {
  commandUI_ = CommandUI::createByBeAttack(DvGM::shared()->getPlayer(), this, getattackLevel(), visit_);
  addToScene(commandUI_, 100);
  if (visit_) return;
  if (commandUI_) commandUI_->performAttack(battleId);
  playMusic();
}

void GhostBody::playMusic() { DVAudioGM::sharedEngine()->playBackgroundMd("outHouse.mp3", 0.8f); }

// --- Drops: one for a tap, when it ends; one after the other from a finger that stays

// Tells the HUD where the next unit would land, and whether troops may.
void GhostBody::aimAt(const Touch* touch) {
  const Point point = mapLayer_->touchPointToWorldCoord(touch);
  commandUI_->setallowAirborne(allowsDrop(point));
  commandUI_->setselectpoint(point);
}

bool GhostBody::dropAt(const Touch* touch) {
  if (!commandUI_) return false;
  aimAt(touch);
  return commandUI_->airborne();
}

bool GhostBody::touchBegan(Touch* touch) {
  if (DvGM::shared()->getisEndBattle() || !commandUI_) {
    stopDropping();
    return false;
  }
  taps_.emplace_back(touch);
  if (!holding_ && commandUI_->takesDrops()) {
    mapLayer_->getZoomController()->setPinchDistanceThreshold(kLeastZoomOfTaps);
    Scheduler::shared().schedule(call(this, &GhostBody::doScheduleAirborne), kDropInterval, 0, kFirstDrop);
  }
  return true;
}

void GhostBody::touchMoved(Touch* touch) {
  if (touch == holding_ || touch->start.distance(touch->location) < kDragDistance) return;
  taps_.clear();  // the fingers move the map
}

void GhostBody::liftFinger(Touch* touch, bool mayTap) {
  DVPanZoomController* map = mapLayer_->getZoomController();
  if (map->isPinched()) taps_.clear();  // however little it was, and whoever else is on the map
  // A hasty tap was for the window that has just closed; a finger that stays means the ground.
  const bool meant = mayTap && !Touches::shared().isHasty();
  if (std::erase(taps_, touch) > 0 && meant && !DvGM::shared()->getisEndBattle()) dropAt(touch);
  if (touch == holding_) {
    holding_ = nullptr;
    map->setIsStopMove(false);
  }
  if (!holding_ && taps_.empty()) stopDropping();
}

void GhostBody::stopDropping() {
  taps_.clear();
  Scheduler::shared().unschedule(call(this, &GhostBody::doScheduleAirborne));
}

// The finger that holds drops until a drop is refused; over ground where troops cannot land it waits.
void GhostBody::doScheduleAirborne() {
  if (!commandUI_) return stopDropping();
  DVPanZoomController* map = mapLayer_->getZoomController();
  if (holding_) {
    aimAt(holding_);
    if (commandUI_->mayLand() && !commandUI_->airborne()) stopDropping();
  } else if (map->getIsMultipoint()) {  // two fingers that stay are about to zoom, or have begun to
    map->setPinchDistanceThreshold(kLeastZoom);
    if (!taps_.empty()) map->touchMoved(taps_.front());
  } else if (!taps_.empty()) {
    const RefPtr<Touch> finger = taps_.front();
    std::erase(taps_, finger);
    if (!dropAt(finger)) return;
    holding_ = finger;
    map->setIsStopMove(true);
  }
}
