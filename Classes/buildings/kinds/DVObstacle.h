// A rock or a tree that a builder can clear away; some hide gold.
#pragma once

#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/Resource.h"

class DVObstacle : public DVBuilding {
 public:
  void readRecord(const Json::Value& record) override;

  PROPERTY(int, AwardGold, 0)
  PROPERTY(bool, IsGold, false)
  PROPERTY(int, Time, 0)  // seconds to clear it
  PROPERTY(int, CostRa, 0)
  PROPERTY(int, CostRb, 0)
  std::optional<Resource> paidWith() const;  // one that asks for both, or for nothing, cannot be cleared
  int cost() const { return std::max(CostRa_, CostRb_); }
};
