/*
 * Shows the event's stages as cards in a sideways list and starts the attack on one of them.
 * onEnter asks the server for the event, and reloadData keeps the reply's "d" in event_, from
 * which the header, the cards and the attack check all read. Each card's button carries its
 * stage's id as a tag, and doButtonAction passes that on to the game.
 */
#include "Classes/ui/events/DVAdvancedBattlefieldNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/TimeText.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/Rewards.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/RewardIcon.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/events/AwardParts.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

constexpr int kLowestHeadquarters = 5, kRewardsInARow = 4;
constexpr Color kDanger{205, 0, 20};
constexpr float kRewardSide = 47, kRewardStep = 55;

// The lower left corner of a reward's frame: up to four stand in the middle of one row, more in two.
Point rewardPlace(int index, int count) {
  // Indexed by count - 1, so the count must be at least 1. The caller's loop sees to that, as it
  // doesn't run for an empty list.
  constexpr float kShifts[kRewardsInARow] = {40, 25, -10, -20};
  const Point place{50 + kRewardStep * static_cast<float>(index + 1), 80};
  if (count <= kRewardsInARow) return place + Point{kShifts[count - 1], 0};
  // The shifts differ by 220, which is four steps of 55, so the second row begins under the first:
  // index 0 stands at (61, 125) and index 4 at (61, 76).
  return place + (index < kRewardsInARow ? Point{-44, 45} : Point{-264, -4});
}

}  // namespace

bool DVAdvancedBattlefieldNode::init() {
  if (!Layer::init()) return false;
  addIcon(this, "UI/battlefield/AdvancedBattlefield_bg.jpg", {30, 30}, {.anchor = {0, 0}, .z = 0});
  // Kept apart from the background and the list, so that reloadData can empty the header alone.
  header_ = addGroup(this, 2);
  stages_ =
      addList(this, {40, 30, 880, 450}, {340, 450}, 0, call(this, &DVAdvancedBattlefieldNode::fillStage));
  stages_->setDirection(ScrollView::Direction::Horizontal);
  return true;
}

// Asks on every entry, not once in init, so a page that is entered again gets fresh numbers.
void DVAdvancedBattlefieldNode::onEnter() {
  Layer::onEnter();
  NetAPI::shareInstance()->getAdvancedBattlefieldInfo();
}

void DVAdvancedBattlefieldNode::reloadData(const Json::Value& reply) {
  // Must come before setCount: fillStage reads the stages from event_, not from the reply.
  event_ = json::get(reply, "d");
  header_->removeAll();
  // Set before the return below, so that an empty event also resets the list and leaves no old
  // cards.
  stages_->setCount(json::size(json::get(event_, "c")));
  if (json::isEmpty(event_)) return;
  addButton(header_, kInfoButton, "", {904, 496}, call(this, &DVAdvancedBattlefieldNode::showHelpInfo))
      ->setScale(0.75f);
  LabelLook look{.size = 20, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 260};
  addText(header_,
          tr("thisActiveTime", monthDay(json::intAt(event_, "st")), monthDay(json::intAt(event_, "et"))),
          {40, 500}, look);
  // From here on the texts end at their x instead of starting there, so they grow to the left.
  look.anchor.x = 1;
  addText(header_, tr("AdvancedBattlefieldcosttips"), {570, 500}, look);
  addText(header_, tr("advancedBattlefieldCount", json::intAt(event_, "num")), {870, 500}, look);
}

