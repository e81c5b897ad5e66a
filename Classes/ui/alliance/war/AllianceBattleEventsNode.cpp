/*
 * Lists the war's events as rows, each with an own and an enemy half. reloadData keeps the reply's
 * team data, because the list asks for its rows through fillRow and each row needs both the event
 * and the teams' emblems. initEventCell then chooses between a sign-up row and an attack row and
 * puts the time on either.
 */
#include "Classes/ui/alliance/war/AllianceBattleEventsNode.h"

#include "Classes/STL/TextField.h"
#include "Classes/core/Json.h"
#include "Classes/ui/alliance/war/WarRows.h"
#include "Classes/ui/common/Badges.h"

namespace {

// The own half of a row, and the enemy's.
constexpr struct Half {
  // An event names a side by its letter; team is the side's key in the team data, name the key of
  // its player in the event. The numbers are x positions in the row.
  const char *letter, *team, *name;
  float sign, emblem, stars, rate, result;
} kHalves[] = {{.letter = "m",
                .team = "myTeam",
                .name = "myname",
                .sign = 30,
                .emblem = 80,
                .stars = 120,
                .rate = 50,
                .result = 50},
               {.letter = "e",
                .team = "enemy",
                .name = "ename",
                .sign = 410,
                .emblem = 460,
                .stars = 500,
                .rate = 435,
                .result = 450}};

Style backgroundOf(const Json::Value& event) {
  const int own = json::intAt(event, "own");
  const std::string winner = json::textAt(event, "s");
  // With own at 0 the winner decides: "e" gives FieldLost, "m" gives Field. An own of 2 gives
  // Field whoever won, and what remains, such as own at 1, is FieldSelected.
  if (own == 0 && winner == "e") return Style::FieldLost;
  return (own == 0 && winner == "m") || own == 2 ? Style::Field : Style::FieldSelected;
}

}  // namespace

void AllianceBattleEventsNode::reloadData(const Json::Value& reply) {
  teams_ = json::at(reply, "d", "teamInfo");
  removeAll();
  addVersusHeader(this, json::get(teams_, "myTeam"), json::get(teams_, "enemy"), 450);
  // The own team's list serves for both sides' attacks; "r" in each event tells who attacked.
  addList(this, {20, 30, 920, 345}, {900, 82}, json::size(json::at(teams_, "myTeam", "event")),
          call(this, &AllianceBattleEventsNode::fillRow));
}

void AllianceBattleEventsNode::fillRow(TableCell* row, int index) {
  row->add(initEventCell(json::at(teams_, "myTeam", "event", index)));
}

Node* AllianceBattleEventsNode::initEventCell(const Json::Value& event) {
  Node* row = json::intAt(event, "bm") == 1 ? makeSignUpRow(event) : makeAttackRow(event);
  addTimeTag(row, json::intAt(event, "stime"), {880, 38});
  return row;
}

Node* AllianceBattleEventsNode::makeAttackRow(const Json::Value& event) {
  Node* row = makeWarRow(backgroundOf(event));
  const auto halfNamedBy = [&](const char* key) {
    // A letter other than "m" counts as the enemy's, so the pointer is never null.
    return &kHalves[json::textAt(event, key) == kHalves[0].letter ? 0 : 1];
  };
  const Half *attacker = halfNamedBy("r"), *winner = halfNamedBy("s");
  // Must loop by reference: the halves are recognised by address, and a copy would match neither
  // attacker nor winner. For "r" of "m" and "s" of "e", the left half shows a failed attack and
  // the right a successful defence.
  for (const Half& half : kHalves) {
    const bool attacks = &half == attacker, won = &half == winner;
    const char* sign =
        attacks ? (won ? "icon_atk.png" : "icon_atk_fail.png") : (won ? "icon_def.png" : "icon_def_fail.png");
    addIcon(row, sign, {half.sign, 36}, {.scale = 0.65f});
    addIcon(row, allianceIconFrame(json::intAt(teams_, half.team, "pic")), {half.emblem, 50},
            {.scale = 0.5f, .anchor = {0.5f, 0.42f}});
    addForeignText(row, json::textAt(event, half.name), {half.emblem + 50, 60},
                   {.anchor = kLeftMiddle, .fit = 180});
    // Stars and destruction belong to the attacker's half alone; the defender's gets a line of
    // text about the outcome.
    if (attacks) {
      addStarResults(row, json::get(event, "fight"), {half.stars, 40}, 35, 0.9f);
      addLabel(row, destructionText(json::get(event, "pert")), {half.rate, 30},
               {.size = 20, .anchor = kTopLeft, .fit = 62});
    } else {
      addLabel(row, tr(won ? "allianceBattleEvents_def_scuess" : "allianceBattleEvents_def_fail"),
               {half.result, 30}, {.size = 20, .color = kPaleYellow, .anchor = kTopLeft, .fit = 240});
    }
  }
  for (const float x : {380.0f, 700.0f}) addRowDivider(row, x);
  return row;
}
