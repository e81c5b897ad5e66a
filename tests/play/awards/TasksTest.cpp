/*
 * Plays the achievement and daily-task windows by presses and checks the outcome in the client's
 * counters, in the requests sent and in the stored account. A category is made ready on the server
 * between two log-ins: the first lets the server deal the tasks, the second lets the client load
 * what was written. Doubled presses stand wherever a reward or a price must count once. The last
 * test compares pictures instead of values.
 */
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "tests/play/awards/Awards.h"

namespace {

class Tasks : public Awards {
 protected:
  // Finishes the tasks of a category, all or all but one. The server deals them at the day's first log-in.
  void finishOnServer(const std::string& category, const std::string& but = "") {
    editAccount([&](Json::Value& d) {
      const Json::Value& needs = json::at(DvConfig::shared()->getDailyTaskConfig(), "9", category, "_need");
      // The comparison counts as 0 or 1, so the task named by `but` ends one short of its need:
      // with a need of 3 it stands at 2, and one more act completes the category.
      for (const std::string& task : json::members(needs))
        d["dt"]["d"][category]["info"][task]["n"] = needs[task]["n"].asInt() - (task == but);
      d["dt"]["d"][category]["f"] = but.empty() ? 1 : 0;
    });
  }
  static int claimable() { return AchievementInfo::shareInstance()->getCanGetNum(); }
};

}  // namespace

TEST_F(Tasks, AnAchievementIsClaimedStageByStageAndOnlyOnce) {
  logIn();
  const int gold = own()->getGold(), credit = own()->getCredit(), waiting = claimable();
  openAchievements();
  // The button is found by the name next to it, so that other achievements with a button of the
  // same text are not claimed by mistake.
  const Target claim = Target("collectAward").beside("achievement1.name");
  press(claim);
  expect(tr("achievement_award_tip", 5, 50));
  press(claim);
  EXPECT_EQ(claimable(), waiting);  // the last stage is reached too
  pressTwice(claim);
  expect("allCompete");
  expect("3/63");
  EXPECT_EQ(claimable(), waiting - 1);
  // Four presses but three requests: the double press on the last stage may send only one. The 60
  // gold and 1350 credit below are the sums of all three stages.
  EXPECT_EQ(sent("fun.getAchievementReward").size(), 3u);
  EXPECT_EQ(own()->getGold() - gold, 60);
  EXPECT_EQ(own()->getCredit() - credit, 1350);
  expectNothingLost();
  EXPECT_EQ(claimable(), waiting - 1);
  EXPECT_EQ(AchievementInfo::shareInstance()->getCompleteNum(), 3);
}

TEST_F(Tasks, TheTutorialFindsTheFirstAchievementUnderItsRectangle) {
  given.account = "new";
  given.width = 1138;
  logIn();
  game()->setCurNewTask(true);
  press("achievementIcon.png");
  // Cleared first, so that the true expected below can come only from the tap.
  DVUIConfig::shared()->setIsActivate(false);
  // The tap goes to a fixed offset of (283, 158) from the centre, not to a named button. It misses
  // if the layout moves the first achievement away from there.
  tap(Director::shared().center() + Point{200 + 83, 130 + 28});
  EXPECT_TRUE(DVUIConfig::shared()->getIsActivate());
  EXPECT_FALSE(onHud(hud::kAchievements));
  EXPECT_EQ(AchievementInfo::shareInstance()->getCompleteNum(), 1);
  EXPECT_EQ(claimable(), 0);
}

TEST_F(Tasks, GoldFinishesACategoryWhoseRewardIsClaimedOnce) {
  logIn();
  const int gold = own()->getGold(), credit = own()->getCredit();
  openTasks();
  pressTwice("icon_gold.png");
  pressTwice("button_yellow.png");
  // Both buttons were pressed twice, yet the price of 26 is paid once.
  EXPECT_EQ(gold - own()->getGold(), 26);
  expect("100%");
  pressTwice("getAward");
  expect("alreadyGetAward");
  EXPECT_EQ(own()->getCredit() - credit, 110);
  expectNothingLost();
  openTasks();
  expect("alreadyGetAward");
  // A claimed category stays claimed when the window is opened again, but on the next day its
  // tasks start afresh.
  comeBackAfter(kDay);
  openTasks();
  expect("clickcompletetaskTip");
}

TEST_F(Tasks, ATaskIsDoneAsSoonAsTheServerCountsIt) {
  const struct {
    const char *category, *task;
    std::function<void()> doIt;
  } kWays[] = {{"2", "b3",
                [&] {
                  press(tag(hud::kShopMenu)), press("items");
                  scrollTo("order.o1"), press("order.o1"), press("button_yellow.png");
                }},
               {"3", "c4",
                [&] {
                  press("herohall.h1"), press("action_commander"), press("recruitHero");
                  press("#102/3"), press("besurerecruit"), closeWindow();
                }},
               {"3", "c5", [&] {
                  // The upgrade is started on the building system itself, without going through
                  // the windows.
                  HeroModel* hero = currentSoldierConfig(true)->getAllCommandModel().front().get();
                  currentBuildingSystem(true)->startHeroUpgrade(hero, false, true);
                }}};
  for (const auto& [category, task, doIt] : kWays) {
    SCOPED_TRACE(task);
    // Refilled in each round, because the ways before may have spent from it.
    editAccount([](Json::Value& d) { d["u"]["gold"] = d["u"]["rc"] = 5000; });
    logIn();
    finishOnServer(category, task);
    logIn();
    openTasks(std::string("dailyTask") + category);
    // Shows that the award is really still missing one act; otherwise the check after doIt would
    // prove nothing.
    expectNo("getAward");
    closeWindow();
    doIt();
    wait(1);
    // Read from the server's account, so the client's own count alone would not pass.
    EXPECT_EQ(account()["dt"]["d"][category]["f"], 1);
    openTasks(std::string("dailyTask") + category);
    expect("getAward");
    expectNothingLost();
  }
}

