// The map under the fingers: it covers the window at every moment, zooms about the fingers, and finds its
// ground.
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/map/MapLayer.h"
#include "tests/game/CoreStage.h"

namespace {

// Puts a map on a 960 by 640 window and drives it with touches. Each step of move() draws a frame
// and checks the cover, so a gap that shows for a single frame fails too.
class Map : public CoreStage {
 protected:
  void SetUp() override {
    CoreStage::SetUp();
    map = MapLayer::create();
    show(map);
  }

  // The hundredth of slack allows for float rounding at the edges.
  void expectCovered() const {
    const Rect shown = map->bounds();
    EXPECT_LE(shown.x, 0.01f);
    EXPECT_LE(shown.y, 0.01f);
    EXPECT_GE(shown.right(), 959.99f);
    EXPECT_GE(shown.top(), 639.99f);
  }

  // Neither begins nor ends the touch, so a test can move one finger while another stays down.
  void move(Point from, Point to, int steps, int finger = 0) {
    for (int i = 1; i <= steps; ++i) {
      moved(lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)), finger);
      frame();
      expectCovered();
    }
  }

  void drag(Point from, Point to, int steps) {
    began(from);
    move(from, to, steps);
    ended(to);
  }

  // One drag from the middle covers at most half the window, so it takes several to reach a corner
  // of the ground. The frames afterwards let a glide run out against the edge.
  void visitCorners() {
    for (const Point corner : {Point{0, 0}, Point{960, 0}, Point{960, 640}, Point{0, 640}}) {
      for (int i = 0; i < 8; ++i) drag({480, 320}, corner, 8);
      for (int i = 0; i < 30; ++i) frame(), expectCovered();
    }
  }

  RefPtr<MapLayer> map;
};

}  // namespace

TEST_F(Map, CoversTheWindowAtEveryScale) {
  // Spreading the fingers may overshoot to 2.1, and letting go eases the map back to 1.8. The
  // ground is 2048 + 512 = 2560 wide, so 960 / 2560 = 0.375 is the smallest scale that fills the
  // window, and there is nothing to ease back from.
  const struct {
    Point from, to;
    float most, rest;  // scale under the fingers, and after them
  } pinches[] = {{{480, 300}, {-2000, 300}, 2.1f, 1.8f}, {{-2000, 300}, {480, 300}, 0.375f, 0.375f}};
  visitCorners();
  for (const auto& pinch : pinches) {
    began({490, 300}, 1);
    began(pinch.from);
    move(pinch.from, pinch.to, 10);
    EXPECT_FLOAT_EQ(map->scale(), pinch.most);
    ended(pinch.to);
    move({490, 300}, {0, 640}, 5, 1);  // the other one flicks the map on into its corner
    ended({0, 640}, 1);
    for (int i = 0; i < 30; ++i) frame(), expectCovered();
    EXPECT_FLOAT_EQ(map->scale(), pinch.rest);
    visitCorners();
  }
}

TEST_F(Map, ZoomsAboutTheFingers) {
  began({400, 300});
  began({500, 300}, 1);
  began({10, 10}, 2);  // a third finger changes nothing
  // The ground under the middle of the two fingers has to stay there through the whole pinch.
  const Point held = map->toLocal(Point{450, 300});
  moved({504, 300}, 1);
  EXPECT_FLOAT_EQ(map->scale(), 1.25f) << "fingers tremble";
  // The distance was 100: a change of 4 is ignored, and 5 begins the zoom.
  moved({505, 300}, 1);
  EXPECT_FLOAT_EQ(map->scale(), 1.258f);
  moved({100, 10}, 2);
  moved({700, 400}, 1);
  EXPECT_GT(map->scale(), 1.5f);
  // With the fingers at (400, 300) and (700, 400) the middle is (550, 350), so the map has to move
  // as well as grow.
  EXPECT_LT(map->toLocal(Point{550, 350}).distance(held), 0.01f);
}

TEST_F(Map, DoesNotScrollWhileItEasesBack) {
  began({400, 300});
  began({500, 300}, 1);
  moved({2000, 300}, 1);
  ended({2000, 300}, 1);
  ended({400, 300});
  frame();
  // Taken while the map is still easing back, so that the drag below falls into that time.
  const Point middle = map->toLocal(Point{480, 320});
  began({300, 300});
  move({300, 300}, {600, 300}, 5);
  EXPECT_LT(map->toLocal(Point{480, 320}).distance(middle), 0.1f);
  frames(20);
  EXPECT_FLOAT_EQ(map->scale(), 1.8f);
  move({600, 300}, {700, 300}, 20);
  // The last 100 pixels count for about 56 units of ground at scale 1.8. Counted from the first
  // touch it would be 400 pixels, about 222 units.
  EXPECT_NEAR(middle.x - map->toLocal(Point{480, 320}).x, 100 / 1.8f, 5)
      << "from where the finger was by then";
}

