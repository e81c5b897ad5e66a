/*
 * Shows an alliance's emblem, name, own words and four facts on a fixed background. init puts up
 * what stays the same and makes a group for the rest; show empties that group and fills it from
 * the given entry, so it can be called again whenever the data change.
 */
#include "Classes/ui/alliance/AllianceSummary.h"

#include "Classes/STL/PXTextInfoNode.h"
#include "Classes/STL/TextField.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/common/Badges.h"

bool AllianceSummary::init() {
  // The node takes the size of its background, and the places below and in show are counted down
  // from that height, so this comes first.
  setContentSize(
      addIcon(this, "UI/alliance/alliance_top_infor.png", {0, 0}, {.anchor = {0, 0}, .z = 0})->contentSize());
  addIcon(this, "rankingFight.png", {420, height() - 50}, {.scale = 0.8f, .anchor = {0, 0.5f}});
  facts_ = addGroup(this, 1);
  return true;
}

void AllianceSummary::show(const Json::Value& alliance) {
  Node* facts = facts_.get();
  facts->removeAll();
  addIcon(facts, allianceIconFrame(json::intAt(alliance, "pic")), {68, height() / 2});
  addForeignText(facts, json::textAt(alliance, "name"), {140, height() - 12},
                 {.size = 20, .color = kPaleYellow, .anchor = {0, 1}, .fit = 310});
  addForeignText(facts, json::textAt(alliance, "desc"), {470, height() - 22},
                 {.size = 18, .color = kPaleBlue, .anchor = {0, 1}, .box = {200, 108}, .align = Align::Left});
  const std::pair<const char*, std::string> rows[] = {
      {"allianceanp", amountText(json::intAt(alliance, "anp"))},
      {"alliancenum", memberCountText(alliance)},
      {"alliancestate", getAllicaneLimitByType(json::intAt(alliance, "atype"))},
      {"allianceneedanp", amountText(json::intAt(alliance, "np"))},
  };
  // Four rows 25 apart: the first lies 51 below the top, the last 126.
  float y = height() - 51;
  for (const auto& [caption, value] : rows) {
    addPair(facts, tr(caption), value, {140, 410, y}, {.size = 16, .color = kPaleBlue, .fit = 150},
            {.size = 16, .fit = 115});
    y -= 25;
  }
}
