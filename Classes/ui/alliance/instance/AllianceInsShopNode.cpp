/*
 * Shows the offers of the instance's shop in a grid and opens the purchase window for the one
 * touched. The whole reply is kept in data_, from which cells, locks and points are read. After a
 * purchase the purchase window calls reloadTable, which changes data_ and redraws the touched cell
 * without waiting for another reply. The free functions on offers serve both the shop and that
 * window.
 */
#include "Classes/ui/alliance/instance/AllianceInsShopNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/items/RewardRoom.h"
#include "Classes/ui/alliance/instance/AllianceInsShopPopNode.h"
#include "Classes/ui/alliance/instance/AllianceInstanceUICtrl.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/RewardIcon.h"
#include "Classes/ui/common/RewardText.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

constexpr const char* kPointsIcon = AllianceInstanceUICtrl::kPointsIcon;
constexpr Color kLocked{80, 80, 80};

}  // namespace

std::string offerName(const Json::Value& offer) { return rewardName(json::textAt(offer, "name")); }

// A count below 1 is taken as 1, which keeps the division valid. Room for 2500 with 1000 to a
// purchase gives 2, as a part of a purchase does not count.
int purchasesWithRoom(const Json::Value& offer) {
  return roomForReward(json::textAt(offer, "name")) / std::max(json::intAt(offer, "num"), 1);
}

Sprite* addOfferIcon(Node* parent, const Json::Value& offer, Point middle) {
  constexpr float kSide = 80;
  const std::string key = json::textAt(offer, "name");
  Sprite* frame = addIcon(parent, "item_bg_color.png", middle);
  // The picture is placed and scaled in the frame's own measure, before the frame's scale, so it
  // uses this side and not the 80 points. The lower bound keeps the division below from a width of
  // 0.
  const float side = std::max(frame->width(), 1.0f);
  frame->setScale(kSide / side);
  frame->setPassesLook(true);
  if (Sprite* icon = getSpriteFromKey(key)) {
    icon->setScale(side / std::max(icon->width(), icon->height()));
    icon->setPosition(side / 2, side / 2);
    frame->add(icon);
  }
  // Only these two kinds carry a level; they are told by a part of the reward's key.
  if (key.find("diamond") != std::string::npos || key.find("equipment") != std::string::npos)
    addLabel(frame, formatText("Lv%d", json::intAt(offer, "n", "level")), {10, 67},
             {.size = 18, .anchor = {0, 0.2f}, .fit = 70});
  addLabel(frame, amountText("x%d", json::intAt(offer, "num")), {88, 5},
           {.size = 20, .anchor = {1.15f, 0}, .fit = 70});
  return frame;
}

// The reply numbers its offers from "1", while the grid counts from 0: index 4 is offer "5". The
// numbers have to run without gaps, since the grid's count is simply the size of "r".
const Json::Value& AllianceInsShopNode::offerAt(int index) const {
  return json::at(data_, "r", std::to_string(index + 1));
}
int AllianceInsShopNode::points() const { return json::intAt(data_, "m", "jf"); }

// An offer belongs to an area of the map, and is locked until that is open; from the second round on nothing
// is.
bool AllianceInsShopNode::isLocked(const Json::Value& offer) const {
  const int state = json::intAt(data_, "c", json::textAt(offer, "c"), "u");
  return json::intAt(data_, "z") <= 1 && (state == kAreaClosed || state == kAreaOutOfPlay);
}

