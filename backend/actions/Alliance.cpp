/*
 * Handles what players do with alliances: founding, joining, posts, messages, and troops lent to
 * each other. Membership stands only in each account's "alliance" record; the alliance itself
 * holds its description and messages, and its member list is gathered from the accounts whenever
 * it is needed. Handlers first check rights and room, answer with a refusal if something stands
 * against the action, and only then change records. Applications and calls for troops are messages
 * whose state later handlers look up and alter.
 */
#include <algorithm>

#include "backend/Chronicle.h"
#include "backend/Neighbours.h"
#include "backend/Records.h"
#include "backend/actions/Alliance.h"

namespace backend {

namespace {

// One giver can add five units to a call, which brings him 25 experience at most.
constexpr int64_t kMostMembers = 30, kFoundingPrice = 80000, kMostDonations = 5, kDonationXp = 5;
constexpr int kApplication = 3, kSharedReplay = 5, kCallForTroops = 11;  // kinds of messages
enum Answer { kPending, kAccepted, kRefused, kNoRoom };                  // to an application
// The order counts, as posts are compared by size. Member must stay 0, the value that leave()
// writes.
enum Post { Member, Officer, Chairman };

// Why an action is refused: the game has a text for each reason.
enum Refusal {
  kGone = 1,
  kFull = 2,
  kNoRight = 4,
  kTaken = 5,
  kExpired = 7,
  kNameTaken = 8,
  kLeadsStill = 9
};
// The reason travels inside the reply's data as "eid"; the reply's own "c" is left alone.
Json::Value refusal(Refusal reason) {
  Json::Value data;
  data["eid"] = reason;
  return data;
}

int64_t postOf(const Json::Value& account) { return toInt(at(account, "info", "alliance", "po")); }
// This builds the full facts and so walks through all accounts; keep it out of loops.
int64_t membersOf(World& world, int64_t id) { return toInt(allianceFacts(world, id)["mn"]); }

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

// The answer has one of two shapes: "m" with the player's own alliance, or "o" with the list of
// all alliances for a player who has none.
Json::Value open(Call& call) {
  Json::Value data;
  if (ownAlliance(call)) {
    data["m"] = allianceFacts(call.world, call.alliance());
    data["m"]["po"] = call.info["alliance"]["po"];
    data["m"]["lsvt"] = toInt(at(call.info, "alliance", "lsvt"));
    describeTechnology(call, data["m"]);
    return data;
  }
  data["o"] = Json::arrayValue;
  for (const std::string& id : call.world.data["alliances"].getMemberNames()) {
    data["o"].append(allianceFacts(call.world, toInt(Json::Value(id))));
  }
  return data;
}

Json::Value look(Call& call) {
  if (!at(call.world.data, "alliances", call.text("gid")).isObject()) return refusal(kGone);
  Json::Value data;
  data["info"] = allianceFacts(call.world, call.number("gid"));
  return data;
}

Json::Value search(Call& call) {
  Json::Value found = Json::objectValue;
  for (const Json::Value& alliance : call.world.data["alliances"]) {
    // Any part of the name will do, in the same case, and an empty search text finds every
    // alliance. Hits are numbered from "1".
    if (toText(at(alliance, "name")).find(call.text("name")) == std::string::npos) continue;
    found[std::to_string(found.size() + 1)] = allianceFacts(call.world, toInt(at(alliance, "id")));
  }
  return found;
}

// A player who leaves keeps the allies' troops in his bastion and the time of his last call for them.
void leave(Json::Value& info) {
  Json::Value& alliance = info["alliance"];
  // The id of 0 is what ends the membership, since no list in the alliance needs to be changed.
  // The keys not named here outlast it.
  for (const char* key : {"id", "pic", "po", "ctv", "in", "out"}) alliance[key] = 0;
  alliance["name"] = "";
  for (Json::Value& skill : into(alliance, "skill")) skill["level"] = skill["xp"] = 0;
}

// Shared by founding and editing. The name is not among these fields, so an alliance keeps the one
// it was founded with.
void describe(Call& call, Json::Value& alliance) {
  for (const char* key : {"pic", "atype", "np"}) alliance[key] = call.number(key);
  alliance["desc"] = call.text("desc");
}

Json::Value found(Call& call) {
  if (call.alliance()) {
    call.reply["c"] = -501;
    return done();
  }
  // All checks come before pay(), so that a refused founding costs nothing. Names clash only when
  // they are equal letter for letter.
  for (const Json::Value& other : call.world.data["alliances"])
    if (toText(at(other, "name")) == call.text("name")) return refusal(kNameTaken);
  Json::Value price;
  price["ra"] = kFoundingPrice;
  pay(call.user, price, call.flag("ifFillRes"));
  const int64_t id = call.world.newId();
  Json::Value& alliance = into(call.world.data, "alliances", std::to_string(id));
  alliance["id"] = id;
  alliance["name"] = call.text("name");
  alliance["csv"] = 0;
  describe(call, alliance);
  joinAlliance(call.info, alliance, Chairman);
  tell(call.world, id, News::Founded, call.account);
  Json::Value data;
  data["m"] = allianceFacts(call.world, id);
  return data;
}

Json::Value edit(Call& call) {
  Json::Value* own = ownAlliance(call);
  if (!own || postOf(call.account) < Chairman) return refusal(kNoRight);
  describe(call, *own);
  // The picture is held in the player's own record as well, so his copy has to follow.
  call.info["alliance"]["pic"] = (*own)["pic"];
  tell(call.world, call.alliance(), News::Changed, call.account);
  return done();
}

Json::Value apply(Call& call) {
  const std::string id = call.text("gid");
  Json::Value data = flagged(false);
  data["aFlag"] = false;
  data["info"]["id"] = 0;
  if (!at(call.world.data, "alliances", id).isObject()) return refusal(kGone);
  Json::Value& alliance = call.world.data["alliances"][id];
  // These cases are answered with "flag" false instead of a reason: the player has an alliance
  // already, the alliance is of type 3, or he has fewer war points than its "np".
  if (call.alliance() || toInt(alliance["atype"]) == 3 ||
      toInt(call.user["warpoint"]) < toInt(alliance["np"]))
    return data;
  if (membersOf(call.world, call.number("gid")) >= kMostMembers) return refusal(kFull);
  // Type 1 lets a player in at once; with the other types that get this far he only leaves an
  // application.
  if (toInt(alliance["atype"]) != 1) {
    // Asked before the application is left, or it would be true every time: "aFlag" tells whether
    // one was waiting already.
    data["aFlag"] = hasApplied(call.account, alliance);
    leaveApplication(call, alliance);
    data["flag"] = true;
    return data;
  }
  joinAlliance(call.info, alliance, Member);
  // call.alliance() reads the player's record, so it names the new alliance only after he has
  // joined.
  tell(call.world, call.alliance(), News::Joined, call.account);
  data["info"] = allianceFacts(call.world, toInt(alliance["id"]));
  return data;
}

// An alliance ends with its last member.
Json::Value exit(Call& call) {
  // A chairman can go only as the last member; otherwise he must first hand over his post with
  // appointChairman.
  if (membersOf(call.world, call.alliance()) == 1)
    call.world.data["alliances"].removeMember(std::to_string(call.alliance()));
  else if (postOf(call.account) == Chairman)
    return refusal(kLeadsStill);
  // The news must be told before leave(), which sets the id that call.alliance() reads to 0.
  tell(call.world, call.alliance(), News::Left, call.account);
  leave(call.info);
  call.info["alliance"]["eat"] = call.now;
  return done();
}

// The member named by "targetuser", when the player stands above him.
Json::Value* managed(Call& call) {
  Json::Value* other = call.world.accountById(call.number("targetuser"));
  // Strictly above: an officer reaches members but no other officer, and nobody reaches himself.
  const bool may = other && postOf(call.account) > postOf(*other);
  return may && allianceOf(*other) == call.alliance() ? other : nullptr;
}

Json::Value kick(Call& call) {
  Json::Value* other = managed(call);
  if (!other) return refusal(kNoRight);
  tell(call.world, call.alliance(), News::Expelled, *other, toText(call.user["name"]));
  leave((*other)["info"]);
  return done();
}

Json::Value appoint(Call& call, Post post) {
  Json::Value* other = managed(call);
  // Nobody can give a post higher than his own. An officer may thus raise a member to officer, but
  // only the chairman can name a chairman.
  if (!other || postOf(call.account) < post) return refusal(kNoRight);
  (*other)["info"]["alliance"]["po"] = post;
  // The old chairman steps down in the same action, so the alliance never has two.
  if (post == Chairman) call.info["alliance"]["po"] = Officer;
  // A fall back to plain member is not announced.
  if (post != Member)
    tell(call.world, call.alliance(), post == Chairman ? News::MadeChairman : News::MadeOfficer, *other,
         toText(call.user["name"]));
  return done();
}

Json::Value appointMember(Call& call) { return appoint(call, Member); }
Json::Value appointOfficer(Call& call) { return appoint(call, Officer); }
Json::Value appointChairman(Call& call) { return appoint(call, Chairman); }

Json::Value decide(Call& call, bool accept) {
  Json::Value* own = ownAlliance(call);
  Json::Value* other = call.world.accountById(call.number("targetuser"));
  if (!own || postOf(call.account) < Officer) return refusal(kNoRight);
  if (!other) return refusal(kExpired);
  const bool full = membersOf(call.world, call.alliance()) >= kMostMembers, taken = allianceOf(*other) != 0;
  // A refusal, or an applicant who has an alliance by now, counts before the question of room.
  // With 30 members an accepted applicant without an alliance gets kNoRoom.
  const Answer answer = !accept || taken ? kRefused : full ? kNoRoom : kAccepted;
  // Every application of his that still waits gets the answer; those decided earlier keep theirs.
  for (Json::Value& message : (*own)["messages"]) {
    const bool waits = toInt(at(message, "c")) == kApplication && toInt(at(message, "accept")) == kPending;
    if (!waits || toInt(at(message, "id")) != call.number("targetuser")) continue;
    message["accept"] = answer;
    message["tname"] = call.user["name"];
  }
  if (answer == kAccepted) joinAlliance((*other)["info"], *own, Member);
  // The application has been closed as refused by now, but the one who accepted it learns the true
  // reason.
  if (accept && taken) return refusal(kTaken);
  return answer == kNoRoom ? refusal(kFull) : done();
}

Json::Value accept(Call& call) { return decide(call, true); }
Json::Value refuse(Call& call) { return decide(call, false); }

// How many units he has given for a call, and the experience that they have brought him.
void tellGiver(Json::Value& data, int64_t given) {
  data["hd"] = given;
  data["tXp"] = kDonationXp * given;
}

// The reply's "s" are the troops that have come since the game last heard of them.
Json::Value messages(Call& call) {
  answerCall(call.world, call.account);
  // haveNews() compares the newest message with this time.
  call.account["messagesRead"] = call.now;
  Json::Value data;
  // Moves the troops out of the account, so that each arrival is reported once. They are in his
  // bastion already, as donateTroops() books them in both places.
  call.account.removeMember("arrived", &data["s"]);
  data["info"] = Json::arrayValue;
  // A copy, so the changes below touch the reply and not the stored messages.
  if (Json::Value* own = ownAlliance(call); own && (*own)["messages"].isArray())
    data["info"] = (*own)["messages"];
  for (Json::Value& message : data["info"]) {
    // Each player sees only how much he has given himself; the list of all givers is taken out of
    // the reply.
    if (toInt(at(message, "c")) == kCallForTroops)
      tellGiver(message, toInt(at(message, "givers", toText(call.account["id"]))));
    message.removeMember("givers");
  }
  return data;
}

Json::Value shareReplay(Call& call) {
  Json::Value message;
  message["battleId"] = call.number("battleId");
  message["tid"] = call.number("target");
  message["o"] = call.flag("o");
  if (const Json::Value* other = call.world.accountById(call.number("target")))
    message["tname"] = at(*other, "info", "u", "name");
  if (Json::Value* own = ownAlliance(call)) addMessage(*own, call.account, kSharedReplay, call.now, message);
  // The time is noted even when there was no alliance to share the replay with.
  call.info["alliance"]["lsvt"] = call.now;
  return done();
}

// --- Troops for each other

int64_t roomForAllies(const Tables& tables, const Json::Value& info) {
  return bastionRoom(tables, info) + static_cast<int64_t>(technology(tables, info, kRoomForAllies));
}

// A member's last call for troops; null without one.
Json::Value* callOf(Json::Value& alliance, const Json::Value& account) {
  // The first match is enough, because askForTroops() removes a player's old call before it adds
  // the new one.
  for (Json::Value& message : alliance["messages"]) {
    if (toInt(at(message, "c")) == kCallForTroops && toInt(at(message, "id")) == toInt(at(account, "id")))
      return &message;
  }
  return nullptr;
}

Json::Value askForTroops(Call& call) {
  Json::Value* own = ownAlliance(call);
  if (!own) return done();
  Json::Value others = Json::arrayValue;
  const Json::Value* before = callOf(*own, call.account);
  for (const Json::Value& message : (*own)["messages"]) {
    // Compared by address, so the loop must run over the very array that callOf() searched. The
    // old call's "givers" go with it, and everyone may give five units again. After the array is
    // replaced, `before` points to nothing valid.
    if (&message != before) others.append(message);
  }
  (*own)["messages"] = others;

  Json::Value message;
  message["msg"] = call.text("msg");
  // Both numbers show the bastion at the time of the call; donateTroops() renews them with each
  // gift.
  message["used"] = housedAllies(call.tables(), call.info);
  message["max"] = roomForAllies(call.tables(), call.info);
  call.info["alliance"]["dt"] = call.now;
  addMessage(*own, call.account, kCallForTroops, call.now, message);
  return done();
}

// A request gives one unit: "bds" is {kind: {level: 1}}.
Json::Value donateTroops(Call& call) {
  const Json::Value& gift = at(call.params, "bds");
  Json::Value data = flagged(false);
  data["tid"] = call.number("targetuser");
  Json::Value* own = ownAlliance(call);
  Json::Value* other = call.world.accountById(call.number("targetuser"));
  // The call is looked up among the giver's own alliance's messages, so a call made elsewhere is
  // not found. Nobody can answer his own.
  Json::Value* asked = own && other && other != &call.account ? callOf(*own, *other) : nullptr;
  const std::string kind = keysOf(gift).empty() ? "" : keysOf(gift).front();
  // Without a call, a level in the gift, or a unit of that kind in the giver's stock, nothing is
  // touched.
  if (!asked || keysOf(at(gift, kind)).empty() || toInt(at(call.info, "s", "soilders." + kind, "_c")) < 1)
    return data;

  Json::Value& receiver = (*other)["info"];
  // Counted for each giver within this one call. The entry is made even if the unit then finds no
  // room.
  Json::Value& given = into(*asked, "givers")[toText(call.account["id"])];
  const int64_t room = roomForAllies(call.tables(), receiver);
  // The whole unit must fit: with 18 of 20 places taken, one that needs 5 is turned away although
  // 2 are free.
  const bool full = housedAllies(call.tables(), receiver) + housingOf(call.tables(), kind) > room;
  // When this fails nobody's troops change, yet the reply still tells the count and the room, with
  // "flag" false.
  if (!full && toInt(given) < kMostDonations) {
    addNumber(given, 1);
    addNumber(call.info["s"]["soilders." + kind]["_c"], -1);
    // "s" is what the bastion holds, "arrived" what the receiver's game has yet to hear of;
    // messages() empties only the latter.
    for (Json::Value* troops : {&into(receiver, "alliance", "s"), &into(*other, "arrived")})
      addNumber(into(*troops, kind)[keysOf(gift[kind]).front()], 1);
    addNumber(receiver["alliance"]["in"], 1);
    addNumber(call.info["alliance"]["out"], 1);
    addExperience(call.tables(), call.user, kDonationXp);
    data["flag"] = true;
    data["bds"] = gift;
    data["addXp"] = kDonationXp;
  }
  tellGiver(data, toInt(given));
  // Judged before the unit was added: it says that this one found no room, not that the bastion is
  // full now.
  data["bfull"] = full;
  data["max"] = (*asked)["max"] = room;
  data["used"] = (*asked)["used"] = housedAllies(call.tables(), receiver);
  return data;
}

// From the members' battle logs: "s" counts their attacks on an alliance, "f" its attacks on them.
Json::Value enemies(Call& call) {
  // In "dm" a member attacked, so the rival is the battle's "dmalliance"; in "df" he was attacked,
  // and the rival is its "alliance".
  constexpr struct {
    const char *log, *side, *count;
  } kFights[] = {{.log = "dm", .side = "dmalliance", .count = "s"},
                 {.log = "df", .side = "alliance", .count = "f"}};
  Json::Value data = Json::objectValue;
  for (const Json::Value& account : call.world.data["accounts"]) {
    if (!call.alliance() || allianceOf(account) != call.alliance()) continue;
    for (const auto& [log, side, count] : kFights) {
      for (const Json::Value& battle : at(account, "reports", log)) {
        const Json::Value& rival = at(call.world.data, "alliances", toText(at(battle, "d", side, "id")));
        // Rivals that have since ended are left out, and so are fights within the alliance.
        if (!rival.isObject() || toInt(rival["id"]) == call.alliance()) continue;
        Json::Value& entry = data[toText(rival["id"])];
        for (const char* key : {"id", "name", "pic"}) entry[key] = rival[key];
        addNumber(entry["v"], 1);
        addNumber(entry[count], 1);
        // Reckoned anew after each battle, so the last one leaves the right value: 2 attacks
        // suffered and 1 made give "v" 3 and "fc" 1.
        entry["fc"] = toInt(entry["f"]) > toInt(entry["s"]) ? 1 : 0;
      }
    }
  }
  return data;
}

Json::Value haveNews(Call& call) {
  const Json::Value* own = ownAlliance(call);
  const Json::Value& messages = own ? at(*own, "messages") : Json::Value::nullSingleton();
  // Only the first message is looked at, which relies on the newest standing in front.
  const bool unread =
      !messages.empty() && toInt(at(messages[0], "t")) > toInt(at(call.account, "messagesRead"));
  return flagged(unread || !at(call.account, "arrived").empty());
}

}  // namespace

Json::Value* ownAlliance(Call& call) {
  const std::string id = std::to_string(call.alliance());
  // Looked up with at() first, because [] would create an empty alliance for a player who has
  // none. Handlers take null to mean no alliance.
  return at(call.world.data, "alliances", id).isObject() ? &call.world.data["alliances"][id] : nullptr;
}

int64_t housingOfAll(const Tables& tables, const Json::Value& troops) {
  int64_t housed = 0;
  for (const std::string& kind : keysOf(troops))
    for (const Json::Value& count : at(troops, kind)) housed += toInt(count) * housingOf(tables, kind);
  return housed;
}

int64_t housedAllies(const Tables& tables, const Json::Value& info) {
  return housingOfAll(tables, at(info, "alliance", "s"));
}

bool hasApplied(const Json::Value& account, const Json::Value& alliance) {
  const Json::Value& messages = at(alliance, "messages");
  return std::any_of(messages.begin(), messages.end(), [&](const Json::Value& message) {
    // Only a waiting application counts, so a player who was refused can apply again.
    return toInt(at(message, "c")) == kApplication && toInt(at(message, "accept")) == 0 &&
           toInt(at(message, "id")) == toInt(at(account, "id"));
  });
}

void leaveApplication(Call& call, Json::Value& alliance) {
  // A second application is dropped while the first one waits, which keeps its text.
  if (hasApplied(call.account, alliance)) return;
  Json::Value message;
  message["msg"] = call.text("msg");
  message["accept"] = kPending;
  addMessage(alliance, call.account, kApplication, call.now, message);
}

Json::Value allianceFacts(World& world, int64_t id) {
  const Json::Value& alliance = at(world.data, "alliances", std::to_string(id));
  Json::Value facts;
  for (const char* key : {"id", "name", "pic", "atype", "np", "desc"}) facts[key] = at(alliance, key);
  facts["maxmn"] = kMostMembers;
  facts["mds"] = Json::objectValue;
  std::vector<Json::Value> members;
  for (const Json::Value& account : world.data["accounts"]) {
    // Without the check of id, a question about alliance 0 would list every player who has none.
    if (id && allianceOf(account) == id) members.push_back(member(account));
  }
  // Most war points first; players with equal points stay in the order of the accounts. The key
  // "1" below is thus the strongest member.
  std::ranges::stable_sort(members, std::greater(), [](const Json::Value& one) { return toInt(one["wp"]); });
  for (size_t i = 0; i < members.size(); ++i) facts["mds"][std::to_string(i + 1)] = members[i];
  facts["mn"] = facts["mds"].size();
  facts["anp"] = 0;
  // The alliance's "anp" is the sum of its members' war points, 0 without members.
  for (const Json::Value& one : members) addNumber(facts["anp"], toInt(one["wp"]));
  return facts;
}

// In this namespace `open` and `exit` are the handlers above, which hide the C functions of those
// names.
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
    {"alliance.getAllianceMsg", messages},
    {"alliance.checkWhetherHaveNewMsg", haveNews},
    {"alliance.shareBattleVideo", shareReplay},
    {"alliance.initFcList", enemies},
};

}  // namespace backend
