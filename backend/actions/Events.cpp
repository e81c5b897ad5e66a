// Tasks, gifts, chests and the other events.
#include <algorithm>

#include "backend/Calendar.h"
#include "backend/Upkeep.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

// Hands out a copy of the entries; returns it with what was made for them.
Json::Value hand(Call& call, const Json::Value& entries) {
  // Anything but an array or object yields an empty list. giveAll works on the copy, so rows of
  // the configuration stay as they are.
  Json::Value goods = Json::arrayValue;
  if (entries.isArray() || entries.isObject()) {
    for (const Json::Value& entry : entries) goods.append(entry);
  }
  giveAll(call.world, call.info, goods);
  return goods;
}

// The row follows the level stored in "dt", not the present headquarters, so needs and rewards do
// not shift when the headquarters grows.
const Json::Value& taskRow(const Call& call, const std::string& category) {
  const std::string level = toText(at(call.info, "dt", "u", "blevel"));
  return at(call.tables().config, "dailyTask", level, category);
}

Json::Value taskReward(Call& call) {
  // "f" goes from 0, open, to 1, finished, to 2, rewarded. Only 1 passes, so a repeated call gives
  // nothing.
  if (toInt(at(call.info, "dt", "d", call.text("rewardid"), "f")) != 1) return done();
  call.info["dt"]["d"][call.text("rewardid")]["f"] = 2;
  hand(call, at(taskRow(call, call.text("rewardid")), "r"));
  return done();
}

Json::Value finishTasks(Call& call) {
  const Json::Value& needs = at(taskRow(call, call.text("rewardid")), "_need");
  if (!needs.isObject() || toInt(at(call.info, "dt", "d", call.text("rewardid"), "f")) != 0) return done();
  Json::Value& category = into(call.info, "dt", "d", call.text("rewardid"));
  for (const std::string& task : keysOf(category["info"])) {
    Json::Value& count = into(category, "info", task)["n"];
    // Each unfinished task costs its full "g", however far it has come: 4 of 5 costs as much as 0
    // of 5. Finished tasks are free.
    if (toInt(count) < toInt(at(needs, task, "n"))) payGold(call.user, toInt(at(needs, task, "g")));
    count = at(needs, task, "n");
  }
  // This only marks the category as finished; the reward itself still needs taskReward.
  category["f"] = 1;
  return done();
}

// An achievement has three stages; "f" 2 when the last has been rewarded.
Json::Value achievement(Call& call) {
  const std::string key = call.text("aid");
  if (!at(call.info, "ach", "d", key).isObject()) return done();
  measureAchievements(call.tables(), call.info);
  Json::Value& reached = call.info["ach"]["d"][key];
  // The first stage of "a1" may be rewarded without "f" being 1, as long as "rt" is present.
  const bool taught =
      key == "a1" && toInt(reached["p"]) == 1 && at(call.info, "rt").isObject();  // the tutorial
  if (toInt(reached["f"]) != 1 && !taught) return done();
  const Json::Value& prize = at(call.tables().config, "achievements", key, toText(reached["p"]), "r");
  addNumber(call.user["credit"], toInt(at(prize, "c")));
  addNumber(call.user["gold"], toInt(at(prize, "g")));
  // "n" falls only if "f" was 1, so the tutorial's early reward leaves it unchanged.
  if (toInt(reached["f"]) == 1) addNumber(call.info["ach"]["n"], -1);
  // "f" must be set before "p" is raised. At stage 2 the reversed order would see 3 and close the
  // achievement with its last stage unrewarded.
  reached["f"] = toInt(reached["p"]) >= 3 ? 2 : 0;
  if (toInt(reached["p"]) < 3) addNumber(reached["p"], 1);
  countAchievement(call.tables(), call.info, key, 0);  // the next stage may be reached already
  return done();
}

constexpr const char* kSignInChests[] = {"7", "15", "30"};  // by the days that each needs

