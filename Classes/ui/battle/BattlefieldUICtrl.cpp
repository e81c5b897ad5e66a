/*
 * Builds the attack menu and runs its lower half: the search for an opponent, the rankings, the
 * buffs and the supply of orders. init lays out the fixed pictures and labels, adds the search,
 * the orders and the campaign in turn, and registers the menu only when all of them stand. From
 * then on tick refreshes the order labels once a second, while the buttons check their conditions
 * and hand over to the server or to another window. The campaign's methods belong to the same
 * class and share its selected stage and widgets.
 */
#include "Classes/ui/battle/BattlefieldUICtrl.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Orders.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/RecentPictures.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/shop/DVBuffUICrol.h"
#include "Classes/ui/social/RankingUIController.h"

namespace {

constexpr int kPriority = -198, kCloseTag = 100, kSearchTag = 10010;
// The number after the slash is fixed: 7 orders read "7/10" whatever getMaxOrder returns. A VIP's
// extra orders appear as a separate "+n" label.
constexpr int kOrdersShownAsFull = 10;
constexpr ButtonLook kWideButton{.normal = "battlefieldbutton.png", .textSize = 28};

constexpr IconRow kIcons[] = {
    {"UI/battlefield/battlefield_bg_down.jpg", {478, 130}, {.scale = 1.018f, .z = 3}},
    {"UI/mainui/title_bg.png", {28, 268}, {.anchor = kBottomLeft, .z = 3}},
    {"UI/mainui/title_bg.png", {28, 20}, {.anchor = kBottomLeft, .z = 3}},
    {"commadstar_gray.png", {30, 300}, {.scale = 1.2f, .anchor = kBottomLeft, .z = 3}},
    {"icon_score.png", {30, 54}, {.scale = 0.8f, .anchor = kBottomLeft, .z = 3}},
    {"icon_ra.png", {733, 141}, {.z = 3}},
    {"battlefieldProgressbar.png", {130, 200}, {.z = 3}},
    {"icon_round.png", {40, 200}, {.scale = 0.65f, .z = 3}},
    {"icon_oder.png", {40, 201}, {.scale = 0.8f, .z = 3}}};
constexpr LabelRow kLabels[] = {
    {"battle.singlePlayer", {36, 284}, {.color = kPaleBlue, .anchor = kLeftMiddle, .fit = 200, .z = 4}},
    {"battle.mutalPlayer", {36, 36}, {.color = kPaleBlue, .anchor = kLeftMiddle, .fit = 180, .z = 4}},
    {"battlefield_getStarNum", {77, 340}, {.size = 14, .anchor = kTopLeft, .fit = 120, .z = 4}},
    {"score", {75, 92}, {.size = 14, .anchor = kTopLeft, .fit = 130, .z = 4}},
    {"battle.cost", {660, 148}, {.size = 18, .color = kPaleBlue, .fit = 100, .z = 4}},
    {"combatrank", {850, 230}, {.size = 14, .color = kPaleBlue, .anchor = {1, 1}, .fit = 200, .z = 4}}};
// Endings of file names, completed by the destructor: "bg_1.png" becomes
// "UI/battlefield/battlefield_bg_1.png". A large picture added to the menu belongs here too if it
// is to be let go with it.
constexpr const char* kLargePictures[] = {"bg_1.png", "bg_2.png", "bg_3.png", "up_kuang.png", "bg_down.jpg"};

std::string ordersText() {
  return formatText("%d/%d", ask(ownAccount(), &NetAccount::getOrder), kOrdersShownAsFull);
}

}  // namespace

BattlefieldUICtrl* BattlefieldUICtrl::shared() { return OpenWindow<BattlefieldUICtrl>::shared(); }

// Does nothing when no menu is registered, so callers need not ask first.
void BattlefieldUICtrl::close() {
  if (BattlefieldUICtrl* menu = shared()) menu->closeMenu(nullptr);
}

BattlefieldUICtrl::~BattlefieldUICtrl() {
  for (const char* name : kLargePictures) letGoLater(std::string("UI/battlefield/battlefield_") + name);
}

bool BattlefieldUICtrl::init() {
  // The account is checked once here; addSearch and addOrders use it without a further test.
  if (!Layer::init() || !ownAccount()) return false;
  setContentSize(kDesignArea);
  setPosition(designOrigin());
  setTouchPriority(kPriority, true);
  setTouchEnabled(true);
  // Opening the menu clears the flag that atkwildBut sets when a campaign attack begins.
  DvGM::shared()->setisTouchAttack(false);

  addIcons(this, kIcons);
  // These pictures are narrow and stretched here: wide ones would hold up the frame that loads them.
  addSlice(this, "UI/battlefield/battlefield_up_kuang_bg.png", {}, {940, 400}, {480, 430});
  addSlice(this, "UI/battlefield/battlefield_up_kuang.png", {34, 0, 4, 420}, {960, 420}, {480, 430},
           {.z = 3});
  addLabels(this, kLabels);
  addButton(addMenu(this, priority::kScrollView, 5), kCloseButton, "", {914, 590},
            call(this, &ModalWindow::closeMenu), {.tag = kCloseTag});
  addSearch();
  addOrders();
  addCampaign();
  // Registered as the last step, so shared() does not hand out a menu whose init has failed.
  OpenWindow<BattlefieldUICtrl>::set(this);
  return true;
}

