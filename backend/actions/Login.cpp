#include "backend/Calendar.h"
#include "backend/Neighbours.h"
#include "backend/Upkeep.h"
#include "backend/actions/Actions.h"
#include "backend/actions/Alliance.h"
#include "backend/actions/AllianceEvents.h"

namespace backend {

namespace {

// The five daily gifts: what was taken, today's, tomorrow's and later ones.
void showSignIn(Call& call) {
  Json::Value& sign = into(call.info, "fun", "sign");
  const int64_t signedDays = toInt(sign["q"]), today = signedDays % 5 + 1;
  const bool due = toInt(at(call.account, "signed")) != call.now / kDay;
  for (int64_t day = 1; day <= 5; ++day) {
    Json::Value& gift = into(sign, "reward", std::to_string(day));
    gift["r"] = 300 * day * headquartersLevel(call.info);
    gift["d"] = day == today && due ? 1 : 0;
    // 1 today's, 2 taken, 3 tomorrow's, 4 and more later.
    gift["flag"] = day < today ? 2 : day == today && due ? 1 : day - today + (due ? 2 : 3);
  }
}

// The tab's mark says that a gift waits; the tab goes when none is left to wait for.
void showWelcomeGifts(Call& call) {
  if (!at(call.info, "fun", "dSign").isObject()) return;
  if (at(call.info, "rt").isObject()) beginWelcomeGifts(call);  // their days count from the tutorial's end
  bool waits = false, comes = false;
  for (const std::string& day : keysOf(at(call.tables().config, "dailySign"))) {
    waits |= welcomeGiftWaits(call, day);
    comes |= call.now < welcomeGiftUnlocks(call, day);
  }
  call.info["fun"]["dSign"]["flag"] = waits;
  if (!waits && !comes) call.info["fun"].removeMember("dSign");
}

void beginDay(Call& call) {
  const int64_t day = call.now / kDay;
  if (toInt(at(call.account, "day")) == day) return;
  call.account["day"] = day;
  addNumber(call.user["loginDay"], 1);
  call.user["vip"]["f"] = 1;
  if (toInt(at(call.info, "fun", "monthcard", "et")) / kDay >= day)  // its last day counts to the end
    addNumber(call.user["gold"], toInt(at(call.tables().config, "gold", "f1", "dayadd")));
  call.info["hero"]["limit"]["c1"] = call.info["hero"]["limit"]["c2"] = 0;
  for (const char* count : {"donated", "revenges"}) call.account.removeMember(count);
  into(call.info, "pvpActive", "expLimit")["c"] = 0;
  closeDailyTasks(call);
  dealTasks(call.tables(), call.info, call.now);
}

// The game takes the queues' clocks from this document, so none of them is behind the game's any longer.
void handOverQueues(Call& call) {
  for (const Building& building : buildings(call.info)) building.record->removeMember("late");
  for (Json::Value& base : into(call.info, "missile", "b")) base.removeMember("late");
}

Json::Value getUserInfo(Call& call) {
  handOverQueues(call);
  beginDay(call);
  welcomeFirstHeroes(call.tables(), call.info);  // a state of an older version may lack one
  showSignIn(call);
  showWelcomeGifts(call);
  tidyGoods(call.world, call.info);
  closeChampionship(call);
  closeBattle(call);
  closeStage(call);
  closeMatch(call);
  closeArena(call);
  closeContest(call);
  closeChestHunt(call);
  closeWar(call);
  closeInstance(call);
  learnTechnologies(call);
  announceEvents(call.world, call.info);
  if (!at(call.info, "rt").isObject()) {
    growObstacles(call.world, call.account);
    dealChests(call.world, call.account);
    letNeighboursAct(call.world, call.account);
  }
  measureAchievements(call.tables(), call.info);
  addNumber(call.user["loginCount"], 1);
  Json::Value data = call.info;
  call.account.removeMember("arrived");
  return data;
}

}  // namespace

const std::vector<Action> kLoginActions = {
    {"init.getUserinfo", getUserInfo},
};

}  // namespace backend
