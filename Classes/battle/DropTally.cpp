/*
 * Counts dropped units and strikes in one ordered map and writes the numbers as text or integers.
 */
#include "Classes/battle/DropTally.h"

#include "Classes/Custom/Soldier/UnitKind.h"

void DropTally::addUnit(const std::string& kind, int level) {
  const std::string name = rosterName(kind);
  Count& count = counts_["soilders." + name];
  // A new entry starts at 0, so the first drop writes 1. The level is that of the latest drop.
  count = {name, count.num + 1, level};
}

void DropTally::addStrike(const std::string& kind) {
  Count& count = counts_["missile." + kind];
  count = {kind, count.num + 1};
}

Json::Value DropTally::toJson(Numbers numbers) const {
  const auto written = [numbers](int number) {
    return numbers == Numbers::AsText ? Json::Value(std::to_string(number)) : Json::Value(number);
  };
  Json::Value all(Json::objectValue);
  for (const auto& [key, count] : counts_) {
    all[key]["num"] = written(count.num);
    if (count.lv >= 0) all[key]["lv"] = written(count.lv);
  }
  return all;
}
