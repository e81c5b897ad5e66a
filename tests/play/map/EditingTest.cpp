// Selecting and moving buildings in the own base, by touch.
#include "Classes/MainLoadingLayer.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/main/HudSlots.h"
#include "backend/Backend.h"
#include "tests/play/map/MapPlay.h"

namespace {

// Drives the editing of the own base by touch: a tap lights a building, a drag moves it, and a tap
// on the ground, a window, a second finger or a departure puts it down. SetUp logs in with six
// sites, and these bids follow their order there, from 1 up to 6 for the last wall, so the two
// lists must change together. The tests compare a building's place with the move requests sent,
// and several log in again to see what the server has kept.
enum Bid { kHeadquarters = 1, kTower, kObstacle, kFirstWall, kLastWall = kFirstWall + 2 };
constexpr Point kHeadquartersCell{26, 26}, kTowerCell{19, 24}, kObstacleCell{28, 19}, kWallCell{20, 18};
constexpr Point kFree{15, 22}, kGround{22, 29};

class Editing : public MapPlay {
 protected:
  void SetUp() override {
    logInWith({{"basement", "basement", kHeadquartersCell},
               {"tower", "t1", kTowerCell},
               {"obstacle", "o1", kObstacleCell},
               {"defense", "d1", kWallCell},
               {"defense", "d1", kWallCell + Point{1, 0}},
               {"defense", "d1", kWallCell + Point{2, 0}}});
    lookAtSites();
  }
  void TearDown() override { EXPECT_TRUE(sent("fun.logBuildingRepeat").empty()) << "nothing has overlapped"; }

  static void lookAtSites() { map()->centerOnPoint({1280, 990}); }  // none of them lies under the HUD
  void tapCell(Point cell) { tap(inWindow(cell)); }
  void dragCells(Point from, Point to) { drag(inWindow(from), inWindow(to)); }
  // The building and the grid are asked separately, so a move that updates just one of them fails
  // here.
  static void expectAt(int bid, Point cell) {
    EXPECT_EQ(building(bid)->getUnitPosition(), cell) << "building " << bid;
    EXPECT_EQ(Pathing::getBidFromXY(cell), bid) << "on the grid";
  }
  static void expectRowAt(Point first) {
    // The walls lie side by side along x: with the first at {20, 15}, bid 5 is expected at {21,
    // 15}.
    for (int bid = kFirstWall; bid <= kLastWall; ++bid)
      expectAt(bid, first + Point{static_cast<float>(bid - kFirstWall), 0});
  }
  // Ends with the view centred again. inWindow reckons from where the map stands at that moment,
  // so callers take their window points after this.
  void selectRow() {
    tapCell(kWallCell);
    press("action_selectAll");
    lookAtSites();
  }
};

}  // namespace

TEST_F(Editing, TapsMoveTheLight) {
  const struct {
    Point cell;
    // 0 stands for no light, as bids begin at 1.
    int lit;
  } taps[] = {{kTowerCell, kTower},
              {kHeadquartersCell, kHeadquarters},
              {kHeadquartersCell, 0},
              {kObstacleCell, kObstacle},
              {kGround, 0}};
  // The steps build on each other: the second tap on the headquarters puts its light out, so the
  // obstacle is lit from the dark.
  for (const auto& step : taps) {
    tapCell(step.cell);
    EXPECT_EQ(lit(), building(step.lit)) << step.lit;
    EXPECT_EQ(map()->getIsDrawBorder(), step.lit != 0);
    for (int bid : {kHeadquarters, kTower}) EXPECT_EQ(building(bid)->getDrawArea(), bid == step.lit);
  }
  drag(inWindow(kTowerCell), inWindow(kTowerCell) + Point{34, 0});
  EXPECT_EQ(lit(), building(kTower)) << "still a tap";
  EXPECT_TRUE(sent("user.moveBuild").empty());
}

// Three drags in turn: with an unlit tower the map moves instead, a lit obstacle stays where it
// is, and a lit tower follows while the map stands still.
TEST_F(Editing, OnlyTheLitBuildingFollowsTheFinger) {
  const Point view = map()->position();
  dragCells(kTowerCell, kFree);
  EXPECT_NE(map()->position(), view);
  EXPECT_FALSE(lit());
  expectAt(kTower, kTowerCell);
  wait(1);
  // The first drag has shifted the map, so the sites are brought back into view before the next
  // taps.
  lookAtSites();

  tapCell(kObstacleCell);
  dragCells(kObstacleCell, kObstacleCell - Point{3, 0});
  expectAt(kObstacle, kObstacleCell);

  const Point still = map()->position();
  tapCell(kTowerCell);
  dragCells(kTowerCell, kFree);
  EXPECT_EQ(map()->position(), still);
  expectAt(kTower, kFree);
  // -1 means a cell without a building: the old place must be given up on the grid too.
  EXPECT_EQ(Pathing::getBidFromXY(kTowerCell), -1);
  EXPECT_TRUE(DvGM::shared()->getisDrowLineMyHome());
  shot("moved");
  // The flag is still up after the drop and has to fall by itself within four seconds, before any
  // tap on the ground.
  wait(4);
  EXPECT_FALSE(DvGM::shared()->getisDrowLineMyHome());
  tapCell(kGround);
  EXPECT_EQ(sent("user.moveBuild").size(), 1u);
  logIn();
  expectAt(kTower, kFree);
}

