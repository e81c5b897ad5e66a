/*
 * Builds the rows of the arena's lists: chart, opponents, fight log, and rewards with the rules.
 * The makers get an empty plate from onPlate and add their parts at fixed places from an entry of
 * the reply. Where a row holds a paragraph, the text is measured first, since the plate needs its
 * height when it is made. Rows keep no data of their own; a reward's button carries the reward's
 * number as its tag to calledMenuItem, which sends the claim.
 */
#include "Classes/ui/events/arena/ArenaRankingCell.h"

#include "Classes/STL/ClaimButton.h"
#include "Classes/STL/TextField.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/core/TimeText.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/events/arena/ArenaRankingUICtrol.h"
#include "Classes/ui/social/RankingCell.h"

namespace {

// Serves for measuring in heightOf as well as for drawing. Text drawn with another width or size
// would no longer fit its measured plate.
constexpr LabelLook kParagraph{
    .size = 20, .color = kPaleBlue, .anchor = {0, 1}, .box = {860, 0}, .align = Align::Left, .z = 2};

// Lays the text out under a node that is never shown, only to read its height.
float heightOf(const std::string& paragraph) {
  return addText(Node::create(), paragraph, {}, kParagraph)->height();
}
void addLine(Node* row, float x) { addIcon(row, kRowDivider, {x, 28}); }

}  // namespace

ArenaRankingCell* ArenaRankingCell::onPlate(Size size, bool own) {
  auto* row = make<ArenaRankingCell>();
  addRowBackground(row, own, size);
  return row;
}

// Shared by chart and opponents. The level's place and the room for the name are parameters
// because the opponents' plate is only 570 wide and also needs space for the challenge button.
void ArenaRankingCell::addPlayer(const std::string& rank, int level, float levelX, const Json::Value& entry,
                                 float nameRoom) {
  addRankBadge(this, rank);
  addPlayerLevel(this, "", level, {levelX, 28})->setScale(0.8f);
  addVipBadge(addForeignText(this, json::textAt(entry, "name"), {189, 28},
                             {.size = 18, .anchor = kLeftMiddle, .fit = nameRoom}),
              json::intAt(entry, "vip"));
}

ArenaRankingCell* ArenaRankingCell::chartRow(int index, const Json::Value& entry, int myRank) {
  // The player's own row is found by rank and not by name or id.
  ArenaRankingCell* row = onPlate(kRankRow, json::intAt(entry, "pm") == myRank);
  row->addPlayer(std::to_string(index + 1), json::intAt(entry, "level"), 149, entry, 200);
  // Without an emblem the alliance's name is left out too.
  if (const int emblem = json::intAt(entry, "pic"); emblem > 0) {
    addIcon(row, allianceIconFrame(emblem), {470, 28}, {.scale = 0.5f});
    addForeignText(row, json::textAt(entry, "army"), {500, 28},
                   {.size = 18, .anchor = kLeftMiddle, .fit = 205});
  }
  addLine(row, 712);
  addIcon(row, "UI/alliance/alliance_middle_infor.png", {808, 28}, {.scale = 0.9f});
  addIcon(row, "icon_atk.png", {862, 28}, {.scale = 0.6f});
  addLabel(row, json::intAt(entry, "fignt"), {835, 28}, {.size = 20, .anchor = kRightMiddle, .fit = 104});
  return row;
}

ArenaRankingCell* ArenaRankingCell::opponentRow(const Json::Value& entry) {
  ArenaRankingCell* row = onPlate({570, 58});
  // The level of an opponent comes from "degree", while chart entries have it in "level".
  row->addPlayer(std::to_string(json::intAt(entry, "pm")), json::intAt(entry, "degree"), 138, entry, 160);
  for (float x : {108, 174}) addLine(row, x);
  return row;
}

