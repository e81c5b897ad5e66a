// The units of a battle: what the attacker may drop, and who waits for him. Each loads its own sheets.
#include <algorithm>

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/DVMagic.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/MapDepth.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/base/Random.h"

namespace {

// These limits lie far beyond all housing: a reply's counts must not hold the game up.
constexpr int kMostOfAKind = 1000, kMostAllies = 1000;

// Makes up to kMostOfAKind units and gives each the level. A count of 1200 yields 1000, and zero
// or a negative count none. If the maker fails once, the units made so far are returned, so the
// list may be shorter than asked but holds no null.
template <class Make>
Units makeUnits(int count, int level, Make make) {
  Units units;
  for (int i = 0; i < std::min(count, kMostOfAKind); ++i) {
    Soldier* unit = make();
    if (!unit) break;
    unit->setlevel(level);
    units.emplace_back(unit);
  }
  return units;
}

// Makes no units of a kind that the game does not know.
Units makeTroops(const std::string& art, int count, int level) {
  // The drop ship is let through by name, for it need not count as a fighting kind.
  if (!unitKind(art).fights() && art != kDropShip) return {};
  return makeUnits(count, level, [&] { return Soldier::creatWithName(art); });
}

// An empty list gets no entry, so a kind that is found in the army has at least one unit. An entry
// of the same kind is replaced, not added to.
void store(UnitsByKind& army, const std::string& kind, Units units) {
  if (!units.empty()) army[kind] = std::move(units);
}

// Donated troops have the level at which they were given, and the commanders of the base for which they
// fight.
template <class OnUnit>
void eachAlly(BaseBody* base, SoldierSide side, OnUnit onUnit) {
  // The limit holds for all kinds and levels together: of two entries with 600 each, the first
  // yields 600 and the second 400, and later ones yield none. The list that is walked belongs to
  // the base, so the callback must not replace it.
  const Json::Value& troops = base->getAllienceSoldier();
  int left = kMostAllies;
  for (const std::string& kind : json::members(troops))
    for (const std::string& level : json::members(troops[kind])) {
      // A negative count from the reply becomes 0; otherwise it would raise what is left.
      const int count = std::clamp(json::intAt(troops, kind, level), 0, left);
      left -= count;
      SoldierModel* model = SoldierModel::createWithLevel(json::toInt(level), kind, base);
      model->setBelongIsPlayer(side);
      // The list made here holds the units only until the loop ends. A callback that wants to keep
      // one has to store it in a list or put it on the map.
      for (Soldier* unit : makeTroops(kind, count, model->getLevel())) {
        unit->resetParamBydata(UnitValues::of(*model), model, side == kSideAlliance);
        onUnit(unit);
      }
    }
}

// A defender waits unseen until it has found somebody to fight.
void postDefender(BaseBody* base, Soldier* unit, Point place) {
  // Place and visibility are set before the unit joins the map, so it is not drawn there even for
  // a moment. Only then does it enter the battlefield and the roster.
  unit->setPosition(place);
  unit->setVisible(false);
  base->getMapLayer()->add(unit);
  unit->enterBattlefield();
  Soldiers::addSoldier(unit);
}

// Only a hero who walks around his hall defends it.
void postHero(BaseBody* base, const std::string& name) {
  // The walkers are looked up in the game's lists, so initlizeNpc has to have run for this base
  // before; otherwise no hero is posted. The soldier config is not checked here, as the caller has
  // done so.
  const DVBuilding* hall = base->building("herohall", name);
  const HeroModel* hero = base->getSoldierConfig()->getAttackHeroModel(name);
  if (DVFarmer::heroWalkers(name).empty() || !hall || !hero) return;
  for (Soldier* unit : makeTroops(name, 1, hero->getLevel())) {
    unit->resetHeroParambyModel(hero, false);
    unit->setisallience(true);
    unit->setHidden(false);
    postDefender(base, unit, hall->position());
  }
}

void postAllies(BaseBody* base) {
  // The allies gather at the bastion, and without one nobody is posted. Unlike the heroes they are
  // marked as hidden.
  const DVBuilding* bastion = base->building("bastion", "b1");
  if (!bastion) return;
  eachAlly(base, kSideOther, [&](Soldier* unit) {
    unit->setHidden(true);
    // A few pixels of scatter keep the units from standing on one spot.
    const Point beside{static_cast<float>(Random::between(-9, 10)),
                       static_cast<float>(Random::between(-4, 5))};
    postDefender(base, unit, bastion->position() + beside);
  });
}

}  // namespace

