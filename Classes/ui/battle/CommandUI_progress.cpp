// Destruction, stars and loot, as the battle goes on.
#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/battle/BattleReplayMgr.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/nodes/ProgressBar.h"

namespace {

// Keeps the figures on the HUD in step with the battle's record. The scheduler calls showProgress,
// which settles the destruction and passes it to the label and the stars, then refreshes the loot
// left to take and the player's own bars where the mode plunders. lastDamagePercent_, starsShown_
// and lastRob_ remember what was shown last, so that an animation plays on a rise and not at each
// call. The tags in kResourceTags tie a resource to its labels and its bar.
constexpr struct ResourceTags {
  Resource resource;
  int loot, icon, fill, amount, capacity;
} kResourceTags[] = {{.resource = Resource::ra,
                      .loot = CommandUI::kLootRa,
                      .icon = 10176,
                      .fill = 10186,
                      .amount = 10086,
                      .capacity = 10187},
                     {.resource = Resource::rb,
                      .loot = CommandUI::kLootRb,
                      .icon = 10181,
                      .fill = 10287,
                      .amount = 10087,
                      .capacity = 10188},
                     {.resource = Resource::rc,
                      .loot = CommandUI::kLootRc,
                      .icon = 10182,
                      .fill = 10288,
                      .amount = 10088,
                      .capacity = 10189}};

void setText(Node* hud, int tag, const std::string& text) {
  // Rows that this mode never added, or that startBattle has removed, are passed over.
  if (auto* label = hud->child<Label>(tag)) label->setText(text);
}

void addStockBar(Node* hud, const ResourceTags& row, float x) {
  const float top = hud->height();
  addIcon(hud, iconOf(row.resource), {x, top - 45}, {.z = 4, .tag = row.icon});
  addIcon(hud, "icon_round.png", {x, top - 50}, {.z = 3});
  addIcon(hud, "mainui_bar_res_black.png", {x - 10, top - 50}, {.anchor = kLeftMiddle, .z = 0});
  const Sprite* frame =
      addIcon(hud, "mainui_bar_res_up.png", {x - 10, top - 50}, {.anchor = kLeftMiddle, .z = 2});
  auto* fill = ProgressBar::create(addIcon(Node::create(), "UI/progress_blue.png", {}));
  fill->setAnchor(kLeftMiddle);
  fill->setPosition(x + 8, top - 45);
  fill->setScale((frame->width() - 30) / 128, 22 / 17.0f);
  hud->add(fill, 1, row.fill);
  addLabel(hud, "", {x + 40, top - 47},
           {.size = 17, .anchor = kLeftMiddle, .fit = 90, .z = 4, .tag = row.amount});
  addLabel(hud, "", {x + 25, top - 32},
           {.size = 15, .anchor = {0, 0}, .fit = 105, .z = 4, .tag = row.capacity});
}

}  // namespace

void CommandUI::addOwnStock() {
  const bool holdsUranium = capacityOf(ownAccount(), Resource::rc) > 0;
  // The bars share out the window's spare width. At 1,200 three of them get gaps of 100 and start
  // at 310, 560 and 810; two get 225 and start at 310 and 685.
  const float gap = holdsUranium ? (width() - 900) / 3 : (width() - 750) / 2;
  // Uranium must stay last in kResourceTags, as the shorter loop leaves out the last row.
  for (int i = 0; i < (holdsUranium ? 3 : 2); ++i) addStockBar(this, kResourceTags[i], 310 + i * (150 + gap));
  showOwnStock({});
}

void CommandUI::showOwnStock(const Resources& won) {
  for (const ResourceTags& row : kResourceTags) {
    Node* icon = child(row.icon);
    // The icon stands for its whole bar: where it is missing, the fill looked up below would be
    // missing too.
    if (!icon) continue;
    const int capacity = capacityOf(ownAccount(), row.resource);
    // Loot beyond the store's room is not counted: 900 in stock and 200 won show as 1,000 of
    // 1,000.
    const int amount = std::min(capacity, addClamped(stockOf(ownAccount(), row.resource), won[row.resource]));
    setText(this, row.amount, amountText(amount));
    setText(this, row.capacity, "Max: " + amountText(capacity));
    child<ProgressBar>(row.fill)->setPercentage(percent(amount, capacity));
    // The scheduler comes back long before three jumps are over, so an icon that is still moving
    // is left alone.
    if (won[row.resource] > lastRob_[row.resource] && icon->actionCount() == 0)
      icon->run(act::repeat(
          act::sequence(act::scaleTo(0.12f, 1.5f), act::delay(0.01f), act::scaleTo(0.12f, 1)), 3));
  }
  // Stored only after the loop, which compares each resource with the previous amounts.
  lastRob_ = won;
}

void CommandUI::robValueScheduler() { showProgress(false); }

void CommandUI::showProgress(bool replayOver) {
  if (!battleLogic_ || reportShown_) return;
  float destruction = battleLogic_->getRecord()->dPert() * 100;
  if (getIsReplay()) {
    const auto recorded = static_cast<float>(BattleReplayMgr::getMaxDp());
    // A replay may stray from the battle it repeats. With 62 recorded, a run that reaches 65 is
    // held at 62, and one that ends at 60 is raised to 62 when the replay is over.
    destruction = replayOver ? recorded : std::min(destruction, recorded);
  }
  showDestruction(destruction);
  showStars(destruction);
  if (mode().hud.plunders) showLoot();
}

void CommandUI::showDestruction(float percent) {
  auto* label = child<Label>(kDestruction);
  label->setText(mode_ == BattleMode::AllianceInstance ? formatText("%0.2f%%", percent)
                                                       : formatText("%d%%", truncated(percent)));
  // The exchange stands first in the condition, so the new value is stored even when the label is
  // still moving and no second pulse starts.
  if (percent > std::exchange(lastDamagePercent_, percent) && label->actionCount() == 0)
    label->run(act::sequence(act::scaleTo(0.2f, 1.875f), act::delay(0.05f), act::scaleTo(0.2f, 1.25f),
                             act::delay(0.05f)));
}

void CommandUI::showStars(float percent) {
  const int stars = battleLogic_->getRecord()->starsAt(percent);
  // Catches up star by star if several were earned since the last call, and does not take back a
  // star once shown.
  for (; starsShown_ < stars; ++starsShown_)
    child(kStarPanel)
        ->child(kFirstStar + starsShown_)
        ->run(act::sequence(act::scaleTo(0.15f, 2), act::scaleTo(0.15f, 1)));
}

void CommandUI::showLoot() {
  const BattlePay& pay = battleLogic_->getPay();
  const Resources left = pay.paid(battleLogic_->lootLeft());
  for (const ResourceTags& row : kResourceTags) setText(this, row.loot, amountText(left[row.resource]));
  showOwnStock(pay.paid(battleLogic_->getRecord()->loot()));
}

void CommandUI::showChests(int taken, int left) {
  // The labels exist only where addChests built them; elsewhere both calls do nothing.
  setText(this, kChestsTaken, formatText("%d/6", taken));
  setText(this, kChestsLeft, amountText(left));
}
