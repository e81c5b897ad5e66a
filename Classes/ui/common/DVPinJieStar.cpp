/*
 * Keeps a fixed row of empty stars and adds coloured ones at the same places, as many as the
 * quality asks for. The count of coloured sprites is itself the stored quality. The shine plays on
 * the empty sprites under the filled places, so stopping it has to give these their picture and
 * place back.
 */
#include "Classes/ui/common/DVPinJieStar.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/ui/common/ItemIcons.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"

namespace {

constexpr const char* kColors[] = {"green", "blue", "purple", "orange"};
constexpr int kStars = std::size(kColors);
constexpr const char* kEmpty = "star_order_empty.png";
constexpr Point kShineShift{-4, -7};

Point placeOf(size_t star) { return {30 * static_cast<float>(star), 0}; }

}  // namespace

bool DVPinJieStar::init() {
  while (std::ssize(empty_) < kStars)
    empty_.emplace_back(addIcon(this, kEmpty, placeOf(empty_.size()), {.anchor = {0, 0}, .z = 0}));
  return true;
}

void DVPinJieStar::setPinjieNum(int quality) {
  if (quality >= kRareQuality || quality == getPinjieNum()) return;
  for (Sprite* star : filled_) star->removeFromParent();
  filled_.clear();
  // Quality 3 gives three purple stars, and 7 is cut to four orange ones. With 0 or less the row
  // just stays cleared: the loop never runs, so kColors[count - 1] is not read.
  const int count = std::min(quality, kStars);
  while (getPinjieNum() < count)
    filled_.emplace_back(addIcon(this, formatText("star_order_%s.png", kColors[count - 1]),
                                 placeOf(filled_.size()), {.anchor = {0, 0}}));
}

void DVPinJieStar::starAnim() {
  Pictures::shared().loadAtlas("pvr/pinjieStarAnim.plist");
  // Resets all four first, so that a star which is no longer filled doesn't go on shining.
  stopAnim();
  for (size_t star = 0; star < filled_.size(); ++star) {
    empty_[star]->setPosition(placeOf(star) + kShineShift);
    playForever(empty_[star], frames("star%d.png", 1, 16, 0.15f));
  }
}

void DVPinJieStar::stopAnim() {
  for (size_t star = 0; star < empty_.size(); ++star) {
    empty_[star]->stopActions();
    empty_[star]->setFrame(kEmpty);
    empty_[star]->setPosition(placeOf(star));
  }
}