Json::Value signIn(Call& call) {
  Json::Value& sign = into(call.info, "fun", "sign");
  // A whole day number, kept in the account as "signed", allows one claim a day.
  const int64_t today = call.now / kDay;
  // The daily gifts and the chests "7", "15" and "30" share the "reward" object, so the limit of 5
  // keeps a chest from being claimed as a daily gift.
  const bool due = toInt(at(call.account, "signed")) != today && call.number("rid") <= 5 &&
                   toInt(at(sign, "reward", call.text("rid"), "flag")) == 1;
  Json::Value data = flagged(due);
  if (due) {
    Json::Value& gift = sign["reward"][call.text("rid")];
    for (const char* resource : {"ra", "rb"}) addResource(call.user, resource, toInt(gift["r"]));
    gift["flag"] = 2;
    // "q" counts the days signed, which signInChest compares with the day of a chest.
    addNumber(sign["q"], 1);
    call.account["signed"] = today;
  }
  for (const char* chest : kSignInChests) data["r"]["box"][chest] = at(sign, "reward", chest);
  data["r"]["qd"] = sign["q"];
  return data;
}

Json::Value signInChest(Call& call) {
  const std::string day = call.text("rid");
  Json::Value& sign = into(call.info, "fun", "sign");
  // A chest's contents lie under "box", but its flag lies directly under "reward", beside the
  // daily gifts.
  const Json::Value& box = at(sign, "reward", "box", day, "r");
  const bool due = box.isArray() && toInt(at(sign, "reward", day, "flag")) == 1 &&
                   toInt(sign["q"]) >= toInt(Json::Value(day));
  Json::Value data = flagged(due);
  if (!due) return data;
  data["tid"] = toInt(Json::Value(day));
  data["r"]["ling"] = hand(call, box);
  sign["reward"][day]["flag"] = 2;
  // Once all three chests are taken, their flags return to 1 and the count to 0, and a new cycle
  // begins. Until then "q" keeps growing, so one count serves all three chests.
  if (std::ranges::all_of(kSignInChests,
                          [&sign](const char* chest) { return toInt(sign["reward"][chest]["flag"]) == 2; })) {
    for (const char* chest : kSignInChests) sign["reward"][chest]["flag"] = 1;
    sign["q"] = 0;
  }
  return data;
}

Json::Value welcomeGift(Call& call) {
  const std::string day = call.text("rewardid");
  Json::Value data;
  data["r"] = Json::arrayValue;
  if (!welcomeGiftWaits(call, day)) return data;
  // welcomeGiftWaits accepts only false here, so a second claim gets an empty list.
  into(call.info, "fun", "dSign", "info", day)["f"] = true;
  data["r"] = hand(call, at(call.tables().config, "dailySign", day, "r"));
  return data;
}

Json::Value mailGift(Call& call) {
  Json::Value data;
  data["r"] = Json::arrayValue;
  Json::Value& mails = into(call.info, "fun", "sysRd", "d");
  const std::string id = call.text("tid");
  // The look through at() comes first because mails[id] would create an entry for an unknown id.
  if (!at(mails, id).isObject() || toInt(mails[id]["flag"]) != 1) return data;
  mails[id]["flag"] = 2;
  data["r"] = hand(call, mails[id]["r"]);
  // The flag over all mails is true when none is left to claim.
  call.info["fun"]["sysRd"]["flag"] = std::none_of(
      mails.begin(), mails.end(), [](const Json::Value& mail) { return toInt(at(mail, "flag")) == 1; });
  return data;
}

Json::Value vipGift(Call& call) {
  Json::Value data;
  data["r"] = Json::arrayValue;
  if (toInt(call.user["vip"]["f"]) == 2) return data;
  call.user["vip"]["f"] = 2;
  // A copy, since the names are changed below and the table row must keep "user.diamond".
  Json::Value gift = at(vipRow(call.tables(), call.user), "r");
  for (Json::Value& part : gift) {  // another kind of gem every day
    // The day number modulo 5 picks one of five kinds: day 12 gives 1 + 2, so "diamond.d3".
    if (toText(at(part, "name")) == "user.diamond")
      part["name"] = "diamond.d" + std::to_string(1 + call.now / kDay % 5);
  }
  data["r"] = hand(call, gift);
  return data;
}

constexpr int64_t kChestsNeeded = 6, kChestGold = 100;

