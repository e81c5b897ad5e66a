#include "Classes/STL/DVEquipPointControl.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"

namespace {

constexpr int kMostDots = 7;

Point placeOf(int page) { return {40 * static_cast<float>(page - 1), 0}; }

}  // namespace

bool DVEquipPointControl::init(int count) {
  count_ = std::max(count, 1);
  if (count_ > kMostDots) {
    number_ = addLabel(this, "", placeOf(count_) * 0.5f, {.size = 20, .color = kPaleBlue});
  } else {
    for (int page = 1; page <= count_; ++page) addIcon(this, "point_normal.png", placeOf(page));
    lit_ = addIcon(this, "point_select.png", {}, {.z = 2});
  }
  setLightNumber(1);
  return true;
}

void DVEquipPointControl::setLightNumber(int page) {
  page = std::clamp(page, 1, count_);
  if (lit_) lit_->setPosition(placeOf(page));
  if (number_) number_->setText(formatText("%d / %d", page, count_));
}
