/*
 * Lets the player give troops from a grid of buttons, one unit to a request, and follows the gifts
 * in two counts. A tap or hold reaches donateSoldier, which raises CurDonateNum_ and sends the
 * gift; donateSoldierInfo takes the reply, and only there do confirmed_ and the receiver's free
 * housing change. Each button works out from the player's army and the panel's MaxPop_ whether it
 * can give, so the buttons are refreshed after a reply and when the teaching notice comes.
 */
#include "Classes/ui/alliance/AllianceDonateSoldierNode.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/common/UnitKeys.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/system/Notifications.h"

namespace {

constexpr int kPlainKinds = 10, kButtonTag = 2000, kDimmed = 100;

struct Layout {
  Size size;
  int kinds, columns;
};
// Two rows of five, against three rows of seven, seven and two. The heights fit the row step in
// init: the lowest row is centred at 60 in both, as 265 - 95 - 110 and 375 - 95 - 220.
constexpr Layout kPlain{.size = {490, 265}, .kinds = kPlainKinds, .columns = 5};
constexpr Layout kWithDarkTroops{.size = {670, 375}, .kinds = 16, .columns = 7};

// Null when there is no army yet or it has no such kind, so callers must allow for that.
SoldierModel* ownTroop(const std::string& kind) {
  const SoldierConfig* army = currentSoldierConfig(true);
  return army ? army->getSoldierModelWithName(kind) : nullptr;
}

}  // namespace

AllianceDonateSoldierButton* AllianceDonateSoldierButton::create(int index,
                                                                 AllianceDonateSoldierNode* panel) {
  auto* button = ReleasePool::add(new AllianceDonateSoldierButton);
  button->init(makePicture("UI/commadsoldier_full.png"), nullptr, nullptr,
               call(panel, &AllianceDonateSoldierNode::donateSoldier));
  button->panel_ = panel;
  // Indexes 1 to 10 become c1 to c10, while 11 to 16 become c101 to c106.
  button->kind_ = "c" + std::to_string(index > kPlainKinds ? index + 90 : index);
  button->icon_ = addIcon(button, unitIconPath(button->kind_), {button->width() / 2, 50}, {.scale = 0.75f});
  button->star_ = addLevelStar(button, 1, {74, 13});
  button->count_ = addLabel(button, "", {8, 93}, {.size = 20, .anchor = {0, 0.5f}, .fit = 70, .z = 2});
  button->amount_ = addLabel(button, "", {6, 4}, {.size = 14, .anchor = {0, 0}, .fit = 52, .z = 3});
  // Comes last because it writes to the pictures and labels made above and reads panel_.
  button->refreshButton();
  return button;
}

void AllianceDonateSoldierButton::refreshButton() {
  const SoldierModel* troop = ownTroop(kind_);
  const int count = ask(troop, &SoldierModel::getC);
  // The count is tested first: a missing troop is expected to count as 0, which keeps the calls on
  // troop from a null pointer. A unit that takes 5 housing needs a MaxPop of at least 5.
  IsCanDonate_ = count > 0 && troop->getIsUnlock() && panel_ && panel_->getMaxPop() >= troop->getHouse();
  const int opacity = IsCanDonate_ ? 255 : kDimmed;
  setOpacity(opacity);
  icon_->setOpacity(opacity);
  star_->setOpacity(opacity);
  star_->setLevel(ask(troop, &SoldierModel::getLevel));
  count_->setText(amountText(count));
  amount_->setText(tr("donateAmount", count));
}

AllianceDonateSoldierNode* AllianceDonateSoldierNode::share() {
  return OpenWindow<AllianceDonateSoldierNode>::shared();
}

