// The own base as the log-in builds it, and the other places: a neighbour, the alliance base, the war map.
#include <algorithm>

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/map/GhostBody.h"
#include "Classes/ui/alliance/war/AllianceBattleBuildItem.h"
#include "backend/Backend.h"
#include "tests/play/map/MapPlay.h"

namespace {

// Travels between the own base, a neighbour's, the tutorial's stages, the alliance base and the
// war map, and checks what stands there and what the way back leaves behind. A test that needs a
// special account or answer prepares it first, then logs in or sets out with goTo. expectBaseShown
// holds the common demands on a base, and look takes its pictures from near and far. Weak pointers
// tell whether a place that was left has really been freed.
constexpr int kNeighbour = 10005;

class Places : public MapPlay {
 protected:
  void look(const std::string& name) {
    wait(5, 0.05);  // until the walkers are on their way
    shot(name + " near");
    pinch({100, 320}, {860, 320}, 0.4f);
    EXPECT_LT(map()->scale(), 0.7f);
    shot(name + " far");
  }
  // Each building must be a child of the map and be found on the grid under its own bid. A failed
  // ASSERT leaves just this helper; the test that called it goes on.
  static void expectBaseShown() {
    ASSERT_TRUE(map()->onStage());
    EXPECT_TRUE(map()->child(10) && map()->child(11)) << "its ground";
    ASSERT_FALSE(shownBody()->getBuildingSystem()->getAllBuildings().empty());
    for (DVBuilding* building : shownBody()->getBuildingSystem()->getAllBuildings()) {
      EXPECT_EQ(building->parent(), map()) << building->kindKey();
      EXPECT_EQ(Pathing::getBidFromXY(building->getUnitPosition()), building->getBid())
          << building->kindKey();
    }
  }
  // Lays out the server's answer and sets the alliance battle flag before goTo, which then leads
  // to the war map. Both teams get the same number of members, with ids from 101 and from 201, so
  // a recommended 207 is the seventh opponent.
  void goToWar(int members, int phase, int recommended = 0) {
    Json::Value reply =
        json::parse(R"({"c": 1, "s": {"u": {"action": "active.getA245Details"}}, "d": {"bm": 1}})");
    reply["d"]["flag"] = phase;
    reply["d"]["endtime"] = now() + 600;
    reply["d"]["recommend"] = recommended;
    Json::Value& teams = reply["d"]["info"]["buluoinfo"]["teamInfo"];
    for (int i = 1; i <= members; ++i) {
      teams["myTeam"]["teaminfo"][std::to_string(i)]["id"] = 100 + i;
      teams["enTeam"]["teaminfo"][std::to_string(i)]["id"] = 200 + i;
    }
    server().misbehave("active.getA245Details", {.body = json::compact(reply)});
    DvGM::shared()->setIsAllianceBattle(true);
    goTo(0, false);
  }
};

}  // namespace

TEST_F(Places, ANewPlayersBase) {
  given.account = "new";
  logIn();
  expectBaseShown();
  EXPECT_FALSE(DvGM::shared()->getCurNewTask());
  look("new");
}

TEST_F(Places, ARichPlayersBase) {
  logIn();
  expectBaseShown();
  // Exactly one of each: the log-in must ask for these and must not ask twice.
  for (const char* action : {"fun.getNotice", "alliance.getAllianceMsg"})
    EXPECT_EQ(sent(action).size(), 1u) << action;
  look("rich");
}

TEST_F(Places, ABeginnerIsInTheTutorialAndHisTapsWaitForTheirStep) {
  given.account = "beginner";
  logIn();
  ASSERT_TRUE(DvGM::shared()->getCurNewTask());
  nodeOf("guide_dialog.png")->parent()->removeFromParent();  // the base refuses by itself too
  DVBuilding* headquarters = shownBody()->building("basement", "basement");
  // The same tap on the same building is refused at step 1 and taken at step 35.
  for (const auto& [step, taken] : {std::pair{1, false}, {35, true}}) {
    DvGM::shared()->setCurTaskIndex(step);
    tap(inWindow(headquarters->getUnitPosition()));
    EXPECT_EQ(lit() == headquarters, taken) << "step " << step;
  }
}

TEST_F(Places, NewObstaclesAndTombstonesFindTheirPlaces) {
  editAccount([](Json::Value& d) {
    Json::Value& obstacle = *d["b"]["obstacle"]["o1"]["_ab"].begin();
    // Both are set to 0 to leave the obstacle without a proper place, so the log-in has to find
    // one.
    obstacle["x"] = obstacle["y"] = 0;
    const Json::Value& headquarters = *d["b"]["basement"]["basement"]["_ab"].begin();
    d["tomb"] = json::parse(R"([{"x": 1280, "y": 422}, {"x": -99999, "y": 1e12}, {}])");
    // The third tombstone is put right on the headquarters; the second lies far outside the map.
    d["tomb"][2]["x"] = headquarters["x"];
    d["tomb"][2]["y"] = headquarters["y"];
  });
  logIn();
  expectBaseShown();
  // The one on the headquarters gets no picture, while the one from outside the map does; the
  // number below still counts all three.
  EXPECT_EQ(DvGM::shared()->getArrayTomSprite().size(), 2u) << "none on a building";
  EXPECT_EQ(DvGM::shared()->getNumSoilder(), 3);
  const size_t grown = sent("user.addObstacle").size();
  ASSERT_GE(grown, 1u);
  const int bid = json::toInt(lastSent("user.addObstacle")["bid"]);
  const Point place = building(bid)->position();
  // A second log-in must find the obstacle where the first has put it and report no further one.
  logIn();
  EXPECT_EQ(building(bid)->position(), place);
  EXPECT_EQ(sent("user.addObstacle").size(), grown);
}

