#include <algorithm>
#include <cmath>

#include "backend/Layouts.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

constexpr int64_t kMostMembers = 30, kFoundingPrice = 80000;
enum Post { Member, Officer, Chairman };

// The stored record; null when the player is in none.
Json::Value* record(Call& call) {
  const std::string id = std::to_string(call.alliance());
  return at(call.world.data, "alliances", id).isObject() ? &call.world.data["alliances"][id] : nullptr;
}

Json::Value member(const Json::Value& account) {
  const Json::Value& user = at(account, "info", "u");
  const Json::Value& alliance = at(account, "info", "alliance");
  Json::Value entry;
  entry["id"] = at(account, "id");
  entry["name"] = at(user, "name");
  entry["level"] = at(user, "level");
  entry["viplv"] = at(user, "vip", "level");
  entry["wp"] = at(user, "warpoint");
  entry["po"] = at(alliance, "po");
  entry["donate"]["out"] = toInt(at(alliance, "out"));
  entry["donate"]["in"] = toInt(at(alliance, "in"));
  entry["ctv"] = toInt(at(alliance, "ctv"));
  entry["isNew"] = entry["rank"] = 0;
  return entry;
}

void addMessage(Json::Value& alliance, Call& call, int kind, Json::Value message = Json::objectValue) {
  message["c"] = kind;
  message["id"] = call.account["id"];
  message["lv"] = call.user["level"];
  message["viplv"] = call.user["vip"]["level"];
  message["name"] = call.user["name"];
  message["po"] = call.info["alliance"]["po"];
  message["t"] = call.now;
  Json::Value& list = alliance["messages"];
  if (!list.isArray()) list = Json::arrayValue;
  list.insert(0, message);
  if (list.size() > 50) list.resize(50);
}

// Technologies, donations and the running research, as the alliance's window reads them.
void addTechnology(Call& call, Json::Value& data, const Json::Value& alliance) {
  for (const char* key : {"s1", "s2", "s3", "s4", "s5", "s6", "s7", "s8"}) {
    Json::Value& skill = data["skill"][key];
    skill["level"] = toInt(at(alliance, "skill", key, "level"));
    skill["xp"] = toInt(at(alliance, "skill", key, "xp"));
    skill["ablevel"] = 3;
  }
  data["train"]["target"] = toText(at(alliance, "train", "target"));
  data["train"]["time"] = toInt(at(alliance, "train", "time"));
  for (const char* type : {"1", "2", "3", "4"}) {
    const int64_t given = toInt(at(call.account, "donated", type));
    data["donate"][type] = std::to_string(given) + (std::string(type) == "3" ? "-0" : "-5");
  }
  data["isfull"] = false;
  data["ctv"] = toInt(at(call.info, "alliance", "ctv"));
}

void finishResearch(Call& call, Json::Value& alliance) {
  const std::string target = toText(at(alliance, "train", "target"));
  if (target.empty() || toInt(alliance["train"]["time"]) > call.now) return;
  Json::Value& skill = into(alliance, "skill", target);
  const Json::Value& tech = at(call.tables().config, "allianceTech");
  addNumber(skill["xp"], toInt(at(tech, "train", "addxp")));
  const Json::Value& next = at(tech, "skill", target, std::to_string(toInt(skill["level"]) + 1));
  if (next.isObject() && toInt(at(next, "xp")) <= toInt(skill["xp"])) addNumber(skill["level"], 1);
  alliance["train"] = Json::objectValue;
}

Json::Value open(Call& call) {
  Json::Value data;
  if (Json::Value* own = record(call)) {
    finishResearch(call, *own);
    data["m"] = allianceFacts(call.world, call.alliance());
    data["m"]["po"] = call.info["alliance"]["po"];
    data["m"]["lsvt"] = toInt(at(call.info, "alliance", "lsvt"));
    addTechnology(call, data["m"], *own);
    return data;
  }
  data["o"] = Json::arrayValue;
  for (const std::string& id : call.world.data["alliances"].getMemberNames()) {
    data["o"].append(allianceFacts(call.world, toInt(Json::Value(id))));
  }
  return data;
}

Json::Value look(Call& call) {
  Json::Value data;
  data["info"] = allianceFacts(call.world, call.number("gid"));
  return data;
}

Json::Value search(Call& call) {
  Json::Value found = Json::objectValue;
  for (const Json::Value& alliance : call.world.data["alliances"]) {
    if (toText(at(alliance, "name")).find(call.text("name")) == std::string::npos) continue;
    found[std::to_string(found.size() + 1)] = allianceFacts(call.world, toInt(at(alliance, "id")));
  }
  return found;
}

