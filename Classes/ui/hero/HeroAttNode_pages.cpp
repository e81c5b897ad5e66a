// What the pages of a hero's attributes show.
#include "Classes/STL/PXTextInfoNode.h"
#include "Classes/core/Constants.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/hero/HeroAttNode.h"
#include "Classes/ui/hero/HeroSkill.h"
#include "Classes/ui/hero/HeroWidgets.h"

namespace {

constexpr ButtonLook kSmallButton{"UI/battlereportlist/smallBtn_green.png", "", "", 22};
// Middles of the left and right halves of the bottom field. kAbove lifts a caption over them, so
// the left one stands at {240, 160}.
constexpr Point kLeft{240, 110}, kRight{720, 110}, kAbove{0, 50};
constexpr LabelLook kCaption{.size = 20, .fit = 380, .z = 6};

std::string whole(float value) { return amountText(truncated(value)); }

// The next level shows behind the value, while there is room for it.
void showGrowth(PXProgressTimer* bar, const char* key, const Growth& growth, std::string text,
                const std::string& gain, bool preview) {
  // With a value of 300, a gain of 60 and a top of 600, the first layer stands at 50 and the
  // second at 60, and the text reads 300+60. At a share of 100 the preview is dropped from both
  // the bar and the text.
  const float share = percent(growth.value, growth.top, 100);
  preview &= share < 100;
  bar->setPercentage1(share);
  // The bars outlive the pages, so the second layer is set to 0 explicitly; otherwise the preview
  // of an offer would remain after going back.
  bar->setPercentage2(preview ? percent(growth.value + growth.gain, growth.top) : 0);
  bar->getTitleLabel()->setText(titled(tr(key), preview ? text + "+" + gain : text));
}

void addNextLevel(Node* page, const HeroModel* hero) {
  addLabel(page, tr("heroUplevel", hero->getLevel(), hero->getLevel() + 1), {670, 534},
           {.color = kPaleYellow, .anchor = kBottomLeft, .fit = 200});
}

}  // namespace

// --- The upper half

void HeroAttNode::showAttributes() {
  // Called on each page change and on each tick of a repair. preview and hurt depend on page_
  // alone and cannot both be true.
  const HeroGrowth growth = growthOf(hero_);
  const bool preview = page_ == kByUranium || page_ == kBySouls,
             hurt = page_ == kRepairing || page_ == kDamaged;
  // A copy, because growth.life.value is still needed as the full life while life.value becomes
  // what the hero has left. With 300 of 500 left, a damaged hero's text is 300/500.
  Growth life = growth.life;
  life.value = static_cast<float>(hero_->getLife());
  showGrowth(bars_[0], "life", life, whole(life.value) + (hurt ? "/" + whole(growth.life.value) : ""),
             whole(life.gain), preview);
  // Full life lies behind the present life as a third layer, so the gap between them is what a
  // repair restores. It returns to 0 on the other pages.
  bars_[0]->setPercentage3(hurt ? percent(growth.life.value, life.top, 100) : 0);
  showGrowth(bars_[1], "attack", growth.attack, whole(growth.attack.value), whole(growth.attack.gain),
             preview);
  // This bar is measured by growth.healing, but its text gives the amounts per minute.
  showGrowth(bars_[2], "speedbackblood", growth.healing, amountText(growth.healedAMinute),
             amountText(growth.healedAMinuteGain), preview);
}

