// Offers for gold on the way to a job, played by the buttons: what the player hears first, and when he pays.
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/army/SoldierConfig.h"
#include "tests/play/buildings/BuildingPlay.h"

namespace {

constexpr const char *kNoBuilder = "comepleteBuidingUseGold", *kRest = "goldTurnResource";

// Fixture for the questions that stand between a press and a job. logInWithABusyBuilder() leaves
// the village without a free builder, ask() leads up to the first question, and
// expectNothingTaken() shows that neither the purse nor the server has moved.
class Offers : public BuildingPlay {
 protected:
  enum { kBusySite = kNew };

  // The village's only builder works on a second tower for half an hour.
  void logInWithABusyBuilder(const Edit& change = {}) {
    logInToVillage([&](Json::Value& d) {
      d["u"]["workers"] = 1;
      Json::Value& site = d["b"]["tower"]["t1"]["_ab"][std::to_string(kBusySite)] = record({27, 15});
      site["status"] = kStateUpgrade, site["start"] = now(), site["st"] = now() + 1800;
      if (change) change(d);
    });
  }
  // By the action bar, and for an upgrade by its panel's price.
  void ask(const Target& kind, const char* action = "action_upgrade") {
    // The building is pressed only when the action cannot be pressed yet: a test that asks again
    // after closeWindow() may still have the action bar open.
    if (!canPress(action)) press(kind);
    press(action);
    if (std::string(action) == "action_upgrade") press("button_yellow.png");
  }
  // Gold is compared on both sides, in the game and in the account, since a request sent too early
  // would change one before the other. The four requests are those that would start or finish a
  // job.
  void expectNothingTaken(int gold = 100) {
    EXPECT_EQ(own()->getGold(), gold);
    EXPECT_EQ(account()["u"]["gold"].asInt(), gold);
    for (const char* action :
         {"user.speedUp", "user.startUpgrade", "user.startBuild", "user.recycleObstacle"})
      EXPECT_TRUE(sent(action).empty()) << action;
  }
  // The price follows the time that is left, so it falls while the clock runs. Ask for it at the
  // moment of the comparison, not at the start of a test.
  static int goldForBuilder() { return goldForBuildSpeedUp(building(kBusySite)->surplusTime()); }
};

}  // namespace

// Two things stand in the way in each case, the busy builder and a reason that gold for a builder
// would not remove. The reason must come up and the question for a builder must not, or the player
// would pay and still be refused.
TEST_F(Offers, WhatCannotBeHelpedIsSaidBeforeABuilderIsSold) {
  const struct {
    const char *kind, *action, *reason;
    Edit change;
  } cases[] = {{"house.h1", "action_upgrade", "basementLvNotEnough",
                [](Json::Value& d) { d["b"]["house"]["h1"]["_ab"]["4"]["level"] = 7; }},
               {"house.h1", "action_upgrade", "goldTurnLackResource",
                [](Json::Value& d) {
                  // Having no resources would normally lead to an offer of gold. With the storage
                  // at level 1 the price does not fit into it either, so the answer is a refusal.
                  d["b"]["house"]["h1"]["_ab"]["4"]["level"] = 3, d["u"]["ra"] = 0;
                  d["b"]["storage"]["s1"]["_ab"]["2"]["level"] = 1;
                }},
               {"obstacle.o1", "action_remove", "resourceLack",
                [](Json::Value& d) { d["u"]["ra"] = d["u"]["rb"] = 0; }}};
  for (const auto& [kind, action, reason, change] : cases) {
    SCOPED_TRACE(reason);
    // Every case logs in afresh, so one case's levels and resources do not reach the next.
    logInWithABusyBuilder(change);
    ask(kind, action);
    expect(reason);
    expectNo(kNoBuilder);
    expectNothingTaken();
  }
}

// Two questions follow each other, first the missing resources and then the builder. A yes to the
// first is no payment yet: it is charged together with the second, so giving up there costs
// nothing.
TEST_F(Offers, NothingIsTakenBeforeTheLastAnswer) {
  logInWithABusyBuilder([](Json::Value& d) { d["u"]["ra"] = 10; });
  // The account holds 10 of the resource, so gold has to cover the price less 10.
  const int rest = goldForResource(priceOf(kHouse, 2).resources.ra - 10);
  ask("house.h1");
  expect(kRest);
  payGold();
  expect(kNoBuilder);
  closeWindow();
  expectNothingTaken();

  own()->setGold(goldForBuilder() + rest - 1);  // enough for either, not for both
  ask("house.h1");
  payGold(), payGold();
  expect("buyGoldInShop");
  // Had the builder been paid for before the sum was checked, this request would be out and the
  // house still not begun.
  EXPECT_TRUE(sent("user.speedUp").empty());
  closeWindow();

  own()->setGold(100);
  ask("house.h1");
  payGold(), payGold();
  // The second yes finishes the busy site, which frees the builder for the house.
  EXPECT_EQ(building(kBusySite)->getLevel(), 2);
  EXPECT_EQ(building(kHouse)->getStatus(), kStateUpgrade);
  // The 10 that were there are used up, and gold paid for just the rest, so nothing is left over.
  EXPECT_EQ(own()->getRa(), 0);
  expectNothingLost();
}

