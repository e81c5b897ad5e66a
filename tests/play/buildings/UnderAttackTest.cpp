// A neighbour's buildings take hits, fall, and do the same again from the record.
#include "Classes/battle/BattleBaseAttackBuilding.h"
#include "Classes/battle/BattleBaseBuilding.h"
#include "Classes/ui/battle/CommandUI.h"
#include "tests/play/buildings/BuildingPlay.h"

namespace {

constexpr int kNeighbour = 10003;

// Fixture for a battle at a neighbour's base, with one house as the target. SetUp() has to reach
// the neighbour before it looks for the house, which belongs to the village being shown.
class UnderAttack : public BuildingPlay {
 protected:
  void SetUp() override {
    logIn();
    goTo(kNeighbour);
    house = village()->getBuildingByInfo("house", "h1");
    house->enterBattlefield();
  }

  // Takes this share of its full life from the building.
  int hit(float share, int battleTime = 0) {
    // Set before the hit, because the fall is recorded with the battle's time at that moment.
    CommandUI::setBattlePassTime(battleTime);
    // The gun is as strong as the house's full life, which makes the factor given to beAttacked()
    // the share that is lost.
    auto* gun = BattleBaseAttackBuilding::create(map(), "tower", "t1", 1, 1, 0, 0, 0, house->getMaxLiftCfg(),
                                                 0, 0, 0);
    return house->beAttacked(gun, share);
  }
  std::string bid() const { return std::to_string(house->getBid()); }

  DVBuilding* house = nullptr;
};

}  // namespace

// Each hit takes 0.4 of the full life, leaving 0.6, then 0.2, then nothing. The second crosses the
// half and the third destroys; the fourth finds a ruin and is refused.
TEST_F(UnderAttack, ABuildingIsDamagedFallsAndIsRecordedOnce) {
  EXPECT_EQ(hit(0.4f, 100), kHitAlive);
  EXPECT_TRUE(house->child(DVTipsSystem::kBarTag));
  EXPECT_EQ(hit(0.4f, 200), kHitBelowHalf);
  EXPECT_EQ(house->currentLook(), "3-damaged");
  Json::Value replay;
  // The record is asked for here and again after the fall. Reading it twice must not enter an
  // event twice.
  village()->getBuildingJson(replay);

  // The marker and the animation are started just before the fall, so that the clean-up has
  // something to remove.
  map()->centerOnPoint(house->position());
  house->beenSelectedEffect();
  village()->getBuildingByInfo("storage", "s1")->resourcesBeAttackedAnim(1, 120, 45, 0);
  EXPECT_EQ(hit(0.4f, 300), kHitDestroyed);
  EXPECT_EQ(hit(0.4f, 400), kHitRefused);
  wait(0.55);
  shot("buildings/destroyed");
  EXPECT_TRUE(house->isDead());
  EXPECT_EQ(Pathing::getBidFromXY(house->getUnitPosition()), -1);
  village()->getBuildingJson(replay);
  // One entry for the damaged state at 200 and one for the fall at 300. The hits at 100 and 400
  // changed no state and left none.
  EXPECT_EQ(replay["b"][bid()], json::parse("[[3, 200], [4, 300]]"));

  wait(2);
  EXPECT_EQ(house->children().size(), 1u) << "the ruin, without bar or marker";
  EXPECT_EQ(map()->parent()->parent()->position(), Point()) << "the scene is at rest again";
}

TEST_F(UnderAttack, InAReplayOnlyTheRecordBringsItDown) {
  CommandUI::setIsReplay(true);
  Json::Value replay;
  // The first two entries are malformed, one without a time and one not a list, and must be passed
  // over without losing the two good ones.
  replay["b"][bid()] = json::parse(R"([[4], "4", [3, 1000], [4, 2000]])");
  village()->initReplayData(replay);
  village()->checkIsDieWhenReplay(999);
  EXPECT_NE(house->currentLook(), "3-damaged");
  village()->checkIsDieWhenReplay(1000);
  EXPECT_EQ(house->currentLook(), "3-damaged");
  // Five times its full life, and the house still keeps 1: hits in a replay cannot destroy it
  // before the record does.
  hit(5);
  EXPECT_EQ(house->rawLife(), 1);
  EXPECT_FALSE(house->isDead());
  village()->checkIsDieWhenReplay(2000);
  EXPECT_TRUE(house->isDead());
  EXPECT_EQ(house->currentLook(), "1-destroyed");
  EXPECT_TRUE(house->getActionMgrArr().empty());
}

TEST_F(UnderAttack, AHitEndsARepairWithoutCompletingIt) {
  house->setStart(now());
  house->setSt(now() + 60);
  house->setStatus(kStateRepair);
  hit(2);
  // This passes the moment when the repair would have ended. The house must stay a ruin and not be
  // made whole by a job that the hit has ended.
  skip(61);
  EXPECT_EQ(house->rawLife(), 0);
  EXPECT_EQ(house->currentLook(), "1-destroyed");
}

TEST_F(UnderAttack, ABuildingWhoseRepairHasJustEndedStandsWhole) {
  // The class name is needed because the new variable hides the function of the same name.
  Json::Value record = BuildingPlay::record(kFree, 1, 0);
  // The end is exactly now, the earliest moment at which a repair counts as over.
  record["status"] = kStateRepair, record["start"] = now() - 60, record["st"] = now();
  const DVBuilding* repaired = village()->bindWithData(record, "house", "h1", "900");
  village()->setUiStatusByLife();
  village()->setmaxlife();
  EXPECT_EQ(repaired->getLife(), repaired->getLifeMax());
  EXPECT_FALSE(repaired->isDead());
  EXPECT_EQ(repaired->currentLook(), "1-normal");
}

TEST_F(UnderAttack, AnUpgradeLoadedFromTheServerShowsHowFarItIs) {
  // 25 of 100 seconds have passed, so the bar should stand near 25 percent.
  house->setStart(now() - 25);
  house->setSt(now() + 75);
  house->setStatus(kStateUpgrade);
  // Entered again, since SetUp() did so before the house had an upgrade to show.
  house->enterBattlefield();
  wait(0.1);
  EXPECT_NEAR(DvGM::shared()->gettipsSystem()->getPercentWithNode(house), 25, 2);
}