TEST_F(Places, AVisitAndTheWayHome) {
  logIn();
  // Held weakly, so that it turns empty when the building is freed; a plain pointer could not
  // tell.
  const WeakPtr<DVBuilding> own = shownBody()->building("basement", "basement");
  goTo(kNeighbour);
  ASSERT_EQ(shownBody(), DvGM::shared()->getGhost());
  expectBaseShown();
  EXPECT_FALSE(own) << "the own base does not keep its pictures meanwhile";
  EXPECT_FALSE(DvGM::shared()->getFarmers().empty());
  EXPECT_TRUE(Soldiers::getAllUnDieSoldiersByOwner(false).empty()) << "nobody defends against a visitor";
  look("neighbour");
  const WeakPtr<MapLayer> theirs = map();
  goHome();
  expectBaseShown();
  EXPECT_FALSE(theirs);
}

TEST_F(Places, TheArmyIsReadyOnceHoweverManyBasesAreLookedAt) {
  editAccount([](Json::Value& d) {
    // Kind, then level, then number: two c3 of level 2 and one of level 3, one c10, and five of a
    // kind that does not exist and must be skipped.
    d["alliance"]["s"] = json::parse(R"({"c10": {"1": 1}, "c3": {"2": 2, "3": 1}, "nobody": {"1": 5}})");
    d["s"]["soilders.h101"] = d["s"]["soilders.c1"];
    d["s"]["soilders.h101"]["level"] = 1;
  });
  logIn();
  BaseBody* own = currentBody(true);
  const size_t riflemen = own->getSoldierConfig()->getSoldierModelWithName("c1")->getC();
  ASSERT_GT(riflemen, 0u);
  // The second base is entered straight from the first. An army that was set up anew for each
  // would show double numbers in this round.
  for (int id : {kNeighbour, kNeighbour + 1}) {
    goTo(id, false);
    wait(2);
    for (const char* kind : {"c1", "h11"}) EXPECT_EQ(own->gethaveSoldiers()[kind].size(), riflemen) << kind;
    EXPECT_EQ(own->gethaveSoldiers()["allenceSoldierbuild"].size(), 1u);
    std::string allies;
    // Kind, level, number and order are compared in one go: c3 comes before c10, and nobody is
    // missing from the four.
    for (const Soldier* unit : own->getallenceSoldiers())
      allies += unit->getname() + "@" + std::to_string(unit->getlevel()) + " ";
    EXPECT_EQ(allies, "c3@2 c3@2 c3@3 c10@1 ");
  }
}

TEST_F(Places, AHeldFingerDropsUntilItLeavesOrIsCancelled) {
  logIn();
  goTo(kNeighbour, false);
  // A reference, so that its size follows each drop.
  const Units& waiting = currentBody(true)->gethaveSoldiers()["c1"];
  size_t before = waiting.size();
  // Tells how many have left since the last call and starts counting anew: from 20 to 17 it
  // returns 3. The size is unsigned, so this holds only while the army shrinks.
  const auto dropped = [&] { return std::exchange(before, waiting.size()) - waiting.size(); };
  drag(inWindow({22, 22}), inWindow({22, 22}), 0, 0.5);
  expect("errowarea");
  EXPECT_EQ(dropped(), 0u) << "on a building";

  map()->centerOnPoint({1280, 300});
  const Point view = map()->position(), from = map()->toWorld({1100, 400}), to = from - Point{80, 0};
  tap(from);
  EXPECT_EQ(dropped(), 1u) << "off the grid";
  for (const bool cancelled : {false, true}) {
    // The finger rests for 0.2 s before it moves, which makes it a dropping finger: it goes on
    // dropping while the map stays still.
    fingers().began(0, from);
    wait(0.2);
    fingers().moved(0, to);
    wait(0.35);
    cancelled ? fingers().cancelAll() : fingers().ended(0, to);
    // Drops that went on after the finger was lifted or cancelled would show up in this second.
    wait(1);
    EXPECT_EQ(dropped(), 3u) << cancelled;
    EXPECT_EQ(map()->position(), view);
  }
  // It rests for only 0.1 s here, against 0.2 s above, and so it drags the map and drops nobody.
  drag(from, to, 0.1);
  EXPECT_EQ(dropped(), 0u) << "a finger that moves at once moves the map";
  EXPECT_NE(map()->position(), view);
}

