/*
 * Follows gifts from the sign-in calendar, the mail and the new player's daily awards until they
 * are in the player's stores. The helpers first shape the account, such as the days signed, the
 * flags of chests and the start of the daily awards, and a login then brings this into the game.
 * Two rules return in several tests: a gift that does not fit stays where it is, and one that is
 * pressed twice is asked for once. Pages that no button opens are put into a bare window and fed
 * with a config or a reply.
 */
#include "Classes/core/I18N.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/ui/army/smithy/TroopOutfit.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/RewardText.h"
#include "Classes/ui/events/DVConsumeNode.h"
#include "Classes/ui/events/DVDailyNode.h"
#include "Classes/ui/events/SignInUICtrol.h"
#include "tests/play/awards/Awards.h"

namespace {

class Gifts : public Awards {
 protected:
  // Days are those signed before today; a chest named here gets flag 2, that of one already
  // claimed.
  void signedDays(int days, const Texts& claimedChests = {}) {
    makeRoomForLoot();
    editAccount([&](Json::Value& d) {
      d["fun"]["sign"]["q"] = days;
      for (const std::string& chest : claimedChests) d["fun"]["sign"]["reward"][chest]["flag"] = 2;
    });
  }
  void openCalendar() { press(tag(hud::kSignInMenu)); }
  // Logs in to a base where the calendar's first chest and a mail hold the same.
  void giveInBoth(const std::string& gift, const Edit& change) {
    given.greeted = true;
    signedDays(7);
    editAccount([&](Json::Value& d) {
      change(d);
      // Flag 1 makes the chest of day 7 ready to claim. The mail gets the same flag, and the gift
      // is written to both, so the two differ only in their way to the stores.
      d["fun"]["sign"]["reward"]["7"]["flag"] = 1;
      d["fun"]["sysRd"] =
          json::parse(R"({"flag": false, "d": {"1": {"title": "Thanks", "tid": 1, "flag": 1}}})");
      d["fun"]["sysRd"]["d"]["1"]["r"] = d["fun"]["sign"]["reward"]["box"]["7"]["r"] = json::parse(gift);
    });
    logIn();
    // Windows that come up by themselves after the login would cover the calendar's button.
    for (const hud::Slot slot : {hud::kMessageCentre, hud::kNotices}) removeFromHud(slot);
  }
  // The chest goes first and the mail second. Tests with room for only one gift rely on this
  // order.
  void claimBoth() {
    openCalendar(), press(claimChest), closeWindow();
    press("basement.basement"), press("action_notice"), press("prize"), press("getAward"), closeWindow();
    game()->setLightBuilding(nullptr);  // the calendar's button comes back
  }
  void began(int secondsAgo, const Texts& claimed = {}) {
    editAccount([&](Json::Value& d) {
      d["fun"]["dSign"]["t"] = now() - secondsAgo;
      for (const std::string& day : claimed) d["fun"]["dSign"]["info"][day]["f"] = true;
    });
  }
  // Opens a page that no button leads to.
  template <class Page>
  Page* show() {
    DVUIController* window = DVUIController::create();
    Page* page = Page::create();
    window->add(page, 1);
    openOnHud(window, hud::kPanel);
    wait(0.5);
    return page;
  }

  const Target claimChest = tag(SignInUICtrol::kClaim);
};

}  // namespace

TEST(SignInBar, ReachesEachChestOnItsDay) {
  for (const auto& [days, value] :
       {std::pair{0, 0}, {1, 2}, {7, 11}, {8, 16}, {15, 46}, {16, 49}, {29, 99}, {30, 103}})
    EXPECT_EQ(SignInUICtrol::getProgressValue(days), value) << days;
}

TEST_F(Gifts, TheSeventhSignInOpensTheFirstChest) {
  signedDays(6);
  logIn();
  const int gold = own()->getGold();
  openCalendar();
  EXPECT_FALSE(canPress(claimChest));
  pressTwice("getAward");
  EXPECT_EQ(own()->getRb(), 20000 + 5400);
  expect("cangetreward");
  // While the answer is held, the chest already counts as claimed on the page, and neither the
  // second press nor a new look at it may send another request.
  holdAnswers(true);
  pressTwice(claimChest);
  press("havedreward");
  EXPECT_FALSE(canPress(claimChest));
  holdAnswers(false);
  expect("gain");
  EXPECT_EQ(sent("fun.getTotalDay").size(), 1u);
  EXPECT_EQ(own()->getGold() - gold, 50);
  expectNothingLost();
  openCalendar();
  expectNo("getAward");
  comeBackAfter(kDay);
  openCalendar();
  press("getAward");
  expect("8d");
}