Json::Value chests(Call& call) {
  const Season season(call.world, "a225");
  // Chests gathered in an earlier round count as 0 here, but the old record is left for
  // closeChestHunt to settle.
  const bool current = toInt(at(call.account, "chests", "round")) == season.round();
  Json::Value data;
  season.writeDates(data);
  data["goldreward"] = kChestGold;
  data["needBox"] = kChestsNeeded;
  data["num"] = current ? toInt(at(call.account, "chests", "gathered")) : 0;
  // 0 not yet earned, 1 to be claimed, 2 claimed.
  data["flag"] = toInt(data["num"]) < kChestsNeeded              ? 0
                 : toBool(at(call.account, "chests", "claimed")) ? 2
                                                                 : 1;
  data["first"] = season.in("hunt");
  data["reward"]["r"] = chestPrizes();
  return data;
}

Json::Value chestGold(Call& call) {
  // chests() serves as the check: 1 means enough chests in the current round and no claim yet, so
  // the "chests" record exists when it is marked.
  if (toInt(chests(call)["flag"]) != 1) return done();
  call.account["chests"]["claimed"] = true;
  addNumber(call.user["gold"], kChestGold);
  return done();
}

Json::Value spent(Call&) {
  Json::Value data;
  data["tg"] = 0;
  for (const char* tier : {"1", "2", "3", "4"}) data["d"][tier]["flag"] = 0;
  return data;
}

}  // namespace

// This must run before "dt" is renewed, since it reads the old categories and their level. It
// leaves "f" as it is, so a second run over the same record would mail the gifts again.
void closeDailyTasks(Call& call) {
  Json::Value gifts = Json::arrayValue;
  for (const std::string& category : keysOf(at(call.info, "dt", "d"))) {
    if (toInt(at(call.info, "dt", "d", category, "f")) != 1) continue;
    for (const Json::Value& prize : at(taskRow(call, category), "r")) gifts.append(prize);
  }
  if (!gifts.empty()) mailUnclaimed(call.info, "task", gifts);
}

void closeChestHunt(Call& call) {
  const Json::Value& hunt = at(call.account, "chests");
  // While the round still runs, the player can claim through chestGold, so only a past round is
  // settled.
  const bool over = toInt(at(hunt, "round")) != Season(call.world, "a225").round();
  if (!over || toInt(at(hunt, "gathered")) < kChestsNeeded || toBool(at(hunt, "claimed"))) return;
  // Marking the claim keeps a later call from mailing the gold twice.
  call.account["chests"]["claimed"] = true;
  mailUnclaimed(call.info, "ChestTitle", reward("user.gold", kChestGold));
}

void beginWelcomeGifts(Call& call) { into(call.info, "fun", "dSign")["t"] = call.now; }

// All days count from the one start that beginWelcomeGifts sets, each with its own offset "t" from
// the table.
int64_t welcomeGiftUnlocks(const Call& call, const std::string& day) {
  return toInt(at(call.info, "fun", "dSign", "t")) + toInt(at(call.tables().config, "dailySign", day, "t"));
}

bool welcomeGiftWaits(const Call& call, const std::string& day) {
  constexpr int64_t kOnItsWay = 10;  // seconds for a claim of the last moment
  const int64_t waited = call.now - welcomeGiftUnlocks(call, day);
  // A missing entry is null, which does not equal false, so a gift that was never set up does not
  // wait. The others are open from their unlocking for one day and ten seconds.
  return at(call.info, "fun", "dSign", "info", day, "f") == false && waited >= 0 &&
         waited <= kDay + kOnItsWay;
}

const std::vector<Action> kEventActions = {
    {"user.getDailyTaskReward", taskReward},   {"user.finishDailyTask", finishTasks},
    {"fun.getAchievementReward", achievement}, {"fun.getSignReward", signIn},
    {"fun.getTotalDay", signInChest},          {"fun.getDailySignReward", welcomeGift},
    {"active.getSystemReward", mailGift},      {"user.getVipDailyReward", vipGift},
    {"active.getA225Details", chests},         {"active.getA225Reward", chestGold},
    {"active.getActiviesDetails", spent},      {"active.getActiviesReward", nothing},
    {"active.getA242Details", nothing},
};

}  // namespace backend
