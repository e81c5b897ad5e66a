// What one level of a building costs, and the rules that follow from it.
#pragma once

#include <json/value.h>

#include <optional>

#include "Classes/core/Resource.h"

struct BuildingPrice {
  Resources resources;
  int gold = 0;  // in place of the resources
  int csv = 0;   // in the alliance base
  int time = 0;  // seconds

  static BuildingPrice of(const Json::Value& levelEntry);
  BuildingPrice withShare(double share) const;  // of the resources, as an event asks for it

  std::optional<Resource> firstUsed() const;  // only this one is taken, and refunded
  void refundHalf(NetAccount* account) const;
  int buildXp() const;
};
