// The tables and the stand-in servers together: a plain player, who spends no gold, gets on through the hour
// after the tutorial. Run the test by itself to read his diary.
#include <algorithm>
#include <cstdio>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/buildings/kinds/DVBarrack.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/ui/army/ArmyKind.h"
#include "Classes/ui/main/HudSlots.h"
#include "backend/Backend.h"
#include "engine/scene/Director.h"
#include "tests/play/tutorial/Guided.h"
#include "tests/support/Commander.h"

namespace {

// A stage is visited like a base whose id is kStageIds plus the stage's number, so stage 3 has the
// id 100003.
constexpr int kHour = 3600, kStageIds = 100000, kKeptMetal = 100;  // the metal pays for the search for a base

// What he wants most stands first; he builds what is new before he upgrades.
constexpr std::pair<const char*, const char*> kWishes[] = {
    {"bastion", "b1"},  {"house", "h1"},    {"basement", "basement"}, {"storage", "s1"},
    {"producer", "ra"}, {"producer", "rb"}, {"barracks", "b1"},       {"techcenter", "tc1"},
    {"tower", "t1"},    {"tower", "t2"},    {"tower", "t3"}};

// Plays by a fixed routine that play() repeats until the time is up. Building, upgrading and
// training go straight to the building system and take their price from the stock through pay() or
// addStock(), while gifts, the alliance and raids go through the screen. Every deed ends in
// note(), which prints the diary and measures the time since the deed before.
class FirstHour : public Guided {
 protected:
  // Each round collects first, so that the new stock can be spent at once, and spends on buildings
  // before troops. The clock then moves on by 10 seconds.
  void play(int seconds) {
    began_ = lastDeed_ = now();
    while (now() - began_ < seconds) {
      collect();
      // Runs through all wishes with build before any with upgrade. The inner loop repeats the
      // same wish while it succeeds and a worker is free, so the order of kWishes decides who gets
      // scarce metal.
      for (const auto deed : {&FirstHour::build, &FirstHour::upgrade})
        for (const auto& [category, name] : kWishes)
          while (shownWorkers()->freeWorkerCount() > 0 && (this->*deed)(category, name)) wait(0.3);
      train();
      joinAlliance();
      // Multiplies before dividing, in whole numbers: with room for 50 he attacks from 33 troops,
      // and after a defeat only with all 50.
      if (own()->getPopulation() >= own()->getMaxPopulation() * (beaten_ ? 3 : 2) / 3) attack();
      skip(10);
    }
    // Also counts the time since the last deed, so a standstill at the very end shows up in
    // longestWait.
    note("the hour is over");
  }

  void takeGifts() {
    press(tag(hud::kSignInMenu)), press("getAward"), closeWindow();
    openCentre("newAward"), press("getAward"), closeWindow();
  }

  int stagesWon = 0, raidsWon = 0, jobs = 0, longestWait = 0;

 private:
  static DVBuildingSystem* base() { return currentBuildingSystem(true); }

  void note(const std::string& deed) {
    // std::exchange returns the time of the last deed and stores the present one, so each gap is
    // measured once.
    longestWait = std::max(longestWait, now() - std::exchange(lastDeed_, now()));
    std::printf("%2d:%02d  level %d  %5d metal %5d oil %2d troops %2d orders  %s\n", (now() - began_) / 60,
                (now() - began_) % 60, own()->getLevel(), own()->getRa(), own()->getRb(),
                own()->getPopulation(), own()->getOrder(), deed.c_str());
  }

  void collect() {
    // Lets the producers fill for three minutes between rounds, as a player would who does not tap
    // them constantly.
    if (now() - collected_ < 180) return;
    collected_ = now();
    for (DVProducer* producer : base()->allOf<DVProducer>())
      if (producer->getStatus() == kStateIdle) base()->collectProduce(producer);
  }

  // Checks and pays in one go: on true the stock is already reduced and the caller must carry out
  // the deed, on false nothing is taken.
  static bool pay(const Json::Value& row, double share = 1) {
    const Resources price = BuildingPrice::of(row).withShare(share).resources;
    // The row's type is tested before its "_need" is read. Metal keeps a reserve of 100, so a
    // price of 500 needs 600 in stock, while oil may go down to nothing.
    if (!row.isObject() || row["_need"]["basement.basement"][0].asInt() > base()->getBasementLevel() ||
        price.ra > own()->getRa() - kKeptMetal || price.rb > own()->getRb())
      return false;
    for (Resource resource : kResources) addStock(own(), resource, -price[resource]);
    return true;
  }

  bool build(const std::string& category, const std::string& name) {
    const DVBuildingInfo* count = base()->getBuildingInfoWithCatogoryName(category + "." + name);
    // The headquarters stands from the start and is only upgraded. pay() comes last because it
    // takes the resources as soon as it agrees.
    if (category == "basement" || !count->hasRoom() || !pay(support::tables().building(category, name, 1)))
      return false;
    // Tries a grid of 9 by 9 places, 4 apart, until one is free: plot 0 is (6, 6), plot 10 is (10,
    // 10) and plot 80 is (38, 38).
    for (int plot = 0; plot < 81; ++plot) {
      base()->createNewBuilding(category, name, 6 + 4 * (plot % 9), 6 + 4 * (plot / 9));
      if (!base()->buildingBeingPlaced()->getIsCollision()) break;
    }
    base()->finishPlacement(base()->buildingBeingPlaced(), false, false);
    ++jobs, note("builds " + category + "." + name);
    return true;
  }

