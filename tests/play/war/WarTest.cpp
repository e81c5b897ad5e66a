// The alliance war through all its phases.
#include <algorithm>

#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/ui/alliance/war/AllianceBattleBuildItem.h"
#include "Classes/ui/alliance/war/AllianceBattleDownInfoUI.h"
#include "tests/play/war/AllianceEvents.h"

namespace {

// The map asks for this action on entry. toMapWith forges its next answer, and details() sends it
// directly.
constexpr char kDetails[] = "active.getA245Details";
// A base's tag on the map is one of these plus its number in the team, counted from 1. So kOwn + 2
// is the second base of the own team.
constexpr int kOwn = AllianceBattleBuildItem::kOwnTags, kEnemy = AllianceBattleBuildItem::kEnemyTags;

// A test sets the phase before the login, travels to the map and selects a base before it presses
// one of that base's buttons. What the server has booked is read through details(), what the
// client holds through war().
class War : public AllianceEvents {
 protected:
  void beginIn(const char* phase) { given.event = "a245", given.phase = phase; }
  void toMap() { travelBy("alliancebattle.png"); }
  // The forging comes first, since the journey uses the answer up. A later visit gets the true
  // state again.
  void toMapWith(const std::function<void(Json::Value& d)>& change) {
    forge(kDetails, change);
    toMap();
  }
  // Fetched anew on each call, because the tests leave the map and enter it again, and a pointer
  // kept from an earlier visit could be stale.
  static AllianceBattleBody* war() { return game()->getAllianceBattle(); }
  static Json::Value details() { return serverSays(kDetails)["d"]; }
  // Returns a reference into d, so an assignment through it changes the answer that is being
  // forged.
  static Json::Value& team(Json::Value& d, const char* side) {
    return d["info"]["buluoinfo"]["teamInfo"][side];
  }

  // Drags the map until the base is as near to the middle as it can be, and taps it.
  void select(int tag) {
    // The tile is looked up once, but its position is asked for in each round, because it moves
    // with the map.
    const Node* tile = war()->getMapLayer()->child(tag);
    const Point middle = Director::shared().center();
    // One drag covers at most 300 across and 250 up or down. A base 700 to the right takes drags
    // of 300, 300 and 100, and the fourth finds nothing left to do.
    for (int i = 0; i < 4; ++i) {
      const Point grip{war()->getMapLayer()->toWorld({480, 0}).x, 350};  // no base stands in the river
      const Point way = Point{middle.x, 330} - tile->toWorld({});
      drag(grip, grip + Point{std::clamp(way.x, -300.f, 300.f), std::clamp(way.y, -250.f, 250.f)}, 0.5);
      wait(0.5);
    }
    tap(tile->toWorld({}));
    wait(0.3);
    // A failed assertion leaves this helper but not the test that called it, so the tag in the
    // message tells which selection went wrong.
    ASSERT_EQ(game()->getSelectAllianceItem(), tile) << tag;
  }
  // Takes the first entry under _ab, whatever its key is, and so needs the account to have one.
  int spoils() { return json::intAt(*account()["b"]["bastion"]["b1"]["_ab"].begin(), "ra"); }
  void checkReport(const std::string& name, const Texts& tabs) {
    press("icon_log.png");
    for (const std::string& tab : tabs) {
      // A tab that cannot be pressed is pictured as it stands. The picture's name is the prefix
      // followed by the tab's own text.
      if (canPress(tab)) press(tab);
      checkNow(name + tab);
    }
    closeWindow();
  }
};

}  // namespace

