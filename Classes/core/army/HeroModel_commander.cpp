// The hero as a commander: levels by experience, break-through levels by points, and four lines of strength.
#include <algorithm>

#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/map/CurrentBody.h"

namespace {

// The order is that of the indexes in COMMANDER_LINE and of commander_. The same keys are used in
// the hero tables and in the saved record.
constexpr const char* kLines[] = {"atrAtk", "atrDef", "atrHlp", "atrCri"};

const Json::Value& experienceTotals() {
  return json::at(DvConfig::shared()->getHeroesConfig(), "commandLv", "xp");
}
const Json::Value& breakTable(const char* table, int grade) {
  return json::at(DvConfig::shared()->getHeroesConfig(), table, std::to_string(grade));
}

}  // namespace

// Entry number level is the total that ends that level, and the entry before it the total that
// began it; below level 2 the count begins at 0. With totals 0, 100, 250, level 2 and a total of
// 180, inLevel is 80 and span 150. At the top, inLevel is left as it was.
void StepLevel::place(const Json::Value& totals, int top) {
  if (level >= top) {
    next = -1;
    span = 0;
    return;
  }
  const int64_t start = level < 2 ? 0 : json::intAt(totals, level - 1);
  next = json::intAt(totals, level);
  inLevel = addClamped(total, -start);
  span = addClamped(next, -start);
}

int StepLevel::add(int amount, const Json::Value& totals, int top, const std::function<void()>& eachLevel) {
  total = addClamped(total, amount);
  inLevel = addClamped(inLevel, amount);
  int gained = 0;
  // One amount may pass several levels. With totals 0, 100, 250, 450, level 1 and a total of 90,
  // adding 200 gives 290: level 2, then level 3 with 40 gathered of 200, so 2 is returned. The
  // test for at least 1 ends the loop at the top, where next is -1, and on a table entry of 0.
  for (; next >= 1 && total >= next; ++gained) {
    const int reached = next;
    if (++level < top) {
      next = json::intAt(totals, level);
      inLevel = total - reached;
      span = addClamped(next, -static_cast<int64_t>(reached));
    } else {
      next = -1;
      span = inLevel = 0;
    }
    // Called after next, inLevel and span are set, so the callback sees the new level complete.
    if (eachLevel) eachLevel();
  }
  return gained;
}

int HeroModel::limit(int (SoldierConfig::*get)() const) const { return ask(home_.army(), get); }

// Needs the grade, the type's row, both levels and the counts of strengthenings, since it ends by
// working out the present values.
void HeroModel::readCommanderType() {
  maxBreakNum_ =
      json::intAt(breakTable("breakCost", getHeroP()), limit(&SoldierConfig::getMaxBreakLevel) - 1);
  const int top = limit(&SoldierConfig::getMaxCommanderLevel);
  maxXp_ = json::intAt(experienceTotals(), top - 1);
  const auto ups = static_cast<float>(static_cast<int64_t>(limit(&SoldierConfig::getMaxStateUpTime)) *
                                      limit(&SoldierConfig::getStateUpEffect));
  for (int i = 0; i < 4; ++i) {
    CommanderLine& line = commander_[i];
    line.gain = json::floatAt(*typeRow_, kLines[i], 1);
    // The maximum joins the start value, the gains of all levels, all strengthenings and the
    // greatest break-through bonus. With 10, top level 50, gain 2, 10 strengthenings of 3 and a
    // bonus of 40, it is 10 + 98 + 30 + 40 = 178.
    line.max = static_cast<float>(json::intAt(*typeRow_, kLines[i], 0)) +
               static_cast<float>(top - 1) * line.gain + ups + static_cast<float>(getMaxBreakAddValue());
  }
  commanderValueChanged();
}

void HeroModel::loadCommander(const Json::Value& record) {
  experience_.total = json::intAt(record, "xp");
  experience_.level = std::max(json::intAt(record, "lv"), 0);
  breakThrough_.level = std::max(json::intAt(record, "bt"), 0);
  // Below the top, place replaces inLevel with the part gathered within the level. At the top it
  // stays the saved number of points.
  breakThrough_.total = breakThrough_.inLevel = json::intAt(record, "bhn");
  experience_.place(experienceTotals(), limit(&SoldierConfig::getMaxCommanderLevel));
  breakThrough_.place(breakTable("breakCost", getHeroP()), limit(&SoldierConfig::getMaxBreakLevel));
  for (int i = 0; i < 4; ++i) commander_[i].ups = json::intAt(record, "jft", kLines[i]);
  readCommanderType();
}

// Experience begins at level 1 and break-through at level 0, hence entry 1 of one table and entry
// 0 of the other. Nothing is gathered yet, so the next total is also the whole span.
void HeroModel::startCommander() {
  experience_.level = 1;
  experience_.next = experience_.span = json::intAt(experienceTotals(), 1);
  breakThrough_.next = breakThrough_.span = json::intAt(breakTable("breakCost", getHeroP()), 0);
  readCommanderType();
}

