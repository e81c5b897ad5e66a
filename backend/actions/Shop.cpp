/*
 * Handles what a player buys, uses, wears, strengthens or throws away. Handlers read the choice
 * from the call, look up prices and effects in the config tables, and change the user record or
 * the info that the call carries; the table at the end ties them to action names. Stock is used up
 * through useProps and useCards, which return how many were really there, and the callers make the
 * effect depend on that number. Most answers are a plain done(), even when nothing was changed.
 */
#include <algorithm>

#include "backend/Records.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

// A num of zero or less counts as one, so a price times this count can't turn into a gain.
int64_t amount(const Call& call) { return std::clamp<int64_t>(call.number("num"), 1, 1000); }

// payType: "gold" or "credit", the member of the goods' row that holds the price.
void payWith(Call& call, const Json::Value& row, int64_t count) {
  // Any other text falls back to gold, so what the client sends never becomes a key in the user
  // record.
  const std::string money = call.text("payType") == "credit" ? "credit" : "gold";
  lower(call.user[money], count * toInt(at(row, money)));
}

Json::Value buyItem(Call& call) {
  const Json::Value& row = at(call.tables().config, call.category(), call.text("name"));
  payWith(call, row, amount(call));
  Json::Value goods = Json::arrayValue;
  if (call.category() == "suite") {
    // A suite gives the pieces listed in its row, where other goods become a single reward named
    // by category and name.
    for (const Json::Value& piece : at(row, "r")) goods.append(piece);
  } else {
    goods.append(reward(call.category() + "." + call.text("name"), amount(call)));
  }
  giveAll(call.world, call.info, goods);
  return done();
}

Json::Value buyResource(Call& call) {
  const std::string type = call.text("type");
  // The type is used as a key of the user record below, so anything but the three resources ends
  // here, uncharged.
  if (type != "ra" && type != "rb" && type != "rc") return done();
  const int64_t limit = resourceLimit(call.user, type);
  const double share = toReal(at(call.tables().config, "buyResource", call.text("name"), "percent"));
  // A share of the store's limit, but no more than the room left. With a limit of 10000, a share
  // of 0.5 and 7000 in stock, 3000 are bought. A store that is exactly full gives 0, which also
  // costs nothing.
  const int64_t bought =
      std::min(static_cast<int64_t>(share * static_cast<double>(limit)), limit - toInt(call.user[type]));
  payGold(call.user, goldForResource(type, bought));
  addResource(call.user, type, bought);
  return done();
}

Json::Value buyEquipment(Call& call) {
  payWith(call, at(call.tables().config, "equipment", call.text("name"), "1"), amount(call));
  Json::Value goods = Json::arrayValue;
  goods.append(reward("equipment." + call.text("name"), amount(call), 1));
  giveAll(call.world, call.info, goods);
  call.reply["e"] = Json::arrayValue;
  // This has to follow giveAll, because the new pieces are read back from the info by the ids in
  // the goods entry.
  for (const Json::Value& id : goods[0]["ids"]) {
    Json::Value bought;
    bought["addEquipment"]["id"] = id;
    bought["addEquipment"]["info"] = at(call.info, "a", "equipment", toText(id));
    call.reply["e"].append(bought);
  }
  return done();
}

Json::Value buyGem(Call& call) {
  payWith(call, at(call.tables().config, "diamond", call.text("name"), call.text("level")), amount(call));
  // Gems are counted by name and then by level, the same layout that composeGem takes them from.
  addNumber(into(call.info, "a", "dia", call.text("name"))[call.text("level")], amount(call));
  return done();
}

void startBuff(Call& call) {
  const std::string group = call.text("category");
  const int64_t lasts = toInt(at(call.tables().config, group, call.text("name"), "t"));
  Json::Value& end = into(call.user, "buff")[group];
  // A running buff is lengthened, an expired one starts from now. With now at 1000 and 600 seconds
  // to add, an end of 1500 becomes 2100 and an end of 400 becomes 1600.
  end = std::max(toInt(end), call.now) + lasts;
}