// The player is the first of his team; the fourth enemy is the weakest.
TEST_F(War, FromTheSignUpToTheSpoils) {
  beginIn("signUp");
  makeRoomForLoot();
  editAccount([](Json::Value& d) { support::giveArmy(d, {{"c1", 8}, {"c3", 6}, {"c10", 12}}); });
  logIn();
  toMap();
  press("RankingBaoMing");
  // One second past the sign-up phase. The notice then says that the alliance has applied, where a
  // missed sign-up would show the opposite one.
  skip(601);
  expect("AllianceBattleAlreadyApply");
  expectNo("AllianceBattleNotApply");
  travelBy("battle.goHome");

  toMap();
  expect("ABdayOne");
  expect("1." + ownAccount()->getName());
  // The first base is the player's own, and he cannot contribute to himself. The second belongs to
  // a team mate.
  select(kOwn + 1);
  press("ABcontribute");
  expect("ABcontributeerro");
  select(kOwn + 2);
  press("ABcontribute");
  checkNow("War/Donation");
  // Five presses give five c1. The base then shows 5 of 30, a second contribution is refused, and
  // 3 of the 8 are left at home.
  for (int i = 0; i < 5; ++i) press("#134/2001");
  closeWindow();
  select(kOwn + 2);
  EXPECT_EQ(textOf(tag(AllianceBattleDownInfoUI::kTroopCount)), "5/30");
  expect("x5");
  press("ABcontribute");
  expect("ABcontributeNumErro");
  EXPECT_EQ(json::intAt(account(), "s", "soilders.c1", "_c"), 3);

  skip(660);  // the map hears of the next phase by itself
  expect("ABdayTwo");
  select(kEnemy + 4);
  travelBy("replay.attack");
  dropAll({"c3", "c10"});
  awaitReport();
  // starsAt takes a percentage while dPert is a fraction, so 0.5 goes in as 50. The points are
  // read before the way home, which must not add to them.
  const int stars = record().starsAt(record().dPert() * 100), points = own("warpoint");
  ASSERT_GT(stars, 0);
  goHomeRicher();
  EXPECT_GT(own("ra"), 20000);
  EXPECT_EQ(own("warpoint"), points);
  toMap();
  // Each player has two attacks, and this one has been counted.
  EXPECT_EQ(war()->getAttackNum(), 1);
  select(kEnemy + 4);
  expect("ABbestAttack");
  // A named variable is needed, since team() takes a reference that a temporary cannot bind to.
  Json::Value now = details();
  EXPECT_EQ(team(now, "enTeam")["teaminfo"]["4"]["start"], stars);
  press("icon_log.png");
  press("allianceBattleEvents");
  expect("allianceBattleEvents_def_fail");
  closeWindow();
  travelBy("gohome");
  expectNothingLost();

  // Taken before the war ends. The result is looked at twice afterwards, and the spoils may still
  // grow by a single prize.
  const int before = spoils();
  comeBackAfter(1800);
  toMap();
  const int prize = json::intAt(details(), "info", "rabc", "ra");
  expect(amountText(prize));
  press("AllianceBattleSeeMap");
  select(kEnemy + 4);
  press("replay.attack");
  expect("ABbattleend");
  press("AllianceBattle_result");
  travelBy("battle.goHome");
  comeBackAfter(600);
  EXPECT_EQ(spoils(), before + prize) << "paid once";
  toMap();
  EXPECT_TRUE(canPress("RankingBaoMing"));
}

TEST_F(War, WhoStaysOnTheMapIsAskedToSignUpForTheNextRound) {
  beginIn("ended");
  logIn();
  toMap();
  press("AllianceBattleSeeMap");
  // The selection is open when the next round begins. Its visit button belongs to the old round
  // and has to disappear with it.
  select(kEnemy + 1);
  skip(700);
  expect("AllianceBattleApplyLabel");
  EXPECT_TRUE(canPress("RankingBaoMing"));
  expectNo("ABvisit");
  travelBy("battle.goHome");
}

TEST_F(War, WhoHasBecomeAnOfficerMeanwhileSignsUp) {
  beginIn("signUp");
  holdPost(0);
  logIn();
  toMap();
  // The post changes while the map is already open, so the client has not heard of it. The press
  // must still lead to one sign-up, and to no more than one.
  holdPost(1);
  press("RankingBaoMing");
  expect("AllianceBattleAlreadyApply");
  EXPECT_EQ(sent("active.armSignUp").size(), 1u);
}

