/*
 * Shows what the next level of a kind costs and starts that upgrade. A press on the button goes
 * through mayTrain(), then through the payment helper, and comes back in train(), which checks
 * again, pays, tells the server and switches the window to the running job. The pager at the end
 * of the file holds one such page for each kind and passes refreshes on to it.
 */
#include "Classes/ui/army/DVTrainInfo.h"

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/kinds/DVTechCenter.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/army/KindSheet.h"
#include "Classes/ui/army/TrainingUICtrl.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/Shortfall.h"

namespace {

constexpr int kPagerTag = 1111;

// A job that rests while the building is repaired keeps the centre busy too.
bool isBusy(const DVTechCenter* centre) {
  // A missing centre counts as busy, so code that gets past this test may use the building.
  return !centre || centre->getTrainNode()->getIsTraining() || centre->getStatus() == kStateUpgrade;
}

}  // namespace

bool DVTrainInfo::init(ArmyKind kind) {
  kind_ = kind;
  if (!(sheet_ = KindSheet::create(kind, StatView::Upgrade))) return false;
  add(sheet_, 1);
  addFrame(this, Style::Field, {900, 170}, {480, 30}, {.anchor = {0.5f, 0}, .z = 0});
  // This text lies where the offer lies; refreshInfo() shows exactly one of the two.
  atTop_ = addLabel(this, tr("allReadyMaxLevel"), {480, 110}, {.size = 28, .fit = 820});

  offer_ = addGroup(this, 1);
  addLabel(offer_, tr("userResourceTrain"), {345, 150}, {.size = 27, .fit = 360});
  addIcon(offer_, "UI/TransparentBox.png", {340, 110});
  time_ = addLabel(offer_, "", {340, 110}, {.size = 26, .fit = 195, .z = 2});
  DVMenuItem* button =
      addButton(offer_, kYellowButton, "", {650, 110}, call(this, &DVTrainInfo::doTrain), {.costs = true});
  addIcon(button, iconOf(kind.resource()), {40, 43});
  cost_ = addLabel(button, "", {124, 41}, {.size = 28, .fit = 116});
  refreshInfo();
  return true;
}

KindSheet* DVTrainInfo::sheet() const { return sheet_; }
Cost DVTrainInfo::cost() const { return {kind_.resource(), kind_.upgrade().cost}; }

// Cost and time are read from the kind anew on each call, so this must run after a level has
// changed, or the page keeps the old figures.
void DVTrainInfo::refreshInfo() {
  sheet_->refreshInfo();
  cost_->setText(amountText(cost().amount));
  time_->setText(durationText(kind_.upgrade().seconds));
  atTop_->setVisible(kind_.status() == SoldierConfig::kAtTop);
  offer_->setVisible(!atTop_->visible());
}

bool DVTrainInfo::mayTrain() const {
  const TrainingUICtrl* window = TrainingUICtrl::shared();
  const int status = kind_.status();
  // Without a window the answer is no, and the player gets no message.
  if (!window || refused({{isBusy(window->getBuilding()), "TrainingCenterBusy"}})) return false;
  if (status == SoldierConfig::kTechTooLow) {
    // Handled apart from the refusals below because its message carries a number, the centre level
    // that is needed.
    toast("soldier.needTcTps", kind_.upgrade().centreLevel);
    return false;
  }
  // Matters only when something is missing: a dark kind that is 200 short while the account has no
  // capacity for that resource at all is refused here, before any gold is offered for the
  // shortage.
  const bool lacksVault =
      kind_.isDark() && cost().lacking() > 0 && capacityOf(ownAccount(), Resource::rc) == 0;
  // A kind at the top fails the second test as well, so the more exact message stands first.
  return !refused({{status == SoldierConfig::kAtTop, "allReadyMaxLevel"},
                   {status != SoldierConfig::kCanUpgrade, "soldierCanNotTrain"},
                   {lacksVault, "needRcStorage"},
                   {cost().exceedsStorages(), "goldTurnLackRc"}});
}

// The offer goes into the window, not into this page, which may still be sliding.
void DVTrainInfo::doTrain(Node* sender) {
  if (mayTrain()) payOrOffer(cost(), TrainingUICtrl::shared(), call(this, &DVTrainInfo::train));
}

void DVTrainInfo::train(bool ifFillRes) {
  TrainingUICtrl* window = TrainingUICtrl::shared();
  // Things may have changed since the button was pressed, so all is checked again. A yes also
  // proves that the window and its building exist, which the lines below use unchecked.
  if (!mayTrain()) return;
  // Gold for the missing part is taken first. If that fails, no resources have been spent and the
  // server has heard nothing.
  if (ifFillRes && !DvGM::shared()->payGold(cost().gold(), window, true)) return;
  cost().pay();
  NetAPI::shareInstance()->trainSoldierWithInfo(kind_.category(), kind_.name(),
                                                window->getBuilding()->getBid(), ifFillRes);
  DailyTaskInfo::shareInstance()->setDailyTaskAdd("c2", 1);
  window->goToTrainningSoldierState(kind_, kind_.upgrade().seconds);
}

// --- The pages

bool DVTrainNode::init() {
  initPager(WithMissiles::Yes, 920, kPagerTag, 1);
  return true;
}

void DVTrainNode::refreshPage(ArmyKind kind) {
  // A kind may have no page here, and then there is nothing to refresh.
  if (auto* page = static_cast<DVTrainInfo*>(pageOf(kind))) page->refreshInfo();
}

void DVTrainNode::pageShown(bool turned) {
  auto* page = static_cast<DVTrainInfo*>(pageOf(currentKind()));
  // The delayed percentages play only after a real turn of the page.
  if (page && turned) page->sheet()->showUpgradePercentpageAfterDelay();
}