void HeroModel::setUpTimes(int line, int times) {
  commander_[line].ups = times;
  commanderValueChanged();
  // Told after the new value is in place, so that the army does not work with the old one.
  if (SoldierConfig* army = home_.army()) army->resetCommanderEffect();
}

// Sums the start value, the break-through bonus, the strengthenings and the gain of each level
// after the first. At level 4, with 10, 5, 3 and a gain of 2, a line is worth 10 + 5 + 3 + 3 * 2 =
// 24. It must run again whenever a level or a count of strengthenings changes.
void HeroModel::commanderValueChanged() {
  for (int i = 0; i < 4; ++i) {
    CommanderLine& line = commander_[i];
    line.value = static_cast<float>(json::toDouble(json::at(*typeRow_, kLines[i], 0)) +
                                    static_cast<double>(getBreakAddValue()) +
                                    static_cast<double>(getStateUpAddValue(i + 1)));
    if (experience_.level > 1) line.value += static_cast<float>(experience_.level - 1) * line.gain;
  }
}

// Entry 0 belongs to level 1, so level 3 reads entry 2 and getNextBreakAddValue reads entry 3.
// Level 0 has no bonus.
int HeroModel::getBreakAddValue() const {
  return breakThrough_.level == 0
             ? 0
             : json::intAt(breakTable("breakEffect", getHeroP()), breakThrough_.level - 1);
}

int HeroModel::getNextBreakAddValue() const {
  if (breakThrough_.level >= limit(&SoldierConfig::getMaxBreakLevel)) return 0;
  return json::intAt(breakTable("breakEffect", getHeroP()), breakThrough_.level);
}

int HeroModel::getMaxBreakAddValue() const {
  // The table has one element more than there are levels, and the maximum is read from that one.
  return json::intAt(breakTable("breakEffect", getHeroP()), limit(&SoldierConfig::getMaxBreakLevel));
}

// Lines count from 1 here but from 0 in commander_; other numbers give 0. Adding 0 brings the
// 64-bit product back to an int.
int HeroModel::getStateUpAddValue(int line) const {
  if (line < 1 || line > 4) return 0;
  return addClamped(static_cast<int64_t>(commander_[line - 1].ups) * limit(&SoldierConfig::getStateUpEffect),
                    0);
}

// The alliance's factor is applied first and the fraction dropped: 15 at 1.25 counts as 18.
// Strength depends on the level and not on the experience within it, so without a new level there
// is nothing to recalculate. Experience and level are counted whichever base is shown.
void HeroModel::addCommanderXp(int amount) {
  const float factor = AllianceTechInfo::shareInstance()->getAllianceBuff(kTechCommanderXp);
  const int gained = experience_.add(truncated(static_cast<float>(amount) * factor), experienceTotals(),
                                     limit(&SoldierConfig::getMaxCommanderLevel));
  if (gained == 0) return;
  if (!ownBaseIsShown()) return;
  commanderValueChanged();
  if (SoldierConfig* army = home_.army()) army->resetCommanderEffect();
}

void HeroModel::addCommanderBreakCount(int points) {
  const int top = limit(&SoldierConfig::getMaxBreakLevel);
  // The bonus is read by level, so values and army effect are renewed at each level passed, not
  // once for the whole amount.
  breakThrough_.add(points, breakTable("breakCost", getHeroP()), top, [this] {
    commanderValueChanged();
    if (SoldierConfig* army = home_.army()) army->resetCommanderEffect();
  });
}

// The first reason that applies is returned: 1 not asleep, 2 levelling up, 3 under repair, 4 hurt.
// A hurt hero under repair therefore gives 3.
int HeroModel::isCanBreak() const {
  if (getStatus() != kHeroStSleep) return 1;
  if (getUpgradeSt() != 0) return 2;
  if (getRepairTime() != 0) return 3;
  return checkBloodIsFull() ? 0 : 4;
}

int HeroModel::isCanGoBattle(int position) const {
  if (getUpgradeSt() != 0) return 1;
  if (getRepairTime() != 0) return 2;
  if (!checkBloodIsFull()) return 3;
  if (getStatus() == kHeroStGeneral) return 7;
  // A hero at the hall may only take the place of a commander from his own roster: an empty
  // position gives 5, a commander of the other roster 4.
  if (getStatus() == kHeroStAttack || getStatus() == kHeroStStandby) {
    const SoldierConfig* army = home_.army();
    const HeroModel* there = army ? army->getCommanderModel(position) : nullptr;
    if (!there) return 5;
    if (there->getCategory() != getCategory()) return 4;
  }
  return isHasSameNameCommander(position) ? 6 : 0;
}

// Compares types, not keys, so two heroes of one type count as the same. Positions start at 1. The
// asked position is passed over, so its present holder is no obstacle, and a configured type
// counts only if a commander really stands there.
bool HeroModel::isHasSameNameCommander(int position) const {
  const SoldierConfig* army = home_.army();
  if (!army) return false;
  for (int i = 1; i <= army->positions(); ++i) {
    const std::string type = json::textAt(army->getCommanderConfig(), std::to_string(i), "c");
    if (i != position && type == getType() && army->getCommanderModel(i)) return true;
  }
  return false;
}