ArenaRankingCell* ArenaRankingCell::logRow(const Json::Value& entry) {
  const bool attacked = json::intAt(entry, "note") == 1, won = json::intAt(entry, "success") == 1;
  ArenaRankingCell* row = onPlate(kRankRow);
  addLabel(row, tr(attacked ? "replay.attack" : "replay.defence") + " " + tr(won ? "win" : "lose"), {12, 28},
           {.size = 20, .anchor = kLeftMiddle, .fit = 150});
  for (float x : {170, 285}) addLine(row, x);
  addLabel(row, std::to_string(json::intAt(entry, "rank")) + ".", {207, 28}, {.size = 22, .fit = 64});
  row->addRise(json::intAt(entry, "rise"));
  addForeignText(row, tr(attacked ? "RankingLog1" : "RankingLog3", json::textAt(entry, "name")), {297, 28},
                 {.size = 20, .anchor = kLeftMiddle, .fit = 385});
  Sprite* plate = addIcon(row, "UI/alliance/alliance_middle_infor.png", {885, 28}, {.anchor = kRightMiddle});
  addText(plate, dateAndTime(json::intAt(entry, "time")), {plate->width() / 2, plate->height() / 2},
          {.size = 20});
  return row;
}

// A rise has its arrow above and its number below, a fall the other way round; no change shows a
// picture without a number.
void ArenaRankingCell::addRise(int rise) {
  if (rise == 0) return void(addIcon(this, "rankingKeep.png", {262, 29}));
  const bool up = rise > 0;
  addIcon(this, up ? "rankingUp.png" : "rankingDown.png", {262, up ? 39.0f : 18.0f});
  // Widened before abs, because the lowest int has no positive counterpart in int.
  addLabel(this, std::abs(int64_t{rise}), {262, up ? 16.0f : 41.0f},
           {.size = 18, .color = up ? kGreen : kSoftRed, .fit = 42});
}

// Rows 0 and 1 are the rewards "h1" and "h2"; rows 2 to 6 become the rules 0 to 4, with the texts
// "RankingHelp1" to "RankingHelp5".
ArenaRankingCell* ArenaRankingCell::rewardsTabRow(int index, const Json::Value& rewards) {
  return index < 2 ? rewardRow(index, json::get(rewards, index == 0 ? "h1" : "h2")) : helpRow(index - 2);
}

ArenaRankingCell* ArenaRankingCell::rewardRow(int index, const Json::Value& reward) {
  const int state = json::intAt(reward, "f");
  const std::string key = "RankingReward" + std::to_string(index + 1);
  const std::string text = state == 0 ? tr(key + "1") : tr(key + "2", json::intAt(reward, "rank"));
  // State 0 has no button, so its row is 57 lower. A text 40 high gives a row of 116 without a
  // button and one of 173 with it; in the latter the text runs from 110 down to 70, above the
  // button's centre at 36.
  const float height = heightOf(text) + (state == 0 ? 76 : 133), heading = height - 58;
  ArenaRankingCell* row = onPlate({kRankRow.width, height});
  addIcon(row, "UI/individual/HeadBg.png", {450, heading + 27});
  addLabel(row, tr(key), {450, heading + 27}, {.size = 30, .color = kPaleBlue, .fit = 370});
  addText(row, text, {20, heading - 5}, kParagraph)->setAlignment(Align::Center);
  // State 1 can be claimed and any other state but 0 reads as claimed. The tag, 1 or 2, is the
  // number that the request carries.
  if (state != 0)
    addClaimButton(row, state == 1 ? Claim::Claimable : Claim::Claimed, {450, 36},
                   call(row, &ArenaRankingCell::calledMenuItem), {.tag = index + 1});
  return row;
}

ArenaRankingCell* ArenaRankingCell::helpRow(int index) {
  std::vector<TextValue> boxes;
  for (int box = 1; box <= 5; ++box) boxes.emplace_back(tr("RankingRewardBoxDesc" + std::to_string(box)));
  const std::string text = trFilled("RankingHelp" + std::to_string(index + 1), boxes);
  // The 14 is split evenly, 7 above the text and 7 below it.
  ArenaRankingCell* row = onPlate({kRankRow.width, heightOf(text) + 14});
  addText(row, text, {20, row->height() - 7}, kParagraph);
  return row;
}

// Shows the reward as claimed when the request goes out, before the answer. The cast relies on
// this being the callback of claim buttons only.
void ArenaRankingCell::calledMenuItem(Node* claim) {
  static_cast<ClaimButton*>(claim)->setState(Claim::Claimed);
  askArena(kArenaClaim, claim->tag());
}