TEST_F(Map, GlidesOnlyAfterAFlick) {
  // The same way in 6 moves is 50 pixels a frame across, in 20 moves only 15.
  for (const auto& [steps, glides] : {std::pair{6, true}, std::pair{20, false}}) {
    drag({300, 300}, {600, 400}, steps);
    const Point left = map->position();
    frames(30);
    EXPECT_EQ(map->position().x > left.x + 5, glides) << steps << " moves";
  }
}

TEST_F(Map, BringsAPointToTheMiddle) {
  map->centerOnPoint({900, 800});
  EXPECT_LT(map->toWorld({900, 800}).distance({480, 320}), 0.01f);

  map->getZoomController()->centerPixelsActionOnPoint({1500, 1200});
  // Unlike centerOnPoint this takes time: after ten frames the map must still be short of its
  // goal.
  frames(10);
  const Point onTheWay = map->position();
  frames(60);
  EXPECT_LT(map->toWorld({1500, 1200}).distance({480, 320}), 10);
  EXPECT_NE(map->position(), onTheWay);

  map->getZoomController()->centerPixelsActionOnPoint({900, 800});
  frames(10);
  began({100, 100});
  const Point caught = map->position();
  frames(10);
  EXPECT_EQ(map->position(), caught) << "a finger stops the map";
}

TEST_F(Map, TakesEachHalfOfTheGroundFromWhereItIs) {
  // Four by four pixels of four bytes each. The tiny width tells the picture in the folder from
  // the built-in one.
  const std::string small = Image{4, 4, std::vector<uint8_t>(64, 255)}.encodePng();
  folder.put("map/mapBgLeft3.jpg", small);
  folder.put("map/mapBgLeft4.jpg", "half a downlo");
  // Only map 3 has a readable picture in the folder. The cut-off file of map 4 must be passed
  // over, as must the absent one of map 5.
  const struct {
    int mapId;
    bool leftFromUpdate;
  } cases[] = {{1, false}, {3, true}, {4, false}, {5, false}};
  for (const auto& c : cases) {
    map->loadBg(c.mapId);
    const Sprite *left = map->child<Sprite>(10), *right = map->child<Sprite>(11);
    ASSERT_TRUE(left && right) << c.mapId;
    EXPECT_EQ(left->frame()->texture->pixelWidth() == 4, c.leftFromUpdate) << c.mapId;
    // The half keeps its size on the ground whatever the size of its picture.
    EXPECT_EQ(left->bounds(), (Rect{0, 0, 2048, 2048})) << c.mapId;
    EXPECT_EQ(right->bounds(), (Rect{2048, 0, 512, 2048})) << c.mapId;
  }
  // Four loads leave two children, so each load replaces the halves of the one before.
  EXPECT_EQ(map->children().size(), 2u);
}

TEST_F(Map, WarMapHasRoomForTheTeam) {
  AllianceBattleBody* war = ReleasePool::add(new AllianceBattleBody);
  DvGM::shared()->setAllianceBattle(war);
  DvGM::shared()->setIsAllianceBattle(true);
  // Ten members fit in a row, and a started row counts in full: 21 members need three. An empty
  // team still gets one.
  for (const auto& [members, rows] : {std::pair{0, 1}, {5, 1}, {7, 1}, {10, 1}, {15, 2}, {20, 2}, {21, 3}}) {
    Json::Value reply;
    for (int i = 1; i <= members; ++i)
      reply["d"]["info"]["buluoinfo"]["teamInfo"]["myTeam"]["teaminfo"][std::to_string(i)]["id"] = i;
    war->setInfoJson(reply);
    map = MapLayer::create();
    map->loadBg(1);
    EXPECT_EQ(map->contentSize(), (Size{960, 1024.0f * static_cast<float>(rows)})) << members << " members";
    EXPECT_EQ(map->children().size(), rows + 1u) << "one more picture lies behind the upper bar";
    expectCovered();
  }
  // The flag sits in a shared object that outlives this test, and later maps would be built for
  // war.
  DvGM::shared()->setIsAllianceBattle(false);
}
