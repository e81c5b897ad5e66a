/*
 * Lists the members of the own alliance with the points that they won. reloadTabelView keeps the
 * members of the reply, and fillRow makes a row for each through createFor. Nothing is sorted
 * here, so the order of the reply is the ranking.
 */
#include "Classes/ui/alliance/instance/AlliancePerRankNode.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/ui/alliance/instance/AllianceInstanceUICtrl.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/social/RankingCell.h"

namespace {

constexpr IconRow kPointsPlate[] = {{kRowDivider, {710, 28}},
                                    {"rankingFightBg.png", {794, 28}},
                                    {AllianceInstanceUICtrl::kPointsIcon, {837, 28}}};

}  // namespace

AlliancePerRankCell* AlliancePerRankCell::createFor(int rank, const Json::Value& member) {
  AlliancePerRankCell* row = create();
  row->setMid(json::intAt(member, "id"));
  // Has to come before the texts are set, as it makes the label for the points.
  row->initWithIndex(std::to_string(rank), json::intAt(member, "vip"));
  row->getLevelNum()->setText(amountText(json::intAt(member, "level")));
  row->getCreditNum()->setText(amountText(json::intAt(member, "v")));
  row->setNameString(json::textAt(member, "name"));
  row->setLevelIconSprite(json::textAt(member, "lvSymbol"));
  // Compares the id stored above, so setMid has to come first.
  if (isOwnId(row->getMid())) row->markAsOwn();
  return row;
}

bool AlliancePerRankCell::initWithIndex(const std::string& rank, int vipLevel) {
  addPlayer(rank, vipLevel);
  addIcons(this, kPointsPlate);
  setCreditNum(addLabel(this, "", {791, 28}, {.size = 20, .anchor = kRightMiddle, .fit = 62}));
  return true;
}

bool AlliancePerRankNode::init() {
  list_ = addList(this, {30, 40, 900, 470}, {933, 59}, 0, call(this, &AlliancePerRankNode::fillRow));
  return true;
}

void AlliancePerRankNode::reloadTabelView(const Json::Value& reply) {
  // A reply without data keeps the former members on show.
  if (json::isEmpty(json::get(reply, "d"))) return;
  members_ = json::at(reply, "d", "a");
  list_->setCount(json::size(members_));
}

void AlliancePerRankNode::fillRow(TableCell* row, int index) {
  // Indexes start at 0 and ranks at 1, so the first member of the reply gets rank 1.
  row->add(AlliancePerRankCell::createFor(index + 1, json::get(members_, index)));
}