void leave(Json::Value& info) {
  info["alliance"] = Json::objectValue;
  info["alliance"]["id"] = info["alliance"]["pic"] = info["alliance"]["po"] = 0;
  info["alliance"]["name"] = "";
}

void describe(Call& call, Json::Value& alliance) {
  for (const char* key : {"pic", "atype", "np"}) alliance[key] = call.number(key);
  alliance["desc"] = call.text("desc");
}

Json::Value found(Call& call) {
  Json::Value price;
  price["ra"] = kFoundingPrice;
  pay(call.user, price, call.flag("ifFillRes"));
  const int64_t id = call.world.newId();
  Json::Value& alliance = into(call.world.data, "alliances", std::to_string(id));
  alliance["id"] = id;
  alliance["name"] = call.text("name");
  alliance["anp"] = alliance["csv"] = 0;
  describe(call, alliance);
  joinAlliance(call.info, alliance, Chairman);
  Json::Value data;
  data["m"] = allianceFacts(call.world, id);
  return data;
}

Json::Value edit(Call& call) {
  Json::Value* own = record(call);
  if (!own || toInt(call.info["alliance"]["po"]) < Officer) {
    call.reply["c"] = 0;
    return done();
  }
  describe(call, *own);
  call.info["alliance"]["pic"] = (*own)["pic"];
  return done();
}

Json::Value apply(Call& call) {
  const std::string id = call.text("gid");
  Json::Value data = flagged(false);
  data["aFlag"] = false;
  data["info"]["id"] = 0;
  if (!at(call.world.data, "alliances", id).isObject() || call.alliance()) return data;
  Json::Value& alliance = call.world.data["alliances"][id];
  if (toInt(alliance["atype"]) != 1) {
    leaveApplication(call, alliance);
    data["flag"] = true;
    return data;
  }
  joinAlliance(call.info, alliance, Member);
  data["info"] = allianceFacts(call.world, toInt(alliance["id"]));
  return data;
}

Json::Value exit(Call& call) {
  leave(call.info);
  call.info["alliance"]["eat"] = call.now;
  return done();
}

// The member named by "targetuser", when the player may decide about members of this alliance.
Json::Value* managed(Call& call) {
  Json::Value* other = call.world.accountById(call.number("targetuser"));
  const bool may = other && toInt(call.info["alliance"]["po"]) >= Officer;
  return may && toInt(at(*other, "info", "alliance", "id")) == call.alliance() ? other : nullptr;
}

Json::Value kick(Call& call) {
  if (Json::Value* other = managed(call)) leave((*other)["info"]);
  return done();
}

Json::Value appoint(Call& call, Post post) {
  Json::Value* other = managed(call);
  if (!other || toInt(call.info["alliance"]["po"]) < post) return done();
  (*other)["info"]["alliance"]["po"] = post;
  if (post == Chairman) call.info["alliance"]["po"] = Officer;
  return done();
}

Json::Value appointMember(Call& call) { return appoint(call, Member); }
Json::Value appointOfficer(Call& call) { return appoint(call, Officer); }
Json::Value appointChairman(Call& call) { return appoint(call, Chairman); }

Json::Value decide(Call& call, bool accept) {
  Json::Value* own = record(call);
  Json::Value* other = call.world.accountById(call.number("targetuser"));
  if (!own || !other || toInt(call.info["alliance"]["po"]) < Officer) return done();
  for (Json::Value& message : (*own)["messages"]) {
    if (toInt(at(message, "c")) != 3 || toInt(at(message, "id")) != call.number("targetuser")) continue;
    message["accept"] = accept ? 1 : 2;
    message["tname"] = call.user["name"];
  }
  if (accept && !toInt(at(*other, "info", "alliance", "id"))) joinAlliance((*other)["info"], *own, Member);
  return done();
}

Json::Value accept(Call& call) { return decide(call, true); }
Json::Value refuse(Call& call) { return decide(call, false); }

Json::Value messages(Call& call) {
  Json::Value data;
  data["s"] = Json::objectValue;
  data["info"] = Json::arrayValue;
  if (Json::Value* own = record(call); own && (*own)["messages"].isArray()) data["info"] = (*own)["messages"];
  return data;
}

Json::Value askForTroops(Call& call) {
  Json::Value message;
  message["msg"] = call.text("msg");
  message["used"] = message["hd"] = 0;
  message["max"] = 20;
  message["tXp"] = 5;
  call.info["alliance"]["dt"] = call.now;
  if (Json::Value* own = record(call)) addMessage(*own, call, 11, message);
  return done();
}