// The list counts from 0, but the stages in "c", the pictures and the text keys count from 1:
// index 0 shows the stage under "1".
void DVAdvancedBattlefieldNode::fillStage(TableCell* cell, int index) {
  const int number = index + 1;
  const Json::Value& stage = json::at(event_, "c", std::to_string(number));
  Node* card =
      addIcon(cell, "UI/battlefield/AdvancedBattlefieldLevel_bg.png", {0, 60}, {.anchor = {0, 0}, .z = 0});
  addIcon(card, formatText("UI/battlefield/AdvancedBattlefieldLevelIcon_%d.png", number), {0, 300},
          {.anchor = {0, 0}});
  addIcon(card, formatText("UI/battlefield/character_%d.jpg", number), {80, 225}, {.anchor = {0, 0}});
  LabelLook red{.color = kDanger, .anchor = {0.5f, 0}, .fit = 190, .z = 2};
  addText(card, tr("AdvancedBattlefieldProposeLevel", json::intAt(stage, "level")), {170, 330}, red);
  red.fit = 250;
  addText(card, tr("AdvancedBattlefieldCharacter_" + std::to_string(number)), {150, 195}, red);
  addLabel(card, tr("AdvancedBattlefieldGetReward"), {30, 160},
           {.color = kPaleYellow, .anchor = {0, 0}, .fit = 240});
  // The row with the player's own time is left out unless there is a time above zero.
  if (const int seconds = json::intAt(stage, "myv"); seconds > 0) {
    addText(card, tr("AdvanceBattleField_myTime"), {100, 10}, {.size = 20, .anchor = {0.5f, 0}, .fit = 150});
    addText(card, shortDurationText(seconds), {280, 10}, {.size = 20, .anchor = {1, 0}, .fit = 100});
  }
  Node* rewards = getRewardViewContainerLayer(json::get(stage, "r"));
  rewards->setPosition(-20, 55);
  cell->add(rewards, 1);
  // The tag is the id from the reply, not the index, because doButtonAction hands it to the game
  // as it is.
  addButton(cell, kAwardButton, tr("replay.attack"), {150, 31},
            call(this, &DVAdvancedBattlefieldNode::doButtonAction),
            {.tag = json::intAt(stage, "id"), .priority = priority::kTabMenu, .costs = true});
}

// Static, and it touches no member, so other pages can use it too. The strip comes back without a
// parent: the caller has to place it and add it.
Node* DVAdvancedBattlefieldNode::getRewardViewContainerLayer(const Json::Value& rewards) {
  Node* strip = Node::create();
  // Rewards after the eighth are dropped, since rewardPlace knows only two rows of four.
  const int count = std::min(json::size(rewards), 2 * kRewardsInARow);
  for (int i = 0; i < count; ++i) {
    // rewardPlace gives a corner, while frame and icon share a centre, so half a side is added:
    // the first of five goes from (61, 125) to (84.5, 148.5).
    const Point middle = rewardPlace(i, count) + Point{kRewardSide, kRewardSide} * 0.5f;
    const std::string name = json::textAt(rewards, i, "name");
    addFitted(strip, "soldier_make_bg.png", middle, kRewardSide);
    // addRewardIcon fits the width alone: 38 leaves a margin in the frame of 47, and a wide
    // picture fills it. For an unknown key the frame stays empty.
    addRewardIcon(strip, name, middle, hasWideIcon(name) ? 48 : 38);
  }
  return strip;
}

void DVAdvancedBattlefieldNode::doButtonAction(Node* sender) {
  const int headquarters = shownHeadquartersLevel();
  // The checks run before anything changes, and mayAttack is asked only if neither condition
  // refused. Headquarters of level 5 pass, level 4 doesn't.
  if (refused({{json::intAt(event_, "num") < 1, "Numberusedup"},
               {headquarters < kLowestHeadquarters, "needBasementLevel5"}}) ||
      !mayAttack({Need::Troops, Need::Order, Need::NoAttackPending}))
    return;
  DvGM* game = DvGM::shared();
  game->setisTouchAttack(true);
  setVisible(false);
  game->setAdvanceBattle(true);
  // The number of attacks left isn't lowered here; event_ gets a new one with the next reply.
  game->gotoGhostHouseByFid(sender->tag(), false, sender->tag(), 0, 0);
  tellTutorial();
}

// Restyles the dialog's own label for a long text and adds the title 120 above the middle.
void DVAdvancedBattlefieldNode::showHelpInfo() {
  SmallDialog* help = SmallDialog::creatConfirmCallBack(tr("advancedBattlefield_help_content"),
                                                        call(this, &DVAdvancedBattlefieldNode::closeHelp), 0);
  Label* text = help->getSmallLabel();
  text->setStyle({.size = 22, .box = {500, 220}, .align = startOfReading(Align::Left)});
  addLabel(help, tr("advancedBattlefield_help"), {help->width() / 2, help->height() / 2 + 120},
           {.size = 28, .color = kPaleBlue, .fit = 400, .z = 9999});
  openOnHudOnce(help, hud::kDialog.at(12));
}

// Has to name the same slot in which showHelpInfo opens the dialog, or the dialog would stay open.
void DVAdvancedBattlefieldNode::closeHelp() { removeFromHud(hud::kDialog); }
void DVAdvancedBattlefieldNode::doSystemRewardRequest(const Json::Value& rewards) {
  addRewardsWithToast(rewards);
}