TEST_F(War, WhoMayNotSignUpOrDoesNotMissesIt) {
  beginIn("signUp");
  holdPost(0);
  logIn();
  toMap();
  press("RankingBaoMing");
  expect("AllianceBattle_applyLimit");
  holdPost(1);
  logIn();
  // Two members are one fewer than the three that the refusal names. The player holds a post by
  // now, so the number is the sole reason left.
  toMapWith([](Json::Value& d) { d["mn"] = 2; });
  press("RankingBaoMing");
  expect(tr("AllianceBattle_lessPeople", 3));
  EXPECT_TRUE(sent("active.armSignUp").empty());
  skip(601);
  expect("AllianceBattleNotApply");
  checkScreen("War/Missed", [&] { toMap(), expect("AllianceBattleNotApply"); });
}

TEST_F(War, AByeIsPaidOnce) {
  makeRoomForLoot();
  for (const char* deserter : {"neighbour4", "neighbour6", "neighbour10"})
    server().withAccount(deserter, [](Json::Value& d) { d["alliance"]["id"] = 0; });
  checkScreen("War/Bye", [&] { toMap(); });
  logIn();
  toMap();
  // With full stores the award would be lost, so the client warns instead of collecting it.
  for (const Resource each : kResources) setStock(ownAccount(), each, capacityOf(ownAccount(), each));
  press("award");
  expect("fulltipforget");
  ownAccount()->setRb(0);  // the prize lapses, and so room for some of it will do
  press("award");
  travelBy("battle.goHome");
  EXPECT_EQ(ownAccount()->getRa(), 50000);
  toMap();
  expect("alreadyGetAward");
  // Asks for the reward past the screen: the server itself must have nothing more to give, not
  // just a button that is gone.
  EXPECT_TRUE(serverSays("active.getA245Reward")["d"]["good"].empty());
}

TEST_F(War, RefusesWithItsReason) {
  // The third case is over and merely watched at once, and so fixes that the end is named before
  // the watching. Contributing needs flag 2, and 30 is the number at which a base is full.
  const struct {
    const char *reason, *button;
    std::function<void(Json::Value&)> change;
  } cases[] = {{"ABwatcherdes", "replay.attack", [](Json::Value& d) { d["watch"] = true; }},
               {"ABattackNumNull", "replay.attack", [](Json::Value& d) { d["myfightNum"] = 0; }},
               {"ABbattleend", "replay.attack", [](Json::Value& d) { d["endtime"] = 1, d["watch"] = true; }},
               {"ABwatcherdesc", "ABcontribute", [](Json::Value& d) { d["flag"] = 2, d["watch"] = true; }},
               {"ABcontributeMaxNumErro", "ABcontribute",
                [](Json::Value& d) { d["flag"] = 2, team(d, "myTeam")["teaminfo"]["2"]["areArm"] = 30; }}};
  logIn();
  for (const auto& [reason, button, change] : cases) {
    toMapWith(change);
    // One side is made a std::string so that the text is compared. Two plain pointers would be
    // compared by address.
    select(button == std::string("ABcontribute") ? kOwn + 2 : kEnemy + 1);
    press(button);
    expect(reason);
    travelBy("gohome");
  }
  toMap();
  select(kEnemy + 1);
  forge("user.isArmOnline", [](Json::Value& d) { d["beingAttack"] = true; });
  press("replay.attack");
  expect("playerInAttack");
  EXPECT_TRUE(sent("fun.initArmFriend").empty());
}