Json::Value shareReplay(Call& call) {
  Json::Value message;
  message["battleId"] = call.number("battleId");
  message["tid"] = call.number("target");
  message["o"] = call.flag("o");
  if (Json::Value* own = record(call)) addMessage(*own, call, 5, message);
  call.info["alliance"]["lsvt"] = call.now;
  return done();
}

// "bds": {kind: {level: count}}
Json::Value donateTroops(Call& call) {
  const Json::Value& gift = at(call.params, "bds");
  Json::Value data = flagged(false);
  Json::Value* other = call.world.accountById(call.number("targetuser"));
  data["tid"] = call.number("targetuser");
  data["max"] = 20;
  if (!other || !gift.isObject() || gift.empty()) return data;
  int64_t given = 0;
  for (const std::string& kind : gift.getMemberNames()) {
    if (!gift[kind].isObject() || !at(call.info, "s", "soilders." + kind).isObject()) continue;
    for (const std::string& level : gift[kind].getMemberNames()) {
      Json::Value& stock = call.info["s"]["soilders." + kind]["_c"];
      const int64_t count = std::clamp<int64_t>(toInt(gift[kind][level]), 0, toInt(stock));
      stock = toInt(stock) - count;
      addNumber(into((*other)["info"], "alliance", "s", kind)[level], count);
      given += count;
    }
  }
  data["flag"] = given > 0;
  data["bds"] = gift;
  data["addXp"] = 5 * given;
  data["bfull"] = false;
  data["used"] = given;
  addNumber(call.info["alliance"]["out"], given);
  addExperience(call.tables(), call.user, 5 * given);
  return data;
}

Json::Value enemies(Call& call) {
  Json::Value data = Json::objectValue;
  for (const Json::Value& alliance : call.world.data["alliances"]) {
    if (toInt(at(alliance, "id")) == call.alliance()) continue;
    Json::Value& entry = data[std::to_string(data.size() + 1)];
    for (const char* key : {"id", "name", "pic"}) entry[key] = at(alliance, key);
    entry["v"] = 3;
    entry["s"] = 2;
    entry["f"] = entry["fc"] = 1;
  }
  return data;
}

Json::Value noNews(Call&) { return flagged(false); }

// What the n-th unit of a type costs; each costs more than the one before.
int64_t unitPrice(const std::string& type, int64_t n) {
  const double step = static_cast<double>(n);
  if (type == "3") return n > 11 ? 1000 : static_cast<int64_t>(std::ceil(std::pow(1.8, step)));
  if (type == "4") return static_cast<int64_t>(std::ceil(std::pow(1.6, step) * 10)) * 10;
  return static_cast<int64_t>(std::ceil(std::pow(1.6, step + 1) * 8)) * 1000;
}

// Types 1 to 4: ra, rb, gold, credit.
Json::Value donate(Call& call) {
  Json::Value* own = record(call);
  const std::string type = call.text("tid");
  const Json::Value& unit = at(call.tables().config, "allianceTech", "donate", type);
  const int64_t count = std::clamp<int64_t>(call.number("num"), 1, 50);
  if (!own || !unit.isObject()) return done();
  const char* kPaid[] = {"ra", "rb", "gold", "credit"};
  Json::Value& stock = call.user[kPaid[toInt(Json::Value(type)) - 1]];
  Json::Value& given = into(call.account, "donated")[type];
  for (int64_t i = 0; i < count; ++i) {
    stock = std::max<int64_t>(0, toInt(stock) - unitPrice(type, toInt(given)));
    addNumber(given, 1);
  }
  addNumber(call.info["alliance"]["ctv"], count * toInt(at(unit, "ctv")));
  addNumber((*own)["csv"], count * toInt(at(unit, "csv")));
  return done();
}

Json::Value research(Call& call) {
  Json::Value* own = record(call);
  const std::string skill = call.text("sid");
  const Json::Value& tech = at(call.tables().config, "allianceTech");
  if (!own || !at(tech, "skill", skill).isObject()) return done();
  const int64_t level = toInt(at(*own, "skill", skill, "level")) + 1;
  Json::Value& ctv = call.info["alliance"]["ctv"];
  ctv = std::max<int64_t>(0, toInt(ctv) - toInt(at(tech, "skill", skill, std::to_string(level), "ctv")));
  (*own)["train"]["target"] = skill;
  (*own)["train"]["time"] = call.now + toInt(at(tech, "train", "t"));
  return done();
}

Json::Value finishResearchNow(Call& call) {
  Json::Value* own = record(call);
  if (!own) return done();
  payGold(call.user, goldForTime(toInt(at(*own, "train", "time")) - call.now));
  into(*own, "train")["time"] = call.now;
  finishResearch(call, *own);
  return done();
}