// Upgrades nothing, in spite of its name: it lists four facts about the hero and then his skill.
// Category h1 gets single damage against ground targets, and other categories get splash damage
// against ground and air.
void HeroAttNode::upgradeSkillNode() {
  const bool near = hero_->getCategory() == "h1";
  const std::string facts[] = {tr("trendAddNumber", tr("all")),
                               tr("damageTypeNumber", tr(near ? "singleDamage" : "splashDamage")),
                               tr("target") + "+++" + tr(near ? "targetGround" : "targetGroundAndAir"),
                               tr("speedAddNumber", hero_->getS())};
  // The rows go down in steps of 40, at heights 480, 440, 400 and 360. A further fact would land
  // at 320, close to the skill caption at 296.
  Point place{80, 480};
  for (const std::string& fact : facts) {
    Node* row = PXTextInfoNode::textInfo2ColWithArray({fact});
    row->setPosition(place);
    content_->add(row, 2);
    addIcon(content_, "UI/beattacked/beattackedline.png", place - Point{0, 5}, {.anchor = kTopLeft})
        ->setScaleX(0.85f);
    place.y -= 40;
  }
  // Without a skill button the caption and text are left out as well. The text starts to the right
  // of the icon: a width of 70 puts it at x 166. tips_ belongs to the node, not to content_, so it
  // survives the change of pages.
  if (const Node* icon = addSkillButton(content_, hero_, {80, 200}, tips_)) {
    addLabel(content_, tr("skill"), {80, 296}, {.anchor = kBottomLeft, .fit = 250});
    addLabel(content_, skillText(hero_), {icon->width() + 96, 200}, {.anchor = kBottomLeft, .fit = 410});
  }
}

void HeroAttNode::addTitleAndBack() {
  // Tested from top to bottom; repairing, damaged and the hall's own page all fall through to
  // hero_attr.
  const char* title = page_ == kByUranium || page_ == kUpgrading ? "resourceupgrade"
                      : page_ == kBySouls                        ? "soulupgrade"
                      : page_ == kAtRest && opener_ != kFromHall ? "hero_upgrade"
                                                                 : "hero_attr";
  if (opener_ != kFromCommander) addLabel(content_, tr(title), {480, 608}, kTitle);
  // For an opener of kAtRest, doGoBack() has somewhere to go only from an offer, so the button is
  // left out on its other pages.
  if (opener_ != kAtRest || page_ == kByUranium || page_ == kBySouls)
    addBackButton(content_, call(this, &HeroAttNode::doGoBack));
}

// --- The field at the bottom

void HeroAttNode::addChoices() {
  Menu* menu = addMenu(content_);
  addButton(menu, kYellowButton, tr("soulupgrade"), kLeft, call(this, &HeroAttNode::doCalledSoulItem));
  addButton(menu, kYellowButton, tr("resourceupgrade"), kRight,
            call(this, &HeroAttNode::doCalledResourceItem));
  // Selling and repairing are offered only to a page opened from the hall; the two ways of
  // upgrading appear for the other openers too.
  if (opener_ != kFromHall) return;
  // A sleeping hero holds no post, which is what DVCommanderChoose::rest() makes of a dismissed
  // commander, so only such a hero may be turned into souls.
  if (hero_->getStatus() == kHeroStSleep)
    addButton(menu, kSmallButton, tr("conversionsoul"), {680, 220}, call(this, &HeroAttNode::changeSoulItem));
  if (!hero_->checkBloodIsFull())
    addButton(menu, kSmallButton, tr("action_repair"), {850, 220}, call(this, &HeroAttNode::repairHero));
}

void HeroAttNode::addUraniumOffer() {
  addNextLevel(content_, hero_);
  addTimeBox("upgradeNeedTime", durationText(hero_->getLevelUpNeedTime()));
  addPrice("icon_rc.png", hero_->getLevelUpNeedRes(), call(this, &HeroAttNode::upgradeWithResource));
  // Must follow addPrice(), which creates price_. The colour is just a warning and the button
  // stays active. A cost equal to the stock keeps its normal colour.
  if (hero_->getLevelUpNeedRes() > stockOf(ownAccount(), Resource::rc)) price_->setColor(kTooDear);
}

void HeroAttNode::addSoulOffer() {
  addNextLevel(content_, hero_);
  addTimeBox("usesoultouplevel", tr("souluptime"));
  addLabel(content_, tr("soulupgradetips"), kRight + kAbove, {.size = 20, .color = kSoftRed, .fit = 380});
  addPrice("icon_soul.png", soulsForNextLevel(hero_), call(this, &HeroAttNode::upgradeWithSoul));
  // The same limit as in upgradeWithSoul(): a price of 120 with 120 souls is affordable in both
  // places.
  if (soulsForNextLevel(hero_) > army_->getSoulNum()) price_->setColor(kTooDear);
  // The button charges soulsForNextLevel(), while getLevelUpNeedSoul() is shown beside it as the
  // usual price.
  addVipOffer("icon_soul.png", kVipHeroSoulDiscount, hero_->getLevelUpNeedSoul());
  addSoulBar(content_, {260, 66});
  addLabel(content_, tr("soulNumer"), {170, 66}, {.size = 20, .anchor = {1, 0.5f}, .fit = 125});
  addLabel(content_, army_->getSoulNum(), {275, 66}, {.size = 18, .fit = 100, .z = 2});
}

