/*
 * Computes a hero's fighting values from the hero tables and a saved record. Loading reads the
 * per-level gains of his type first, then works out his values at the present level, and last the
 * commander's side. A hero who stands at the hall also gets the commanders' gift in the stored
 * values, while the timed buffs of the base are multiplied in by the getters at each call. Life is
 * kept both as a number and as a share of full life; the share is what survives a change of level
 * or status.
 */
#include "Classes/core/army/HeroModel.h"

#include <algorithm>

#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/ServerTime.h"

namespace {

constexpr int kTankRow = 2;  // the commanders' gift to tanks is the heroes' too

const Json::Value& heroes() { return DvConfig::shared()->getHeroesConfig(); }

float times(int value, float factor) { return static_cast<float>(value) * factor; }

}  // namespace

HeroModel* HeroModel::create(const Json::Value& record, const std::string& key, const std::string& category,
                             BaseBody* home) {
  auto* hero = ReleasePool::add(new HeroModel(home));
  hero->init(record, key, category);
  return hero;
}

HeroModel* HeroModel::createNew(const std::string& category) {
  auto* hero = ReleasePool::add(new HeroModel);
  hero->initNew(category);
  return hero;
}

// Reads what is the same for all heroes of the type: how much each level adds to a value, and the value at
// the highest level that the headquarters allows.
void HeroModel::readType() {
  // The row stays in the loaded tables and is pointed to, not copied. Type and category must be
  // set before this call.
  typeRow_ = &json::at(heroes(), "data", category_, type_);
  const Json::Value& row = *typeRow_;
  const int levels = addClamped(DvGM::shared()->getHeroMaxLevel(), -1);
  // The grade picks the rows of the break-through tables, so it must be known before the
  // commander's side is loaded.
  setHeroP(json::intAt(row, "p"));
  const struct {
    const char* key;
    Growing<int>& line;
  } lines[] = {{"d", damage_}, {"l", fullLife_}, {"s", speed_}};
  // Element 0 of a row is the value at level 1 and element 1 the gain per level. With 100, a gain
  // of 20 and a highest level of 10, the maximum is 100 + 9 * 20 = 280.
  for (const auto& [key, line] : lines) {
    line.gain = json::intAt(row, key, 1);
    line.max = addClamped(json::intAt(row, key, 0), static_cast<int64_t>(levels) * line.gain);
  }
  repair_.gain = json::floatAt(row, "pl", 1);
  maxPl_ = json::floatAt(row, "pl", 0) + static_cast<float>(levels) * repair_.gain;
  const Json::Value& base = json::at(heroes(), "baseState", category_);
  attackRange_ = json::intAt(base, "attackRange");
  attackRate_ = json::intAt(base, "attackRate");
  healedFix_ = json::floatAt(base, "healedFix");
  searchRange_ = json::intAt(base, "searchRange");
}

bool HeroModel::init(const Json::Value& record, const std::string& key, const std::string& category) {
  key_ = key;
  category_ = category;
  type_ = json::textAt(record, "c");
  level_ = std::max(json::intAt(record, "l"), 1);
  life_ = json::floatAt(record, "life", "v");
  setRepairTime(json::intAt(record, "life", "t"));
  setUpgradeSt(json::intAt(record, "start"));
  readType();

  const Json::Value& skill = json::at(record, "skill", "c");
  skillTarget_ = json::textAt(DvConfig::shared()->getHeroSkillConfig(), json::textAt(skill, "sid"), "target");
  const char* const points[] = {"d", "df", "l", "s"};
  for (int i = 0; i < 4; ++i) skillPoints_[i] = json::floatAt(skill, "add", points[i]);

  // A loaded hero sleeps, so the first calculation leaves out the commanders' gift. When setStatus
  // later brings him to the hall, the values are worked out again with it.
  status_ = kHeroStSleep;
  // The share must be found before levelChanged, which overwrites life_ with share times full
  // life. fullLife_.value is not filled yet, so full life is worked out here: at level 3, with 100
  // and a gain of 20, it is 140, and a saved life of 70 gives 0.5.
  const int fullLife =
      addClamped(json::intAt(*typeRow_, "l", 0), static_cast<int64_t>(fullLife_.gain) * (level_ - 1));
  // A type that the tables lack has no full life to measure by.
  lifeRatio_ = fullLife > 0 ? static_cast<float>(static_cast<double>(life_) / fullLife) : 1;
  levelChanged();
  loadCommander(json::get(record, "command"));
  return true;
}

bool HeroModel::initNew(const std::string& category) {
  category_ = category;
  const Json::Value& first = json::at(heroes(), "init", category);
  key_ = json::textAt(first, "id");
  type_ = json::textAt(first, "c");
  level_ = 1;
  readType();
  life_ = json::floatAt(*typeRow_, "l", 0);
  const Json::Value& skill = json::get(DvConfig::shared()->getHeroSkillConfig(), json::textAt(first, "s"));
  skillTarget_ = json::textAt(skill, "target");
  // A new hero gets the same number for all four skill points, chosen by his grade, which readType
  // has just set.
  skillPoints_.fill(json::floatAt(skill, "add", std::to_string(getHeroP())));
  // Set before levelChanged, so that the first calculation already includes the commanders' gift.
  // The life share is still 1, which gives him full life, gift included.
  status_ = kHeroStAttack;
  levelChanged();
  startCommander();
  return true;
}

