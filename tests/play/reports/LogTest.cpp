// The attacked popup and the battle log: replays, revenge, sharing.
#include <algorithm>
#include <set>

#include "Classes/battle/BattleReplayMgr.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/TimeText.h"
#include "Classes/ui/battle/ReportParts.h"
#include "engine/base/Text.h"
#include "tests/play/reports/Reports.h"

namespace {

class Logs : public Reports {
 protected:
  void dismissPopup() {
    game()->setIsFirstLogin(false);
    game()->setMsgCount(0);
    press("confirm");
  }
  // Counts only buildings of a real category on the base now shown, whether that is the enemy's
  // or, in a replay of a defence, the player's own.
  static int fallen() {
    return std::ranges::count_if(currentBuildingSystem(false)->getAllBuildings(), [](DVBuilding* building) {
      return building->category().isReal() && building->isDead();
    });
  }
  // The play button is the sign that a replay is over. The loop gives up after 200 steps, and the
  // expectation then fails instead of the test hanging.
  void watchToTheEnd() {
    for (int second = 0; second < 200 && !sees("btn_play.png"); ++second) fight(1);
    expect("btn_play.png");
  }
};

TEST_F(Logs, ARaidIsToldReplayedAndRevenged) {
  makeRoomForLoot();
  editAccount([](Json::Value& d) { d["u"]["warpoint"] = 500; });
  logIn();
  sufferRaids(1);
  expect("battle.attacked");
  expect("battle.justNow");
  // Taken against the 500 set above, so it may be negative. The popup shows it with its sign: 488
  // points left would read "-12".
  const int change = wealth().points - 500;
  const Json::Value raid = json::get(game()->getReportValue(), game()->getReportKeys().at(0));
  expect(raid["m"].asString());
  expect(formatText("%+d", change));
  dismissPopup();

  openLog();
  expect(amountText(change));
  expect(raid["l"]["ra"].asString());
  travelBy("battle.play");
  // In the replay of a defence the base on the screen is the player's own.
  EXPECT_EQ(currentAccount(false)->getGameId(), ownAccount()->getGameId());
  fight(12);
  ASSERT_FALSE(shownBody()->getinWorldSoldier().empty());
  lookAt(shownBody()->getinWorldSoldier().front()->position(), 1);
  shot("Reports/Defence");
  watchToTheEnd();
  shot("Reports/DefenceEnd");
  // The count at normal speed is the measure for the faster runs. If the simulation depended on
  // the speed, another number of buildings would fall.
  const int lost = fallen();
  EXPECT_GE(lost, 3);
  for (int faster = 1; faster <= 2; ++faster) {
    travelBy("btn_play.png");
    // The speed of the last run must not carry over. The button starts anew, and so the first pass
    // presses it once and the second twice.
    EXPECT_EQ(Hud::getPlaySpeed(), 1) << "as its button says";
    for (int i = 0; i < faster; ++i) press("btn_play_speed.png");
    watchToTheEnd();
    EXPECT_EQ(fallen(), lost);
  }
  travelBy("gohome");

  openLog();
  travelBy("battle.revenge");
  // A revenge leads to the raider himself, so there is no search and no button for another
  // opponent.
  EXPECT_EQ(currentAccount(false)->getGameId(), raid["target"].asInt());
  expectNo("battle.change");
  dropAll({"c1", "c2"});
  fight(30);
  // Thirty seconds may already have decided the battle; giving up is possible only while it still
  // runs.
  if (!report()) giveUp();
  awaitReport(2);
  goHomeRicher();
  openLog();
  expect("battle.revengeTip");
  expectNothingLost();
}

// What falls is being shot at, and the player sees by whom.
TEST_F(Logs, ADefencesReplayShowsWhoBringsEachBuildingDown) {
  given.account = "new";
  for (int raid = 1; raid <= 2; ++raid) {
    sufferRaids(1);
    dismissPopup();
    openLog();
    travelBy("battle.play");
    const auto all = currentBuildingSystem(false)->getAllBuildings();
    std::set<DVBuilding*> attacked, down;
    while (!sees("btn_play.png")) {
      fight(0.5);
      // A building found dead is looked up in the targets of the step before, as it need not be
      // anyone's target any more. That is why the set is emptied and filled only after this loop.
      // The insert into "down" lets a building be judged once, at its fall.
      for (DVBuilding* building : all)
        if (building->category().isReal() && building->isDead() && down.insert(building).second) {
          EXPECT_TRUE(attacked.contains(building)) << building->kindKey() << " in raid " << raid;
        }
      attacked.clear();
      for (const auto& unit : shownBody()->getinWorldSoldier())
        if (unit->getbuildingTarget()) attacked.insert(unit->getbuildingTarget());
      if (down.size() == 1 && !attacked.empty()) shot("Reports/Raid" + std::to_string(raid));
    }
    EXPECT_GE(down.size(), 3u);
    travelBy("gohome");
  }
}

TEST_F(Logs, AnAttackIsReplayedAndShared) {
  makeRoomForLoot();
  logIn();
  openLog();
  expect("noBattleReport");
  closeWindow();
  raid();
  const std::string name = currentAccount(false)->getName();
  dropAll({"c1", "c2", "c3"});
  fight(20);
  // Counted before giving up. The replay may bring down more than this, but not less.
  const int destroyed = fallen();
  giveUp();
  awaitReport(2);
  const std::string metal = textOf(tag(Hud::kGainRa));
  goHomeRicher();
  const Wealth before = wealth();

  openLog();
  press("attackLog");
  expect(metal);
  expectNo("battle.revenge");
  // The battle itself has sent its uploads. They are forgotten here, so that an addBattle found
  // later could only come from the replay, which must neither report nor pay.
  forgetSent();
  travelBy("battle.play");
  watchToTheEnd();
  EXPECT_GE(fallen(), destroyed);
  travelBy("gohome");
  EXPECT_TRUE(sent("user.addBattle").empty());
  EXPECT_EQ(wealth(), before);

  // The first round shares the report, the second comes too soon. The single request counted below
  // shows that the second was refused without asking the server.
  for (const char* answer : {"shareReportFinish", "trylater"}) {
    openLog();
    press("attackLog");
    tap(placeOf("fighticon.png"));
    press("battle.shareReport");
    expect(answer);
  }
  ASSERT_EQ(sent("alliance.shareBattleVideo").size(), 1u);
  EXPECT_EQ(lastSent("alliance.shareBattleVideo")["o"], false);
  travelBy("icon_list.png");
  EXPECT_EQ(currentAccount(false)->getName(), name);
  EXPECT_TRUE(hud()->getisVisit());
}

TEST_F(Logs, ARevengeNeedsTheServersWord) {
  sufferRaids(2);
  dismissPopup();
  openLog();
  // Under a shield the player must confirm first. Both paths have to end alike: no revenge while
  // the server is silent, and none while the other is online.
  for (const bool shielded : {false, true}) {
    ownAccount()->setProtect(shielded ? now() + 1000 : 0);
    const auto tryRevenge = [&] {
      press("battle.revenge");
      if (shielded) press("confirm");
    };
    server().spoil("user.isOnline", backend::Trouble::Dropped);
    tryRevenge();
    expect("battle.revengeUnchecked");
    server().misbehave("user.isOnline", {.body = R"({"c":1,"d":{"isOnline":true}})"});
    tryRevenge();
    expect("playerOnline");
    press("confirm");
    wait(4);
  }
  // The refused attempts must leave no mark, or the next ordinary battle would count as a revenge.
  EXPECT_EQ(game()->getIsRevenge(), 0);
  EXPECT_TRUE(sent("user.initFriend").empty());
}

TEST_F(Logs, AHostileRecordShowsWhatCanBeShown) {
  // The time and the cups sit at the ends of the int range, and a second record is a string
  // instead of an object. Of the named units only c1 exists: its 43 must show, while the name with
  // a path in it and the unknown c999 are left out.
  server().misbehave("user.getAttacklogs",
                     {.body = R"({"c":1,"s":{"u":{"action":"user.getAttacklogs"}},"d":{"df":{
      "x":{"replay":true,"t":-2147483648,"l":7,"d":{"cupnum":2147483647,"s":{"soilders.../buy":{"num":41},
      "soilders.c999":{"num":42},"soilders.c1":{"num":43},"":[]}}},"7":"no report"}}})"});
  logIn();
  openLog();
  expect("x43");
  expectNo("x41");
  expectNo("x42");
  // The record claims to have a replay, but pressing play must not start one.
  press("battle.play");
  EXPECT_FALSE(Hud::getIsReplay());
}

TEST_F(Logs, UnitsAndTimesReadAsInReports) {
  logIn();
  // The numbers are compared as numbers, so c2 comes before c10 and h2 before h101. Missiles stand
  // between the soldiers and the h units.
  EXPECT_EQ(
      inReportOrder(
          {"soilders.h2", "missile.m2", "soilders.c10", "soilders.h101", "soilders.c2", "missile.m1"}),
      (Texts{"soilders.c2", "soilders.c10", "missile.m1", "missile.m2", "soilders.h2", "soilders.h101"}));
  // Anything that is not zero reads as at least a minute, even a negative time from clocks that
  // disagree. 97500 is 86400 + 3 * 3600 + 300, hence "1d03h5m"; in 86460 the hours are zero and
  // are left out.
  for (const auto& [seconds, text] :
       {std::pair{0, "0"}, {30, "1m"}, {-5, "1m"}, {3 * 3600, "3h"}, {97500, "1d03h5m"}, {86460, "1d1m"}})
    EXPECT_EQ(agoText(seconds), text);
}

}  // namespace
