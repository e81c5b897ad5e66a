/*
 * Turns a troop's or missile's model into plain data for the army panels: bars with two
 * percentages and a title, and facts as strings. Each value passes through a Range of now, next
 * and top, where a next of 0 means there is no further level; the helpers that scale or add to a
 * Range have to keep that 0. The view decides whether a title tells of the gain at the next level,
 * while the percentages are the same in both views.
 */
#include "Classes/ui/army/KindStats.h"

#include <cmath>

#include "Classes/Custom/Soldier/UnitKind.h"
#include "Classes/STL/PXProgressTimer.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/army/MissileModel.h"
#include "Classes/core/army/SoldierModel.h"
#include "Classes/ui/common/Grades.h"

namespace {

const UnitKind& kindOf(const SoldierModel& troop) { return unitKind(artName(troop.getTypeName())); }
bool heals(const SoldierModel& troop) { return kindOf(troop).heals(); }

// A value now, at the next level (0 at the top) and at the top.
struct Range {
  double now, next, top;
};

// Both parts are measured from zero against the same top: with 120 now and 150 next, the second
// part stands for 150, not for the gain of 30.
StatBar bar(int type, Range range, std::string title, Color color = kWhite) {
  return {type, percent(range.now, range.top, 100), percent(range.next, range.top), std::move(title), color};
}

// Rounded before it is cut to an integer, because scaled fractions can fall just short: 0.29 * 100
// is 28.999... in a double and would otherwise show as 28.
std::string whole(double value) { return amountText(truncated(std::nearbyint(value))); }

// "120+30", where the view tells of a next level.
std::string withGain(double shown, Range range, StatView view) {
  // At the top level next is 0, and without this check a value of 120 would be shown with a gain
  // of -120.
  const bool gains = view == StatView::Upgrade && range.next != 0;
  return whole(shown) + (gains ? "+" + whole(range.next - range.now) : "");
}

// The unit follows the gain, so 15 now and 20 next read "15+5%".
StatBar plainBar(int type, const char* key, Range range, StatView view, const char* unit = "") {
  return bar(type, range, titled(tr(key), withGain(range.now, range, view) + unit));
}

// The factor makes per cent of fractions or a total of single effects. A next of 0 stays 0 under
// it and still marks the top.
Range rangeOf(double now, double next, double top, double times = 1) {
  return {now * times, next * times, top * times};
}

// Of the usual damage, like the troops' own boost.
StatBar acidBar(const MissileModel& missile, StatView view) {
  // A bonus of 0.5 becomes 150 per cent. No bonus gives 0 and not 100, since a missing next level
  // would otherwise look like a real one.
  const auto times = [](float more) { return more > 0 ? 100 * (1.0 + more) : 0; };
  return plainBar(kPXMissileDamage, "missiledamageAdd",
                  {times(missile.getDamagePersent()), times(missile.getNextdamagePersent()),
                   times(missile.getDamagePersentMax())},
                  view, "%");
}

}  // namespace

std::string damageWord(const SoldierModel& troop) { return tr(heals(troop) ? "restor" : "attack"); }

// --- Troops

std::vector<StatBar> troopBars(const SoldierModel& troop, StatView view) {
  // One line for each fighting value: what the troop has itself, what equipment adds, the same two
  // at the next level, the name under which the maximum is looked up, and the aptitude that
  // colours the title.
  const struct {
    int type;
    std::string word;
    int now, equipped, next, nextEquipped;
    const char* top;
    int aptitude;
  } lines[] = {
      {kPXAttack, damageWord(troop), troop.getPerSecondDamage(), troop.getAddPerSecondDamage(),
       troop.getNextPerSecondDamage(), troop.getNextAddPerSecondDamage(), "db", troop.getDP()},
      {kPXDefence, tr("defend"), troop.getDefense(), troop.getAddDefense(), troop.getNextDefense(),
       troop.getNextAddDefense(), "df", troop.getDfP()},
      {kPXLife, tr("life"), troop.getLife(), troop.getAddLife(), troop.getNextLife(), troop.getNextAddLife(),
       "l", troop.getLP()},
  };
  std::vector<StatBar> bars;
  for (const auto& line : lines) {
    // The bar's length leaves equipment out, as the range holds only the troop's own values;
    // equipment shows in the numbers alone.
    const Range range = rangeOf(line.now, line.next, troop.calculateMaxParamWithNameAndType(line.top));
    // At the top wornNext has to be 0 as well. With 100 of its own and 20 from equipment now and
    // next, it would otherwise be 20 and pass for a next level with a gain of -100.
    const double worn = range.now + line.equipped,
                 wornNext = line.next == 0 ? 0 : range.next + line.nextEquipped;
    // The plus sign means different things in the two views. Take 100 with 20 from equipment, then
    // 130 with 25 at the next level: the training centre shows "120+35", worn value and gain, and
    // the popup "100+20", own value and equipment.
    const std::string numbers = view == StatView::Upgrade
                                    ? withGain(worn, {worn, wornNext, range.top}, view)
                                    : whole(line.now) + (line.equipped ? "+" + whole(line.equipped) : "");
    bars.push_back(bar(line.type, range, titled(line.word, numbers), gradeColor(line.aptitude)));
  }
  const bool dark = troop.getIsDark();
  bars.push_back(plainBar(dark ? kPXVolumeRc : kPXVolumeRb, dark ? "productExpend2" : "productExpend",
                          rangeOf(troop.getNeedResure(), troop.getNextRes(), troop.getMaxResure()), view));
  return bars;
}

