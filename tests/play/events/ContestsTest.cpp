// The arena and the contest, from their buttons on the HUD through all their phases.
#include <gmock/gmock.h>

#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/events/arena/ArenaRankingUICtrol.h"
#include "Classes/ui/events/arena/DetailsUIBoard.h"
#include "Classes/ui/events/contest/ContestRules.h"
#include "backend/Backend.h"
#include "tests/play/Numbers.h"
#include "tests/play/reports/Reports.h"

namespace {

using testing::HasSubstr;

// Plays the arena and the contest against neighbours whose accounts are edited straight on the
// server. The open helpers start from the HUD at home, so after a battle the window has to be
// opened again.
class Contests : public Reports {
 protected:
  // Leaves every neighbour with so little that the first troops win.
  void weakenEverybody() {
    for (int n = 1; n <= 12; ++n)
      server().withAccount("neighbour" + std::to_string(n), [&](Json::Value& d) {
        // The headquarters is copied before the buildings are emptied and put back afterwards. It
        // then stands alone, with no heroes and no allied troops to defend it.
        Json::Value headquarters = d["b"]["basement"];
        d["b"] = Json::objectValue;
        d["b"]["basement"] = headquarters;
        d["alliance"]["s"] = d["hero"] = Json::objectValue;
      });
    makeRoomForLoot();
    editAccount([](Json::Value& d) { d["u"]["order"] = 9; });
  }
  // Two full lines of the widest letter show whether a name still fits where the screens are
  // compared.
  void giveLongNames() {
    for (int n = 1; n <= 12; ++n)
      server().withAccount("neighbour" + std::to_string(n),
                           [](Json::Value& d) { d["u"]["name"] = "WWWWWWWW\nWWWWWWWW"; });
  }
  // Fights one battle from the pressed button to the way home. The troop must still be in the
  // army, so several fights in a row need a different kind each time.
  void winBy(const Target& button, const std::string& troop) {
    travelBy(button);
    dropAll({troop});
    awaitReport();
    travelBy("battle.goHome");
  }
  void openArena() { press("ArenaRankingIcon.png"); }
  void openContest() { press("SingleIntegralIcon.png"), press("gotoHallOfFame"); }
  // Signs up and wins once, after which the arena demands a rest. The second press on the
  // challenge then offers to end it for gold, and that offer is still open when this returns.
  void reachTheOfferToEndTheRest() {
    weakenEverybody();
    logIn();
    openArena(), press("RankingBaoMing");
    winBy("RankingTiaoZhanName", "c1");
    openArena(), press("RankingTiaoZhanName");
    expect("RankingBuyNum5");
  }
  // Changes the server alone, as if the player had bought on another device. The open window goes
  // on offering fights until an answer tells it otherwise.
  void buyAllFightsElsewhere() {
    server().withWorld([](Json::Value& world) {
      for (Json::Value& account : world["accounts"])
        if (account.isMember("arena")) account["arena"]["bought"] = 5;
    });
  }
  // Then presses the button of the challenge.
  void haveFightsAndRest(int fights, int rest, int bought = 0) {
    // Hands the window an answer of its own making, so the server's figures stay as they were. A
    // second of rest costs 0.1 gold, so 100 seconds cost 10; a fight costs 20, and three may be
    // bought.
    Json::Value reply = json::parse(R"({"d": {"f": 1, "basic": {"coolgold": 0.1,
        "team": [{"id": 7, "no": 1, "n": "Ada"}], "vipinfo": {"num": 3, "needgold": 20}}}})");
    Json::Value& basic = reply["d"]["basic"];
    basic["myLaseNum"] = fights, basic["cooltime"] = rest, basic["vipinfo"]["aready"] = bought;
    ArenaRankingUICtrol::shared()->reloadInitValue(reply);
    wait(0.1);
    press("RankingTiaoZhanName");
  }
};

