#include "Classes/ui/events/AwardParts.h"

#include <algorithm>

#include "Classes/core/Json.h"
#include "Classes/core/Resource.h"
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

bool refusedAsTooMuch(int ra, int rb) {
  const auto overflows = [](Resource resource, int64_t amount) {
    return amount > 0 && stockOf(ownAccount(), resource) + amount > capacityOf(ownAccount(), resource);
  };
  return refused({{overflows(Resource::ra, ra) || overflows(Resource::rb, rb), "fulltipforget"}});
}

bool refusedAsTooMuch(const Json::Value& rewards) {
  const bool tooMuch = std::ranges::any_of(rewards, [](const Json::Value& reward) {
    return json::intAt(reward, "num") > roomForReward(json::textAt(reward, "name"));
  });
  return refused({{tooMuch, "fulltipforget"}});
}
