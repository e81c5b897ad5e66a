// The window of the training centre: a tab that upgrades troops and missiles, and one that transforms troops.
// The running upgrade belongs to the building and goes on without the window.
#pragma once

#include "Classes/STL/TabRow.h"
#include "Classes/ui/army/ArmyKind.h"
#include "Classes/ui/common/DVUIController.h"

class DVBuilding;
class DVIconScrollLayer;
class DVTechCenter;
class DVTrainNode;
class DVTransformNode;

class TrainingUICtrl : public DVUIController {
 public:
  static void pushLayerToSceneWithBuilding(DVBuilding* building);  // the caller adds `shared()` to the HUD
  static TrainingUICtrl* shared();
  static TrainingUICtrl* pushLayerToScene();  // over a still picture of the scene; null without a centre
  using DVUIController::init;
  bool init(DVTechCenter* centre);

  void doItemTrain(Node* sender = nullptr);
  void doItemTransform(Node* sender = nullptr);  // nothing while the headquarters is too low for it
  virtual bool getIsTransformNode() const;
  DVTechCenter* getBuilding() const;
  void closeMenu(Node* sender) override;

  void goToTrainningSoldierState(ArmyKind kind, int seconds);  // its upgrade has been paid and asked for
  void refreshTrain(int id);                                   // that troop's values have changed

 private:
  void addTrainTab();
  void addTabButtons();
  void followArmy();  // what can be taught has changed, or the job
  void showJob();
  void showTrainInfo(Node* icon);
  void doGoBack(Node* sender) { showPages(false); }
  void showPages(bool shown);

  WeakPtr<DVTechCenter> building_;
  TabRow tabs_;
  WeakPtr<Node> trainTab_, chooser_, freePanel_, runningPanel_, back_;
  WeakPtr<DVIconScrollLayer> grid_;
  WeakPtr<DVTrainNode> pages_;
  WeakPtr<DVTransformNode> transformTab_;
};