TEST_F(Contests, TheArenaFromSignUpToItsRewards) {
  weakenEverybody();
  logIn();
  openArena();
  press("RankingBaoMing");
  winBy("RankingTiaoZhanName", "c1");
  EXPECT_EQ(lastSent("fun.addJingjiBattle")["no"], 9) << "the highest of the four above the last place";

  openArena();
  press("RankingTab3");
  expect("9."), expect("RankingLog1");
  press("RankingTab1");
  // Ending the rest must cost something, but no more than 19 gold. The range is needed because the
  // price falls with the seconds that pass while the test plays.
  const int before = gold();
  press("RankingTiaoZhanName");
  press("confirm");
  expectNo("RankingPaiMingTitle4");
  EXPECT_THAT(before - gold(), testing::AllOf(testing::Gt(0), testing::Le(19)));

  press(tag(203));
  // At the lowest number this button is refused with TipsMinText, so it is the one that lowers.
  // btnDecrease_Down raises the number from 1 to 2, as the request below shows.
  press("btnIncrease_Down.png");
  expect("TipsMinText");
  press("btnDecrease_Down.png");
  press("confirm");
  EXPECT_EQ(lastSent("active.getSportsNum")["num"], 2);
  expect("6");

  press("RankingTab4");
  const Point claim = placeOf("getAward");
  // Both taps land before the server has answered, and still only one request for the reward may
  // go out.
  holdAnswers(true), tap(claim), tap(claim), holdAnswers(false);
  expect("RankingReward11");
  EXPECT_EQ(sent("active.getA229Reward").size(), 1u);

  // The window does not hear of the end until it asks for new rivals. The reward tab stays open
  // after that, but what has been claimed cannot be claimed again.
  server().startPhase("a229", "off");
  wait(1);  // in the player's last second it still ran
  press("RankingTab1"), press("RankingFreeRefresh");
  expect("RankingActivityEnd");
  press("RankingTab4"), press("getAward");
  expect("alreadyGetAward");
  expectNothingLost();
}

TEST_F(Contests, WithoutFightsAChallengeOffersOneWithTheEndOfTheRest) {
  reachTheOfferToEndTheRest();
  // All three fights have been bought and none is left, so nothing can be offered any more.
  haveFightsAndRest(0, 0, 3);
  expect("RankingTiaoZhanOver");
  haveFightsAndRest(0, 100);
  const int before = gold();
  // One fight for 20 and the rest of 100 seconds for 10 make 30. Both are paid with one
  // confirmation, and confirming twice must not send either request again.
  expect(tr("RankingBuyNum6", 10, 20, 30));
  pressTwice("confirm");
  EXPECT_EQ(before - gold(), 30);
  EXPECT_EQ(sent("active.getSportsNum").size(), 1u);
  EXPECT_EQ(sent("active.getSpeed").size(), 1u);
  expectNo("RankingPaiMingTitle4");
}

// With a fight in hand only the rest is for sale, and its price follows the clock: 10 gold for 100
// seconds, 5 once 50 of them have passed.
TEST_F(Contests, TheRestIsPaidWithTheFightsThatAreHadAndForWhatIsLeftOfIt) {
  reachTheOfferToEndTheRest();
  closeWindow();
  haveFightsAndRest(1, 100);
  int before = gold();
  expect(tr("RankingBuyNum5", 10));
  skip(50);
  expect(tr("RankingBuyNum5", 5));
  press("confirm");
  EXPECT_EQ(before - gold(), 5);

  haveFightsAndRest(0, 100);
  // The earlier payment has already sent active.getSpeed, so the record is cleared before its
  // absence is checked.
  before = gold(), forgetSent();
  buyAllFightsElsewhere();
  // The fight is bought first, and the server refuses it. The rest must then stay unpaid, since
  // ending it would be of no use without a fight.
  press("confirm");
  expect("notSoldNow");
  EXPECT_EQ(before, gold());
  EXPECT_TRUE(sent("active.getSpeed").empty());
}

TEST_F(Contests, FightsArePaidOnceAndOnlyWhenTheyAreHad) {
  logIn();
  openArena(), press("RankingBaoMing");
  const int before = gold();
  holdAnswers(true);
  press(tag(203)), press("confirm");
  // The first purchase is still unanswered, so the button only says that the server is being
  // asked. Just one fight is paid, 20 gold.
  press(tag(203));
  expect("serverIsAsked");
  holdAnswers(false);
  waitUntil([&] { return !NetAPI::shareInstance()->isUnderWay("active.getSportsNum"); });
  EXPECT_EQ(sent("active.getSportsNum").size(), 1u);
  EXPECT_EQ(before - gold(), 20);

  buyAllFightsElsewhere();
  press(tag(203)), press("confirm");
  // The refusal costs nothing and also teaches the window that the limit is reached, which
  // disables the button the next time.
  expect("notSoldNow");
  EXPECT_EQ(before - gold(), 20);
  press(tag(203));
  EXPECT_FALSE(canPress("confirm")) << "the window knows by now";
  expectNothingLost();
}