TEST_F(Gifts, TheLastChestBeginsANewCycleAlsoAfterDayThirty) {
  signedDays(30, {"7"});
  logIn();
  openCalendar();
  press("getAward");
  // The count stops at 30 although one more day is signed. Claiming the last chest then sets it
  // back to 0 and closes the chests for the new cycle.
  expectNo("31d");
  press(claimChest);
  EXPECT_FALSE(canPress(claimChest));
  press(tag(SignInUICtrol::kFirstChest + 1));
  press(claimChest);
  expect("0d");
  expectNo("TreasureChest1_3.png");
  EXPECT_FALSE(canPress(claimChest));
  expectNothingLost();
}

TEST_F(Gifts, ASignInWaitsForRoom) {
  editAccount([](Json::Value& d) { d["u"]["rb"] = d["u"]["maxRb"]; });
  logIn();
  openCalendar();
  press("getAward");
  expect("fulltipforget");
  EXPECT_TRUE(sent("fun.getSignReward").empty());
}

TEST_F(Gifts, WhatAChestOrAMailHoldsWaitsForRoom) {
  giveInBoth(R"([{"name": "resource.ra", "num": 5000}])",
             [](Json::Value& d) { d["u"]["ra"] = d["u"]["maxRa"]; });
  claimBoth();
  expect("fulltipforget");
  EXPECT_TRUE(sent("fun.getTotalDay").empty() && sent("active.getSystemReward").empty());
  editAccount([](Json::Value& d) { d["u"]["ra"] = 100; });
  // The running game is changed along with the stored account. Both gifts now fit: 100 and twice
  // 5000 make 10100.
  own()->setRa(100);
  claimBoth();
  EXPECT_EQ(own()->getRa(), 10100);
  expectNothingLost();
}

TEST_F(Gifts, OneUnderWayKeepsItsRoom) {
  // Leaves room for exactly one of the two gifts. The chest takes it as soon as it is asked for,
  // although its answer is held, so the mail has to wait and no request for it goes out.
  giveInBoth(R"([{"name": "resource.ra", "num": 5000}])",
             [](Json::Value& d) { d["u"]["ra"] = d["u"]["maxRa"].asInt() - 5000; });
  holdAnswers(true);
  claimBoth();
  expect("serverIsAsked");
  EXPECT_TRUE(refusedAsTooMuch({.rb = 1})) << "so do gifts that are booked at once";
  holdAnswers(false);
  waitUntil([] { return own()->getRa() == own()->getMaxRa(); });
  EXPECT_TRUE(sent("active.getSystemReward").empty());
}

TEST_F(Gifts, WhatNoStorageCanEverHoldKeepsNothingWaiting) {
  // An amount beyond any store must not block the gold beside it. Of rc nothing is taken in, so
  // both gifts go through and pay 2 x 20 gold. The first gift of ra fills the stores to the brim;
  // the second then finds no room and is refused, which leaves 20.
  const struct {
    const char* name;
    int paid;  // of the two: metal fills the storages at once, and so the second waits for some room
    const char* told;
  } kGifts[] = {{"resource.rc", 2, "x0"}, {"resource.ra", 1, "fulltipforget"}};
  for (const auto& [name, paid, told] : kGifts) {
    SCOPED_TRACE(name);
    giveInBoth(formatText(R"([{"name": "%s", "num": 2000000000}, {"name": "user.gold", "num": 20}])", name),
               [](Json::Value& d) { d["b"]["storage"].removeMember("s2"); });
    const int gold = own()->getGold();
    claimBoth();
    expect(told);
    EXPECT_EQ(own()->getGold() - gold, 20 * paid);
    EXPECT_EQ(own()->getRa() == own()->getMaxRa(), paid == 1);
    expectNothingLost();
  }
}

TEST_F(Gifts, ANewPlayerGetsOneEachDayUntilTheTabGoes) {
  given.account = "new";
  logIn();
  for (int day = 1; day <= 5; ++day) {
    SCOPED_TRACE(day);
    const int population = own()->getPopulation();
    openCentre("newAward");
    pressTwice("getAward");
    expect("gain");
    EXPECT_EQ(own()->getPopulation() > population, day < 5);  // the last day's gift is a piece of equipment
    EXPECT_EQ(std::ssize(sent("fun.getDailySignReward")), day);
    expectNothingLost();
    comeBackAfter(kDay);
  }
  press(tag(hud::kMessagesMenu));
  expectNo("newAward");
}