Json::Value buyBuff(Call& call) {
  payGold(call.user, toInt(at(call.tables().config, call.text("category"), call.text("name"), "gold")));
  startBuff(call);
  return done();
}

Json::Value useBuff(Call& call) {
  // useProps gives 0 when the stock is empty, and then no buff starts.
  if (useProps(call, call.text("category"), call.text("name"), 1)) startBuff(call);
  return done();
}

Json::Value buyWorker(Call& call) {
  // The count goes up first because the price row is chosen by the new number: going from 2 to 3
  // workers pays row "3".
  addNumber(call.user["workers"], 1);
  payGold(call.user, toInt(at(call.tables().config, "exWorker", toText(call.user["workers"]), "gold")));
  return done();
}

Json::Value buyMap(Call& call) {
  Json::Value& own = call.user["vip"]["map"]["own"];
  // A map already owned is neither listed twice nor paid again.
  if (std::find(own.begin(), own.end(), Json::Value(call.number("mapId"))) != own.end()) return done();
  own.append(call.number("mapId"));
  payGold(call.user, toInt(at(call.tables().config, "basementMap", call.text("mapId"), "gold")));
  return done();
}

Json::Value useMap(Call& call) {
  call.user["vip"]["map"]["use"] = call.number("mapId");
  return done();
}

// Shields, orders and magic: bought and used at once, or used from the stock. Null when there are none.
const Json::Value& useOrBuy(Call& call, const std::string& category) {
  // The result refers into the config tables or to the library's static null, so it outlives this
  // call. Callers read a number from it, and null makes that number 0.
  const Json::Value& row = at(call.tables().config, category, call.text("name"));
  if (call.flag("useGold"))
    payGold(call.user, toInt(at(row, "gold")));
  else if (!useProps(call, category, call.text("name"), 1))
    return Json::Value::nullSingleton();
  return row;
}

Json::Value protect(Call& call) {
  const int64_t hours = toInt(at(useOrBuy(call, "protect"), "hour"));
  // Zero hours means that nothing was bought or used, so the present shield stays as it is.
  if (hours < 1) return done();
  // Hours are added to a shield that still runs, as with buffs; 8 hours add 28800 seconds.
  call.user["protect"] = std::max(toInt(call.user["protect"]), call.now) + hours * 3600;
  into(call.info, "fun", "protect")[call.text("name")] = call.now;
  return done();
}

Json::Value addOrders(Call& call) {
  addNumber(call.user["order"], toInt(at(useOrBuy(call, "order"), "add")));
  return done();
}

Json::Value addMagic(Call& call) {
  addNumber(call.user["magic"], toInt(at(useOrBuy(call, "magic"), "add")));
  return done();
}

// Looks with at() first, since the [] operator would create an empty entry for an unknown id. The
// pointer leads into the info itself: writing through it changes the piece, and it is dead once
// the entry is removed.
Json::Value* piece(Call& call) {
  const std::string id = call.text("equipmentId");
  return at(call.info, "a", "equipment", id).isObject() ? &call.info["a"]["equipment"][id] : nullptr;
}

// Clears the piece from whichever attribute slots of the troops hold it; 0 marks an empty slot.
// Ids are compared as text because the slots hold numbers.
void takeOff(Call& call, const std::string& id) {
  for (Json::Value& troop : into(call.info, "s")) {
    for (Json::Value& attribute : into(troop, "attr")) {
      if (toText(at(attribute, "equipment")) == id) attribute["equipment"] = 0;
    }
  }
}

Json::Value wear(Call& call) {
  const Json::Value* worn = piece(call);
  const std::string owner = call.text("owner");  // "c1", or "soilders.c1"
  if (!worn) return done();
  // Taking the piece off first keeps it from being worn in two slots at once.
  takeOff(call, call.text("equipmentId"));
  // Without a dot find gives npos, and npos + 1 wraps to 0, so "c1" stays whole while
  // "soilders.c1" loses its prefix.
  Json::Value& troop = troopOf(call.tables(), call.info, owner.substr(owner.find('.') + 1));
  // The attribute slot comes from the piece's own row for level 1, not from the client.
  const std::string target =
      toText(at(call.tables().config, "equipment", toText(at(*worn, "name")), "1", "target"));
  into(troop, "attr", target)["equipment"] = call.number("equipmentId");
  return done();
}