TEST_F(Contests, ARestThatRunsOutClosesItsOffer) {
  reachTheOfferToEndTheRest();
  // Outlasts the rest, which must take its open offer away with it.
  skip(301);
  expectNo("RankingBuyNum5"), expectNo("RankingPaiMingTitle4");
  // Without soldiers the challenge complains about them and no longer about the rest, which shows
  // that the rest is really over.
  ownAccount()->setPopulation(0);
  press("RankingTiaoZhanName");
  expect("lacksoldiers");
  press(tag(203));  // more fights
  expectNo("RankingBuyNum4");
  EXPECT_TRUE(canPress("RankingTiaoZhanName"));
  // A broken amount is rounded up: 101 seconds at 0.25 make 25.25, so 26 gold.
  EXPECT_EQ(DetailsUIBoard::restPrice(json::parse(R"({"cooltime": 101, "coolgold": 0.25})")), 26);
}

// Here an answer ends the rest, not the clock, and the offer must close just the same.
TEST_F(Contests, AnAnswerThatEndsTheRestClosesItsOfferToo) {
  reachTheOfferToEndTheRest();
  ArenaRankingUICtrol::shared()->reloadInitValue(json::parse(R"({"d": {"f": 1, "basic": {"cooltime": 0}}})"));
  expectNo("RankingBuyNum5");
}

TEST_F(Contests, AnOpenArenaFollowsTheDaysAndTheRound) {
  constexpr int kDay = 86400;
  logIn();
  // Comes back one minute before the day changes. With 80000 seconds of the day gone, for example,
  // that is 86400 - 80000 - 60 = 6340 seconds later. The round is started only afterwards, so that
  // it runs across midnight.
  comeBackAfter(kDay - now() % kDay - 60);
  server().startPhase("a229", "on");
  openArena(), press("RankingBaoMing");
  server().withWorld([](Json::Value& world) {
    for (Json::Value& account : world["accounts"])
      if (account.isMember("arena")) account["arena"]["fights"] = 5;
  });
  press("RankingFreeRefresh"), press(tag(203));
  expect("RankingBuyNum4");
  // The new day arrives while the offer to buy fights is open. It has to close by itself, because
  // five free fights are back.
  skip(60);
  expectNo("RankingBuyNum4");
  expect("5");
  press("RankingTab4");
  EXPECT_FALSE(canPress("getAward")) << "yesterday's reward";
  press("RankingTab1");

  // No answer announces the end: the open window must notice from the clock that the round is
  // over, and must stop selling fights.
  skip(55 * 60);
  expect("RankingActivityEnd");
  EXPECT_FALSE(canPress(tag(203)));
}

// Changing the tab and coming back is enough to ask again, so a lost answer does not leave the
// window empty until it is reopened.
TEST_F(Contests, AnArenaWhoseAnswerWasLostAsksAgain) {
  logIn();
  server().spoil("active.getA229Details", backend::Trouble::Dropped);
  openArena();
  expect("lostConnection");
  press("RankingTab2"), press("RankingTab1");
  expect("RankingBaoMing");
}

// The purchase is already on screen when the round ends on the server. Confirming it must cost
// nothing and must make the window show the end.
TEST_F(Contests, TheArenaSellsNothingOnceItsRoundIsOver) {
  logIn();
  openArena(), press("RankingBaoMing");
  const int before = gold();
  press(tag(203));
  server().startPhase("a229", "off");
  press("confirm");
  expect("notSoldNow"), expect("RankingActivityEnd");
  EXPECT_EQ(gold(), before);
  expectNothingLost();
}

TEST_F(Contests, TheContestFromTheRaceToItsReward) {
  weakenEverybody();
  logIn();
  openContest();
  press("qualifying");
  expect("qualifyingNotStarted");
  travelBy("replay.attack");
  dropAll({"c1"});
  awaitReport();
  // The points are on the report only, so they are read before the way home and then added to the
  // 1000 the player began with.
  const std::string points = textOf(tag(Hud::kGainPoints));
  travelBy("battle.goHome");
  openContest();
  expect(tr("individual_myscore", 1000 + numberIn(points)));
  press("individualReport");
  expect("individualAttwin");

  server().startPhase("contest", "settlement");
  // Logging in again fetches the new phase. During the settlement the attack button starts no
  // battle but asks for the ranking, once.
  logIn(), wait(2), openContest();
  press("replay.attack");
  EXPECT_EQ(sent("fun.freshRankingBattle").size(), 1u);
  skip(600);  // into the duels, of which the open window has heard nothing
  press("qualifyingFight");
  expectNo("havealook");

  server().startPhase("contest", "duels");
  logIn(), wait(2), openContest();
  press("qualifying");
  EXPECT_FALSE(canPress("replay.attack"));
  skip(61);
  expect("onBattle");
  // Three duels must be won in a row, each with a kind of troop that is still unspent. Giving up a
  // duel has a question of its own, and cancelling it must let the battle go on to its report.
  for (const char* troop : {"c2", "c3", "c4"}) {
    travelBy("replay.attack");
    dropAll({troop});
    press("battle.end");
    expect("isEndBattleDuel");
    press("cancel");
    awaitReport();
    travelBy("battle.goHome");
    openContest(), press("qualifying");
  }
  expect("battleWin");
  press("replay.attack");
  expect("qualifywin");

  server().startPhase("contest", "off");
  logIn();
  press("SingleIntegralIcon.png");
  expectNo("gotoHallOfFame");
  // The way to the reward opens some minutes after the contest has ended. The window stays open
  // during the wait, so the button has to appear without opening it again.
  skip(301);
  press("gotoHallOfFame"), press("individual_reward");
  const int before = gold();
  press("getAward");
  EXPECT_GT(gold(), before);
  expectNothingLost();
}

