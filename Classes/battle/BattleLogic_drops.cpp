// How units get onto the field: dropped, flown in, unloaded or summoned.
#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/battle/DVMagic.h"
#include "Classes/buildings/MapDepth.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/HeroFlyer.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/common/Badges.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"

namespace {

constexpr int kLyingZ = 1000, kTopZ = 9999;

// At one depth, a smaller y gives a higher z: 1000 at y 300 becomes 700, at y 100 it becomes 900,
// in front.
int depthAt(int depth, Point point) { return truncated(static_cast<float>(depth) - point.y); }

// Units dropped on one spot don't stand exactly on each other.
Point jittered(Point point) {
  // Draws from 0 to 199 give -1 to -0.005, so a unit moves by at most 1 along each axis.
  const auto jitter = [] { return static_cast<float>(Random::between(0, 199)) / 200 - 1; };
  return point + Point{jitter(), jitter()};
}

void showDropMarker(Node* map, Point point, int z) {
  constexpr int kTag = 1698743;
  Pictures::shared().loadAtlas("UI/guideRound.plist");
  if (Sprite* marker = addIcon(map, "guideRound1.png", point, {.z = z, .tag = kTag}))
    playOnceAndRemove(marker, frames("guideRound%d.png", 1, 5, 0.08f));
}

SoldierModel* modelOf(const std::string& kind, bool own) {
  const SoldierConfig* roster = currentSoldierConfig(own);
  SoldierModel* model = roster ? roster->getSoldierModelWithName(kind) : nullptr;
  // A kind that the roster lacks gets a fresh model, because callers use the result without asking
  // for null.
  return model ? model : SoldierModel::createNew(kind);
}

RefPtr<Soldier> takeFirst(Units& units) {
  if (units.empty()) return nullptr;
  // Held before the erase, which takes away the list's own reference and might free the unit.
  RefPtr<Soldier> first = units.front();
  units.erase(units.begin());
  return first;
}

}  // namespace

RefPtr<Soldier> BattleLogic::takePrepared(const std::string& kind) {
  // A unit in hand also means that both bodies are there, so the throws that follow use them
  // without asking again.
  Units* units = attacker_ && beAttack_ ? attacker_->gethaveSoldiers().find(kind) : nullptr;
  return units ? takeFirst(*units) : nullptr;
}

void BattleLogic::sendIntoField(Soldier* unit) {
  // isFinishBattle looks through this list, so a unit left out of it could let the battle end
  // while it still fights. The defender's units only join Soldiers.
  if (unit->isAttacker()) beAttack_->getinWorldSoldier().push_back(unit);
  Soldiers::addSoldier(unit);
  if (unit->getisfly()) unit->setZ(kFlyerZ);
  unit->enterBattlefield();
}

void BattleLogic::throwSoldierByUnitPos(Point point, const std::string& kind, bool isAllianceTroop) {
  // Allied troops ignore the point and kind given here; they come out where their ship was
  // dropped.
  if (isAllianceTroop) return throwAllianceTroop();
  const RefPtr<Soldier> unit = takePrepared(kind);
  if (!unit) return;
  point = Pathing::getThrowSoldierPos(point);
  if (unit->kind().role == UnitKind::Role::DropShip) return throwReinforcement(unit, point);

  point = jittered(point);
  unit->setPosition(point);
  beAttack_->getMapLayer()->add(unit, depthAt(kStandingZ, point));
  showDropMarker(beAttack_->getMapLayer(), point, depthAt(kLyingZ - 1, point));
  unit->kind().isHero() ? throwHero(unit, point) : throwTroop(unit, kind);
  // Stands after the throw, which may give the unit a new level with its model's values. A hero
  // counts here at once, though deployedCount_ waits until he lands.
  soldiersTotal_.addUnit(kind, unit->getlevel());
}

void BattleLogic::throwTroop(Soldier* troop, const std::string& kind) {
  SoldierModel* model = modelOf(rosterName(kind), true);
  troop->resetParamBydata(UnitValues::of(*model), model, true);
  sendIntoField(troop);
  soldiersDelta_.addUnit(kind, model->getLevel());
  ++deployedCount_;
}

void BattleLogic::throwHero(Soldier* hero, Point point) {
  constexpr float kUntilHeSteps = 2.4f;
  if (const HeroModel* model = attacker_->getSoldierConfig()->getAttackHeroModel(hero->getname()))
    hero->resetHeroParambyModel(model, true);
  // He is on the map but unseen until the delay of 2.4 seconds ends in throwHeroToMap. Until then
  // deployedCount_ is one short, so isAllSolidersIn stays false and the battle can't end for want
  // of units.
  hero->setVisible(false);
  hero->run(
      act::sequence(act::delay(kUntilHeSteps), act::callWithNode(call(this, &BattleLogic::throwHeroToMap))));
  flyHeroIn(beAttack_->getMapLayer(), point + Point{0, 60},
            {.waitSeconds = 1.8f, .leavesTo = 2148, .leaveSeconds = 3.2f, .dustSeconds = 5});
}

