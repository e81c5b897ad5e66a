/*
 * Shows one alliance's summary above a list of its members with their attacks, defences and stars.
 * reloadData picks the side and keeps its member reports, since fillRow reads them whenever the
 * list wants a row. A member's rank is simply the place in that list, so the reply's order is the
 * order shown.
 */
#include "Classes/ui/alliance/war/AllianceBattleMembersNode.h"

#include "Classes/STL/TextField.h"
#include "Classes/core/Json.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/alliance/AllianceSummary.h"
#include "Classes/ui/alliance/war/WarRows.h"
#include "Classes/ui/common/Badges.h"

namespace {

constexpr struct {
  const char *key, *caption;
  // Heights in the row: the caption's top edge, and the line below it for destruction and stars.
  float top, below;
} kAttacks[] = {{.key = "1", .caption = "allianceBattleFirstBattle", .top = 78, .below = 60},
                {.key = "2", .caption = "allianceBattleSecondBattle", .top = 41, .below = 23}};

void addAttacks(Node* row, const Json::Value& attacks) {
  for (const auto& [key, caption, top, below] : kAttacks) {
    const Json::Value& attack = json::get(attacks, key);
    const Point namePlace{450, top - 6};
    // An unused attack has only one line, so its caption drops by 8 to sit nearer the text beside
    // it: the first goes from 78 to 70, with that text at 72.
    const float y = json::isEmpty(attack) ? top - 8 : top;  // nothing stands below it
    addLabel(row, tr(caption), {320, y}, {.size = 16, .color = kPaleBlue, .anchor = kTopLeft, .fit = 122});
    if (json::isEmpty(attack)) {
      addLabel(row, tr("allianceBattleScuessUnUse"), namePlace,
               {.size = 20, .color = kPaleYellow, .anchor = kTopLeft, .fit = 180});
      continue;
    }
    addForeignText(row, json::textAt(attack, "name"), namePlace,
                   {.size = 20, .anchor = kTopLeft, .fit = 180});
    addLabel(row, destructionText(json::get(attack, "p")), {320, below},
             {.size = 16, .anchor = kTopLeft, .fit = 56});
    addStarResults(row, json::get(attack, "s"), {380, below}, 20, 0.52f);
  }
}

Node* makeMemberRow(const Json::Value& member, int rank) {
  // The player's own row stands out by its background.
  Node* row = makeWarRow(json::intAt(member, "ismyself") == 1 ? Style::FieldSelected : Style::Field);
  addLabel(row, std::to_string(rank) + ".", {15, 40}, {.size = 28, .anchor = kLeftMiddle, .fit = 32});
  addPlayerLevel(row, "", json::intAt(member, "level"), {80, 40})->setScale(0.8f);
  addForeignText(row, json::textAt(member, "name"), {120, 44}, {.anchor = {0, 0.2f}, .fit = 172});
  addLabel(row, getAllicancePosBy(json::intAt(member, "po")), {120, 34},
           {.size = 20, .color = kPaleBlue, .anchor = kTopLeft, .fit = 172});
  for (const float x : {50.0f, 110.0f, 300.0f}) addRowDivider(row, x);
  addAttacks(row, json::get(member, "f"));
  // Successful defences come first, then all of them; the translated text must take the two
  // numbers in that order.
  addLabel(row, tr("allianceBattleScuessDef", json::intAt(member, "dfsuc"), json::intAt(member, "df")),
           {640, 50}, {.size = 20, .anchor = kTopLeft, .fit = 138});
  return row;
}

}  // namespace

void AllianceBattleMembersNode::reloadData(const Json::Value& reply, bool ownSide) {
  const Json::Value& team = json::at(reply, "d", "teamInfo", ownSide ? "myTeam" : "enemy");
  // Copied out of the reply, because rows can be filled after the reply is gone. It must be set
  // before the list is made, which takes its length from it.
  members_ = json::get(team, "report");
  // Clears the previous side's summary and list, so switching sides doesn't stack them.
  removeAll();
  AllianceSummary* summary = AllianceSummary::create();
  summary->setAnchor(0.5f, 0);
  summary->setPosition(480, 370);
  summary->show(team);
  add(summary, 1);
  addList(this, {20, 30, 920, 335}, {900, 85}, json::size(members_),
          call(this, &AllianceBattleMembersNode::fillRow));
}

void AllianceBattleMembersNode::fillRow(TableCell* row, int index) {
  // Indexes begin at 0 and ranks at 1.
  row->add(initMemberCell(json::get(members_, index), index + 1));
}

Node* AllianceBattleMembersNode::initMemberCell(const Json::Value& member, int rank) {
  // An entry with bm at 1 becomes a sign-up row, which takes no rank. The star count and its
  // background are added to both kinds.
  Node* row = json::intAt(member, "bm") == 1 ? makeSignUpRow(member) : makeMemberRow(member, rank);
  addIcon(row, "UI/alliance/alliance_middle_infor.png", {880, 38}, {.anchor = kRightMiddle})->setScaleX(0.5f);
  addLabel(row, json::intAt(member, "start"), {830, 38},
           {.size = 20, .anchor = {0.8f, 0.5f}, .fit = 34, .z = 2});
  // Despite its name, this is the picture used on the map for a star that was won.
  addIcon(row, "commadstar_gray.png", {840, 55}, {.scale = 0.8f, .anchor = kTopLeft, .z = 2});
  return row;
}
