// The bastion in a player's base: it houses the troops that the alliance sends, and keeps what the player has
// earned with the alliance until it is collected.
#pragma once

#include "Classes/buildings/DVBuilding.h"

class DVBuildingStatusTip;

class DVAllianceBuilding : public DVBuilding {
 public:
  DVAllianceBuilding();
  ~DVAllianceBuilding() override;
  bool initFromServer(int state, const std::string& category, const std::string& name, int bid) override;
  void readRecord(const Json::Value& record) override;
  void activateState(const std::string& look) override;
  void setDrawArea(bool shown) override;
  void setLevel(int level) override;
  void showBuildingTip() override;
  void hiddenBuildingTip() override;

  PROPERTY(int, MaxAllianceNum, 0)  // room for troops, by its level
  PROPERTY(int, rCfg, 0)            // the distance at which they notice an attacker
  PROPERTY(int, Ra, 0)
  PROPERTY(int, Rb, 0)
  PROPERTY(int, Rc, 0)
  PROPERTY(int, maxRa, 1000)
  PROPERTY(int, maxRb, 1000)
  PROPERTY(int, maxRc, 1000)
  bool getIsShowDefScope() const { return rangeShown_; }
  void setIsShowDefScope(bool shown) override;

  // In the own base:
  int getAllianceSoldiersPopulation() const;
  int roomForAllies() const;  // with what the alliance has researched
  void setAchievement();

 private:
  RefPtr<DVBuildingStatusTip> tip_;
  WeakPtr<Node> ring_;
  bool rangeShown_ = false;
};
