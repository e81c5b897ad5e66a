// What a battle promises, what its report and the log say, and what the player has at home.
#include "Classes/battle/BattleBaseSoldier.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/ui/alliance/war/AllianceBattleBuildItem.h"
#include "tests/play/Numbers.h"
#include "tests/play/reports/Reports.h"

namespace {

constexpr support::Built kHeadquarters{"basement", "basement", 9, -2, -2};  // as high as the player's

class Pay : public Reports {
 protected:
  // Changes the stored accounts but does not log in, so a test can still edit its account before
  // its own logIn reads it.
  void SetUp() override {
    enemy = "neighbour9";
    makeRoomForLoot();
    editAccount([](Json::Value& d) { d["u"]["warpoint"] = 500; });
  }
  // Attacks a base that no earlier attack has touched.
  void enterWhole() {
    // The whole base is written anew on each call, since the tests attack the same neighbour
    // several times and a battle takes from his stocks and buildings.
    enemyBase({kHeadquarters,
               {"storage", "s1", 9, 5, 5},
               {"storage", "s1", 9, 5, -9},
               {"storage", "s2", 5, -9, 5},
               {"producer", "ra", 9, 12, 12}});
    editEnemy([](Json::Value& d) {
      // These stocks are not round numbers, so a share or a boost that is rounded differently in
      // two places shows up as a difference.
      d["u"]["warpoint"] = 500, d["u"]["ra"] = 31013, d["u"]["rb"] = 20007, d["u"]["rc"] = 1010;
      (*d["b"]["producer"]["ra"]["_ab"].begin())["lt"] = now() - 3600;
    });
    enter(enemyId());
  }
  void boostHarvest() {
    editAccount([](Json::Value& d) { d["u"]["buff"]["baseBuff"] = now() + 36000; });
  }
  // Drops a unit, and brings down every building, or only those of a category.
  void raze(const std::string& category = "") {
    // The drop comes first, as it is what makes the attack count. The buildings are then struck
    // directly, with damage far beyond their life, so the result does not depend on how the units
    // fight. An empty category means every building in the list.
    tap(ground(0, 23));
    for (DVBuilding* each : currentBuildingSystem(false)->getFlyTargetBuilding())
      if (category.empty() || each->getCategory() == category)
        each->beAttacked(BattleBaseSoldier::create("soldiers", "c1", 100, 100, 0, 1e9f, 0, 0, 0, nullptr), 1);
  }
  // A label that is not there counts as 0, so callers can compare gains without asking first
  // whether the battle pays that resource.
  int shown(int tag) { return sees(host::tag(tag)) ? numberIn(textOf(host::tag(tag))) : 0; }
  void toWar() {
    travelBy("alliancebattle.png");
    MapLayer* map = game()->getAllianceBattle()->getMapLayer();
    const Node* tile = map->child(AllianceBattleBuildItem::kEnemyTags + 1);
    // Centred before the tap, because the tile's place on the screen is right only after the map
    // has moved.
    map->centerOnPoint(tile->position());
    tap(tile->toWorld({}));
    travelBy("replay.attack");
  }
  // The last attack, as its card in the log shows it.
  Json::Value logged() {
    // Looks at the log as the player would and then reads the record behind the last key. It must
    // be called at home.
    openLog();
    press("attackLog");
    closeWindow();
    return json::get(game()->getDfReportValue(), game()->getDfReportKeys().back());
  }
};

// One road into battle. "boosted" tells whether the harvest boost raises its loot, "isLogged"
// whether the attack appears in the player's log.
struct Way {
  const char* name;
  std::function<void()> setOut;
  bool boosted, isLogged;
};

class PayInEvent : public Pay, public testing::WithParamInterface<bool> {
 protected:
  // Set in the constructor, which runs before SetUp and so before anything is asked of the server.
  PayInEvent() { given.event = "pvpActive", given.phase = GetParam() ? "on" : "off"; }
};

TEST_P(PayInEvent, IsTheSameInOfferReportLogAndStorages) {
  const bool event = GetParam();
  boostHarvest();
  openStagesUpTo(20);
  logIn();
  const Way ways[] = {
      {"raid", [&] { enterWhole(); }, true, true},
      {"revenge", [&] { game()->setIsRevenge(1), game()->setRevengeId(7), enterWhole(); }, false, true},
      {"alliance's revenge",
       [&] { game()->setIsRevenge(1), game()->setIsAllianceRevenge(true), enterWhole(); }, false, true},
      {"war", [&] { toWar(); }, true, false},
      {"stage", [&] { enter(100020, 20); }, false, false},
  };
  for (const Way& way : ways) {
    SCOPED_TRACE(way.name);
    way.setOut();
    wait(0.2);
    // The offer is read before anything falls, when it still covers the whole base. The event
    // doubles every way but the stage.
    const int offered = shown(Hud::kLootRa), factor = event && way.name != std::string("stage") ? 2 : 1;
    raze();
    const int plain = record().loot().ra;
    EXPECT_GT(plain, 0);
    awaitReport(10);
    const int ra = shown(Hud::kGainRa), rb = shown(Hud::kGainRb), points = shown(Hud::kGainPoints);
    // The boost adds a fifth and the fraction is cut off: 1001 becomes 1201. A revenge and a stage
    // get the plain loot.
    EXPECT_EQ(ra, way.boosted ? static_cast<int>(plain * 1.2) : plain);
    // The offer already contains the event's doubling, while the report shows the single amount
    // with "x2" beside it. A gain of 1200 in the event was offered as 2400, and 2400 arrive at
    // home.
    EXPECT_EQ(offered, ra * factor);
    EXPECT_EQ(sees("x2"), factor == 2);
    // Taken while the report is open, because the pay is added on the way home.
    const Wealth had = wealth();
    travelBy("battle.goHome");
    EXPECT_EQ(wealth().ra, had.ra + ra * factor);
    EXPECT_EQ(wealth().rb, had.rb + rb * factor);
    EXPECT_EQ(wealth().points, had.points + points * factor);
    if (!way.isLogged) continue;
    const Json::Value log = logged();
    // Like the report, the log keeps the single amounts, with the event's factor in a field of its
    // own.
    EXPECT_EQ(log["l"]["ra"], ra);
    EXPECT_EQ(log["d"]["params"]["ranklost"], points);
    EXPECT_EQ(log["d"]["pvpActive"]["p1"].asInt(), factor);
  }
  expectNothingLost();
}

INSTANTIATE_TEST_SUITE_P(Reports, PayInEvent, testing::Bool(),
                         [](const auto& event) { return event.param ? "Running" : "Off"; });

// Where the server settles the battle, or pays by its own table.
TEST_F(Pay, WhatAContestPromisesIsAtHome) {
  army({{"c1", 60}, {"m1", 9}});
  logIn();
  // Leaves room for only 150, so that what a contest pays meets the limit of the storages.
  const int most = ownAccount()->getMaxRa() - 150;
  const struct {
    std::vector<Target> way;
    const char* button;
  } contests[] = {{{"ArenaRankingIcon.png", "RankingBaoMing"}, "RankingTiaoZhanName"},
                  {{"SingleIntegralIcon.png", "gotoHallOfFame"}, "replay.attack"},
                  {{"icon_Checkpoint.png", "RankingBaoMing", "#173/201/1"}, "replay.attack"}};
  for (const auto& [way, button] : contests) {
    SCOPED_TRACE(way.front().name);
    // Set again for each contest, since the one before has filled the storages. The login makes
    // the game read the changed account.
    editAccount([&](Json::Value& d) { d["u"]["ra"] = d["u"]["rb"] = most; });
    logIn();
    for (const Target& step : way) press(step);
    travelBy(button);
    raze();
    // Counted while the battle still stands; it is compared with the server's own count once the
    // player is home.
    const int kept = left("c1");
    awaitReport(20);
    const Wealth had = wealth();
    const int ra = shown(Hud::kGainRa), rb = shown(Hud::kGainRb), credit = shown(Hud::kGainCredit);
    // The notice of lost loot belongs only to contests that pay these resources. One that pays
    // credit alone must not show it.
    EXPECT_EQ(sees(tag(Hud::kLostLoot)), std::max(ra, rb) > 0) << "it finds no room";
    travelBy("battle.goHome");
    EXPECT_EQ(wealth().ra, had.ra + ra);
    EXPECT_EQ(wealth().rb, had.rb + rb);
    EXPECT_EQ(wealth().credit, had.credit + credit);
    EXPECT_EQ(account()["s"]["soilders.c1"]["_c"], kept) << "who was not dropped";
  }
}

TEST_F(Pay, WhatFindsNoRoomIsNotCountedAsAGain) {
  boostHarvest();
  logIn();
  // Room for 100 of the first resource and none at all for the third, so the report must say 100
  // and 0.
  const int full = ownAccount()->getMaxRa(), uranium = ownAccount()->getMaxRc();
  editAccount([&](Json::Value& d) { d["u"]["ra"] = full - 100, d["u"]["rc"] = uranium; });
  checkScreen("Reports/Full", [&] {
    enterWhole();
    raze();
    awaitReport(10);
  });
  // The battles for the pictures have changed the storages, so they are filled again before the
  // one that is measured.
  editAccount(
      [&](Json::Value& d) { d["u"]["ra"] = full - 100, d["u"]["rb"] = 20000, d["u"]["rc"] = uranium; });
  logIn();
  enterWhole();
  raze();
  awaitReport(10);
  EXPECT_EQ(shown(Hud::kGainRa), 100);
  EXPECT_EQ(shown(Hud::kGainRc), 0);
  // A loot of 5000 is boosted to 6000; 100 of it fit, and 5900 must be named as lost. The hud is
  // asked first because there is no record without a battle.
  const int lost = hud() ? static_cast<int>(record().loot().ra * 1.2f) - 100 : 0;
  EXPECT_NE(textOf(tag(Hud::kLostLoot)).find(amountText(lost)), std::string::npos);
  goHomeRicher();
  EXPECT_EQ(logged()["l"]["ra"], 100);
}

// A contest leaves the base as it is, with its chests.
TEST_F(Pay, AChestIsWonInRaidsAlone) {
  for (const bool contest : {true, false}) {
    SCOPED_TRACE(contest);
    logIn();
    // Read before the battle. A contest wins no chest, so "won" is 0 there and the sum at the end
    // holds for both rounds.
    const int chests = game()->getBoxNum();
    enemyBase({kHeadquarters, {"box", "b1", 1, 8, 8}});
    game()->setRankingBattle(contest);
    enter(enemyId());
    raze();
    const int won = record().boxnum;
    EXPECT_EQ(won > 0, !contest);
    awaitReport(10);
    EXPECT_EQ(sees("box_colect_icon.png"), !contest);
    travelBy("battle.goHome");
    EXPECT_EQ(game()->getBoxNum(), chests + won);
  }
}

// Whoever closes the game in a battle has what his last upload has told.
TEST_F(Pay, ABattleThatIsNeverFinishedCountsAsItStood) {
  const struct {
    const char* razed;
    // With only the producers down there is no star and no points, yet the loot counts. With
    // everything down there are three stars.
    int stars;
  } cases[] = {{"producer", 0}, {"", 3}};
  for (const auto& [razed, stars] : cases) {
    SCOPED_TRACE(stars);
    logIn();
    const Wealth had = wealth();
    const int experience = ownAccount()->getXp();
    enterWhole();
    raze(razed);
    // The loot and the points are read now, as the login below leaves the battle behind.
    const Resources loot = record().loot();
    const int points = hud()->warpointget();
    EXPECT_EQ(points > 0, stars > 0);
    background(1);  // the phone ends the game here
    EXPECT_EQ(lastSent("user.addBattle")["cupnum"], stars);
    EXPECT_EQ(lastSent("user.addBattle")["replay"]["dp"].asInt() == 100, stars > 0);
    // Logging in again stands for the next start of the game. What the account holds now can only
    // come from the uploads, since no endBattle was sent.
    logIn();
    EXPECT_EQ(wealth().points, had.points + points);
    EXPECT_EQ(wealth().ra, had.ra + loot.ra);
    // Loot turns into experience by whole division: 3000 and 1999 give 4999 / 200, which is 24.
    EXPECT_EQ(ownAccount()->getXp(), experience + (loot.ra + loot.rb) / 200);
    EXPECT_EQ(logged()["d"]["params"]["ranklost"], points);
    EXPECT_TRUE(sent("user.endBattle").empty());
  }
}

// The later ones and the end tell of it. That the player hears of the loss is right: troops may be back.
TEST_F(Pay, WhatALostUploadHasToldIsPaid) {
  const struct {
    const char *name, *upload;
    std::function<void()> setOut;
    std::vector<int> lost;  // which of the three
  } ways[] = {
      {"raid", "user.addBattle", [&] { enterWhole(); }, {2}},
      {"revenge",
       "user.addBattle",
       [&] { game()->setIsRevenge(1), game()->setRevengeId(7), enterWhole(); },
       {0, 1, 2}},
      {"war", "fun.addjuntuanBattle", [&] { toWar(); }, {0, 2}},
      {"stage", "user.attackWild", [&] { enter(100020, 20); }, {1, 2}},
  };
  for (const auto& [name, upload, setOut, lost] : ways) {
    for (const int which : lost) {
      SCOPED_TRACE(std::string(name) + " " + std::to_string(which));
      // Each run starts with room in the storages again, as the one before has been paid into
      // them.
      makeRoomForLoot(), openStagesUpTo(20);
      logIn();
      const Wealth had = wealth();
      setOut();
      // Three razings, three uploads. The fault is set just before the razing whose number is in
      // "lost": for 1, the producers are reported, the news of the storages is lost, and the last
      // upload has to make up for it. The skip of 16 seconds keeps the uploads apart; after the
      // last razing the battle is over and needs none.
      for (int sent = 0; const char* razed : {"producer", "storage", ""}) {
        if (sent++ == which) server().spoil(upload, backend::Trouble::Dropped);
        raze(razed);
        if (*razed) skip(16);
      }
      const Resources loot = record().loot();
      EXPECT_GT(loot.ra, 0);
      expect("lostConnection", 20);
      press("confirm");
      expect("mainui_btn_attack.png", 30);
      // The full loot is paid, whichever upload was lost.
      EXPECT_EQ(wealth().ra, had.ra + loot.ra);
      EXPECT_EQ(wealth().rb, had.rb + loot.rb);
    }
  }
}

TEST_F(Pay, AWarAttackThatIsNeverFinishedEarnsItsExperience) {
  logIn();
  const int experience = ownAccount()->getXp();
  toWar();
  raze();
  const Resources loot = record().loot();
  EXPECT_GT(loot.ra, 0);
  background(1);
  logIn();
  // The loot of a war is paid without an end as well, on top of the 20000 the player starts with.
  EXPECT_EQ(wealth().ra, 20000 + loot.ra);
  EXPECT_EQ(ownAccount()->getXp(), experience + (loot.ra + loot.rb) / 200);
}

TEST_F(Pay, ABoostThatEndsInTheBattleCountsToItsEnd) {
  // The boost lasts 45 seconds. The producers fall while it runs and the rest after the skip of
  // 60, so one battle contains both rates. The test names no sum but asks that report, storages
  // and log agree.
  editAccount([](Json::Value& d) { d["u"]["buff"]["baseBuff"] = now() + 45; });
  logIn();
  enterWhole();
  raze("producer");
  skip(60);
  raze();
  awaitReport(10);
  const int ra = shown(Hud::kGainRa), points = shown(Hud::kGainPoints);
  const Wealth had = wealth();
  travelBy("battle.goHome");
  EXPECT_EQ(wealth().ra, had.ra + ra);
  EXPECT_EQ(wealth().points, had.points + points);
  EXPECT_EQ(logged()["l"]["ra"], ra);
  expectNothingLost();
}

TEST_F(Pay, AnArenaFightThatIsNeverFinishedCountsAsItStood) {
  const char* arena = "ArenaRankingIcon.png";
  logIn();
  press(arena), press("RankingBaoMing");
  // Lost first, then won, so that the second round starts from the player's old rank.
  for (const bool won : {false, true}) {
    SCOPED_TRACE(won);
    travelBy("RankingTiaoZhanName");
    raze(won ? "" : "producer");
    background(1);
    // The rival's rank has to be read from the request before the new login sends requests of its
    // own.
    const Json::Value rival = lastSent("fun.addJingjiBattle")["no"];
    logIn();
    press(arena);
    expect("RankingPaiMingTitle4");  // he rests
    Json::Value rank;
    // The rank is looked up in the server's world and not on the screen: the winner takes the
    // rival's place, the loser does not.
    server().withWorld([&](const Json::Value& world) {
      for (const Json::Value& account : world["accounts"])
        if (account.isMember("arena")) rank = account["arena"]["rank"];
    });
    EXPECT_EQ(rank == rival, won) << rank;
    // Passes the rest after a fight, without which the second round could not set out.
    skip(301);
  }
}

}  // namespace