TEST_F(Contests, ARivalInTheRaceIsVisitedOrLeadsToThePrivileges) {
  logIn();
  const auto touchRival = [&] { openContest(), scrollTo("Wren"), tap(placeOf("Wren")); };
  touchRival(), press("vipPrivilege");
  expect("curVipLevel");
  logIn();
  touchRival(), travelBy("visitmember");
  expect("Wren");
}

// The race ends at 100 and the duels begin at 200. The moment 100 itself no longer belongs to the
// race, rank 32 is the last to qualify, and rank 0 does not.
TEST_F(Contests, RanksDecideTheStandingAndTheAward) {
  logIn();
  const std::tuple<int, int, ContestStanding> cases[] = {
      {99, 1, ContestStanding::Racing},         {100, 1, ContestStanding::RaceJustEnded},
      {150, 1, ContestStanding::Settlement},    {201, 32, ContestStanding::Qualified},
      {201, 33, ContestStanding::NotQualified}, {201, 0, ContestStanding::NotQualified}};
  for (const auto& [now, rank, standing] : cases) {
    Json::Value race = json::parse(R"({"et": 100, "vsst": 200})");
    race["m"]["rank"] = rank;
    EXPECT_EQ(contestStanding(race, now), standing) << now << " " << rank;
  }
  // The flag turns second place into the Challenger. A rank beyond the last group, such as 900,
  // still gets the text of that group, 33-500.
  for (const auto& [award, text] : {std::pair{R"({"rank": 2, "area": 1, "flag": 1})", "Challenger"},
                                    {R"({"rank": 1, "area": 2})", "Champion"},
                                    {R"({"rank": 17})", "17-32"},
                                    {R"({"rank": 900})", "33-500"}})
    EXPECT_THAT(awardText(json::parse(award)), HasSubstr(text));
}

TEST_F(Contests, ArenaLooks) {
  weakenEverybody(), giveLongNames();
  // Has to come before the sign-up below, after which the arena opens with its ranking instead.
  checkScreen("ArenaSignUp", [&] { openArena(); });
  press("RankingBaoMing");
  winBy("RankingTiaoZhanName", "c1");
  checkScreen("Arena", [&] {
    openArena();
    for (const char* tab : {"2", "3", "4"})
      press(std::string("RankingTab") + tab), checkNow(std::string("ArenaTab") + tab);
    press("RankingTab1");
    // Each board is closed before the next button is pressed, as it would otherwise lie over it.
    for (const int button : {201, 203})
      press(tag(button)), checkNow("ArenaBoard" + std::to_string(button)), closeWindow();
    press("ArenaRanking_box51.png"), checkNow("ArenaBox"), tap({20, 20});
    press("RankingFreeRefresh");
  });
}

TEST_F(Contests, ContestLooks) {
  weakenEverybody(), giveLongNames();
  logIn();
  openContest();
  // One won battle gives the log of the race an entry to show.
  winBy("replay.attack", "c1");
  checkScreen("Race", [&] {
    press("SingleIntegralIcon.png"), checkNow("HallOfFame");
    press("head_info.png"), checkNow("ContestHelp"), closeWindow();
    press("gotoHallOfFame");
    press("individualReport"), checkNow("RaceLog"), press("back_button.png");
    press("individual_reward"), checkNow("ContestReward"), press("pointsRace");
  });
  server().startPhase("contest", "duels");
  comeBackAfter(21 * 60);
  checkScreen("Duels", [&] {
    openContest();
    press("qualifyingFight"), checkNow("Bracket");
    // Walks through the rounds from the bracket, going back after each one because the next
    // round's button is there.
    for (int round = 0; round < kContestRounds; ++round)
      press(roundName(round)), press("havealook"), checkNow("Round" + std::to_string(round)),
          press("back_button.png");
    press("back_button.png"), press("qualifying");
  });
}

}  // namespace
