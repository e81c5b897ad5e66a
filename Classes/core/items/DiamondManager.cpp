/*
 * Counts gems by type and level and keeps with each count the bonus that the config table gives.
 * Stock, additions and uses meet in one dictionary keyed "type-level", which getAddPercentByKey
 * splits again at the first dash.
 */
#include "Classes/core/items/DiamondManager.h"

#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"

bool DiamondModel::init(const Json::Value& record, const std::string& key) {
  setKey(key);
  setLevel(json::intAt(record, "level"));
  setName(json::textAt(record, "name"));
  setOwner(json::textAt(record, "owner"));
  return true;
}

const Json::Value& DiamondManager::getDiamondJson() const {
  return json::get(DvConfig::shared()->getConfig(), "diamond");
}

bool DiamondManager::init(const Json::Value& stock) {
  for (const std::string& type : json::members(stock))
    for (const std::string& level : json::members(stock[type])) {
      const std::string key = type + "-" + level;
      const int number = json::toInt(stock[type][level]);
      if (number != 0) gems_[key] = {number, getAddPercentByKey(key)};
    }
  return true;
}

void DiamondManager::addDiamondByInfo(const std::string& key, int number) {
  // Tested before the next line, where gems_[key] would create the entry and hide that its bonus
  // is still to be read.
  if (!gems_.contains(key)) gems_[key].add = getAddPercentByKey(key);
  gems_[key].num = addClamped(gems_[key].num, number);
}

void DiamondManager::useDiamondyByInfo(const std::string& key, int number) {
  Gems* gems = gems_.find(key);
  if (!gems) return;
  // Widened before the sign changes, since the lowest int has no positive counterpart.
  gems->num = addClamped(gems->num, -static_cast<int64_t>(number));
  // Using more than there are removes the entry and leaves no negative count.
  if (gems->num <= 0) gems_.erase(key);
}

float DiamondManager::getAddPercentByKey(const std::string& key) const {
  const size_t dash = key.find('-');
  if (dash == std::string::npos) return 0;
  return json::floatAt(getDiamondJson(), key.substr(0, dash), key.substr(dash + 1), "addPercent");
}
