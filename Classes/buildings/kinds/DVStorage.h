// Room for metal and oil ("s1") or uranium ("s2"); shows how full the account's stores are.
#pragma once

#include "Classes/buildings/DVBuilding.h"

class DVStorage : public DVBuilding {
 public:
  bool initFromServer(int state, const std::string& category, const std::string& name, int bid) override;
  void onExit() override;
  void activateState(const std::string& look) override;
  void setLevel(int level) override;
  void enterBattlefield() override;

  PROPERTY(int, maxRa, 0)
  PROPERTY(int, maxRb, 0)
  PROPERTY(int, maxRc, 0)
  PROPERTY(bool, isBeenStorage, false)
  void refreshStoregePercent();
  Node* getBuildingSprite() const { return child(kTagLookStill); }

 private:
  std::string fillPicture() const;

  std::string shownFill_;
};
