// What commanders and the chest event make of a base's buildings in a battle.
#include "Classes/battle/BattleBaseBuilding.h"
#include "Classes/battle/BattleRecordMgr.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "tests/play/battle/Battle.h"

using BonusesInBattle = Battle;

// Battles are played out against small enemy bases, to check that bonuses reach the buildings'
// life and damage and that chests are counted up to a limit. Each test first writes the army and
// the enemy's account, then calls attack(), which has to come last because the base is set up from
// that data. The first two keep record().totalLife before anything is dropped and compare it after
// watchReplay(), so live battle and replay must agree.
TEST_F(BonusesInBattle, CommandersStrengthenBuildingsAlikeLiveAndInTheReplay) {
  given.event = "a225", given.phase = "off";  // no chests
  army({{"c1", 12}});
  enemyBase({{"basement", "basement", 9, -12, -12}, {"house", "h1", 1, 8, 0}, {"tower", "t4", 3, 0, 8}});
  Json::Value heroes = account()["hero"];
  // Counted on across both rosters, so the deploy keys run from "1" without a restart at the
  // second one.
  int position = 0;
  for (const char* roster : {"h1", "h2"})
    for (const std::string& id : json::members(heroes["d"][roster]["data"])) {
      Json::Value& post = heroes["deploy"][std::to_string(++position)] = Json::objectValue;
      post["hid"] = id;
      post["type"] = roster;
    }
  editEnemy([&](Json::Value& d) { d["hero"] = heroes; });
  attack();
  const DVBuilding* house = building("house", "h1");
  const int life = house->getbattleBase()->getlife(), total = record().totalLife;
  ASSERT_GT(life, house->rawLifeMax());
  EXPECT_EQ(house->getMaxLiftCfg(), life) << "half of this is where it looks damaged";
  const auto* tower = static_cast<DVTower*>(building("tower", "t4"));
  const int towerLife = tower->getbattleBase()->getlife();
  EXPECT_GT(towerLife, tower->rawLifeMax());
  EXPECT_EQ(tower->getMaxLiftCfg(), towerLife);
  EXPECT_GT(tower->actualDmFloat(), json::floatAt(tower->levelEntry(3), "_data", "dm"));
  // The base has just these three buildings, so their life must add up to the recorded total.
  EXPECT_EQ(total, life + towerLife + building("basement", "basement")->getbattleBase()->getlife());
  drop("c1", 14, 0);
  fightToTheEnd();
  watchReplay();
  EXPECT_EQ(record().totalLife, total);
}

TEST_F(BonusesInBattle, ABoostThatHasEndedSinceStillCountsInTheReplay) {
  given.event = "a225", given.phase = "off";
  army({{"c1", 3}});
  enemyBase({{"basement", "basement", 9, -12, -12}, {"tower", "t4", 3, 0, 8}});
  // The boost ends 100 seconds from now; the skip of 200 below puts the replay after its end.
  editEnemy([](Json::Value& d) { d["u"]["buff"]["towerBuff"] = now() + 100; });
  attack();
  const int total = record().totalLife;
  // Without this the comparison at the end would also hold if the boost had never counted.
  ASSERT_GT(total, building("basement", "basement")->rawLifeMax() + building("tower", "t4")->rawLifeMax());
  drop("c1", 14, 0);
  commander->end();
  skip(200);
  watchReplay();
  EXPECT_EQ(record().totalLife, total);
}

TEST_F(BonusesInBattle, BrokenChestsCountUpToSix) {
  given.event = "a225", given.phase = "hunt";
  army({{"c1", 12}});
  enemyBase({{"basement", "basement", 9, -12, -12}, {"box", "b1", 1, 8, 0}, {"box", "b1", 1, 8, 4}});
  attack();
  // Five are counted already, so of the two chests here only one still fits: 5 + 1 = 6, and the
  // second adds nothing to boxnum.
  DvGM::shared()->setBoxNum(5);
  const int there = DvGM::shared()->getBoxNumGhost();
  for (int i = 0; i < 12; ++i) drop("c1", 13, 2);
  const auto fallen = [] {
    return std::ranges::count(shownBuildingSystem()->getBuildArrayByCategory("box"), true,
                              &DVBuilding::isDead);
  };
  // Both chests must be down, or the limit would not have been tried.
  waitUntil([&] { return fallen() >= 2; }, 60);
  expect("6/6");
  EXPECT_EQ(record().boxnum, 1);
  EXPECT_EQ(DvGM::shared()->getBoxNumGhost(), there - 1);
}
