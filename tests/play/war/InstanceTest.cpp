// The alliance instance, from its sign-up to its shop.
#include "Classes/ui/alliance/instance/AllianceBattleFieldNode.h"
#include "Classes/ui/alliance/instance/AllianceInsRankNode.h"
#include "Classes/ui/alliance/instance/CountPicker.h"
#include "tests/play/war/AllianceEvents.h"

namespace {

// The map asks for this action when it opens. openWith forges its next answer and details() sends
// it directly, so both must name the same one.
constexpr char kDetails[] = "active.getA233Details";

// The tests bring about a state in two ways. A forged answer changes what the client is told once
// and leaves the server's books alone, which suits refusals and pictures. Where details() must
// confirm a result, the account or the alliance is changed on the server instead.
class Instance : public AllianceEvents {
 protected:
  void open() { press("icon_Checkpoint.png"); }
  void start() {
    logIn();
    open();
    press("RankingBaoMing");
  }
  // Sets bm to signed up before it calls the change, so that a case can still put it back to 0.
  // The forging has to come before open(), which uses the answer up.
  void openWith(const std::function<void(Json::Value& d)>& change) {
    forge(kDetails, [&](Json::Value& d) { d["bm"] = 1, change(d); });
    open();
  }
  // Scrolls first, since a stage may lie outside the visible part of the map.
  void pressStage(int number) {
    const Target stage = "#173/201/" + std::to_string(number);
    scrollTo(stage);
    press(stage);
  }
  // Asks the server and not the client, so an expectation on it checks what was booked rather than
  // what the screen shows.
  static Json::Value details() { return serverSays(kDetails)["d"]; }

  // Late in a round: three areas have fallen, and every list is long.
  static void fill(Json::Value& d) {
    for (Json::Value& area : d["c"]) {
      area["u"] = 2, area["ulocktime"] = 0;
      for (Json::Value& stage : area["i"]) stage["s"] = 2, stage["dPert"] = 1;
    }
    // Has to follow the loop, which would overwrite it. Stage state 2 is refused as destroyed and
    // 1 as in battle, so this leaves a single stage under attack.
    d["c"]["4"]["u"] = d["c"]["4"]["i"]["4"]["s"] = 1;
    // A rest of an hour and half a minute still shows hours if the picture is taken some seconds
    // later.
    d["m"]["st"] = now() + 3630;
    d["m"]["jf"] = d["m"]["tjf"] = 1234;
    for (int i = 1; i <= 30; ++i) {
      Json::Value row = json::parse(R"({"pic": 3, "v": 123456, "level": 88, "vip": 10, "cid": 9, "po": 1})");
      row["id"] = 55 + i;
      // Besides its length the name has a percent sign, which would come out wrong if a label took
      // the name for a format.
      row["n"] = row["name"] = "The Long Northern Name 100%";
      row["type"] = 1 + i % 4;
      row["time"] = now();
      // append returns the element it has added, so the row goes into log, from there into a, and
      // from there into o. The first two are arrays, while o is keyed by the number as text.
      d["o"][std::to_string(i)] = d["a"].append(d["log"].append(row));
    }
  }
};

}  // namespace

