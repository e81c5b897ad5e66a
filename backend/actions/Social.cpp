// Notices, friends, names, gift codes and rankings.
#include <algorithm>

#include "backend/Calendar.h"
#include "backend/Records.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

// The index is the place less one. The length also decides how many places closeChampionship pays
// and how many prizes alliances lists.
constexpr int kChampionshipGold[] = {150, 100, 50};  // for each member who took part

// The game asks for them when it has built the base: the log-in's answer has arrived, and with it the attacks
// suffered, which are shown once.
Json::Value notices(Call& call) {
  call.info.removeMember("m");
  Json::Value data;
  Json::Value& notice = data["fun"]["notice"];
  notice["flag"] = toBool(at(call.account, "noticeRead"));
  notice["d"]["1"]["title"] = "The harbour is open";
  notice["d"]["1"]["c"] = "Ships come in every morning. Look after your walls, and after your neighbours.";
  return data;
}

Json::Value noticeRead(Call& call) {
  call.account["noticeRead"] = true;
  return done();
}

Json::Value friends(Call& call) {
  Json::Value data = Json::arrayValue;
  const Json::Value& ids = at(call.params, "fids");
  if (!ids.isArray()) return data;
  for (const Json::Value& id : ids) {
    const Json::Value& account = at(call.world.data, "accounts", toText(id));
    // Ids without an account are left out, so the answer can be shorter than the request. The size
    // of this answer is what achievement "a21" measures.
    if (!account.isObject()) continue;
    const Json::Value& user = at(account, "info", "u");
    Json::Value row;
    row["fid"] = id;
    row["id"] = at(account, "id");
    row["shield"] = "";
    for (const char* key : {"name", "warpoint", "level"}) row[key] = at(user, key);
    for (const char* key : {"id", "pic", "name"}) row["alliance"][key] = at(account, "info", "alliance", key);
    data.append(row);
  }
  return data;
}

Json::Value shield(Call& call) {
  into(call.info, "shieldChat", "list")[call.text("fid")] = call.now;
  return done();
}

Json::Value rename(Call& call) {
  if (call.text("name").empty()) return done();
  // The record keeps how many names were changed and the gold price of another change. The first
  // change is free; later ones take a rename card if there is one, and gold otherwise.
  Json::Value& record = into(call.info, "fun", "changename");
  Json::Value& cards = into(call.info, "g", "rename", "r1")["1"];
  // A call with isNewTask set changes the name without a cost and without being counted.
  if (!call.flag("isNewTask")) {
    if (toInt(record["c"]) > 0 && toInt(cards) > 0) {
      addNumber(cards, -1);
    } else if (toInt(record["c"]) > 0) {
      payGold(call.user, toInt(record["gold"]));
    }
    addNumber(record["c"], 1);
  }
  call.user["name"] = call.text("name");
  return done();
}

Json::Value country(Call& call) {
  call.account["country"] = call.number("country");
  return done();
}

// "harbour" is worth something once; "msg" names what is wrong with any other code.
Json::Value giftCode(Call& call) {
  Json::Value data;
  const bool known = call.text("cdkey") == "harbour";
  const bool used = toBool(at(call.account, "codeUsed"));
  // 1 stands for an unknown code, 2 for one already used and 0 for success. An unknown code gives
  // 1 even if the gift was taken before.
  data["msg"] = !known ? 1 : used ? 2 : 0;
  data["r"] = Json::arrayValue;
  if (!known || used) return data;
  // The mark is kept on the account, so the gift is given once for each account.
  call.account["codeUsed"] = true;
  data["r"].append(reward("user.gold", 50));
  giveAll(call.world, call.info, data["r"]);
  return data;
}

Json::Value reportChat(Call&) { return flagged(true); }

// At the next log-in the player gets a new account.
Json::Value deleteUser(Call& call) {
  call.account["deleted"] = true;
  return flagged(true);
}

// What an account counts in the three lists: war points, attacks won, defences won.
int64_t score(const Json::Value& account, int list) {
  // War points lie in the player's info, while the two battle counts lie on the account itself.
  return toInt(list == 1 ? at(account, "info", "u", "warpoint")
                         : at(account, list == 2 ? "attacksWon" : "defencesWon"));
}

// Puts the rows under `all`, sorted by their "v", and the one with the own id once more under `own`.
Json::Value ranking(std::vector<Json::Value> rows, const char* all, const char* own, int64_t ownId) {
  // Highest first. Rows with equal values keep the order they came in and still get different
  // places: values 30, 50, 50 put the two fifties at "1" and "2" and the 30 at "3".
  std::ranges::stable_sort(rows, std::greater(), [](const Json::Value& row) { return toInt(at(row, "v")); });
  Json::Value list;
  // Set beforehand so that a player or alliance without a row gets an empty object.
  // closeChampionship takes that as having no place.
  list[own] = Json::objectValue;
  for (size_t i = 0; i < rows.size(); ++i) {
    list[all][std::to_string(i + 1)] = rows[i];
    // The own row is stored under its place, so the key alone tells the rank.
    if (toInt(at(rows[i], "id")) == ownId) list[own][std::to_string(i + 1)] = rows[i];
  }
  return list;
}

Json::Value players(Call& call) {
  Json::Value data;
  for (const int list : {1, 2, 3}) {
    std::vector<Json::Value> rows;
    for (const Json::Value& account : call.world.data["accounts"]) {
      const Json::Value& user = at(account, "info", "u");
      Json::Value& row = rows.emplace_back();
      row["id"] = at(account, "id");
      row["v"] = score(account, list);
      row["l"] = at(user, "level");
      row["n"] = at(user, "name");
      row["viplv"] = at(user, "vip", "level");
    }
    // The three lists use the same rows but for "v", and each is sorted by itself.
    data[std::to_string(list)] = ranking(rows, "o", "m", toInt(call.account["id"]));
  }
  return data;
}

