/*
 * Turns each announcement into coloured pieces of text and slides them leftwards through a clipped
 * strip. callbackToGoOn takes a message out of pendingMessages_ and initwithvalue lays out its
 * pieces in textNode_. Then moveaction, fadeoutself and removeself follow one another, each
 * started by the end of the action before it, and the last leads back to callbackToGoOn. Once no
 * message can be shown, the ticker leaves its parent.
 */
#include "Classes/ui/main/DVScrollBar.h"

#include <algorithm>
#include <cmath>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/ui/common/RewardText.h"
#include "engine/nodes/ClipNode.h"
#include "engine/scene/Action.h"

namespace {

constexpr Rect kStrip{-298, 0, 600, 40};
constexpr Color kFeat{167, 87, 168};

std::string troopName(const std::string& target) {
  constexpr std::string_view kPrefix = "soilders.";
  // The messages spell the prefix "soilders." and the texts "soldiers.name.", so "soilders.c1"
  // looks up "soldiers.name.c1". The min keeps substr from throwing on a target shorter than the
  // prefix.
  const std::string key = "soldiers.name." + target.substr(std::min(kPrefix.size(), target.size()));
  return target.starts_with("soilders.c") && I18N::getInstance()->has(key) ? tr(key) : "";
}

// The first of two texts for 1, the second for 2.
std::string oneOf(int which, const std::string& first, const std::string& second) {
  return which == 1 ? first : which == 2 ? second : "";
}

std::string sn(int n) { return tr("scrollbar_soldiernotice" + std::to_string(n)); }
std::string hn(int n) { return tr("scrollbar_heronotice" + std::to_string(n)); }
std::string bn(int n) { return tr("scrollbar_battlenotice" + std::to_string(n)); }
std::string no(int n) { return tr("scrollbar_notice" + std::to_string(n)); }
NewsPiece red(const std::string& text) { return {text, kSoftRed}; }

}  // namespace

// "f" chooses the sentence, and the meaning of "p", "area" and "target" depends on it. The pieces
// are in reading order; initwithvalue reverses them where needed.
std::vector<NewsPiece> newsPieces(const Json::Value& message) {
  const auto field = [&](const char* name) { return json::textAt(message, name); };
  const int p = json::intAt(message, "p"), area = json::intAt(message, "area");
  const std::string name = field("n"), target = field("target"), number = std::to_string(p);
  const std::string rewards = rewardRow(json::get(message, "r"));
  const NewsPiece hero{"'" + name + "'", kFeat};
  switch (json::intAt(message, "f")) {
    case 1:
      return {
          {tr("scrollbar_notice1", p)}, red(name + "  "), {tr("scrollbar_notice2", rewards), kPaleYellow}};
    case 2: {
      // Area 1 with p 2 gives "hallOfFame_A2", area 2 with p 1 gives "hallOfFame_B1".
      const std::string division =
          oneOf(area, oneOf(p, "hallOfFame_A1", "hallOfFame_A2"), oneOf(p, "hallOfFame_B1", "hallOfFame_B2"));
      return {{no(7)},
              {oneOf(area, no(3), no(4))},
              {oneOf(p, no(5), no(6))},
              red(name),
              {no(9)},
              red(tr(division)),
              {no(10)},
              {tr("scrollbar_notice8", rewards), kPaleYellow}};
    }
    case 3:
      return {{sn(1)}, red(name), {sn(2)}, red(troopName(target)), {sn(3)}, red(field("a")), {sn(4)}};
    case 4:
      return {{sn(1)}, red(name),   {sn(2)}, red(target == "h1" ? hn(1) : target == "h2" ? hn(2) : ""),
              {hn(3)}, red(number), {sn(4)}};
    case 5:
      return {{field("c")}};
    case 6:  // a long run of victories has words of its own
      // Six victories take this wording, five the one below. bn(3) is highlighted here but plain
      // there, where bn(12) stands out instead.
      if (json::intAt(message, "num") > 5)
        return {{bn(1)}, hero, {bn(2)}, {bn(3), kFeat}, {bn(5)}, {field("num"), kFeat}, {bn(6)}};
      return {{bn(1)}, hero, {bn(2)}, {bn(12), kFeat}, {bn(3)}, {field("num"), kFeat}, {bn(4)}};
    case 7:
      return {{bn(1)},         hero,   {bn(2)}, {bn(12), kFeat}, {bn(7)}, {field("tn"), kFeat}, {bn(13)},
              {number, kFeat}, {bn(8)}};
    case 8:
      return {{bn(9)}, red(name), {bn(10)}, red(number), {bn(11)}, red(tr("scrollbar_notice2", rewards))};
    case 9:
      return {{bn(1)},  red(name),
              {bn(2)},  red(bn(25)),
              {bn(14)}, red(std::to_string(json::intAt(message, "s"))),
              {bn(15)}, red(tr("AdvancedBattlefieldCharacter_" + std::to_string(area))),
              {bn(16)}};
    case 10:
      // The share shown is 100% for p 1, 50% for p 2 and 30% for any other p.
      return {{bn(1)},  red(name),
              {bn(17)}, red(tr("AllianceIns_winner" + number)),
              {bn(18)}, red(std::to_string(p == 1 ? 100 : p == 2 ? 50 : 30) + "% !")};
    case 11:
      return {{bn(1)},  red(name),   {bn(22)}, red(tr("AllianceSkill_" + target)),
              {bn(23)}, red(number), {bn(24)}};
    case 12:
      return {{bn(1)}, red(name), {bn(19)}, red(tr(target)), {bn(20)}, red(number), {bn(21)}};
    default:
      // The empty list makes initwithvalue refuse the message, and callbackToGoOn goes on to the
      // next.
      return {};
  }
}

