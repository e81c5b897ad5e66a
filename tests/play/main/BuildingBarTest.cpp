// The action bar of a selected building, and the gem panel of a tower.
#include "Classes/STL/DVLabel.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/TowerPmUICtrl.h"
#include "engine/nodes/Menu.h"
#include "tests/play/map/MapPlay.h"

namespace {

using Bar = BuildingOpUICtrl;

class BuildingBar : public MapPlay {
 protected:
  static Json::Value& recordsOf(Json::Value& d, const std::string& kind) {
    const size_t point = kind.find('.');
    return d["b"][kind.substr(0, point)][kind.substr(point + 1)]["_ab"];
  }
  void editEach(const std::string& kind, const Edit& change) {
    editAccount([&](Json::Value& d) {
      ASSERT_FALSE(recordsOf(d, kind).empty()) << kind;
      for (Json::Value& record : recordsOf(d, kind)) change(record);
    });
  }
  void set(const std::string& kind, const char* member, const Json::Value& value) {
    editEach(kind, [&](Json::Value& record) { record[member] = value; });
  }
  void setUser(const char* member, int value) {
    editAccount([&](Json::Value& d) { d["u"][member] = value; });
  }
  void setVip(int level) {
    editAccount([&](Json::Value& d) { d["u"]["vip"]["level"] = level; });
  }
  // Small things stand behind large ones in the rich base.
  void moveIntoTheOpen(const std::string& kind, Point cell) {
    editAccount([&](Json::Value& d) {
      Json::Value& record = *recordsOf(d, kind).begin();
      record["x"] = static_cast<int>(Pathing::toISO(cell).x),
      record["y"] = static_cast<int>(Pathing::toISO(cell).y);
    });
  }
  void giveJob(const std::string& kind, tBuildingState state, int seconds) {
    editEach(kind, [&](Json::Value& record) {
      if (state == kStateUpgrade) record["level"] = 1;
      record["status"] = state, record["start"] = now(), record["st"] = now() + seconds;
    });
  }
  void editHero(const Edit& change) {
    editAccount([&](Json::Value& d) {
      Json::Value& roster = d["hero"]["d"]["h1"];
      change(roster["data"][json::toText(roster["at"]["id"])]);
    });
  }

  // A producer is collected by the first tap.
  void select(const Target& building) {
    press(building);
    if (building.name.starts_with("producer") && (!lit() || lit()->kindKey() != building.name))
      press(building);
    wait(0.3);
  }
  void act(const std::string& name) {
    press(key(name));
    wait(0.3);
  }
  static std::string key(const std::string& name) {
    return name.starts_with("rebuild") ? name : "action_" + name;
  }
  // The dialog's answer, which may be a price.
  void confirm() { press("button_yellow.png"); }

  void expectButtons(const Texts& names, const std::string& of) {
    Texts wanted, captions;
    for (const std::string& name : names) wanted.push_back(tr(key(name)));
    std::map<float, std::string> row;
    if (const Node* menu = Bar::shared()->child(Bar::kRow))
      for (const Node* button : menu->children())
        row[button->position().x] = button->child<DVLabel>(100)->text();
    for (const auto& [x, caption] : row) captions.push_back(caption);
    EXPECT_TRUE(Bar::isVisable()) << of;
    EXPECT_EQ(captions, wanted) << of;
  }
  void expectRows(const std::vector<std::pair<std::string, Texts>>& rows) {
    for (const auto& [kind, names] : rows) {
      select(kind);
      expectButtons(names, kind);
    }
  }
  static DVTower* tower() { return static_cast<DVTower*>(lit()); }