void HeroAttNode::addUpgrading() {
  addNextLevel(content_, hero_);
  // The empty time here and the price of 0 below are filled in by updateUpgradeTime() before this
  // method returns.
  addTimeBox("upgradeNeedTime", "");
  addLabel(content_, tr("action_complete"), kRight + kAbove, kCaption);
  addPrice("icon_gold.png", 0, call(this, &HeroAttNode::completeHeroUpgrade));
  addButton(content_, kSmallButton, tr("cancel"), {450, 110}, call(this, &HeroAttNode::stopHeroUpgrade));
  // The timer starts before the first update on purpose. If that update finds the upgrade over, it
  // changes the page and setCurType() stops the timer; started afterwards, it would go on ticking
  // on the next page. The update must also stay last, as it may have replaced content_.
  schedule(call(this, &HeroAttNode::updateUpgradeTime), 1);
  updateUpgradeTime();
}

void HeroAttNode::addRepairing() {
  addTimeBox("repairtime", "");
  addLabel(content_, tr("action_complete"), kRight + kAbove, kCaption);
  addPrice("icon_gold.png", 0, call(this, &HeroAttNode::completeHeroRepair));
  // Comes before the first update, which writes the real amount over this 0 if usualPrice_ was
  // created.
  addVipOffer("icon_gold.png", kVipHeroRepairDiscount, 0);
  schedule(call(this, &HeroAttNode::updateRepairTime), 1);
  // Last for the same reason as in addUpgrading(): it may already switch to another page.
  updateRepairTime();
}

void HeroAttNode::addTimeBox(const char* caption, const std::string& time) {
  addLabel(content_, tr(caption), kLeft + kAbove, kCaption);
  addIcon(content_, "UI/TransparentBox.png", kLeft + Point{0, 6}, {.z = 5});
  // Kept in time_ so that the countdowns can rewrite it; its z of 6 puts it over the box at 5.
  time_ = addLabel(content_, time, kLeft + Point{0, 6}, {.size = 24, .fit = 195, .z = 6});
}

void HeroAttNode::addPrice(const char* icon, int amount, Callback<Node*> action) {
  Button* button = addButton(content_, kYellowButton, "", kRight, std::move(action), {.costs = true});
  addIcon(button, icon, {50, 42});
  // Icon and amount are children of the button, so their places count from the button and not from
  // the page. price_ now means this page's label, for recolouring and for the countdowns.
  price_ = addLabel(button, amount, {130, 40}, {.size = 30, .fit = 110});
}

// The way to the VIP window, and what would be paid without that privilege.
void HeroAttNode::addVipOffer(const char* icon, const char* privilege, int usualPrice) {
  // Needs a name of its own: the button's look takes the bare c_str() pointer, which has to stay
  // valid through the call.
  const std::string badge = getVipPicNameByLevel(ownVipLevel());
  addButton(content_, {badge.c_str()}, "", {870, 110}, call(this, &HeroAttNode::jumpVipUICtrl));
  // Cleared before the early return, so that updateRepairTime() finds null on a page without a
  // usual price.
  usualPrice_ = nullptr;
  // From 1 upward the privilege saves nothing and the badge button stands alone; a value of 0.8
  // goes on to show the usual price with the sale mark over it.
  if (VipInfo::getVipDiscountValue(privilege) >= 1) return;
  addIcon(content_, icon, {680, 57}, {.scale = 0.55f});
  usualPrice_ = addLabel(content_, usualPrice, {730, 57}, {.size = 20});
  addIcon(content_, "UI/saleIcon.png", {730, 57}, {.scale = 0.5f, .z = 2});
}
