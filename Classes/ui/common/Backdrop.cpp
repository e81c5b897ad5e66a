/*
 * Draws a field frame and stands the skyline picture just above its lower edge, both as children
 * of the given parent at the same z.
 */
#include "Classes/ui/common/Backdrop.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"

void addBackdrop(Node* parent, const Rect& place, int z) {
  constexpr float kRim = 5;
  addFrame(parent, Style::Field, place.size(), place.origin(), {.anchor = kBottomLeft, .z = z});
  Sprite* skyline = addIcon(parent, "UI/skyline.png", {place.center().x, place.y + kRim},
                            {.anchor = kBottomMiddle, .z = z});
  const float scale = (place.width - 4 * kRim) / skyline->width();
  skyline->setScaleX(scale);
  // The height follows the width's scale until the picture would pass 90% of the place; then it is
  // squashed.
  skyline->setScaleY(std::min(scale, 0.9f * place.height / skyline->height()));
}