TEST_F(War, AVisitAndAnAttackCalledOffCostNothing) {
  logIn();
  toMap();
  select(kEnemy + 1);
  travelBy("ABvisit");
  travelBy("mainui_btn_back.png");
  toMap();
  select(kEnemy + 1);
  // The lost answer does not stop the journey into battle. Ending it there, before any troops are
  // dropped, must leave both attacks unused.
  server().spoil("user.isArmOnline", backend::Trouble::Dropped);
  travelBy("replay.attack");
  travelBy("battle.end");
  EXPECT_EQ(details()["myfightNum"], 2);
  expectNothingLost();
}

TEST_F(War, NobodyAttacksInAWarThatHasEndedWhileThePhoneRang) {
  logIn();
  // The fighting lasts half an hour, so this leaves some 30 seconds. The 100 seconds in the
  // background then carry the client past the end without a frame in between.
  skip(29 * 60 + 30);
  toMap();
  select(kEnemy + 1);
  background(100);
  wait(1);
  press("replay.attack");
  expect("ABbattleend");
}

TEST_F(War, BothAttacksCountAndMeetTheContributedTroops) {
  editAccount([](Json::Value& d) { support::giveArmy(d, {{"c2", 1}, {"c3", 2}, {"c4", 2}}); });
  logIn();
  // Each attack has a kind of its own, so the second does not depend on who survived the first.
  // The four contributed c1 must stand in both, and a third attack is refused.
  for (const char* kind : {"c3", "c4"}) {
    toMap();
    select(kEnemy + 1);
    travelBy("replay.attack");
    dropAll({kind});
    EXPECT_EQ(std::ranges::count(Soldiers::getAllUnDieSoldiersByOwner(false), "c1", &Soldier::getname), 4);
    giveUp();
    awaitReport();
    travelBy("battle.goHome");
  }
  toMap();
  select(kEnemy + 1);
  press("replay.attack");
  expect("ABattackNumNull");
}

TEST_F(War, ADragFromABasePansAndABaseUnderAttackTakesNoTap) {
  logIn();
  toMapWith([](Json::Value& d) { team(d, "enTeam")["teaminfo"]["2"]["beingAttack"] = true; });
  select(kEnemy + 1);
  const Node* map = war()->getMapLayer();
  // The base is under attack and takes no tap, so the selection has to stay with the first one.
  tap(map->child(kEnemy + 2)->toWorld({}));
  EXPECT_EQ(game()->getSelectAllianceItem()->tag(), kEnemy + 1);

  const Point from = map->child(kOwn + 2)->toWorld({});
  drag(from, from + Point{0, 120}, 0.5);
  wait(0.5);
  // Half of the dragged 120 is enough to prove that the map has moved. The drag began on a base
  // and still must not select it.
  EXPECT_GT(map->child(kOwn + 2)->toWorld({}).y, from.y + 60);
  EXPECT_EQ(game()->getSelectAllianceItem()->tag(), kEnemy + 1);
  const Point other = map->child(kOwn + 2)->toWorld({});
  pinch(other, other + Point{100, 0}, 1.2f);
  EXPECT_EQ(game()->getSelectAllianceItem()->tag(), kEnemy + 1) << "two fingers zoom";
  shot("War/UnderAttack");
}

// The parameter is the screen's width. It is set before the login, and each width becomes a test
// named after its number.
class WarMap : public War, public testing::WithParamInterface<int> {};

TEST_P(WarMap, EveryPlaceCanBeReached) {
  given.width = GetParam();
  logIn();
  toMapWith([](Json::Value& d) {
    for (const char* side : {"myTeam", "enTeam"})
      for (int number = 1; number <= 10; ++number) {
        Json::Value& base = team(d, side)["teaminfo"][std::to_string(number)];
        // Levels run from 2 to 11, and the remainder by 4 takes attacks and stars through 0 to 3.
        base["name"] = "Member", base["blevel"] = number + 1, base["fightNum"] = base["start"] = number % 4;
      }
  });
  // Has to come after the map has opened, as its opening waits for an answer itself.
  holdAnswers(true);  // no news of the true teams
  for (int number = 10; number >= 1; --number)
    for (const int side : {kOwn, kEnemy}) {
      select(side + number);
      EXPECT_LT(war()->getMapLayer()->child(side + number)->toWorld({}).y, 440)
          << "below the upper bar: " << side + number;
    }
  shot("War/Full" + std::to_string(GetParam()));
}

