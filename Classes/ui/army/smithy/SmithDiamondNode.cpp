/*
 * Four gems of one level are moved from a grid into slots and composed into a new one. The state
 * is stock_, slots_ and result_: taps move gems between the first two, and refresh() redraws
 * everything from all three. SmithOrders does the composing, and its notice ends in gemsDone.
 * While it works, taps on gems are ignored and the button is disabled.
 */
#include "Classes/ui/army/smithy/SmithDiamondNode.h"

#include <algorithm>
#include <cmath>

#include "Classes/STL/Widgets.h"
#include "Classes/ui/army/smithy/SmithParts.h"
#include "Classes/ui/common/HelpInfoUIController.h"
#include "Classes/ui/common/ItemIcons.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/system/Notifications.h"

namespace {

constexpr Point kSlotPlaces[] = {{247, 500}, {135, 412}, {355, 412}, {247, 325}}, kResultPlace{247, 177};
constexpr int kTopLevel = 7;

std::string bonusText(const std::string& key) {
  const float bonus = DiamondManager::orEmpty()->getAddPercentByKey(key);
  // Whole numbers go without a decimal: 5 gives "+5%" and 2.5 gives "+2.5%".
  return formatText(bonus == std::floor(bonus) ? "+%.0f%%" : "+%.1f%%", bonus);
}

}  // namespace

bool SmithDiamondNode::init(Window window, Callback<Node*> closeWindow) {
  if (!Layer::init()) return false;
  window_ = window;
  closeWindow_ = std::move(closeWindow);
  // The two windows differ in the help button, the height of the shop button and the colour of the
  // compose button.
  const bool smithy = window == Window::Smithy;
  Notifications::shared().listen(SmithOrders::kGemsDone, call(this, &SmithDiamondNode::gemsDone));
  addIcon(this, "UI/smith_arrow.png", {250, 310}, {.z = 0});
  if (smithy) addSmithHelp(this, call(this, &SmithDiamondNode::showHelpInfo));
  addGridFrame(this, "diamondTip");
  addShopButton(this, {876, smithy ? 90.0f : 100.0f}, "buyDiamond",
                call(this, &SmithDiamondNode::calledIntoShop));
  grid_ = addList<GridView>(this, kSmithGrid, kSmithGridCell, 0, call(this, &SmithDiamondNode::fillCell), 2);
  grid_->setOnTouch(call(this, &SmithDiamondNode::selectDiamondByCellIndex));
  bench_ = addGroup(this, 2);
  reset();
  return true;
}

// Drops the result and all unfinished choices and loads the counts again. If an order is in work
// its gems fill the slots, so a reopened page shows them.
void SmithDiamondNode::reset() {
  const SmithOrders::Gems* ordered = SmithOrders::shared()->gemsInWork();
  stock_ = DiamondManager::orEmpty()->getDiamondDic();
  slots_ = ordered ? *ordered : SmithOrders::Gems{};
  result_.clear();
  refresh();
}

// --- The slots

int SmithDiamondNode::selectedLevel() const {
  // The first filled slot speaks for all, because selectDiamondByCellIndex turns away gems of
  // another level. -1 means that all slots are empty.
  for (const std::string& key : slots_)
    if (!key.empty()) return GemKey(key).level;
  return -1;
}

bool SmithDiamondNode::isDimmed(const std::string& key) const {
  return selectedLevel() != -1 && GemKey(key).level != selectedLevel();
}

bool SmithDiamondNode::putSmithyDiamondByFullName(const std::string& key) {
  const auto slot = std::ranges::find(slots_, "");
  DiamondManager::Gems* gems = stock_.find(key);
  // Fails when no slot is free or no such gem is left, which is what ends the loop in
  // selectDiamondByCellIndex.
  if (slot == slots_.end() || !gems || gems->num <= 0) return false;
  *slot = key;
  // A gem at 0 stays in the stock, so that cancelDiamond can find it and count it back.
  --gems->num;
  return true;
}

void SmithDiamondNode::selectDiamondByCellIndex(TableCell* cell, int index) {
  if (!getRequestReturned() || static_cast<size_t>(index) >= stock_.size()) return;
  // Copied before the stock may be loaded again below, after which the same index could mean
  // another gem.
  const std::string key = (stock_.begin() + index)->first;
  if (isDimmed(key)) return;
  result_.clear();
  // With empty slots nothing is set aside, so the counts can be loaded anew. This brings a gem
  // just composed into the grid.
  if (selectedLevel() == -1) stock_ = DiamondManager::orEmpty()->getDiamondDic();
  // One tap fills as many slots as it can: with three of a gem and four free slots, three are
  // filled and one waits for another gem of the same level.
  while (putSmithyDiamondByFullName(key)) {
  }
  refresh();
}

