/*
 * Lays out the VIP window and keeps it in step with one number, the selected level. A touch on the
 * left list passes through levelTouched to select, which redraws the two rows concerned, refills
 * the privilege list and rebuilds the gift part. The gift's state is kept in DvGM, not here: a
 * change is posted as a notice that brings the window back to updateRewardNode. The charge button
 * also leaves through closeMenu, before the shop opens.
 */
#include "Classes/ui/shop/VipUICtrl.h"

#include <algorithm>
#include <cmath>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/Constants.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/HelpInfoUIController.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "Classes/ui/shop/ShopUICtrol.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/ProgressBar.h"
#include "engine/system/Notifications.h"

namespace {

constexpr int kGiftWaits = 1, kGiftTaken = 2;  // DvGM's VipRewardTag

constexpr IconRow kGrounds[] = {{"UI/vip/vip_middle_bg.png", {200, 30}, {.anchor = {0, 0}}},
                                {"UI/vip/vip_head_bg.png", {480, 470}, {.anchor = {0.5f, 0}}}};
constexpr LabelRow kLabels[] = {
    {"vipPrivilege", {480, 608}, {.size = 35, .color = kPaleYellow, .fit = 700, .z = 101}},
    {"curVipLevel", {90, 535}, {.size = 20, .color = kPaleYellow, .anchor = {0, 0.5f}, .fit = 230}}};
constexpr ButtonRow<VipUICtrl> kButtons[] = {
    {kCloseButton, "", {910, 601}, &VipUICtrl::closeMenu, {.tag = 100}},
    {kInfoButton, "", {350, 420}, &VipUICtrl::showHelpInfo}};
constexpr ButtonLook kGreyButton{"daily_button_grey.png"};  // it still answers, and says why not
constexpr LabelLook kHint{.size = 20, .color = kPaleYellow, .anchor = {0, 0.5f}, .fit = 160};
constexpr LabelLook kGiftLine{.size = 20, .anchor = {1, 0.5f}, .fit = 340};
constexpr LabelLook kPrivilege{.anchor = {0, 0.5f}, .box = {650, 0}, .align = Align::Left};
constexpr float kRowAir = 10;

// Rounded: 0.7 is a little less than that in binary.
int inPercent(const Json::Value& share) { return truncated(std::round(json::toDouble(share) * 100)); }

// The named keys come first because their values may be arrays too, which the array line would
// read as a pair of shares. There, [0.1, 0.25] gives 10 and 25; a Discount key with 0.7 gives 70.
std::string privilegeText(const std::string& key, const Json::Value& value, int level) {
  if (key == kVipAr) return tr(key, level, VipUICtrl::getVipRewardDes(value));
  if (key == kVipOrnament) return tr(key, VipUICtrl::getVipOrnamentDes(value));
  if (key == kVipSpeedBuild) return tr(key, shortDurationText(json::toInt(value)));
  if (value.isArray()) return tr(key, inPercent(json::get(value, 0)), inPercent(json::get(value, 1)));
  return tr(key, key.ends_with("Discount") ? inPercent(value) : json::toInt(value));
}

}  // namespace

// --- Texts

std::vector<std::string> VipUICtrl::privilegeTexts(int level) {
  const Json::Value privileges = VipInfo::getVipInfoByLevel(level);
  std::vector<std::string> texts;
  for (const std::string& key : json::members(privileges))
    texts.push_back(privilegeText(key, privileges[key], level));
  return texts;
}

// Parts other than orders and diamonds are left out, so a gift made only of those gives an empty
// text, and updateRewardNode then shows no gift lines.
std::string VipUICtrl::getVipRewardDes(const Json::Value& reward) {
  std::string text;
  for (const Json::Value& part : reward) {
    const std::string name = json::textAt(part, "name");
    if (name != "user.order" && name != "user.diamond") continue;
    if (!text.empty()) text += ", ";
    text += name == "user.order" ? tr("order") : tr("viprewardDiamond", json::intAt(part, "n", "level"));
    text += " +" + amountText(json::intAt(part, "num"));
  }
  return text;
}

std::string VipUICtrl::getVipOrnamentDes(const Json::Value& ornaments) {
  std::string text;
  for (const Json::Value& key : ornaments) text += (text.empty() ? "" : " ") + tr(json::toText(key));
  return text;
}

// --- The window

