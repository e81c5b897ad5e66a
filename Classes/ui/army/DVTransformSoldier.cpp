/*
 * Leads a troop through a draw of new aptitudes: price, confirmation, payment, request, wait and
 * result. doTransform() makes the checks, doTransform2() pays and sends, and setChangeInfo()
 * receives the reply. The overlay in animation_ marks a draw in progress and blocks touches and
 * further draws until removeAnimLayer(). The reply and a minimum wait may end in either order, and
 * whichever is later calls applyReply(). free_ and price_ hold what the player sees, and
 * refreshSpaceTimeInfo() is the one place that sets them.
 */
#include "Classes/ui/army/DVTransformSoldier.h"

#include "Classes/STL/Countdown.h"
#include "Classes/STL/PXProgressTimer.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/Constants.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/army/DVTransformInfo.h"
#include "Classes/ui/army/TrainingUICtrl.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/common/HelpInfoUIController.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/shop/VipUICtrl.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"

namespace {

constexpr int kHelpRows = 5;
// A reply is held back until kLeastWait is over. After a better grade the overlay stays for
// kCelebration more, about as long as the page needs for its show.
constexpr float kRestSeconds = 0.55f, kLeastWait = 1, kCelebration = 1.2f;
constexpr ButtonPlace kOverPages{.z = 3, .priority = priority::kScrollView};
constexpr ButtonPlace kPriceOverPages{.z = 3, .priority = priority::kScrollView, .costs = true};

// Takes every touch while a request is out.
class DVAnimTransform : public Layer {
 public:
  CREATE(DVAnimTransform)
  bool init() override {
    if (!Layer::init()) return false;
    setTouchPriority(-300, true);
    setTouchEnabled(true);
    Pictures::shared().loadAtlas("pvr/transformAnim.plist");
    playForever(addIcon(this, "anim_make1.png", {169, 389}, {.scale = 3, .z = 9}),
                frames("anim_make%d.png", 1, 12, 0.08f));
    return true;
  }
  // Claiming each touch keeps the buttons below out of reach while a draw is running.
  bool touchBegan(Touch* touch) override { return true; }
};

// The second of the next free draw. The first troop's record keeps the last one for all troops.
int nextFreeTime() {
  // With the last draw at second 1000 and a spacing of 600 the next is free at 1600. A record of 0
  // means that none was made, so the result 0 lies in the past and the draw is free at once.
  const int last = ask(ArmyKind{kTypeTroop, 1}.troop(), &SoldierModel::getLastFreeTransform);
  return last == 0 ? 0 : addClamped(last, ask(shownSoldierConfig(), &SoldierConfig::getSpaceTime));
}

}  // namespace

// The listed price depends on the number of locks. A discount below 1 is multiplied in and the
// fraction dropped: 25 at 0.5 is charged as 12. From 1 upwards the listed price stands.
TransformPrice transformPrice(int locks) {
  const int listed = json::intAt(DvConfig::shared()->getConfig(), "changeSoilderAttr", "lock",
                                 std::to_string(locks), "price");
  const float discount = VipInfo::getVipDiscountValue(kVipSoldierDiscount);
  return {listed, discount < 1 ? truncated(static_cast<float>(listed) * discount) : listed};
}

DVTransformSoldier* DVTransformSoldier::shared() { return OpenWindow<DVTransformSoldier>::shared(); }

bool DVTransformSoldier::init() {
  // Registers the view so that the pages can reach it through shared(), as the lock buttons do.
  OpenWindow<DVTransformSoldier>::set(this);
  initPager(WithMissiles::No, 920, DVScrollLayer::kTransformedTroopsTag, kRestSeconds);
  addButton(this, {"UI/alliance/alliance_infor.png"}, "", {887, 528},
            call(this, &DVTransformSoldier::showInfo), kOverPages)
      ->setScale(0.85f);
  const std::string vip = getVipPicNameByLevel(ownVipLevel());
  // Without a picture for the player's VIP level there is no button.
  if (!vip.empty())
    addButton(this, {vip.c_str()}, "", {884, 137}, call(this, &DVTransformSoldier::jumpVipPrivilege),
              kOverPages);
  addBottomBox();
  addPriceGroup();
  return true;
}

