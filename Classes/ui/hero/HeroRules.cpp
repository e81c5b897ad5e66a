/*
 * Holds the arithmetic and checks that the hero and commander screens share: prices, permission to
 * train, places in a roster, commander positions, experience and the growth of a fighter. Most
 * functions read the configuration tables, the current army and its buffs and return plain values.
 * The training checks also tell the player why they refuse, and setCommander() changes the army,
 * writing the record before it renews what depends on it. Rosters are named "h1" and "h2"
 * throughout, and commander positions count from 1.
 */
#include "Classes/ui/hero/HeroRules.h"

#include <cmath>

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVCommandCenter.h"
#include "Classes/core/Constants.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/Shortfall.h"

namespace {

constexpr int kTankGroup = 2;  // what the commanders give to tanks they give to heroes

const Json::Value& heroTables() { return DvConfig::shared()->getHeroesConfig(); }

// The checks common to both ways of training. A hero who is not the army's own is turned down
// without a message; the other refusals each have a text key.
bool mayTrain(const HeroModel* hero, bool hasBuilding, const char* lacksBuilding) {
  const SoldierConfig* army = currentSoldierConfig(true);
  // Pointers are compared, so another model with the same key and category does not pass as the
  // army's hero.
  const bool isOwn = army && hero && army->getHeroModel(hero->getKey(), hero->getCategory()) == hero;
  return isOwn && !refused({{!hasBuilding, lacksBuilding},
                            {hero->getUpgradeSt() > 0, "hero_upgrading"},
                            {hero->getLevel() >= DvGM::shared()->getHeroMaxLevel(), "heroUpMax"},
                            {!hero->checkBloodIsFull(), "noheroupgrade"}});
}

}  // namespace

// The entries follow the order of the members of CommanderLine. Value and top share a type, as do
// title and attribute, so swapping them would still compile.
const CommanderLine kCommanderLines[4] = {
    {"commandAtk", "atrAtk", &HeroModel::getAtrAtk, &HeroModel::getMaxAtrAtk, &HeroModel::getAtrAtkUpTimes,
     &HeroModel::setAtrAtkUpTimes},
    {"commandDef", "atrDef", &HeroModel::getAtrDef, &HeroModel::getMaxAtrDef, &HeroModel::getAtrDefUpTimes,
     &HeroModel::setAtrDefUpTimes},
    {"commandHlp", "atrHlp", &HeroModel::getAtrHlp, &HeroModel::getMaxAtrHlp, &HeroModel::getAtrHlpUpTimes,
     &HeroModel::setAtrHlpUpTimes},
    {"commandCri", "atrCri", &HeroModel::getAtrCri, &HeroModel::getMaxAtrCri, &HeroModel::getAtrCriUpTimes,
     &HeroModel::setAtrCriUpTimes}};

// --- Prices

int getSoulNameByHeroId(const std::string& roster, int quality, int level) {
  // The price for roster and level is multiplied by the ratio for the quality, and the fraction is
  // dropped: 35 * 1.5 = 52.5 gives 52 souls.
  return truncated(json::floatAt(heroTables(), "levelup", roster, std::to_string(level), "sell") *
                   json::floatAt(heroTables(), "sellRatio", std::to_string(quality)));
}

int salePrice(const HeroModel* hero) {
  return getSoulNameByHeroId(hero->getCategory(), hero->getHeroP(), hero->getLevel());
}

int soulsForNextLevel(const HeroModel* hero) {
  return truncated(static_cast<float>(hero->getLevelUpNeedSoul()) *
                   VipInfo::getVipDiscountValue(kVipHeroSoulDiscount));
}

int raiseCost(int step, int count, int bought) {
  // The sum of an arithmetic series. With step 10, three raises after two others cost 30 + 40 + 50
  // = 10 * 3 * (3 + 4 + 1) / 2 = 120. The leading 1.0 makes the product a double, so it cannot
  // overflow an int.
  return count < 1 ? 0 : truncated(1.0 * step * count * (count + 2.0 * bought + 1) / 2);
}

// --- Training

// The builder works at the hero's own hall.
bool mayTrainForUranium(const HeroModel* hero) {
  // The checks stop at the first that refuses, so the storages are asked about the cost only when
  // nothing else stands in the way.
  return mayTrain(hero, ownsBuilding("storage", "s2"), "needRcStoreage") &&
         !refused({{!ownsBuilding("herohall", hero->getCategory()), "needHeroBuilding"}}) &&
         !refusedByStorages({Resource::rc, hero->getLevelUpNeedRes()}, "goldTurnLackRc");
}

bool mayTrainForSouls(const HeroModel* hero) {
  // Any hero hall will do here, while training for uranium needs the one of the hero's category.
  return mayTrain(hero, ownsBuilding("herohall"), "needHeroBuilding");
}

// --- Rosters

HeroModel* heroFromReply(const Json::Value& data) {
  const char* roster = json::has(data, "h1") ? "h1" : "h2";
  const Json::Value& heroes = json::at(data, roster, "data");
  const std::vector<std::string> ids = json::members(heroes);
  return ids.size() == 1 ? HeroModel::create(heroes[ids[0]], ids[0], roster) : nullptr;
}

int placesOf(const SoldierConfig& army, const std::string& roster) {
  return roster == "h1" ? army.getMaxNearHeroNum() : army.getMaxFarHeroNum();
}

int boughtPlacesOf(const SoldierConfig& army, const std::string& roster) {
  return roster == "h1" ? army.getOpenVipNearHeroNum() : army.getOpenVipFarHeroNum();
}

