// What builders and gold do for heroes.
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/buildings/kinds/DVObstacle.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/army/SoldierConfig.h"
#include "tests/play/buildings/BuildingPlay.h"

namespace {

// Follows a hero through upgrade, healing and repair, along with the builder and the gold these
// take. hall() and hero() look their objects up on each call, so after another log-in they give
// the current ones and no pointer needs to be kept. Most tests log in to the default account, and
// some edit it on the backend first. Where time matters, the edits set start and end around now(),
// and the test then moves past them.
class HeroJobs : public BuildingPlay {
 protected:
  static DVHeroHall* hall() {
    return dynamic_cast<DVHeroHall*>(village()->getBuildingByInfo("herohall", "h1"));
  }
  static HeroModel* hero() { return hall()->ownHero(); }
  void startUpgrade() {
    village()->startHeroUpgrade(hero(), false, false);
    wait(0.3);
  }
};

}  // namespace

TEST_F(HeroJobs, AnUpgradeIsCancelledResumedAndFinishedWithGold) {
  logIn();
  const int level = hero()->getLevel(), price = hero()->getLevelUpNeedRes();
  const int rc = own()->getRc(), gold = own()->getGold(), builders = freeBuilders();
  startUpgrade();
  answer(SmallDialog::creatStopHeroUpgrade(hero()));
  // Half comes back, rounded down: of a price of 101, 50 return and 51 are gone.
  EXPECT_EQ(own()->getRc(), rc - price + price / 2);
  EXPECT_EQ(freeBuilders(), builders);

  startUpgrade();
  expectNothingLost();
  village()->initHeros();  // as after the repair of a hall
  // Setting the heroes up again in the middle of a job must not take a second builder.
  EXPECT_EQ(freeBuilders(), builders - 1);
  EXPECT_TRUE(hall()->child(DVTipsSystem::kHeroCountDownTag));
  EXPECT_EQ(shownWorkers()->workerFinishByownGold(gold), 0) << "that is for buildings";

  answer(SmallDialog::creatCompleteHeroUpgrade(hero()), "button_yellow.png");
  EXPECT_EQ(hero()->getLevel(), level + 1);
  EXPECT_LT(own()->getGold(), gold);
  EXPECT_EQ(freeBuilders(), builders);
  expectNothingLost();
}

TEST_F(HeroJobs, TheOnlyBuilderIsBoughtFreeForAHeroAndFromHim) {
  editAccount([](Json::Value& d) {
    d["u"]["workers"] = 1;
    // Level 1 leaves the wall a next level for the upgrade further down.
    for (Json::Value& wall : d["b"]["defense"]["d1"]["_ab"]) wall["level"] = 1;
  });
  logIn();
  const int level = hero()->getLevel();
  // This takes the one builder, so the hero's upgrade cannot start until gold has freed him.
  village()->recycleObstacle(village()->allOf<DVObstacle>().front());
  startUpgrade();
  EXPECT_EQ(hero()->getUpgradeSt(), 0);
  payGold();
  EXPECT_GT(hero()->getUpgradeSt(), 0);

  // Now the other way round: the wall needs the builder who is at work on the hero, and paying
  // completes the hero's level.
  shownWorkers()->upLevel(village()->getBuildingByInfo("defense", "d1"));
  payGold();
  EXPECT_EQ(hero()->getLevel(), level + 1);
}

TEST_F(HeroJobs, AnUpgradeEndsThoughNoBuilderIsLeftForIt) {
  logIn();
  const int level = hero()->getLevel();
  // Two rounds on one account: gold ends the first upgrade and time the second, hence one level
  // more and then two.
  for (const bool paid : {true, false}) {
    startUpgrade();
    editAccount([](Json::Value& d) {
      d["u"]["workers"] = 1;
      Json::Value& tower = *d["b"]["tower"]["t1"]["_ab"].begin();
      // A hundred days keep the tower busy through both rounds, so the single builder is taken
      // when the player comes back.
      tower["status"] = kStateUpgrade, tower["start"] = now(), tower["st"] = now() + 100 * 86400;
    });
    comeBackAfter(hero()->getUpgradeLeftTime() - 20);
    ASSERT_EQ(freeBuilders(), 0);
    village()->initHeros();
    EXPECT_TRUE(hall()->child(DVTipsSystem::kHeroCountDownTag));
    if (paid) answer(SmallDialog::creatCompleteHeroUpgrade(hero()), "button_yellow.png");
    // About 20 seconds are left after the return, so 22 see the unpaid upgrade through.
    skip(paid ? 1 : 22);
    EXPECT_EQ(hero()->getLevel(), level + (paid ? 1 : 2));
    EXPECT_EQ(freeBuilders(), 0) << "he stays at his own work";
    expectNothingLost();
    // The tower's job still runs, so the next round needs a second builder to start the hero's
    // upgrade.
    editAccount([](Json::Value& d) { d["u"]["workers"] = 2; });
    logIn();
  }
}

