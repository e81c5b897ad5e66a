// The action bar: its buttons, jobs and collecting.
#include "tests/play/main/BuildingBar.h"

#include "Classes/buildings/kinds/DVAllianceBuilding.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

// --- Which buttons

TEST_F(BuildingBar, EveryIdleBuildingOffersItsOwnButtons) {
  // The kinds in this loop are put at level 1 and expected to offer upgrade, while producer.rc at
  // level 6 is expected without it. These calls change the stored account, so they have to come
  // before logIn.
  for (const char* kind :
       {"barracks.b1", "techcenter.tc1", "tower.t1", "tower.t7", "landmine.l1", "bastion.b1",
        "missilebase.m1", "commandCenter.cc", "house.h1", "producer.rb", "defense.d1"})
    set(kind, "level", 1);
  set("producer.rc", "level", 6);
  moveIntoTheOpen("landmine.l1", {3, 3});
  moveIntoTheOpen("ornament.d1", {3, 8});
  logIn();
  // Each row pairs a kind with the buttons its bar should hold, named by the part of the picture
  // name after "mainui_opt_". tower.t7 is listed with ammunitionNo, the form that
  // WhatIsLockedSaysWhy presses to read bulletMaxNum.
  expectRows({{"basement.basement", {"info", "upgrade", "notice"}},
              {"barracks.b1", {"info", "upgrade", "train"}},
              {"techcenter.tc1", {"info", "upgrade", "research"}},
              {"missilebase.m1", {"info", "upgrade", "train"}},
              {"commandCenter.cc", {"info", "upgrade", "commandercenter"}},
              {"house.h1", {"info", "upgrade"}},
              {"producer.rb", {"info", "upgrade", "collectOil", "colletAll"}},
              {"producer.rc", {"info", "uranium", "colletAll"}},
              {"tower.t1", {"info", "upgrade", "gem"}},
              {"tower.t7", {"info", "upgrade", "LaunchBase", "ammunitionNo", "gem"}},
              {"landmine.l1", {"info", "upgrade"}},
              {"bastion.b1", {"info", "upgrade", "reinforcements", "alliance", "base", "colletAll"}},
              {"herohall.h1", {"info", "upgrade", "fighting", "commander"}},
              {"defense.d1", {"info", "upgrade", "wallUp", "selectAll"}},
              {"obstacle.o1", {"remove"}},
              {"ornament.d1", {"remove"}}});
}

TEST_F(BuildingBar, ABuildingAtWorkOffersToFinishOrCancel) {
  giveJob("basement.basement", kStateUpgrade, 7200);
  editEach("basement.basement", [](Json::Value& record) { record["level"] = 9; });
  giveJob("techcenter.tc1", kStateUpgrade, 7200);
  giveJob("missilebase.m1", kStateConstruction, 7200);
  // A repair is the exception among the jobs here: the command center is expected with info alone,
  // without cancel or complete.
  giveJob("commandCenter.cc", kStateRepair, 60);
  set("commandCenter.cc", "life", 1);
  logIn();
  // What else remains during a job depends on the kind and the job: techcenter.tc1 keeps research
  // through its upgrade, but missilebase.m1 under construction has no train button.
  expectRows({{"commandCenter.cc", {"info"}},
              {"basement.basement", {"info", "cancel", "complete", "notice"}},
              {"techcenter.tc1", {"info", "cancel", "research", "complete"}},
              {"missilebase.m1", {"info", "cancel", "complete"}}});
}

TEST_F(BuildingBar, TheTutorialSeesOnlyWhatItAsksFor) {
  set("barracks.b1", "level", 1);
  giveJob("missilebase.m1", kStateConstruction, 7200);
  logIn();
  // The flag is set after logIn and before any bar is opened, so each bar below is built with it
  // on. The same kinds then lose info, and the headquarters also loses notice.
  DvGM::shared()->setCurNewTask(true);
  const std::pair<const char*, Texts> rows[] = {
      {"basement", {"upgrade"}}, {"barracks", {"train"}}, {"missilebase", {"cancel", "complete"}}};
  for (const auto& [category, names] : rows) {
    // The bar is opened directly for the first building of the category instead of through select,
    // so the check does not depend on a tap on the map being let through.
    Bar::openBuildOperateMenuWithBuilding(shownBuildingSystem()->getBuildArrayByCategory(category)[0], 0);
    wait(0.5);
    expectButtons(names, category);
  }
  // The loop ends with the missile base, so its bar is the one still open. No confirm follows: the
  // press alone has to bring the building to the idle state within a second.
  act("complete");  // without a question
  wait(1);
  EXPECT_EQ(shownBuildingSystem()->getBuildingByInfo("missilebase", "m1")->getStatus(), kStateIdle);
  EXPECT_TRUE(DVUIConfig::shared()->getIsActivate());
}