Json::Value unwear(Call& call) {
  takeOff(call, call.text("equipmentId"));
  return done();
}

// status: 1 better, 0 failed, 2 failed and a level lost. Gold, and the step into the next quality, always
// succeed.
Json::Value strengthen(Call& call) {
  Json::Value data;
  data["status"] = 0;
  Json::Value* worked = piece(call);
  if (!worked) return data;
  const Json::Value& levels = at(call.tables().config, "equipment", toText((*worked)["name"]));
  const int64_t level = toInt((*worked)["level"]);
  // The rows are counted as levels, so a piece at the last one goes to level 1 of the quality
  // named in "n" instead.
  const bool top = level >= static_cast<int64_t>(levels.size());
  const std::string better = toText(at(levels, "1", "n"));
  const Json::Value& step =
      top ? at(call.tables().config, "equipment", better, "1") : at(levels, std::to_string(level + 1));
  // With no row to step to, the answer is given before anything is paid.
  if (!step.isObject()) return data;
  const bool gold = call.flag("keepEquipLevel");
  const char* money = gold ? "gold" : "credit";
  // Payment comes before the roll, so a failed try costs as much as a good one.
  lower(call.user[money],
        vipPrice(call.tables(), call.user, "equipDiscount", toInt(at(step, "_need", money))));
  // The roll follows from the clock and the level. At 1003 with level 4 it is 37115 % 100 = 15,
  // which succeeds at 30 percent and fails at 15. As 37 shares no factor with 100, a hundred
  // seconds in a row give a hundred different rolls.
  if (!gold && !top && (call.now * 37 + level) % 100 >= toInt(at(step, "percent"))) {
    data["status"] = level > 1 ? 2 : 0;
    // Level 1 is the floor: a failure there costs the payment but no level.
    if (level > 1) (*worked)["level"] = level - 1;
    return data;
  }
  data["status"] = 1;
  if (top) (*worked)["name"] = better;
  (*worked)["level"] = top ? 1 : level + 1;
  return data;
}

Json::Value sellEquipment(Call& call) {
  const Json::Value* sold = piece(call);
  if (!sold) return done();
  // The price depends on the piece's name and level, so it is read before the entry is removed,
  // after which the pointer must not be used.
  addNumber(call.user["credit"], toInt(at(call.tables().config, "equipment", toText(at(*sold, "name")),
                                          toText(at(*sold, "level")), "sell")));
  takeOff(call, call.text("equipmentId"));
  call.info["a"]["equipment"].removeMember(call.text("equipmentId"));
  return done();
}

// Four gems of a level become one of the next, of the kind of one of them.
Json::Value composeGem(Call& call) {
  const char* const slots[] = {"firstType", "secondType", "thirdType", "fourthType"};
  // The clock picks the slot whose kind is made: at 1002 the remainder is 2, so it is the third.
  const std::string kind = call.text(slots[call.now % 4]), above = std::to_string(call.number("level") + 1);
  Json::Value data;
  data["status"] = 0;
  if (!at(call.tables().config, "diamond", kind, above).isObject()) return data;
  // A copy, so that a return halfway through leaves the real stock untouched. Gems are taken one
  // by one, which makes a kind named in two slots need two gems.
  Json::Value stock = into(call.info, "a", "dia");
  for (const char* slot : slots) {
    Json::Value& gems = into(stock, call.text(slot))[call.text("level")];
    if (toInt(gems) < 1) return data;
    gems = toInt(gems) - 1;
  }
  addNumber(into(stock, kind)[above], 1);
  // All four gems were there, and the finished copy replaces the stock in one step.
  call.info["a"]["dia"] = stock;
  data["status"] = 1;
  data["newDiamondName"] = kind;
  return data;
}

