/*
 * Turns the JSON reports of a log into LoggedBattle records told from the player's side.
 * readBattleLog picks the log and orders its ids, and battleIn reads each report with the help of
 * the functions above it. Which log is read decides three things: whose fields describe the
 * opponent, where the points are found and what counts as a win.
 */
#include "Classes/ui/battle/BattleLog.h"

#include <algorithm>

#include "Classes/buildings/ChestEvent.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/ui/battle/ReportParts.h"
#include "Classes/ui/common/UnitKeys.h"

namespace {

// Both players get the same details; each log finds the other player under these names.
constexpr struct Members {
  // The names do not follow one pattern: the attacker's level is "lv" but his VIP level is
  // "dmVipLv". One set cannot be made from the other by adding or dropping a prefix.
  const char *levelStyle, *level, *vipLevel, *alliance, *showsUranium;
} kOfAttacker{.levelStyle = "dmLvSymbol",
              .level = "lv",
              .vipLevel = "dmVipLv",
              .alliance = "alliance",
              .showsUranium = "isGhostShowRc"},
    kOfDefender{.levelStyle = "lvSymbol",
                .level = "dmlv",
                .vipLevel = "vipLv",
                .alliance = "dmalliance",
                .showsUranium = "isAttackShowRc"};

LoggedBattle::Opponent opponentIn(const Json::Value& report, const Members& members) {
  const Json::Value& details = json::get(report, "d");
  const Json::Value& alliance = json::get(details, members.alliance);
  // The id and name stand in the report itself and already mean the opponent, so they need no
  // choice by side as the details do.
  return {.id = json::intAt(report, "target"),
          .level = json::intAt(details, members.level),
          .vipLevel = json::intAt(details, members.vipLevel),
          .name = json::textAt(report, "m"),
          .levelStyle = json::textAt(details, members.levelStyle),
          .allianceId = json::intAt(alliance, "id"),
          .alliancePicture = json::intAt(alliance, "pic"),
          .allianceName = json::textAt(alliance, "name")};
}

std::vector<LoggedBattle::Unit> unitsIn(const Json::Value& used) {
  std::vector<LoggedBattle::Unit> units;
  // A unit is kept here even if its picture does not exist; the card leaves it out when drawing.
  for (const std::string& key : inReportOrder(json::members(used)))
    units.push_back({unitIconPath(kindOfUsed(key)), json::intAt(used, key, "num")});
  return units;
}

int chestsIn(const Json::Value& params, int time) {
  // The time of the battle decides, not the present, so an old battle keeps its chests after the
  // event. Of "isbox" only the presence counts. A result of 0 is a real count, unlike -1.
  const bool inEvent = chestsCanBeRobbedAt(time);
  return inEvent && json::has(params, "boxnum") && json::has(params, "isbox") ? json::intAt(params, "boxnum")
                                                                              : -1;
}

LoggedBattle battleIn(const Json::Value& report, const std::string& id, bool attack) {
  // In an attack the player is the attacker, so the other one is found under the defender's names.
  const Members& members = attack ? kOfDefender : kOfAttacker;
  const Json::Value &details = json::get(report, "d"), &loot = json::get(report, "l");
  // Stars are held to 0 to 3 because the card has three places for them. An attacker's points are
  // nested one level deeper than a defender's.
  const int time = json::intAt(report, "t"), stars = std::clamp(json::intAt(details, "cupnum"), 0, 3),
            points = attack ? json::intAt(details, "params", "ranklost") : json::intAt(details, "rank");
  // Stars are the attacker's, so the player wins if he attacked and got some, or defended and gave
  // none: a defence with 2 stars is lost, one with 0 is won. A factor of 0 makes the card show no
  // multiplier.
  return {.id = json::toInt(id),
          .time = time,
          .opponent = opponentIn(report, members),
          .units = unitsIn(json::get(details, "s")),
          .loot = {json::intAt(loot, "ra"), json::intAt(loot, "rb"), json::intAt(loot, "rc")},
          .showsUranium = json::has(loot, "rc") && json::boolAt(details, members.showsUranium),
          .stars = stars,
          .points = points,
          .won = attack == (stars > 0),
          .lootFactor = attack ? json::floatAt(details, "pvpActive", "p1") : 0,
          // The event does not add to what an attacker loses.
          .pointFactor = attack && points < 0 ? 0 : json::floatAt(details, "pvpActive", "p2"),
          .chests = chestsIn(json::get(details, "params"), time),
          .offersRevenge = json::boolAt(report, "fc"),
          .offersReplay = json::boolAt(report, "replay")};
}

}  // namespace

// The game state's "Df" is the log of attacks.
std::vector<LoggedBattle> readBattleLog(LogKind kind) {
  DvGM* game = DvGM::shared();
  const bool attacks = kind == LogKind::Attacks;
  const Json::Value reports = attacks ? game->getDfReportValue() : game->getReportValue();
  std::vector<std::string> ids = attacks ? game->getDfReportKeys() : game->getReportKeys();
  std::ranges::reverse(ids);
  // Ids are compared as numbers, since as text "9" would come before "10" in falling order. The
  // sort is stable, so the reversal before it decides between ids of equal value: the later key
  // goes first.
  std::ranges::stable_sort(ids, std::greater(), [](const std::string& id) { return json::toInt(id); });
  std::vector<LoggedBattle> battles;
  for (const std::string& id : ids) battles.push_back(battleIn(json::get(reports, id), id, attacks));
  return battles;
}