TEST_F(BuildingBar, ATapAtTheEdgeOfAButtonIsNotForItsNeighbour) {
  logIn();
  select("tower.t7");
  // The centre is read once, before the first tap, so the second tap also relies on the button
  // still standing in the same place.
  const Point mode = placeOf("mainui_opt_LaunchBase.png");
  for (float edge : {52, -52}) {
    tap(mode + Point{edge, 0});
    wait(0.6);
  }
  // The taps land 52 to the right and 52 to the left of the centre. If a neighbour took either
  // one, only one request would be counted.
  EXPECT_EQ(sent("user.changeAir").size(), 2u);
}

TEST_F(BuildingBar, TheHeadquartersShowsTheNotices) {
  logIn();
  select("basement.basement");
  act("notice");
  EXPECT_TRUE(onHud(hud::kNotices));
}

// --- Jobs

TEST_F(BuildingBar, AJobIsFinishedForGoldOrCancelled) {
  // 7230 seconds left cost 36 gold, and the number on the bar has to equal what is taken from the
  // account after the confirmation.
  giveJob("techcenter.tc1", kStateUpgrade, 7230);
  giveJob("missilebase.m1", kStateUpgrade, 7200);
  logIn();
  const int before = gold();
  select("techcenter.tc1");
  expect("36");
  act("complete");
  confirm();
  wait(1.5);
  EXPECT_EQ(before - gold(), 36);
  EXPECT_EQ(lit()->getLevel(), 2);
  expectButtons({"info", "upgrade", "research"}, "the finished one");
  // The second job is given up instead of paid for. Cancelling also asks first, and the answer
  // must lead to exactly one stop request.
  select("missilebase.m1");
  act("cancel");
  press("confirm");
  EXPECT_EQ(sent("user.stopUpgrade").size(), 1u);
  expectNothingLost();
}

TEST_F(BuildingBar, AJobThatEndsUnderTheDialogCostsNothing) {
  setVip(0);
  giveJob("techcenter.tc1", kStateUpgrade, 20);
  logIn();
  const int before = gold();
  select("techcenter.tc1");
  act("complete");
  // The job had 20 seconds left when the question opened, so after 25 it has ended with the
  // question still on screen. Confirming now must neither take gold nor send a speed-up, and the
  // dialog must be gone.
  skip(25);
  confirm();
  expectNo("button_yellow.png");
  EXPECT_EQ(gold(), before);
  EXPECT_TRUE(sent("user.speedUp").empty());
  expectNothingLost();
}

TEST_F(BuildingBar, TheEventsPriceDecidesWhetherTheGoldIsEnough) {
  given.event = "a230", given.phase = "on";
  giveJob("techcenter.tc1", kStateUpgrade, 7230);
  // AJobIsFinishedForGoldOrCancelled pays 36 for the same 7230 seconds, so 35 gold is one short of
  // the usual price. The request goes out only if the check for enough gold uses the event's price
  // too.
  setUser("gold", 35);
  logIn();
  select("techcenter.tc1");
  act("complete");
  confirm();
  EXPECT_EQ(sent("user.speedUp").size(), 1u);
  wait(1.5);
  expectNothingLost();
}

