// What the hero and commander screens compute, and the changes to an army that several of them make.
#pragma once

#include <json/value.h>
#include <string>

#include "Classes/core/army/SoldierConfig.h"

using HeroList = SoldierConfig::HeroList;

int getSoulNameByHeroId(const std::string& roster, int quality, int level);  // souls for selling such a hero
int salePrice(const HeroModel* hero);
int soulsForNextLevel(const HeroModel* hero);  // with the discount of the own VIP level

// Whether a hero may gain a level: from a builder for uranium, or at once for souls. Tells the player why
// not.
bool mayTrainForUranium(const HeroModel* hero);
bool mayTrainForSouls(const HeroModel* hero);

// The hero of a reply, which is {"h1": {"data": {id: record}}} or the same under "h2". Null unless it holds
// exactly one.
HeroModel* heroFromReply(const Json::Value& data);

int placesOf(const SoldierConfig& army, const std::string& roster);  // with that of the hall's hero
int boughtPlacesOf(const SoldierConfig& army, const std::string& roster);
bool isRosterFull(const SoldierConfig& army, const std::string& roster);

bool hasCommanders();  // this edition knows the command centre
// The commanders in the order of their positions. An entry of the record that names no hero counts as empty.
HeroList commandersOf(const SoldierConfig* army);
// Gives a hero the position, or empties it for null; renews the bonuses and the portraits over the building.
void setCommander(SoldierConfig& army, int position, const HeroModel* hero);

// The price of `count` raises of an attribute after `bought` others: the k-th raise costs k steps.
int raiseCost(int step, int count, int bought);

// A fighter's value: now, what a level adds, and at the highest level that the headquarters allows.
struct Growth {
  float value, gain, top;
};
struct HeroGrowth {
  Growth life, attack, healing;
  int healedAMinute, healedAMinuteGain;
};
HeroGrowth growthOf(const HeroModel* hero);

// A commander's four attributes.
struct CommanderLine {
  const char *title, *attribute;  // text key; name in requests
  float (HeroModel::*value)() const;
  float (HeroModel::*top)() const;
  int (HeroModel::*raises)() const;
  void (HeroModel::*setRaises)(int);
};
extern const CommanderLine kCommanderLines[4];

// A commander's experience as a bar with its text: "30/120", or a full bar and "MAX" at the top level.
struct Progress {
  float percent;
  std::string text;
};
// How many gifts of so much experience lead the commander to the top level. More would be lost.
int giftsToTop(const HeroModel* hero, int experience);
Progress experienceOf(const HeroModel* hero);
inline bool isFullyBroken(const HeroModel* hero) { return hero->getBreakTimes() >= hero->getMaxBreakNum(); }
