// The kind of a battle is chosen when the trip to it begins, and must not outlast that trip, also where the
// line fails or is slow.
#include "Classes/core/Json.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/map/AllianceBody.h"
#include "Classes/ui/alliance/war/AllianceBattleBuildItem.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/scene/Touches.h"
#include "tests/play/reports/Reports.h"

namespace {

using backend::Trouble;

class Trips : public Reports {
 protected:
  void SetUp() override {
    makeRoomForLoot();
    // Some battles cost an order and a plain raid must have points to lose, so both are in stock
    // from the start.
    editAccount([](Json::Value& d) { d["u"]["order"] = 9, d["u"]["warpoint"] = 500; });
  }
  // Leaves a raid in the log that can be avenged. The second login is needed for the game to read
  // the changed account.
  void sufferRaid() {
    logIn();
    sufferRaids(1);
    editAccount([](Json::Value& d) { d["u"]["protect"] = 0; });
    logIn();
  }
  void pressAll(const std::vector<Target>& buttons) {
    for (const Target& button : buttons) press(button);
  }
  void toWeakestOnWarMap() {
    travelBy("alliancebattle.png");
    MapLayer* map = game()->getAllianceBattle()->getMapLayer();
    const Node* tile = map->child(AllianceBattleBuildItem::kEnemyTags + 1);
    // The tile has to be on the screen before it is tapped, and its place is asked for only after
    // the map has moved.
    map->centerOnPoint(tile->position());
    tap(tile->toWorld({}));
  }
  // Fights a raid, and checks that it is a plain one: paid for, open to the next opponent, and known to the
  // server as such.
  void expectPlainRaid() {
    const int metal = wealth().ra;
    // Earlier requests are dropped, so that what is read below belongs to this raid and not to the
    // trip before it.
    forgetSent();
    raid();
    EXPECT_EQ(wealth().ra, metal - ownAccount()->getBattleCost());
    const Json::Value asked = lastSent("user.initFriend");
    EXPECT_EQ(asked["isfc"], 0);
    EXPECT_EQ(asked["fcId"], 0);
    EXPECT_FALSE(asked.isMember("vs"));
    expect("battle.change");
    EXPECT_GT(hud()->warpointBeattackLost(), 0);
    // A unit is set down so that there is a battle to report when the raid is given up.
    tap(ground(0, 23));
    giveUp();
    awaitReport(2);
    EXPECT_EQ(lastSent("user.endBattle")["fcId"], 0);
    travelBy("battle.goHome");
  }
};

TEST_F(Trips, ALostTripLeavesNothingToTheNextBattle) {
  sufferRaid();
  const struct {
    const char* place;
    // Presses the way to the battle from the main screen. It runs only after the server has been
    // told to drop the request named in place.
    std::function<void()> setOut;
  } trips[] = {
      {"user.initFriend",
       [&] {
         pressAll({"ArenaRankingIcon.png", "RankingBaoMing", "RankingTiaoZhanName"});
       }},
      {"user.initFriend",
       [&] {
         pressAll({"icon_log.png", "battle.revenge"});
       }},
      {"fun.initFubenInfo",
       [&] {
         pressAll({"icon_Checkpoint.png", "RankingBaoMing", "#173/201/1", "replay.attack"});
       }},
      {"user.initAttackBarrier", [&] { openCentre("advancedBattlefield"), press("replay.attack"); }},
      {"fun.initArmFriend", [&] { toWeakestOnWarMap(), press("replay.attack"); }},
  };
  for (const auto& [place, setOut] : trips) {
    SCOPED_TRACE(place);
    // The request is lost after the game has already noted the kind of battle. The reload that
    // follows has to clear that note, which the plain raid at the end of each round proves.
    server().spoil(place, Trouble::Dropped);
    setOut();
    expect("lostConnection");
    press("confirm");
    expect("mainui_btn_attack.png", 30);
    wait(2);
    while (canPress(kClose)) closeWindow();
    expectPlainRaid();
  }
}

// Two losses are set up for each battle: the answer to the upload during the fight, and the
// request that ends it. Only the second may be shown to the player.
TEST_F(Trips, ABattleOfAnyKindOutlastsALossWhichIsToldAtItsEnd) {
  const struct {
    const char *upload, *end;
    std::function<void()> setOut;
  } battles[] = {
      {"fun.addFubenBattle", "fun.endFubenBattle",
       [&] {
         pressAll({"icon_Checkpoint.png", "RankingBaoMing", "#173/201/1", "replay.attack"});
       }},
      {"fun.addJingjiBattle", "fun.endJingjiBattle",
       [&] {
         pressAll({"ArenaRankingIcon.png", "RankingBaoMing", "RankingTiaoZhanName"});
       }},
      {"fun.addRankingBattle", "fun.endRankingBattle",
       [&] {
         pressAll({"SingleIntegralIcon.png", "gotoHallOfFame", "replay.attack"});
       }},
      {"fun.addjuntuanBattle", "fun.endjuntuanBattle", [&] { toWeakestOnWarMap(), press("replay.attack"); }},
  };
  logIn();
  for (const auto& [upload, end, setOut] : battles) {
    SCOPED_TRACE(upload);
    server().spoil(upload, Trouble::AnswerLost);
    server().spoil(end, Trouble::Dropped);
    setOut();
    arrive();
    tap(ground(0, 23));
    // Time enough for a repeated upload or a message to appear. Neither may come: one request was
    // sent and the game is not paused.
    skip(20);
    EXPECT_EQ(sent(upload).size(), 1u);
    EXPECT_FALSE(Director::shared().paused());
    giveUp();
    expect("lostConnection");
    EXPECT_EQ(sent(end).size(), 1u);
    press("confirm");
    expect("mainui_btn_attack.png", 30);
    expectNothingLost();
  }
}

TEST_F(Trips, WhoLeavesABattleIsToldWhatItCosts) {
  const struct {
    const char* question;
    // How many orders the battle costs when it is left: 1 for the contest and the elite battle, 0
    // for the others.
    int orders;
    std::function<void()> setOut;
    // Only the elite battle needs a first unit to begin. The others are simply waited for, and
    // without the drop that wait would not end.
    bool waitsForADrop = false;
  } battles[] = {
      {"isEndBattleExpedition", 0,
       [&] {
         pressAll({"icon_Checkpoint.png", "RankingBaoMing", "#173/201/1", "replay.attack"});
       }},
      {"isEndBattleArena", 0,
       [&] {
         pressAll({"ArenaRankingIcon.png", "RankingBaoMing", "RankingTiaoZhanName"});
       }},
      {"isEndBattleContest", 1,
       [&] {
         pressAll({"SingleIntegralIcon.png", "gotoHallOfFame", "replay.attack"});
       }},
      {"isEndBattleWar", 0, [&] { toWeakestOnWarMap(), press("replay.attack"); }},
      {"isEndBattleElite", 1, [&] { openCentre("advancedBattlefield"), press("replay.attack"); }, true},
  };
  logIn();
  for (const auto& [question, orders, setOut, waitsForADrop] : battles) {
    SCOPED_TRACE(question);
    // Counted before setting out, so that the check holds whether the order is taken on the way or
    // at the end.
    const int had = account()["u"]["order"].asInt();
    setOut();
    arrive();
    if (waitsForADrop) tap(ground(0, 23));
    while (!Hud::getBattleStarted()) skip(1);
    press("battle.end");
    expect(question);
    // The extra warning about stars belongs to the contest alone.
    EXPECT_EQ(sees("isEndBattleNoStar"), question == std::string("isEndBattleContest"));
    shot(question);
    press("confirm");
    awaitReport(20);
    travelBy("battle.goHome");
    EXPECT_EQ(account()["u"]["order"], had - orders);
  }
}

TEST_F(Trips, ARevengeStaysOneUntilItsEnd) {
  sufferRaid();
  const std::string report = game()->getReportKeys().at(0);
  server().editReplies([](const std::string& action, Json::Value& reply) {
    // The server says that three revenges have been taken already, so this is the fourth.
    if (action == "user.initFriend") reply["d"]["fcNum"] = 3;
  });
  openLog();
  travelBy("battle.revenge");
  EXPECT_EQ(hud()->warpointBeattackLost(), 0) << "the fourth one brings no points";
  tap(ground(0, 23));
  press("battle.end");
  expect("isEndBattleRevenge");
  // Cancelling the question must neither end the battle nor change its kind, so it is asked again
  // and then confirmed.
  pressAll({"cancel", "battle.end", "confirm"});
  awaitReport(2);
  // The end of the battle still names the report being avenged, while the plain raid that follows
  // has to send 0.
  EXPECT_EQ(std::to_string(lastSent("user.endBattle")["fcId"].asInt()), report);
  travelBy("battle.goHome");
  expectPlainRaid();
}

TEST_F(Trips, AnOpponentFoundTooLateLeadsNowhereAndIsPaid) {
  sufferRaid();
  const struct {
    // A case opens a window by way, starts the search with button while answers are held back, and
    // goes elsewhere by setOut. Once the answers are released, arrived tells whether that other
    // place was reached.
    const char* search;
    std::vector<Target> way;
    Target button;
    std::function<void()> setOut;
    std::function<bool()> arrived;
  } cases[] = {
      {"user.refreshBattle",
       {"mainui_btn_attack.png"},
       "loot",
       [&] {
         closeWindow(), pressAll({"mainui_btn_attack.png", "attackLevel"});
       },
       [] { return game()->getCurPlace() == kPlaceStage; }},
      {"fun.freshRankingBattle",
       {"SingleIntegralIcon.png", "gotoHallOfFame"},
       "replay.attack",
       [&] {
         while (canPress("back_button.png")) press("back_button.png");
         pressAll({"icon_log.png", "battle.play"});
       },
       [] { return Hud::getIsReplay(); }},
      {"alliance.refreshBattle",
       {"bastion.b1", "action_alliance", "revengeList"},
       "smallBtn_red.png",
       [&] { closeWindow(), press("action_base"); },
       [] { return shownBody() && shownBody() == game()->getAlliance(); }},
  };
  for (const auto& [search, way, button, setOut, arrived] : cases) {
    SCOPED_TRACE(search);
    pressAll(way);
    const int metal = wealth().ra;
    forgetSent();
    holdAnswers(true);
    press(button);
    setOut();
    wait(2);
    // The late opponent and the answers for the new place now come in together, and the new place
    // has to win.
    holdAnswers(false);
    arrive();
    EXPECT_TRUE(arrived());
    EXPECT_EQ(sent(search).size(), 1u);
    // The search was carried out by the server, so it is paid for although nobody fights the
    // opponent.
    EXPECT_EQ(wealth().ra, metal - ownAccount()->getBattleCost());
    EXPECT_FALSE(game()->getRankingBattle() || game()->getIsRevenge());
    goHome();
  }
  expectPlainRaid();
  expectNothingLost();
}

TEST_F(Trips, AClosedWindowGivesItsSearchUp) {
  sufferRaid();
  const std::pair<std::vector<Target>, const char*> searches[] = {
      {{"mainui_btn_attack.png", "loot"}, "user.refreshBattle"},
      {{"SingleIntegralIcon.png", "gotoHallOfFame", "replay.attack"}, "fun.freshRankingBattle"},
      {{"bastion.b1", "action_alliance", "revengeList", "smallBtn_red.png"}, "alliance.refreshBattle"}};
  for (const auto& [way, search] : searches) {
    SCOPED_TRACE(search);
    const int metal = wealth().ra;
    for (const Target& button : way) {
      // The addresses are compared, not the names, so that just the last press of the way is held.
      // The windows before it still get their answers.
      if (&button == &way.back()) holdAnswers(true);
      press(button);
    }
    // It must not send a second search, which the count of 1 below confirms.
    press(way.back());  // a second tap
    while (canPress("back_button.png")) press("back_button.png");
    while (sees(kClose)) closeWindow();
    // With the shop open the late answer arrives. It must not take the player away from home.
    press(tag(::hud::kShopMenu));
    holdAnswers(false);
    wait(3);
    EXPECT_TRUE(game()->getCurIsPlayer() && game()->getisMyHome());
    closeWindow();
    EXPECT_EQ(sent(search).size(), 1u);
    EXPECT_EQ(wealth().ra, metal - ownAccount()->getBattleCost());
  }
  expectNothingLost();
}

TEST_F(Trips, ASearchUnderWayServesTheMenuThatIsOpenedAgain) {
  logIn();
  const int metal = wealth().ra;
  // The first round only opens the menu again and stays at home. The second also presses the
  // button and has to travel with the search already under way.
  for (const bool pressed : {false, true}) {
    holdAnswers(true);
    pressAll({"mainui_btn_attack.png", "loot"});
    closeWindow();
    press("mainui_btn_attack.png");
    if (pressed) press("loot");
    holdAnswers(false);
    if (pressed) arrive();
    wait(1);
    EXPECT_EQ(game()->getCurIsPlayer(), !pressed);
    if (!pressed) closeWindow();
  }
  // One search for each round: pressing again while one is running adds neither a request nor a
  // price.
  EXPECT_EQ(sent("user.refreshBattle").size(), 2u);
  EXPECT_EQ(wealth().ra, metal - 2 * ownAccount()->getBattleCost());
}

TEST_F(Trips, ANextOpponentFoundTooLateLeavesTheBattleAlone) {
  logIn();
  // The late opponent arrives once during the fight and once when the player is already going
  // home.
  for (const bool onTheWayHome : {false, true}) {
    raid();
    // Taken after the raid was paid for, so the only price still to come is that of the next
    // search.
    const int opponent = currentAccount(false)->getGameId(), metal = wealth().ra;
    holdAnswers(true);
    press("battle.change");
    while (!Hud::getBattleStarted()) skip(1);
    tap(ground(0, 23));
    if (!onTheWayHome) {
      holdAnswers(false);
      fight(3);
      // The account fought against has to stay the same, or the battle would go on against
      // somebody else.
      EXPECT_EQ(currentAccount(false)->getGameId(), opponent);
      EXPECT_EQ(wealth().ra, metal - ownAccount()->getBattleCost());
    }
    giveUp();
    awaitReport(2);
    press("battle.goHome");
    wait(2);
    holdAnswers(false);
    expect("mainui_btn_attack.png", 20);
    wait(2);
    EXPECT_TRUE(game()->getCurIsPlayer());
  }
  expectNothingLost();
}

TEST_F(Trips, ASecondFingerOnNextDoesNotKeepWhoLeaves) {
  logIn();
  raid();
  // Both places are read while the buttons are there, since the first release may already take
  // them away.
  const Point end = placeOf("battle.end"), next = placeOf("battle.change");
  Touches& fingers = Touches::shared();
  // Both buttons are held before either is released, and the one for leaving is let go first. The
  // single search counted below is that of the raid itself.
  fingers.began(0, end), fingers.began(1, next);
  fingers.ended(0, end), fingers.ended(1, next);
  expect("mainui_btn_attack.png", 20);
  EXPECT_EQ(sent("user.refreshBattle").size(), 1u);
  expectNothingLost();
}

TEST_F(Trips, WhoSearchesForTheNextOpponentMayStillLeave) {
  logIn();
  raid();
  const int metal = wealth().ra;
  holdAnswers(true);
  pressAll({"battle.change", "battle.end"});
  wait(1);
  // Checked while the answer is still held back: leaving does not wait for the search.
  EXPECT_TRUE(game()->getIsBackHome());
  holdAnswers(false);
  expect("mainui_btn_attack.png", 20);
  EXPECT_EQ(wealth().ra, metal - ownAccount()->getBattleCost());
  expectNothingLost();
}

// Blows and shells that are still on their way no longer count.
TEST_F(Trips, TheResultStandsWhileTheServerSettlesIt) {
  army({{"c2", 20}, {"m1", 2}});
  // Twelve opponents for the ranking, each with a single building, so that the first damage comes
  // soon and is easy to follow.
  for (int n = 1; n <= 12; ++n) {
    enemy = "neighbour" + std::to_string(n);
    enemyBase({{"basement", "basement", 9, -2, -2}});
  }
  logIn();
  pressAll({"ArenaRankingIcon.png", "RankingBaoMing"});
  // Once with troops set down by a long touch, once with the m1 strike, as either may still have
  // damage on its way when the player gives up.
  for (const bool strike : {false, true}) {
    SCOPED_TRACE(strike);
    travelBy("RankingTiaoZhanName");
    if (strike)
      choose("m1"), tap(ground(0, 0));
    else
      touch(ground(6, 6), 2);
    waitUntil([] { return record().destroyedLife > 0; }, 30);
    // From here the server stays silent, so the time between the end of the fight and its
    // settlement can be stretched.
    holdAnswers(true);
    giveUp();
    const int destroyed = record().destroyedLife;
    // The share sent to the server must be the one the record shows, and the record may not grow
    // in the 4 that follow.
    EXPECT_FLOAT_EQ(lastSent("fun.addJingjiBattle")["dPert"].asFloat(), record().dPert());
    wait(4);
    EXPECT_EQ(record().destroyedLife, destroyed);
    holdAnswers(false);
    awaitReport(10);
    travelBy("battle.goHome");
    skip(301);  // he rests
    press("ArenaRankingIcon.png");
  }
}

TEST_F(Trips, ASearchInVainKeepsTheBattleAndCanBeRepeated) {
  logIn();
  pressAll({"SingleIntegralIcon.png", "gotoHallOfFame"});
  const std::string search = "fun.freshRankingBattle";
  const auto searchInVain = [&](const char* button) {
    // Three ways of finding nobody: a flag that is false, an error id, and a negative code. With
    // the rest added, the first body is
    // {"c":1,"d":{"f":false},"s":{"u":{"action":"fun.freshRankingBattle"}}}.
    for (const char* refusal : {R"("c":1,"d":{"f":false})", R"("c":1,"d":{"eid":3})", R"("c":-501)"}) {
      server().misbehave(
          search, {.body = "{" + std::string(refusal) + R"(,"s":{"u":{"action":")" + search + "\"}}}"});
      press(button);
      wait(1);
    }
  };
  searchInVain("replay.attack");
  EXPECT_EQ(sent(search).size(), 3u);
  EXPECT_FALSE(game()->getRankingBattle() || game()->getisTouchAttack());
  travelBy("replay.attack");
  searchInVain("battle.change");
  // Three vain searches from the window, one that led to the battle and three more from within it
  // make 7.
  EXPECT_EQ(sent(search).size(), 7u);
  tap(ground(0, 23));
  giveUp();
  awaitReport(2);
  // The vain searches have not changed the kind of the battle: it ends as a ranking one and not as
  // a raid.
  EXPECT_EQ(sent("fun.endRankingBattle").size(), 1u);
  EXPECT_TRUE(sent("user.endBattle").empty());
  travelBy("battle.goHome");
  expectPlainRaid();
}

TEST_F(Trips, AReloadForgetsThatTheSmithyWaits) {
  logIn();
  pressAll({"mainui_btn_smith.png", "upgradeDiamond", "UI/shopSmallBtn.png"});
  // The way led from the smithy to the shop and is broken off by a new login. Closing the shop
  // afterwards must not lead back to the smithy.
  logIn();
  press(tag(::hud::kShopMenu));
  closeWindow();
  expect("mainui_btn_smith.png");
  // Being drawn is not enough: an open window could still cover the button.
  EXPECT_TRUE(canPress("mainui_btn_smith.png"));
}

}  // namespace
