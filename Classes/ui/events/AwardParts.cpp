/*
 * Adds pictures to a parent and brings them to a wanted size, by dividing that size by the
 * sprite's own.
 */
#include "Classes/ui/events/AwardParts.h"

#include <algorithm>

#include "Classes/ui/common/RewardIcon.h"

Sprite* addFitted(Node* parent, const std::string& picture, Point place, float length, const IconLook& look) {
  Sprite* icon = addIcon(parent, picture, place, look);
  // A 200 by 100 picture with length 50 gets the scale 0.25; the 1.0f prevents a division by zero.
  icon->setScale(length / std::max({icon->width(), icon->height(), 1.0f}));
  return icon;
}

void addRewardIcon(Node* parent, const std::string& key, Point place, float width) {
  Sprite* icon = getSpriteFromKey(key);
  if (!icon) return;
  icon->setScale(width / std::max(icon->width(), 1.0f));
  icon->setPosition(place);
  parent->add(icon, 2);
}

void addSeparator(Node* parent, Point left, float width) {
  Sprite* line = addIcon(parent, "line.png", left, {.anchor = {0, 0}});
  line->setScaleX(width / std::max(line->width(), 1.0f));
}
