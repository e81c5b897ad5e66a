// The action bar of walls, mines, towers and hero halls, and the gem panel of a tower.
#include "Classes/MainLoadingLayer.h"
#include "Classes/core/Platform.h"
#include "tests/play/main/BuildingBar.h"

namespace {

// --- Walls

TEST_F(BuildingBar, ARowOfWallsTurnsAboutTheSelectedOne) {
  logInWithWalls();
  const std::vector<Point> start = wallCells();
  act("selectAll");
  expectButtons({"flip"}, "a row");
  act("flip");
  // A quarter turn takes {x, 0} to {0, -x}: the offsets -1, 0, 1 and 2 along the row become 1, 0,
  // -1 and -2 across it.
  EXPECT_EQ(wallCells(), (std::vector<Point>{{0, 1}, {0, 0}, {0, -1}, {0, -2}}));
  // Three more quarter turns complete the circle.
  for (int turn = 0; turn < 3; ++turn) act("flip");
  EXPECT_EQ(wallCells(), start);
  // Leaves the row turned, so that the check at the end compares a position that differs from the
  // one at login.
  act("flip");
  press("basement.basement");  // not the ground, a tap on which reports the row in any case
  expectNothingLost();
}

TEST_F(BuildingBar, ARowThatIsTurnedOntoSomethingGoesBack) {
  // The selected wall stands at {21, 22}. After the turn the last wall, bid 6, is two cells
  // further at {21, 20}, exactly on the mine.
  logInWithWalls({{"landmine", "l1", {21, 20}}});
  const std::vector<Point> start = wallCells();
  act("selectAll");
  act("flip");
  EXPECT_TRUE(building(6)->getIsCollision());
  // A row that collides is not reported. It stays where it was turned to until the selection ends,
  // and then goes back.
  EXPECT_TRUE(sent("user.moveDefenseBatch").empty());
  press("basement.basement");
  EXPECT_EQ(wallCells(), start);
  expectNothingLost();
}

TEST_F(BuildingBar, AllWallsRiseForGold) {
  logInWithWalls();
  const int before = gold();
  act("wallUp");
  confirm();
  // The walls were set to level 2 before the login, so the next level is 3 for all four.
  EXPECT_EQ(lastSent("user.upgradeAllBuildByType")["aimLv"], 3);
  for (int bid = 3; bid <= 6; ++bid) EXPECT_EQ(building(bid)->getLevel(), 3);
  EXPECT_LT(gold(), before);
  expectNothingLost();
}

// --- Mines, towers and heroes

TEST_F(BuildingBar, MinesAreRearmedWithMetalAndTheRestWithGold) {
  set("landmine.l1", "m", 1);
  // The mine is hidden behind larger buildings in the rich base and could not be pressed there.
  moveIntoTheOpen("landmine.l1", {3, 3});
  logIn();
  // The price for all mines is known only after a login, so the stock is set from it and a second
  // login follows.
  const int all = shownBuildingSystem()->getRebuildAllLandmineNeedRes(), before = gold();
  setUser("ra", all - 150);
  logIn();
  select("landmine.l1");
  act("rebuildLandmine");
  // The metal is enough for a single mine, so no gold is asked for.
  EXPECT_FALSE(json::boolAt(lastSent("user.fillLandmine"), "ifFillRes"));
  act("rebuildAllLandmine");
  confirm();
  // The stock was 150 short of the price of all mines, and the missing 150 cost one gold. The
  // metal itself is used up to the last unit.
  EXPECT_EQ(before - gold(), 1);
  EXPECT_EQ(ownAccount()->getRa(), 0);
  expectNo("rebuildAllLandmine");
  expectNothingLost();
}

TEST_F(BuildingBar, OneMineIsRearmedWithGoldForTheMissingMetal) {
  set("landmine.l1", "m", 1);
  moveIntoTheOpen("landmine.l1", {3, 3});
  // One unit is too little for any mine, so gold has to cover the rest. The unit is still used,
  // which leaves 0.
  setUser("ra", 1);
  logIn();
  const int before = gold();
  select("landmine.l1");
  act("rebuildLandmine");
  confirm();
  EXPECT_TRUE(json::boolAt(lastSent("user.fillLandmine"), "ifFillRes"));
  EXPECT_LT(gold(), before);
  EXPECT_EQ(ownAccount()->getRa(), 0);
  expectNothingLost();
}

TEST_F(BuildingBar, ATowerChangesItsModeAndIsLoadedAsFarAsTheOilGoes) {
  editEach("tower.t7", [](Json::Value& record) { record["level"] = 1, record["d2"]["am"] = 0; });
  setUser("rb", 400);  // a tenth of a full load
  logIn();
  select("tower.t7");
  act("LaunchBase");
  expect("action_ground");
  act("ammunition");
  EXPECT_NEAR(tower()->getbulletRemainNum(), tower()->getbulletMaxNum() / 10, 1);
  // The first load used up all the oil, so this one only tells the player. The count of requests
  // stays at 1.
  act("ammunition");
  expect("resourceLack");
  EXPECT_EQ(sent("user.fillAmmo").size(), 1u);
  expectNothingLost();
}

TEST_F(BuildingBar, AHeroIsHealedCalledBackAndSentOut) {
  // Few enough points to count as wounded, so the bar offers repair and neither upgrade nor
  // fighting.
  editHero([](Json::Value& hero) { hero["life"]["v"] = 10; });
  logIn();
  select("herohall.h1");
  expectButtons({"info", "repair", "commander"}, "a wounded hero");
  act("repair");
  press(tag(Bar::kCompleteHeroRepair));
  confirm();
  // The button names the state the hero is in, not the one the press leads to: "fighting" sends
  // the hero to stand by, and "standby" sends the hero out.
  act("fighting");
  EXPECT_EQ(sent("hero.standBy").size(), 1u);
  act("standby");
  EXPECT_EQ(sent("hero.goOutToFight").size(), 1u);
  expectNothingLost();
}

TEST_F(BuildingBar, TheEndOfAHealingShowsTheHerosButtonsAgain) {
  editHero([](Json::Value& hero) {
    // Twenty points short of the present value, with the healing begun now, so the hero is being
    // healed from the login on.
    hero["life"]["v"] = hero["life"]["v"].asInt() - 20, hero["life"]["t"] = now();
  });
  logIn();
  select("herohall.h1");
  expectButtons({"info", "complete", "commander"}, "a hero being healed");
  skip(600);
  // The hall is not selected again. The bar has to change its buttons by itself when the healing
  // ends.
  expectButtons({"info", "upgrade", "fighting", "commander"}, "a healed hero");
}

TEST_F(BuildingBar, AHerosTrainingIsCancelledOrFinished) {
  for (const bool finished : {false, true}) {
    // Written anew in each round, because the round before has ended the training.
    editHero([](Json::Value& hero) { hero["start"] = now(); });
    logIn();
    select("herohall.h1");
    expectButtons({"info", "cancel", "complete", "commander"}, "a hero in training");
    act(finished ? "complete" : "cancel");
    // Finishing has a price and so the yellow button; cancelling asks with a plain one.
    finished ? confirm() : press("confirm");
    expect("action_fighting");
    expectNothingLost();
  }
}

// --- Gems

TEST_F(BuildingBar, GemsReachTheServerWhenThePanelCloses) {
  editEach("tower.t1",
           [](Json::Value& record) { record["d"] = json::parse(R"({"dm": 1, "df": 2, "r": 1})"); });
  // One gem of kind d1 at level 3 is in stock. The entry beside it must not disturb the panel.
  editAccount([](Json::Value& d) { d["a"]["dia"] = json::parse(R"({"d1": {"3": 1}, "../x": {"1": 1}})"); });
  logIn();
  select("tower.t1");
  act("gem");
  press(Target("diamond.d1_s.png").beside("x1"));  // this gem replaces the one that is there
  press("MosaicDiamond");
  press(tag(10));
  press("takeOff");
  press(tag(12));  // this gem is taken out and put in again
  press("takeOff");
  press("diamond.d4_s.png");
  press("MosaicDiamond");
  // Everything so far happened in the panel only. The requests are made from the difference when
  // it closes.
  EXPECT_TRUE(sent("user.rmDiamond").empty());
  closeWindow();
  // The two removals are the dm gem of level 1 that was replaced and the df gem that was taken
  // out. The r gem is back where it was and causes no request, so only the new dm gem is sent as
  // an addition.
  EXPECT_EQ(sent("user.rmDiamond").size(), 2u);
  EXPECT_EQ(sent("user.enhanceTower").size(), 1u);
  const DVTower::GemLevels wanted{{"dm", 3}, {"df", 0}, {"life", 0}, {"r", 1}, {"bj", 0}};
  EXPECT_EQ(tower()->getDiamondDic(), wanted);
  expectNothingLost();
}

TEST_F(BuildingBar, GemsDoNotWaitForThePanelWhenTheGameIsLeft) {
  editAccount([](Json::Value& d) { d["a"]["dia"] = json::parse(R"({"d1": {"3": 1}, "d2": {"2": 1}})"); });
  logIn();
  select("tower.t1");
  act("gem");
  press("diamond.d1_s.png"), press("MosaicDiamond");
  // The panel stays open, so this request comes from leaving the game and not from closing it.
  background(1);
  EXPECT_EQ(sent("user.enhanceTower").size(), 1u);
  press("diamond.d2_s.png"), press("MosaicDiamond");  // the panel is still open
  reloadGame();
  waitUntil([] { return !MainLoadingLayer::instance(); }, 30);
  // Two in all: the reload sends the second gem and does not repeat the first.
  EXPECT_EQ(sent("user.enhanceTower").size(), 2u);
  // After the reload no building is selected, so tower() is of no use. The gems are looked for in
  // all towers of this kind instead.
  const auto set = [](const DVBuilding* one) {
    const DVTower::GemLevels levels = static_cast<const DVTower*>(one)->getDiamondDic();
    return levels.at("dm") == 3 && levels.at("df") == 2;
  };
  EXPECT_TRUE(std::ranges::any_of(currentBuildingSystem(true)->getBuildArrayByCategory("tower", "t1"), set));
}

TEST_F(BuildingBar, GemPanelLooks) {
  editEach("tower.t7",
           [](Json::Value& record) { record["d"] = json::parse(R"({"dm": 5, "r": 3, "bj": 2})"); });
  checkScreen("TowerGems", [&] {
    select("tower.t7");
    act("gem");
    press(tag(12));
    shot("TowerGems-bubble-" + given.language);
    // A tap beside the bubble closes it, so the panel is left without one.
    tap({700, 590});
    expectNo("takeOff");
  });
}

}  // namespace
