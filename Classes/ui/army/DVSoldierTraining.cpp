/*
 * Shows one place of a production queue. The owner calls show() with each new state; the text
 * follows every call, while the icon is rebuilt only when the kind differs.
 */
#include "Classes/ui/army/DVSoldierTraining.h"

#include "Classes/STL/DVMenuItemLongTouch.h"
#include "Classes/ui/army/ArmyKind.h"

namespace {
constexpr int kIconTag = 1;
}

bool DVSoldierTraining::init(Callback<Node*> cancel) {
  setContentSize(addIcon(this, "soldierBg.png", {0, 0}, {.anchor = {0, 0}, .z = 0})->contentSize());
  count_ = addLabel(this, "", {103, 2}, {.size = 20, .anchor = {1, 0}, .z = 2});
  cancel_ = DVMenuItemLongTouch::create("soldierCancel.png", std::move(cancel));
  addButton(this, cancel_, {91, 90});
  setVisible(false);
  return true;
}

void DVSoldierTraining::show(const std::string& kind, int count) {
  setVisible(!kind.empty());
  count_->setText(count > 0 ? "x" + amountText(count) : "");
  // Stores the new kind and compares the old one in a single step. Going from five to four of the
  // same kind ends here, so a running hold on the cancel button goes on.
  if (std::exchange(kind_, kind) == kind) return;
  cancel_->endHold();  // a finger on it meant the kind that was here
  remove(kIconTag);
  if (!kind.empty())
    addIcon(this, ArmyKind::named(kind).picture('n'), {width() / 2, height() / 2},
            {.scale = 0.65f, .tag = kIconTag});
}
