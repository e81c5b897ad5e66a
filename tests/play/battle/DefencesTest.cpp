/*
 * Fights battles against lone towers, walls and mines, and judges a defence mainly by the life
 * that units placed around it have lost. A battle test first starts the fight through lone() or
 * field(), then puts stunned units at exact distances, lets time pass with fight() or waitUntil(),
 * and reads lost(). The units have so much life that ordinary hits leave them standing, unless a
 * test gives them a life of 1. The last tests leave the battlefield and check gems, ammunition,
 * rebuilding and rows of walls at home.
 */
#include "Classes/battle/BattleBaseAttackBuilding.h"
#include "Classes/battle/defences/DVLandMine.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/battle/defences/DVWall.h"
#include "Classes/battle/defences/TowerBullet.h"
#include "Classes/buildings/DVAnimSprite.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/Resource.h"
#include "engine/draw/Pictures.h"
#include "tests/play/battle/Skirmish.h"
#include "tests/play/map/MapPlay.h"

namespace {

// The pointer tower is null until lone() or the test itself sets it, and away() reads it at once,
// so the tower must be chosen before units are placed.
class Towers : public Skirmish {
 protected:
  DVTower* lone(const char* name) {
    field({{"tower", name, 3, 0, 0}});
    return tower = static_cast<DVTower*>(building("tower", name));
  }
  // The place so many units from the tower along the axes of the grid; even numbers are exact.
  Point away(float units, float aside = 0) const {
    // The offset is added in grid units and only then turned back into pixels, because equal pixel
    // steps are not equal distances on the slanted grid.
    return Pathing::toISOPixel(Pathing::fromISOPixel(tower->position()) + Point{units, aside});
  }

