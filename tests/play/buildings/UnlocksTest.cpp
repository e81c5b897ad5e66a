// What a building opens for its owner comes with the finished building.
#include "Classes/buildings/kinds/DVHouse.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "tests/play/buildings/BuildingPlay.h"

namespace {

// Compares what five kinds of building open for their owner while they are on offer, under
// construction, under repair and finished. opened() boils the game's state down to five numbers,
// which the tests hold against kNothing and kAll.
class Unlocks : public BuildingPlay {
 protected:
  struct Opened {
    int missiles, darkTroops, commanders, houses, vaults;
    bool operator==(const Opened&) const = default;
  };
  static constexpr Opened kNothing{0, 0, 0, 0, 0}, kAll{1, 1, 1, 1, 1};
  static Opened opened() {
    const SoldierConfig* army = currentSoldierConfig(true);
    // The house count comes from the population: the room for all, divided by that of the first
    // house, less that house itself. A second one of the same level gives 2 - 1 = 1.
    return {army->getUnlockMissileCount(), army->getUnlockDarkSoldiersCount(),
            json::size(army->getCommanderConfig()),
            own()->getMaxPopulation() / dynamic_cast<DVHouse*>(building(kHouse))->getPopulation() - 1,
            own()->getMaxRc() > 0};
  }
  // The order matters: the tests walk this list while counting up from kNew, so each kind is found
  // under the number it was given at login.
  static constexpr std::pair<const char*, const char*> kKinds[] = {
      {"missilebase", "m1"}, {"barracks", "b2"}, {"commandCenter", "cc"}, {"house", "h1"}, {"storage", "s2"}};

  // `damaged`: an attack has interrupted the work, and its repair comes first.
  void logInWhileTheyAreBuilt(bool damaged) {
    logInToVillage([&](Json::Value& d) {
      d["b"]["basement"]["basement"]["_ab"]["1"]["level"] = 10;
      d["u"]["workers"] = 4;
      d["hero"]["deploy"] = Json::objectValue;
      for (int bid = kNew; const auto& [category, name] : kKinds) {
        // Sites lie four cells apart, so that none is moved for want of room.
        Json::Value& site = d["b"][category][name]["_ab"][std::to_string(bid)] =
            record({bid * 4.0f - 10, 33});
        site["status"] = damaged ? kStateRepair : kStateConstruction;
        site["start"] = now(), site["st"] = now() + 60;
        // The first entry tells the game to go back to construction once the repair is over.
        if (damaged) site["lastStatus"][0] = kStateConstruction, site["lastStatus"][1] = 0;
        ++bid;
      }
    });
  }
};

TEST_F(Unlocks, ComeWhenTheBuildingIsFinished) {
  for (const bool damaged : {false, true}) {
    SCOPED_TRACE(damaged);
    logInWhileTheyAreBuilt(damaged);
    EXPECT_EQ(opened(), kNothing);
    // Taken while the sites are unfinished, to show that the server's totals leave them out as
    // well.
    const Json::Value held = account()["u"];  // the server has the same rule
    EXPECT_EQ(held["maxPopulation"], own()->getMaxPopulation());
    EXPECT_EQ(held["maxRc"], 0);
    skip(30);
    EXPECT_EQ(opened(), kNothing);
    if (damaged) {
      // Together with the 30 seconds above, 70 have passed and the 60 of the repair are over. The
      // building is whole again but not yet finished, so it must still open nothing.
      skip(40);
      EXPECT_EQ(opened(), kNothing) << "they are repaired, and built on";
    }
    // Whatever is still under construction is finished at once, and only now may everything open.
    for (int bid = kNew; bid < kNew + std::ssize(kKinds); ++bid)
      if (building(bid)->isBeingBuilt()) village()->speedUpBuildByBuilding(building(bid));
    wait(2);
    EXPECT_EQ(opened(), kAll);
  }
}

// The window of an unfinished hall already shows the hero to come, but he is not counted among the
// owner's heroes. A repair that interrupts the construction must not change either.
TEST_F(Unlocks, AHalfBuiltHallShowsItsFirstHeroAlsoWhileItIsRepaired) {
  for (const int state : {kStateConstruction, kStateRepair}) {
    logInToVillage([&](Json::Value& d) {
      d["b"]["basement"]["basement"]["_ab"]["1"]["level"] = 10;
      Json::Value& hall = d["b"]["herohall"]["h1"]["_ab"][std::to_string(kNew)] = record({20, 33});
      hall["status"] = state, hall["start"] = now() - 30, hall["st"] = now() + 600;
      if (state == kStateRepair) hall["lastStatus"][0] = kStateConstruction, hall["lastStatus"][1] = -500;
    });
    press("herohall.h1");
    press("mainui_btn_opt.png");
    expect("Bram");
    const SoldierConfig* army = currentSoldierConfig(true);
    EXPECT_EQ(army->allHeroseCount(), 0) << "he comes with the finished hall";
    EXPECT_EQ(army->getMaxNearHeroNum(), army->getMaxFarHeroNum()) << "his place is kept for him";
    expectNothingLost();
  }
}

// An offered building is already an object on the map, yet it must not add to the owner's totals,
// not even after it has been taken away.
TEST_F(Unlocks, AnOfferThatIsGivenUpOpensNothing) {
  logInToVillage([](Json::Value& d) { d["hero"]["deploy"] = Json::objectValue; });
  for (const auto& [category, name] : kKinds) {
    offer(category, name);
    press(kCancel);
    EXPECT_EQ(opened(), kNothing) << category;
  }
}

// Sites are cancelled one after another, and after each the totals are read again: removing a site
// must not count as finishing it, nor take away what it never gave.
TEST_F(Unlocks, AConstructionThatIsCancelledOpensNothing) {
  logInWhileTheyAreBuilt(false);
  for (int bid = kNew; const auto& [category, name] : kKinds) {
    answer(SmallDialog::creatUICtrlCancel(building(bid)));
    // The number moves on here, after its last use, to the site of the next kind.
    EXPECT_EQ(building(bid++), nullptr);
    EXPECT_EQ(opened(), kNothing) << category;
  }
  expectNothingLost();
}

}  // namespace
