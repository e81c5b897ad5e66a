// Notices, friends, names, gift codes and rankings.
#include <algorithm>

#include "backend/actions/Actions.h"

namespace backend {

namespace {

Json::Value notices(Call& call) {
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
  Json::Value& record = into(call.info, "fun", "changename");
  Json::Value& cards = into(call.info, "g", "rename", "r1")["1"];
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
  data["msg"] = !known ? 1 : used ? 2 : 0;
  data["r"] = Json::arrayValue;
  if (!known || used) return data;
  call.account["codeUsed"] = true;
  data["r"].append(reward("user.gold", 50));
  giveAll(call.world, call.info, data["r"]);
  return data;
}

Json::Value reportChat(Call&) { return flagged(true); }

// The next log-in finds a new account.
Json::Value deleteUser(Call& call) {
  call.account["deleted"] = true;
  return flagged(true);
}

// Three lists: war points, attack, defence.
Json::Value players(Call& call) {
  Json::Value data;
  const std::vector<const Json::Value*> order = ranked(call);
  for (const char* list : {"1", "2", "3"}) {
    data[list]["m"] = Json::objectValue;
    for (size_t i = 0; i < order.size(); ++i) {
      const Json::Value& user = at(*order[i], "info", "u");
      Json::Value& row = data[list]["o"][std::to_string(i + 1)];
      row["id"] = at(*order[i], "id");
      row["v"] = at(user, "warpoint");
      row["l"] = at(user, "level");
      row["n"] = at(user, "name");
      row["viplv"] = at(user, "vip", "level");
      if (order[i] == &call.account) data[list]["m"][std::to_string(i + 1)] = row;
    }
  }
  return data;
}

Json::Value alliances(Call& call) {
  std::vector<Json::Value> ranked;
  for (const Json::Value& alliance : call.world.data["alliances"]) {
    ranked.push_back(allianceFacts(call.world, toInt(at(alliance, "id"))));
  }
  std::stable_sort(ranked.begin(), ranked.end(), [](const Json::Value& a, const Json::Value& b) {
    return toInt(at(a, "anp")) > toInt(at(b, "anp"));
  });
  Json::Value data;
  for (const char* list : {"1", "2", "3"}) {
    data[list]["ma"] = Json::objectValue;
    for (size_t i = 0; i < ranked.size(); ++i) {
      Json::Value& row = data[list]["a"][std::to_string(i + 1)];
      for (const char* key : {"id", "pic", "name", "mn", "maxmn", "atype"}) row[key] = at(ranked[i], key);
      row["v"] = at(ranked[i], "anp");
      row["rank"] = 0;
      if (row["id"] == at(call.info, "alliance", "id")) data[list]["ma"][std::to_string(i + 1)] = row;
    }
  }
  return data;
}

Json::Value guideStep(Call& call) {
  if (call.text("type") == "f1") addNumber(call.user["credit"], 1500);
  Json::Value& guide = into(call.info, "fun", "guide");
  // "f3": the shop's categories with new goods, each by itself.
  (call.text("type") == "f3" ? into(guide, "f3")[call.text("cid")] : guide[call.text("type")]) = false;
  return done();
}

}  // namespace

std::vector<const Json::Value*> ranked(const Call& call) {
  std::vector<const Json::Value*> list;
  for (const Json::Value& account : call.world.data["accounts"]) list.push_back(&account);
  std::stable_sort(list.begin(), list.end(), [](const Json::Value* a, const Json::Value* b) {
    return toInt(at(*a, "info", "u", "warpoint")) > toInt(at(*b, "info", "u", "warpoint"));
  });
  return list;
}

const std::vector<Action> kSocialActions = {
    {"fun.getNotice", notices},      {"fun.readNotice", noticeRead},     {"fun.getFriends", friends},
    {"fun.inviteFriend", nothing},   {"fun.shieldingMessage", nothing},  {"fun.reportChat", reportChat},
    {"user.shieldUserChat", shield}, {"fun.deleteUserData", deleteUser}, {"fun.changeUserName", rename},
    {"fun.setUserCountry", country}, {"fun.getCdkeyReward", giftCode},   {"fun.getkrShareReward", nothing},
    {"fun.clientLogs", nothing},     {"fun.logBuildingRepeat", nothing}, {"fun.getPRankInfo", players},
    {"fun.getARankInfo", alliances}, {"fun.getJRankInfo", nothing},      {"fun.getFunStepGuild", guideStep},
};

}  // namespace backend