bool VipUICtrl::init() {
  Pictures::shared().loadAtlas("pvr/shop_UI.plist");
  initArea(priority::kPanel);
  addSlice(this, "UI/vip/vip_bg9scale.png", {190, 155, 20, 40}, kDesignArea, {480, 320});
  addIcons(this, kGrounds);
  addLabels(this, kLabels);
  addButtons(this, kButtons);
  addProgress();

  levels_ = addList(this, {30, 30, 215, 430}, {215, 80}, json::size(DvConfig::shared()->getVipInfoConfig()),
                    call(this, &VipUICtrl::fillLevel), 10);
  levels_->setOnTouch(call(this, &VipUICtrl::levelTouched));
  privileges_ = addList(this, {220, 35, 670, 350}, {}, 0, call(this, &VipUICtrl::fillPrivilege), 10);
  rewardNode_ = addGroup(this, 10);
  // select uses both lists and the gift group, so it has to wait until all three exist. The clamp
  // opens the window at level 1 for a player who has none yet.
  select(std::clamp(ownVipLevel(), 1, VipInfo::kTopLevel));
  Notifications::shared().listen(notice::kGiftsChanged, call(this, &VipUICtrl::updateRewardNode));
  // Levels 1 to 3 leave the list where it starts. From 4 on the offset rises by 88 a level, -308
  // for 4 and -44 for 7, until the cap of 0 holds from 8 on.
  if (selected_ > 3) levels_->setOffset({0, std::min(0.f, static_cast<float>(selected_) * 88 - 660)});
  return true;
}

void VipUICtrl::addProgress() {
  // At the top level there is no next sum, so the bought gold stands on both sides and the text
  // reads, say, 900/900.
  const bool atTop = ownVipLevel() >= VipInfo::kTopLevel;
  const int bought = ask(ownAccount(), &NetAccount::getBuyGoldCoins);
  const int need = atTop ? bought : VipInfo::getNextVipNeedGoldValue();
  addIcon(this, getVipPicNameByLevel(ownVipLevel()), {404, 535}, {.anchor = {1, 0.5f}});

  Node* groove = addIcon(this, "UI/new_bar_bg.png", {90, 503}, {.anchor = {0, 0.5f}});
  groove->setScaleX(0.8155844f);
  if (ProgressBar* bar = ProgressBar::create(makePicture("UI/new_progress_bar.png"))) {
    bar->setAnchor(0, 0.5f);
    bar->setPosition(91, 503);
    bar->setScaleX((groove->bounds().width - 2) / bar->width());
    bar->setPercentage(percent(bought, need, 100));
    add(bar, 11);
  }
  const Node* sum = addLabel(this, amountText("%d/%d", bought, need), {260, 501}, {.fit = 260, .z = 12});
  addIcon(this, "icon_gold.png", {sum->bounds().x - 2, 503}, {.scale = 0.6f, .anchor = {1, 0.5f}, .z = 12});

  if (atTop)
    addLabel(this, tr("maxviplevel"), {530, 503},
             {.size = 22, .color = kPaleYellow, .anchor = {0, 0.5f}, .fit = 370});
  else
    addWayUp(addClamped(need, -int64_t{bought}));
}

void VipUICtrl::addWayUp(int missingGold) {
  if (missingGold > 0) {
    const Node* hint = addLabel(this, tr("chargeToVip", missingGold), {530, 530}, kHint);
    addIcon(this, "icon_gold.png", {hint->bounds().right() + 4, 532}, {.scale = 0.6f, .anchor = {0, 0.5f}});
  }
  DVLabel* goal = addLabel(this, tr("upToVipLevel"), {530, 503}, kHint);
  goal->fitInto({140, 0});
  addVipBadge(goal, ownVipLevel() + 1, 0.7f);
  addButton(this, kLitButton, tr("charge"), {800, 519}, call(this, &VipUICtrl::doCalledChargeItem),
            {.z = 10});
}

void VipUICtrl::closeMenu(Node* sender) {
  DVUIController::closeMenu(sender);
  if (!DvGM::shared()->getIsSmithToVip()) return;
  // Cleared before the smithy opens, so the flag serves one closing only; without a HUD it is
  // cleared all the same.
  DvGM::shared()->setIsSmithToVip(false);
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->smithyMenu();
}

void VipUICtrl::showHelpInfo(Node*) {
  openOnHud(HelpInfoUIController::create("helpinfo_vip", "vip", 5), hud::kWarning);
}

void VipUICtrl::doCalledChargeItem() {
  // The shop opens above whatever opened this window.
  const hud::Slot slot = hud::kPanel.at(std::max(hud::kPanel.z, z()));
  // The slot is worked out before this call because it needs the window's own z; from here on the
  // window is not used again.
  closeMenu(nullptr);
  ShopUICtrol* shop = ShopUICtrol::create();
  if (shop) shop->openBlock(kTreasureBlock, "gold");
  openOnHud(shop, slot);
}

// --- The two lists

