// What the next level of a building brings.
#include "Classes/STL/PXProgressTimer.h"
#include "Classes/battle/defences/DVLandMine.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/battle/defences/DVWall.h"
#include "Classes/battle/defences/TowerKind.h"
#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/buildings/kinds/DVAllianceBuilding.h"
#include "Classes/buildings/kinds/DVHouse.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/buildings/kinds/DVStorage.h"
#include "Classes/core/Constants.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/ExchangeSort.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/main/BuildingFacts.h"
#include "Classes/ui/main/BuildingKindUi.h"

namespace {

constexpr int kTopCommandLevel = 5;

// "120+30": what is shown now, and the gain. The bars are shares of the top level.
AttributeRow rising(int type, float y, double shown, double gain, const LevelValues& bars) {
  // Value and gain are cut separately: 10.6 with a gain of 1.6 reads 10+1.
  return {type, y, amountText(truncated(shown)) + "+" + amountText(truncated(gain)),
          percent(bars.current, bars.top), percent(bars.next, bars.top)};
}

AttributeRow standard(int type, float y, double now, const LevelValues& table) {
  // The live value replaces table.current, so the gain runs from what the building has to what the
  // table gives next. With 120 now, 150 next and 300 at the top, the row reads 120+30 and the bars
  // stand at 40 and 50 per cent.
  return rising(type, y, now, table.next - now, {now, table.next, table.top});
}

// With all that strengthens the building now, so that the next level keeps what its row promises.
AttributeRow lifeRow(const DVBuilding* building, float y) {
  const LevelValues life = levelValues(building, "_data", "life");
  // The bars set the present life against the plain table, without the strengthening that goes
  // into the gain.
  const LevelValues bars{1.0 * building->getLife(), life.next, life.top};
  const int next = building->withCommanders(truncated(life.next));
  // The gain is taken from the full life, not the present one, so damage does not swell it: 400 of
  // 500 with 600 to come reads 400+100. Towers and walls are strengthened in their own ways and
  // must be caught before the general case.
  if (const auto* tower = dynamic_cast<const DVTower*>(building))
    return rising(kPXLife, y, tower->actualLife(),
                  tower->valuesAt(tower->getLevel() + 1).life - tower->actualLifeMaxCfg(), bars);
  if (const auto* wall = dynamic_cast<const DVWall*>(building))
    return rising(kPXLife, y, wall->getLife(), wall->strengthened(next) - wall->getlifeMaxCf(), bars);
  return rising(kPXLife, y, building->getLife(), next - building->getlifeMaxCf(), bars);
}

AttributeRows producerRows(const DVProducer* producer) {
  const int index = static_cast<int>(resourceNamed(producer->getName()).value_or(Resource::ra));
  const LevelValues table = levelValues(producer, "_data", "ps");
  // Both rates are floats, so one that does not change subtracts to 0. In the hourly text, 0.5 a
  // second now and 0.75 next read 1800+900.
  const float now = producer->getps(), next = static_cast<float>(table.next);
  const std::string text =
      tr("perHour", amountText("%d+%d", truncated(now * 60 * 60), truncated((next - now) * 60 * 60)));
  return {standard(kPXVolumeRa + index, 485, producer->getmp(), levelValues(producer, "_data", "mp")),
          {kPXOutputRa + index, 435, text, percent(now, table.top), percent(next, table.top)},
          lifeRow(producer, 385)};
}

AttributeRows towerRows(const DVTower* tower) {
  const LevelValues damage = hitValues(tower), defence = levelValues(tower, "_data", "df");
  // The present interval serves for both levels, so the gain comes from the hit alone. At 400
  // milliseconds, hits of 50 and 60 give 125 and 150, shown as 125+25.
  const auto interval = static_cast<float>(levelValues(tower, "_data", "ls").current);
  const auto aSecond = [&](float hit) { return interval > 0 ? truncated(hit / interval * 1000) : 0; };
  const DVTower::Values next = tower->valuesAt(tower->getLevel() + 1);
  const int attack = aSecond(tower->hitDamage());
  AttributeRows rows{rising(kPXAttack, 485, attack, aSecond(next.hit) - attack,
                            {tower->getdmCfg(), damage.next, damage.top})};
  // Only ammunition paid for in rb gets a row here. The rows after it take their height from the
  // last one, so they close up when it is missing.
  if (tower->kind().ammunition == Resource::rb)
    rows.push_back(
        standard(kPXOilCost, 435, tower->getMaxBulletNeedRb(), levelValues(tower, "reloadPrice", "rb")));
  rows.push_back(rising(kPXDefence, rows.back().y - 50, tower->actualDf(), next.defence - tower->actualDf(),
                        {1.0 * tower->getdfCfg(), defence.next, defence.top}));
  rows.push_back(lifeRow(tower, rows.back().y - 50));
  return rows;
}

AttributeRows mineRows(const DVLandMine* mine) {
  const LevelValues rebuild = levelValues(mine, "rebuildResource", "ra");
  const AttributeRow price = standard(kPXLandmineCost, 460, rebuild.current, rebuild);
  if (mine->getName() == "l2") return {price};
  const DVBuffInfo* buffs = currentBuffInfo(ownBaseIsShown());
  LevelValues damage = levelValues(mine, "_data", "dm");
  // The buff is worked into the next damage before standard subtracts the live one: 200 in the
  // table with a factor of 1.5 becomes 300. Without buffs the factor is 1, and the top level stays
  // as the table has it.
  damage.next =
      truncated(static_cast<float>(damage.next) * (buffs ? buffs->getTowerBuffLandMineDamageAdd() : 1));
  return {standard(kPXAttack, 515, mine->getDamage(), damage), price,
          standard(kPXLandmineRange, 405, mine->getBoomBr(), levelValues(mine, "_data", "br"))};
}

}  // namespace