TEST_F(BuildingBar, ObstaclesAndOrnamentsAreRemoved) {
  moveIntoTheOpen("ornament.d1", {3, 8});
  logIn();
  select("obstacle.o1");
  act("remove");
  // Removing an obstacle takes time, so the bar changes to a lone cancel until the 120 seconds
  // have passed. The ornament has no such wait but asks for a confirmation first.
  expectButtons({"cancel"}, "an obstacle being removed");
  skip(120);
  select("ornament.d1");
  act("remove");
  press("confirm");
  EXPECT_EQ(sent("user.recycleObstacle").size(), 1u);
  EXPECT_EQ(sent("user.recycle").size(), 1u);
  expectNothingLost();
}

TEST_F(BuildingBar, AnObstacleIsRemovedByTheBuilderWhomGoldSetsFree) {
  // The only worker is tied to the upgrade, so there is nobody free when the obstacle is to be
  // removed.
  setUser("workers", 1);
  giveJob("techcenter.tc1", kStateUpgrade, 7200);
  logIn();
  const int before = gold();
  select("obstacle.o1");
  act("remove");
  // With no free worker, remove only raises the question. Confirming pays to finish the upgrade,
  // and the worker released by that starts on the obstacle without a second press, which the
  // cancel button shows.
  EXPECT_TRUE(sent("user.recycleObstacle").empty());
  confirm();
  EXPECT_LT(gold(), before);
  expect("action_cancel");
  skip(120);
  EXPECT_EQ(sent("user.recycleObstacle").size(), 1u);
  expectNothingLost();
}

// --- Collecting

TEST_F(BuildingBar, AllProducersAndTheBastionAreCollected) {
  // The stores start at zero, so there is room for what is collected and a gain can be read
  // directly as the amount held.
  for (const char* resource : {"ra", "rb", "rc"}) setUser(resource, 0);
  set("bastion.b1", "ra", 700);
  logIn();
  select("bastion.b1");
  act("colletAll");
  // Exactly 700 means that the bastion's button brought in its own metal and nothing from the
  // producers.
  EXPECT_EQ(ownAccount()->getRa(), 700);
  select("producer.ra");
  act("colletAll");
  // Two collect buttons have been pressed but only one request of this name is expected: the
  // producer's press covers the producers together, and the bastion's goes another way.
  EXPECT_EQ(sent("user.takeResourceAll").size(), 1u);
  EXPECT_GT(ownAccount()->getRb(), 0);
  EXPECT_GT(ownAccount()->getRc(), 0);
  skip(5);
  EXPECT_FALSE(sees("mainui_opt_collectMetalGray.png"));
  expectNothingLost();
}

TEST_F(BuildingBar, WhatTheStoragesCannotTakeStaysInTheBastion) {
  set("bastion.b1", "ra", 700);
  logIn();
  const int full = ownAccount()->getMaxRa();
  // With no room the bastion keeps its 700; with room for 300 it keeps 400. Zero has to come
  // first, because that round takes nothing and leaves the 700 for the next.
  for (const int room : {0, 300}) {
    // The amount is changed in the stored account, so a new logIn is needed before the game sees
    // it.
    setUser("ra", full - room);
    logIn();
    select("bastion.b1");
    act("colletAll");
    EXPECT_EQ(ownAccount()->getRa(), full);
    EXPECT_EQ(shownBuildingSystem()->allOf<DVAllianceBuilding>().front()->getRa(), 700 - room);
    expectNothingLost();
    // The same amount is read again after expectNothingLost, so what was left behind has to
    // survive that check as well.
    EXPECT_EQ(shownBuildingSystem()->allOf<DVAllianceBuilding>().front()->getRa(), 700 - room);
  }
}

TEST_F(BuildingBar, WhatIsLockedSaysWhy) {
  setVip(0);
  setUser("ra", 0);
  set("basement.basement", "level", 3);
  set("defense.d1", "level", 2);
  logIn();
  // Each row holds a kind, the locked button on its bar and the text that must appear when it is
  // pressed.
  const std::array<const char*, 3> rows[] = {{"producer.ra", "colletAllGray", "needviplevel"},
                                             {"tower.t1", "gemGray", "stageOpen"},
                                             {"defense.d1", "wallUpNo", "needviplevel"},
                                             {"tower.t7", "ammunitionNo", "bulletMaxNum"}};
  for (const auto& [kind, button, reason] : rows) {
    select(kind);
    // Earlier requests are forgotten, so the checks below speak for this press alone.
    forgetSent();
    act(button);
    expect(reason);
    // The pause comes before the requests are counted, so one sent late is caught too. It also
    // separates the rows, two of which wait for the same needviplevel text.
    skip(4);
    for (const char* action : {"user.takeResourceAll", "user.upgradeAllBuildByType", "user.fillAmmo"})
      EXPECT_TRUE(sent(action).empty()) << action;
  }
}