// Builders are counted again when the player answers, not just when the offer opens. Otherwise the
// house would start with a worker who has meanwhile gone back to the tower.
TEST_F(Offers, ABuilderWhoIsLostUnderAnOfferIsAskedForAnew) {
  logInToVillage([](Json::Value& d) {
    d["u"]["workers"] = 1, d["u"]["ra"] = 10;
    Json::Value& tower = d["b"]["tower"]["t1"]["_ab"]["3"];
    tower["status"] = kStateRepair, tower["start"] = now(), tower["st"] = now() + 20;
    // The first entry is the status that the tower returns to when its repair is over.
    tower["lastStatus"] = json::parse("[2, -30]");
  });
  ask("house.h1");
  expect(kRest);
  skip(22);  // the repair has ended, and the tower's upgrade goes on
  EXPECT_EQ(freeBuilders(), 0);
  payGold();
  expect(kNoBuilder);
  expectNothingTaken();
  payGold();
  // Paying for the builder has finished the tower's upgrade.
  EXPECT_EQ(building(kTower)->getLevel(), 2);
  skip(priceOf(kHouse, 2).time + 2);
  EXPECT_EQ(building(kHouse)->getLevel(), 2);
  expectNothingLost();
}

// A price can rise while its question is open. The old yes must not count for the new price: the
// question returns with the new sum, and nothing is charged.
TEST_F(Offers, WhatHasBecomeDearerIsOfferedAnew) {
  given.event = "a230", given.phase = "on";
  logInWithABusyBuilder();
  const auto setShare = [](double share) {
    // The event is changed in a copy and set again as a whole.
    Json::Value event = DvGM::shared()->getNewSpeedUp();
    event["discount"]["4"][2] = share;
    DvGM::shared()->setNewSpeedUp(event);
  };
  const std::pair<const char*, std::function<void()>> offers[] = {
      {kNoBuilder, [&] { ask("house.h1"); }},
      {"comepleteBuild", [&] { press(Target("tower.t1").nth(1)), press("action_complete"); }}};
  for (const auto& [question, open] : offers) {
    SCOPED_TRACE(question);
    // Both rounds open their question at the lower share. The round before has left it at 1.
    setShare(0.5);
    open();
    setShare(1);
    payGold();
    expect(tr(question, goldForBuilder()));
    expectNothingTaken();
    closeWindow();
  }
}

TEST_F(Offers, AHeroIsTrainedWhateverHappensToHisHall) {
  const auto hall = [] { return dynamic_cast<DVHeroHall*>(village()->getBuildingByInfo("herohall", "h1")); };
  for (const int state : {kStateConstruction, kStateRepair}) {
    SCOPED_TRACE(state);
    editAccount([&](Json::Value& d) {
      Json::Value &site = *d["b"]["herohall"]["h1"]["_ab"].begin(), &roster = d["hero"]["d"]["h1"];
      // Thirty days keep the hall's own job running through the whole round, so a level gained by
      // the hero cannot come from the hall being finished.
      site["status"] = state, site["start"] = now(), site["st"] = now() + 30 * 86400;
      roster["data"][json::toText(roster["at"]["id"])]["start"] = now();
    });
    logIn();
    const int level = hall()->ownHero()->getLevel(), gold = own()->getGold();
    const int price = goldForTime(hall()->ownHero()->getUpgradeLeftTime());
    answer(SmallDialog::creatCompleteHeroUpgrade(hall()->ownHero()), "button_yellow.png");
    EXPECT_EQ(hall()->ownHero()->getLevel(), level + 1);
    // The time left may drop by a second between reading the price and paying it, hence the
    // tolerance of 1.
    EXPECT_NEAR(gold - own()->getGold(), price, 1);
    expectNothingLost();

    editAccount([&](Json::Value& d) {
      Json::Value& roster = d["hero"]["d"]["h1"];
      roster["data"][json::toText(roster["at"]["id"])]["start"] = now();
    });
    logIn();
    // Twenty seconds of training are left on the return, and the 22 skipped below carry it past
    // its end. This is the second training of the round, so the hero stands at level + 2.
    comeBackAfter(hall()->ownHero()->getUpgradeLeftTime() - 20);
    EXPECT_FALSE(hall()->child(DVTipsSystem::kHeroCountDownTag)) << "the hall shows its own job";
    skip(22);
    EXPECT_EQ(hall()->ownHero()->getLevel(), level + 2);
    expectNothingLost();
  }
}

TEST_F(Offers, ABaseHasABuilder) {
  // An account without this member must still be able to build, so the upgrade runs through with
  // no question about a builder.
  logInToVillage([](Json::Value& d) { d["u"].removeMember("workers"); });
  ask("tower.t1");
  skip(priceOf(kTower, 2).time + 2);
  EXPECT_EQ(building(kTower)->getLevel(), 2);
}
