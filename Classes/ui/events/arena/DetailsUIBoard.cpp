/*
 * Builds the arena's small boards: one that tells what a reward box holds, and three that sell
 * challenges, the end of the cool-down, or both. The selling boards start from framed(), and their
 * confirm buttons go through isCanBuyGood, which checks the gold, takes the price due at once and
 * closes the board before order sends the request. The cool-down's price is taken apart from that,
 * in buyRest, because it falls while a question stands open. Counts and prices come from the JSON
 * handed in when a board is made.
 */
#include "Classes/ui/events/arena/DetailsUIBoard.h"

#include <cmath>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "engine/scene/Director.h"

namespace {

using Board = DetailsUIBoard;

constexpr Size kBoard{600, 420};
constexpr int kPriority = -210, kMore = 101, kFewer = 102;
constexpr float kMiddle = kBoard.width / 2, kCountY = kBoard.height - 110;

}  // namespace

Board* Board::createUIArenaRankingBox(int number, const Json::Value& box) {
  auto* board = make<Board>();
  board->onlyTells_ = true;
  board->setTouchPriority(kPriority, false);
  board->setTouchEnabled(true);
  const std::string n = std::to_string(number);
  const std::string text = tr("RankingRewardBoxInfo1") + tr("RankingRewardBox" + n) + "\n" +
                           tr("RankingRewardBoxInfo2") + tr("RankingRewardBoxDesc" + n) + "\n" +
                           tr("RankingRewardBoxInfo3", json::textAt(box, "lpm")) + "\n" +
                           tr("RankingRewardBoxInfo4");
  const Point middle = Director::shared().center();
  // The text is laid out first because the frame behind it takes its height from it; the higher z
  // keeps the words in front.
  const Label* words = addText(
      board, text, middle, {.size = 20, .color = kPaleBlue, .box = {460, 0}, .align = Align::Left, .z = 3});
  addFrame(board, Style::Field, {500, words->height() + 28}, middle, {.z = 2});
  return board;
}

// A board that only tells goes away on a touch; the selling boards ignore it and wait for their
// close button or a purchase.
void Board::touchEnded(Touch* touch) {
  if (onlyTells_) removeFromParent();
}

Board* Board::framed() {
  auto* board = make<Board>();
  board->setIsPlayAction(false);
  board->setTouchPriority(kPriority, true);
  board->setTouchEnabled(true);
  board->background_ = addFrame(board, Style::Window, kBoard, Director::shared().center(), {.z = 2});
  addButton(board->background_, kCloseButton, "", {kBoard.width - 39, kBoard.height - 40},
            call(board, &Board::closeMenu));
  return board;
}

// --- Challenges

Board* Board::createUIArenaBuyNum(const Json::Value& vipinfo) {
  Board* board = framed();
  // With 5 allowed and 2 bought, 3 can still be chosen. The bought count is widened before the
  // minus, so that even the lowest int can be negated.
  board->most_ = addClamped(json::intAt(vipinfo, "num"), -int64_t{json::intAt(vipinfo, "aready")});
  board->price_ = json::intAt(vipinfo, "needgold");
  Node* frame = board->background_;
  addIcon(frame, "numBg.png", {kMiddle, kCountY});
  board->NumRF_ = addLabel(frame, "", {kMiddle, kCountY});
  board->PriceRF_ = addLabel(frame, "", {kMiddle, kCountY - 54}, {.color = kPaleYellow, .fit = 540});
  // With nothing left to buy, all three buttons are disabled, since count_ starts at 1 and would
  // already be above most_.
  for (Button* button : {addButton(frame, kPlusButton, "", {kMiddle + 130, kCountY},
                                   call(board, &Board::step), {.tag = kMore}),
                         addButton(frame, kMinusButton, "", {kMiddle - 130, kCountY},
                                   call(board, &Board::step), {.tag = kFewer}),
                         addButton(frame, kLitButton, tr("confirm"), {kMiddle, 50},
                                   call(board, &Board::buyFights), {.costs = true})})
    button->setEnabled(board->most_ >= 1);
  board->addLimits(vipinfo);
  board->showCount();
  return board;
}

void Board::addLimits(const Json::Value& vipinfo) {
  constexpr LabelLook kLine{.size = 22, .anchor = {0, 0.5f}, .fit = 540};
  const int allowed = json::intAt(vipinfo, "num"), bought = json::intAt(vipinfo, "aready");
  addLabel(background_, tr("RankingBuyNum1", json::intAt(vipinfo, "vip"), allowed), {30, 208}, kLine);
  addLabel(background_, tr("RankingBuyNum2", price_), {30, 158}, kLine);
  // The numbers start 8 past the caption's right edge, so they follow it whatever length the
  // translated text has.
  const float x = addLabel(background_, tr("RankingBuyNum3"), {30, 108}, kLine)->bounds().right() + 8;
  addLabel(background_, formatText("%d/%d", bought, allowed), {x, 108}, kLine)
      ->setColor(bought == allowed ? kSoftRed : kWhite);
}

