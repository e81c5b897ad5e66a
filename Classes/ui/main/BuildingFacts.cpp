/*
 * Turns a building into what its information panel shows: bars with a text and a percentage, lines
 * on how it fights, and stacks of units. infoRows picks the bars by panel code and hands the
 * larger kinds to helpers of their own, while combatFacts goes by the object's class. The helpers
 * mix live values with the level table, read through levelValues, whose top level sets the full
 * length of many bars. Nothing is kept between calls, so a caller has to ask again when the
 * building or an account changes.
 */
#include "Classes/ui/main/BuildingFacts.h"

#include <algorithm>
#include <cmath>

#include "Classes/STL/PXProgressTimer.h"
#include "Classes/battle/defences/DVLandMine.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/battle/defences/DVWall.h"
#include "Classes/battle/defences/TowerKind.h"
#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/buildings/kinds/DVAllianceBuilding.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/buildings/kinds/DVStorage.h"
#include "Classes/buildings/kinds/Unlocks.h"
#include "Classes/core/Constants.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/ExchangeSort.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/core/army/MissileModel.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/army/SoldierModel.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/UnitKeys.h"
#include "Classes/ui/main/BuildingKindUi.h"

LevelValues levelValues(const DVBuilding* building, const char* member, const char* inner) {
  const auto at = [&](int level) {
    const Json::Value& value = json::get(building->levelEntry(level), member);
    return json::toDouble(inner ? json::get(value, inner) : value);
  };
  return {at(building->getLevel()), at(building->getLevel() + 1),
          at(getBuildingMaxLevel(building->getCategory(), building->getName()))};
}

// A tower that can split its beam always adds the part that would go to the others.
LevelValues hitValues(const DVTower* tower) {
  const LevelValues hit = levelValues(tower, "_data", "dm"), part = levelValues(tower, "_data", "damageHurt");
  if (tower->kind().hit != TowerKind::Hit::Focus) return hit;
  // damageHurt is added once to dm, or counts twice in the wide mode, where it also takes the
  // place of dm. With dm 100 and damageHurt 20 a shot counts 120, or 40 when wide.
  const LevelValues& beam = tower->getattacktype() == DVTower::kWide ? part : hit;
  return {beam.current + part.current, beam.next + part.next, beam.top + part.top};
}

int vipHousing() { return VipInfo::getVipAddNumberValue(kVipPopulationAdd); }

// --- Bars