Json::Value allianceRow(World& world, int64_t id, int list) {
  const Json::Value facts = allianceFacts(world, id);
  Json::Value row;
  for (const char* key : {"id", "pic", "name", "mn", "maxmn", "atype"}) row[key] = at(facts, key);
  // List 1 takes the alliance's own figure from its facts. The other two start at 0 and add up the
  // scores of its members below.
  row["v"] = list == 1 ? toInt(at(facts, "anp")) : 0;
  for (const Json::Value& account : world.data["accounts"]) {
    if (list != 1 && allianceOf(account) == id) addNumber(row["v"], score(account, list));
  }
  row["rank"] = 0;
  return row;
}

Json::Value alliances(Call& call) {
  Json::Value data;
  for (const int list : {1, 2, 3}) {
    std::vector<Json::Value> rows;
    for (const Json::Value& alliance : call.world.data["alliances"])
      rows.push_back(allianceRow(call.world, toInt(at(alliance, "id")), list));
    // A player without an alliance should match no row, and the own part then stays empty.
    data[std::to_string(list)] = ranking(rows, "a", "ma", call.alliance());
  }
  // Dates and prizes are added to the first list while a league round runs; otherwise "active" is
  // absent.
  if (const Season league(call.world, "league"); league.runs()) {
    Json::Value& event = data["1"]["active"];
    league.writeDates(event);
    for (const int gold : kChampionshipGold) {
      // The size is read before the new entry is made, so the places come out as "1", "2" and "3".
      const std::string place = std::to_string(event["r"].size() + 1);
      event["r"][place] = reward("user.gold", gold);
    }
  }
  return data;
}

Json::Value invitations(Call& call) {
  into(call.info, "fun")["shield"] = call.text("type");
  return done();
}

Json::Value guideStep(Call& call) {
  Json::Value& guide = into(call.info, "fun", "guide");
  // The credit is paid while "f1" is still set. The line below clears it, so this check must come
  // first or the reward would never be paid.
  if (call.text("type") == "f1" && toBool(guide["f1"])) addNumber(call.user["credit"], 1500);
  // "f3": the shop's categories with new goods, each by itself.
  (call.text("type") == "f3" ? into(guide, "f3")[call.text("cid")] : guide[call.text("type")]) = false;
  return done();
}

}  // namespace

void enterChampionship(Call& call) {
  // The earlier entry is settled first, because the new round number would overwrite it and its
  // prize would be lost.
  closeChampionship(call);
  const Season league(call.world, "league");
  // The round number is stored rather than a flag, so that a later call can tell this round from
  // one that is over.
  if (league.runs() && call.alliance()) call.account["league"] = league.round();
}

void closeChampionship(Call& call) {
  const Season league(call.world, "league");
  const Json::Value entered = at(call.account, "league");
  // Nothing to settle without an entry, or while the round entered is still running. An entry from
  // an older round goes on even if a new round has begun.
  if (entered.isNull() || (league.runs() && toInt(entered) == league.round())) return;
  // Removed before the place is looked up, so a second call finds no entry and pays nothing.
  call.account.removeMember("league");
  // This has to be a copy, as the ranking is a temporary that is gone after this line. The place
  // is the one held at the time of this call.
  const Json::Value own = at(alliances(call), "1", "ma");
  // The own part has the place as its key: "2" becomes 2 and earns the second prize, 100 gold.
  const int64_t place = own.empty() ? 0 : toInt(Json::Value(keysOf(own).front()));
  if (place < 1 || place > std::ssize(kChampionshipGold)) return;
  sendMail(into(call.info, "fun"), "Alliance Championship",
           "Your alliance has taken place " + std::to_string(place) + ". Well fought!",
           reward("user.gold", kChampionshipGold[place - 1]));
}

// The pointers lead into the world's accounts and hold as long as those entries are not removed.
// Equal war points keep the order of the accounts.
std::vector<const Json::Value*> ranked(const Call& call) {
  std::vector<const Json::Value*> list;
  for (const Json::Value& account : call.world.data["accounts"]) list.push_back(&account);
  std::stable_sort(list.begin(), list.end(), [](const Json::Value* a, const Json::Value* b) {
    return toInt(at(*a, "info", "u", "warpoint")) > toInt(at(*b, "info", "u", "warpoint"));
  });
  return list;
}

// An action name that is also listed in the tables of Tasks.cpp must be spelled the same in both.
const std::vector<Action> kSocialActions = {
    {"fun.getNotice", notices},
    {"fun.readNotice", noticeRead},
    {"fun.getFriends", friends},
    {"fun.inviteFriend", nothing},
    {"fun.shieldingMessage", invitations},
    {"fun.reportChat", reportChat},
    {"user.shieldUserChat", shield},
    {"fun.deleteUserData", deleteUser},
    {"fun.changeUserName", rename},
    {"fun.setUserCountry", country},
    {"fun.getCdkeyReward", giftCode},
    {"fun.getkrShareReward", nothing},
    {"fun.clientLogs", nothing},
    {"fun.logBuildingRepeat", nothing},
    {"fun.getPRankInfo", players},
    {"fun.getARankInfo", alliances},
    {"fun.getJRankInfo", nothing},
    {"fun.getFunStepGuild", guideStep},
};

}  // namespace backend
