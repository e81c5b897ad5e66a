// How many of each kind have been dropped, by the keys of the uploads: "soilders.c1", "missile.m2".
#pragma once

#include <json/value.h>

#include <string>

#include "engine/base/OrderedMap.h"

class DropTally {
 public:
  struct Count {
    std::string kind;  // as the roster names it
    int num = 0;
    int lv = -1;  // strikes have none
  };
  enum class Numbers { AsText, AsInts };

  void addUnit(const std::string& kind, int level);
  void addStrike(const std::string& kind);
  void clear() { counts_.clear(); }
  const engine::OrderedMap<Count>& counts() const { return counts_; }
  Json::Value toJson(Numbers numbers) const;

 private:
  engine::OrderedMap<Count> counts_;
};
