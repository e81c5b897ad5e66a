/*
 * Draws one attribute row out of bar, stars, lock, tick and change. The row decides nothing
 * itself: a press on the box goes to the owner, which may refuse it or answer with setIsLock().
 */
#include "Classes/ui/army/DVTransformProgress.h"

#include <cstdlib>

#include "Classes/STL/Widgets.h"
#include "Classes/ui/common/DVPinJieStar.h"

namespace {

constexpr float kWidth = 293;
constexpr Color kRise{166, 213, 49}, kFall{197, 75, 52};

}  // namespace

bool DVTransformProgress::init(int type, Callback<DVTransformProgress*> lockPressed) {
  if (!PXProgressTimer::init(kWidth)) return false;
  setAnchor(0, 0);
  setProgressType(type);
  getTitleLabel()->fitInto({165, 0});
  stars_ = DVPinJieStar::create();
  stars_->setPosition(173, 19);
  add(stars_, 5);
  lock_ = addIcon(this, "UI/transform/lock_on.png", {317, 14});
  // The flag stays as it is here. The callback gets this row, so one handler can serve all rows.
  addButton(this, kTickBox, "", {367, 14}, [this, lockPressed](Node*) { lockPressed(this); });
  tick_ = addIcon(this, "taskOver.png", {367, 14}, {.z = 5});
  up_ = addIcon(this, "UI/transform/arow_up.png", {418, 14});
  down_ = addIcon(this, "UI/transform/arow_down.png", {418, 14});
  change_ = addLabel(this, "", {438, 14}, {.size = 28, .anchor = {0, 0.5f}, .fit = 66});
  // These two calls give the row its first state and need the nodes created above.
  setIsLock(false);
  setChangeValue(0);
  return true;
}

void DVTransformProgress::setIsLock(bool locked) {
  locked_ = locked;
  lock_->setPicture(locked ? "UI/transform/lock_off.png" : "UI/transform/lock_on.png");
  tick_->setVisible(locked);
}

void DVTransformProgress::setPinJieStarNum(int stars, bool shining) {
  // Shining left from an earlier change has to end before the new number is set.
  stars_->stopAnim();
  stars_->setPinjieNum(stars);
  if (shining) stars_->starAnim();
}

void DVTransformProgress::setChangeValue(int delta) {
  up_->setVisible(delta > 0);
  down_->setVisible(delta < 0);
  // Widened first because the absolute value of the lowest int does not fit into an int.
  change_->setText(delta == 0 ? "" : amountText(std::abs(int64_t{delta})));
  change_->setColor(delta > 0 ? kRise : kFall);
}
