/*
 * Keeps one count per "category.name" key, filled from the server's nested stock and then changed
 * in place by additions and uses.
 */
#include "Classes/core/items/PropertyModel.h"

#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"

bool PropertyModel::init(const Json::Value& stock) {
  for (const std::string& category : json::members(stock)) {
    if (category == "specialcard") continue;  // the cards have a stock of their own
    for (const std::string& name : json::members(stock[category]))
      props_[category + "." + name] = json::intAt(stock[category][name], "1");
  }
  return true;
}

void PropertyModel::addPropertyByInfo(const std::string& key, int number) {
  props_[key] = addClamped(props_[key], number);
}

void PropertyModel::usePropertyByInfo(const std::string& key, int number) {
  int* count = props_.find(key);
  if (!count) return;
  *count = addClamped(*count, -static_cast<int64_t>(number));
  // A count below 1 loses its entry, so using 5 of 3 leaves no key rather than -2.
  if (*count < 1) props_.erase(key);
}