void VipUICtrl::fillLevel(TableCell* row, int index) {
  const int level = index + 1;
  const Json::Value& entry = json::get(DvConfig::shared()->getVipInfoConfig(), std::to_string(level));
  // Rows are counted by the table's size but read by the keys "1", "2" and so on. A level that is
  // missing or above the top stays an empty row, and its tag of -1 makes levelTouched pass over
  // it.
  if (json::isEmpty(entry) || level > VipInfo::kTopLevel) return row->setTag(-1);
  row->setTag(level);
  addIcon(row, level == selected_ ? "vip_tabBtn_left_selected.png" : "vip_tabBtn_left.png", {0, 0},
          {.anchor = {0, 0}, .z = 0});
  if (level == ownVipLevel()) addIcon(row, "vip_self.png", {0, 80}, {.anchor = {0, 1}});
  addIcon(row, getVipPicNameByLevel(level), {10, 70}, {.anchor = {0, 1}});
  addLabel(row, tr("numPrivilege", json::size(VipInfo::getVipInfoByLevel(level))), {150, 4},
           {.size = 20, .anchor = {1, 0}, .fit = 140});
}

// With the lists at x 30 and 220, touches left of 190 count, although a row is 215 wide.
void VipUICtrl::levelTouched(TableCell* row, int) {
  // The rows reach a little under the privileges.
  const bool onTab = levels_->lastTouch().x < privileges_->position().x - levels_->position().x;
  if (onTab && row->tag() > 0) select(row->tag());
}

void VipUICtrl::fillPrivilege(TableCell* row, int index) {
  addText(row, texts_[static_cast<size_t>(index)], {10, row->height() / 2}, kPrivilege);
}

void VipUICtrl::select(int level) {
  // selected_ changes before the rows are redrawn, since fillLevel picks the tab picture by it;
  // the old row loses the mark and the new one gets it.
  const int before = std::exchange(selected_, level);
  for (int changed : {before, level}) levels_->updateRow(changed - 1);
  // The count drops to 0 before the texts change, because fillPrivilege indexes texts_ unchecked
  // and a shorter set would be read past its end. The sizes follow, and the count comes back last.
  privileges_->setCount(0);
  texts_ = privilegeTexts(level);
  std::vector<Size> sizes;
  // A text drawn on a throwaway node tells its wrapped height. It has to use the same look as
  // fillPrivilege, or rows and texts would no longer fit.
  for (const std::string& text : texts_)
    sizes.push_back({670, addText(Node::create(), text, {}, kPrivilege)->height() + kRowAir});
  privileges_->setSizes(std::move(sizes));
  privileges_->setCount(static_cast<int>(texts_.size()));
  updateRewardNode();
}

// --- The daily gift

void VipUICtrl::updateRewardNode() {
  rewardNode_->removeAll();
  addIcon(rewardNode_, getVipPicNameByLevel(selected_), {240, 420}, {.anchor = {0, 0.5f}});
  if (selected_ < ownVipLevel()) return;
  const Json::Value gift = VipInfo::getVipDailyReward(selected_);
  if (const std::string contents = getVipRewardDes(gift); !contents.empty()) {
    addLabel(rewardNode_, tr("vipReward", selected_), {730, 435}, kGiftLine)->setColor(kPaleYellow);
    addLabel(rewardNode_, contents, {730, 405}, kGiftLine);
  }
  const bool own = selected_ == ownVipLevel();
  const int state = DvGM::shared()->getVipRewardTag();
  const bool taken = own && state == kGiftTaken;
  // With own level 3, level 5 gets a grey button if it has a gift, and a press is refused. Level 3
  // gets the lit one while a listed gift waits and a grey one once it is taken; in any other state
  // it gets none.
  if (!taken && (json::isEmpty(gift) || (own && state != kGiftWaits))) return;
  addButton(rewardNode_, own && !taken ? kLitButton : kGreyButton, tr(taken ? "alreadyGetAward" : "getAward"),
            {815, 425}, call(this, &VipUICtrl::doCalledGetReward));
}

void VipUICtrl::doCalledGetReward(Node*) {
  if (refused({{selected_ > ownVipLevel(), "vipgetReward"},
               {selected_ < ownVipLevel(), ""},
               {DvGM::shared()->getVipRewardTag() == kGiftTaken, "getVipreward"}}))
    return;
  const auto show = [](int state) {
    DvGM::shared()->setVipRewardTag(state);
    Notifications::shared().post(notice::kGiftsChanged);
  };
  NetAPI::shareInstance()->getVipDailyReward();
  // The gift counts as taken before the server has answered; this undo sets it back to waiting. It
  // holds a copy of show, which captures nothing, so it can run after the window is gone.
  NetAPI::shareInstance()->noteUndo([=] { show(kGiftWaits); });
  show(kGiftTaken);
}