namespace {

AttributeRow filled(int type, float y, int amount, int room) {
  return {type, y, amountText(amount) + "/" + amountText(room), percent(amount, room)};
}

// Text and bar may measure different things: a tower's attack row prints damage per second, while
// its bar compares one hit with a hit at the top level.
AttributeRow ofTop(int type, float y, double shown, double value, double top) {
  return {type, y, amountText(truncated(shown)), percent(value, top)};
}

// A repair brings the life back second by second.
AttributeRow lifeRow(const auto* building, float y) {
  const int life = building->getLife();
  // Outside a repair the life is its own measure, so 300 reads 300/300 whatever the maximum; under
  // repair it reads 300/500.
  return filled(kPXLife, y, life, building->getStatus() == kStateRepair ? building->getlifeMaxCf() : life);
}

AttributeRows producerRows(const DVProducer* producer, const AttributeRow& life) {
  // The index picks the row type by addition, so the kPXVolume and kPXOutput values have to follow
  // one another in the order of Resource. A name that is no resource counts as ra.
  const int index = static_cast<int>(resourceNamed(producer->getName()).value_or(Resource::ra));
  const int anHour = truncated(producer->getps() * 60 * 60);
  const float bonus = AllianceTechInfo::shareInstance()->getAllianceBuff(index + 1) - 1;
  std::string output = amountText(anHour);
  // Rounding to hundredths before the cut makes up for float error: 1000 an hour with a bonus held
  // as 0.04999995 gives 50, where a plain cut would give 49. A bonus too small to reach 1 still
  // shows as +1.
  if (bonus > 0) output += "+" + amountText(std::max(truncated(std::round(anHour * 100.0 * bonus) / 100), 1));
  return {filled(kPXVolumeRa + index, 465, producer->producerResAmount(), producer->getmp()),
          {kPXOutputRa + index, 415, tr("perHour", output),
           percent(producer->getps(), levelValues(producer, "_data", "ps").top)},
          life};
}

AttributeRows towerRows(const DVTower* tower) {
  const double interval = levelValues(tower, "_data", "ls").current, damage = tower->hitDamage();
  // The interval is in milliseconds: 50 damage every 500 makes 100 a second. An interval of zero
  // shows 0 instead of dividing by it.
  AttributeRows rows{
      ofTop(kPXAttack, 515, interval > 0 ? damage * 1000 / interval : 0, damage, hitValues(tower).top)};
  // The text gives getMaxBulletNeedRb, but the bar shows the rounds left out of the most the tower
  // holds. Without ammunition the row is skipped and those below move up.
  if (const auto paidWith = tower->kind().ammunition)
    rows.push_back(ofTop(paidWith == Resource::rb ? kPXOilCost : kPXRcCost, 465, tower->getMaxBulletNeedRb(),
                         tower->getbulletRemainNum(), tower->getbulletMaxNum()));
  const int life = tower->actualLife(), wholeLife = tower->actualLifeMaxCfg();
  const float below = rows.back().y - 50;
  // Damaged, the row reads 300/500 with a bar to match; intact, it is one number, and 1 of 1 fills
  // the bar.
  rows.push_back(life < wholeLife ? filled(kPXLife, below, life, wholeLife)
                                  : ofTop(kPXLife, below, life, 1, 1));
  rows.push_back(ofTop(kPXDefence, rows.back().y - 50, tower->actualDf(), tower->actualDf(),
                       levelValues(tower, "_data", "df").top));
  return rows;
}

AttributeRows mineRows(const DVLandMine* mine) {
  const LevelValues rebuild = levelValues(mine, "rebuildResource", "ra");
  return {ofTop(kPXAttack, 515, mine->getDamage(), mine->getDamage(), levelValues(mine, "_data", "dm").top),
          ofTop(kPXLandmineCost, 460, rebuild.current, rebuild.current, rebuild.top),
          ofTop(kPXLandmineRange, 405, mine->getBoomBr(), mine->getBoomBr(),
                levelValues(mine, "_data", "br").top)};
}

// What the headquarters does not hold lies in the storages, in each by its size.
AttributeRow storageShare(const DVStorage* storage, int type, float y, Resource resource, int size) {
  if (!isFinished(storage)) return filled(type, y, 0, size);
  // Only the stock above the headquarters' part is spread. With 3000 beyond it, 10000 of room and
  // a storage of 4000, this storage shows 1200.
  const double beyond = std::max(stockOf(shownAccount(), resource) - double{kHeadquartersStore}, 0.0);
  const double room = capacityOf(shownAccount(), resource) - double{kHeadquartersStore};
  // Should the stock exceed the capacity, the share stops at the storage's size. No room beyond
  // the headquarters shows 0 rather than dividing by zero.
  return filled(type, y, room > 0 ? std::min(truncated(size * beyond / room), size) : 0, size);
}

AttributeRows bastionRows(const DVAllianceBuilding* bastion, const AttributeRow& life) {
  return {filled(kPXPeople, 500, bastion->getAllianceSoldiersPopulation(), bastion->roomForAllies()),
          filled(kPXVolumeRa, 450, bastion->getRa(), bastion->getmaxRa()),
          filled(kPXVolumeRb, 400, bastion->getRb(), bastion->getmaxRb()),
          filled(kPXVolumeRc, 350, bastion->getRc(), bastion->getmaxRc()), life};
}

int commandersAppointed() {
  const Json::Value& posts = currentSoldierConfig(true)->getCommanderConfig();
  return std::count_if(posts.begin(), posts.end(),
                       [](const Json::Value& post) { return !json::isEmpty(post); });
}

}  // namespace

// The code follows from the category, and so does the building's class.
AttributeRows infoRows(DVBuilding* building, int code) {
  const NetAccount *account = shownAccount(), *own = ownAccount();
  const auto life = [&](float y) { return lifeRow(building, y); };
  const auto held = [](int type, float y, int stock) {
    // The counterpart of storageShare: the headquarters counts as filled first, and only the rest
    // appears in the storages.
    return filled(type, y, std::min(stock, kHeadquartersStore), kHeadquartersStore);
  };
  // The casts below check nothing, so the code has to be the one that kindUi gives for this same
  // building.
  switch (code) {
    case kPanelBasement:
      return {held(kPXVolumeRa, 485, account->getRa()), held(kPXVolumeRb, 435, account->getRb()), life(385)};
    case kPanelHouse: {
      AttributeRow housing =
          filled(kPXPeople, 485, account->getPopulation(), account->getMaxPopulation() - vipHousing());
      // The text leaves out the places that come from VIP, but the bar counts them: 90 people in
      // 120 places, 20 of them from VIP, read 90/100 with the bar at 75 per cent.
      housing.now = percent(account->getPopulation(), account->getMaxPopulation());
      return {housing, life(435)};
    }
    case kPanelProducerRa:
    case kPanelProducerRb:
    case kPanelProducerRc:
      return producerRows(static_cast<DVProducer*>(building), life(365));
    case kPanelTower:
      return towerRows(static_cast<DVTower*>(building));
    case kPanelLandMine:
      return mineRows(static_cast<DVLandMine*>(building));
    case kPanelWall:
      if (DvGM::shared()->getIsAlliance()) return {};
      return {lifeRow(static_cast<DVWall*>(building), 485)};
    case kPanelBarracks:
    case kPanelTechCenter:
    case kPanelBox:
      return {life(485)};
    case kPanelStorage: {
      const auto* storage = static_cast<DVStorage*>(building);
      return {storageShare(storage, kPXVolumeRa, 485, Resource::ra, storage->getmaxRa()),
              storageShare(storage, kPXVolumeRb, 435, Resource::rb, storage->getmaxRb()), life(385)};
    }
    case kPanelRcStorage:
      return {filled(kPXVolumeRc, 485, own->getRc(), static_cast<DVStorage*>(building)->getmaxRc()),
              life(435)};
    case kPanelBastion:
      return bastionRows(static_cast<DVAllianceBuilding*>(building), life(304));
    case kPanelMissileBase:
      return {filled(kPXMissiles, 485, own->getMissileNumber(), own->getMaxMissileNumber()), life(435)};
    case kPanelCommandCenter:
      return {filled(kPXCommanders, 485, commandersAppointed(), building->getLevel()), life(435)};
    default:
      return {};
  }
}