void BaseBody::setinWorldSoldier(Units units) { inWorldSoldier_ = std::move(units); }
void BaseBody::sethaveSoldiers(UnitsByKind units) { haveSoldiers_ = std::move(units); }
void BaseBody::setallenceSoldiers(Units units) { allenceSoldiers_ = std::move(units); }
void BaseBody::setmissileSoldiers(UnitsByKind strikes) { missileSoldiers_ = std::move(strikes); }
void BaseBody::setheroSoldiers(UnitsByKind heroes) { heroSoldiers_ = std::move(heroes); }

// The units already on the ground, in inWorldSoldier_, are left alone.
void BaseBody::clearChosenSoldiers() {
  allenceSoldiers_.clear();
  for (UnitsByKind* army : {&haveSoldiers_, &missileSoldiers_, &heroSoldiers_}) army->clear();
}

// The units come with level 0; a caller that needs another has to set it.
Units BaseBody::creatSoldierWithNameAndNum(const std::string& kind, int count) {
  return makeTroops(kind, count, 0);
}

// Fills the own body's list from the troops stationed in the own base, whichever body is asked. It
// has to run before initSoldiers, which looks at this list to decide on the drop ship.
void BaseBody::initallenceSoldier() {
  BaseBody* own = currentBody(true);
  if (!own) return;
  Units allies;
  eachAlly(own, kSideAlliance, [&](Soldier* unit) {
    if (unit->getisfly()) unit->setZ(kFlyerZ);
    allies.emplace_back(unit);
  });
  // Moves the "c10" units to the end and keeps the order otherwise: c10, c1, c10, c2 becomes c1,
  // c2, c10, c10.
  std::stable_partition(allies.begin(), allies.end(),
                        [](const Soldier* unit) { return unit->getname() != "c10"; });
  own->allenceSoldiers_ = std::move(allies);
}

void BaseBody::initSoldiers() {
  BaseBody* own = currentBody(true);
  // The config is taken from the own body, so when there is one, the body is there too and needs
  // no check.
  const SoldierConfig* army = currentSoldierConfig(true);
  if (!army) return;
  // The lists are filled anew: units that an earlier battle has left over are still in the roster.
  for (UnitsByKind* units : {&own->haveSoldiers_, &own->missileSoldiers_, &own->heroSoldiers_})
    units->clear();

  // Troops are filed under the name of their art, while missiles and heroes below keep their own
  // names as keys.
  for (const std::string& name : army->ownCateNames())
    if (const SoldierModel* troop = army->getSoldierModelWithName(name))
      store(own->haveSoldiers_, artName(name), makeTroops(artName(name), troop->getC(), troop->getLevel()));
  // One drop ship stands for all allies, and it is offered only if there are some.
  if (!own->allenceSoldiers_.empty()) store(own->haveSoldiers_, kDropShip, makeTroops(kDropShip, 1, 1));

  for (const std::string& name : army->MissileOwnCateNames())
    if (const MissileModel* missile = army->getMissileModelWithName(name))
      store(own->missileSoldiers_, name,
            makeUnits(missile->getC(), missile->getLevel(), [&] { return DVMagic::creatMagic(name); }));

  for (const char* name : kHeroRosters)
    if (const HeroModel* hero = army->getAttackHeroModel(name))
      store(own->heroSoldiers_, name, makeTroops(name, 1, hero->getLevel()));
}

// Nobody is posted in a replay or on a visit. The check for the other side's soldier config also
// covers a missing body, so both helpers may use the two freely.
void BaseBody::initEnemyAllianceSoldier() {
  BaseBody* enemy = currentBody(false);
  if (CommandUI::getIsReplay() || DvGM::shared()->getVisit() || !currentSoldierConfig(false)) return;
  for (const char* roster : kHeroRosters) postHero(enemy, roster);
  postAllies(enemy);
}
