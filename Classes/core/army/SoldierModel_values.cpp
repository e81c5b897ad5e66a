// What a troop kind is worth: exact formulas, in single precision where the server computes so too.
#include <algorithm>
#include <cstdlib>

#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierModel.h"
#include "Classes/core/items/ItemConfig.h"
#include "engine/base/Text.h"

namespace {

// Aptitude that calculateMaxValue assumes for the four attributes, whatever aptitudes the troop
// has now.
constexpr int kTopAptitude = 4;

}  // namespace

// Entries are keyed by level, and those outside 1 to `levels` are skipped: with gains of 5, 6, 7
// and 8 for levels 1 to 4, three levels give 18, and none give 0. The sum runs in 64 bits until
// addClamped makes an int of it.
int SoldierModel::sumGains(const Json::Value& aptitudeRow, int levels) {
  int64_t sum = 0;
  for (const auto& [level, gain] : json::numbered(json::get(aptitudeRow, "addValue")))
    if (level >= 1 && level <= levels) sum += json::toInt(*gain);
  return addClamped(sum, 0);
}

// The index found here picks a line and a column of the buff table, so kKeys must keep the order
// of Attribute.
int SoldierModel::slotIndex(const std::string& slot) {
  for (int i = 0; i < 4; ++i)
    if (slot == kKeys[i]) return i;
  return -1;
}

const Json::Value& SoldierModel::gains(int attribute, int aptitude) const {
  return json::at(DvConfig::shared()->getSoldierPConfig(), "soilders." + typeName_, kKeys[attribute],
                  std::to_string(aptitude));
}

// `levels` counts the gains taken, not the level reached. A troop at level 1 has its base alone;
// one at level 3 adds gains 1 and 2. That is why the present value passes level_ - 1 and the next
// one level_.
int SoldierModel::valueAt(int attribute, int levels) const {
  return addClamped(lines_[attribute].base, sumGains(gains(attribute, lines_[attribute].aptitude), levels));
}

// Base and gains only, without commanders, equipment or buffs. An unknown attribute gives 0.
int SoldierModel::getValue(const std::string& attribute) const {
  const int index = slotIndex(attribute);
  return index < 0 ? 0 : valueAt(index, level_ - 1);
}

int SoldierModel::getNextValue(const std::string& attribute) const {
  const int index = slotIndex(attribute);
  return index < 0 ? 0 : valueAt(index, level_);
}

// Aptitudes and bases come from the caller and not from lines_, so a set that the troop does not
// have can be valued as well.
SoldierModel::Values SoldierModel::topValues(const std::array<int, 4>& aptitudes,
                                             const std::array<int, 4>& bases) const {
  std::array<int, 4> values;
  for (int i = 0; i < 4; ++i)
    values[i] = addClamped(bases[i], sumGains(gains(i, aptitudes[i]), maxLevel_ - 1));
  return {values[0], values[1], values[2], values[3]};
}

// Damage a second of one hit every `atkSpeed` milliseconds, rounded.
int SoldierModel::perSecond(int damage) const {
  // Without an interval there is no rate, and the division below would be by zero.
  if (atkSpeed_ <= 0) return 0;
  // Half the interval is added so that cutting the fraction rounds to the nearest: 10 damage every
  // 1500 ms is (10000 + 750) / 1500 = 7.17, thus 7. The product is taken in double because damage
  // * 1000 can exceed an int.
  return truncated((static_cast<double>(damage) * 1000 + atkSpeed_ / 2) / static_cast<double>(atkSpeed_));
}

// The factors are applied one after the other in single precision. "c8" takes no attack bonus.
int SoldierModel::withCommander(int attribute, int value, const CommanderEffect& commander) const {
  // The fraction is cut once, at the end: 100 damage with atk 0.1 and a hero effect of 0.05 is
  // 115.5, thus 115. Defence and speed take the hero effect only.
  float result = static_cast<float>(value);
  if (attribute == kDamage && typeName_ != "c8") result *= 1 + commander.atk;
  if (attribute == kLife) result *= 1 + commander.hlp;
  return truncated(result * (1 + lines_[attribute].heroEffect));
}

