/*
 * Answers from the headquarters' level table what an owner may still build and what is new in the
 * shop. fullBuildingCode() searches the table upwards for the next level that allows more, while
 * shopBadges() compares one level with the level before it. The VIP extras lie outside the table:
 * vipExtraOf() looks them up, and shopBadges() adds them to the defence tab.
 */
#include "Classes/buildings/kinds/Unlocks.h"

#include <map>

#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/Constants.h"
#include "Classes/core/Json.h"
#include "Classes/core/progress/VipInfo.h"

namespace {

constexpr struct {
  const char *kind, *privilege;
} kVipExtras[] = {{"defense.d1", kVipDefenseAdd},
                  {"landmine.l1", kVipLandmineAdd[0]},
                  {"landmine.l2", kVipLandmineAdd[1]},
                  {"landmine.l3", kVipLandmineAdd[2]}};

constexpr const char* kDefenceTab = "5";
// The key is the part of a kind before the dot. A category that is not listed here gets no badge.
const std::map<std::string, const char*> kShopTabs = {
    {"producer", "1"},   {"storage", "1"},     {"house", "3"},    {"barracks", "3"},
    {"techcenter", "3"}, {"missilebase", "3"}, {"bastion", "3"},  {"herohall", "3"},
    {"tower", "5"},      {"defense", "5"},     {"landmine", "5"}, {"ornament", "7"},
};

const Json::Value& unlocksAt(const Json::Value& levels, int level) {
  return json::at(levels, std::to_string(level), "unlock");
}

}  // namespace

bool isFinished(const DVBuilding* building) {
  const int state = building->getStatus();
  // During a repair the status no longer tells what came before, so the past status separates a
  // building damaged under construction from a finished one.
  const bool halfBuilt = state == kStateRepair && building->getPastStatus() == kStateConstruction;
  return building->getBid() >= 0 && state != kStateConstruction && !halfBuilt;
}

int fullBuildingCode(const Json::Value& levels, int level, const std::string& kind, int allowed) {
  // The search includes the given level. From level 5 with 2 allowed, a table that first gives 3
  // at level 7 yields 50 + 7 = 57.
  for (; level <= json::size(levels); ++level)
    if (json::intAt(unlocksAt(levels, level), kind) > allowed) return kNeedsLevelCode + level;
  return kNoMoreCode;
}

int vipExtraOf(const std::string& kind) {
  for (const auto& extra : kVipExtras)
    if (kind == extra.kind) return VipInfo::getVipAddNumberValue(extra.privilege);
  return 0;
}

Json::Value shopBadges(const Json::Value& levels, int level, bool justReached,
                       const Json::Value& unseenTabs) {
  Json::Value badges;
  badges["total"] = 0;
  // Each tab gets its total up front, so tabs without news still report 0.
  for (const auto& [category, tab] : kShopTabs) badges[tab]["total"] = 0;
  const auto counts = [&](const char* tab) { return justReached || json::boolAt(unseenTabs, tab); };
  const auto addToTotals = [&](const char* tab, int more) {
    for (Json::Value* total : {&badges[tab]["total"], &badges["total"]}) *total = total->asInt() + more;
  };

  const Json::Value &now = unlocksAt(levels, level), &before = unlocksAt(levels, level - 1);
  for (const std::string& kind : json::members(now)) {
    // The table holds totals, not additions: 3 at this level after 2 at the one before means 1
    // new.
    const int more = json::intAt(now, kind) - json::intAt(before, kind);
    const auto place = kShopTabs.find(kind.substr(0, kind.find('.')));
    if (more <= 0 || place == kShopTabs.end() || !counts(place->second)) continue;
    const auto& [category, tab] = *place;
    badges[tab][category] = more;
    addToTotals(tab, more);
  }
  // The extras do not depend on the level, so they count in full whenever the tab does. They enter
  // only the totals, not a category.
  if (counts(kDefenceTab))
    for (const auto& extra : kVipExtras) addToTotals(kDefenceTab, vipExtraOf(extra.kind));
  return badges;
}
