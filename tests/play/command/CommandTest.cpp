/*
 * Plays battles through real touches, from the first troop dropped to the report, the replay and
 * the way home. A test first shapes the accounts with army, enemyBase or editAccount, then enters
 * the battle, touches the map or the bar, and compares the counts on the bar, the clock and the
 * requests the server received. The Hud's static state, such as whether the battle has started and
 * how much time has passed, is read throughout. Answers can be held back and the clock moved on,
 * so that moments between two steps can be tested. The aliases of Command only group the tests by
 * subject.
 */
#include "tests/play/command/Command.h"

#include "Classes/core/DVAudioGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/net/NetAPI.h"
#include "backend/Backend.h"
#include "engine/base/Clock.h"
#include "engine/system/Audio.h"
#include "tests/play/Numbers.h"

namespace {

using Drops = Command;

TEST_F(Drops, ATapDropsOneAndAHeldFingerTheRest) {
  army({{"c1", 8}, {"c2", 2}});
  enemyBase({kLoneHeadquarters});
  enterEnemy();
  expect("airborneTip");
  tap(ground(12, 12));
  expect("x7");
  for (const char* gone : {"airborneTip", "battle.change"}) expectNo(gone);
  // Equal ends make this drag a finger that rests in place. The count after a hold depends on
  // frame timing, hence the tolerance of one around 2; the second hold then outlasts what is left
  // and brings up the message about the empty entry.
  drag(ground(12, 12), ground(12, 12), 0.1, 0.7);
  EXPECT_NEAR(left("c1"), 2, 1);
  drag(ground(12, 12), ground(12, 12), 0.1, 1);
  expect("x0");
  expect("soldierNumErrow");

  choose("c2");
  EXPECT_EQ(left("c2"), 2) << "a finger on the bar does not reach the map";
  tap(ground(12, 12));
  EXPECT_EQ(left("c2"), 1);
  // Nine stand on the field: the eight c1 and the one c2.
  EXPECT_EQ(currentBody(false)->getinWorldSoldier().size(), 9u);
}

TEST_F(Drops, ATapDropsOneHoweverLongItTakes) {
  const Texts kinds{"c1", "c2", "c5", "c10", "h6", "m1", "m2", "m5"};
  support::Army all;
  for (const std::string& kind : kinds) all.emplace_back(kind, 9);
  army(all);
  enemyBase({kLoneHeadquarters, {"house", "h1", 1, -10, -10}});
  enterEnemy();
  for (const std::string& kind : kinds) {
    choose(kind);
    // The running count falls by one for each of the four taps, from 9 to 5. The hold of 0.6 s
    // then takes two to four more, so nine of a kind are enough for the whole round.
    int had = left(kind);
    for (const double seconds : {0.05, 0.15, 0.22, 0.3}) {
      touch(ground(16, 16), seconds);
      EXPECT_EQ(left(kind), --had) << kind << " after " << seconds << " s";
    }
    touch(ground(16, 16), 0.6);
    EXPECT_NEAR(left(kind), had - 3, 1) << kind;
  }
}

// A hold belongs to the kind chosen when the finger came down. When that kind runs out the hold
// stops: it neither goes on with c2 nor repeats its message.
TEST_F(Drops, AHoldEndsWithWhatItBeganWith) {
  army({{"c1", 3}, {"c2", 9}});
  enemyBase({kLoneHeadquarters});
  enterEnemy();
  // Counts the messages on screen by asking for the next one, from index zero, until there is
  // none.
  const auto toasts = [&] {
    int count = 0;
    while (sees(Target("soldierNumErrow").nth(count))) ++count;
    return count;
  };
  touch(ground(16, 16), 2);
  EXPECT_EQ(left("c1"), 0);
  EXPECT_EQ(toasts(), 1);

  // Two thumbs: one holds, the other taps, and chooses.
  choose("c2");
  const Point there = ground(16, 16);
  Touches::shared().began(0, there);
  // A quarter of a second is enough for the resting finger to drop its first soldier, 9 to 8, so
  // the hold is known to be running before the second finger arrives.
  wait(0.25);
  EXPECT_EQ(left("c2"), 8);
  // The other finger's tap must take at least one more. The hold may drop in the same moment, so
  // the count has only an upper bound.
  touch(there + Point{60, 0}, 0.02, 1);
  EXPECT_LE(left("c2"), 7);
  // The second finger now chooses c1 while the first still rests on the map. That must end the
  // first finger's hold: c2 keeps its count for a whole second, although finger 0 is not lifted
  // until after it.
  const Point otherCell = placeOf("c1_s.png");
  touch(otherCell, 0.05, 1);
  const int kept = left("c2");
  wait(1);
  Touches::shared().ended(0, there);
  EXPECT_EQ(left("c2"), kept);
}

// Two fingers rest for half a second, long enough for a single one to start dropping, and then
// spread from 80 to 200 points apart in ten steps of 12. The changed scale proves that the gesture
// reached the map, so the unchanged count is not just a touch that went astray.
TEST_F(Drops, FingersThatZoomDropNothing) {
  army({{"c1", 9}});
  enemyBase({kLoneHeadquarters});
  enterEnemy();
  const Point a = ground(16, 16), b = a + Point{80, 0};
  const float scale = shownBody()->getMapLayer()->scale();
  Touches& fingers = Touches::shared();
  fingers.began(0, a), fingers.began(1, b);
  wait(0.5);
  for (int step = 1; step <= 10; ++step) fingers.moved(1, b + Point{12.0f * step, 0}), wait(0.02);
  fingers.ended(1, b + Point{120, 0}), fingers.ended(0, a);
  wait(0.3);
  EXPECT_EQ(left("c1"), 9);
  EXPECT_NE(shownBody()->getMapLayer()->scale(), scale);
}

// Distance alone does not decide between a tap and a move. A trembling tap shifts a finger by
// about 9.4 points and still drops, while a single finger that moves by 8 and stays for half a
// second turns both into a map gesture.
TEST_F(Drops, TwoFingersDropWhereTheyTapAndNothingWhereTheyMoveTheMap) {
  army({{"c1", 9}});
  enemyBase({kLoneHeadquarters});
  enterEnemy();
  const Point at[] = {ground(16, 16), ground(16, 16) + Point{80, 0}, ground(16, 16) + Point{40, 60}};
  Touches& fingers = Touches::shared();
  const struct {
    const char* name;
    Point ways[2];
    // Gives the order in which the fingers are lifted, and by its size also how many come down.
    // Indexes must stay below three, the number of places in at.
    std::vector<int> lifted;  // those that drop nobody stay on the map for a while
    int dropped;
  } cases[] = {
      {"zoom", {{-6, 0}, {6, 0}}, {0, 1}, 0},          {"one moves", {{}, {8, 0}}, {1, 0}, 0},
      {"zoom and back", {{}, {}}, {1, 0}, 0},          {"third finger", {{-6, 0}, {6, 0}}, {2, 1, 0}, 0},
      {"side by side", {{0, 25}, {0, 25}}, {0, 1}, 0}, {"taps", {{}, {}}, {0, 1}, 2},
      {"trembling taps", {{5, 8}, {-5, 8}}, {1, 0}, 2}};
  for (const auto& [name, ways, lifted, dropped] : cases) {
    SCOPED_TRACE(name);
    const int had = left("c1");
    for (size_t i = 0; i < lifted.size(); ++i) fingers.began(static_cast<int>(i), at[i]);
    // Moves the finger out by 20 before the next loop puts it back where it began. Its final shift
    // is zero, yet the pair must still count as having zoomed.
    if (name == std::string("zoom and back")) fingers.moved(1, at[1] + Point{20, 0});
    for (const int finger : {0, 1}) fingers.moved(finger, at[finger] + ways[finger]);
    for (const int finger : lifted) {
      wait(dropped ? 0.05 : 0.5);
      fingers.ended(finger, at[finger] + (finger < 2 ? ways[finger] : Point()));
    }
    EXPECT_EQ(left("c1"), had - dropped);
    // The battle stays started once an earlier case has dropped somebody, so had < 9 covers the
    // later cases that drop nobody.
    EXPECT_EQ(Hud::getBattleStarted(), dropped > 0 || had < 9);
  }
}

// The level of the basement picks the ending: level 1 falls to the held finger, level 10 stands
// until the clock has run out.
TEST_F(Drops, NothingIsTakenOnceTheBaseHasFallenOrTheTimeIsUp) {
  editAccount([](Json::Value& d) { d["alliance"]["skill"] = Json::objectValue; });
  for (const bool falls : {true, false}) {
    SCOPED_TRACE(falls);
    army({{"c1", 30}, {"m2", 2}});
    enemyBase({{"basement", "basement", falls ? 1 : 10, -2, -2}});
    enterEnemy();
    tap(ground(16, 16));
    if (falls) {
      touch(ground(8, 8), 3);
      expect("100%", 60);
    } else {
      skip(secondsLeft());
    }
    for (const char* kind : {"c1", "m2"}) {
      choose(kind);
      const int had = left(kind);
      tap(ground(16, 16));
      touch(ground(16, 16), 0.5);
      EXPECT_EQ(left(kind), had) << kind;
    }
    // The end of the fight and the report are some time apart, and the drops above must be refused
    // within that gap. The missing button shows that the gap was still open after the last of
    // them; it then has 20 seconds to appear.
    expectNo("battle.goHome");
    expect("battle.goHome", 20);
  }
}

// The refused soldier is not spent and does not start the battle. He only brings up the message
// and shows the zone for less than three seconds.
TEST_F(Drops, OnlyAStrikeFallsIntoTheRedZone) {
  army({{"c1", 1}, {"m2", 1}});
  enemyBase({kLoneHeadquarters});
  enterEnemy();
  tap(ground(0, 0));
  expect("errowarea");
  EXPECT_EQ(left("c1"), 1);
  EXPECT_FALSE(Hud::getBattleStarted());
  const Node* zone = shownBody()->getMapLayer()->getBatchNode();
  EXPECT_TRUE(zone->visible());
  wait(3);
  EXPECT_FALSE(zone->visible());

  // By now the first message has gone, so expectNo speaks about the strike alone. Unlike the
  // soldier, m2 is spent on the same spot, starts the battle and so removes the offer of another
  // enemy.
  choose("m2");
  touch(ground(0, 0), 0.5);
  expectNo("errowarea");
  EXPECT_EQ(left("m2"), 0);
  EXPECT_TRUE(Hud::getBattleStarted());
  expectNo("battle.change");
}

TEST_F(Drops, ALongBarScrollsAndItsShipBringsTheAllies) {
  support::Army all{{"h6", 1}, {"h101", 1}, {"h1", 1}, {"m1", 1}};
  for (int i = 1; i <= 10; ++i) all.emplace_back("c" + std::to_string(i), 1);
  army(all, {{"c1", 4}});
  enemyBase({kLoneHeadquarters});
  enterEnemy();
  // The bar has an order of its own, whatever the order in which the army was given: the c kinds
  // by number, then h6, the h101 as h11, the allies, h1 and m1.
  EXPECT_EQ(BattleLogic::running()->getDeployableKeys(),
            (Texts{"c1", "c2", "c3", "c4", "c5", "c6", "c7", "c8", "c9", "c10", "h6", "h11",
                   "allenceSoldierbuild", "h1", "m1"}));
  expectNo("leftBtn_soldier.png");
  press("rightBtn_soldier.png");
  expect("h6_s.png");
  expectNo("c1_s.png");
  press("leftBtn_soldier.png");
  expectNo("leftBtn_soldier.png");
  drag({800, 72}, {100, 72});
  expect("m1_s.png");
  expectNo("rightBtn_soldier.png");
  // Neither the arrows nor swiping the bar counts as touching the map.
  EXPECT_FALSE(Hud::getBattleStarted());

  choose("allenceSoldierbuild");
  tap(ground(15, 15));
  wait(1.5);
  // One entry of the bar, dropped once, puts the four allied soldiers on the field.
  EXPECT_EQ(currentBody(false)->getinWorldSoldier().size(), 4u);
  choose("h1");
  tap(ground(15, 15));
  wait(3);
  shot("Command/long bar");
  // Scrolling to the start and back makes the bar build its right end again. Indexes start at
  // zero, so nth(1) needs two spent entries in view, the allies and h1.
  drag({100, 72}, {800, 72});
  drag({800, 72}, {100, 72});
  EXPECT_EQ(textOf(Target("x0").nth(1)), "x0") << "spent entries are built anew";
}

// The ringing phone ends the hold, though the finger was never reported as lifted. Of the 100
// seconds away the battle takes only about 2.5; with the 1.5 waited afterwards that makes the 4
// seconds, or 4000 ms, expected below. The last tap shows that new touches still work.
TEST_F(Drops, EndWhenThePhoneRingsAndTheBattleWaits) {
  army({{"c1", 40}});
  enemyBase({{"basement", "basement", 9, -2, -2}});
  enterEnemy();
  Touches::shared().began(0, ground(18, 18));
  wait(1.1);
  const int troops = left("c1"), seconds = secondsLeft(), passed = Hud::getBattlePassTime();
  EXPECT_LT(troops, 40);
  background(100);
  wait(1.5);
  EXPECT_EQ(left("c1"), troops);
  EXPECT_NEAR(secondsLeft(), seconds - 4, 1);
  EXPECT_NEAR(Hud::getBattlePassTime(), passed + 4000, 100);
  tap(ground(18, 18));
  EXPECT_EQ(left("c1"), troops - 1);
}

using BattleClock = Command;

// The preparation and the battle last 30 and 180 seconds, 210 together, so 250 would use up both
// if they were counted. In the first round the phone rings once the battle has been built, in the
// second while its answer is still held back. Both must leave more than 15 seconds of preparation.
TEST_F(BattleClock, WaitsForAPlayerWhosePhoneRangOnTheWay) {
  constexpr double kLongerThanTheBattle = 250;
  editAccount([](Json::Value& d) { d["u"]["vip"] = Json::objectValue; });
  for (const bool built : {true, false}) {
    SCOPED_TRACE(built);
    logIn();
    forgetSent();
    holdAnswers(true);
    game()->gotoGhostHouseByFid(enemyId(), false, 0, 0, 0);
    waitUntil([&] { return !sent("user.initFriend").empty(); });
    holdAnswers(!built);
    if (built) waitUntil([] { return hud(); });
    Director::shared().enterBackground();
    Clock::advance(kLongerThanTheBattle, true);
    Director::shared().enterForeground();
    holdAnswers(false);
    // The HUD can exist while the loading door still covers it, so both are waited for before the
    // clock is read.
    waitUntil([] { return hud() && !DVLoadingDoor::standsIn(Director::shared().running()); });
    NetAPI::shareInstance()->updatestatusBySp(true, 0);
    wait(3);
    expect("battle.willBegin");
    EXPECT_GT(secondsLeft(), 15);
  }
}

// Nobody is dropped here, so the clock alone leads through both phases. Skipping 25 of the 30
// seconds brings up the last countdown, and only after it does the clock jump to 180.
TEST_F(BattleClock, ThePreparationRunsOutAndThenTheBattle) {
  editAccount(
      [](Json::Value& d) { d["u"]["vip"] = Json::objectValue, d["alliance"]["skill"] = Json::objectValue; });
  enterEnemy();
  expect("battle.willBegin");
  EXPECT_NEAR(secondsLeft(), 30, 1);
  skip(25);
  expect("timeOfThree.png");
  wait(0.5);
  shot("Command/three");
  EXPECT_FALSE(Hud::getBattleStarted());
  expect("battle.fromEnd");
  expectNo("battle.change");
  EXPECT_NEAR(secondsLeft(), 180, 1);
  skip(secondsLeft());
  EXPECT_EQ(clock(), "0:00");
  // The running battle reports itself to the server about 14 times in 180 seconds, roughly one
  // request every 13.
  EXPECT_NEAR(sent("user.addBattle").size(), 14, 1);
  // Reaching 0:00 does not send the result at once. It must go out exactly once within the next
  // ten seconds, with a rank below zero because nothing was attacked.
  EXPECT_TRUE(sent("user.endBattle").empty());
  skip(10);
  EXPECT_EQ(sent("user.endBattle").size(), 1u);
  EXPECT_LT(lastSent("user.endBattle")["rank"].asInt(), 0);
  expect("lose");
}

// Against a player the wait is 10 seconds, within the preparation. Against a stage it is 60, twice
// as long as a preparation, and no countdown is shown. In both cases the first drop sets the full
// 180 seconds going, so two seconds later about 178 are left.
TEST_F(BattleClock, StartsWithTheFirstDrop) {
  editAccount([](Json::Value& d) { d["alliance"]["skill"] = Json::objectValue; });
  logIn();
  for (const int stage : {0, 20}) {
    enter(stage ? 100000 + stage : enemyId(), stage);
    skip(stage ? 60 : 10);
    EXPECT_EQ(sees(tag(Hud::kCountdown)), stage == 0);
    tap(ground(23, 23));
    wait(2);
    EXPECT_NEAR(secondsLeft(), 178, 1) << stage;
    hud()->goHome();
    arrive();
  }
  // One request for both visits together, so repeated entry does not add another.
  EXPECT_EQ(sent("user.isOnline").size(), 1u);
}

TEST_F(BattleClock, AStagesRecordTellsTheTimeOfTheFight) {
  logIn();
  enter(100020, 20);
  skip(60);  // he only looks
  tap(ground(23, 23));
  background(100);
  wait(2);
  press("battle.end"), press("confirm");
  // The 60 seconds of looking would push this far beyond 9. What counts is the time since the
  // drop: about 2.5 seconds for the phone, 2 waited, and the moments the two presses take.
  EXPECT_NEAR(lastSent("user.addAttackRecord")["time"].asInt(), 6, 3);
}

using NextTarget = Command;

// While the answer is held back, a second press sends no second request and the map takes no
// troops. The price is taken once, and the enemy who is left is reported by his own number before
// another stands in his place.
TEST_F(NextTarget, IsAskedForOnceAndCostsMetal) {
  enterEnemy();
  const int metal = ownAccount()->getRa(), troops = left("c1");
  holdAnswers(true);
  press("battle.change");
  press("battle.change");
  tap(ground(23, 23));
  EXPECT_EQ(left("c1"), troops);
  holdAnswers(false);
  arrive();
  EXPECT_EQ(sent("user.refreshBattle").size(), 1u);
  EXPECT_EQ(lastSent("user.exitBattle")["fid"].asInt(), enemyId());
  EXPECT_NE(currentAccount(false)->getGameId(), enemyId());
  EXPECT_EQ(ownAccount()->getRa(), metal - ownAccount()->getBattleCost());
  tap(ground(23, 23));
  EXPECT_EQ(left("c1"), troops - 1);
}

// Two different refusals. The first comes from the server, which has found nobody; the second is
// made before anything is sent, because the metal is gone, so the count of requests stays at one.
// After both the same battle can still be started.
TEST_F(NextTarget, IsNotFoundOrNotPaidAndTheBattleGoesOn) {
  enterEnemy();
  server().misbehave("user.refreshBattle",
                     {.body = R"({"c":1,"s":{"u":{"action":"user.refreshBattle"}},"d":{"f":false}})"});
  press("battle.change");
  expect("lackoderPlayer");
  setStock(ownAccount(), Resource::ra, 0);
  press("battle.change");
  expect("battle.costTips");
  EXPECT_EQ(sent("user.refreshBattle").size(), 1u);
  tap(ground(23, 23));
  EXPECT_TRUE(Hud::getBattleStarted());
}

// Keeps the steps up to a victory apart from those that leave it, so a test can look at the report
// in between. Call win first: leaveReport waits for a button that appears only after the battle
// has ended.
class WonBattle : public Command {
 protected:
  // Attacks a lone headquarters, and returns the battle's number once that has fallen.
  int win() {
    army({{"c1", 20}});
    enemyBase({kLoneHeadquarters});
    editAccount([](Json::Value& d) { d["u"]["ra"] = 5000; });
    enterEnemy();
    // The loot on offer has to be read before the first drop, as its counter has run down to zero
    // by the time the base has fallen.
    offered = numberIn(textOf(tag(Hud::kLootRa)));
    wait(3);
    drag(ground(8, 8), ground(8, 8), 0.1, 3);
    expect("100%", 60);
    return BattleLogic::running()->getbattleId();
  }
  void leaveReport() {
    expect("battle.goHome");
    press("battle.goHome");
    arrive();
  }
  int offered = 0;
};

// The stock was set to 5000 before the battle, so the report must show 5000 plus all that was
// offered. The short wait lets the stars reach their final size before their scale is compared.
TEST_F(WonBattle, LightsThreeStarsAndBringsWhatWasOnOffer) {
  win();
  wait(0.6);
  for (int i = 0; i < 3; ++i) EXPECT_EQ(nodeOf(tag(Hud::kFirstStar + i))->scale(), 1);
  EXPECT_GT(offered, 0);
  EXPECT_EQ(textOf(tag(Hud::kLootRa)), "0");
  expect(amountText(5000 + offered));
  shot("Command/won");
  leaveReport();
  EXPECT_EQ(sent("user.endBattle").size(), 1u);
  EXPECT_EQ(lastSent("user.endBattle")["cupnum"], 3);
  EXPECT_EQ(hud(), nullptr);
  expectNothingLost();
}

TEST_F(WonBattle, IsReplayedAtEachSpeedAndOnceMore) {
  const int id = win();
  leaveReport();
  forgetSent();
  enterReplay(id);
  // The captions are not the factors: 2x runs at 1.5 and 4x at 2. Half a second of waiting
  // therefore moves the replay by 750 ms, 1000 ms and, back at 1x, 500 ms.
  for (const auto& [caption, factor] : {std::pair{"2x", 1.5}, {"4x", 2}, {"1x", 1}}) {
    press("btn_play_speed.png");
    expect(caption);
    const int before = Hud::getBattlePassTime();
    wait(0.5);
    EXPECT_NEAR(Hud::getBattlePassTime() - before, 500 * factor, 25);
  }
  MapLayer* map = shownBody()->getMapLayer();
  lookAt(support::mapPoint(0, 0), 1);
  const Point place = map->position();
  drag({500, 300}, {700, 300}, 0.5, 0.5);
  EXPECT_GT(map->position().x, place.x + 50) << "where nothing can be dropped, a slow finger moves the map";
  const int before = Hud::getBattlePassTime();
  background(200);
  // Here too an absence costs about 2.5 seconds, however long it was. The speed must be back at 1x
  // for this number to hold.
  EXPECT_NEAR(Hud::getBattlePassTime(), before + 2500, 100);
  // The tap shows that touching the ground does not disturb a replay. The first round then plays
  // it again from 0%, the second goes home.
  for (int round = 0; round < 2; ++round) {
    tap(ground(12, 12));
    expect("100%", 60);
    wait(0.2);
    EXPECT_EQ(hud()->getStars(), 3);
    expect("btn_play.png");
    checkNow("Command/replay over");
    press(round == 0 ? "btn_play.png" : "gohome");
    arrive();
    EXPECT_EQ(sees("0%"), round == 0);
  }
  // Playing it again uses the record already received, so one request serves both rounds. A replay
  // also must not report a battle, its end or a player online.
  EXPECT_EQ(sent("user.replayBattle").size(), 1u);
  for (const char* action : {"user.addBattle", "user.endBattle", "user.isOnline"})
    EXPECT_TRUE(sent(action).empty()) << action;
  EXPECT_FALSE(Hud::getIsReplay());
  expectNothingLost();
}

TEST_F(WonBattle, IsReplayedWholeThoughThePhoneRingsBehindTheDoor) {
  const int id = win();
  leaveReport();
  Hud::setIsReplay(true);
  game()->getReplayDataWithFidAndBattleId(enemyId(), id);
  // Waiting for the HUD alone, and not for the door to go, lets the phone ring before the battle
  // can be seen. The replay has then moved on by 2500 ms and not by the 200 seconds away.
  waitUntil([] { return hud(); });
  background(200);
  EXPECT_NEAR(Hud::getBattlePassTime(), 2500, 100);
}

using GivingUp = Command;

// A shield that still runs and a revenge number add their lines to the question, so three costs
// stand in it at once.
TEST_F(GivingUp, AsksWhoeverHasOnlyLookedInEveryLanguage) {
  editAccount([](Json::Value& d) { d["u"]["protect"] = now() + 9000; });
  checkScreen("Command/Unfought", [&] {
    enter(enemyId());
    game()->setRevengeId(1);  // the longest question
    while (!Hud::getBattleStarted()) skip(1);
    press("battle.end");
    for (const char* cost : {"isEndBattleUnfoughtShield", "isEndBattleNoStar", "isEndBattleRevenge"})
      expect(cost);
  });
}

// Once the preparation has run out, leaving costs something even if nobody was dropped, and the
// question says so. After the first drop it turns into the ordinary one. With or without a shield,
// the confirmed end takes one order and leaves no protection.
TEST_F(GivingUp, TellsWhoeverHasOnlyLookedWhatItCosts) {
  for (const bool shielded : {true, false}) {
    editAccount([=](Json::Value& d) { d["u"]["protect"] = shielded ? now() + 9000 : 0; });
    enterEnemy();
    const int orders = account()["u"]["order"].asInt();
    while (!Hud::getBattleStarted()) skip(1);
    press("battle.end");
    expect(shielded ? "isEndBattleUnfoughtShield" : "isEndBattleUnfought");
    press("cancel");
    tap(ground(23, 23));
    press("battle.end");
    expect("isEndBattle");
    press("confirm");
    expect("battle.goHome");
    EXPECT_EQ(account()["u"]["order"], orders - 1);
    EXPECT_EQ(account()["u"]["protect"], 0);
  }
}

// The button lies above ground where troops may be dropped. The first tap closes the question, and
// a quick second one at the same place would then hit the map, so it is ignored. Half a second
// later the same two taps are meant for the ground and take two, 20 to 18.
TEST_F(GivingUp, TheSecondOfTwoTapsOnTheQuestionDropsNobody) {
  army({{"c1", 20}});
  enemyBase({kLoneHeadquarters});
  enterEnemy();
  while (!Hud::getBattleStarted()) skip(1);
  choose("c1");
  ground(12, 12);
  press("battle.end");
  const Point cancel = placeOf("cancel");
  touch(cancel, 0.05), touch(cancel, 0.05), wait(0.5);
  EXPECT_EQ(left("c1"), 20);
  touch(cancel, 0.05), touch(cancel, 0.05);
  EXPECT_EQ(left("c1"), 18);

  press("battle.end"), placeOf("cancel");
  touch(cancel, 0.05), touch(cancel, 1);
  EXPECT_LT(left("c1"), 15) << "a finger that stays means the ground";
}

using SettingsInBattle = Command;

// The settings offer fewer entries in a battle than at home. Turning off both switches must
// silence music and effects, and turning one on again must bring back the battle's music and not
// that of the home base.
TEST_F(SettingsInBattle, SilenceAFightAndCloseWithIt) {
  DVAudioGM* audio = DVAudioGM::sharedEngine();
  given.edition = "kr_mevvo";
  army({{"c1", 20}});
  enemyBase({kLoneHeadquarters});
  enterEnemy();
  tap(ground(12, 12));
  press("mainui_btn_setup.png");
  checkNow("Command/settings");
  for (const char* atHomeOnly : {"logOut", "DeleteAccount", "cdkey", "help"}) expectNo(atHomeOnly);
  for (const char* row : {"music", "effect"}) tap({placeOf(row).x + 240, placeOf(row).y});
  EXPECT_FALSE(audio->getIsOnMusic() || audio->getIsOnEffect() || audio->isPlayBackgroundMd());
  press("off");
  EXPECT_TRUE(audio->isPlayBackgroundMd());
  EXPECT_EQ(Audio::shared().music(), "Music/outHouse.mp3");
  closeWindow();
  // Sends in enough troops to win and then opens the settings over the fight. The report has to be
  // reachable when the battle ends, and the window must not reappear at home.
  drag(ground(8, 8), ground(8, 8), 0.1, 3);
  press("mainui_btn_setup.png");
  expect("battle.goHome", 60);
  press("battle.goHome");
  arrive();
  expectNo("gameId");
  EXPECT_EQ(Audio::shared().music(), "Music/main.mp3");
  expectNothingLost();
}

// Before the first drop the battle is left without a question, and only user.exitBattle is sent.
// After it, leaving has to be confirmed and sends the one user.endBattle.
TEST_F(GivingUp, AsksOnlyAfterTheFirstDrop) {
  enterEnemy();
  press("battle.end");
  arrive();
  EXPECT_EQ(lastSent("user.exitBattle")["fid"].asInt(), enemyId());
  EXPECT_TRUE(sent("user.endBattle").empty());

  enter(enemyId());
  const int troops = left("c1");
  tap(ground(23, 23));
  press("battle.end");
  // Touches the c2 entry while the question is open. Were the choice to change, the next drop
  // would take a c2 and c1 would be down by one instead of two.
  tap(placeOf("c2_s.png"));
  press("cancel");
  tap(ground(23, 23));
  EXPECT_EQ(left("c1"), troops - 2) << "the bar rests under the question";
  press("battle.end");
  press("confirm");
  press("battle.goHome");
  arrive();
  EXPECT_EQ(sent("user.endBattle").size(), 1u);
  expectNothingLost();
}

}  // namespace
