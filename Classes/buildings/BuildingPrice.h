// What one level of a building costs, and the rules that follow from it.
#pragma once

#include <json/value.h>

#include <optional>

#include "Classes/ui/common/Shortfall.h"

class DVBuilding;

struct BuildingPrice {
  Resources resources;
  int gold = 0;  // in place of the resources
  int csv = 0;   // in the alliance base
  int time = 0;  // seconds

  static BuildingPrice of(const Json::Value& levelEntry);
  static BuildingPrice ofNextLevel(const DVBuilding* building);  // as the upgrade event asks for it
  BuildingPrice withShare(double share) const;                   // of the resources

  std::optional<Resource> firstUsed() const;  // only this one is taken, and refunded
  Cost cost() const;                          // in it; nothing where gold is asked for
  Cost half() const;                          // what comes back: nothing of gold
  void refundHalf(NetAccount* account) const;
  int buildXp() const;
};