// Builds the page anew for every reply, so it can be called repeatedly. The data is replaced
// first, because points() and the cells read from it.
void AllianceInsShopNode::reloadData(const Json::Value& reply) {
  data_ = json::get(reply, "d");
  removeAll();
  addIcon(this, "UI/mainui/resources_bg.png", {480, 488.5f}, {.z = 0});
  addLabel(this, tr("AllianceIns_leftNum"), {490, 488.5f},
           {.color = kPaleBlue, .anchor = kRightMiddle, .fit = 290});
  addIcon(this, kPointsIcon, {515, 488.5f});
  pointsLabel_ = addLabel(this, points(), {540, 488.5f}, {.anchor = kLeftMiddle});

  grid_ =
      addList<GridView>(this, {35, 30, 900, 440}, {220, 220}, 0, call(this, &AllianceInsShopNode::fillCell));
  grid_->setDirection(ScrollView::Direction::Horizontal);
  grid_->setFromTop(true);
  grid_->setOnTouch(call(this, &AllianceInsShopNode::offerTouched));
  grid_->setCount(json::size(json::get(data_, "r")));
}

void AllianceInsShopNode::fillCell(TableCell* cell, int index) {
  const Json::Value& offer = offerAt(index);
  NineSlice* card = addFrame(cell, Style::Notice, {200, 200}, {}, {.anchor = kBottomLeft});
  Sprite* icon = addOfferIcon(card, offer, {100, 152});
  addLabel(card, offerName(offer), {100, 90},
           {.size = 14, .color = kPaleBlue, .anchor = {0.5f, 0.2f}, .fit = 180});
  addIcon(card, kPointsIcon, {60, 55}, {.scale = 0.8f, .anchor = {0.2f, 0}});
  addLabel(card, json::intAt(offer, "jf"), {110, 63},
           {.color = kPaleYellow, .anchor = {0.5f, 0.3f}, .fit = 54});
  addLabel(card, tr("AllianceIns_leftConvert", json::intAt(offer, "buy"), json::intAt(offer, "limit")),
           {95, 35}, {.size = 18, .anchor = {0.5f, 0.15f}, .fit = 170});
  // What follows only darkens a locked offer and names the area that it needs; an open one is
  // complete here.
  if (!isLocked(offer)) return;
  card->setColor(kLocked);
  icon->setColor(kLocked);
  addLabel(card, tr("AllianceIns_needLevlel", json::intAt(offer, "c")), {90, 5},
           {.size = 18, .color = kSoftRed, .anchor = {0.47f, -0.2f}, .fit = 170});
  addIcon(card, "UI/transform/lock_off.png", {10, 130}, {.anchor = kBottomLeft, .z = 2});
}

void AllianceInsShopNode::offerTouched(TableCell* cell, int index) {
  // Remembered for reloadTable, which has only this index to tell which offer was bought.
  selected_ = index;
  const Json::Value& offer = offerAt(index);
  const int area = json::intAt(offer, "c");
  // The lock is tested first, so a locked offer names its area even if the points are short as
  // well. Then come the purchase limit, the points and the room for at least one purchase.
  if (isLocked(offer)) return toast("AllianceIns_needLevlel", area);
  if (refused({{json::intAt(offer, "buy") >= json::intAt(offer, "limit"), "AllianceIns_buyNotime"},
               {points() < json::intAt(offer, "jf"), "AllianceIns_noScore"},
               {purchasesWithRoom(offer) < 1, "rescardUseLimit"}}))
    return;
  openOnHud(AllianceInsShopPopNode::createWithJson(offer, points(), area, json::intAt(offer, "rid")),
            hud::kOverPanel);
}

void AllianceInsShopNode::reloadTable(int count, int price) {
  // The purchase window may report back before a reply has built the grid, or when it is gone.
  if (!grid_) return;
  // Here price is the sum for all pieces, not for one: 3 pieces at 50 arrive as 150 and turn 400
  // points into 250. Both values are worked out before data_ is written.
  const int bought = addClamped(json::intAt(offerAt(selected_), "buy"), count),
            left = addClamped(points(), -price);
  json::into(data_, "r", std::to_string(selected_ + 1), "buy") = bought;
  json::into(data_, "m", "jf") = left;
  // The cell is filled again from data_, so the new numbers have to be stored by now.
  grid_->updateRow(selected_);
  pointsLabel_->setText(amountText(left));
}