  DVTower* tower = nullptr;
};

TEST_F(Towers, EachTurnsToWhatItMayShootAndHitsIt) {
  struct Case {
    const char* name;
    bool ground, air;
  };
  const Case kKinds[] = {Case{"t1", true, false}, {"t2", true, true},  {"t3", true, false},
                         {"t4", false, true},     {"t5", true, false}, {"t6", true, true},
                         {"t7", true, true},      {"t8", true, true}};
  // The size is taken before each push, so the eight towers stand at -12, -9 and so on up to 9.
  std::vector<support::Built> row;
  for (const Case& kind : kKinds)
    row.push_back({"tower", kind.name, 3, 0, -12 + 3 * static_cast<int>(row.size())});
  field(row);
  // All guards rest and only the tower under test is woken, so a loss can be put down to that
  // tower alone.
  for (DVTower* each : shownBuildingSystem()->allOf<DVTower>()) each->pauseGuard();
  for (const Case& kind : kKinds) {
    SCOPED_TRACE(kind.name);
    tower = static_cast<DVTower*>(building("tower", kind.name));
    tower->resumeGuard();
    const auto missing = Pictures::shared().missing();
    // The two units stand on opposite sides, at 200 and -200, so a tower that may shoot both has
    // to turn round.
    for (const auto& [art, expected] : {std::pair{"c1", kind.ground}, {"c9", kind.air}}) {
      Soldier* unit = dummy(art, away(art == std::string("c1") ? 200 : -200));
      fight(6);
      EXPECT_EQ(lost(unit) > 0, expected) << art;
      const int sector =
          CalculateIndex2(pointAngle(tower->position() + Point{0, 20}, unit->getBeAttackPoint()));
      const int tag = tower->child(kTagLookSecondAnimation) ? kTagLookSecondAnimation : kTagLookAnimation;
      // Reads as an implication: the frame matters only where a hit was expected, and t5 is left
      // out.
      EXPECT_TRUE(!expected || kind.name == std::string("t5") ||
                  tower->child<DVAnimSprite>(tag)->getCurFrameIndex() == sector);
      // Twice its full life removes the unit, so that the next one is the only target.
      hurt(unit, 2 * kTough);
    }
    EXPECT_EQ(Pictures::shared().missing(), missing);
    tower->pauseGuard();
    fight(2);  // its last shot lands
  }
}

TEST_F(Towers, ChooseTheNearestInReachInWholeUnits) {
  const float reach = 0.7f * static_cast<float>(lone("t3")->actualR());
  tower->pauseGuard();
  // One stands 3 units beyond the reach, the other at 124 is too close for t3, so neither may be
  // chosen.
  dummy("c1", away(reach + 3));
  dummy("c1", away(124));
  EXPECT_EQ(tower->searchSoldier(), nullptr);
  Soldier* atTheEdge = dummy("c1", away(reach - 2));
  EXPECT_EQ(tower->searchSoldier(), atTheEdge);
  // The offsets (200, 18) and (200, 8) are about 200.8 and 200.2 units long. Cut to whole units
  // both are 200, and in a tie the unit placed first wins although the other is slightly nearer.
  Soldier* first = dummy("c1", away(200, 18));
  dummy("c1", away(200, 8));
  EXPECT_EQ(tower->searchSoldier(), first);
}

TEST_F(Towers, AShellLandsWhereItsTargetStood) {
  lone("t3");
  Soldier *runner = dummy("c1", away(200)), *beside = dummy("c1", away(230)),
          *above = dummy("d106", away(200));
  waitUntil([&] { return tower->target(); });
  // Time for the shell to leave, but not to land before the runner is moved away.
  fight(0.3);
  runner->setPosition(away(-300));
  fight(1.5);
  EXPECT_GT(lost(beside), 0);
  EXPECT_EQ(lost(runner) + lost(above), 0);
}

TEST_F(Towers, ABlastThatKillsACrowdMissesNobody) {
  lone("t5");
  // With a life of 1 a single blast is enough for each. The c104 leaves walkers behind when it
  // dies, so the set of units changes as the blast takes its toll.
  for (int unit = 0; unit < 6; ++unit) dummy(unit == 2 ? "c104" : "c1", away(150), true, 1);
  waitUntil([] { return Soldiers::inField().size() != 6; });
  // The text is the name followed by the loss, so an unhurt d104 gives "d1040". A c1 that was
  // missed would give "c10" and fail.
  for (const Soldier* unit : Soldiers::inField())
    EXPECT_EQ(unit->getname() + std::to_string(lost(unit)), "d1040");
}

TEST_F(Towers, HoldTheirFireWhileStunnedAndWithoutAmmunition) {
  lone("t7")->setbulletRemainNum(2);
  Soldier* unit = dummy("c1", away(150));
  // Pauses are counted: two pauses and one resume leave one in force, so the tower stays silent
  // until the second resume.
  tower->pauseGuard(), tower->pauseGuard(), tower->resumeGuard();
  fight(2);
  EXPECT_EQ(lost(unit), 0);
  tower->resumeGuard();
  fight(5);
  // Two rounds were loaded. A margin of half a shot tells two hits from one or three.
  EXPECT_NEAR(lost(unit), 2 * tower->actualDm(), tower->actualDm() / 2);
  EXPECT_EQ(tower->getbulletRemainNum(), 0);
  EXPECT_TRUE(tower->child(kTagLookEmpty)->visible() && !tower->child(kTagLookSecondAnimation)->visible());
  EXPECT_FALSE(record().getAmmo().empty());
}

TEST_F(Towers, ANarrowBurstHitsItsTargetAloneAtAnyDistance) {
  lone("t7")->changeAttackType(DVTower::kNarrow);
  tower->enterBattlefield();
  for (float units : {60, 130, 200}) {
    Soldier *unit = dummy("c1", away(units)), *beside = dummy("c1", away(units + 6));
    waitUntil([&] { return lost(unit) > 0; });
    EXPECT_EQ(lost(beside), 0) << units;
    // Both must go before the next distance is tried, or this nearer pair would still draw the
    // fire.
    hurt(unit, 2 * kTough), hurt(beside, 2 * kTough);
  }
}

TEST_F(Towers, ACriticalHitCountsTwiceAndSaysSo) {
  BattleBaseElement* gun = lone("t1")->getbattleBase();
  tower->pauseGuard();
  fight(3);  // the clouds part
  Soldier* unit = dummy("c1", away(150));
  // Deals one blow with the tower's own values and returns what it cost. As the guard is paused,
  // no shot of the tower mixes into the difference.
  const auto hit = [&](float crit) {
    const int before = lost(unit);
    static_cast<BattleBaseAttackBuilding*>(gun)->setcrit(crit);
    unit->beAttacked(gun, 1);
    return lost(unit) - before;
  };
  const int plain = hit(0);
  expectNo("crit");
  EXPECT_NEAR(hit(100), 2 * plain, 1);
  expect("crit");
  fight(2);
  expectNo("crit");
}

TEST_F(Towers, TheBeamSplitsOrGrows) {
  lone("t8");
  std::vector<Soldier*> crowd;
  for (float units : {150, 155, 160, 165, 170, 175, 180}) crowd.push_back(dummy("c1", away(units)));
  waitUntil([&] { return lost(crowd[0]) > 0; });
  // The target takes two shares and its neighbour one, so one unit fewer is hurt than there are
  // shares: with 5 shares, say, four units take 2, 1, 1 and 1.
  EXPECT_EQ(lost(crowd[0]), 2 * lost(crowd[1]));
  EXPECT_EQ(std::ranges::count_if(crowd, [](Soldier* unit) { return lost(unit) > 0; }),
            tower->getDamageNum() - 1);

  tower->changeAttackType(DVTower::kNarrow);
  tower->enterBattlefield();
  const auto nextHit = [&](Soldier* unit) {
    const int before = lost(unit);
    waitUntil([&] { return lost(unit) > before; });
    return lost(unit) - before;
  };
  const int first = nextHit(crowd[0]);
  fight(5);
  EXPECT_GT(nextHit(crowd[0]), first * 3 / 2);
  hurt(crowd[0], 2 * kTough);
  // The growth belongs to the target, so the next one is hit with the first strength again.
  EXPECT_EQ(nextHit(crowd[1]), first);
}

TEST_F(Towers, ARayEndsOnItsTargetWhateverTheRange) {
  // The tip is given as a share of the ray's size: for t5 half the width and the full height, for
  // t6 the other way round.
  for (const auto& [name, tip] : {std::pair{"t5", Point{0.5f, 1}}, {"t6", Point{1, 0.5f}}}) {
    // The target will stand about 361 units away, at (300, -200), so the range is raised first.
    lone(name)->setrCfg(600);
    fight(3);  // the clouds part
    lookAt(away(150, -100), 1);
    const Soldier* unit = dummy("c1", away(300, -200));
    waitUntil([&] { return lost(unit) > 0; });
    const Node* ray = nullptr;
    for (const Node* node : tower->parent()->children())
      if (dynamic_cast<const TowerBullet*>(node)) ray = node;
    ASSERT_TRUE(ray) << name;
    const Point end = ray->toParentTransform().apply(Point{ray->width() * tip.x, ray->height() * tip.y});
    EXPECT_LT(end.distance(unit->getBeAttackPoint()), 5) << name;
    shot(std::string("towers/ray-") + name);
  }
}

using Walls = Skirmish;

TEST_F(Walls, OfARowEachShowABarOfTheirOwnWidth) {
  std::vector<support::Built> row;
  // Six pieces run along y = 0 from x = -3 to 2 and six along x = 3 from y = -3 to 2, so the two
  // rows meet at (3, 0).
  for (int x = -3; x < 3; ++x)
    row.push_back({"defense", "d1", 3, x, 0}), row.push_back({"defense", "d1", 3, 3, x});
  field(row);
  for (DVWall* wall : shownBuildingSystem()->allOf<DVWall>()) {
    const float damage = static_cast<float>(wall->getLife()) / 3;
    wall->beAttacked(BattleBaseSoldier::create("soldiers", "c11", 1, 1, 0, damage, 0, 0, 0, nullptr), 1);
    const Node* bar = wall->child(DVTipsSystem::kBarTag);
    ASSERT_TRUE(bar);
    EXPECT_NEAR(bar->bounds().width, Pathing::kCellUnits, 5);
  }
  fight(3);  // the clouds part
  lookAt(cell(1, 0), 1.5f);
  shot("walls/bars");
}

class Mines : public Skirmish {
 protected:
  DVLandMine* lone(const char* name) {
    field({{"landmine", name, 1, 0, 0}});
    return mine = static_cast<DVLandMine*>(building("landmine", name));
  }
  // Distances here are in pixels, added straight to the position, and not in grid units as for the
  // towers.
  Point away(float points) const { return mine->position() + Point{points, 0}; }

