/*
 * Works out the bonus, prices and next smithy step of one piece of equipment from two tables: one
 * by name and quality for the bonus, one by name and level for the rest. Setting the level or
 * quality renews only the bonus; updateNextEquip has to be called to renew the prices and next_.
 * transEquipment then turns the piece into what next_ describes.
 */
#include "Classes/core/items/EquipmentModel.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/core/DvConfig.h"
#include "Classes/core/Ratio.h"

namespace {

constexpr int kLastQuality = 4;

// An equipment's quality is the name of the member that holds its values.
int qualityOf(const std::string& name) {
  const auto qualities = json::members(json::get(DvConfig::shared()->getEquipPConfig(), name));
  return qualities.empty() ? 0 : std::atoi(qualities.back().c_str());
}

const Json::Value& rowsOf(const std::string& name) {
  return json::get(DvConfig::shared()->getEquipConfig(), name);
}

}  // namespace

EquipmentModel* EquipmentModel::create(const Json::Value& record, const std::string& key) {
  return make<EquipmentModel>(record, key);
}

bool EquipmentModel::init(const Json::Value& record, const std::string& key) {
  Key_ = key;
  level_ = json::intAt(record, "level");
  Name_ = json::textAt(record, "name");
  Type_ = json::textAt(record, "type");
  quality_ = qualityOf(Name_);
  // Points into the config table, so it must be looked up again when the name changes.
  rows_ = &rowsOf(Name_);
  const Json::Value& first = json::get(*rows_, "1");
  SLevel_ = json::intAt(first, "sLevel");
  target_ = json::textAt(first, "target");
  MaxLevel_ = json::size(*rows_);
  SuccessRate_ = json::intAt(*rows_, std::to_string(addClamped(level_, 1)), "percent");
  updateNextEquip();
  calculateAddValue();
  return true;
}

void EquipmentModel::setLevel(int level) {
  level_ = level;
  calculateAddValue();
}

void EquipmentModel::setP(int quality) {
  quality_ = quality;
  calculateAddValue();
}

// In the row of level 1, "n" names the item of the next quality.
bool EquipmentModel::isEquipmentUpgradeable() const { return json::has(json::get(*rows_, "1"), "n"); }

void EquipmentModel::calculateAddValue() {
  const Json::Value& row = json::at(DvConfig::shared()->getEquipPConfig(), Name_, std::to_string(quality_));
  addValue_ = json::floatAt(row, "base", 0);
  // Level 1 has the base alone. A base of 5 with gains of 1 and 1.5 for levels 2 and 3 makes 7.5
  // at level 3.
  for (const auto& [level, gain] : json::numbered(json::get(row, "addPercent")))
    if (level >= 2 && level <= level_) addValue_ += json::toFloat(*gain);
}

// Leaves rows_ alone; transEquipment renews it after the call.
void EquipmentModel::describe(const std::string& name, int level, int quality) {
  Name_ = name;
  level_ = level;
  quality_ = quality;
  calculateAddValue();
}

void EquipmentModel::updateNextEquip() {
  setSellCredit(json::intAt(*rows_, std::to_string(level_), "sell"));
  if (level_ == MaxLevel_ && quality_ == kLastQuality) {
    next_ = nullptr;
    return;
  }
  if (!next_) next_ = RefPtr<EquipmentModel>::adopt(new EquipmentModel);
  const Json::Value* row;  // the one that the next step leads to
  // Below the top level the step keeps the item and raises its level; at the top it leads to level
  // 1 of the item named by "n".
  if (level_ != MaxLevel_) {
    const int above = addClamped(level_, 1);
    next_->describe(Name_, above, quality_);
    next_->setSLevel(SLevel_);
    next_->setMaxLevel(MaxLevel_);
    row = &json::get(*rows_, std::to_string(above));
  } else {
    const std::string name = json::textAt(*rows_, "1", "n");
    next_->describe(name, 1, qualityOf(name));
    next_->setSellCredit(json::intAt(*rows_, "1", "sell"));
    next_->setSLevel(json::intAt(rowsOf(name), "1", "sLevel"));
    next_->setMaxLevel(json::size(rowsOf(name)));
    row = &json::get(rowsOf(name), "1");
  }
  setNeedCredit(json::intAt(*row, "_need", "credit"));
  setNeedGold(json::intAt(*row, "_need", "gold"));
  setSuccessRate(json::intAt(*row, "percent"));
}

// Copies from next_ but leaves next_ and the prices as they were until updateNextEquip runs.
void EquipmentModel::transEquipment() {
  if (!next_) return;
  describe(next_->getName(), 1, next_->getP());
  SLevel_ = next_->getSLevel();
  MaxLevel_ = next_->getMaxLevel();
  rows_ = &rowsOf(Name_);
}
