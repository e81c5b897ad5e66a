// The alliance's technologies, the donations that pay for them, and its base, which sets their limits.
#include <algorithm>
#include <cmath>

#include "backend/Layouts.h"
#include "backend/Records.h"
#include "backend/Upkeep.h"
#include "backend/actions/Alliance.h"

namespace backend {

namespace {

constexpr int kNoAlliance = -500, kTechRefused = -503;
// The daily limit doesn't hold for gold. kUnitsAtOnce does, and bounds the loop in donate that
// prices unit by unit.
constexpr int64_t kUnitsADay = 5, kUnitsAtOnce = 1000;
constexpr int64_t kClockSlack = 5;                  // seconds by which a game may see a research end early
constexpr char kResearchShown[] = "researchShown";  // the end of the research that the game counts down
constexpr int kGold = 3;
// kGold is the number of "gold" in this list, and unitPrice tells the others apart by whether they
// come before or after it. The order can't be changed alone.
const char* const kPaidWith[] = {"ra", "rb", "gold", "credit"};  // by the donation's type, from 1

const Json::Value& config(const Tables& tables) { return at(tables.config, "allianceTech"); }
const Json::Value& levelOf(const Tables& tables, const std::string& skill, int64_t level) {
  return at(config(tables), "skill", skill, std::to_string(level));
}

// The buildings of the alliance's base, after finishing the upgrades whose time is up.
Json::Value& baseOf(Call& call, Json::Value& alliance) {
  // An alliance gets its base the first time that somebody asks for it. Upgrades have no timer:
  // each is finished by the first call after its end, so whoever needs the levels must come
  // through here.
  if (!at(alliance, "base").isObject()) alliance["base"] = allianceBase(call.tables());
  for (Json::Value& category : alliance["base"]) {
    for (Json::Value& kind : category) {
      for (Json::Value& building : kind["_ab"]) {
        if (toInt(building["status"]) != kUpgrade || toInt(building["st"]) > call.now) continue;
        addNumber(building["level"], 1);
        building["status"] = building["start"] = building["st"] = 0;
      }
    }
  }
  return alliance["base"];
}

// The level of the building that the technology needs.
int64_t allowedLevel(Call& call, Json::Value& alliance, const std::string& skill) {
  // The first level's "need" names the building as category and kind, joined by a point. If the
  // base has no such building the limit is 0, and research refuses every level.
  const std::string home = toText(at(levelOf(call.tables(), skill, 1), "need"));
  const size_t point = home.find('.');
  const Json::Value& found = at(baseOf(call, alliance), home.substr(0, point), home.substr(point + 1), "_ab");
  return found.empty() ? 0 : toInt(at(*found.begin(), "level"));
}

// Adds the experience of one research and raises the level by one at most. The experience is a
// running total that a new level doesn't use up. Emptying "train" at the end makes further calls
// harmless until another research starts.
void finishResearch(Call& call, Json::Value& alliance) {
  const std::string target = toText(at(alliance, "train", "target"));
  if (target.empty() || toInt(alliance["train"]["time"]) > call.now + kClockSlack) return;
  Json::Value& skill = into(alliance, "skill", target);
  addNumber(skill["xp"], toInt(at(config(call.tables()), "train", "addxp")));
  // The row of the level to be reached; there is none once the last level has been learned.
  const Json::Value& next = levelOf(call.tables(), target, toInt(skill["level"]) + 1);
  if (next.isObject() && toInt(at(next, "xp")) <= toInt(skill["xp"])) {
    addNumber(skill["level"], 1);
    // At the last level the experience is held at what that level asked for.
    if (!levelOf(call.tables(), target, toInt(skill["level"]) + 1).isObject()) skill["xp"] = at(next, "xp");
  }
  alliance["train"] = Json::objectValue;
}

// The price of the unit that is donated after `before` others: each costs more than the last.
int64_t unitPrice(int64_t type, int64_t before) {
  // Gold costs 1, 2, 4 and so on up to 643 for the twelfth unit, then 1000 each. Credit is rounded
  // up to tens: 100, 160, 260. The two resources are rounded up to thousands: 13000, then 21000.
  const double step = static_cast<double>(before);
  if (type == kGold) return before > 11 ? 1000 : static_cast<int64_t>(std::ceil(std::pow(1.8, step)));
  if (type > kGold) return static_cast<int64_t>(std::ceil(std::pow(1.6, step) * 100 / 10)) * 10;
  return static_cast<int64_t>(std::ceil(std::pow(1.6, step + 1) * 8000 / 1000)) * 1000;
}

// The refusal is in the reply's "c"; the returned value is the same as after a success.
Json::Value refuse(Call& call) {
  call.reply["c"] = call.alliance() ? kTechRefused : kNoAlliance;
  return done();
}

// The player pays from his own stock. In return his "ctv" and the alliance's "csv" rise by fixed
// amounts for each unit, however dear the unit was.
Json::Value donate(Call& call) {
  Json::Value* own = ownAlliance(call);
  const int64_t type = call.number("tid"), count = call.number("num");
  if (!own || type < 1 || type > std::ssize(kPaidWith) || count < 1 || count > kUnitsAtOnce)
    return refuse(call);
  Json::Value& given = into(call.account, "donated")[std::to_string(type)];
  if (type != kGold && toInt(given) + count > kUnitsADay) return refuse(call);
  Json::Value& stock = call.user[kPaidWith[type - 1]];
  // One by one, since each unit raises the price of the next: the first three for gold cost 1 + 2
  // + 4 = 7.
  for (int64_t i = 0; i < count; ++i) {
    lower(stock, unitPrice(type, toInt(given)));
    addNumber(given, 1);
  }
  const Json::Value& unit = at(config(call.tables()), "donate", std::to_string(type));
  addNumber(call.info["alliance"]["ctv"], count * toInt(at(unit, "ctv")));
  addNumber((*own)["csv"], count * toInt(at(unit, "csv")));
  return done();
}

Json::Value research(Call& call) {
  Json::Value* own = ownAlliance(call);
  if (!own) return refuse(call);
  // Must come before the checks. A research whose time is up would otherwise still count as
  // running, and the level asked for would be one too low.
  learnTechnologies(call);
  const std::string skill = call.text("sid");
  const int64_t level = toInt(at(*own, "skill", skill, "level")) + 1;
  const Json::Value& row = levelOf(call.tables(), skill, level);
  Json::Value& ctv = call.info["alliance"]["ctv"];
  const bool busy = !toText(at(*own, "train", "target")).empty();
  // Refused while another research runs, after the last level, above the level of the building it
  // needs, or when the player's own "ctv" doesn't cover it.
  if (busy || !row.isObject() || level > allowedLevel(call, *own, skill) ||
      toInt(ctv) < toInt(at(row, "ctv")))
    return refuse(call);
  addNumber(ctv, -toInt(at(row, "ctv")));
  (*own)["train"]["target"] = skill;
  // The end is noted in the account as well, so that noticeResearch can act when this player's
  // game reaches it.
  call.account[kResearchShown] = (*own)["train"]["time"] =
      call.now + toInt(at(config(call.tables()), "train", "t"));
  return done();
}

Json::Value finishResearchNow(Call& call) {
  Json::Value* own = ownAlliance(call);
  if (!own) return done();
  payGold(call.user, goldForTime(toInt(at(*own, "train", "time")) - call.now));
  // Only a running research gets the new end. learnTechnologies then finds its time up and
  // finishes it by the usual way.
  if (!toText(at(*own, "train", "target")).empty()) (*own)["train"]["time"] = call.now;
  learnTechnologies(call);
  return done();
}

// The alliance's own base: one building of each kind.
Json::Value enterHome(Call& call) {
  Json::Value data;
  Json::Value* own = ownAlliance(call);
  if (!own) return refuse(call);
  // The player's own record, with his post, his "ctv" and the alliance's "csv" added to the copy
  // that is sent.
  data["u"] = call.user;
  data["u"]["po"] = call.info["alliance"]["po"];
  data["u"]["csv"] = toInt(at(*own, "csv"));
  data["u"]["ctv"] = toInt(at(call.info, "alliance", "ctv"));
  data["u"]["ctvlimit"] = 100;
  data["x"] = Json::objectValue;
  data["b"] = baseOf(call, *own);
  return data;
}

// Looks with at() before it uses the brackets, which would add a missing building to the base.
// Upgrades that are due have been finished by then, so the status is current. Null without an
// alliance or such a building.
Json::Value* homeBuilding(Call& call) {
  Json::Value* own = ownAlliance(call);
  const std::string category = call.category(), name = call.text("name"), bid = call.text("bid");
  if (!own || !at(baseOf(call, *own), category, name, "_ab", bid).isObject()) return nullptr;
  return &(*own)["base"][category][name]["_ab"][bid];
}

// Paid from the alliance's "csv", not from the player's. Price and time are those of the level to
// be reached.
Json::Value upgradeHome(Call& call) {
  Json::Value* building = homeBuilding(call);
  if (!building || toInt((*building)["status"]) != kIdle) return refuse(call);  // another officer was faster
  const Json::Value& row =
      call.tables().building(call.category(), call.text("name"), toInt((*building)["level"]) + 1);
  lower((*ownAlliance(call))["csv"], toInt(at(row, "csv")));
  (*building)["status"] = kUpgrade;
  (*building)["start"] = call.now;
  (*building)["st"] = call.now + toInt(at(row, "time"));
  return done();
}

// Only moves the end to now; the level rises when baseOf is next called.
Json::Value speedHome(Call& call) {
  Json::Value* building = homeBuilding(call);
  if (building && toInt((*building)["status"]) == kUpgrade) {
    payGold(call.user, goldToFinish(call, toInt((*building)["st"]) - call.now));
    (*building)["st"] = call.now;
  }
  return done();
}

}  // namespace

// Reads the player's document and not the alliance's record. A level above what the building
// allows doesn't count: learned to 5 with a building of level 3, it gives the value of level 3.
// The enum's numbers make the keys, from "s4" to "s7".
double technology(const Tables& tables, const Json::Value& info, Technology which) {
  const std::string key = "s" + std::to_string(which);
  const Json::Value& skill = at(info, "alliance", "skill", key);
  return toReal(
      at(levelOf(tables, key, std::min(toInt(at(skill, "level")), toInt(at(skill, "ablevel")))), "v"));
}

// Finishing comes before copying, or the player would be given the old levels. The keys are taken
// from the configuration, so technologies that nobody has researched are written too, with 0.
void learnTechnologies(Call& call) {
  Json::Value* own = ownAlliance(call);
  if (!own) return;
  finishResearch(call, *own);
  for (const std::string& key : keysOf(at(config(call.tables()), "skill"))) {
    Json::Value& skill = into(call.info, "alliance", "skill", key);
    for (const char* member : {"level", "xp"}) skill[member] = toInt(at(*own, "skill", key, member));
    skill["ablevel"] = allowedLevel(call, *own, key);
  }
}

// Uses the same slack as finishResearch, so that whatever is noticed here is also finished there.
// The mark is removed first, and the news is given once.
void noticeResearch(Call& call) {
  const int64_t end = toInt(at(call.account, kResearchShown));
  if (end == 0 || end > call.now + kClockSlack) return;
  call.account.removeMember(kResearchShown);
  learnTechnologies(call);
}

void describeTechnology(Call& call, Json::Value& data) {
  learnTechnologies(call);
  const Json::Value& train = at(call.world.data, "alliances", std::to_string(call.alliance()), "train");
  data["skill"] = at(call.info, "alliance", "skill");
  data["train"]["target"] = toText(at(train, "target"));
  // The window makes the game count down to this end, so it is noted for noticeResearch. With no
  // research running it is 0, which counts as no mark.
  call.account[kResearchShown] = data["train"]["time"] = toInt(at(train, "time"));
  for (int type = 1; type <= std::ssize(kPaidWith); ++type) {
    const std::string key = std::to_string(type);
    // Units given and the daily limit, as in "3-5". Gold has 0 for its limit, as in "7-0".
    data["donate"][key] = std::to_string(toInt(at(call.account, "donated", key))) + "-" +
                          std::to_string(type == kGold ? 0 : kUnitsADay);
  }
  data["isfull"] = false;
  data["ctv"] = toInt(at(call.info, "alliance", "ctv"));
}

const std::vector<Action> kAllianceTechActions = {
    {"alliance.donateTech", donate},
    {"alliance.trainAllianceSkill", research},
    {"alliance.speedTrainSkill", finishResearchNow},
    {"alliance.initAllianceBasement", enterHome},
    {"alliance.upgradeAllianceBuild", upgradeHome},
    {"alliance.speedAllianceUpgrade", speedHome},
};

}  // namespace backend