  void logInWithWalls(const std::vector<Site>& others = {}) {
    std::vector<Site> sites{{"basement", "basement", {30, 30}}, {"storage", "s1", {30, 23}}};
    for (float x : {20, 21, 22, 23}) sites.push_back({"defense", "d1", {x, 22}});
    sites.insert(sites.end(), others.begin(), others.end());
    set("defense.d1", "level", 2);
    setUser("ra", 1000), setUser("rb", 1000), setUser("rc", 0);
    logInWith(sites);
    select(Target("defense.d1").nth(1));
  }
  static std::vector<Point> wallCells() {
    std::vector<Point> cells;
    for (int bid = 3; bid <= 6; ++bid)
      cells.push_back(building(bid)->getUnitPosition() - building(4)->getUnitPosition());
    return cells;
  }
};

// --- Which buttons

TEST_F(BuildingBar, EveryIdleBuildingOffersItsOwnButtons) {
  for (const char* kind :
       {"barracks.b1", "techcenter.tc1", "tower.t1", "tower.t7", "landmine.l1", "bastion.b1",
        "missilebase.m1", "commandCenter.cc", "house.h1", "producer.rb", "defense.d1"})
    set(kind, "level", 1);
  set("producer.rc", "level", 6);
  moveIntoTheOpen("landmine.l1", {3, 3});
  moveIntoTheOpen("ornament.d1", {3, 8});
  logIn();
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
  giveJob("commandCenter.cc", kStateRepair, 60);
  set("commandCenter.cc", "life", 1);
  logIn();
  expectRows({{"commandCenter.cc", {"info"}},
              {"basement.basement", {"info", "cancel", "complete", "notice"}},
              {"techcenter.tc1", {"info", "cancel", "research", "complete"}},
              {"missilebase.m1", {"info", "cancel", "complete"}}});
}

TEST_F(BuildingBar, TheTutorialSeesOnlyWhatItAsksFor) {
  set("barracks.b1", "level", 1);
  giveJob("missilebase.m1", kStateConstruction, 7200);
  logIn();
  DvGM::shared()->setCurNewTask(true);
  const std::pair<const char*, Texts> rows[] = {
      {"basement", {"upgrade"}}, {"barracks", {"train"}}, {"missilebase", {"cancel", "complete"}}};
  for (const auto& [category, names] : rows) {
    Bar::openBuildOperateMenuWithBuilding(shownBuildingSystem()->getBuildArrayByCategory(category)[0], 0);
    wait(0.5);
    expectButtons(names, category);
  }
  act("complete");  // without a question
  wait(1);
  EXPECT_EQ(shownBuildingSystem()->getBuildingByInfo("missilebase", "m1")->getStatus(), kStateIdle);
  EXPECT_TRUE(DVUIConfig::shared()->getIsActivate());
}

TEST_F(BuildingBar, ATapAtTheEdgeOfAButtonIsNotForItsNeighbour) {
  logIn();
  select("tower.t7");
  const Point mode = placeOf("mainui_opt_LaunchBase.png");
  for (float edge : {52, -52}) {
    tap(mode + Point{edge, 0});
    wait(0.6);
  }
  EXPECT_EQ(sent("user.changeAir").size(), 2u);
}

// --- Jobs

TEST_F(BuildingBar, AJobIsFinishedForGoldOrCancelled) {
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
  setUser("workers", 1);
  giveJob("techcenter.tc1", kStateUpgrade, 7200);
  logIn();
  const int before = gold();
  select("obstacle.o1");
  act("remove");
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
  for (const char* resource : {"ra", "rb", "rc"}) setUser(resource, 0);
  set("bastion.b1", "ra", 700);
  logIn();
  select("bastion.b1");
  act("colletAll");
  EXPECT_EQ(ownAccount()->getRa(), 700);
  select("producer.ra");
  act("colletAll");
  EXPECT_EQ(sent("user.takeResourceAll").size(), 1u);
  EXPECT_GT(ownAccount()->getRb(), 0);
  EXPECT_GT(ownAccount()->getRc(), 0);
  skip(5);
  EXPECT_FALSE(sees("mainui_opt_collectMetalGray.png"));
  expectNothingLost();
}

TEST_F(BuildingBar, WhatIsLockedSaysWhy) {
  setVip(0);
  setUser("ra", 0);
  set("basement.basement", "level", 3);
  set("defense.d1", "level", 2);
  logIn();
  const std::array<const char*, 3> rows[] = {{"producer.ra", "colletAllGray", "needviplevel"},
                                             {"tower.t1", "gemGray", "stageOpen"},
                                             {"defense.d1", "wallUpNo", "needviplevel"},
                                             {"tower.t7", "ammunitionNo", "bulletMaxNum"}};
  for (const auto& [kind, button, reason] : rows) {
    select(kind);
    forgetSent();
    act(button);
    expect(reason);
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
  ASSERT_TRUE(storage->getIsCollision());
  act("info");
  expect("storage.s1.desc");
  EXPECT_EQ(storage->getUnitPosition(), home);
  expectNothingLost();
}

TEST_F(BuildingBar, TheWaitForReinforcementsRunsOut) {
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
  waitUntil([] { return !DvGM::shared()->getCurIsPlayer() && shownBody() && map()->onStage(); });
  wait(1);
  select("abasement.abasement");
  expectButtons({"info", "upgrade"}, "the alliance's headquarters");
  shownAccount()->setAlliancePos(0);
  act("upgrade");
  expect("AllianceSkillMemberCantUpgrade");
}

// --- Walls

TEST_F(BuildingBar, ARowOfWallsTurnsAboutTheSelectedOne) {
  logInWithWalls();
  const std::vector<Point> start = wallCells();
  act("selectAll");
  expectButtons({"flip"}, "a row");
  act("flip");
  EXPECT_EQ(wallCells(), (std::vector<Point>{{0, 1}, {0, 0}, {0, -1}, {0, -2}}));
  for (int turn = 0; turn < 3; ++turn) act("flip");
  EXPECT_EQ(wallCells(), start);
  act("flip");
  press("basement.basement");  // not the ground, a tap on which reports the row in any case
  expectNothingLost();
}

TEST_F(BuildingBar, ARowThatIsTurnedOntoSomethingGoesBack) {
  logInWithWalls({{"landmine", "l1", {21, 20}}});
  const std::vector<Point> start = wallCells();
  act("selectAll");
  act("flip");
  EXPECT_TRUE(building(6)->getIsCollision());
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
  EXPECT_EQ(lastSent("user.upgradeAllBuildByType")["aimLv"], 3);
  for (int bid = 3; bid <= 6; ++bid) EXPECT_EQ(building(bid)->getLevel(), 3);
  EXPECT_LT(gold(), before);
  expectNothingLost();
}

// --- Mines, towers and heroes

TEST_F(BuildingBar, MinesAreRearmedWithMetalAndTheRestWithGold) {
  set("landmine.l1", "m", 1);
  moveIntoTheOpen("landmine.l1", {3, 3});
  logIn();
  const int all = shownBuildingSystem()->getRebuildAllLandmineNeedRes(), before = gold();
  setUser("ra", all - 150);
  logIn();
  select("landmine.l1");
  act("rebuildLandmine");
  EXPECT_FALSE(json::boolAt(lastSent("user.fillLandmine"), "ifFillRes"));
  act("rebuildAllLandmine");
  confirm();
  EXPECT_EQ(before - gold(), 1);
  EXPECT_EQ(ownAccount()->getRa(), 0);
  expectNo("rebuildAllLandmine");
  expectNothingLost();
}

TEST_F(BuildingBar, OneMineIsRearmedWithGoldForTheMissingMetal) {
  set("landmine.l1", "m", 1);
  moveIntoTheOpen("landmine.l1", {3, 3});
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

TEST_F(BuildingBar, TheHeadquartersShowsTheNotices) {
  logIn();
  select("basement.basement");
  act("notice");
  EXPECT_TRUE(onHud(hud::kNotices));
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
  act("ammunition");
  expect("resourceLack");
  EXPECT_EQ(sent("user.fillAmmo").size(), 1u);
  expectNothingLost();
}

TEST_F(BuildingBar, AHeroIsHealedCalledBackAndSentOut) {
  editHero([](Json::Value& hero) { hero["life"]["v"] = 10; });
  logIn();
  select("herohall.h1");
  expectButtons({"info", "repair", "commander"}, "a wounded hero");
  act("repair");
  press(tag(Bar::kCompleteHeroRepair));
  confirm();
  act("fighting");
  EXPECT_EQ(sent("hero.standBy").size(), 1u);
  act("standby");
  EXPECT_EQ(sent("hero.goOutToFight").size(), 1u);
  expectNothingLost();
}

TEST_F(BuildingBar, TheEndOfAHealingShowsTheHerosButtonsAgain) {
  editHero([](Json::Value& hero) {
    hero["life"]["v"] = hero["life"]["v"].asInt() - 20, hero["life"]["t"] = now();
  });
  logIn();
  select("herohall.h1");
  expectButtons({"info", "complete", "commander"}, "a hero being healed");
  skip(600);
  expectButtons({"info", "upgrade", "fighting", "commander"}, "a healed hero");
}

TEST_F(BuildingBar, AHerosTrainingIsCancelledOrFinished) {
  for (const bool finished : {false, true}) {
    editHero([](Json::Value& hero) { hero["start"] = now(); });
    logIn();
    select("herohall.h1");
    expectButtons({"info", "cancel", "complete", "commander"}, "a hero in training");
    act(finished ? "complete" : "cancel");
    finished ? confirm() : press("confirm");
    expect("action_fighting");
    expectNothingLost();
  }
}

// --- Gems

TEST_F(BuildingBar, GemsReachTheServerWhenThePanelCloses) {
  editEach("tower.t1",
           [](Json::Value& record) { record["d"] = json::parse(R"({"dm": 1, "df": 2, "r": 1})"); });
  editAccount([](Json::Value& d) { d["a"]["dia"] = json::parse(R"({"d1": {"3": 1}, "../x": {"1": 1}})"); });
  logIn();
  select("tower.t1");
  act("gem");
  press(Target("diamond.d1_s.png").beside("x1"));  // in place of the one that is there
  press("MosaicDiamond");
  press(tag(10));
  press("takeOff");
  press(tag(12));  // out and in again
  press("takeOff");
  press("diamond.d4_s.png");
  press("MosaicDiamond");
  EXPECT_TRUE(sent("user.rmDiamond").empty());
  closeWindow();
  EXPECT_EQ(sent("user.rmDiamond").size(), 2u);
  EXPECT_EQ(sent("user.enhanceTower").size(), 1u);
  const DVTower::GemLevels wanted{{"dm", 3}, {"df", 0}, {"life", 0}, {"r", 1}, {"bj", 0}};
  EXPECT_EQ(tower()->getDiamondDic(), wanted);
  expectNothingLost();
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
  giveJob("techcenter.tc1", kStateUpgrade, 400000);
  editAccount([](Json::Value& d) { d["alliance"]["dt"] = now(), d["alliance"]["s"] = Json::objectValue; });
  checkScreen("BuildingBar", [&] {
    for (const char* kind : {"tower.t7", "tower.t8", "landmine.l1", "techcenter.tc1", "defense.d1",
                             "herohall.h1", "commandCenter.cc", "producer.ra"}) {
      select(kind);
      skip(kind == std::string("producer.ra") ? 4 : 0);
      checkNow(std::string("BuildingBar-") + kind);
    }
    select("bastion.b1");
  });
}

TEST_F(BuildingBar, GemPanelLooks) {
  editEach("tower.t7",
           [](Json::Value& record) { record["d"] = json::parse(R"({"dm": 5, "r": 3, "bj": 2})"); });
  checkScreen("TowerGems", [&] {
    select("tower.t7");
    act("gem");
    press(tag(12));
    shot("TowerGems-bubble-" + given.language);
    tap({700, 590});
    expectNo("takeOff");
  });
}

}  // namespace