TEST_F(BuildingBar, ABuildingLeftOnAnotherGoesBackBeforeItsPanelOpens) {
  logInWithWalls();
  select("storage.s1");
  DVBuilding* storage = lit();
  const Point home = storage->getUnitPosition();
  drag(placeOf("storage.s1"), inWindow({30, 29}));
  // This is a precondition: unless the storage really stands on another building, its return would
  // prove nothing, so the test stops here.
  ASSERT_TRUE(storage->getIsCollision());
  act("info");
  expect("storage.s1.desc");
  // Opening the panel must first put the building back where it stood before the drag. The pointer
  // was kept from before, so this is the dragged storage whatever is selected now.
  EXPECT_EQ(storage->getUnitPosition(), home);
  expectNothingLost();
}

TEST_F(BuildingBar, TheWaitForReinforcementsRunsOut) {
  // The wait began 1130 seconds ago and "s" is an empty object. The bar then counts down from
  // about 1m05s, which is 65 seconds, so the skip of 66 further down is enough to end it.
  editAccount(
      [](Json::Value& d) { d["alliance"]["dt"] = now() - 1130, d["alliance"]["s"] = Json::objectValue; });
  logIn();
  select("bastion.b1");
  expect("1m05s");
  press(tag(Bar::kReinforcements));
  expect("allianceReinTip");
  skip(66);
  expectNo("nextallianceRein");
  expect("action_reinforcements");
}

TEST_F(BuildingBar, TheAllianceBaseAsksForThePlayersPost) {
  logIn();
  select("bastion.b1");
  act("base");
  // The change of base takes time. The steps after it use the shown account and building system,
  // so they must not run until the player's own base is gone and the new map is on stage.
  waitUntil([] { return !DvGM::shared()->getCurIsPlayer() && shownBody() && map()->onStage(); });
  wait(1);
  select("abasement.abasement");
  expectButtons({"info", "upgrade"}, "the alliance's headquarters");
  // The post is changed only after the buttons were checked: upgrade is still offered, and the
  // refusal comes when it is pressed.
  shownAccount()->setAlliancePos(0);
  act("upgrade");
  expect("AllianceSkillMemberCantUpgrade");
}

// --- Looks

TEST_F(BuildingBar, Looks) {
  setVip(0);
  setUser("ra", 3000);
  for (const char* kind : {"bastion.b1", "tower.t7", "tower.t8", "defense.d1"}) set(kind, "level", 2);
  for (const char* kind : {"tower.t7", "tower.t8"})
    editEach(kind, [](Json::Value& record) { record["d2"]["am"] = 400; });
  set("landmine.l1", "m", 1);
  moveIntoTheOpen("landmine.l1", {3, 3});
  // 400000 seconds are a little over four and a half days, so the bar has a long time to fit in.
  giveJob("techcenter.tc1", kStateUpgrade, 400000);
  editAccount([](Json::Value& d) { d["alliance"]["dt"] = now(), d["alliance"]["s"] = Json::objectValue; });
  checkScreen("BuildingBar", [&] {
    for (const char* kind : {"tower.t7", "tower.t8", "landmine.l1", "techcenter.tc1", "defense.d1",
                             "herohall.h1", "commandCenter.cc", "producer.ra"}) {
      select(kind);
      // The kind is a C string, so it is compared through std::string; == on two pointers would
      // compare addresses instead of text. Only the producer gets four seconds before its picture.
      skip(kind == std::string("producer.ra") ? 4 : 0);
      checkNow(std::string("BuildingBar-") + kind);
    }
    // The bastion is selected last and has no checkNow of its own, so its bar is what stands on
    // the screen when the callback returns.
    select("bastion.b1");
  });
}

}  // namespace