std::string targetText(const SoldierModel& troop) {
  // The order of the tests matters: raiders and hunters of air defence have a fixed text and
  // return before the list of targets is read. Otherwise the listed names are joined by commas,
  // and an empty list means land targets for a healer and everything for the rest.
  const UnitKind& kind = kindOf(troop);
  if (kind.fight.blow == UnitKind::Blow::Raid) return tr("resource") + "(" + tr("attack") + "x2)";
  if (kind.fight.huntsAirDefence) return tr("tower.t4");
  std::string text;
  for (const Json::Value& key : troop.getFt()) text += (text.empty() ? "" : ",") + tr(json::toText(key));
  if (text.empty()) text = tr(heals(troop) ? "landTarget" : "all");
  return kind.blowsUp() ? text + "(" + tr("attack") + "x40)" : text;
}

std::vector<std::string> troopFacts(const SoldierModel& troop) {
  // Healing is asked first, so a healer that reaches several troops at once is still said to
  // restore.
  const char* damage = heals(troop)                  ? "splashRestor"
                       : kindOf(troop).hitsSeveral() ? "splashDamage"
                                                     : "singleDamage";
  return {tr("speedAddNumber", troop.getSpeed()), tr("trendAddNumber", targetText(troop)),
          tr("damageTypeNumber", tr(damage)), tr("populationAddNumber", troop.getHouse()),
          tr("productTimeNumber", durationText(troop.getTime()))};
}

// --- Missiles

std::vector<StatBar> missileBars(int id, const MissileModel& missile, StatView view) {
  // The effect is that of a single hit, multiplied by the number of hits: 20 with an N of 10 makes
  // 200.
  const Range total =
      rangeOf(missile.getEffect(), missile.getNextEffect(), missile.getMaxEffect(), missile.getN());
  // These two are stored as fractions, so 0.15 becomes 15 and gets its per cent sign in the title.
  const Range damage = rangeOf(missile.getEffectD(), missile.getNextEffectD(), missile.getMaxEffectD(), 100);
  const Range speed = rangeOf(missile.getEffectS(), missile.getNextEffectS(), missile.getMaxEffectS(), 100);
  const StatBar lasts =
      plainBar(kPXTime, "missile_continue_time",
               rangeOf(missile.getBoostTime(), missile.getNextbosstTime(), missile.getBosstTimeMax()), view);
  const StatBar cost = plainBar(kPXVolumeRb, "missile_cost",
                                rangeOf(missile.getRes(), missile.getNextRes(), missile.getMaxRes()), view);
  // The id alone decides which bars there are, and the cost comes last in each case. KindSheet
  // makes its widgets once and relies on that number not changing between levels.
  switch (id) {
    case 1:
      return {plainBar(kPXAttack, "missile_total_damage", total, view), cost};
    case 2:
      return {plainBar(kPXLife, "missile_total_life", total, view), cost};
    case 3:
      return {plainBar(kPXAttack, "missile_add_damage", damage, view, "%"),
              plainBar(kPXSpeed, "missile_add_speed", speed, view, "%"), cost};
    case 4:
      return {lasts, acidBar(missile, view), cost};
    default:
      return {lasts, cost};
  }
}

// Only the first harms anybody: the others heal, strengthen, weaken or stun.
std::vector<std::string> missileFacts(int id, const MissileModel& missile, StatView view) {
  // Ids 1 and 2 have their text under the damage heading, the others under the effect heading.
  // Only 2 is said to restore; the rest share one text, whatever their effect.
  return {
      tr(id <= 2 ? "damageTypeNumber" : "effectTypeNumber", tr(id == 2 ? "splashRestor" : "splashDamage")),
      tr(view == StatView::Info ? "missle_target" : "trendAddNumber",
         tr(id == 4 ? "defense" : "targetGroundAndAir")),
      tr("productTimeNumber", durationText(missile.getTime()))};
}