bool AllianceDonateSoldierNode::init(int freeHousing, int donationsMade) {
  if (!Layer::init()) return false;
  OpenWindow<AllianceDonateSoldierNode>::set(this);
  Notifications::shared().listen(notice::kTeachingChanged,
                                 call(this, &AllianceDonateSoldierNode::refreshSoldier));
  // Set before the buttons are made, since each reads MaxPop when it is created.
  MaxPop_ = freeHousing;
  // Gifts made before the panel opened count toward the limit, and at this point none is waiting
  // for a reply.
  CurDonateNum_ = confirmed_ = donationsMade;
  const auto& [size, kinds, columns] = getBuildingMaxLevel("barracks", "b2") > 0 ? kWithDarkTroops : kPlain;
  setAnchor(0, 0.5f);
  setContentSize(size);
  setTouchPriority(priority::kScrollView, true);
  setTouchEnabled(true);

  addPlate(this, "UI/ChatViewRes/ArmyPanel.png", {0, 0, size.width, size.height});
  arrow_ = addIcon(this, "UI/ChatViewRes/ArmyArrow.png", {4, size.height / 2}, {.anchor = {1, 0.5f}});
  arrow_->setVisible(!DvGM::shared()->getIsAllianceBattle());  // it points at a message of the chat
  const float head = size.height - 22;
  addLabel(this, tr("donateLabel"), {18, head}, {.color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 320});
  count_ = addLabel(this, "", {size.width - 80, head}, {.color = kSoftRed, .anchor = {1, 0.5f}, .fit = 60});
  showCount();

  Menu* menu = addMenu(this);
  for (int i = 0; i < kinds; ++i) {
    auto* button = AllianceDonateSoldierButton::create(i + 1, this);
    const int column = i % columns, row = i / columns;
    // Button 8 of the large layout has i = 7, so it starts the second row at x 61 and y 170, with
    // tag 2008.
    addButton(menu, button, {61 + 92.f * column, size.height - 95 - 110.f * row},
              {.tag = kButtonTag + i + 1, .costs = true});
    buttons_.emplace_back(button);
  }
  addButton(menu, kCloseButton, "", {size.width - 30, size.height - 14},
            call(this, &AllianceDonateSoldierNode::close))
      ->setScale(0.8f);
  return true;
}

void AllianceDonateSoldierNode::onEnter() {
  Layer::onEnter();
  constexpr float kMargin = 16;
  const Rect asked = bounds();
  const float highest = Director::shared().windowSize().height - kMargin - asked.height;
  // In a window 640 high, a panel of 375 may start at 249 at most; one placed at 300 gets a shift
  // of -51. The lower margin is applied last, so it wins when the panel is too tall for both.
  const float shift = std::max(kMargin, std::min(asked.y, highest)) - asked.y;
  setPosition(position() + Point{0, shift});
  // Moves the arrow against the shift so that it stays level with the place the opener chose. The
  // limits keep it 30 away from the panel's corners.
  arrow_->setPosition(arrow_->position().x, std::clamp(height() / 2 - shift, 30.f, height() - 30));
}

bool AllianceDonateSoldierNode::touchBegan(Touch* touch) {
  noteScreenAction();
  // A touch outside closes the panel, and the touch is claimed either way.
  if (!contains(touch->location)) removeFromParent();
  return true;
}

void AllianceDonateSoldierNode::showCount() {
  count_->setText(formatText("%d/%d", confirmed_, kMostDonations));
}

void AllianceDonateSoldierNode::refreshSoldier() {
  for (const auto& button : buttons_) button->refreshButton();
}

void AllianceDonateSoldierNode::donateSoldier(Node* sender) {
  auto* button = dynamic_cast<AllianceDonateSoldierButton*>(sender);
  const SoldierModel* troop = button ? ownTroop(button->kind()) : nullptr;
  // Compares what was sent, not what was confirmed: with 3 confirmed and 2 on their way, a further
  // tap is dropped without a message.
  if (!button || (troop && button->getIsCanDonate() && CurDonateNum_ >= kMostDonations)) return;
  // Covers a missing troop, so troop can be used below. The last entry, without a text, catches
  // what the first two don't, such as a kind still locked.
  if (refused({{!troop || troop->getC() <= 0, "donateSoldierLack"},
               {troop && MaxPop_ < troop->getHouse(), "donateHouseLack"},
               {!button->getIsCanDonate(), ""}}))
    return button->endHold();

  ++CurDonateNum_;
  Json::Value gift;
  // One unit of c3 at level 5 becomes {"c3": {"5": 1}}.
  gift[button->kind()][std::to_string(troop->getLevel())] = 1;
  if (DvGM::shared()->getIsAllianceBattle())
    NetAPI::shareInstance()->contributeAllianceSoldier(gift, MId_);
  else
    NetAPI::shareInstance()->sendDonateBastion(gift, MId_);
}

void AllianceDonateSoldierNode::donateSoldierInfo(const Json::Value& reply) {
  const Json::Value& data = json::get(reply, "d");
  // The reply may be to a panel that has closed, in which another member was the receiver.
  const bool mine = !json::has(data, "tid") || json::intAt(data, "tid") == MId_;
  if (const auto kinds = json::members(json::get(data, "bds")); mine && !kinds.empty()) {
    // Counts one unit of the first kind named, matching the single unit that donateSoldier sends.
    // With 20 free and a unit of 5, 15 are left.
    MaxPop_ = addClamped(MaxPop_, -int64_t{ask(ownTroop(kinds.front()), &SoldierModel::getHouse)});
    confirmed_ = addClamped(confirmed_, 1);
    showCount();
  }
  refreshSoldier();
  // Housing can run out before the fifth gift. The delay leaves the new count in view for half a
  // second.
  if (confirmed_ >= kMostDonations || MaxPop_ < 1) run(act::sequence(act::delay(0.5f), act::removeSelf()));
}
