/*
 * Answers the hero calls: recruiting, levelling, healing, posting, selling and merging. The
 * handlers change the player's state under info["hero"], where heroes lie by id in two lists, "h1"
 * and "h2", beside the balances "soul" and "jf", the posts in "deploy" and the hall's place in
 * "at". A call names its hero by "type" and "hid", which become a pointer into that state, good
 * only while the hero stays in its list. Timed work is noted as a start time and brought up to
 * date by settle.
 */
#include <algorithm>

#include "backend/Records.h"
#include "backend/actions/Actions.h"
#include "backend/actions/Alliance.h"

namespace backend {

namespace {

std::string roster(const Call& call) { return call.text("type") == "h2" ? "h2" : "h1"; }

// Tests before it takes the address, because operator[] on a changeable Json::Value adds a missing
// key, and a mere lookup would leave empty entries behind.
Json::Value* find(Call& call, const std::string& list, const std::string& id) {
  return at(call.info, "hero", "d", list, "data", id).isObject() ? &call.info["hero"]["d"][list]["data"][id]
                                                                 : nullptr;
}

Json::Value* hero(Call& call) { return find(call, roster(call), call.text("hid")); }

const Json::Value& config(const Call& call) { return at(call.tables().config, "hero"); }

// A new hero of a grade, or of a type when it is named, in the form in which replies bring one.
Json::Value enlist(Call& call, const std::string& list, int64_t grade, std::string type = "") {
  const Json::Value& types = at(config(call), "data", list);
  const int64_t id = call.world.newId();
  if (type.empty()) {
    std::vector<std::string> fitting;
    for (const std::string& name : types.getMemberNames()) {
      if (toInt(at(types, name, "p")) == grade) fitting.push_back(name);
    }
    // The pick follows from the id and the clock: id 7 at time 100 with 4 fitting types gives 107
    // % 4 = 3, the last of them. A grade without types falls back to "o1".
    type = fitting.empty() ? "o1" : fitting[static_cast<size_t>(id + call.now) % fitting.size()];
  }
  Json::Value& made = into(call.info, "hero", "d", list, "data")[std::to_string(id)];
  made = makeHero(call.tables(), list, type, 1);
  Json::Value data;
  data[list]["data"][std::to_string(id)] = made;
  return data;
}

// A tier gives its own grade, one time in four the next, one time in twenty the one after that.
int64_t drawGrade(const Call& call, int64_t tier) {
  // Lot 0 adds two grades, lots 1 to 5 add one. As 7 shares no factor with 20, ids that count up
  // by one pass through all twenty lots at a fixed time. Tier 3 with lot 0 is cut from 5 to 4.
  const int64_t lot = (call.now + 7 * toInt(at(call.world.data, "lastId"))) % 20;
  return std::min<int64_t>(4, tier + (lot < 6) + (lot == 0));
}

// Books the hero points that an offer or a card names, and returns them.
int64_t grantPoints(Call& call, const Json::Value& row, int64_t times = 1) {
  const Json::Value& points = at(row, "jf");
  const int64_t gained = points.isArray() ? times * toInt(points[0]) : 0;
  addNumber(call.info["hero"]["jf"], gained);
  return gained;
}

Json::Value recruit(Call& call) {
  const int64_t tier = std::clamp<int64_t>(call.number("tid"), 1, 3);
  const Json::Value& offer = at(config(call), "recruit", std::to_string(tier));
  // An edition without commanders names no way of paying, and has no daily limit.
  const std::string payType = call.text("payType");
  if (payType != "gold" && at(offer, "resource").isObject()) {
    pay(call.user, at(offer, "resource"), call.flag("ifFillRes"));
    if (!payType.empty()) addNumber(into(call.info, "hero", "limit")["c" + std::to_string(tier)], 1);
  } else {
    payGold(call.user, toInt(at(offer, "gold")));
  }
  Json::Value data;
  data["d"] = enlist(call, roster(call), drawGrade(call, tier));
  data["d"]["jf"] = grantPoints(call, offer);
  return data;
}

const Json::Value& nextLevel(Call& call, const Json::Value& one) {
  // The row belongs to the level to be reached: a hero with "l" 4 gets row "5". While an upgrade
  // runs "l" stays as it was, so stopping and completing find the row that starting used.
  return at(config(call), "levelup", roster(call), std::to_string(toInt(at(one, "l")) + 1));
}

Json::Value startUpgrade(Call& call) {
  Json::Value* one = hero(call);
  if (!one) return done();
  const Json::Value& row = nextLevel(call, *one);
  // Souls raise the level at once and then fill the life to the new level's measure; resources
  // only start the clock, and the level comes later.
  if (call.flag("useSoul")) {
    lower(call.info["hero"]["soul"],
          vipPrice(call.tables(), call.user, "upHeroSoulDiscount", toInt(at(row, "soul"))));
    addNumber((*one)["l"], 1);
    (*one)["life"]["v"] = heroLife(call.tables(), roster(call), *one);
  } else {
    pay(call.user, at(row, "resource"), call.flag("ifFillRes"));
    (*one)["start"] = call.now;
  }
  return done();
}

Json::Value stopUpgrade(Call& call) {
  Json::Value* one = hero(call);
  if (!one || !toInt((*one)["start"])) return done();
  refund(call.user, at(nextLevel(call, *one), "resource"));
  (*one)["start"] = 0;
  return done();
}

Json::Value completeUpgrade(Call& call) {
  Json::Value* one = hero(call);
  if (!one || !toInt((*one)["start"])) return done();
  // Start plus duration less the present time is what remains: 1000 + 600 - 1200 leaves 400
  // seconds to pay for.
  payGold(call.user, goldForTime(toInt((*one)["start"]) + toInt(at(nextLevel(call, *one), "t")) - call.now));
  (*one)["start"] = 1;
  // With the start moved to 1 the duration counts as long past, so settle can end the upgrade like
  // one that ran out by itself.
  settle(call.world, call.info);
  return done();
}

Json::Value startRepair(Call& call) {
  // Credits the healing up to now before the clocks are cleared, or the hero whose turn it was
  // would lose it.
  settle(call.world, call.info);
  for (Json::Value& other : into(call.info, "hero", "d", roster(call), "data")) other["life"]["t"] = 0;
  if (Json::Value* one = hero(call)) (*one)["life"]["t"] = call.now;
  return done();
}

Json::Value completeRepair(Call& call) {
  Json::Value* one = hero(call);
  if (!one) return done();
  settle(call.world, call.info);
  const int64_t full = heroLife(call.tables(), roster(call), *one);
  // Only the life still missing is paid for: 500 at a rate of 2 takes 250 seconds, and one more is
  // added to cover a cut fraction. A rate of 0 skips the division.
  if (const double rate = heroHealing(call.tables(), roster(call), *one); rate > 0) {
    const double seconds = (static_cast<double>(full) - toReal((*one)["life"]["v"])) / rate;
    payGold(call.user, vipPrice(call.tables(), call.user, "reHeroSpeedDiscount",
                                2 * goldForTime(static_cast<int64_t>(seconds) + 1)));
  }
  (*one)["life"]["v"] = full;
  if (toInt((*one)["life"]["t"])) settle(call.world, call.info);  // the next hero's turn begins
  return done();
}

// A commander's post, for a hero of the roster that the call names.
Json::Value postOf(Call& call, const std::string& id) {
  Json::Value post(Json::objectValue);
  if (const Json::Value* one = find(call, roster(call), id)) {
    post["hid"] = id;
    post["type"] = roster(call);
    post["c"] = at(*one, "c");
  }
  return post;
}

// A commander who is sent out leaves his post to the hall's hero.
Json::Value sendOut(Call& call) {
  Json::Value& place = into(call.info, "hero", "d", roster(call), "at");
  // The posts change before the hall does, since they need the id of the hero who was there: with
  // 12 in the hall and 30 at a post, 12 takes the post and 30 the hall.
  if (hero(call)) {
    for (Json::Value& post : into(call.info, "hero", "deploy"))
      if (toText(at(post, "hid")) == call.text("hid")) post = postOf(call, toText(at(place, "id")));
    place["id"] = call.number("hid");
  }
  place["st"] = 1;
  return done();
}

Json::Value standBy(Call& call) {
  into(call.info, "hero", "d", roster(call), "at")["st"] = 0;
  return done();
}

void dismiss(Call& call, const std::string& list, const std::string& id) {
  into(call.info, "hero", "d", list, "data").removeMember(id);
}

int64_t souls(Call& call, const std::string& list, const Json::Value& one) {
  // The level's price times the grade's ratio, cut to a whole number: 75 at 0.5 gives 37. Callers
  // need this before dismiss, which ends their pointer to the hero.
  const std::string grade = toText(at(config(call), "data", list, toText(at(one, "c")), "p"));
  return static_cast<int64_t>(
      static_cast<float>(toReal(at(config(call), "levelup", list, toText(at(one, "l")), "sell"))) *
      static_cast<float>(toReal(at(config(call), "sellRatio", grade))));
}

Json::Value sell(Call& call) {
  if (Json::Value* one = hero(call)) {
    addNumber(call.info["hero"]["soul"], souls(call, roster(call), *one));
    dismiss(call, roster(call), call.text("hid"));
  }
  return done();
}

// Two heroes become one of the next grade.
Json::Value smelt(Call& call) {
  const std::string lists[] = {call.text("type1"), call.text("type2")},
                    ids[] = {call.text("tid1"), call.text("tid2")};
  if (ids[0] == ids[1] || !find(call, lists[0], ids[0]) || !find(call, lists[1], ids[1])) {
    call.reply["c"] = -1;
    return done();
  }
  int64_t grade = 1, gained = 0;
  // The higher of the two grades counts, so grades 2 and 3 give 4, which is also the top. Each
  // hero's half is rounded down by itself: 75 and 51 souls give 37 + 25 = 62.
  for (int i = 0; i < 2; ++i) {
    const Json::Value* one = find(call, lists[i], ids[i]);
    grade = std::max(grade, toInt(at(config(call), "data", lists[i], toText(at(*one, "c")), "p")));
    gained += souls(call, lists[i], *one) / 2;
    dismiss(call, lists[i], ids[i]);
  }
  addNumber(call.info["hero"]["soul"], gained);
  Json::Value data;
  data["d"] = enlist(call, lists[0] == "h2" ? "h2" : "h1", std::min<int64_t>(4, grade + 1));
  data["d"]["soul"] = gained;
  return data;
}

// Raises a commander's total and the level that it reaches in the table of totals.
void advance(Json::Value& command, const char* total, const char* level, int64_t gained,
             const Json::Value& totals) {
  addNumber(command[total], gained);
  // An entry is the total that ends its level. With totals 100, 300, 600 and a total of 350, level
  // 0 rises to 2 and stops at 600. The table's length is the highest level; without a table only
  // the total grows.
  while (totals.isArray()) {
    const size_t step = static_cast<size_t>(std::max<int64_t>(0, toInt(command[level])));
    if (step >= totals.size() || toInt(totals[static_cast<unsigned>(step)]) > toInt(command[total])) return;
    addNumber(command[level], 1);
  }
}

void teach(Call& call, Json::Value& one, int64_t experience) {
  const float factor = 1 + static_cast<float>(technology(call.tables(), call.info, kCommanderXp));
  experience = static_cast<int64_t>(static_cast<float>(experience) * factor);
  advance(one["command"], "xp", "lv", experience, at(config(call), "commandLv", "xp"));
}

Json::Value breakThrough(Call& call) {
  Json::Value* one = hero(call);
  if (!one) return done();
  int64_t points = 0;
  for (const char* list : kRosters) {
    const Json::Value& ids = at(call.params, "ids", list);
    if (!ids.isArray()) continue;
    for (const Json::Value& id : ids) {
      // A repeated id finds nobody the second time, so it counts once; the hero who is to gain
      // cannot be spent.
      if (!find(call, list, toText(id)) || toText(id) == call.text("hid")) continue;
      dismiss(call, list, toText(id));
      ++points;
    }
  }
  one = hero(call);
  if (!one) return done();
  const std::string grade = toText(at(config(call), "data", roster(call), toText((*one)["c"]), "p"));
  advance((*one)["command"], "bhn", "bt", points, at(config(call), "breakCost", grade));
  return done();
}

Json::Value readBooks(Call& call) {
  Json::Value* one = hero(call);
  if (!one) return done();
  const int64_t books = useProps(call, "heroXpBook", call.text("name"), call.number("num"));
  const int64_t xp = books * toInt(at(call.tables().config, "heroXpBook", call.text("name"), "xp"));
  teach(call, *one, xp);
  return done();
}

Json::Value raiseAttribute(Call& call) {
  Json::Value* one = hero(call);
  if (!one) return done();
  const int64_t times = std::clamp<int64_t>(call.number("num"), 0, 100);
  Json::Value& raises = into(*one, "command", "jft")[call.text("attr")];
  // The k-th raise costs k steps.
  const int64_t cost =
      toInt(at(config(call), "stateUp", "addCost")) * times * (times + 2 * toInt(raises) + 1) / 2;
  // The cost above rests on the old count, so the count rises only now. With a step of 10, 3
  // raises done and 2 wanted, it is 10 * 2 * (2 + 6 + 1) / 2 = 90, that is 40 + 50.
  addNumber(raises, times);
  lower(call.info["hero"]["jf"], cost);
  return done();
}

Json::Value buyPlace(Call& call) {
  const bool near = roster(call) == "h1";
  Json::Value& places = into(call.info, "hero", "window")[near ? "jf" : "yf"];
  // Raised first, because the price is filed under the number of the new place: whoever has two
  // pays the price in row "3".
  addNumber(places, 1);
  payGold(call.user, toInt(at(config(call), "window", near ? "jin" : "yuan", toText(places), "gold")));
  return done();
}

// The hall's hero who takes a post leaves the hall to its commander.
Json::Value deploy(Call& call) {
  if (!hero(call)) return done();
  Json::Value& post = into(call.info, "hero", "deploy", call.text("po"));
  Json::Value& hall = into(call.info, "hero", "d", roster(call), "at");
  // Reads the post's former commander before the post is overwritten; a free post has none and
  // leaves 0 in the hall.
  if (toText(at(hall, "id")) == call.text("hid")) hall["id"] = toInt(at(post, "hid"));
  post = postOf(call, call.text("hid"));
  return done();
}

Json::Value clearPlace(Call& call) {
  into(call.info, "hero", "deploy")[call.text("po")] = Json::objectValue;
  return done();
}

// Cards: "o5" is that very hero, "a1" to "a3" draw a near hero of a grade, "a11" to "a13" a far one.
Json::Value useCard(Call& call) {
  const std::string name = call.text("name");
  const auto& [row, used] = useCards(call, "herocard", name);
  if (!used) return done();
  const int64_t number = toInt(Json::Value(name.substr(1)));
  Json::Value data;
  // The number tells the roster: "o12" goes to "h1" and "o13" to "h2". For "a12" it is "h2", and
  // the last digit, 2, is the grade.
  data["d"] = name[0] == 'o' ? enlist(call, number > 12 ? "h2" : "h1", 1, name)
                             : enlist(call, number > 10 ? "h2" : "h1", number % 10);
  data["d"]["jf"] = grantPoints(call, row);
  return data;
}

Json::Value usePointBook(Call& call) {
  const auto& [row, books] = useCards(call, "heroJfBook", call.text("name"));
  return grantPoints(call, row, books);
}

}  // namespace

void trainCommanders(Call& call, int64_t experience) {
  // Each commander gets the full experience, not a share. A free post names no hero and is passed
  // over.
  for (const Json::Value& post : into(call.info, "hero", "deploy")) {
    if (Json::Value* one = find(call, toText(at(post, "type")), toText(at(post, "hid"))))
      teach(call, *one, experience);
  }
}

const std::vector<Action> kHeroActions = {
    {"hero.recruitHero", recruit},
    {"hero.startUpgrade", startUpgrade},
    {"hero.stopUpgrade", stopUpgrade},
    {"hero.completeUpgrade", completeUpgrade},
    {"hero.startRepair", startRepair},
    {"hero.completeRepair", completeRepair},
    {"hero.goOutToFight", sendOut},
    {"hero.standBy", standBy},
    {"hero.sellHero", sell},
    {"hero.smeltHero", smelt},
    {"hero.breakHero", breakThrough},
    {"hero.useHeroXpBook", readBooks},
    {"hero.useJfUpAttr", raiseAttribute},
    {"hero.getVipHeroWindow", buyPlace},
    {"hero.deployHeroInCC", deploy},
    {"hero.emptyCCByPo", clearPlace},
    {"hero.useHeroCard", useCard},
    {"hero.useHeroJfBook", usePointBook},
};

}  // namespace backend