TEST_F(HeroJobs, AnUpgradeGoesOnOnceTheHallIsRepaired) {
  logIn();
  const int level = hero()->getLevel();
  startUpgrade();
  const int away = hero()->getUpgradeLeftTime() - 20;
  editAccount([&](Json::Value& d) {
    Json::Value& hall = *d["b"]["herohall"]["h1"]["_ab"].begin();
    // On the return the repair has 5 seconds to go and the upgrade 20. The skip of 10 ends the
    // first, and 12 more, 22 in all, end the second.
    hall["status"] = kStateRepair, hall["start"] = now(), hall["st"] = now() + away + 5;
  });
  comeBackAfter(away);
  ASSERT_EQ(hall()->getStatus(), kStateRepair);
  skip(10);
  EXPECT_TRUE(hall()->child(DVTipsSystem::kHeroCountDownTag));
  skip(12);
  EXPECT_EQ(hero()->getLevel(), level + 1);
}

TEST_F(HeroJobs, WhileThePhoneSleepsTheNextHeroHealsWhenTheOneBeforeHimIsWhole) {
  logIn();
  const float healing = hero()->getPl(), whole = static_cast<float>(hero()->getL());
  editAccount([&](Json::Value& d) {
    Json::Value& heroes = d["hero"]["d"]["h1"];
    // The others are left at 1 with no healing begun, so that what they gain can come only after
    // the log-in below.
    for (Json::Value& each : heroes["data"]) each["life"]["v"] = 1, each["life"]["t"] = 0;
    Json::Value& first = heroes["data"][json::toText(heroes["at"]["id"])]["life"];
    first["v"] = whole - 40 * healing, first["t"] = now();
  });
  logIn();
  background(200);
  EXPECT_TRUE(hero()->checkBloodIsFull());
  expectNothingLost();
}

TEST_F(HeroJobs, ANewHallBringsItsHero) {
  logInToVillage([](Json::Value& d) {
    // The id 7 follows the six buildings of the village. Three seconds of construction are left,
    // which the wait of 5 covers.
    Json::Value& hall = d["b"]["herohall"]["h1"]["_ab"]["7"] = record(kFree);
    hall["status"] = kStateConstruction;
    hall["start"] = now() - 100;
    hall["st"] = now() + 3;
  });
  wait(5);
  ASSERT_TRUE(hero());
  EXPECT_TRUE(hall()->getnode());
  expectNothingLost();
}

TEST_F(HeroJobs, GoldBuysAPlaceInTheRosterOnlyWhileThereIsEnough) {
  logIn();
  const SoldierConfig* army = currentSoldierConfig(true);
  const int places = army->getMaxFarHeroNum(), gold = own()->getGold();
  // The first place costs all the gold there is, so the second, for a single piece, must be
  // refused without a request.
  answer(SmallDialog::createHeroVipAugment(gold, "h2"));
  answer(SmallDialog::createHeroVipAugment(1, "h2"));
  expect("noGold");
  EXPECT_EQ(army->getMaxFarHeroNum(), places + 1);
  EXPECT_EQ(own()->getGold(), 0);
  EXPECT_EQ(sent("hero.getVipHeroWindow").size(), 1u);
}

TEST_F(HeroJobs, GoldRepairsAHeroOnce) {
  editAccount([](Json::Value& d) {
    for (Json::Value& hero : d["hero"]["d"]["h1"]["data"]) hero["life"]["v"] = 1;
  });
  logIn();
  // The log-in may have begun the repair by itself; it is started here only if it has not.
  if (hero()->getRepairTime() == 0) currentSoldierConfig(true)->repairHero(hero(), "h1");
  // Worked out before the dialogs, while there is still repair time left to price.
  const int left = own()->getGold() - goldForHeroSpeedUp(hero()->getRepairLeftTime());
  // The second dialog meets a hero who is whole already and must neither take gold nor send a
  // request.
  for (int dialog = 0; dialog < 2; ++dialog) {
    answer(SmallDialog::creatCompleteHeroRepair(hero()), "button_yellow.png");
    EXPECT_TRUE(hero()->checkBloodIsFull());
    EXPECT_EQ(own()->getGold(), left);
  }
  EXPECT_EQ(sent("hero.completeRepair").size(), 1u);
}
