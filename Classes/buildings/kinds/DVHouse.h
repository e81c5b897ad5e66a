// Room for the army. Who lives where is only for show: the tips system moves the troops in.
#pragma once

#include <map>
#include <string>

#include "Classes/buildings/DVBuilding.h"

class DVHouse : public DVBuilding {
 public:
  using Dwellers = std::map<std::string, int>;  // by kind

  void setLevel(int level) override;

  PROPERTY(int, Population, 0)  // its room
  PROPERTY(bool, IsFull, false)
  PROPERTY(int, CurrPopulation, 0)
  const Dwellers& getSoldier() const { return dwellers_; }
  void setSoldier(Dwellers dwellers) { dwellers_ = std::move(dwellers); }
  void setSoldier(const std::string& kind, int count) { dwellers_[kind] = count; }
  int soldierCount(const std::string& kind) const;
  void moveIn(const std::string& kind, int count, int roomOfOne);
  void removeTips();

 private:
  Dwellers dwellers_;
};