TEST_F(Places, AReloadInTheMiddleOfABattleLeavesNothingOfIt) {
  logIn();
  for (const int id : {kNeighbour, kNeighbour + 1}) {
    goTo(id, false);
    const WeakPtr<MapLayer> theirs = map();
    map()->centerOnPoint({1280, 300});
    // The finger stays down through the log-in below and is lifted over the new base, whose map
    // has never seen it go down.
    fingers().began(0, map()->toWorld({1100, 400}));
    wait(1);
    // Makes sure that a battle is under way; otherwise the reload would have nothing to clear.
    ASSERT_FALSE(Soldiers::getAllUnDieSoldiersByOwner(true).empty());
    logIn();
    wait(1);
    fingers().ended(0, {480, 320});
    expectBaseShown();
    EXPECT_FALSE(theirs);
    EXPECT_TRUE(Soldiers::getAllUnDieSoldiersByOwner(true).empty());
    EXPECT_TRUE(DvGM::shared()->getisMyHome());
    expectNothingLost();
  }
}

TEST_F(Places, TheTutorialsHandShowsWhereToDrop) {
  given.account = "beginner";
  logIn();
  for (const auto& [step, stage] : {std::pair{11, 1}, {42, 2}}) {
    DvGM::shared()->setCurTaskIndex(step);
    goTo(100000 + stage, false, stage);
    expectBaseShown();
    wait(2);
    expect(stage == 1 ? "guideLabel1" : "guideLabel2");
    expect("guide_hand.png");
    shot("guide " + std::to_string(step));
    for (int second = 0; second < 20; ++second) {
      wait(1, 0.1);
      const Node* ring = map()->child(102);
      // The ring comes and goes, so a second without it is no failure; whenever it is there, its
      // cell must allow a drop.
      if (!ring) continue;
      const Point cell = Pathing::fromISO(ring->position());
      EXPECT_EQ(Pathing::getPlaceInfo(static_cast<int>(cell.x), static_cast<int>(cell.y), false), 0)
          << "no drop there";
    }
    // After 20 seconds at most three may be left: the marks must not pile up.
    EXPECT_LE(std::ranges::count_if(map()->children(), [](Node* child) { return child->tag() == 103; }), 3);
    goHome();
  }
}

TEST_F(Places, InTheAllianceBaseBuildingsAreSelectedButStay) {
  logIn();
  // Has to be set before goTo: it makes the trip lead to the alliance base.
  DvGM::shared()->setIsAlliance(true);
  goTo(0, false);
  ASSERT_EQ(DvGM::shared()->getCurPlace(), kPlaceAllianceBase);
  expectBaseShown();
  DVBuilding* headquarters = shownBody()->getBuildingSystem()->getBuildArrayByCategory("abasement").at(0);
  const Point cell = headquarters->getUnitPosition(), view = map()->position();
  tap(inWindow(cell));
  EXPECT_EQ(lit(), headquarters);
  // The building is lit, yet unlike one in the own base it stays, and the drag moves the map.
  drag(inWindow(cell), inWindow(cell) + Point{60, 0});
  EXPECT_EQ(headquarters->getUnitPosition(), cell);
  EXPECT_NE(map()->position(), view);
  look("alliance");
  goHome();
  expectBaseShown();
}

TEST_F(Places, TheWarMapHasAPlaceForEveryMember) {
  logIn();
  for (const int members : {7, 15}) {
    goToWar(members, 3, 200 + members);
    // Ten places to a row, rounded up: 7 members need 1 row, 15 need 2, and each row adds 1024 to
    // the map's height.
    const int rows = (members + 9) / 10;
    EXPECT_EQ(map()->contentSize(), (Size{960, 1024.0f * static_cast<float>(rows)}));
    EXPECT_TRUE(map()->child(10 + rows - 1)) << "the top row's ground";
    // Places exist for full rows: with 15 members there are 20 on each side, and the last five are
    // hidden.
    for (int number = 1; number <= rows * 10; ++number)
      for (const int tag : {1000 + number, 2000 + number}) {
        const Node* item = map()->child(tag);
        ASSERT_TRUE(item) << tag;
        EXPECT_EQ(item->visible(), number <= members) << tag;
        // The own team's tags start at 1001 and stand in the left half, the opponents' at 2001 in
        // the right.
        EXPECT_EQ(item->position().x < 480, tag < 2000) << tag;
        EXPECT_TRUE((Rect{0, 0, 960, map()->height()}.contains(item->position()))) << tag;
      }
    EXPECT_EQ(map()->child(1001)->position(), (Point{160, map()->height() - 104}));
    // goToWar has recommended the last opponent: id 215 belongs to the place with tag 2015. The
    // map has to open where that place is within the window's height of 640.
    const float advised = map()->toWorld(map()->child(2000 + members)->position()).y;
    EXPECT_TRUE(advised > 0 && advised < 640) << "the advised target is in view: " << advised;
    shot("war of " + std::to_string(members));
    goHome();
  }
}
