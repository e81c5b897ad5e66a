// Hall of the near-range ("h1") or far-range ("h2") heroes; holds the hero who stands guard.
#pragma once

#include <string>

#include "Classes/buildings/DVBuilding.h"

class BaseBody;
class DVFarmer;
class HeroModel;

class DVHeroHall : public DVBuilding {
 public:
  static DVHeroHall* of(const BaseBody* base, const std::string& roster);  // null where none stands
  DVHeroHall();
  ~DVHeroHall() override;
  void setDrawArea(bool shown) override;

  PROPERTY(std::string, HeroId, "")
  PROPERTY(int, HeroSt, 0)    // 1 = goes into battle
  DVFarmer* getnode() const;  // that hero, walking about
  void setnode(DVFarmer* walker);
  HeroModel* ownHero() const;  // that hero in the own army

 private:
  WeakPtr<DVFarmer> walker_;
};