// --- Other players

void BattlefieldUICtrl::addSearch() {
  // The switch changes the layout as well as the number of buttons. With buffs the loot button
  // moves left from 680 to 630, and the magnifier shrinks and moves up, because the buff button
  // takes its place at the lower left.
  const bool buffs = isSwitchedOn("buff");
  Menu* menu = addMenu(this, 0, 3);
  addButton(menu, kWideButton, tr("loot"), {buffs ? 630.0f : 680, 90}, call(this, &BattlefieldUICtrl::atkBut),
            {.tag = kSearchTag, .costs = true});
  if (buffs)
    addButton(menu, kWideButton, tr("buffer"), {330, 90}, call(this, &BattlefieldUICtrl::doBuffItem));
  addIcon(this, "Magnifier.png", buffs ? Point{480, 180} : Point{468, 110},
          {.scale = buffs ? 0.5f : 0.9f, .z = 3});
  addLabel(this, ownAccount()->getBattleCost(), {660, 128}, {.size = 16, .fit = 100, .z = 4});
  addLabel(this, ownAccount()->getWarpoint(), {75, 53},
           {.size = 18, .anchor = kBottomLeft, .fit = 130, .z = 4});
  addButton(addMenu(this, 0, 3, kRankingButton), {"icon_battle.png", "icon_battle_down.png"}, "", {890, 200},
            call(this, &BattlefieldUICtrl::doRankingMenu), {.tag = kRankingButton});
}

// The general conditions come first, then the player's own shield. A shielded player gets the
// warning window instead of a search, and nothing is sent to the server from here.
void BattlefieldUICtrl::atkBut(Node* sender) {
  if (!mayAttack({Need::NoAttackPending, Need::Order, Need::BattleCost})) return;
  if (isShielded()) return openOnHud(SmallDialog::createUICtrlAttackWarning(), hud::kDialog);
  NetAPI::shareInstance()->addaDefense(this);
}

void BattlefieldUICtrl::doBuffItem() {
  DVBuffUICrol* buffs = DVBuffUICrol::create();
  // The buff window is told which menu it was opened from before it goes onto the HUD.
  if (buffs) buffs->setAttackMenu(this);
  openOnHud(buffs, hud::kBuffs);
}

// `sender` must be the ranking button itself, as it is cast without a check.
void BattlefieldUICtrl::doRankingMenu(Node* sender) {
  if (refusedBelowHeadquarters(kRankingsLevel)) return;
  // Disabled so that a second tap cannot open the rankings twice. A refusal returns earlier and
  // leaves the button usable.
  static_cast<Button*>(sender)->setEnabled(false);
  openOnHud(RankingUIController::create(), hud::kOverPanel);
}

// --- Orders

void BattlefieldUICtrl::addOrders() {
  orderCountLabel_ = addLabel(this, ordersText(), {140, 199}, {.size = 16, .fit = 56, .z = 4});
  // For a VIP the count moves left from 140 to 98, which makes room for the bonus that starts at
  // 128.
  if (const int vip = ownAccount()->getVipLevel(); vip > 0) {
    orderCountLabel_->setPosition(98, 199);
    addLabel(this, formatText("+%d (vip%d)", VipInfo::getVipAddNumberValue("dmaxOrderAdd"), vip), {128, 199},
             {.size = 16, .color = kPaleYellow, .anchor = kLeftMiddle, .fit = 90, .z = 4});
  }
  // Both labels start empty because tick writes their text and places the countdown beside the
  // title.
  orderTitle_ = addLabel(this, "", {57, 232}, {.size = 17, .anchor = kLeftMiddle, .z = 4});
  orderCountdown_ = addLabel(this, "", {}, {.size = 17, .color = kPaleYellow, .anchor = kLeftMiddle, .z = 4});
  // Called once by hand, or the labels would stay blank for the first second. All three must exist
  // by now, as tick uses them without a test.
  tick();
  schedule(call(this, &BattlefieldUICtrl::tick), 1);
}

void BattlefieldUICtrl::tick() {
  NetAccount* account = ownAccount();
  if (!account) return;
  const int interval = DvConfig::shared()->getOrderRecoverSpeed();
  // A countdown makes sense only below the maximum and with a positive recovery interval;
  // otherwise the title is the plain word for orders and the countdown is hidden.
  const bool waits = ordersNow() < account->getMaxOrder() && interval > 0;
  orderCountLabel_->setText(ordersText());
  orderTitle_->setText(tr(waits ? "battle.nextCommand" : "order"));
  orderCountdown_->setVisible(waits);
  // The time left is last use + interval - now. With the last use at 1000, an interval of 600 and
  // the clock at 1400, that is -400 + 600 = 200 seconds. The difference is taken in 64 bits so
  // that it cannot overflow.
  orderCountdown_->setText(
      durationText(addClamped(int64_t{account->getLastUseorder()} - serverTime(), interval)));
  // The title's width depends on the text just set, so the countdown is placed anew after each
  // change.
  orderCountdown_->setPosition(orderTitle_->bounds().right() + 6, 232);
}