void DVTransformSoldier::addBottomBox() {
  addFrame(this, Style::Field, {900, 140}, {480, 30}, {.anchor = {0.5f, 0}, .z = 0});
  wishes_ = addLabel(this, "", {185, 110}, {.color = kPaleBlue, .fit = 260});
  wishBar_ = PXProgressTimer::shared(240);
  wishBar_->setPosition(185, 70);
  add(wishBar_, 2);
  addLabel(this, tr("nextFreeTransform"), {500, 110}, {.color = kPaleBlue, .fit = 330});
  addIcon(this, "UI/TransparentBox.png", {500, 70});
  time_ = addLabel(this, "", {500, 70}, {.size = 28, .fit = 195, .z = 2});
  freeLabel_ = addLabel(this, tr("free"), {770, 135}, {.size = 28, .fit = 130});
  button_ = addButton(this, kYellowButton.withTextSize(30), tr("transform"), {793, 72},
                      call(this, &DVTransformSoldier::doTransform), kPriceOverPages);
  button_->setScale(0.8f);
}

void DVTransformSoldier::addPriceGroup() {
  priceGroup_ = addGroup(this, 2);
  addIcon(priceGroup_, "icon_gold.png", {745, 135});
  // Without a discount one large price is enough and listedPrice_ stays null, which
  // refreshSpaceTimeInfo() allows for. With one, the charged price stands above the listed one,
  // which the sale icon marks.
  if (VipInfo::getVipDiscountValue(kVipSoldierDiscount) >= 1) {
    chargedPrice_ = addLabel(priceGroup_, "", {805, 134}, {.size = 32, .fit = 66});
    return;
  }
  chargedPrice_ = addLabel(priceGroup_, "", {803, 147}, {.size = 26, .color = kPaleYellow, .fit = 66});
  listedPrice_ = addLabel(priceGroup_, "", {803, 120}, {.size = 22, .fit = 66});
  addIcon(priceGroup_, "saleIcon.png", {803, 120}, {.scale = 0.5f, .z = 2});
}

void DVTransformSoldier::onExit() {
  // The dialog hangs on the HUD and not below this node, so it would outlive the view if it were
  // not closed here.
  closeDialog();
  KindPager::onExit();
}

void DVTransformSoldier::showInfo(Node* sender) {
  openOnHudOnce(HelpInfoUIController::create("helpinfo_transform", "transform", kHelpRows), hud::kHelp);
}

void DVTransformSoldier::jumpVipPrivilege(Node* sender) {
  if (onHud(hud::kVip)) return;
  // The training window goes first, so that the VIP window does not open on top of it. This view
  // may go with it, so the next line uses no member.
  if (TrainingUICtrl* window = TrainingUICtrl::shared()) window->closeMenu(sender);
  openOnHud(VipUICtrl::create(), hud::kVip);
}

// --- Pages, wishes and price

Node* DVTransformSoldier::makePage(ArmyKind kind) { return DVTransformInfo::create(kind.id); }
void DVTransformSoldier::refreshPage(ArmyKind kind) {
  if (auto* page = static_cast<DVTransformInfo*>(pageOf(kind))) page->refreshChangeInfo();
}
DVTransformInfo* DVTransformSoldier::page() const {
  return static_cast<DVTransformInfo*>(pageOf(currentKind()));
}
void DVTransformSoldier::setItemEnable(bool enabled) { button_->setEnabled(enabled); }

// Wishes belong to the troop and the price to the locks of its page, so both change with the page.
void DVTransformSoldier::pageShown(bool turned) {
  refreshBottomInfo();
  refreshSpaceTimeInfo();
}

// The draw button works only while the pager is not resting.
void DVTransformSoldier::setResting(bool resting) {
  KindPager::setResting(resting);
  setItemEnable(!resting);
}

void DVTransformSoldier::refreshBottomInfo() {
  const int wishes = ask(currentKind().troop(), &SoldierModel::getWishes);
  wishes_->setText(tr("wishesValue") + " +" + amountText(wishes));
  wishBar_->setPercentage1(percent(wishes, ask(shownSoldierConfig(), &SoldierConfig::getMaxWishes), 100));
}