// --- How it fights

namespace {

std::string fact(const char* key, const std::string& value) { return tr(key) + "+++" + value; }
std::string damageKind(bool splashes) {
  return fact("targetType", tr(splashes ? "splashDamage" : "singleDamage"));
}

std::string targetsText(int air) {
  return air == DVTower::kGround ? tr("targetGround")
         : air == DVTower::kAir  ? tr("targetAir")
         : air == DVTower::kBoth ? tr("targetGroundAndAir")
                                 : "";
}

std::vector<std::string> towerFacts(const DVTower* tower) {
  const float critical = tower->actualBjFloat();
  const bool twoReaches = tower->kind().modeChoosesTargets,
             focuses = tower->kind().hit == TowerKind::Hit::Focus;
  // Range and targets name the far reach first: with getRNearly 7 and getRAdd 4 the range reads
  // 11/7, the 11 for ground only and the 7 for ground and air.
  const std::string range =
      twoReaches ? amountText(tower->getRNearly() + tower->getRAdd()) + "/" + amountText(tower->getRNearly())
                 : amountText(tower->actualR());
  const std::string targets = twoReaches ? tr("targetGround") + "/" + tr("targetGroundAndAir")
                                         : targetsText(truncated(levelValues(tower, "_data", "air").current));
  // A focusing tower splashes by its mode; for the others a br above zero in the level table
  // decides.
  return {fact("baoji", critical == 0 ? "0" : formatText("%.1f%%", critical)), fact("range", range),
          fact("target", targets),
          damageKind(focuses ? tower->getattacktype() == DVTower::kWide
                             : levelValues(tower, "_data", "br").current > 0)};
}

std::vector<std::string> mineFacts(const DVLandMine* mine) {
  const int reach = truncated(mine->getBoomSr());
  // The targets come from the entry of level 1, whatever level the mine has. An unknown code gives
  // an empty text, and the line is then left out.
  const std::string targets = targetsText(json::intAt(mine->levelEntry(1), "_data", "air"));
  std::vector<std::string> facts;
  if (mine->getName() != "l5") facts.push_back(fact("DamageRange", amountText(reach)));
  facts.push_back(damageKind(mine->hitsSeveral()));
  if (!targets.empty()) facts.push_back(fact("target", targets));
  return facts;
}

}  // namespace

std::vector<std::string> combatFacts(DVBuilding* building) {
  if (const auto* tower = dynamic_cast<DVTower*>(building)) return towerFacts(tower);
  if (const auto* mine = dynamic_cast<DVLandMine*>(building)) return mineFacts(mine);
  return {};
}

// --- Who is in it

namespace {

std::vector<UnitStack> inOrder(std::vector<UnitStack> stacks, char letter) {
  // The number after the letter is the sort key, so c2 comes before c10, which text order would
  // turn round. A key with another first letter has none.
  sortByExchange(stacks, [=](const UnitStack& stack) {
    return stack.key.starts_with(letter) ? std::optional(unitNumber(stack.key, letter)) : std::nullopt;
  });
  return stacks;
}

std::vector<UnitStack> owned(const auto& models, char letter) {
  std::vector<UnitStack> stacks;
  for (const auto& [key, model] : models) stacks.push_back({key, model->getC(), model->getLevel()});
  stacks = inOrder(stacks, letter);
  std::erase_if(stacks, [](const UnitStack& stack) { return stack.count == 0; });
  return stacks;
}

}  // namespace

std::vector<UnitStack> housedTroops() { return owned(shownSoldierConfig()->getSoilders(), 'c'); }
std::vector<UnitStack> stockedMissiles() { return owned(currentSoldierConfig(true)->getMissiles(), 'm'); }

std::vector<UnitStack> donatedTroops() {
  const Json::Value& troops = currentBody(true)->getAllienceSoldier();
  std::vector<UnitStack> stacks;
  // The troops are nested by type and then by level, so a c1 with 5 at level 2 and 1 at level 3
  // gives two stacks. Unlike in owned, a count of 0 stays in.
  for (const std::string& key : json::members(troops))
    for (const std::string& level : json::members(troops[key]))
      stacks.push_back({key, json::intAt(troops, key, level), json::toInt(level)});
  return inOrder(stacks, 'c');
}