bool isRosterFull(const SoldierConfig& army, const std::string& roster) {
  DVHeroesInfo* heroes = army.roster(roster);
  // A roster that the army does not have counts as full. The comparison is >= because there may be
  // more heroes than places.
  return !heroes || static_cast<int>(heroes->getMyHeroes().size()) >= placesOf(army, roster);
}

// --- Commanders

bool hasCommanders() { return DvGM::shared()->getCommandCenterMaxLv() > 0; }

HeroList commandersOf(const SoldierConfig* army) {
  HeroList commanders;
  // Empty positions are skipped, so an index in the list is not a position: commanders at 1 and 3
  // become entries 0 and 1. A null army gives an empty list.
  for (int position = 1; army && position <= army->positions(); ++position)
    if (HeroModel* hero = army->getCommanderModel(position)) commanders.emplace_back(hero);
  return commanders;
}

void setCommander(SoldierConfig& army, int position, const HeroModel* hero) {
  // Changes are made to a copy, which the army receives whole at the end. For position 3 in a
  // record that has only "1", both "2" and "3" are first set to 0.
  Json::Value record = army.getCommanderConfig();
  // Readers count the members, so none may be missing below this one.
  for (int each = 1; each <= position; ++each)
    if (const std::string key = std::to_string(each); each == position || !json::has(record, key))
      json::into(record, key) = 0;
  // The loop has already reset this position, so nothing of the previous commander remains; for a
  // null hero it simply stays 0.
  if (hero && position > 0) {
    const std::string key = std::to_string(position);
    json::into(record, key, "type") = hero->getCategory();
    json::into(record, key, "hid") = hero->getKey();
    json::into(record, key, "c") = hero->getType();
  }
  // The record goes in first, so that the effects are renewed from the new commanders and not from
  // the old ones.
  army.setCommanderConfig(record);
  army.resetCommanderEffect();
  army.resetCommanderSoldierEffect();
  if (const DVBuildingSystem* buildings = shownBuildingSystem())
    if (auto* center = dynamic_cast<DVCommandCenter*>(buildings->getBuildingByInfo("commandCenter", "cc")))
      center->resetCommanderIcons();
}

int giftsToTop(const HeroModel* hero, int experience) {
  // The last gift may be used in part: with 1000 missing and 300 * 1.1 = 330 a gift, 3.03 is
  // rounded up to 4. The widening to 64 bits comes before the negation.
  const double missing = addClamped(hero->getMaxXp(), -int64_t{hero->getXp()}),
               each = experience * AllianceTechInfo::shareInstance()->getAllianceBuff(kTechCommanderXp);
  return missing > 0 && each > 0 ? truncated(std::ceil(missing / each)) : 0;
}

Progress experienceOf(const HeroModel* hero) {
  // This also covers a level total of 0, which must not reach the division for the percentage.
  if (hero->getXp() >= hero->getMaxXp() || hero->getLevelTotalXp() < 1) return {100, "MAX"};
  return {percent(hero->getLevelXp(), hero->getLevelTotalXp()),
          amountText(hero->getLevelXp()) + "/" + amountText(hero->getLevelTotalXp())};
}

// --- Fighters

HeroGrowth growthOf(const HeroModel* hero) {
  const DVBuffInfo* buffs = currentBuffInfo(true);
  const SoldierConfig* army = currentSoldierConfig(true);
  // The commanders' bonus goes only to a hero who is led; for others the gift is a default effect.
  const CommanderEffect gift =
      army && hero->isLed() ? army->getCommanderAddEffect(kTankGroup) : CommanderEffect();
  const float ofLife = (buffs ? buffs->getHeroBuffHeroLifeAdd() : 1) * (1 + gift.hlp);
  const auto levelsLeft =
      static_cast<float>(addClamped(DvGM::shared()->getHeroMaxLevel(), -hero->getLevel()));
  // The top value assumes the same gain at each level left: 500 now, 20 a level and 5 levels to go
  // make 600.
  const auto growth = [&](float value, float gain) { return Growth{value, gain, value + levelsLeft * gain}; };
  const auto whole = [&](int value, int gain, float factor) {
    // The factor applies to the gain alone, whose fraction is cut off: 15 * 1.32 = 19.8 adds 19.
    // The present value is taken as the model gives it.
    return growth(static_cast<float>(value), std::trunc(static_cast<float>(gain) * factor));
  };

  HeroGrowth grown{};
  grown.life = whole(hero->getL(), hero->getAddL(), ofLife);
  grown.attack =
      whole(hero->getD(), hero->getAddD(), (buffs ? buffs->getHeroBuffHeroDamageAdd() : 1) * (1 + gift.atk));
  // What is healed counts in the life that is shown.
  const float first =
      json::floatAt(heroTables(), "data", hero->getCategory(), hero->getType(), "pl", 0) * ofLife;
  const float gain = hero->getAddPl() * ofLife;
  // The table holds the value at level 1, so a hero of level 4 has three gains on top of it.
  grown.healing = growth(first + static_cast<float>(hero->getLevel() - 1) * gain, gain);
  // Summed from the rounded gains, so that a level adds just what its preview promised.
  grown.healedAMinuteGain = truncated(grown.healing.gain * 60 + 0.5f);
  // With 2 a second at level 1 and a gain of 0.33, the gain per minute is 19.8, rounded to 20;
  // level 4 then shows 120 + 3 * 20 = 180.
  grown.healedAMinute =
      addClamped(truncated(first * 60), int64_t{grown.healedAMinuteGain} * (hero->getLevel() - 1));
  return grown;
}
