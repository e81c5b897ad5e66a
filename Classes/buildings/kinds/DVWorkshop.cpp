/*
 * Builds and drives the display that floats over a workshop. initFromServer() creates the nodes
 * with the work display hidden, and activateState() moves them to the progress point of the
 * current look. Derived classes decide what appears, through the protected methods, and use
 * paused() and resumed() to carry a start time across a rest.
 */
#include "Classes/buildings/kinds/DVWorkshop.h"

#include "Classes/STL/DVBuildingStatusTip.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Ratio.h"
#include "Classes/net/ServerTime.h"

namespace {

// These places are counted from the look's progress point.
constexpr Point kPicturePlace{-75, 20}, kFramePlace{-50, 0}, kBarPlace{-48, 0}, kTimePlace{2, 30},
    kTipPlace{0, 20};
constexpr int kWorkZ = 5, kPictureTag = 1;

}  // namespace

// Defined here, where DVBuildingStatusTip is a complete type; the header only declares it and
// holds a RefPtr to it.
DVWorkshop::DVWorkshop() = default;
DVWorkshop::~DVWorkshop() = default;

bool DVWorkshop::initFromServer(int state, const std::string& category, const std::string& name, int bid) {
  // activateState() uses work_ and tip_ without a check, so they are made before the base class
  // takes over.
  work_ = Node::create();
  work_->setVisible(false);
  add(work_, kWorkZ);
  addIcon(work_, "soldier_make_bg.png", kPicturePlace);
  addIcon(work_, "progress_build_bottom.png", kFramePlace, {.scale = 0.8f, .anchor = {0, 0}});
  const Sprite* frame = addIcon(work_, "produce_circle.png", kFramePlace, {.anchor = {0, 0}, .z = 6});
  bar_ = ProgressBar::create(makePicture("UI/factory/produce_bar.png"));
  // The bar may be missing, so each use checks it. Its z of 5 puts it under the frame at 6 and the
  // time at 7.
  if (bar_) {
    bar_->setAnchor(0, 0);
    bar_->setPosition(kBarPlace);
    bar_->setScaleX(frame->width() - 4);
    work_->add(bar_, 5);
  }
  time_ = addLabel(work_, "", kTimePlace, {.size = 18, .z = 7});
  tip_ = DVBuildingStatusTip::addTo(this);
  return DVBuilding::initFromServer(state, category, name, bid);
}

void DVWorkshop::activateState(const std::string& look) {
  DVBuilding::activateState(look);
  work_->setPosition(getProgressPoint());
  tip_->setPosition(getProgressPoint() + kTipPlace);
  // The visibility of work_ serves as the sign of work: a workshop of the player without any
  // stands still after a change of look.
  if (getBelongPlayer() && !work_->visible()) stopAnimation();
}

void DVWorkshop::hiddenBuildingTip() { showTip(""); }
void DVWorkshop::showTip(const std::string& text) { tip_->say(text); }

// Started at 1000 and paused at 1040, a job keeps -40. The minimum stops a start in the future
// from becoming positive, and a value already at rest passes unchanged.
int DVWorkshop::paused(int start) { return start > 0 ? std::min(0, start - serverTime()) : start; }
// The reverse: -40 resumed at 2000 gives 1960, so 40 seconds count as done.
int DVWorkshop::resumed(int start) { return start > 0 ? start : addClamped(start, serverTime()); }

void DVWorkshop::showWorkPicture(const std::string& kind) {
  work_->remove(kPictureTag);
  if (!kind.empty())
    addIcon(work_, "UI/soilders/" + kind + "_n.png", kPicturePlace,
            {.scale = 0.33f, .z = 5, .tag = kPictureTag});
}

void DVWorkshop::showWork(bool shown) { work_->setVisible(shown); }

void DVWorkshop::showWorkProgress(float percent, const std::string& timeLeft) {
  if (bar_) bar_->setPercentage(percent);
  time_->setText(timeLeft);
}