  DVLandMine* mine = nullptr;
};

TEST_F(Mines, OneOnTheGroundWaitsUnseenForAFootAndHitsAllAround) {
  lone("l1");
  // A unit at exactly the trigger radius does not set the mine off, yet it is within the blast.
  Soldier *flyer = dummy("c9", away(0)), *edge = dummy("c1", away(mine->getBoomSr()));
  // Fractions do not count: with a blast radius of 100, a unit at 100.5 is hurt and one at 101 is
  // not.
  Soldier *last = dummy("c1", away(mine->getBoomBr() + 0.5f)),
          *safe = dummy("c1", away(mine->getBoomBr() + 1));
  fight(2);
  EXPECT_FALSE(mine->visible() || mine->isDead());
  dummy("c1", away(10), true, 1);
  const Soldier* victim = dummy("c1", away(10), true, 1);
  fight(0.6);
  EXPECT_EQ(Soldiers::inField().size(), 4u);
  EXPECT_EQ(victim->parent(), nullptr) << "nothing is left of it";
  EXPECT_TRUE(lost(edge) > 0 && lost(last) > 0);
  EXPECT_EQ(lost(flyer) + lost(safe), 0);
  fight(1);
  EXPECT_EQ(mine->parent(), nullptr);
  EXPECT_EQ(mine->getbattleBase()->getlife(), 0);
}

TEST_F(Mines, AHeroDoesNotSetOffThePitButFallsIntoIt) {
  lone("l2");
  Soldier* hero = dummy("h1", away(5));
  fight(2);
  EXPECT_EQ(lost(hero), 0);
  dummy("c1", away(5));
  fight(0.6);
  EXPECT_GT(lost(hero), 0);
}

TEST_F(Mines, ThePitSwallowsTheStrongestTank) {
  lone("l2");
  Soldier* tank = dummy("c10", away(5));
  // The defence is a quarter of a million, and still the loss has to be the whole life.
  tank->setdefense(kTough / 4);
  fight(0.6);
  EXPECT_EQ(lost(tank), kTough);
}

TEST_F(Mines, ThoseForFlyersHitOneOrAll) {
  for (const auto& [name, hitsAll] : {std::pair{"l4", true}, {"l5", false}}) {
    lone(name);
    Soldier* walker = dummy("c1", away(5));
    fight(1);
    ASSERT_FALSE(mine->isDead());
    Soldier *first = dummy("c9", away(60)), *second = dummy("c9", away(70));
    fight(3);
    EXPECT_GT(lost(first), 0) << name;
    EXPECT_EQ(lost(second) > 0, hitsAll) << name;
    EXPECT_EQ(lost(walker), 0) << name;
    EXPECT_EQ(mine->parent(), nullptr) << name;
  }
}

using DefencesAtHome = MapPlay;

TEST_F(DefencesAtHome, GemsModesAndAmmunitionChangeATower) {
  logInWith({{"basement", "basement", {10, 10}}, {"tower", "t7", {22, 22}}});
  auto* tower = static_cast<DVTower*>(building(2));
  EXPECT_FALSE(tower->getIsShowDefScope());
  tower->initDiamondDicWithValue({});
  const int range = tower->actualR();
  // Only "d4-5" and "d1-2" count, giving r level 5 and dm level 2. The other texts must leave
  // neither a level nor a new key.
  for (const char* gem : {"d4-5", "d1-2", "", "d2", "d9-1", "d3-1-1"}) tower->includeDiamondByAttr(gem);
  EXPECT_EQ(tower->getDiamondDic(),
            (DVTower::GemLevels{{"dm", 2}, {"df", 0}, {"life", 0}, {"r", 5}, {"bj", 0}}));
  EXPECT_GT(tower->actualR(), range);
  EXPECT_EQ(tower->getRNoDiamond(), range);
  expect("TDLevel2.png");
  // The dm gem decides the picture while it is there. Without it the level of the r gem shows.
  tower->removeDiamondByAttr("d1-2");
  expect("TDLevel5.png");
  tower->removeDiamondByAttr("d4-5");

  tower->changeAttackType(DVTower::kNarrow);
  EXPECT_EQ(tower->actualR(), tower->getRNearly() + tower->getRAdd());
  EXPECT_FALSE(tower->getisattackfly());
  EXPECT_TRUE(tower->getIsShowDefScope());

  // One round more than a fifth is no shortage yet: 21 of 100, say.
  tower->setbulletRemainNum(tower->getbulletMaxNum() / 5 + 1);
  expectNo("tower.t7.shortage");
  tower->setbulletRemainNum(0);
  expect("tower.t7.shortage");
  shot("towers/short");
  // The stock pays for a tenth of a full load, so the tower may offer only about a tenth of its
  // rounds, at a price within the stock.
  setStock(ownAccount(), Resource::rb, tower->getMaxBulletNeedRb() / 10);
  EXPECT_NEAR(tower->getCanBullet(), tower->getbulletMaxNum() / 10, 1);
  EXPECT_LE(tower->getBulletNeedRb(), stockOf(ownAccount(), Resource::rb));
}

TEST_F(DefencesAtHome, ASpentMineCostsItsPriceOnce) {
  // The mark has to be in the account before the login reads it, and begin() needs at least one l1
  // there.
  editAccount([](Json::Value& d) { (*d["b"]["landmine"]["l1"]["_ab"].begin())["m"] = true; });
  logInWith({{"basement", "basement", {10, 10}}, {"landmine", "l1", {22, 22}}});
  auto* mine = static_cast<DVLandMine*>(building(2));
  expect("l1_exploded.png");
  EXPECT_GT(mine->getRebuildNeedRes(), 0);
  mine->rebuildLandmine();
  expect("landmine1_1_animBody.png");
  EXPECT_EQ(mine->getRebuildNeedRes(), 0);
}

TEST_F(DefencesAtHome, ARowOfWallsEndsAtAGap) {
  std::vector<Site> sites{{"basement", "basement", {10, 10}}, {"defense", "d1", {22, 23}}};
  // Numbers follow the list: the wall at (22, 22) is 3, those at x = 21, 20 and 23 are 4, 5 and 6.
  // Number 7 at x = 25 is cut off, since nothing stands at 24.
  for (float x : {22, 21, 20, 23, 25}) sites.push_back({"defense", "d1", {x, 22}});
  logInWith(sites);
  auto* wall = static_cast<DVWall*>(building(3));
  EXPECT_EQ(wall->getLineWallNumber(kWallAlongY), 2);
  EXPECT_EQ(wall->getLineWallNumber(3), 1);
  EXPECT_EQ(wall->getLineWall(kWallAlongX), 4);
  std::vector<int> bids;
  for (const DVBuilding* piece : DvGM::shared()->getPlayer()->getBatchWall()) bids.push_back(piece->getBid());
  EXPECT_EQ(bids, (std::vector{4, 5, 6, 3}));
}

}  // namespace