INSTANTIATE_TEST_SUITE_P(War, WarMap, testing::Values(960, 1422), testing::PrintToStringParamName());

TEST_F(War, TheHelpOpensAtThePhaseAndTurns) {
  logIn();
  toMap();
  // Phase 3 opens page 3 and phase 5 opens page 4, the last one, which therefore has no button to
  // the right. One turn to the left leads to pages 2 and 3.
  for (const auto& [phase, page] : {std::pair{3, "3"}, {5, "4"}}) {
    war()->setStepForBattle(phase);
    press("mainui_btn_active.png");
    expect(std::string("AllianceBattleInfo_content_") + page);
    EXPECT_EQ(sees("Btn_right.png"), phase == 3);
    press("Btn_left.png");
    expect("AllianceBattleInfo_content_" + std::to_string(std::stoi(page) - 1));
    closeWindow();
  }
}

TEST_F(War, TheSignUpLooksGood) {
  beginIn("signUp");
  checkScreen("War/SignUp", [&] { toMap(); });
}

TEST_F(War, ThePreparationLooksGood) {
  beginIn("preparation");
  checkScreen("War/Preparation", [&] {
    toMapWith([](Json::Value& d) {
      // The outer key is the kind of troops and the innermost value their count. c2 comes under
      // two keys, so one kind can bring two entries.
      team(d, "myTeam")["teaminfo"]["2"]["addArm"] = json::parse(
          R"({"c10": {"2": 1}, "c2": {"1": 3, "5": 12}, "c101": {"1": 1}, "c1": {"9": 2}, "c3": {"1": 1}})");
    });
    checkReport("War/Early", {"myAlliance"});
    press("mainui_btn_active.png");
    // The help opens at page 2 in this phase, so one turn back starts the pictures at page 1.
    press("Btn_left.png");
    for (int page = 1; page <= 4; ++page) {
      wait(1.6);
      checkNow("War/Help" + std::to_string(page));
      if (page < 4) press("Btn_right.png");
    }
    closeWindow();
    select(kOwn + 2);
  });
}

TEST_F(War, AllTroopsThatWereGivenCanBeSeen) {
  beginIn("preparation");
  logIn();
  toMapWith([](Json::Value& d) {
    // The counts 101 to 109 differ from one another, so each text stands for one kind. The first
    // is in view at once, and the last is reached by scrolling.
    for (int kind = 1; kind <= 9; ++kind)
      team(d, "myTeam")["teaminfo"]["2"]["addArm"]["c" + std::to_string(kind)]["1"] = 100 + kind;
  });
  select(kOwn + 2);
  expect("x101");
  scrollTo("x109");
}

TEST_F(War, TheFightingLooksGood) {
  logIn();
  // Lets 1300 of the 1800 seconds pass, so the war is well under way but not over when the
  // pictures are taken.
  comeBackAfter(1300);
  checkScreen("War/Fighting", [&] {
    toMap();
    checkNow("War/Map");
    checkReport("War/", {"allianceBattleStatistics", "allianceBattleEvents", "myAlliance",
                         "allianceBattleEnemyAlliance"});
    select(kOwn + 2);
    checkNow("War/OwnBase");
    select(kEnemy + 2);
  });
}

TEST_F(War, TheEndLooksGood) {
  given.width = 1422;
  beginIn("ended");
  checkScreen("War/Ended", [&] {
    toMap();
    checkNow("War/Result");
    // Closes the result, so that the last picture shows the map lying under it.
    press("AllianceBattleSeeMap");
  });
}
