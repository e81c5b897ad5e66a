// The attack menu, the battles it leads to, and their reports.
#include <algorithm>

#include "Classes/net/NetAPI.h"
#include "engine/draw/Texture.h"
#include "tests/play/Numbers.h"
#include "tests/play/reports/Reports.h"

namespace {

using backend::Trouble;

TEST_F(Reports, AStageIsWonWithThreeStarsAndOpensTheNext) {
  makeRoomForLoot();
  openStagesUpTo(1);
  // The c2 is never dropped. That is why the report below reads x12 and not 13: it lists the units
  // that were used, not the whole army.
  army({{"c1", 12}, {"c2", 1}});
  logIn();
  openMenu();
  travelBy("attackLevel");
  dropAll({"c1"});
  awaitReport();
  expect("win");
  expect("100%");
  expect("x12");
  EXPECT_EQ(textOf(tag(Hud::kGainRa)), "100");
  // A stage pays resources but no points, so the label for points must be missing, not merely
  // zero.
  expectNo(tag(Hud::kGainPoints));
  goHomeRicher();
  EXPECT_EQ(sent("user.addAttackRecord").size(), 1u);

  openMenu();
  expect("3/150");
  // The tutorial points here for the second stage.
  EXPECT_TRUE((Rect{150, 349, 140, 66}).contains(placeOf("attackLevel")));
  expectNothingLost();
}

TEST_F(Reports, AnOpponentIsSearchedSkippedAndBeaten) {
  makeRoomForLoot();
  army({{"c1", 20}, {"c2", 20}});
  // The server picks the opponent, so the four neighbours get the same base, points and stocks.
  // Whichever one the search finds, the expectations below hold.
  for (const char* neighbour : {"neighbour7", "neighbour8", "neighbour9", "neighbour10"}) {
    enemy = neighbour;
    enemyBase({{"basement", "basement", 7, -2, -2}, {"producer", "ra", 1, 4, 4}});
    editEnemy([&](Json::Value& d) { d["u"]["warpoint"] = 500, d["u"]["ra"] = d["u"]["rb"] = 1500; });
  }
  editAccount([](Json::Value& d) { d["u"]["warpoint"] = 500; });
  logIn();
  // Read before the raid, because the search takes the cost and the battle takes an order.
  const int cost = ownAccount()->getBattleCost(), orders = ownAccount()->getOrder();
  raid();
  const int skipped = currentAccount(false)->getGameId();
  travelBy("battle.change");
  // The server decides who comes after the skipped one, so the fixture's enemy is set from the
  // account now on the screen. Ids are 10000 plus the neighbour's number: 10009 gives
  // "neighbour9". Without this, editEnemy below would look at the wrong account.
  enemy = "neighbour" + std::to_string(currentAccount(false)->getGameId() - 10000);
  EXPECT_NE(enemyId(), skipped);
  // The first search and the skip are both paid for, hence twice the cost off the 20000 at the
  // start. The order is different: two opponents seen still use up only one.
  EXPECT_EQ(wealth().ra, 20000 - 2 * cost);
  dropAll({"c1", "c2"});
  awaitReport();
  expect("100%");
  EXPECT_EQ(record().destroyedLife, record().totalLife);  // with the chests of the event
  EXPECT_GT(numberIn(textOf(tag(Hud::kGainPoints))), 0);
  goHomeRicher();
  EXPECT_EQ(sent("user.endBattle").size(), 1u);
  EXPECT_EQ(ownAccount()->getOrder(), orders - 1);
  // The points the player wins are missing on the other side: the beaten account has fallen below
  // the 500 it was given.
  editEnemy([](Json::Value& d) { EXPECT_LT(d["u"]["warpoint"].asInt(), 500); });
  expectNothingLost();
}

TEST_F(Reports, ABattleIsLeftBeforeItsFirstDropOrGivenUpAfterIt) {
  makeRoomForLoot();
  logIn();
  raid();
  // Nothing has been dropped yet, so leaving asks no question, sends exitBattle and uploads no
  // battle.
  travelBy("battle.end");
  EXPECT_EQ(sent("user.exitBattle").size(), 1u);
  EXPECT_TRUE(sent("user.addBattle").empty());

  raid();
  // From the first drop on the battle counts. The same button now asks first, and cancelling must
  // leave the fight running without a report.
  tap(ground(0, 23));
  press("battle.end");
  press("cancel");
  EXPECT_FALSE(report());
  giveUp();
  awaitReport(2);
  expect("lose");
  goHomeRicher();
  expectNothingLost();
}

TEST_F(Reports, ABattleIsLostToTheClock) {
  makeRoomForLoot();
  logIn();
  raid();
  tap(ground(0, 23));
  // The limit is enclosed rather than hit exactly: no report after 175 seconds, a lost one after
  // 235. A changed battle time within these bounds does not break the test.
  skip(175);
  EXPECT_FALSE(report());
  skip(60);
  expect("lose");
  goHomeRicher();
  EXPECT_EQ(sent("user.endBattle").size(), 1u);
  expectNothingLost();
}

TEST_F(Reports, TheMenuTellsWhatKeepsFromAttacking) {
  editAccount([](Json::Value& d) {
    // No orders are left and the last was used just now, so none can have come back. The shield
    // lies so far ahead that it is still up once the orders have returned, which lets the second
    // half of the test meet it.
    d["u"]["order"] = 0, d["u"]["lastUseorder"] = now(), d["u"]["protect"] = now() + 900000;
  });
  logIn();
  openMenu();
  expect("0/10");
  expect("battle.nextCommand");
  press("loot");
  expect("lackoder");
  closeWindow();

  // Only the time of the last use is moved, not the number of orders. The full count must come out
  // of the time that has passed.
  ownAccount()->setLastUseorder(1);  // ages ago
  wait(1.1);
  EXPECT_EQ(ownAccount()->getOrder(), ownAccount()->getMaxOrder());
  expectNo("battle.nextCommand");
  press("loot");
  expect("isprotect");
  EXPECT_TRUE(sent("user.refreshBattle").empty());
  // With the answers held back, the first search is still pending while the second confirm and the
  // next press on "loot" arrive. They must not send another refreshBattle, which would be a second
  // search.
  holdAnswers(true);
  pressTwice("confirm");
  press("loot");
  EXPECT_EQ(sent("user.refreshBattle").size(), 1u);
}

TEST_F(Reports, StagesAreChosenOnTheMap) {
  openStagesUpTo(23);
  logIn();
  openMenu();
  expect("2,300");
  // A stage's marker has the tag 10 plus its number: 32 is stage 22, and 15 further down is stage
  // 5. The figure shown follows the choice, from 2,300 for stage 23 to 2,200 for stage 22.
  press(tag(10 + 22));
  expect("2,200");
  // A tap beside the markers drops the choice, and with it the attack button and the figure.
  tap({480, 30});
  expectNo("attackLevel");
  expectNo("2,200");
  // The map opens near the latest stage. Dragging to the right brings the early ones into view, so
  // that the marker of stage 5 can be pressed.
  for (int i = 0; i < 4; ++i) drag({150, 290}, {850, 290});
  press(tag(10 + 5));
  travelBy("attackLevel");
  EXPECT_EQ(lastSent("user.startAttackBarrier")["level"], 5);
}

// In the arena the report is shown only when the server has answered.
TEST_F(Reports, ThePlayerGetsHomeWhateverBecomesOfTheEndOfABattle) {
  const std::string end = "fun.endJingjiBattle";
  const auto fightInTheArena = [&] {
    game()->setIsArenaRanking(true);
    enter(enemyId());
    tap(ground(0, 23));
    giveUp();
  };
  // Being home takes two things: the current account is the player's again, and the battle's hud
  // is gone. The wait at the end gives whatever is still pending time to show itself before the
  // next fight.
  const auto expectHome = [&] {
    waitUntil([] { return game()->getCurIsPlayer() && !hud(); }, 30);
    expect("mainui_btn_attack.png");
    wait(2);
  };
  logIn();
  // Whether the request never arrived or only its answer was lost, the player is told the same and
  // gets home the same way.
  for (const Trouble trouble : {Trouble::Dropped, Trouble::AnswerLost}) {
    server().spoil(end, trouble);
    fightInTheArena();
    expect("lostConnection");
    press("confirm");
    expectHome();
  }
  server().misbehave(end, {.body = R"({"c":1})"});  // says nothing
  fightInTheArena();
  expectHome();
  // This answer does name its action, but carries an empty array where the data should be. No
  // report may come of it.
  server().misbehave(end, {.body = R"({"c":1,"d":[],"s":{"u":{"action":"fun.endJingjiBattle"}}})"});
  fightInTheArena();
  wait(3);
  EXPECT_FALSE(hud());
  expectHome();

  // The request to spoil must match the kind of battle, since the arena and an ordinary raid end
  // with different ones.
  for (const bool arena : {true, false}) {
    server().spoil(arena ? end : "user.endBattle", Trouble::Garbled);
    game()->setIsArenaRanking(arena);
    enter(enemyId());
    tap(ground(0, 23));
    giveUp();
    expect("wrongResponse");
    press("confirm");
    expectHome();
  }

  // The loop's last round has switched the arena off, so this fight ends with user.endBattle.
  server().spoil("user.endBattle", Trouble::Dropped);
  enter(enemyId());
  tap(ground(0, 23));
  giveUp();
  expect("lostConnection");
  press("confirm");
  expectHome();
  expectNothingLost();
}

// The line comes back while the fight goes on: what follows reaches the server, and then the player is told.
TEST_F(Reports, ALostUploadEndsNoBattle) {
  makeRoomForLoot();
  logIn();
  raid();
  // Set after the search and before the first drop, so that it hits the first upload of this
  // battle.
  server().spoil("user.addBattle", Trouble::Dropped);
  tap(ground(0, 23));
  skip(20);
  ASSERT_EQ(sent("user.addBattle").size(), 1u);
  // The loss is kept from the player while the fight goes on: the game must not pause for a
  // message. It is told only after the end, where "lostConnection" is expected.
  EXPECT_FALSE(Director::shared().paused());
  skip(15);
  EXPECT_FALSE(Director::shared().paused());
  giveUp();
  expect("lostConnection");
  EXPECT_EQ(sent("user.endBattle").size(), 1u);
  // The lost upload and at least two later ones: a failure must not stop the series.
  EXPECT_GE(sent("user.addBattle").size(), 3u);
  press("confirm");
  waitUntil([] { return game()->getCurIsPlayer() && !hud(); }, 30);
  expect("mainui_btn_attack.png");
  expectNothingLost();
}

// A gateway's error page, or a server that fails, is no better than a dead line, and no worse.
TEST_F(Reports, NoBadAnswerEndsABattle) {
  // Five ways to be useless: not JSON at all, an HTTP error with a JSON body, nothing, an array
  // where an object belongs, and a well-formed refusal.
  const backend::HttpReply bad[] = {{.body = "<html>Bad gateway</html>", .type = "text/html"},
                                    {.status = 502, .body = R"({"message": "Bad gateway"})"},
                                    {.body = ""},
                                    {.body = R"([{"c": 1}])"},
                                    {.body = R"({"c": -1, "s": {"u": {"action": "c.updateStatus"}}})"}};
  makeRoomForLoot();
  logIn();
  raid();
  tap(ground(0, 23));
  for (const backend::HttpReply& reply : bad) {
    server().misbehave("user.addBattle", reply);
    server().misbehave("c.updateStatus", reply);
    // The status request is sent by hand so that it meets the bad answer in this round too. The
    // skip then leaves the fight time for an upload of its own.
    NetAPI::shareInstance()->updatestatusBySp(false, 0);
    skip(16);
    ASSERT_FALSE(Director::shared().paused()) << reply.body;
  }
  giveUp();
  expect("wrongResponse");
  EXPECT_EQ(sent("user.endBattle").size(), 1u);
  press("confirm");
  expect("mainui_btn_attack.png", 30);
  expectNothingLost();
}

TEST_F(Reports, TwentyBattlesLeaveNothingBehind) {
  openStagesUpTo(3);
  // A round taps once for c1 and once for m1, so 40 and 30 outlast the twenty rounds.
  army({{"c1", 40}, {"m1", 30}});
  logIn();
  // Weak pointers, because strong ones would keep alive the very nodes whose end is to be proved.
  std::vector<WeakPtr<Node>> seenOnTheWay;
  // A lambda cannot call itself by name, so it is handed to itself as the first argument.
  const auto noteAll = [&](auto& self, Node* node) -> void {
    seenOnTheWay.push_back(node);
    for (Node* child : node->children()) self(self, child);
  };
  size_t bytes = 0;
  for (int round = 1; round <= 20; ++round) {
    openMenu();
    // The menu, the battlefield and the report are noted one after the other, while each is on the
    // screen. Later the earlier nodes could no longer be found by walking the tree.
    noteAll(noteAll, BattlefieldUICtrl::shared());
    travelBy("attackLevel");
    tap(ground(0, 23));
    choose("m1");
    tap(ground(0, 15));
    noteAll(noteAll, Director::shared().running());
    giveUp();
    noteAll(noteAll, report());
    travelBy("battle.goHome");
    ASSERT_EQ(std::ranges::count_if(seenOnTheWay, [](const auto& node) { return node.get() != nullptr; }), 0)
        << round;
    ASSERT_FALSE(BattleLogic::running());
    seenOnTheWay.clear();
    // Textures loaded once and then kept are no leak, so the measure is taken after the second
    // round. Growth of a fiftieth is allowed by the end: 50,000,000 bytes may become 51,000,000.
    if (round == 2) bytes = Texture::totalBytes();
  }
  EXPECT_LE(Texture::totalBytes(), bytes + bytes / 50);
}

// --- Stages against the armies of their time

struct Trial {
  int stage, level, stars;
  support::Army army;
};
// The suite names its tests by this output, so it must be unique and made of characters that a
// test name allows.
void PrintTo(const Trial& trial, std::ostream* out) { *out << trial.stage; }

class StageTrial : public Reports, public testing::WithParamInterface<Trial> {};

TEST_P(StageTrial, CanBeWon) {
  const Trial& trial = GetParam();
  // The allies are emptied, so that the trial's army has to win alone.
  editAccount(
      [&](Json::Value& d) { support::giveArmy(d, trial.army, trial.level), support::giveAllies(d, {}); });
  attackStage(trial.stage);
  fight(2);
  shot("Reports/Stage" + std::to_string(trial.stage));
  commander->dropAll();
  const Outcome outcome = fightToTheEnd();
  // The stars in the table are a lower bound; a better result passes as well.
  EXPECT_GE(outcome.stars, trial.stars);
}

// Each army is what the houses hold of a player whose headquarters is as high as the stage's.
const Trial kTrials[] = {
    {.stage = 1, .level = 1, .stars = 3, .army = {{"c1", 10}}},
    {.stage = 2, .level = 1, .stars = 3, .army = {{"c1", 20}}},
    {.stage = 3, .level = 1, .stars = 3, .army = {{"c1", 10}, {"c2", 10}}},
    {.stage = 25, .level = 4, .stars = 2, .army = {{"c1", 20}, {"c2", 40}, {"c3", 5}, {"c4", 10}, {"c5", 5}}},
    {.stage = 50,
     .level = 10,
     .stars = 1,
     .army = {{"c2", 50}, {"c4", 10}, {"c5", 6}, {"c7", 8}, {"c9", 6}, {"c10", 5}, {"h1", 1}, {"h2", 1}}},
};
INSTANTIATE_TEST_SUITE_P(Reports, StageTrial, testing::ValuesIn(kTrials), testing::PrintToStringParamName());

}  // namespace
