/*
 * Turns an equipment's record and the config tables into working values and prepares the step to
 * its next form. init() reads the record, calculateAddValue() sums the bonus from name, quality
 * and level, and updateNextEquip() fills next_ with the item one step ahead, while the price and
 * chance of that step go into this object. setLevel() and setP() refresh the bonus alone, so
 * updateNextEquip() has to run again after them.
 */
#include "Classes/core/EquipmentModel.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"

namespace {

constexpr int kLastQuality = 4;

// An equipment's quality is the name of the member that holds its values.
int qualityOf(const std::string& name) {
  // If there are several members the last one counts; an unknown name gives quality 0.
  const auto qualities = json::members(json::get(DvConfig::shared()->getEquipPConfig(), name));
  return qualities.empty() ? 0 : std::atoi(qualities.back().c_str());
}

const Json::Value& rowsOf(const std::string& name) {
  return json::get(DvConfig::shared()->getEquipConfig(), name);
}

}  // namespace

const Json::Value& EquipmentModel::rows() const { return rowsOf(getName()); }

EquipmentModel* EquipmentModel::create(const Json::Value& record, const std::string& key) {
  return make<EquipmentModel>(record, key);
}

bool EquipmentModel::init(const Json::Value& record, const std::string& key) {
  Key_ = key;
  level_ = json::intAt(record, "level");
  // The name has to be set before the first use of rows(), which looks the table up by it.
  Name_ = json::textAt(record, "name");
  Type_ = json::textAt(record, "type");
  quality_ = qualityOf(Name_);
  const Json::Value& first = json::get(rows(), "1");
  SLevel_ = json::intAt(first, "sLevel");
  target_ = json::textAt(first, "target");
  MaxLevel_ = json::size(rows());
  SellCredit_ = json::intAt(rows(), std::to_string(level_), "sell");
  SuccessRate_ = json::intAt(rows(), std::to_string(addClamped(level_, 1)), "percent");
  if (level_ != MaxLevel_ || quality_ != kLastQuality) updateNextEquip();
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

bool EquipmentModel::isEquipmentUpgradeable() const { return json::has(json::get(rows(), "1"), "n"); }

void EquipmentModel::calculateAddValue() {
  const Json::Value& row = json::at(DvConfig::shared()->getEquipPConfig(), Name_, std::to_string(quality_));
  addValue_ = json::floatAt(row, "base", 0);
  const Json::Value& gains = json::get(row, "addPercent");
  for (int i = 2; i <= std::min(level_, json::size(gains) + 1); ++i)
    addValue_ += json::floatAt(gains, std::to_string(i));
}

void EquipmentModel::updateNextEquip() {
  const auto costs = [this](const Json::Value& row) {
    setNeedCredit(json::intAt(row, "_need", "credit"));
    setNeedGold(json::intAt(row, "_need", "gold"));
    setSuccessRate(json::intAt(row, "percent"));
  };
  if (level_ == MaxLevel_ && quality_ == kLastQuality) {
    next_ = nullptr;
    return;
  }
  if (!next_) next_ = RefPtr<EquipmentModel>::adopt(new EquipmentModel);
  if (level_ != MaxLevel_) {
    const int above = addClamped(level_, 1);
    // The name comes first because setLevel() and setP() compute the bonus from it; the result is
    // right after setP(), when all three are in place.
    next_->setName(Name_);
    next_->setLevel(above);
    next_->setP(quality_);
    next_->setSLevel(SLevel_);
    next_->setMaxLevel(MaxLevel_);
    costs(json::get(rows(), std::to_string(above)));
    setSellCredit(json::intAt(rows(), std::to_string(level_), "sell"));
    return;
  }
  // At the highest level the step leads to another equipment, named by "n" in row "1", which
  // starts at level 1.
  const std::string name = json::textAt(rows(), "1", "n");
  const Json::Value& first = json::get(rowsOf(name), "1");
  next_->setName(name);
  next_->setLevel(1);
  next_->setSellCredit(json::intAt(rows(), "1", "sell"));
  next_->setP(qualityOf(name));
  next_->setSLevel(json::intAt(first, "sLevel"));
  next_->setMaxLevel(json::size(rowsOf(name)));
  costs(first);
}

// Becomes the item in next_ at level 1. Name and quality must change before setLevel(), which
// computes the bonus from them. next_ itself stays as it was until updateNextEquip() is called.
void EquipmentModel::transEquipment() {
  if (!next_) return;
  Name_ = next_->getName();
  quality_ = next_->getP();
  setLevel(1);
  SLevel_ = next_->getSLevel();
  MaxLevel_ = next_->getMaxLevel();
}