DVScrollBar* DVScrollBar::createWithValue(const Json::Value& bundle) {
  auto* ticker = make<DVScrollBar>();
  ticker->pendingMessages_ = json::get(bundle, "d");
  ticker->speed_ = json::intAt(bundle, "s");
  ticker->setPassesLook(true);
  ticker->strip_ = ClipNode::create();
  ticker->strip_->setPassesLook(true);
  ticker->strip_->setPosition(kStrip.origin());
  ticker->strip_->setContentSize(kStrip.size());
  ticker->add(ticker->strip_);
  addIcon(ticker->strip_, "UI/individual/noticeBg.png", {-kStrip.x, 19});
  ticker->run(act::call(call(ticker, &DVScrollBar::callbackToGoOn)));
  return ticker;
}

bool DVScrollBar::initwithvalue(const Json::Value& message) {
  const std::vector<NewsPiece> pieces = newsPieces(message);
  if (pieces.empty()) return false;
  textNode_ = Node::create();
  textNode_->setPassesLook(true);
  // The text starts at 598 inside the 600 wide strip, just within its right edge.
  textNode_->setPosition(300 - kStrip.x, 20);
  strip_->add(textNode_, 2);
  // Arabic reads from the right.
  const bool reversed = readsFromRight();
  float x = 0;
  for (size_t i = 0; i < pieces.size(); ++i) {
    // Pieces are always placed from left to right, so for right-to-left reading the last one goes
    // first and the first ends up at the right. The sum of the widths, x, is the same either way.
    const NewsPiece& piece = pieces[reversed ? pieces.size() - 1 - i : i];
    x += addText(textNode_, piece.text, {x, 0}, {.size = 19, .color = piece.color, .anchor = {0, 0.5f}})
             ->width();
  }
  moveaction(x);
  return true;
}

void DVScrollBar::moveaction(float textWidth) {
  // The text ends at -textWidth - 4 inside the strip, which puts its right edge 4 points beyond
  // the left border. The duration grows with the text: at a width of 298 and a speed_ of 30, 600 *
  // 30 / 1500 gives 12 seconds. A negative speed_ is cut to 0.
  const float way = textWidth + 302;
  textNode_->run(
      act::sequence(act::moveTo(std::max(std::trunc(way * speed_ / 1500), 0.0f), {-way - kStrip.x, 20}),
                    act::call(call(this, &DVScrollBar::fadeoutself))));
}

void DVScrollBar::fadeoutself() {
  // The whole ticker fades, with its background, so callbackToGoOn has to restore the opacity.
  run(act::sequence(act::fadeOut(1), act::call(call(this, &DVScrollBar::removeself))));
}

void DVScrollBar::removeself() {
  setVisible(false);
  textNode_->removeFromParent();
  // The ticker stays hidden for 5 seconds between two messages.
  run(act::sequence(act::delay(5), act::call(call(this, &DVScrollBar::callbackToGoOn))));
}

void DVScrollBar::callbackToGoOn() {
  setVisible(true);
  setOpacity(255);
  for (const std::string& id : json::members(pendingMessages_)) {
    Json::Value message;
    // The message is taken out before it is tried, so each is shown at most once and one of an
    // unknown kind is dropped without a pause.
    pendingMessages_.removeMember(id, &message);
    if (initwithvalue(message)) return;
  }
  removeFromParent();
}
