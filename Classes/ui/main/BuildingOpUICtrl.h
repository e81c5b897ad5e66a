// The action bar of the selected building: its name over a row of buttons. BarOffers.h says which buttons;
// what they do stands in BuildingOpUICtrl_actions.cpp and _defences.cpp. The HUD makes the one bar.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVBuilding;
class DVLabel;
class DVLandMine;
class DVTower;
class HeroModel;
enum class BarButton;
struct BarOffer;
namespace engine {
class Button;
class Menu;
}  // namespace engine

class BuildingOpUICtrl : public Layer {
 public:
  // The row is a child of the bar, the buttons are children of the row.
  enum Tag {
    kRow = 1999,
    kUpgrade = 2001,
    kComplete = 1998,
    kTrain = 2000,
    kReinforcements = 1000,
    kCollectRa = 998,
    kCollectRb = 999,
    kCollectRc = 1001,
    kCollectBox = 1002,
    kCompleteHeroUpgrade = 10000,
    kCompleteHeroRepair = 10100,
  };

  CREATE(BuildingOpUICtrl)
  bool init() override;
  static BuildingOpUICtrl* shared();

  // Without a bar these do nothing.
  static void openBuildOperateMenuWithBuilding(DVBuilding* building, int unused);
  static void closeBuildOperateMenu();
  static bool isVisable();

  void showViewWithBuilding(DVBuilding* building);
  void hideBuildingView();
  void removeObstacle(Node* sender);        // the selected one
  void confirReinforcements(Node* sender);  // asks for them without the dialog, in the usual words

  PROPERTY(bool, IsTouchMenu, false)
  PROPERTY(Point, BatchWallCenter, Point())  // the cell about which a row of walls turns

 private:
  struct Look;
  static const Look& lookOf(const BarOffer& offer);

  // --- The row (BuildingOpUICtrl.cpp, _buttons.cpp)
  void showName();
  void addRow();
  Button* addOffer(const BarOffer& offer);
  void removeOptMenu();
  void hideNameLabel();
  void reopen();     // for the same building
  void showAgain();  // for the selected one
  bool needsCheck() const;
  void check();
  void showPrices();
  void showWhatIsEmpty();
  void showReinforcementState();
  bool reinforcementsAreFull() const;
  std::string getTimeText() const;

  // --- Actions. `building_` is never null in them; buttons with the flag kPutsBack have put it in its place.
  void info(Node* sender);
  void upgrade(Node* sender);
  void openfeatures(Node* sender);
  void hero(Node* sender);
  void commandeCenter(Node* sender);
  void gem(Node* sender);
  void alliance(Node* sender);
  void enterAlliance(Node* sender);
  void reinforcements(Node* sender);
  void notice(Node* sender);
  void complete(Node* sender);
  void completeBuilding(int gold);
  void stopBuild(Node* sender);
  void collect(Node* sender);
  void collectAll(Node* sender);
  void collectABAll(Node* sender);
  void collectBox(Node* sender);
  void isRemoveBuilding(Node* sender);

  void selectAllWall(Node* sender);
  void flip(Node* sender);
  bool mayUpgradeAll() const;  // tells the player why not
  void upgradeAll(Node* sender);
  void confirmupgradeAllDefence(int gold);
  void land(Node* sender);
  void air(Node* sender);
  void switchMode(int from, int to);
  void empty(Node* sender);
  void reBuildLandmine(Node* sender);
  void reBuildAllLandmine(Node* sender);
  // `ifFillRes`: gold makes up for missing metal.
  void reBuildLandmineCallback(bool ifFillRes);
  void reBuildAllLandmineCallback(bool ifFillRes);

  void attack(Node* sender);
  void truce(Node* sender);
  void repair(Node* sender);
  void completeHero(Node* sender);
  void stopHeroUpgrade(Node* sender);

  template <class Kind>
  Kind* buildingAs() const {
    return dynamic_cast<Kind*>(building_.get());
  }
  HeroModel* hallHero() const;
  int reinforceUsed() const;
  int reinforceCapacity() const;

  WeakPtr<DVBuilding> building_;  // the last one shown
  WeakPtr<Menu> optMenu_;
  std::vector<std::pair<BarButton, WeakPtr<Button>>> row_;
  WeakPtr<DVLabel> nameLabel_;
};
