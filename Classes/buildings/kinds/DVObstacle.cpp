/*
 * Reads clearing time, price and gold from the level 1 entry and tells which single resource pays.
 */
#include "Classes/buildings/kinds/DVObstacle.h"

#include "Classes/core/Json.h"

void DVObstacle::readRecord(const Json::Value& record) {
  IsGold_ = json::boolAt(record, "r");
  const Json::Value& entry = levelEntry(1);
  AwardGold_ = json::intAt(entry, "r", "gold");
  Time_ = json::intAt(entry, "time");
  CostRa_ = json::intAt(entry, "resource", "ra");
  CostRb_ = json::intAt(entry, "resource", "rb");
}

std::optional<Resource> DVObstacle::paidWith() const {
  // Costs of 50 and 0 give ra, 0 and 50 give rb.
  if (CostRa_ > 0 && CostRb_ == 0) return Resource::ra;
  if (CostRb_ > 0 && CostRa_ == 0) return Resource::rb;
  return std::nullopt;
}