  // Raises the first building of this kind that is idle and can be paid for, then returns. The
  // caller asks again if another worker is free.
  bool upgrade(const std::string& category, const std::string& name) {
    for (DVBuilding* building : base()->getBuildArrayByCategory(category, name)) {
      const int level = building->getLevel() + 1;
      // A busy building is passed over before pay() is reached, so nothing is charged for it.
      if (building->getStatus() != kStateIdle ||
          !pay(building->levelEntry(level), fullSpeedShare(UpgradeShare::Resources)))
        continue;
      base()->startUpgradeWithBuilding(building, false, false);
      ++jobs, note("raises " + building->kindKey() + " to " + std::to_string(level));
      return true;
    }
    return false;
  }

  // Orders riflemen in the barracks that is ready first.
  void train() {
    // Barracks that are being built or upgraded drop out. The room left counts the troops already
    // ordered as well as those that stand ready, or he would order too many.
    std::vector<DVBarrack*> barracks = base()->allOf<DVBarrack>();
    std::erase_if(barracks, [](const DVBarrack* one) { return one->getStatus() != kStateIdle; });
    const int price = ArmyKind::named("c1").unitCost();
    while (!barracks.empty() && own()->getRb() >= price &&
           own()->getPopulation() + base()->allProSoldiersPopulation() < own()->getMaxPopulation()) {
      addStock(own(), Resource::rb, -price);
      // Chosen anew for each soldier, so the orders spread over the barracks instead of piling up
      // in one.
      std::ranges::min(barracks, {}, &DVBarrack::getAllTime)->putOrderByName("c1");
    }
    // Orders are reported to the server when the barracks window closes. No window was opened
    // here, so that has to be set off by hand.
    for (DVBarrack* one : barracks) one->sendPostWhenCloseWindow();
  }

  void joinAlliance() {
    const DVBuilding* bastion = base()->getBuildingByInfo("bastion", "b1");
    // The request in the log marks the attempt as made, so he tries once. The null test must come
    // first, as the bastion may not be built yet.
    if (!bastion || bastion->getStatus() != kStateIdle || !sent("alliance.joinAlliance").empty()) return;
    press("bastion.b1"), press("action_alliance"), press("Lantern Watch"), press("join");
    closeWindows();
    note("joins an alliance");
  }

  void closeWindows() {
    // Stops after five, so a window that cannot be closed does not hang the test.
    for (int i = 0; i < 5 && canPress(kClose); ++i) closeWindow();
  }

  void arrive() {
    // Waits for the door to appear before waiting for it to go. Right after the press it is not
    // there yet, and the second wait alone would end at once.
    waitUntil([] { return DVLoadingDoor::standsIn(Director::shared().running()); });
    waitUntil([] { return !DVLoadingDoor::standsIn(Director::shared().running()); });
  }

  // Attacks the next stage, and every other time a neighbour: he skips those with higher headquarters than
  // his own.
  void attack() {
    // Counts up first, so odd attacks go to stages and even ones to neighbours.
    const bool raid = ++attacks_ % 2 == 0;
    const int stage = static_cast<int>(account()["ch"].size()), level = base()->getBasementLevel();
    // Taken before the search, so the metal in the diary is the gain after the search has been
    // paid.
    const int had = own()->getRa();
    if (raid) {
      press("mainui_btn_attack.png"), press("loot"), arrive();
      while (currentBuildingSystem(false)->getBasementLevel() > level) press("battle.change"), arrive();
    } else {
      DvGM::shared()->gotoGhostHouseByFid(kStageIds + stage, false, stage, 0, 0), arrive();
    }
    // Read now, because after goHome() there is no visited account to ask.
    const std::string enemy = currentAccount(false)->getName();
    const RefPtr<support::Commander> commander = support::Commander::create();
    commander->dropAll();
    while (!commander->isOver()) wait(1, 0.1);
    commander->end();
    const int stars = commander->outcome().stars, percent = commander->outcome().percent;
    // True from the third attack on for each odd one, that is after every stage but the first.
    if (attacks_ % 2 == 1 && attacks_ > 1) server().askNeighboursTurn();  // they raid him too
    goHome();
    closeWindows();
    // Without a single star the attack counts as lost, and play() then waits for a full army.
    beaten_ = stars == 0;
    (raid ? raidsWon : stagesWon) += !beaten_;
    note("attacks " + enemy + ": " + std::to_string(percent) + "%, " + std::to_string(stars) + " stars, " +
         std::to_string(own()->getRa() - had) + " metal");
  }

  int began_ = 0, lastDeed_ = 0, collected_ = 0, attacks_ = 0;
  bool beaten_ = false;  // then he waits for a full army
};

// Goes through the tutorial, logs in again and plays one hour of game time. The limits are lower
// bounds for progress, together with an upper bound of six minutes between two deeds. A change of
// prices or times in the tables can break them without any change of code.
TEST_F(FirstHour, APlainPlayerGetsOnAndNeverWaitsLong) {
  given.account = "beginner";
  logIn();
  follow();
  logIn();
  takeGifts();
  play(kHour);
  EXPECT_GE(own()->getLevel(), 4);
  EXPECT_GE(own()->getBasementLevel(), 3);
  EXPECT_GE(jobs, 30);
  EXPECT_GE(stagesWon, 4);
  EXPECT_GE(raidsWon, 4);
  EXPECT_LE(longestWait, 6 * 60);
  EXPECT_GT(account()["alliance"]["id"].asInt(), 0);
  expectNothingLost({"account.order"});  // the game counts them up when the attack menu opens
}

}  // namespace