TEST_F(Tasks, NoGoldIsTakenForWhatWasDoneWhileTheQuestionStood) {
  logIn();
  finishOnServer("2", "b4");
  logIn();
  const int gold = own()->getGold();
  openTasks("dailyTask2");
  // Too little for the price, so the press leads to the shop and not to the question. The gold is
  // put back before the second press.
  own()->setGold(4);
  press("icon_gold.png");
  expect("buyGoldInShop");
  own()->setGold(gold);
  press("icon_gold.png");
  // b4 was one short, so this completes the category behind the open question. Confirming must
  // then neither pay nor send anything.
  DailyTaskInfo::shareInstance()->setDailyTaskAdd("b4", 1);
  press("button_yellow.png");
  expect("getAward");
  EXPECT_EQ(own()->getGold(), gold);
  EXPECT_TRUE(sent("user.finishDailyTask").empty());
}

TEST_F(Tasks, SuppliesWaitUntilBothStoragesHaveRoom) {
  logIn();
  finishOnServer("4");
  // One storage is empty and the other full. That is enough to refuse the whole award, so ra must
  // stay at 0 although it has room.
  editAccount([](Json::Value& d) { d["u"]["ra"] = 0, d["u"]["rb"] = d["u"]["maxRb"]; });
  logIn();
  openTasks("dailyTask4");
  press("getAward");
  expect("fulltipforget");
  EXPECT_EQ(own()->getRa(), 0);
  makeRoomForLoot();
  logIn();
  openTasks("dailyTask4");
  press("getAward");
  EXPECT_GT(own()->getRa(), 20000);
  expectNothingLost();
}

TEST_F(Tasks, EachGoButtonLeadsToWhereItsTaskIsDone) {
  // An empty arrowAt or shows skips that check. c4 has neither, so for it only the way out of the
  // window and the text are checked.
  const struct {
    const char *task, *arrowAt, *shows = "";
  } kWays[] = {{"a1", "producer"},
               {"a3", "", "loot"},
               {"b1", "bastion"},
               {"b3", "", "shop"},
               {"b4", "barracks"},
               {"c1", "", "item_bg.png"},
               {"c2", "", "techcenter.tc1"},
               {"c4", ""},
               {"d1", "", "landmine.l1"},
               {"d2", "", "Four gems"},
               {"d3", "tower"},
               {"d4", "defense"},
               {"e1", "", "loot"}};
  without("techcenter");
  logIn();
  for (const auto& [task, arrowAt, shows] : kWays) {
    SCOPED_TRACE(task);
    const std::string text = std::string("dailyTaskcontent.") + task;
    // The letter gives the category: for "c4", 'c' - 'a' + 1 is 3, hence dailyTask3.
    openTasks("dailyTask" + std::to_string(task[0] - 'a' + 1));
    press(Target("tailyTaskTogo").beside(text));
    EXPECT_FALSE(onHud(hud::kAchievements));
    expect(text);
    EXPECT_TRUE(!*arrowAt || arrowIsAt(arrowAt));
    if (*shows) expect(shows), closeWindow();
    skip(5);
  }
}

TEST_F(Tasks, ARaidCountsAtHome) {
  army({{"c4", 12}});
  weakenOpponents();
  makeRoomForLoot();
  logIn();
  raid();
  dropAll({"c4"});
  awaitReport();
  travelBy("battle.goHome");
  openTasks("dailyTask5");
  expect("1/1");
  expect(Target("taskOver.png").beside("dailyTaskcontent.e4"));
  const auto& achievements = AchievementInfo::shareInstance()->getAllAchievement();
  for (const char* key : {"a10", "a12", "a13", "a14"})
    EXPECT_GT((*achievements.find(key))->getV(), 0u) << key;
}

TEST_F(Tasks, Looks) {
  logIn();
  finishOnServer("2");
  finishOnServer("3", "c1");
  editAccount([](Json::Value& d) {
    d["dt"]["d"]["5"]["f"] = 2;
    d["ach"]["d"]["a5"]["f"] = 2, d["ach"]["d"]["a5"]["p"] = 3;
    d["ach"]["d"]["a10"]["p"] = 3, d["ach"]["d"]["a10"]["v"] = 6543210;
  });
  checkScreen("Tasks", [&] {
    openTasks();
    // Each picture is taken before its press, so Before_dailyTask3 shows category 2, and
    // TasksClaimed shows category 5 with the f of 2 set above.
    for (const char* category : {"dailyTask2", "dailyTask3", "dailyTask4", "dailyTask5"})
      checkNow(std::string("Before_") + category), press(category);
    checkNow("TasksClaimed");
    press("achievement");
    // Each drag moves the list by 408, and the wait lets it come to rest before the next picture.
    for (int page = 0; page < 7; ++page)
      checkNow("Achievements" + std::to_string(page)), drag({450, 60}, {450, 468}, 2), wait(1);
  });
}