void Board::showCount() {
  NumRF_->setText(amountText(count_));
  PriceRF_->setText(tr("RankingBuyNum4", addClamped(int64_t{count_} * price_, 0)));
}

void Board::step(Node* button) {
  // The new count is tried before it is kept: with most_ and count_ both 3, plus gives 4, which is
  // refused and leaves count_ at 3.
  const int wanted = count_ + (button->tag() == kMore ? 1 : -1);
  if (refused({{wanted > most_, "TipsMaxText"}, {wanted < 1, "TipsMinText"}})) return;
  count_ = wanted;
  showCount();
}

void Board::buyFights() {
  const int price = addClamped(int64_t{count_} * price_, 0);
  if (isCanBuyGood(price)) order(kArenaBuyFights, count_, price);
}

// --- The cool-down

int Board::restPrice(const Json::Value& basic) {
  // Time left times gold per second, rounded up: 125 seconds at 0.1 make 12.5, so 13 gold.
  return truncated(std::ceil(json::intAt(basic, "cooltime") * json::toDouble(json::get(basic, "coolgold"))));
}

Board* Board::question(const std::string& text, int price, void (Board::*buy)()) {
  Board* board = framed();
  board->price_ = price;
  addText(board->background_, text, {kMiddle, kBoard.height / 2 + 30}, {.size = 22, .box = {500, 0}});
  addButton(board->background_, kLitButton, tr("confirm"), {kMiddle, 80}, call(board, buy), {.costs = true});
  return board;
}

Board* Board::createUIArenaBuyCD(const Json::Value& basic) {
  return question(tr("RankingBuyNum5", restPrice(basic)), restPrice(basic), &Board::onItemArenaBuyCD);
}

Board* Board::createUIArenaBuyNumAndCD(const Json::Value& basic) {
  const int rest = restPrice(basic), fight = json::intAt(basic, "vipinfo", "needgold"),
            total = addClamped(rest, fight);
  Board* board = question(tr("RankingBuyNum6", rest, fight, total), total, &Board::onItemArenaBuyNumAndCD);
  // With 13 for the rest and 20 for the fight, price_ is 33 and fightPrice_ 20; their difference
  // gives the rest's share again on confirm.
  board->fightPrice_ = fight;
  return board;
}

// The rest goes on while its question stands open: its end has become cheaper, or is there.
void Board::buyRest() {
  const int price = ask(ArenaRankingUICtrol::shared(), &ArenaRankingUICtrol::restPrice);
  // At 0 the cool-down is over, so nothing is taken or ordered. The gold is compared here too,
  // because this can be called without a board and the check in isCanBuyGood.
  if (price > 0 && ask(ownAccount(), &NetAccount::getGold) >= price) {
    ownAccount()->addGold(-price);
    order(kArenaBuyRest, 0, price);
  }
}

void Board::onItemArenaBuyCD() {
  // Given as the later part, the price is only checked against the gold; buyRest then takes what
  // the end costs at that moment.
  if (isCanBuyGood(0, price_)) buyRest();
}

void Board::onItemArenaBuyNumAndCD() {
  // The gold must cover both, but only the fight's share is taken now. The arena window is told of
  // the rest after the fights have been ordered; without that window only the fights are bought.
  if (!isCanBuyGood(fightPrice_, price_ - fightPrice_)) return;
  order(kArenaBuyFights, 1, fightPrice_);
  if (auto* arena = ArenaRankingUICtrol::shared()) arena->endRestWithTheFights();
}

void Board::order(ArenaRequest request, int value, int price) {
  askArena(request, value);
  NetAPI::shareInstance()->noteCost({}, price);
}

// The account is tested first because the last check reads its gold. With price 20 and later 13,
// 33 gold must be there and 20 are taken. A negative price counts as 0, so it cannot add gold.
bool Board::isCanBuyGood(int price, int later) {
  NetAccount* account = ownAccount();
  if (!account || !mayAttack({Need::Troops}) || refusedWhileBuying() ||
      refused({{account->getGold() < addClamped(price, later), "noGold"}}))
    return false;
  account->setGold(account->getGold() - std::max(price, 0));
  closeMenu(nullptr);
  return true;
}