AttributeRows upgradeRows(DVBuilding* building, int code) {
  if (DvGM::shared()->getIsAlliance()) return {};
  const auto life = [&](float y) { return lifeRow(building, y); };
  const auto stored = [&](Resource resource, float y, int now) {
    return standard(kPXVolumeRa + static_cast<int>(resource), y, now,
                    levelValues(building, "storage", keyOf(resource)));
  };
  switch (code) {
    case kPanelBasement:
      // The headquarters' store does not grow with its level: the gain is 0, the first bar is full
      // at 1 of 1, and the second stays at 0.
      return {rising(kPXVolumeRa, 485, kHeadquartersStore, 0, {1, 0, 1}),
              rising(kPXVolumeRb, 435, kHeadquartersStore, 0, {1, 0, 1}), life(385)};
    case kPanelProducerRa:
    case kPanelProducerRb:
    case kPanelProducerRc:
      return producerRows(static_cast<DVProducer*>(building));
    case kPanelTower:
      return towerRows(static_cast<DVTower*>(building));
    case kPanelLandMine:
      return mineRows(static_cast<DVLandMine*>(building));
    case kPanelStorage: {
      const auto* storage = static_cast<DVStorage*>(building);
      return {stored(Resource::ra, 485, storage->getmaxRa()), stored(Resource::rb, 435, storage->getmaxRb()),
              life(385)};
    }
    case kPanelRcStorage:
      return {stored(Resource::rc, 485, static_cast<DVStorage*>(building)->getmaxRc()), life(435)};
    case kPanelHouse:
      return {life(485), standard(kPXPeople, 435, static_cast<DVHouse*>(building)->getPopulation(),
                                  levelValues(building, "population"))};
    case kPanelMissileBase:
      return {life(485), standard(kPXMissiles, 435, ownAccount()->getMaxMissileNumber(),
                                  levelValues(building, "population"))};
    case kPanelCommandCenter:
      // The 0 is never used, as standard puts the live level in its place. From level 2 the row
      // reads 2+1 with bars at 40 and 60 per cent.
      return {life(485), standard(kPXCommanders, 435, building->getLevel(),
                                  {0, building->getLevel() + 1.0, kTopCommandLevel})};
    case kPanelBastion: {
      const auto* bastion = static_cast<DVAllianceBuilding*>(building);
      return {life(485), stored(Resource::ra, 435, bastion->getmaxRa()),
              stored(Resource::rb, 385, bastion->getmaxRb()), stored(Resource::rc, 335, bastion->getmaxRc())};
    }
    default:
      // Kinds without a case of their own, the wall and the barracks among them, still show what
      // they gain in life.
      return {life(485)};
  }
}

// Only the kinds named in the present level are gone through, so one that is not there yet must be
// listed with 0 to be reported as new.
std::vector<Unlock> unlocksBetween(const Json::Value& current, const Json::Value& next) {
  std::vector<Unlock> unlocks;
  for (const std::string& kind : json::members(current)) {
    const size_t point = kind.find('.');
    const int now = json::intAt(current, kind), more = addClamped(json::intAt(next, kind), -int64_t{now});
    // The key "tower.t1" splits into category tower and name t1. A highest level of 0 means that
    // the kind is switched off, and it stays out.
    if (more > 0 && getBuildingMaxLevel(kind.substr(0, point), kind.substr(point + 1)) != 0)
      unlocks.push_back({kind, more, now == 0});
  }
  // The sort key is negative to bring the largest first, and 1000 lifts the new kinds: a new one
  // with 1 more sorts at -1001, ahead of a known one with 3 more at -3. This needs known kinds to
  // gain less than 1000.
  sortByExchange(unlocks,
                 [](const Unlock& unlock) { return -addClamped(unlock.more, unlock.isNew ? 1000 : 0); });
  return unlocks;
}
