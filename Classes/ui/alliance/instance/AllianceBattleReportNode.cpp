/*
 * Keeps the log of the last reply and turns an entry into text when the list asks for its row.
 * reloadData has to follow init, which makes the list whose count it sets.
 */
#include "Classes/ui/alliance/instance/AllianceBattleReportNode.h"

#include "Classes/core/Json.h"
#include "Classes/ui/alliance/AllianceEvents.h"

namespace {

enum Entry { kOpened = 1, kAttacked, kDestroyed };

// An entry of another type gives an empty text, so its row shows just the plate and the time.
std::string entryText(const Json::Value& entry) {
  // The place is itself a text key built from "cid", so 3 gives AllianceIns_3, which is then
  // translated.
  const std::string place = formatText("AllianceIns_%d", json::intAt(entry, "cid"));
  switch (json::intAt(entry, "type")) {
    case kOpened:
      return signerText("AllianceIns_log_open", entry);
    case kAttacked:
      return tr("AllianceIns_log_attack", json::textAt(entry, "name"), tr(place), json::intAt(entry, "v"));
    case kDestroyed:
      return tr("AllianceIns_log_destroy", tr(place));
    default:
      return "";
  }
}

}  // namespace

bool AllianceBattleReportNode::init() {
  list_ = addList(this, {20, 30, 920, 470}, {920, 70}, 0, call(this, &AllianceBattleReportNode::fillRow));
  return true;
}

void AllianceBattleReportNode::reloadData(const Json::Value& reply) {
  // Stored before the count is set, since fillRow reads its entries from here.
  log_ = json::at(reply, "d", "log");
  list_->setCount(json::size(log_));
}

void AllianceBattleReportNode::fillRow(TableCell* row, int index) {
  const Json::Value& entry = json::get(log_, index);
  NineSlice* plate = addFrame(row, Style::Notice, {880, 70}, {20, 0}, {.anchor = kBottomLeft, .z = 0});
  addLabel(plate, entryText(entry), {30, 20}, {.size = 20, .anchor = kBottomLeft, .fit = 650});
  addTimeTag(row, json::intAt(entry, "time"), {880, 34});
}
