/*
 * Shows four tiers of rewards for the day's spending and pays out a tier when its button is
 * pressed. init asks the server, and doConsumeRequest draws a state for each tier from its flag
 * and the sum spent below. A press goes through doButtonAction, which redraws the tier as claimed,
 * adds the items from kRewards and tells the server.
 */
#include "Classes/ui/events/DVConsumeNode.h"

#include "Classes/core/Json.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/events/AwardParts.h"

namespace {

// The values are those of "flag" in the reply, so their order must stay.
enum Flag { kNotReached, kClaimable, kClaimed };
constexpr int kButtonTags = 200;
constexpr float kTierX[] = {105, 315, 540, 775};

// A tier may have several rows: tier 4 gives five kinds of diamond, three of each. Rows that name
// no level get 0.
constexpr struct {
  int tier;
  const char* name;
  int count, level = 0;
} kRewards[] = {
    {.tier = 1, .name = "user.gold", .count = 80},
    {.tier = 2, .name = "order.o2", .count = 1},
    {.tier = 3, .name = "user.credit", .count = 15000},
    {.tier = 4, .name = "diamond.d1", .count = 3, .level = 3},
    {.tier = 4, .name = "diamond.d2", .count = 3, .level = 3},
    {.tier = 4, .name = "diamond.d3", .count = 3, .level = 3},
    {.tier = 4, .name = "diamond.d4", .count = 3, .level = 3},
    {.tier = 4, .name = "diamond.d5", .count = 3, .level = 3},
};

}  // namespace

bool DVConsumeNode::init() {
  if (!Layer::init()) return false;
  addIcon(this, "UI/consumerRewards.png", {40, 180}, {.anchor = {0, 0}, .z = 0});
  // A node of its own, so that a new reply can clear the tiers without removing the background.
  content_ = Node::create();
  content_->setPosition(40, 180);
  add(content_, 1);
  NetAPI::shareInstance()->consumeRequeset();
  return true;
}

void DVConsumeNode::doConsumeRequest(const Json::Value& reply) {
  content_->removeAll();
  for (int tier = 1; tier <= std::ssize(kTierX); ++tier)
    showTier(tier, json::intAt(reply, "d", "d", std::to_string(tier), "flag"));
  // Takes off the offset of content_, so the panel lands at (30, 40) of the page: within content_
  // that is (-10, -140).
  Node* panel =
      addIcon(content_, "UI/consumerBg.png", Point{30, 40} - content_->position(), {.anchor = {0, 0}});
  addLabel(panel, tr("todayExpense"), {460, 15}, {.color = kPaleBlue, .anchor = {1, 0}, .fit = 420});
  addLabel(panel, amountText(json::intAt(reply, "d", "tg")) + tr("moeneySymbol"), {466, 15},
           {.anchor = {0, 0}, .fit = 400});
}

void DVConsumeNode::showTier(int tier, int flag) {
  Node* state = Node::create();
  // The tier is the child's tag, so a new state takes the place of the old one. A flag outside the
  // three leaves the place empty.
  replaceChild(content_, tier, state);
  const Point place{kTierX[tier - 1], 68};
  if (flag == kNotReached) addLabel(state, tr("ItHadToBeYou"), place, {.color = kSoonGreen, .fit = 170});
  if (flag == kClaimed) addLabel(state, tr("alreadyGetAward"), place, {.color = kSpentGrey, .fit = 170});
  if (flag == kClaimable)
    addButton(state, kAwardButton, tr("getAward"), place, call(this, &DVConsumeNode::doButtonAction),
              {.tag = kButtonTags + tier, .priority = priority::kTabMenu});
}

void DVConsumeNode::doButtonAction(Node* sender) {
  // Undoes the offset given in showTier: tag 203 is tier 3.
  const int tier = sender->tag() - kButtonTags;
  ItemConfig* items = currentItemConfig(true);
  // Tested before anything changes, so a foreign tag or absent items leave the tier claimable.
  if (tier < 1 || tier > std::ssize(kTierX) || !items) return;
  showTier(tier, kClaimed);
  std::string text = tr("gain");
  for (const auto& reward : kRewards) {
    // Goes through the whole table, because a tier's rewards can be more than one row.
    if (reward.tier != tier) continue;
    items->addItem(reward.name, reward.count, reward.level, 0);
    text += tr(reward.name) + amountText(" x%d  ", reward.count);
  }
  NetAPI::shareInstance()->getConsume("a1", std::to_string(tier));
  showCheer(text);
}