TEST_F(Editing, AMoveCountsThoughTheBaseIsLeftWithTheLightOn) {
  tapCell(kTowerCell);
  dragCells(kTowerCell, kFree);
  // Leaves without a tap on the ground, so the departure itself has to put the tower down.
  goTo(10005);
  goHome();
  expectAt(kTower, kFree);

  lookAtSites();
  tapCell(kFree);
  dragCells(kFree, kTowerCell);
  // The line is slow, so the reload finds the move still waiting behind another request.
  server().spoil("c.updateStatus", backend::Trouble::Delayed);
  NetAPI::shareInstance()->updatestatusBySp(false, 0);
  reloadGame();
  waitUntil([] { return !MainLoadingLayer::instance(); });
  expectAt(kTower, kTowerCell);
  // One move from the departure above and one from the reload.
  EXPECT_EQ(sent("user.moveBuild").size(), 2u);
}

TEST_F(Editing, AMoveIsSentWhenTheGameGoesToTheBackgroundAndEditingGoesOn) {
  tapCell(kTowerCell);
  dragCells(kTowerCell, kFree);
  background(1);
  EXPECT_EQ(sent("user.moveBuild").size(), 1u);
  // There is no new tap on the tower: this drag works only if the light has outlasted the
  // background.
  dragCells(kFree, kTowerCell);
  logIn();
  expectAt(kTower, kTowerCell);
}

TEST_F(Editing, ABuildingLeftOnAnotherGoesBack) {
  tapCell(kTowerCell);
  dragCells(kTowerCell, kHeadquartersCell);
  EXPECT_TRUE(building(kTower)->getIsCollision());
  shot("collides");
  // While lit, the tower may stand on the headquarters; letting go is what sends it back, and the
  // server hears nothing of it.
  tapCell(kGround);
  expectAt(kTower, kTowerCell);
  expectAt(kHeadquarters, kHeadquartersCell);
  EXPECT_TRUE(sent("user.moveBuild").empty());
}

TEST_F(Editing, ACancelledFingerEndsItsDragAndIsNoTap) {
  // The finger goes down and is cancelled without being lifted, so no tap may come of it.
  fingers().began(0, inWindow(kTowerCell));
  fingers().cancelAll();
  EXPECT_FALSE(lit());

  tapCell(kTowerCell);
  ASSERT_EQ(lit(), building(kTower)) << "the cancelled finger is gone";
  // lead leaves the finger down, so the cancel comes in the middle of the drag; the tower stays
  // where the finger has brought it.
  lead(inWindow(kTowerCell), inWindow(kFree));
  fingers().cancelAll();
  expectAt(kTower, kFree);
  tapCell(kGround);
  EXPECT_EQ(sent("user.moveBuild").size(), 1u);
}

TEST_F(Editing, ASecondFingerPutsTheBuildingDownAndSelectsNothing) {
  tapCell(kTowerCell);
  lead(inWindow(kTowerCell), inWindow(kFree));
  fingers().began(1, inWindow(kHeadquartersCell));
  // The dragging finger leaves first. The second is then lifted over the headquarters, where a tap
  // of its own would have lit them.
  fingers().ended(0, inWindow(kFree));
  fingers().ended(1, inWindow(kHeadquartersCell));
  wait(0.3);
  EXPECT_FALSE(lit());
  expectAt(kTower, kFree);
  EXPECT_EQ(sent("user.moveBuild").size(), 1u);

  pinch(inWindow(kHeadquartersCell), inWindow(kFree), 1.1f);
  EXPECT_FALSE(lit());
}

TEST_F(Editing, ARowOfWallsMovesAsOne) {
  const Point target = kWallCell - Point{0, 3};
  selectRow();
  // The finger holds the middle wall, so its goal is shifted by one cell as well; the row then
  // begins at {20, 15}.
  dragCells(kWallCell + Point{1, 0}, target + Point{1, 0});
  expectRowAt(target);
  EXPECT_EQ(Pathing::getBidFromXY(kWallCell), -1);
  ASSERT_EQ(sent("user.moveDefenseBatch").size(), 1u);
  EXPECT_EQ(lastSent("user.moveDefenseBatch")["move"].size(), 3u);

  // The first wall goes to {16, 24} and so the third to {18, 24}, right beside the tower's cell
  // {19, 24}.
  dragCells(target, kTowerCell - Point{3, 0});  // the last wall hits the tower
  EXPECT_EQ(sent("user.moveDefenseBatch").size(), 1u);
  shot("row collides");
  tapCell(kGround);
  expectRowAt(target);
  expectAt(kTower, kTowerCell);
  EXPECT_FALSE(DvGM::shared()->getBatchMove());
  EXPECT_FALSE(map()->getIsDrawBorder());
  logIn();
  expectRowAt(target);
}