void SmithDiamondNode::cancelDiamond(Node* sender) {
  if (!getRequestReturned()) return;
  // A tap on the finished gem clears it away and loads the stock, which puts it in the grid.
  if (sender->tag() == kResult) return reset();
  // Undoes the tag arithmetic in refresh(): slot 2 has the tag kFirstSlot + 2 * kSlotTagStep,
  // which gives 2 again.
  std::string& key = slots_[static_cast<size_t>((sender->tag() - kFirstSlot) / kSlotTagStep)];
  if (DiamondManager::Gems* gems = stock_.find(key)) ++gems->num;
  key.clear();
  refresh();
}

void SmithDiamondNode::smithryDiamond(Node* sender) {
  // Gems of level 7 are not composed further. The button exists only with four filled slots, so
  // the level is never -1 here.
  if (selectedLevel() >= kTopLevel) return toast("diamondMaxLevelTip");
  SmithOrders::shared()->compose(slots_);
  refresh();
}

// The new gem stays in its own place, and joins the bag shown when any gem is tapped.
void SmithDiamondNode::gemsDone(const std::string& result) {
  // An empty result means that no gem was made, so slots and counts are set back to what the
  // manager holds.
  if (result.empty()) return reset();
  // Empties the slots while the loop runs over their old keys. Only now do used-up gems leave the
  // grid, as they can no longer be put back. A key repeated in several slots is not found the
  // second time, which does no harm.
  for (const std::string& key : std::exchange(slots_, {}))
    if (const DiamondManager::Gems* gems = stock_.find(key); gems && gems->num <= 0) stock_.erase(key);
  result_ = result;
  refresh();
}

// --- What is shown

void SmithDiamondNode::refresh() {
  grid_->setCount(gridCellsFor(stock_.size()));
  bench_->removeAll();
  for (size_t slot = 0; slot < slots_.size(); ++slot)
    if (!slots_[slot].empty())
      addGem(slots_[slot], kSlotPlaces[slot], kFirstSlot + kSlotTagStep * static_cast<int>(slot));
  if (!result_.empty()) addGem(result_, kResultPlace, kResult, "item_bg_color.png");
  // The button appears only when all four slots are filled, and stays disabled while the order
  // runs.
  if (std::ranges::count(slots_, "") == 0)
    addWorkButton(bench_, window_ == Window::Smithy ? kYellowButton : kBlueButton, tr("compose"), {250, 70},
                  call(this, &SmithDiamondNode::smithryDiamond), kComposeButton)
        ->setEnabled(getRequestReturned());
  if (!getRequestReturned()) playUpgradeAction(bench_, "composeAnim", {242, 340});
}

void SmithDiamondNode::addGem(const std::string& key, Point place, int tag, const std::string& background) {
  addButton(bench_,
            make<DVMenuItem>(makeGemIcon(key, background), nullptr, nullptr,
                             call(this, &SmithDiamondNode::cancelDiamond)),
            place, {.tag = tag});
  addLabel(bench_, GemKey(key).attributeName(), place - Point{0, 55},
           {.size = 16, .color = kPaleBlue, .fit = 110});
  addLabel(bench_, bonusText(key), place - Point{0, 75}, {.size = 16, .color = kPaleYellow});
}

void SmithDiamondNode::fillCell(TableCell* cell, int index) {
  if (static_cast<size_t>(index) >= stock_.size()) return fillGridCell(cell, nullptr);
  const auto& [key, gems] = *(stock_.begin() + index);
  Sprite* icon = makeGemIcon(key, "item_bg_color.png");
  addItemCount(icon, gems.num);
  // Gems of a level other than the chosen one are faded, by the same test that makes a tap on them
  // do nothing.
  icon->setOpacity(isDimmed(key) ? 120 : 255);
  fillGridCell(cell, icon);
}

// --- Elsewhere

void SmithDiamondNode::calledIntoShop(Node* sender) {
  closeWindow_(sender);
  openShopFromSmithy(kSmithGems);
}

void SmithDiamondNode::showHelpInfo(Node* sender) {
  openOnHud(HelpInfoUIController::create("helpinfo_diamond", "diamond", 3), hud::kSmithyHelp);
}
