/*
 * Draws the player's duels with one opponent from the last reply that held data, and starts the
 * attack on that opponent. reloadData keeps the reply and takes the round's state from its flag;
 * show then clears the node and draws everything from those two. When the countdown to the next
 * round runs out, startAtt moves the state on locally and redraws without a new reply. intoAttack
 * tests the kept data again before it hands over to DvGM.
 */
#include "Classes/ui/events/contest/QualifyingNode.h"

#include <algorithm>

#include "Classes/STL/Countdown.h"
#include "Classes/STL/TextField.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/TimeText.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/events/contest/IndividualUIController.h"

namespace {

// The last three are the values the reply's win field is compared with.
constexpr int kDuels = 3, kUndecided = -1, kOut = 0, kThrough = 1;

// A single duel gets three stars, the first ones lit, so 2 gives light, light, black. The total
// gets one lit star with the count as text beside it.
void addResult(Node* plate, const std::string& key, const Json::Value& result, float y, bool total) {
  constexpr float kStars = 110;
  const int stars = json::intAt(result, "star");
  // The caption starts at 12 and may be 92 wide, so it ends at 104 at the latest, just before the
  // first star at 110.
  addLabel(plate, tr(key), {12, y},
           {.size = 20, .color = kPaleBlue, .anchor = kLeftMiddle, .fit = kStars - 18});
  for (int i = 0; i < (total ? 1 : 3); ++i)
    addIcon(plate, total || i < stars ? "icon_star_light.png" : "icon_star_black.png", {kStars + 32 * i, y},
            {.scale = 0.8f, .anchor = kLeftMiddle});
  if (total)
    addLabel(plate, tr("matchtotalStar", stars), {kStars + 35, y},
             {.size = 20, .anchor = kLeftMiddle, .fit = 60});
  addLabel(plate, tr("matchTime", durationText(json::intAt(result, "t"))), {kStars + 104, y},
           {.size = 20, .anchor = kLeftMiddle, .fit = 156});
}

}  // namespace

void QualifyingNode::reloadData(const Json::Value& reply) {
  // An empty reply leaves the last duels on the page.
  if (json::isEmpty(json::get(reply, "d"))) return;
  duels_ = json::get(reply, "d");
  round_ = json::intAt(duels_, "flag");
  show();
}

void QualifyingNode::show() {
  removeAll();
  addIcon(this, "UI/individual/VsBigPic.png", {480, 328}, {.z = 0});
  addPhase();
  addState();
  addSide(json::at(duels_, "vsds", "m"), 240, true);
  addSide(json::at(duels_, "vsds", "f"), 720, false);
  addButton(this, kBlueButton, tr("qualifyingFight"), {280, 52}, call(this, &QualifyingNode::doSchedule))
      ->setScale(0.85f);
  DVMenuItem* attack = addButton(this, kYellowButton, tr("replay.attack"), {680, 52},
                                 call(this, &QualifyingNode::intoAttack), {.costs = true});
  attack->setScale(0.85f);
  // The button is off only while waiting. After a decided round it can still be tapped, and
  // intoAttack then gives the reason for refusing.
  attack->setEnabled(round_ != kWaiting);
  addLabel(this, tr("schedulecosttips"), {850, 52}, {.size = 17, .fit = 150});
}

// Up to the end date the line shows the dates and the phase. After it only a player who is out
// gets a line; for the others the place stays empty.
void QualifyingNode::addPhase() {
  const int end = json::intAt(duels_, "vset");
  if (serverTime() < end)
    addText(this,
            tr("qualifying_SETime", monthDay(json::intAt(duels_, "vsst")), monthDay(end),
               json::textAt(duels_, "vsphase")),
            {480, 540}, {.size = 21, .color = kPaleBlue, .fit = 820, .outlined = true});
  else if (json::intAt(duels_, "win") == kOut)
    addText(this, tr("qualifying_lose"), {480, 540},
            {.size = 21, .color = kSoftRed, .fit = 820, .outlined = true});
}

void QualifyingNode::addState() {
  const int win = json::intAt(duels_, "win");
  const char* key = round_ == kWaiting   ? "nextRoundCountdown"
                    : round_ == kRunning ? "onBattle"
                    : win == kThrough    ? "battleWin"
                                         : "battleLose";
  // Overrides the choice above: the round's end has passed but win is still undecided, so neither
  // a running battle nor a result would be true.
  if (json::intAt(duels_, "nextet") < serverTime() && win == kUndecided) key = "qualifynotice";
  addLabel(this, tr(key), {480, 460}, {.size = 20, .color = kPaleBlue, .fit = 240, .z = 3});
  if (round_ == kWaiting)
    Countdown::start(addLabel(this, "", {480, 420}, {.size = 30, .fit = 220, .z = 3}),
                     json::intAt(duels_, "nextst"), durationText, call(this, &QualifyingNode::startAtt));
}

void QualifyingNode::addSide(const Json::Value& player, float x, bool own) {
  // The level picks a picture file, so it is held within 1 to 10: level 0 shows picture 1, level
  // 12 picture 10.
  const int headquarters = std::clamp(json::intAt(player, "blevel"), 1, 10);
  addIcon(this, formatText("UI/buildings/basement.basement_%d.png", headquarters), {x, 366});
  addPlayerLevel(this, "", json::intAt(player, "level"), {x - 100, 500})->setScale(0.75f);
  addForeignText(this, json::textAt(player, "name"), {x - 70, 500},
                 {.size = 30, .anchor = kLeftMiddle, .fit = 220, .z = 2})
      ->setOutline(2.5f, kInk);
  Node* plate = addFrame(this, own ? Style::FieldSelected : Style::Field, {380, 140},
                         {x + (own ? 12 : -12), 108}, {.anchor = {0.5f, 0}, .z = 2});
  // The reply keys the duels from "1", not from zero. Their lines stand at 115, 84 and 53, which
  // leaves 22 for the total.
  for (int duel = 1; duel <= kDuels; ++duel)
    addResult(plate, "match" + std::to_string(duel), json::at(player, "info", std::to_string(duel)),
              146 - 31.0f * duel, false);
  addResult(plate, "matchtotal", json::get(player, "total"), 22, true);
}

void QualifyingNode::startAtt() {
  round_ = kRunning;
  show();
}

void QualifyingNode::intoAttack() {
  const int win = json::intAt(duels_, "win");
  // Over means that all three duels are fought, the round's end has passed or the outcome is
  // known. A player who is through meets this as well, so his own message stands first in the
  // list.
  const bool over = json::intAt(duels_, "vsds", "m", "total", "num") >= kDuels ||
                    json::intAt(duels_, "nextet") < serverTime() || win != kUndecided;
  if (refused({{win == kThrough, "qualifywin"}, {over, "gameoverForWait"}}) ||
      !mayAttack({Need::NoAttackPending, Need::Troops, Need::Order}))
    return;
  DvGM* game = DvGM::shared();
  game->setisTouchAttack(true);
  game->setRankingBattle(true);
  game->setQualifying(true);
  // The f side is the opponent and the m side the player, as in show.
  game->gotoGhostHouseByFid(json::intAt(duels_, "vsds", "f", "id"), false, 0, 0, 0);
}

// The cast is unchecked: this node must be a direct child of IndividualUIController, which is how
// that window's init adds it.
void QualifyingNode::doSchedule() { static_cast<IndividualUIController*>(parent())->doScheduleItem(); }
