/*
 * Builds the training window and moves between its views, while the upgrade itself is kept by the
 * DVTechCenter. Both ways of opening go through init, which refuses a missing centre and registers
 * the window for shared(). In the training tab a tap on an icon leads through showTrainInfo from
 * the chooser to the pages, and goToTrainningSoldierState hands the upgrade to the building and
 * returns to the chooser. The notice kTeachingChanged then leads to followArmy, which brings the
 * job panel, the grid and both tabs up to date.
 */
#include "Classes/ui/army/TrainingUICtrl.h"

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVTechCenter.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/Notices.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/army/DVIconScrollLayer.h"
#include "Classes/ui/army/DVTrainInfo.h"
#include "Classes/ui/army/DVTrainingLockNode.h"
#include "Classes/ui/army/DVTransformNode.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "engine/system/Notifications.h"

namespace {

// These values are the positions in tabs_, so init and addTabButtons must add the training tab
// first and the transforming tab second.
enum Tab { kTrain, kTransform };

}  // namespace

void TrainingUICtrl::pushLayerToSceneWithBuilding(DVBuilding* building) {
  // A building of another type becomes null in the cast, and init then refuses it.
  make<TrainingUICtrl>(dynamic_cast<DVTechCenter*>(building));
}

TrainingUICtrl* TrainingUICtrl::pushLayerToScene() {
  DVBuildingSystem* buildings = shownBuildingSystem();
  auto* centre = buildings ? buildings->getBuildingByInfo("techcenter", "tc1") : nullptr;
  auto* window = make<TrainingUICtrl>(dynamic_cast<DVTechCenter*>(centre));
  if (window) pushOverPicture(window);
  return window;
}

TrainingUICtrl* TrainingUICtrl::shared() { return OpenWindow<TrainingUICtrl>::shared(); }
DVTechCenter* TrainingUICtrl::getBuilding() const { return building_; }

bool TrainingUICtrl::init(DVTechCenter* centre) {
  if (!centre || !shownBuildingSystem() || !initUICtrl()) return false;
  // Set after the checks, so that a window refused by them is not registered.
  OpenWindow<TrainingUICtrl>::set(this);
  building_ = centre;
  addTrainTab();
  showJob();

  if (shownHeadquartersLevel() >= kTransformationLevel) {
    transformTab_ = DVTransformNode::create();
    add(transformTab_, 2);
  }
  // While the centre is being upgraded there are no tab buttons, and the transforming tab is
  // opened if the headquarters allows it. Without that tab, the training tab stays open under the
  // centre's own title.
  const bool rebuilt = centre->getStatus() == kStateUpgrade;
  if (transformTab_ && !rebuilt) {
    addTabButtons();
  } else {
    addTitle(tr(transformTab_ ? "trainsformSoldiers" : "techcenter.tc1"));
    // The tabs are added even without buttons, because doItemTrain and doItemTransform select them
    // by position.
    tabs_.add(nullptr, trainTab_);
    tabs_.add(nullptr, transformTab_);
  }
  doItemTrain();
  if (rebuilt) doItemTransform();
  Notifications::shared().listen(notice::kTeachingChanged, call(this, &TrainingUICtrl::followArmy));
  return true;
}

void TrainingUICtrl::addTrainTab() {
  trainTab_ = addGroup(this, 2);
  chooser_ = addGroup(trainTab_, 1);
  freePanel_ = addGroup(chooser_, 2);
  addFrame(freePanel_, Style::Field, {870, 180}, {45, 373}, {.anchor = {0, 0}, .z = 0});
  addText(freePanel_, tr("TrainingCenterFree"), {480, 463}, {.box = {780, 0}});
  grid_ = DVIconScrollLayer::create(call(this, &TrainingUICtrl::showTrainInfo));
  chooser_->add(grid_, 3);
  pages_ = DVTrainNode::create();
  trainTab_->add(pages_, 4);
  back_ = addBackButton(trainTab_, call(this, &TrainingUICtrl::doGoBack),
                        {.z = 101, .priority = priority::kScrollView});
  showPages(false);
}

void TrainingUICtrl::addTabButtons() {
  Menu* menu = addMenu(this, priority::kScrollView, 101);
  tabs_.add(addButton(menu, kGreenButton, tr("trainSoldiers"), {380, 601},
                      call(this, &TrainingUICtrl::doItemTrain)),
            trainTab_);
  tabs_.add(addButton(menu, kGreenButton, tr("trainsformSoldiers"), {580, 601},
                      call(this, &TrainingUICtrl::doItemTransform)),
            transformTab_);
}

void TrainingUICtrl::closeMenu(Node* sender) {
  // Troop values are refreshed before the base class closes the window; there may be no config to
  // refresh.
  if (SoldierConfig* army = shownSoldierConfig()) army->refreshSoldiersProperty();
  DVUIController::closeMenu(sender);
}

// --- Tabs and pages

void TrainingUICtrl::doItemTrain(Node* sender) { tabs_.select(kTrain); }

void TrainingUICtrl::doItemTransform(Node* sender) {
  if (transformTab_) tabs_.select(kTransform);
}

bool TrainingUICtrl::getIsTransformNode() const { return tabs_.selected() == kTransform; }

void TrainingUICtrl::showTrainInfo(Node* icon) {
  const ArmyKind kind = static_cast<DVTrainButtonIcon*>(icon)->kind();
  // A locked kind gets its reason as a toast, and the chooser stays in view.
  if (kind.status() == SoldierConfig::kLocked) return showToast(kind.lockedText());
  pages_->setContainAtId(kind);
  showPages(true);
}

void TrainingUICtrl::showPages(bool shown) {
  // The chooser is hidden exactly when the pages and the back button are shown, so the two views
  // do not overlap.
  chooser_->setVisible(!shown);
  pages_->setVisible(shown);
  back_->setVisible(shown);
}

void TrainingUICtrl::refreshTrain(int id) {
  pages_->refreshPage({kTypeTroop, id});
  if (transformTab_) transformTab_->refreshChooseIcon(id);
}

// --- The upgrade

void TrainingUICtrl::followArmy() {
  // Remembered before showJob replaces the panel. The sound plays when a job was shown and none is
  // left; if another job has taken its place, it stays silent.
  const bool worked = runningPanel_;
  showJob();
  if (worked && !runningPanel_) playSound("sound_c_train.mp3");
  grid_->refresh();
  pages_->followArmy();
  if (transformTab_) transformTab_->followArmy();
}

void TrainingUICtrl::showJob() {
  // The old panel is dropped even if the job still runs, so a new one is built from the present
  // state. The pointer is cleared too, since followArmy and the last line here read it as the sign
  // of a running job.
  if (runningPanel_) std::exchange(runningPanel_, nullptr)->removeFromParent();
  if (building_ && building_->getIsTraining()) {
    runningPanel_ = DVTrainingLockNode::create(this);
    chooser_->add(runningPanel_, 4);
  }
  freePanel_->setVisible(!runningPanel_);
}

void TrainingUICtrl::goToTrainningSoldierState(ArmyKind kind, int seconds) {
  // The panel for the job is not made here but by showJob, once the notice arrives.
  building_->putTrainSoldierWithInfo(kind.category(), kind.name(), seconds);
  showPages(false);
}