void BattleLogic::throwHeroToMap(Node* hero) {
  // The defending body may have gone during the delay, and sendIntoField needs it.
  if (!beAttack_) return;
  hero->setVisible(true);
  sendIntoField(static_cast<Soldier*>(hero));
  ++deployedCount_;
}

void BattleLogic::throwReinforcement(Soldier* ship, Point point) {
  MapLayer* map = beAttack_->getMapLayer();
  map->add(ship, depthAt(kLyingZ, point));
  // throwAllianceTroop reads this point for its troops, so it is set before the ship enters the
  // battlefield.
  DvGM::shared()->setalliencePoint(point);
  ship->setPosition(point);
  ship->enterBattlefield();
  const Json::Value alliance = ask(ownAccount(), &NetAccount::getAllianceInfo);
  if (json::boolAt(alliance, "id"))
    addIcon(ship, allianceIconFrame(json::intAt(alliance, "pic")), {0, 75}, {.scale = 0.6f, .z = 200});
  showDropMarker(map, point, kTopZ);
  allianceTroopsIn_ = true;
  // The ship is one drop, however many troops it carries; those don't raise the count, and
  // isFinishBattle watches their list instead.
  ++deployedCount_;
}

void BattleLogic::throwAllianceTroop() {
  const RefPtr<Soldier> troop = attacker_ && beAttack_ ? takeFirst(attacker_->getallenceSoldiers()) : nullptr;
  if (!troop) return log("ar is nil or ar's count is 0");
  const Point point = DvGM::shared()->getalliencePoint();
  troop->setPosition(point);
  beAttack_->getMapLayer()->add(troop, depthAt(kLyingZ, point));
  troop->setisallience(true);
  sendIntoField(troop);
  soldiersTotal_.addUnit(troop->getname(), troop->getlevel());
}

void BattleLogic::summonSoldiertToUnitPos(Point point, const std::string& kind, Soldier* summoner) {
  SoldierModel* source = summoner->model();
  Soldier* unit = beAttack_ && source ? Soldier::creatWithName(kind) : nullptr;
  if (!unit) return;
  const bool own = summoner->isAttacker();
  // The values start from the kind's own model; level, speed and crit are then the summoner's,
  // life and damage a share of his. With a life of 1000 and a share of 0.25 the unit gets 250.
  UnitValues values = UnitValues::of(*modelOf(kind, own));
  values.level = source->getLevel();
  values.life = truncated(static_cast<float>(source->getLife()) * source->getSummonsoldierlife());
  values.damage = truncated(static_cast<float>(source->getDamage()) * source->getSummonsoldierDam());
  values.moveSpeedValue = source->getSpeed();
  values.crit = static_cast<float>(source->getCrit());
  unit->resetParamBydata(values, source, own);

  point = Pathing::getThrowSoldierPos(point);
  unit->setPosition(point);
  beAttack_->getMapLayer()->add(unit, depthAt(kStandingZ, point));
  unit->setSummoner(summoner);
  // Joins the field without touching deployedCount_ or a tally, as it was not among the prepared
  // units.
  sendIntoField(unit);
}

DVMagic* BattleLogic::castMissile(Point point, const std::string& kind) {
  // Asked first, because takePrepared removes the unit from its list and a troop taken by mistake
  // would be lost.
  if (unitKind(kind).role != UnitKind::Role::Strike) return nullptr;
  const RefPtr<Soldier> unit = takePrepared(kind);
  auto* strike = dynamic_cast<DVMagic*>(unit.get());
  if (!strike) return nullptr;
  // `unit` gives up its reference on return, so the pool keeps the strike alive for the caller.
  ReleasePool::keep(strike);
  addMissile(kind);
  // Only a strike that heals uses this value.
  strike->setattackDamage(
      ask(attacker_->getSoldierConfig()->getMissileModelWithName(kind), &MissileModel::getEffect));
  strike->enterBattlefield();
  strike->startMagicByType(kind, point, false);
  return strike;
}

// The first tally is emptied after each upload, the second runs through the whole battle.
void BattleLogic::addMissile(const std::string& kind) {
  missilesDelta_.addStrike(kind);
  soldiersTotal_.addStrike(kind);
  ++deployedCount_;
}
