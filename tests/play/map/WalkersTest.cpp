// Villagers and heroes on their walks.
#include <set>

#include "Classes/map/DVFarmer.h"
#include "tests/play/map/MapPlay.h"

namespace {

// Watches the villagers and heroes that walk about the base, by sampling their targets and
// positions while time runs in small steps. all picks the walkers of one name from the map's
// children. The tests lay out or load a base, follow a walker for a minute or two of game time,
// and two of them then order the walkers home or to their hall.
class Walkers : public MapPlay {
 protected:
  static std::vector<DVFarmer*> all(const std::string& name) {
    std::vector<DVFarmer*> found;
    for (Node* child : map()->children())
      if (auto* walker = dynamic_cast<DVFarmer*>(child); walker && walker->getName() == name)
        found.push_back(walker);
    return found;
  }
};

}  // namespace

TEST_F(Walkers, EveryFourthWalkLeadsHomeAndABattleSendsThemInside) {
  given.account = "new";
  logInWith({{"basement", "basement", {22, 22}}, {"tower", "t1", {16, 22}}, {"tower", "t1", {28, 22}}});
  ASSERT_EQ(all("f1").size(), 2u);
  ASSERT_EQ(all("f2").size(), 1u);
  DVFarmer* walker = all("f1").front();
  std::set<int> visited;
  int walksHome = 0;
  // 1200 steps of 0.1 s make two minutes, meant to cover several rounds of four walks.
  for (int step = 0; step < 1200; ++step) {
    wait(0.1, 0.1);
    visited.insert(walker->getBuildTarget()->getBid());
    ASSERT_LE(walker->getBuildingNum(), 4);
    if (walker->getBuildingNum() < 4) continue;
    // Counts samples, not walks: one walk home is seen many times over.
    ++walksHome;
    EXPECT_EQ(walker->getBuildTarget(), building(1));
  }
  EXPECT_GT(walksHome, 0);
  // All three buildings must have been a target, so the walker does not just go to and fro between
  // two.
  EXPECT_EQ(visited.size(), 3u);

  for (const char* name : {"f1", "f2"})
    for (DVFarmer* villager : all(name)) villager->backHome();
  wait(5, 0.05);
  for (const char* name : {"f1", "f2"})
    for (DVFarmer* villager : all(name)) {
      EXPECT_FALSE(villager->visible()) << name;
      EXPECT_LT(villager->position().distance(villager->getHomePoint()), 30) << name;
    }
}

TEST_F(Walkers, ABaseOfOneBuildingDoesNotHangTheGame) {
  given.account = "new";
  // With the headquarters alone there is no other building to walk to; the villagers must stay
  // near home and the search for a target must end.
  logInWith({{"basement", "basement", {22, 22}}});
  ASSERT_FALSE(all("f1").empty());
  wait(60, 0.1);
  for (DVFarmer* villager : all("f1")) EXPECT_LT(villager->position().distance(villager->getHomePoint()), 30);
}

TEST_F(Walkers, AHeroCirclesHisHallRestsAndIsFlownIn) {
  logIn();
  ASSERT_EQ(all("h1").size(), 1u);
  DVFarmer* hero = all("h1").front();
  const Point hall = shownBody()->building("herohall", "h1")->position();
  std::set<std::pair<bool, bool>> sides;
  for (int second = 0; second < 60; ++second) {
    wait(1, 0.1);
    // Notes on which side of the hall the hero is, along x and y. Four different pairs mean that
    // he has been all the way round.
    sides.emplace(hero->position().x > hall.x, hero->position().y > hall.y);
  }
  EXPECT_EQ(sides.size(), 4u);

  hero->setattack(true);
  hero->searchBuildingTarget();
  wait(20, 0.1);
  EXPECT_LT(hero->position().distance(hall), 30);
  EXPECT_FALSE(hero->getShadownSp()->visible());

  hero->throwHeroEffict(hall);
  wait(8, 0.1);
  // More than 40 away again: after the flight he does not stay at the hall.
  EXPECT_GT(hero->position().distance(hall), 40);
}