// The order matters: free_ comes first, then a free draw clears the locks, and only then is the
// price taken from the locks that remain. Call this after anything that changes locks, page or the
// last free draw.
void DVTransformSoldier::refreshSpaceTimeInfo() {
  free_ = nextFreeTime() <= serverTime();
  freeLabel_->setVisible(free_);
  priceGroup_->setVisible(!free_);
  // While a price is shown, the end of the countdown calls this method again and turns the draw
  // free. A free draw has nothing to wait for and passes no callback.
  Countdown::start(time_, nextFreeTime(), durationText,
                   free_ ? Callback<>() : call(this, &DVTransformSoldier::refreshSpaceTimeInfo));
  // Locks cannot be used in a free draw, so those set while it still cost gold are taken off.
  if (free_ && page()) page()->setUnlockAll();
  const TransformPrice price =
      free_ ? TransformPrice{} : transformPrice(ask(page(), &DVTransformInfo::getLockNum));
  price_ = price.charged;
  chargedPrice_->setText(amountText(price.charged));
  if (listedPrice_) listedPrice_->setText(amountText(price.listed));
}

// --- Transforming

void DVTransformSoldier::doTransform(Node* sender) {
  // Nothing starts while a finger is on the pages, a draw is running or a new grade is still
  // flying to its place.
  if (getScrollLayer()->getIsTouched() || animation_ || !page() || page()->getIsAniming()) return;
  if (page()->isAllSupperStar()) return toast("soldierAllSupperGrade");
  // Only a check; the gold is taken in doTransform2(). A player who is short is sent to the shop
  // before being asked to confirm anything.
  if (ask(shownAccount(), &NetAccount::getGold) < price_)
    return openDialog(SmallDialog::creatUICtrlJumpShop());
  // Asks first if the waiting change holds a top aptitude that is not locked, because the new draw
  // would replace it.
  if (!page()->isHasUnlockSupperStar()) return doTransform2(sender);
  openDialog(SmallDialog::creatConfirmCallBack(tr("hasUnlockSupperStar"),
                                               call(this, &DVTransformSoldier::doTransform2), 0));
}

void DVTransformSoldier::openDialog(Node* dialog) {
  // Kept so that closeDialog() can take it away, both when the player confirms and when the view
  // leaves.
  dialog_ = dialog;
  openOnHud(dialog, hud::kDialog.at(12));
}

void DVTransformSoldier::closeDialog() {
  if (dialog_) std::exchange(dialog_, nullptr)->removeFromParent();
}

void DVTransformSoldier::doTransform2(Node* sender) {
  closeDialog();
  // The free draw may have come due while the dialog was open. The display is then renewed and no
  // gold is taken; the player has to press again.
  if (!free_ && nextFreeTime() <= serverTime()) return refreshSpaceTimeInfo();  // it shows a price still
  // Tested again because the confirmation may arrive after a draw has begun. A free draw skips the
  // payment, and a failed payment ends here, before any state is set.
  if (animation_ || (!free_ && !DvGM::shared()->payGoldOnUICtrl(price_))) return;
  // Remembers which page asked, so the reply goes to that troop and not to whichever page is
  // current later.
  asking_ = page();
  waiting_ = true;
  // A reply left from the last draw must go, or animTimeOut() would take it for the new one.
  reply_.reset();
  scheduleOnce(call(this, &DVTransformSoldier::animTimeOut), kLeastWait);
  animation_ = DVAnimTransform::create();
  add(animation_, 999999);
  NetAPI::shareInstance()->transformSoldierWithInfo(currentKind().name(), free_ ? "free" : "usegold",
                                                    page()->getLockInfo());
}

// A reply that nobody waits for is dropped. One that comes after 0.3 seconds is kept until
// animTimeOut() at 1 second; one that comes after 2.5 seconds is applied at once.
void DVTransformSoldier::setChangeInfo(const Json::Value& reply) {
  if (!asking_) return;
  reply_ = reply;
  if (!waiting_) applyReply();
}

void DVTransformSoldier::animTimeOut() {
  waiting_ = false;
  // Without a reply nothing happens yet; with waiting_ off, setChangeInfo() will apply it on
  // arrival.
  if (reply_ && asking_) applyReply();
}

void DVTransformSoldier::applyReply() {
  // asking_ is cleared in the same step, so a second reply to this draw is ignored.
  const bool rose = std::exchange(asking_, nullptr)->setChangeValye(*reply_);
  // The reply may carry a new time of the last free draw and a new number of wishes, so both
  // displays follow it.
  refreshSpaceTimeInfo();
  refreshBottomInfo();
  // A failed reply counts as not risen, so the overlay goes at once and the player can try again.
  rose ? scheduleOnce(call(this, &DVTransformSoldier::removeAnimLayer), kCelebration) : removeAnimLayer();
}

void DVTransformSoldier::removeAnimLayer() {
  // Clearing animation_ is what allows the next draw.
  if (animation_) std::exchange(animation_, nullptr)->removeFromParent();
}