TEST_F(Gifts, OneUnlocksAndOneLapsesWhileThePageIsOpen) {
  // Twenty seconds before the third day only the second gift can be claimed. The skip of 25
  // crosses the line under the open page: the second gift lapses too, as the second overdue mark
  // shows, and the third unlocks.
  began(2 * kDay - 20);  // the first day's gift has lapsed already
  logIn();
  openCentre("newAward");
  expect(Target("getAward").beside("newAwardDay2"));
  expectNo("newAwardDay3");
  skip(25);
  expect(Target("alreadyOverdue").nth(1));
  expectNo("newAwardDay4");  // a countdown stands in its place
  expect("dailyTip_alliance_title");
  press("getAward");
  EXPECT_EQ(lastSent("fun.getDailySignReward")["rewardid"], "3");
  expectNothingLost();
}

TEST_F(Gifts, TipsTurnUntilTouchedAndLeadOn) {
  logIn();
  openCentre("newAward");
  expect("dailyTip_train_title");
  press("tailyTaskTogo");
  EXPECT_TRUE(arrowIsAt("barracks"));
  openCentre("newAward");
  expect("dailyTip_tasks_title", 12);
  expect("dailyTip_train_title", 6);
  wait(1);
  // The drag turns from the training tip to the one about tasks and stops the turning. After 12
  // more seconds, time enough for another tip, the button must still lead to the tasks.
  drag({600, 200}, {200, 200});
  wait(12);
  press("tailyTaskTogo");
  expect("loot");
  EXPECT_FALSE(onHud(hud::kMessageCentre));
}

TEST_F(Gifts, TheTipsOfTheLastDayLeadToTheSmithyAndTheShop) {
  // Four full days and a little more put the player on the fifth and last day.
  began(4 * kDay + 4000);
  logIn();
  openCentre("newAward"), press("tailyTaskTogo");
  expect(tag(TroopOutfit::kFirstSlotTag));
  closeWindow();
  openCentre("newAward"), expect("dailyTip_shop_title", 12), wait(1), press("tailyTaskTogo");
  expect("gold.f1");
}

TEST_F(Gifts, CardsAmongRewardsGoByTheNameOfTheirKind) {
  logIn();
  const Json::Value cards =
      json::parse(R"([{"name": "herocard.a1", "num": 1}, {"name": "rescard.b2", "num": 2}])");
  EXPECT_EQ(rewardLines(cards), tr("herocard") + " x 1\n" + tr("rescard") + " x 2");
  EXPECT_EQ(rewardRow(cards), tr("herocard") + " x1  " + tr("rescard") + " x2");
}

TEST_F(Gifts, Looks) {
  signedDays(16, {"7"});
  began(2 * kDay + 4000, {"1"});
  checkScreen("Welcome", [&] {
    openCalendar();
    checkNow("SignIn");
    press("head_info.png");
    checkNow("SignInHelp");
    closeWindow(), closeWindow();
    openCentre("newAward");
  });
}

TEST_F(Gifts, ThePagesWithoutAnOpenerShowAndClaim) {
  makeRoomForLoot();
  checkScreen("Spending", [&] {
    // A copy is changed and set back as a whole. In it award 2 has flag 1 and can be claimed,
    // which pays its 20 and sets the flag of the sign entry.
    Json::Value config = DvConfig::shared()->getMessageConfig();
    config["sign"] =
        json::parse(R"({"t":2,"td":"x","reward":{"1":{"f":2,"r":10},"2":{"f":1,"r":20},"3":{"r":30}}})");
    DvConfig::shared()->setMessageConfig(config);
    show<DVDailyNode>();
    checkNow("DailyAwards");
    const int ra = own()->getRa();
    pressTwice("getAward");
    EXPECT_EQ(own()->getRa() - ra, 20);
    EXPECT_TRUE(json::boolAt(DvConfig::shared()->getMessageConfig(), "sign", "flag"));
    closeWindow();
    // Award 1 is claimed and award 3 ready, so the one button left must ask for "3".
    show<DVConsumeNode>()->doConsumeRequest(
        json::parse(R"({"d":{"tg":700,"d":{"1":{"flag":2},"3":{"flag":1}}}})"));
  });
  const int credit = own()->getCredit();
  pressTwice("getAward");
  EXPECT_EQ(own()->getCredit() - credit, 15000);
  EXPECT_EQ(lastSent("active.getActiviesReward")["tid"], "3");
}