TEST_F(Editing, ASecondFingerLosesNoWallOfARow) {
  const Point target = kWallCell - Point{0, 3};
  selectRow();
  lead(inWindow(kWallCell), inWindow(target));
  // This finger comes and goes while the first still holds the row; all three walls must end up at
  // the target, here and on the server.
  fingers().began(1, inWindow(kHeadquartersCell));
  fingers().ended(1, inWindow(kHeadquartersCell));
  fingers().ended(0, inWindow(target));
  tapCell(kTowerCell);
  expectRowAt(target);
  logIn();
  expectRowAt(target);
}

// --- Let go by something else than a tap on the ground

TEST_F(Editing, EveryWindowOfTheHudPutsDownWhatIsLifted) {
  Point from = kTowerCell, to = kFree;
  for (int button : {hud::kAttackMenu, hud::kBattleLogMenu, hud::kRankingMenu, hud::kSettingsMenu,
                     hud::kShopMenu, hud::kSmithyMenu, hud::kMessagesMenu, hud::kStrategyMenu,
                     hud::kAchievementsMenu, hud::kRaBar, hud::kVipMenu}) {
    SCOPED_TRACE(button);
    lookAtSites();
    tapCell(from);
    dragCells(from, to);
    press(tag(button));
    // Loading the base anew shows that the window had the move sent and not merely drawn.
    logIn();
    expectAt(kTower, to);
    // The tower now stands at the goal, so the next round drags it back. Without the swap that
    // round would reach for an empty cell.
    std::swap(from, to);
  }
}

TEST_F(Editing, ABuildingLeftOnAnotherGoesBackUnderAWindowToo) {
  tapCell(kTowerCell);
  dragCells(kTowerCell, kHeadquartersCell);
  press(tag(hud::kSettingsMenu));
  expectAt(kTower, kTowerCell);
  expectAt(kHeadquarters, kHeadquartersCell);
  EXPECT_FALSE(lit() || map()->getIsDrawBorder());
  expectNo("action_upgrade");
  EXPECT_TRUE(sent("user.moveBuild").empty());
}

TEST_F(Editing, ABuildingIsPutDownBeforeANewOneIsOffered) {
  tapCell(kTowerCell);
  dragCells(kTowerCell, kFree);
  // With nothing to pay with, the purchase below leads on to the shop.
  own()->setGold(0), own()->setRa(0);
  press(tag(hud::kRaBar));
  press("200 Metal"), press("button_yellow.png");
  press("enterShop");  // a way to the buildings that begins with no button of the HUD
  press("back_button.png");
  press("resource");
  scrollTo("producer.ra");
  press("producer.ra");
  // The tower's move has to be out already while the new building is still waiting for its place.
  EXPECT_EQ(sent("user.moveBuild").size(), 1u);
  EXPECT_FALSE(building(kTower)->getDrawArea());
  press("UI/build_cancel.png");
  logIn();
  expectAt(kTower, kFree);
}

TEST_F(Editing, ARowOfWallsEndsUnderAWindow) {
  const Point target = kWallCell - Point{0, 3};
  selectRow();
  dragCells(kWallCell, target);
  dragCells(target, kTowerCell - Point{3, 0});  // the last wall hits the tower
  press(tag(hud::kShopMenu));
  expectRowAt(target);

  press("resource");
  scrollTo("producer.ra");
  press("producer.ra");
  const DVBuilding* producer = shownBuildingSystem()->buildingBeingPlaced();
  dragCells(producer->getUnitPosition(), kFree);
  press("UI/build_ok.png");
  // The new building is still lit after the OK, which yields its bid and lets the next drag move
  // it without a tap.
  const int bid = lit()->getBid();
  const Point moved = kFree + Point{0, 4};
  dragCells(kFree, moved);
  tapCell(kGround);
  expectAt(bid, moved);
  // The walls must not have come along: their common move ended with the shop window.
  expectRowAt(target);
  logIn();
  expectAt(bid, moved);
  expectRowAt(target);
}

TEST_F(Editing, ARowThatCollidesStaysWholeInTheBackground) {
  selectRow();
  dragCells(kWallCell, kTowerCell - Point{3, 0});
  // The row hangs in a collision at this moment. Going to the background must not settle part of
  // it, so the walls are expected back in their first cells.
  background(1);
  tapCell(kGround);
  expectRowAt(kWallCell);
  logIn();
  expectRowAt(kWallCell);
}

TEST_F(Editing, ABuildingStandsWhereAnObstacleWas) {
  tapCell(kObstacleCell);
  press("action_remove");
  lookAtSites();
  tapCell(kTowerCell);
  // The obstacle still stands while its removal runs, so the tower collides at first.
  dragCells(kTowerCell, kObstacleCell);
  EXPECT_TRUE(building(kTower)->getIsCollision());
  waitUntil([] { return !building(kObstacle); }, 600);
  // The collision has to clear without another touch once the obstacle is gone; only then can the
  // tap on the ground leave the tower there.
  EXPECT_FALSE(building(kTower)->getIsCollision());
  tapCell(kGround);
  expectAt(kTower, kObstacleCell);
  logIn();
  expectAt(kTower, kObstacleCell);
}