// Order matters: values first, then damage a second from the new damage, then the equipment
// bonuses from both. Crit and DefRdc are set here and not in the methods for a single attribute.
// The `next` and `max` figures stay as they were; levelChanged and calculateMaxValue set those.
void SoldierModel::calculateAllValue() {
  const CommanderEffect commander = home_.commanders(getClass());
  for (int i = 0; i < 4; ++i) lines_[i].value = withCommander(i, valueAt(i, level_ - 1), commander);
  setCrit(typeName_ == "c8" ? 0 : commander.critPercent());
  setDefRdc(commander.def);
  perSecond_.value = perSecond(lines_[kDamage].value);
  // Speed gets no bonus of its own; the item in its slot counts towards these three instead.
  for (int i : {kDamage, kDefense, kLife}) lines_[i].add = equipmentBonus(i, lines_[i].value);
  perSecond_.add = equipmentBonus(kDamage, perSecond_.value);
}

void SoldierModel::calculateDValue() {
  const CommanderEffect commander = home_.commanders(getClass());
  lines_[kDamage].value = withCommander(kDamage, valueAt(kDamage, level_ - 1), commander);
  perSecond_.value = perSecond(lines_[kDamage].value);
  lines_[kDamage].add = equipmentBonus(kDamage, lines_[kDamage].value);
  perSecond_.add = equipmentBonus(kDamage, perSecond_.value);
}

void SoldierModel::calculateDfValue() {
  // An empty commander effect is enough, since withCommander reads no commander factor for
  // defence.
  lines_[kDefense].value = withCommander(kDefense, valueAt(kDefense, level_ - 1), {});
  lines_[kDefense].add = equipmentBonus(kDefense, lines_[kDefense].value);
}

void SoldierModel::calculateLValue() {
  const CommanderEffect commander = home_.commanders(getClass());
  lines_[kLife].value = withCommander(kLife, valueAt(kLife, level_ - 1), commander);
  lines_[kLife].add = equipmentBonus(kLife, lines_[kLife].value);
}

void SoldierModel::calculateSValue() {
  lines_[kSpeed].value = withCommander(kSpeed, valueAt(kSpeed, level_ - 1), {});
}

// Sets the costs and the preview of the next level. The present values are not touched; they come
// from calculateAllValue.
void SoldierModel::levelChanged() {
  const Json::Value& row = levelRow(level_);
  needResure_ = json::intAt(row, "resource", resType_);
  readSummons(row);
  // Cleared before the return below, so that a troop at its top level shows zeros and not the
  // figures of an earlier level.
  nextLevelNeedTcLevl_ = nextRes_ = upgradeNeedRes_ = upgradeNeedTime_ = 0;
  for (Line& line : lines_) line.next = 0;
  perSecond_.next = 0;
  if (level_ >= maxLevel_) return;

  const CommanderEffect commander = home_.commanders(getClass());
  // Passing level_ takes one gain more than the present value does: at level 3, gains 1 to 3 make
  // the value of level 4.
  for (int i : {kDamage, kDefense, kLife}) lines_[i].next = withCommander(i, valueAt(i, level_), commander);
  perSecond_.next = perSecond(lines_[kDamage].next);
  const Json::Value& next = levelRow(level_ + 1);
  nextLevelNeedTcLevl_ = json::intAt(next, "tcLevel");
  nextRes_ = json::intAt(next, "resource", resType_);
  upgradeNeedRes_ = json::intAt(next, "ur", resType_);
  upgradeNeedTime_ = json::intAt(next, "uh");
}

// The ceiling from base and gains alone; commanders, heroes and equipment are left out.
void SoldierModel::calculateMaxValue() {
  maxResure_ = json::intAt(levelRow(maxLevel_), "resource", resType_);
  for (int i = 0; i < 4; ++i)
    lines_[i].max = addClamped(lines_[i].base, sumGains(gains(i, kTopAptitude), maxLevel_ - 1));
  perSecond_.max = perSecond(lines_[kDamage].max);
}

int SoldierModel::calculateMaxParamWithNameAndType(const std::string& key) const {
  // "db" is no slot, so it has to be caught before slotIndex turns it away.
  if (key == "db") return perSecond_.max;
  const int index = slotIndex(key);
  return index < 0 ? 0 : lines_[index].max;
}