Json::Value useTroopCard(Call& call) {
  const auto& [row, used] = useCards(call, "soildercard", call.text("type"));
  Json::Value goods = Json::arrayValue;
  goods.append(reward("soilders." + toText(at(row, "t")), used));
  // With no card used the goods entry has a count of zero and is not handed out.
  if (used) giveAll(call.world, call.info, goods);
  return done();
}

Json::Value useSpecialCard(Call& call) {
  const auto& [row, used] = useCards(call, call.category(), call.text("name"));
  for (const char* resource : kResources) {
    addResource(call.user, resource, used * toInt(at(row, "resource", resource)));
  }
  // A missile card brings missiles on top of any resources its row lists.
  if (call.category() == "missilecard" && used)
    addNumber(missileOf(call.info, toText(at(row, "t")))["n"], used);
  return done();
}

Json::Value useVipCard(Call& call) {
  const int64_t used = useProps(call, "vipcard", call.text("name"), amount(call));
  addBoughtGold(call.tables(), call.user,
                used * toInt(at(call.tables().config, "vipcard", call.text("name"), "xp")));
  return done();
}

Json::Value throwAway(Call& call) {
  // Two actions share this handler. One names a category, the other just a troop type, and the key
  // must match the form useCards builds.
  const std::string key = call.category().empty() ? "soildercard." + call.text("type")
                                                  : call.category() + "." + call.text("name");
  into(call.info, "g", "specialcard", "expire", "outDate").removeMember(key);
  return done();
}

}  // namespace

int64_t useProps(Call& call, const std::string& category, const std::string& name, int64_t count) {
  Json::Value& stock = into(call.info, "g", category, name)["1"];
  // Asking for 5 with 3 in stock uses 3, and a count or stock below zero uses none, so the stock
  // can't be driven below zero here.
  const int64_t used = std::clamp<int64_t>(count, 0, std::max<int64_t>(0, toInt(stock)));
  addNumber(stock, -used);
  return used;
}

std::pair<const Json::Value&, int64_t> useCards(Call& call, const std::string& category,
                                                const std::string& name) {
  // Cards are grouped by the gtime that the client sends, so the same card can lie in several
  // groups, each with its own count.
  Json::Value& cards = into(call.info, "g", "specialcard", "expire", "inUse", call.text("gtime"));
  Json::Value& stock = into(cards, category + "." + name)["num"];
  const int64_t used = std::min(toInt(stock), amount(call));
  stock = toInt(stock) - used;
  // Removing the entry ends the life of the stock reference, so this comes after its last use. The
  // config row is returned even if no card was used.
  if (toInt(stock) < 1) cards.removeMember(category + "." + name);
  return {at(call.tables().config, "specialcard", category, name), used};
}

// Tasks.cpp compares these action names as text to count tasks and achievements, so a name changed
// here has to change there too.
const std::vector<Action> kShopActions = {
    {"user.buyItem", buyItem},
    {"user.buyResource", buyResource},
    {"user.buyEquipment", buyEquipment},
    {"user.buyDiamond", buyGem},
    {"user.buyBuff", buyBuff},
    {"user.useBuff", useBuff},
    {"user.buyWorker", buyWorker},
    {"user.buyMap", buyMap},
    {"user.useMap", useMap},
    {"user.buyProtect", protect},
    {"user.buyOrder", addOrders},
    {"user.buyMagic", addMagic},
    {"user.useEquipment", wear},
    {"user.rmEquipment", unwear},
    {"user.upgradeEquipment", strengthen},
    {"user.exchangeEquipToCredit", sellEquipment},
    {"user.upgradeDiamond", composeGem},
    {"user.useSoilderCard", useTroopCard},
    {"user.useSpecialCard", useSpecialCard},
    {"user.useVipCard", useVipCard},
    {"hero.deleteSpecialCardOutDate", throwAway},
    {"user.deleteSoilderCardOutDate", throwAway},
};

}  // namespace backend