// The alliance's own base: one building of each kind.
Json::Value enterHome(Call& call) {
  Json::Value data;
  Json::Value* own = record(call);
  data["u"] = call.user;
  data["u"]["po"] = call.info["alliance"]["po"];
  data["u"]["csv"] = own ? toInt(at(*own, "csv")) : 0;
  data["u"]["ctv"] = toInt(at(call.info, "alliance", "ctv"));
  data["u"]["ctvlimit"] = 100;
  data["x"] = data["b"] = Json::objectValue;
  if (!own) return data;
  if (!at(*own, "base").isObject()) (*own)["base"] = allianceBase(call.tables());
  for (Json::Value& category : (*own)["base"]) {
    for (Json::Value& kind : category) {
      for (Json::Value& building : kind["_ab"]) {
        if (toInt(building["status"]) != 2 || toInt(building["st"]) > call.now) continue;
        addNumber(building["level"], 1);
        building["status"] = building["start"] = building["st"] = 0;
      }
    }
  }
  data["b"] = (*own)["base"];
  return data;
}

Json::Value* homeBuilding(Call& call) {
  Json::Value* own = record(call);
  const std::string category = call.category(), name = call.text("name"), bid = call.text("bid");
  if (!own || !at(*own, "base", category, name, "_ab", bid).isObject()) return nullptr;
  return &(*own)["base"][category][name]["_ab"][bid];
}

Json::Value upgradeHome(Call& call) {
  Json::Value* building = homeBuilding(call);
  if (!building) return done();
  const Json::Value& row =
      call.tables().building(call.category(), call.text("name"), toInt((*building)["level"]) + 1);
  Json::Value& csv = (*record(call))["csv"];
  csv = std::max<int64_t>(0, toInt(csv) - toInt(at(row, "csv")));
  (*building)["status"] = 2;
  (*building)["start"] = call.now;
  (*building)["st"] = call.now + toInt(at(row, "time"));
  return done();
}

Json::Value speedHome(Call& call) {
  if (Json::Value* building = homeBuilding(call)) {
    payGold(call.user, goldForTime(toInt((*building)["st"]) - call.now));
    (*building)["st"] = call.now;
  }
  return done();
}

}  // namespace

void leaveApplication(Call& call, Json::Value& alliance) {
  for (const Json::Value& old : at(alliance, "messages")) {
    const bool waits = toInt(at(old, "c")) == 3 && toInt(at(old, "accept")) == 0;
    if (waits && toInt(at(old, "id")) == toInt(call.account["id"])) return;
  }
  Json::Value message;
  message["msg"] = call.text("msg");
  message["accept"] = 0;
  addMessage(alliance, call, 3, message);
}

Json::Value allianceFacts(World& world, int64_t id) {
  const Json::Value& alliance = at(world.data, "alliances", std::to_string(id));
  Json::Value facts;
  for (const char* key : {"id", "name", "pic", "atype", "np", "anp", "desc"}) facts[key] = at(alliance, key);
  facts["maxmn"] = kMostMembers;
  facts["mds"] = Json::objectValue;
  for (const Json::Value& account : world.data["accounts"]) {
    if (id && toInt(at(account, "info", "alliance", "id")) == id) {
      facts["mds"][std::to_string(facts["mds"].size() + 1)] = member(account);
    }
  }
  facts["mn"] = facts["mds"].size();
  return facts;
}

const std::vector<Action> kAllianceActions = {
    {"alliance.initAlliance", open},
    {"alliance.getAllianceInfo", look},
    {"alliance.findAlliance", search},
    {"alliance.createAlliance", found},
    {"alliance.modAllianceInfo", edit},
    {"alliance.joinAlliance", apply},
    {"alliance.exitAlliance", exit},
    {"alliance.acceptJoinAlliance", accept},
    {"alliance.refuseJoinAlliance", refuse},
    {"alliance.kickAllianceMember", kick},
    {"alliance.appointMember", appointMember},
    {"alliance.appointOfficial", appointOfficer},
    {"alliance.appointPresident", appointChairman},
    {"alliance.applyBastion", askForTroops},
    {"alliance.donateBastion", donateTroops},
    {"active.getA245Bastion", donateTroops},
    {"alliance.getAllianceMsg", messages},
    {"alliance.checkWhetherHaveNewMsg", noNews},
    {"alliance.shareBattleVideo", shareReplay},
    {"alliance.initFcList", enemies},
    {"alliance.donateTech", donate},
    {"alliance.trainAllianceSkill", research},
    {"alliance.speedTrainSkill", finishResearchNow},
    {"alliance.initAllianceBasement", enterHome},
    {"alliance.upgradeAllianceBuild", upgradeHome},
    {"alliance.speedAllianceUpgrade", speedHome},
};

}  // namespace backend
