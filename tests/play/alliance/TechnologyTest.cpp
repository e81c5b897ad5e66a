/*
 * Plays the alliance's research list and donation window through taps and compares the client's
 * state with the account and alliance kept at the test server. What is edited before logIn() is
 * known to the client from the start; what is edited after the window has opened stands for
 * another member's action that the client has not heard of yet, so the order of these calls
 * decides what a test proves. The price and level rules are also called directly, with cases in
 * tables. The tests that change something through play end in expectNothingLost() or read the
 * server's account themselves.
 */
#include "Classes/core/DvConfig.h"
#include "Classes/core/I18N.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceTechDonateNode.h"
#include "Classes/ui/alliance/AllianceTechListNode.h"
#include "tests/play/alliance/AlliancePlay.h"

namespace {

// A research is a plain number here, and "s" with that number in the server's data: research(1)
// and tech(1) concern alliance["skill"]["s1"].
class Technology : public AlliancePlay {
 protected:
  void openResearch() {
    openWindow();
    press("AllianceTech");
  }
  // The tag is matched together with the title beside it, and the row is scrolled into view before
  // the tap, since the later rows of the list start outside it.
  void research(int id) {
    const Target button = Target(tag(id)).beside("AllianceSkill_" + std::to_string(id));
    scrollTo(button);
    press(button);
  }
  // Changes the alliance at the server alone. "time" is the moment at which the research ends, so
  // s2 has 3000 seconds to run.
  void haveAnotherResearch() {
    server().withAlliance(kOwn, [](Json::Value& alliance) {
      alliance["train"]["target"] = "s2";
      alliance["train"]["time"] = now() + 3000;
    });
  }
  // Call it before logIn(), so that the client starts with the contribution that beginning a
  // research demands.
  void contribute(int amount) {
    editAccount([=](Json::Value& d) { d["alliance"]["ctv"] = amount; });
  }
  static int xpOf(int level) {
    return json::intAt(DvConfig::shared()->getAllianceTechConfig(), "skill", "s1", std::to_string(level),
                       "xp");
  }
  // The result is dereferenced unchecked, so id must be one that the client has loaded.
  static const AllianceTechModel& tech(int id) {
    return *AllianceTechInfo::shareInstance()->getAllianceTechInfo(id);
  }
};

TEST(DonationPrices, RiseWithEachUnitAndNeverWrapAround) {
  // Each row holds the type, the units donated before, the units asked for now and the price of
  // the latter together. The price depends on what was done before, and stops at INT_MAX: 40
  // earlier units are enough for kDonateRa, and INT_MAX earlier ones with 2 more must not overflow
  // the sum. An unknown type such as 7 costs 0.
  const struct {
    int type, done, count, price;
  } kCases[] = {{kDonateRa, 0, 2, 34000},
                {kDonateRb, 2, 1, 33000},
                {kDonateGold, 0, 5, 24},
                {kDonateGold, 11, 2, 1643},
                {kDonateCredit, 0, 3, 520},
                {kDonateRa, 40, 1, INT_MAX},
                {kDonateCredit, INT_MAX, 2, INT_MAX},
                {7, 0, 1, 0}};
  for (const auto& [type, done, count, price] : kCases)
    EXPECT_EQ(donationPrice(type, done, count), price) << type;
}

TEST_F(Technology, DonationsPayForAResearchThatLasts) {
  editAccount([](Json::Value& d) { d["u"]["ra"] = 300000, d["u"]["rb"] = 100, d["u"]["gold"] = 100; });
  server().withAlliance(kOwn, [](Json::Value& alliance) { alliance["skill"]["s1"]["xp"] = 100; });
  holdPost(kPlainMember);
  logIn();
  openResearch();
  research(1);
  expect("AllianceSkillNotEnoughCTV");
  press("AllianceTechDonate");
  press(tag(201));
  expect("AllianceSkillNotEnoughRb");
  // Six taps bring the first row's amount down to the 5 that the request must carry.
  for (int i = 0; i < 6; ++i) press(Target("btnDecrease_Down.png").nth(0));
  press(tag(200));
  EXPECT_EQ(lastSent("alliance.donateTech")["num"], 5);
  // The second donation is refused before anything is sent, hence still a single request.
  press(tag(200));
  expect("AllianceSkillDonateMax");
  EXPECT_EQ(sent("alliance.donateTech").size(), 1u);

  press("AllianceTechList");
  research(1);
  research(2);
  expect("AllianceSkillInResearchTip");
  expectNothingLost();
  openResearch();
  expect("AllianceSkillInResearch");
  press("ArenaRanking_Jump.png");
  press("confirm");
  // The 100 xp from the setup and the finished research lift s1 to level 1; ending it early takes
  // 19 of the 100 gold.
  EXPECT_EQ(tech(1).getLevel(), 1);
  EXPECT_EQ(account()["u"]["gold"], 81);
  research(1);
  expect("AllianceSkillNeedBasementUpgrade");
  AllianceTechInfo::shareInstance()->init();  // as after a new start
  expectNothingLost();
  // Read after init() and the comparison with the server, so a level known only to the earlier
  // client state would not show up here.
  EXPECT_GT(AllianceTechInfo::shareInstance()->getAllianceBuff(kTechRaOutput), 1);
}

// Without gold the confirmation sends nothing, and neither does the end of the time one second
// after the 100 have passed.
TEST_F(Technology, AResearchThatRunsOutCostsNothing) {
  editAccount([](Json::Value& d) { d["u"]["gold"] = 0; });
  server().withAlliance(kOwn, [](Json::Value& alliance) {
    alliance["train"]["target"] = "s8";
    alliance["train"]["time"] = now() + 100;
  });
  logIn();
  openResearch();
  press("ArenaRanking_Jump.png");
  press("confirm");
  EXPECT_TRUE(sent("alliance.speedTrainSkill").empty());
  skip(101);
  EXPECT_TRUE(sent("alliance.speedTrainSkill").empty()) << "another member may have begun the next one";
  EXPECT_EQ(tech(8).getSkillXp(), 100);
  expectNothingLost();
  // Checked again after the comparison: a research credited both by the client and from the
  // server's data would stand at 200.
  EXPECT_EQ(tech(8).getSkillXp(), 100);
}

TEST_F(Technology, TheServerKnowsTheLevelThatTheWindowHasShown) {
  editAccount([](Json::Value& d) { d["g"]["heroXpBook"]["x1"]["1"] = 1; });
  server().withAlliance(kOwn, [](Json::Value& alliance) {
    // Far more xp than the next level needs, so the end of this research is certain to raise the
    // level.
    alliance["skill"]["s6"]["xp"] = 1000000;
    alliance["train"]["target"] = "s6";
    alliance["train"]["time"] = now() + 100;
  });
  logIn();
  openResearch();
  skip(101);
  EXPECT_GT(AllianceTechInfo::shareInstance()->getAllianceBuff(kTechCommanderXp), 1);
  HeroModel* hero = currentSoldierConfig(true)->getAllCommandModel().front().get();
  // The client adds the book's xp itself and then reports the book. Both sides must apply the same
  // buff, or the sums below differ.
  hero->addCommanderXp(json::intAt(DvConfig::shared()->getConfig(), "heroXpBook", "x1", "xp"));
  NetAPI::shareInstance()->useHeroXpBook(hero->getCategory(), json::toInt(hero->getKey()), "x1", 1);
  // Taken before the wait, so that the server is held to what the client had when it asked.
  const int xp = hero->getXp();
  const std::string key = hero->getKey(), roster = hero->getCategory();
  wait(1);
  EXPECT_EQ(account()["hero"]["d"][roster]["data"][key]["command"]["xp"], xp);
}

TEST_F(Technology, AResearchThatAnotherForestalledIsShownAsHis) {
  contribute(500);
  logIn();
  openResearch();
  // Must follow openResearch(): the window still believes that nothing is under way, so the
  // refusal has to come from the server.
  haveAnotherResearch();
  research(1);
  expect("AllianceSkillErrorTip1");
  expect(Target("AllianceSkillInResearch").beside("AllianceSkill_2"));
  expect(Target("AllianceSkillResearch").beside("AllianceSkill_1"));
  EXPECT_EQ(ownAccount()->getAllianceCtv(), 500);
  expectNothingLost();
}

TEST_F(Technology, NobodyPaysForAResearchThatMayBeAnothers) {
  contribute(500);
  logIn();
  openResearch();
  haveAnotherResearch();
  const int had = gold();
  const Target finish = "ArenaRanking_Jump.png";
  // With the answer held back the client cannot know whose research is running, so the finish
  // button may only say that the server is being asked.
  holdAnswers(true);
  research(1);
  press(finish);
  expect("serverIsAsked");
  holdAnswers(false);
  while (NetAPI::shareInstance()->isUnderWay("alliance.trainAllianceSkill")) wait(1.0 / 60);
  holdAnswers(true);  // what the refusal has asked for takes its time
  press(finish);
  expectNo(Target("confirm"));
  holdAnswers(false);
  expect(Target("AllianceSkillInResearch").beside("AllianceSkill_2"));
  press(finish);
  // The question stays open while 2000 of the 3000 seconds pass. Its text is read after that,
  // because it must name the price of the time left, which is what the confirmation takes.
  skip(2000);
  const std::string question = textOf("AllianceSkillSpeedUp");
  press("confirm");
  EXPECT_LT(gold(), had);
  EXPECT_TRUE(question.starts_with(tr("AllianceSkillSpeedUp", had - gold()))) << question;
  expectNothingLost();
}

TEST_F(Technology, GoldEndsOnlyTheResearchThatWasShown) {
  const std::pair<const char*, int> cases[] = {{"s1", 0}, {"s2", 80000}};  // ended by another; the next begun
  for (const auto& [target, left] : cases) {
    SCOPED_TRACE(target);
    // Replaces the running research at the server; a time of 0 seconds means that it has just
    // ended.
    const auto runs = [&](const std::string& id, int seconds) {
      server().withAlliance(kOwn, [&](Json::Value& alliance) {
        alliance["train"]["target"] = id, alliance["train"]["time"] = now() + seconds;
      });
    };
    runs("s1", 600);
    logIn();
    const int before = gold();
    openResearch();
    press("ArenaRanking_Jump.png");
    // Comes between the question and its confirmation, so the client asks about s1 while the
    // server has moved on.
    runs(target, left);
    press("confirm");
    expect("AllianceSkillErrorTip1");
    EXPECT_EQ(gold(), before);
    EXPECT_TRUE(sent("alliance.speedTrainSkill").empty());
    // Just the second case leaves something running: s2 with 80000 seconds.
    EXPECT_EQ(sees(Target("AllianceSkillInResearch").beside("AllianceSkill_2")), left > 0);
    expectNothingLost();
  }
}

TEST_F(Technology, WhoHasBeenSentAwayGetsHisDonationBack) {
  editAccount([](Json::Value& d) { d["u"]["ra"] = 300000; });
  logIn();
  openResearch();
  press("AllianceTechDonate");
  // The donation window is open already, so the tap below still offers oil to an alliance that he
  // has left.
  leaveAlliance();
  press(tag(200));
  expect("alliancEerrorTips");
  press("confirm");
  expect("mainui_btn_attack.png", 30);
  EXPECT_EQ(own()->getRa(), 300000);
  expectNothingLost();
}

TEST_F(Technology, ClosedOnesAreLeftOutAndALevelComesAtATime) {
  logIn();
  openWindow();
  // An "ablevel" of -1 keeps s1 out of the list, while s3 with 1 can be researched.
  AllianceUICtrl::shared()->reloadAllianceListView(
      json::parse(R"({"d": {"m": {"id": 57, "skill": {"s1": {"ablevel": -1}, "s3": {"ablevel": 1}}}}})"));
  press("AllianceTech");
  expectNo("AllianceSkill_1");
  EXPECT_FALSE(canPress("AllianceTechSkillUnlock"));
  EXPECT_TRUE(canPress(Target("AllianceSkillResearch").beside("AllianceSkill_3")));

  using LevelAndXp = std::pair<int, int>;
  // One research adds 100 xp and at most one level. With xp for level 3, level 0 becomes 1 and the
  // goal shown is that of level 1. One xp short of level 10, the sum is cut at xpOf(10) instead of
  // going 99 beyond; at level 10 nothing changes. Where the level, 4, exceeds the allowed 2, xp
  // still grows but the level stays.
  const struct {
    int allowed;  // level
    LevelAndXp before, after;
    int shownGoal;
  } kCases[] = {
      {.allowed = 5, .before = {0, xpOf(3)}, .after = {1, xpOf(3) + 100}, .shownGoal = xpOf(1)},
      {.allowed = 10, .before = {9, xpOf(10) - 1}, .after = {10, xpOf(10)}, .shownGoal = xpOf(10)},
      {.allowed = 10, .before = {10, xpOf(10)}, .after = {10, xpOf(10)}, .shownGoal = xpOf(10)},
      {.allowed = 2, .before = {4, 0}, .after = {4, 100}, .shownGoal = xpOf(2)},
  };
  for (const auto& c : kCases) {
    const auto [level, xp] = c.before;
    AllianceTechModel* model = AllianceTechModel::create();
    model->setLevel(level), model->setBlevel(c.allowed), model->setSkillXp(xp);
    EXPECT_EQ(nextTechXp(1, *model), c.shownGoal) << level;
    addResearch(1, *model);
    EXPECT_EQ(LevelAndXp(model->getLevel(), model->getSkillXp()), c.after);
  }
}

TEST_F(Technology, ItsMeritIsPaidAfterABattle) {
  // Returns the credit gained by one raid. Protection is cleared afterwards so that the same enemy
  // can be raided again under equal conditions.
  const auto meritOfARaid = [&] {
    enemyBase({kLoneHeadquarters});
    army({{"c1", 20}});
    const int before = account()["u"]["credit"].asInt();
    attack();
    commander->dropAll();
    fightToTheEnd();
    wait(1);
    server().withAccount(enemy, [](Json::Value& d) { d["u"]["protect"] = 0; });
    return account()["u"]["credit"].asInt() - before;
  };
  const int plain = meritOfARaid();
  // The sole difference between the two raids, so the 2 extra credit come from this level.
  server().withAlliance(kOwn, [](Json::Value& alliance) { alliance["skill"]["s5"]["level"] = 1; });
  EXPECT_EQ(meritOfARaid(), plain + 2);
}

TEST_F(Technology, Looks) {
  contribute(500);
  server().withAlliance(kOwn, [](Json::Value& alliance) {
    alliance["skill"]["s1"]["level"] = 1, alliance["skill"]["s2"]["xp"] = 100;
    alliance["train"]["target"] = "s2";
    alliance["train"]["time"] = now() + 3000;
  });
  // The last tap opens what the outer check is named after; the inner checks take the views on the
  // way there.
  checkScreen("AllianceTechHelp", [&] {
    openResearch();
    checkNow("AllianceResearch");
    scrollTo("AllianceSkill_5");
    checkNow("AllianceResearchMiddle");
    scrollTo("AllianceSkill_8");
    checkNow("AllianceResearchEnd");
    press("AllianceTechDonate");
    checkNow("AllianceDonations");
    press("head_info.png");
  });
}

}  // namespace