TEST_F(Instance, FromTheSignUpOverTwoBattlesToTheShop) {
  editAccount([](Json::Value& d) { support::giveArmy(d, {{"c3", 4}, {"c10", 18}}); });
  logIn();
  open();
  press("AllianceInsShop");
  expect("AllianceIns_notOpen");
  tap({480, 400});  // there is no popup to close yet
  press("RankingBaoMing");
  expect(tr("AllianceIns_curTickets", 5));
  pressStage(1);
  travelBy("replay.attack");
  dropAll({"c3"});
  // Fights second by second until a tenth is destroyed, for at most 90 seconds. Giving up right
  // then leaves the stage damaged but standing, which the second battle needs.
  for (int second = 0; second < 90 && record().dPert() < 0.1f; ++second) fight(1);
  giveUp();
  awaitReport();
  const float destroyed = record().dPert();
  // An assertion and not an expectation, because the schedule text and the kept damage below mean
  // nothing at 0 or 1.
  ASSERT_TRUE(destroyed > 0 && destroyed < 1) << destroyed;
  expect(json::textAt(details(), "m", "jf"));
  travelBy("battle.goHome");
  EXPECT_EQ(account()["s"]["soilders.c3"]["_c"], 0) << "who was dropped does not come back";

  open();
  expect(tr("AllianceIns_curTickets", 4));
  pressStage(1);
  expect(tr("AllianceIns_curSchedule", destroyed * 100.0));
  const int gold = own("gold");
  // During the rest after a battle the attack button and the speed-up button lead to the same
  // question. The first one is closed unpaid, so the gold falls through the second alone.
  press("replay.attack");
  expect("AllianceIns_buyCD");
  closeWindow(), press("speedUp");
  expect("AllianceIns_buyCD");
  press("button_yellow.png");
  expectNo("speedUp");
  EXPECT_LT(own("gold"), gold);
  // The account's data and the client's own object must agree on the price, or the shown gold
  // would be off until the next login.
  EXPECT_EQ(own("gold"), ownAccount()->getGold());
  pressStage(1);
  travelBy("replay.attack");
  // The tolerance is half a percent: 0.12 may come back as 0.124 but not as 0.13.
  EXPECT_NEAR(record().dPert(), destroyed, 0.005) << "the stage has kept its damage";
  // Nobody gives up this time. The battle runs to its own end, and the flag and the log entry of
  // the destruction follow from it.
  dropAll({"c10"});
  awaitReport();
  travelBy("battle.goHome");

  open();
  expect("allianceBattleFlag.png");
  press("pointsRaceReport");
  for (const char* entry : {"AllianceIns_log_open", "AllianceIns_log_attack", "AllianceIns_log_destroy"})
    expect(entry);
  press("AllianceInsShop");
  // Read before the purchase, as the cost of 80 is checked against it twice: in the text on the
  // screen and in the server's answer.
  const int points = json::intAt(details(), "m", "jf");
  press("diamond.d2");
  expect(tr("AllianceIns_needLevlel", 2));
  press("user.credit");
  for (int i = 0; i < 2; ++i) press(tag(CountPicker::kRaise));
  expect("TipsMaxText");
  press("confirm");
  expect(tr("AllianceIns_leftConvert", 2, 3));
  expect(amountText(points - 80));
  EXPECT_EQ(json::intAt(details(), "m", "jf"), points - 80);
  press("user.credit");
  expect("AllianceIns_noScore");
  expectNothingLost();

  comeBackAfter(3600);
  EXPECT_GT(json::intAt(game()->getAllianceBuffInfo(), "rank"), 0) << "the round's prize";
  open();
  expect("AllianceIns_msg1");
}

TEST_F(Instance, OnItsLastDayNobodyFightsAndTheShopIsOpen) {
  start();
  server().startPhase("a233", "lastDay");
  // Points are normally won by fighting, which the last day forbids, so they are entered under the
  // player's game id. Of these 100 the offer below takes 20.
  server().withAlliance(57, [&](Json::Value& alliance) {
    alliance["instance"]["members"][std::to_string(ownAccount()->getGameId())]["points"] = 100;
  });
  comeBackAfter(2);
  open();
  pressStage(1);
  press("replay.attack");
  expect("AllianceIns_LastDay");
  press("AllianceInsRank");
  expect("allianceIns_End");
  press("AllianceInsShop"), press("diamond.d1"), press("confirm");
  expect("80");
  EXPECT_EQ(json::intAt(details(), "m", "jf"), 80);
  expectNothingLost();
}

TEST_F(Instance, WhoHasSetOutWhenTheLastDayBeginsFightsForHisPoints) {
  editAccount([](Json::Value& d) { support::giveArmy(d, {{"c3", 4}}); });
  start();
  // The stage's window is open before the phase changes, so the client sets out with what it knew
  // earlier. If the phase came first, the press would be refused with AllianceIns_LastDay.
  pressStage(1);
  server().startPhase("a233", "lastDay");
  travelBy("replay.attack");
  dropAll({"c3"});
  giveUp();
  awaitReport();
  travelBy("battle.goHome");
  EXPECT_GT(json::intAt(details(), "m", "jf"), 0);
}

TEST_F(Instance, OrdersBecomeTickets) {
  // A ticket costs 5 orders, so 14 pay for two and not for a third. Buying two turns 5 tickets
  // into 7 and leaves 4 orders.
  editAccount([](Json::Value& d) { d["u"]["order"] = 14, d["u"]["lastUseorder"] = now(); });
  start();
  press("buy");
  press(tag(CountPicker::kLower));
  expect("TipsMinText");
  // The count starts at 1. The second raise would need 15 orders, and the purchase question gives
  // way to another window.
  for (int i = 0; i < 2; ++i) press(tag(CountPicker::kRaise));
  expectNo("AllianceIns_buyTicketmsg1");
  closeWindow();  // the way to the shop
  press("buy");
  press(tag(CountPicker::kRaise));
  press("confirm");
  expect(tr("AllianceIns_curTickets", 7));
  EXPECT_EQ(ownAccount()->getOrder(), 4);
  press("buy");
  press("confirm");
  // The 4 orders left do not pay for one more ticket, so the second confirmation must not send a
  // request.
  EXPECT_EQ(sent("fun.buyFubenMp").size(), 1u);
  EXPECT_EQ(json::intAt(details(), "m", "mp"), 7);
  expectNothingLost();
}

