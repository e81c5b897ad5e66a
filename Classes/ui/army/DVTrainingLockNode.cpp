/*
 * Shows the running upgrade of the training centre and lets the player finish it for gold. A
 * one-second timer drives refreshLabel(), which either updates time and price or ends the job. The
 * button and the timer meet in complete(), so both ways of finishing run the same code. The end
 * time is read from the building on every tick and is not kept here.
 */
#include "Classes/ui/army/DVTrainingLockNode.h"

#include <algorithm>

#include "Classes/buildings/kinds/DVTechCenter.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/army/TrainingUICtrl.h"

namespace {

constexpr LabelRow kLabels[] = {
    {"soldierUpTime", {480, 442}, {.size = 18, .color = kPaleBlue, .fit = 300}},
    {"action_complete", {732, 464}, {.size = 18, .color = kPaleBlue, .fit = 170}},
};

}  // namespace

bool DVTrainingLockNode::init(TrainingUICtrl* window) {
  window_ = window;
  // The kind is fixed here, from the job that the building holds at this moment; the panel shows
  // this one job and no later one.
  kind_ = ArmyKind::named(window->getBuilding()->getTrainNode()->getName());
  addFrame(this, Style::Field, {870, 180}, {45, 373}, {.anchor = {0, 0}, .z = 0});
  addIcon(this, kind_.picture('l'), {167, 460}, {.scale = 0.6f});
  // The title names the level being worked towards: a kind at level 3 reads 4.
  addLabel(this, tr("soldierTraining", kind_.title(), addClamped(kind_.level(), 1)), {480, 493},
           {.color = kPaleBlue, .fit = 440});
  addLabels(this, kLabels);
  time_ = addLabel(this, "", {480, 416}, {.fit = 300});
  gold_ = addFinishButton(this, {730, 422}, call(this, &DVTrainingLockNode::doComplete));
  // Fills the labels at once; the timer would leave them empty for the first second.
  showTime();
  schedule(call(this, &DVTrainingLockNode::refreshLabel), 1);
  return true;
}

int DVTrainingLockNode::secondsLeft() const {
  const DVTechCenter* centre = window_->getBuilding();
  if (!centre || !centre->getIsTraining()) return 0;
  // An end time already past gives 0, never a negative rest, so time and price cannot fall below
  // those for zero seconds.
  return std::max(0, secondsUntil(centre->getTrainNode()->getEndTime()));
}

void DVTrainingLockNode::refreshLabel() { secondsLeft() > 0 ? showTime() : complete(); }

void DVTrainingLockNode::showTime() {
  time_->setText(durationText(secondsLeft()));
  gold_->setText(amountText(goldForTime(secondsLeft())));
}

// An upgrade that has ended by itself costs nothing.
void DVTrainingLockNode::doComplete(Node* sender) {
  if (secondsLeft() > 0) {
    // A failed payment leaves the job running and sends nothing to the server.
    if (!DvGM::shared()->payGoldOnUICtrl(goldForTime(secondsLeft()))) return toast("noGold");
    cheer("speedUpComplete");
    NetAPI::shareInstance()->completeTrainSoldierWithInfo(
        kind_.category(), kind_.name(), window_->getBuilding()->getBid(), false, kind_.level());
  }
  complete();
}

// The building has a timer of its own; whichever of the two comes first, the level rises once. The window
// hears of it, and takes this panel away.
void DVTrainingLockNode::complete() {
  // The test makes a second call harmless: once the building has ended the job, getIsTraining() is
  // false and nothing more happens.
  if (DVTechCenter* centre = window_->getBuilding(); centre && centre->getIsTraining())
    centre->comepleteTrain();
}