// The buffs follow the new home at once, since the getters ask for them. The stored values keep
// the gift of the former home until the next calculateAllValue.
void HeroModel::setBelongIsPlayer(bool own) { home_ = Home(currentBody(own)); }

void HeroModel::setStatus(kHeroStType status) {
  status_ = status;
  calculateAllValue();
}

void HeroModel::setLevel(int level) {
  level_ = level;
  levelChanged();
}

// Starts afresh from the table row, so calling it again does not pile up gifts; numbers given
// through setD, setL, setS or setPl are replaced. Needs the gains from readType and an up-to-date
// lifeRatio_.
void HeroModel::calculateAllValue() {
  const Json::Value& row = *typeRow_;
  const int levels = std::max(level_ - 1, 0);
  const auto at = [&](const char* key, int gain) {
    return addClamped(json::intAt(row, key, 0), static_cast<int64_t>(levels) * gain);
  };
  damage_.value = at("d", damage_.gain);
  fullLife_.value = at("l", fullLife_.gain);
  speed_.value = at("s", speed_.gain);
  repair_.value = json::floatAt(row, "pl", 0);
  if (levels > 0) repair_.value += static_cast<float>(levels) * repair_.gain;
  life_ = lifeRatio_ * static_cast<float>(fullLife_.value);
  // Both come from the commanders alone, so a hero who leaves the hall must lose them here.
  setCrit(0);
  setDefRdc(0);
  if (!isLed()) return;
  const CommanderEffect gift = home_.commanders(kTankRow);
  damage_.value = truncated(times(damage_.value, gift.atk + 1));
  // Full life, repair rate and life grow by the same factor, so repair takes about as long as
  // before. With 70 of 140 and 2 a second, 35 seconds are missing; a help of 0.5 makes that 105 of
  // 210 and 3 a second, again 35.
  fullLife_.value = truncated(times(fullLife_.value, gift.hlp + 1));
  repair_.value *= gift.hlp + 1;
  life_ *= gift.hlp + 1;
  setDefRdc(gift.def);
  setCrit(gift.critPercent());
}

void HeroModel::levelChanged() {
  calculateAllValue();
  // Prices stand in the row of the level to be reached: a hero of level 4 reads row "5". At the
  // highest level allowed the empty value makes all three read as 0.
  const Json::Value& next = level_ < DvGM::shared()->getHeroMaxLevel()
                                ? json::at(heroes(), "levelup", category_, std::to_string(level_ + 1))
                                : json::kNull;
  levelUpNeedRes_ = json::intAt(next, "resource", "rc");
  levelUpNeedSoul_ = json::intAt(next, "soul");
  levelUpNeedTime_ = json::intAt(next, "t");
}

// The buff is applied on reading, so its start or end needs no recalculation of the stored damage.
int HeroModel::getD() const {
  return truncated(times(damage_.value, home_.buff(&DVBuffInfo::getHeroBuffHeroDamageAdd)));
}

int HeroModel::getL() const {
  return truncated(times(fullLife_.value, home_.buff(&DVBuffInfo::getHeroBuffHeroLifeAdd)));
}

// Speed is rounded to the nearest whole number, unlike damage and life: 10.6 gives 11 here, but 10
// in getD.
int HeroModel::getS() const {
  const float speed = times(speed_.value, home_.buff(&DVBuffInfo::getHeroBuffHeroSpeedAdd));
  return truncated(static_cast<double>(speed) + 0.5);
}

float HeroModel::getLifeFloat() const { return home_.buff(&DVBuffInfo::getHeroBuffHeroLifeAdd) * life_; }
int HeroModel::getLife() const { return truncated(getLifeFloat()); }

// Takes life without buffs. The share must change with it, or the next calculateAllValue would
// bring the old life back: 50 of 200 is kept as 0.25, which becomes 55 when full life rises to
// 220.
void HeroModel::setLife(float life) {
  life_ = life;
  const int full = fullLife_.value;
  lifeRatio_ = full > 0 ? life / static_cast<float>(full) : 1;
}

void HeroModel::setHeroFullLife() {
  life_ = static_cast<float>(fullLife_.value);
  lifeRatio_ = 1;
}

// Time to repair from no life at all. The added second covers a started one: 100 life at 3 a
// second gives 33.3 + 1, cut to 34. Without a repair rate the answer is 0, which also avoids a
// division by zero.
int HeroModel::getRepairNeddTime() const {
  return getPl() > 0 ? truncated(static_cast<float>(fullLife_.value) / getPl() + 1.0f) : 0;
}

int HeroModel::getRepairLeftTime() const {
  // Without this test the added second would report 1 second left for a hero who lacks nothing.
  if (checkBloodIsFull() || getPl() <= 0) return 0;
  return truncated(getMissingLife() / getPl() + 1.0f);
}

// Before the start this is the whole time needed. With 300 seconds, begun at 1000, it is 200 at
// second 1100 and -100 at second 1400.
int HeroModel::getUpgradeLeftTime() const {
  if (getUpgradeSt() == 0) return levelUpNeedTime_;
  const int64_t passed = static_cast<int64_t>(serverTime()) - getUpgradeSt();
  return addClamped(levelUpNeedTime_, -passed);
}

// A level-up also heals. setLevel alone would keep the old share of life; with a gain of 20, a
// hero with 70 of 140 ends with 160 of 160. The caller must check time and highest level
// beforehand.
void HeroModel::upgradeHeroLevel() {
  setLevel(level_ + 1);
  setHeroFullLife();
  setUpgradeSt(0);
}
