// The upgrade panel of a building: what the next level brings, takes and costs. Its button hands the building
// to the builders, who make all the checks.
#pragma once

#include "Classes/ui/main/BuildingPanel.h"

struct BuildingPrice;

class UpgradeUIController : public BuildingPanel {
 public:
  static void pushLayerWithBuilding(DVBuilding* building, int type);
  UpgradeUIController();
  ~UpgradeUIController() override;
  using BuildingPanel::initUICtrl;
  bool initUICtrl(DVBuilding* building);
  void showMenuWithBuilding(DVBuilding* building, int type);
  DVBuilding* getM_building() const;
  void setM_building(DVBuilding* building);

  void upLevel(Node* sender);
  void closeMenu(Node* sender) override { doCallbackCloseMenu(); }
  void doCallbackCloseMenu() override;

  struct Layout;

 private:
  void addRequirement(const Json::Value& next);
  void addTime(int seconds, const Layout& layout);
  void addCost(const BuildingPrice& price, const Layout& layout);
  void addUnlockStrip(const std::vector<Unlock>& unlocks);
  void addUnitBox(const std::string& caption, const std::string& unit, const std::string& name,
                  float captionY, float top);
  void addSkillBox(const Json::Value& skills, int level);

  bool costsAsShown() const;
  void follow();

  WeakPtr<DVBuilding> building_;
  int shownPrice_ = 0;
};
