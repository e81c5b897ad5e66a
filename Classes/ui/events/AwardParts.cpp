#include "Classes/ui/events/AwardParts.h"

#include <algorithm>

#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/items/RewardRoom.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/RewardIcon.h"

Sprite* addFitted(Node* parent, const std::string& picture, Point place, float length, const IconLook& look) {
  Sprite* icon = addIcon(parent, picture, place, look);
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

bool refusedAsTooMuch(const Resources& gift) {
  const auto beyond = [&](const auto& limit) {
    return std::ranges::any_of(kResources, [&](Resource which) { return gift[which] > limit(which); });
  };
  const auto capacity = [](Resource which) { return capacityOf(ownAccount(), which); };
  return refused({{beyond(capacity), "goldTurnLackResource"}, {beyond(roomAtHome), "fulltipforget"}});
}

bool refusedAsTooMuch(const Json::Value& rewards) {
  Resources gift;
  for (const Json::Value& reward : rewards)
    for (const Resource which : kResources)
      if (json::textAt(reward, "name") == std::string("resource.") + keyOf(which))
        gift[which] = addClamped(gift[which], json::intAt(reward, "num"));
  return refusedAsTooMuch(gift);
}