// The item in the attribute's own slot and the one in the speed slot compound; a bonus is never 0.
int SoldierModel::equipmentBonus(int attribute, int value) const {
  const ItemConfig* inventory = home_.items();
  if (!inventory) return 0;
  const std::string &own = lines_[attribute].equipment, &speed = lines_[kSpeed].equipment;
  // Item bonuses are per cent, `share` is a fraction.
  float share = own == "0" ? 0 : inventory->getEquipmentAddValue(own) / 100;
  if (speed != "0") {
    const float item = inventory->getEquipmentAddValue(speed);
    // An own item of 10 and a speed item of 20 per cent give 1.2 * 1.1 - 1 = 0.32, not 0.30; on a
    // value of 205 that adds 65.
    share = share == 0 ? item / 100 : static_cast<float>((item / 100.0 + 1) * (share + 1.0) - 1);
  }
  if (share == 0) return 0;
  const int bonus = truncated(share * static_cast<float>(value));
  // 5 per cent of 12 is 0.6, which is cut to 0 and then raised to 1.
  return bonus == 0 ? 1 : bonus;
}

void SoldierModel::equipmentRefreshWithInfo(const std::string& slot) {
  // In the order of Attribute. The speed slot recalculates everything, because its item goes into
  // the bonuses of the other three.
  void (SoldierModel::*const refresh[])() = {&SoldierModel::calculateDValue, &SoldierModel::calculateDfValue,
                                             &SoldierModel::calculateLValue,
                                             &SoldierModel::calculateAllValue};
  const int index = slotIndex(slot);
  if (index >= 0) (this->*refresh[index])();
}

// Changes the troop's side only; the owner noted on the item is a matter for
// ItemConfig::bindingEquipByInfo.
void SoldierModel::equipmentWithInfo(const std::string& id, const std::string& slot) {
  const int index = slotIndex(slot);
  if (index < 0) return;
  lines_[index].equipment = id;
  equipmentRefreshWithInfo(slot);
}

void SoldierModel::takeOffEquipmentWithInfo(const std::string& slot) {
  const int index = slotIndex(slot);
  if (index < 0) return;
  // The old item is released first, as its id is lost once "0" is written to the slot.
  if (lines_[index].equipment != "0") emptyEquipmentOwenr(lines_[index].equipment);
  equipmentWithInfo("0", slot);
}

void SoldierModel::emptyEquipmentOwenr(const std::string& id) {
  ItemConfig* inventory = home_.items();
  // An id of "false" means no item here, just as "0" does in the slots.
  if (id != "false" && inventory) inventory->releaseEquipByEqId(id);
}

float SoldierModel::buffFactor(int attribute) const {
  using Factor = float (DVBuffInfo::*)() const;
  // Rows follow SoldierSide and columns Attribute; a change to either enum must be made here too.
  static constexpr Factor kFactors[3][4] = {
      {&DVBuffInfo::getTowerBuffAllianceDamageAdd, &DVBuffInfo::getTowerBuffAllianceDefenseAdd,
       &DVBuffInfo::getTowerBuffAllianceLifeAdd, &DVBuffInfo::getTowerBuffAllianceSpeedAdd},
      {&DVBuffInfo::getSoldierBuffBarrackDamageAdd, &DVBuffInfo::getSoldierBuffBarrackDefenseAdd,
       &DVBuffInfo::getSoldierBuffBarrackLifeAdd, &DVBuffInfo::getSoldierBuffBarrackSpeedAdd},
      {&DVBuffInfo::getSoldierBuffAllianceDamageAdd, &DVBuffInfo::getSoldierBuffAllianceDefenseAdd,
       &DVBuffInfo::getSoldierBuffAllianceLifeAdd, &DVBuffInfo::getSoldierBuffAllianceSpeedAdd}};
  const int side = getBelongIsPlayer();
  // A factor of 1 leaves the value alone. The test also keeps an unknown side from indexing beyond
  // the table.
  if (side < kSideOther || side > kSideAlliance || (attribute == kDamage && typeName_ == "c8")) return 1;
  return home_.buff(kFactors[side][attribute]);
}

// Buffs are read at each call and not stored in lines_, so a change of buff needs no
// recalculation. Value and bonus are cut separately: with a factor of 1.1, 15 and 5 give 16 + 5 =
// 21, not 22.
int SoldierModel::buffed(int attribute, int value) const {
  return truncated(static_cast<float>(value) * buffFactor(attribute));
}

int SoldierModel::getSpeed() const {
  // Rounded to hundredths first: 4.996 is 5, 4.994 is 4.
  const float speed = static_cast<float>(lines_[kSpeed].value) * buffFactor(kSpeed);
  // A product that lands just below a whole number in single precision would otherwise lose a
  // whole point.
  return truncated(std::strtof(formatText("%0.2f", speed).c_str(), nullptr));
}