TEST_F(Instance, APlainMemberWaitsForAnOfficer) {
  holdPost(0);
  logIn();
  open();
  expect("RankingBaoMing");
  EXPECT_FALSE(canPress("RankingBaoMing"));
  // Within these 400 seconds the sign-up has come from somebody else, as the player himself could
  // not press the button.
  comeBackAfter(400);
  open();
  expect("AllianceIns_curTickets");
}

TEST_F(Instance, WhoHasBecomeAnOfficerMeanwhileSignsUp) {
  holdPost(0);
  logIn();
  // The post changes after the login, so the client still holds the old one. Opening the instance
  // has to bring it the new one.
  holdPost(1);
  open();
  press("RankingBaoMing");
  expect("AllianceIns_curTickets");
}

TEST_F(Instance, RefusesWithItsReason) {
  // The return type has to be spelled out as a reference. Without it the lambda would return a
  // copy, and the changes to the stage would be lost.
  const auto stage = [](Json::Value& d) -> Json::Value& { return d["c"]["1"]["i"]["1"]; };
  // An end 86399 seconds away, one second less than a day, counts as the last day. The third case
  // also has no ticket left, and so fixes that the day is named before the ticket.
  const std::pair<const char*, std::function<void(Json::Value&)>> cases[] = {
      {"AllianceIns_LastDay_sign", [](Json::Value& d) { d["bm"] = 0, d["et"] = now() + 86399; }},
      {"AllianceIns_lessPeople", [](Json::Value& d) { d["bm"] = 0, d["ma"]["mnlimit"] = 9; }},
      {"AllianceIns_LastDay", [](Json::Value& d) { d["et"] = now() + 86399, d["m"]["mp"] = 0; }},
      {"AllianceIns_noTicket", [](Json::Value& d) { d["m"]["mp"] = 0; }},
      {"AllianceIns_inBattle", [&](Json::Value& d) { stage(d)["s"] = 1; }},
      {"AllianceIns_destroyed", [&](Json::Value& d) { stage(d)["s"] = 2; }}};
  logIn();
  for (const auto& [reason, change] : cases) {
    openWith(change);
    if (!sees("RankingBaoMing")) pressStage(1);
    press(sees("RankingBaoMing") ? "RankingBaoMing" : "replay.attack");
    expect(reason);
    closeWindow();
  }
  // An unchanged answer lets the stage's window open, so that the refusal comes from the online
  // check forged next.
  openWith([](Json::Value&) {});
  forge("user.isOnline", [](Json::Value& d) { d["beingAttack"] = true; });
  pressStage(1);
  press("replay.attack");
  expect("playerInAttack");
  for (const char* action : {"fun.signUpFuben", "fun.initFubenInfo"})
    EXPECT_TRUE(sent(action).empty()) << action;
}

TEST_F(Instance, NoRestAndNoTicketIsSoldToWhomCannotFight) {
  logIn();
  const int before = gold();
  const std::pair<const char*, std::function<void(Json::Value&)>> cases[] = {
      {"AllianceIns_LastDay", [](Json::Value& d) { d["et"] = now() + 86399; }},
      {"lacksoldiers", [](Json::Value&) { ownAccount()->setPopulation(0); }}};
  for (const auto& [reason, change] : cases) {
    // The running rest gives the window its speed-up button. The named capture is there for
    // compilers that do not take a structured binding through a plain [&].
    openWith([&, &change = change](Json::Value& d) { d["m"]["st"] = now() + 600, change(d); });
    pressStage(1);
    for (const char* button : {"replay.attack", "speedUp", "buy"}) {
      press(button);
      expect(reason);
      expectNo("AllianceIns_buyCD"), expectNo("AllianceIns_buyTicketmsg1");
      skip(5);  // the toast has gone
    }
    closeWindow();
  }
  EXPECT_EQ(gold(), before);
}

// The check before an attack may stop the player by its answer, but a lost answer counts as no
// objection and the battle opens.
TEST_F(Instance, ACheckWithoutAnAnswerDoesNotKeepThePlayerOut) {
  start();
  pressStage(1);
  server().spoil("user.isOnline", backend::Trouble::Dropped);
  travelBy("replay.attack");
  EXPECT_TRUE(hud());
}

TEST_F(Instance, EachAreaOpensAtItsOwnTime) {
  logIn();
  openWith([](Json::Value& d) { d["c"]["1"]["ulocktime"] = now() + 20, d["c"]["1"]["u"] = 3; });
  pressStage(1);
  expectNo("replay.attack");
  // One second more than the lock of 20. The stage then opens its window, though its attack button
  // stays disabled.
  skip(21);
  pressStage(1);
  expect("AllianceIns_areaNotOpen");
  EXPECT_FALSE(canPress("replay.attack"));
  EXPECT_NE(textOf("AllianceIns_startTime").find("4m"), std::string::npos) << "the second area still waits";
}

TEST_F(Instance, AFreeOfferIsLimitedByItsCountAlone) {
  logIn();
  // At a price of 0 the points set no limit, and dividing them by the price would give none. With
  // 3 bought, 2 remain, so three raises from 1 stop at 2.
  openWith([](Json::Value& d) { d["r"]["1"]["jf"] = 0, d["r"]["1"]["buy"] = 3; });
  press("AllianceInsShop");
  press("diamond.d1");
  for (int i = 0; i < 3; ++i) press(tag(CountPicker::kRaise));
  press("confirm");
  EXPECT_EQ(lastSent("fun.exchangeFubenReward")["num"], 2);
  press("diamond.d1");
  expect("AllianceIns_buyNotime");
}

TEST_F(Instance, SellsNoUraniumForWhichThereIsNoRoom) {
  const auto buy = [&](int room) {
    // Sets the stock so that exactly this much room is left. The login after it makes the client
    // load the changed account.
    editAccount([room](Json::Value& d) { d["u"]["rc"] = d["u"]["maxRc"].asInt() - room; });
    logIn();
    openWith([](Json::Value& d) { d["c"]["2"]["u"] = 1, d["m"]["jf"] = 1000; });
    press("AllianceInsShop"), press("buyResource.rc2.png");
  };
  // A room of 499 is too small for one piece, so the refusal comes before the count can be picked.
  // A room of 1100 takes two, and the second raise meets the limit.
  buy(499);
  expect("rescardUseLimit");
  expectNo("AllianceIns_userScore");
  buy(1100);
  press(tag(CountPicker::kRaise)), press(tag(CountPicker::kRaise));
  expect("TipsMaxText");
  press("confirm");
  EXPECT_EQ(lastSent("fun.exchangeFubenReward")["num"], 2);
}

TEST_F(Instance, ARestThatRunsOutUnderTheQuestionCostsNothing) {
  logIn();
  openWith([](Json::Value& d) { d["m"]["st"] = now() + 20; });
  // The question opens while 20 seconds are left and is answered after 21, when there is nothing
  // more to pay for. Neither gold nor a request may go out.
  press("speedUp");
  skip(21);
  const int gold = own("gold");
  press("button_yellow.png");
  EXPECT_EQ(ownAccount()->getGold(), gold);
  EXPECT_TRUE(sent("fun.speedFubenSt").empty());
}

TEST(InstanceRanking, EveryEntryHasARowBetweenTheBlankOnes) {
  for (const int blank : {10, 51, 102, 153, 204}) EXPECT_EQ(instanceRankInRow(blank), 0);
  // The counts lie on both sides of the gaps. For 200 entries there are 204 rows, four of them
  // blank, so the last row has index 203 and rank 200. Counts above that, such as 999, get no
  // further rows.
  for (const int entries : {1, 10, 11, 50, 51, 101, 151, 200})
    EXPECT_EQ(instanceRankInRow(instanceRankRows(entries) - 1), entries);
  EXPECT_EQ(instanceRankRows(999), 204);
}

TEST_F(Instance, LooksGoodAtItsStart) {
  const Texts onTheFog = {"AllianceIns_startTime"};  // and so over the stages under it
  checkScreen(
      "Instance/Map",
      [&] {
        // The poster with its sign-up button appears only while bm is 0. The last tab in the list
        // leads back to the map, where the help, the tickets and the stage are opened.
        forge(kDetails, [](Json::Value& d) { d["bm"] = 0; });
        open();
        checkNow("Instance/Poster");
        press("RankingBaoMing");
        for (const char* tab : {"AllianceInsRank", "myAlliance", "pointsRaceReport", "AllianceInsShop",
                                "AllianceInstanceMap"}) {
          press(tab);
          checkNow(std::string("Instance/") + tab, onTheFog);
        }
        press("head_info.png");
        checkNow("Instance/Help");
        closeWindow();
        press("buy");
        checkNow("Instance/Tickets");
        closeWindow();
        pressStage(2);
      },
      onTheFog);
}

TEST_F(Instance, LooksGoodWhenFull) {
  given.width = 1138;
  checkScreen("Instance/Purchase", [&] {
    openWith(fill);
    pressStage(13);
    checkNow("Instance/FullMap");
    for (const char* tab : {"AllianceInsRank", "myAlliance", "pointsRaceReport", "AllianceInsShop"}) {
      press(tab);
      checkNow(std::string("Instance/Full") + tab);
    }
    press("diamond.d1");
  });
}
