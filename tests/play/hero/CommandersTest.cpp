// The command centre: positions, books, points, break-throughs and fusion.
#include "Classes/ui/hero/DVCommandCenterTip.h"
#include "Classes/ui/hero/DVCommanderGetXP.h"
#include "Classes/ui/main/HudSlots.h"
#include "tests/play/hero/Heroes.h"

// Plays the command centre by touch on a prepared account and compares the game's own models with
// the requests that went out. Account edits such as roster, post and editHero come before the
// login that is to show them, and a test that needs a figure from the game first logs in twice.
// The small helpers walk the windows in a fixed order: the centre, a position, a hero's icon, then
// a button. Windows stay open between steps, so each step relies on where the one before it
// stopped. holdAnswers keeps the server's reply back, to look at the time in between.
class Commanders : public Heroes {
 protected:
  // The list shows the highest quality first: 102 to 105, the hall's hero, then the far ones.
  Commanders() {
    given.event = "a237", given.phase = "on";
    // roster puts the first hero of each hall at its post, so 101 and 201 are taken and 102 to 105
    // are free. Three free heroes share type o7, which refused twins, break-throughs and fusions
    // need; 105 is the odd one out.
    roster({{101, "o1"}, {102, "o7"}, {103, "o7"}, {104, "o7"}, {105, "o4"}, {201, "o13"}, {202, "o13"}});
  }
  // Needs the centre to be open with no window over it. It does not check the outcome: after a
  // refusal the choice stays open, and the test has to go on from there or call back.
  void appoint(int position, int id) {
    pressPosition(position), pick(id), press(Target("button_yellow.png").nth(0));
  }
  // Reaches the hero's page through the choice for position 1 without appointing anybody, so the
  // hero need not hold a post.
  void openCommander(int id) { openCenter(), pressPosition(1), pick(id), press("hero_attr"); }
  // Slot 1 lies at height 430 and any other number means the one at 230. A filled slot can be
  // filled again, which replaces its hero.
  void fillSlot(int slot, int id) {
    tap(designOrigin() + Point{150, slot == 1 ? 430.0f : 230.0f}), pick(id), press("confirm");
  }
  // Starts the fusion and answers its question. Where a refusal is expected, the tests press the
  // blue button alone, since no question follows.
  void fuse() { press("blue_button.png"), press("confirm"); }
  static HeroModel* at(int position) { return troops().getCommanderModel(position); }
};

TEST_F(Commanders, AreAppointedReplacedAndSentToRest) {
  logIn();
  // The troop is the one that 102's skill helps, and its damage is read before any appointment, as
  // the measure for the checks below.
  const SoldierModel* troop = troops().getSoldierModelWithName(hero(102)->getSkillTarget());
  const int plain = troop->getRealDamage();
  openCenter();
  appoint(1, 102);
  EXPECT_EQ(at(1), hero(102));
  EXPECT_GT(troop->getRealDamage(), plain);
  expect("heroName_o7");

  // 103 is of type o7 like 102 at position 1 and is turned down. The choice stays open, so 101 can
  // be tried in it next; he is refused because he stands at the hall.
  appoint(2, 103);
  expect("heroCanNotGoBattle6");
  pick(101), press(Target("button_yellow.png").nth(0));
  expect("heroCanNotGoBattle5");
  back();
  appoint(2, 105);
  // The same 103 is accepted now, because he takes the place of his twin instead of standing
  // beside him.
  appoint(1, 103);
  EXPECT_EQ(hero(102)->getStatus(), kHeroStSleep);
  pressPosition(1);
  press("action_rest");
  EXPECT_FALSE(at(1));
  EXPECT_LT(troop->getRealDamage(), plain * 1.05) << "only the other commander's gift is left";
  EXPECT_EQ(lastSent("hero.emptyCCByPo")["po"], 1);
  expectNothingLost();
}

TEST_F(Commanders, ChangePlacesWithTheHallsHeroFromEitherSide) {
  post(1, 102, "o7");
  logIn();
  openCenter();
  // 101 stands at the hall and 102 holds position 1, so this appointment is an exchange. The
  // second half makes the opposite exchange from the hall and must end where the test began.
  appoint(1, 101);
  EXPECT_EQ(troops().getAttackHeroModel("h1"), hero(102));
  expectNothingLost();
  openHall();
  pick(101);
  press("actionattack");
  EXPECT_EQ(at(1), hero(102));
  expectNothingLost();
}

TEST_F(Commanders, AreNotTrainedWithUraniumWithoutAHallOfTheirOwn) {
  // The heroes stay in the account and just the building goes, so the refusal can come from
  // nothing but the missing hall.
  editAccount([](Json::Value& d) { d["b"]["herohall"].removeMember("h1"); });
  logIn();
  openCommander(102), press("heroattr"), press("resourceupgrade");
  expect("needHeroBuilding");
  expectNo("upgradeNeedTime");
  EXPECT_TRUE(sent("hero.startUpgrade").empty());
}

TEST_F(Commanders, TheSkillForADarkTroopEndsWithThePost) {
  roster({{101, "o1"}, {102, "o11"}});
  // The id is text here and a number in the other tests. post takes a Json::Value and stores the
  // form it is given, so both forms are covered.
  post(1, "102", "o11");
  logIn();
  const SoldierModel* troop = troops().getSoldierModelWithName(hero(102)->getSkillTarget());
  // Stops the test if the skill helps another troop, as the effect read below would then prove
  // nothing.
  ASSERT_EQ(hero(102)->getSkillTarget(), "c101");
  EXPECT_GT(troop->getHeroEffectD(), 0);
  openCenter(), pressPosition(1), press("action_rest");
  EXPECT_EQ(troop->getHeroEffectD(), 0);
}

TEST_F(Commanders, APostThatNamesNoHeroIsEmpty) {
  // No hero of the roster has the id 999, so the position counts as empty although its entry
  // exists.
  post(1, 999, "o7");
  logIn();
  EXPECT_EQ(DVCommandCenterTip::create(true)->getCount(), 0);
  openCenter();
  appoint(2, 102);
  EXPECT_EQ(at(2), hero(102));
  // Appointing somebody at position 2 must leave the entry of position 1 as it was, unknown hero
  // included.
  EXPECT_EQ(troops().getCommanderConfig()["1"]["hid"], 999);
}

TEST_F(Commanders, GrowByBooksPointsAndBreakThroughs) {
  post(1, 102, "o7");
  editAccount([](Json::Value& d) {
    d["hero"]["jf"] = 60;
    d["g"]["heroXpBook"]["x2"]["1"] = 3;
    d["g"]["heroXpBook"].removeMember("x3");
  });
  logIn();
  // The bonus is read anew before each of the three ways to grow, so that a gain from one cannot
  // hide that another gave nothing.
  float bonus = troops().getCommanderAddEffect(1).def;
  openCommander(102);

  press("commandExpLevelUp");
  press("heroXpBook.x3_s.png"), press("alliance_right.png");
  expect("lackofexpbook");
  press("heroXpBook.x2_s.png"), press("alliance_right.png");
  expect("heroxpbookmaxnum");
  // Three books are held and the step back leaves two. Their 1000 points make 500 a book.
  press("alliance_left.png"), press("use");
  EXPECT_EQ(hero(102)->getXp(), 1000);
  EXPECT_GT(troops().getCommanderAddEffect(1).def, bonus);
  back();

  bonus = troops().getCommanderAddEffect(1).def;
  press("useintegral");
  // The second box is the one for defence, which the bonus and getAtrDefUpTimes check below.
  press(Target("gou_bg.png").nth(1));
  for (int i = 0; i < 4; ++i) press("alliance_right.png");  // 15, 45, 90 and no further
  // The choice has reached 90 points with 60 at hand, so confirm sends nothing. One step back
  // costs 45 and leaves 60 - 45 = 15.
  expect("commandintegralneed");
  press("confirm");
  EXPECT_TRUE(sent("hero.useJfUpAttr").empty());
  press("alliance_left.png"), press("confirm");
  EXPECT_EQ(hero(102)->getAtrDefUpTimes(), 2);
  EXPECT_EQ(troops().getJifen(), 15);
  EXPECT_GT(troops().getCommanderAddEffect(1).def, bonus);
  back();

  bonus = troops().getCommanderAddEffect(1).def;
  press("commandBreak"), press("addSolider.png");
  // The second tap on 103 takes him out again, so 104 alone is used up.
  pick(103), pick(104), pick(103), press("confirm");
  press("blue_button.png"), press("confirm");
  EXPECT_TRUE(hero(103));
  EXPECT_FALSE(hero(104));
  EXPECT_EQ(hero(102)->getBreakLevel(), 1);
  EXPECT_GT(troops().getCommanderAddEffect(1).def, bonus);
  expectNothingLost();
  // The break-through keeps the two steps that were bought with points.
  EXPECT_EQ(hero(102)->getAtrDefUpTimes(), 2);
}

TEST_F(Commanders, TheCrossOfAnInnerWindowClosesTheOneBehindItToo) {
  logIn();
  openCommander(102), press("useintegral"), closeWindow();
  expectNo("useintegral");

  logIn();
  // The choice is opened three times: twice it ends with confirm, the third time with the cross,
  // which has to take the break-through window along.
  openCommander(102), press("commandBreak"), press("addSolider.png"), pick(103), press("confirm");
  press("addSolider.png"), pick(104), press("confirm");
  press("addSolider.png"), closeWindow();
  expectNo("commandBreak");

  logIn();
  openCenter(), press("fusionHero"), fillSlot(1, 102);
  // Slot 1 already holds 102, so choosing him again brings a message and leaves the choice open
  // for the cross.
  tap(designOrigin() + Point{150, 430}), pick(102);
  expect("fusionHero_Selected");
  closeWindow();
  expectNo("fusionHero");
  EXPECT_TRUE(canPress("achievementIcon.png"));
}

TEST_F(Commanders, WithoutHeroesTheFusionLeadsToRecruiting) {
  roster({});
  logIn();
  openCenter(), press("fusionHero"), tap(designOrigin() + Point{150, 430});
  expect("noCommander");
  // This is the button of the third tier: the tags start at 100 for the first one, so the third
  // has 102.
  press("#102/3");
  expect("congratulation");
  press("besurerecruit");
  EXPECT_EQ(troops().allHeroseCount(), 1);
  expectNothingLost();
}

TEST_F(Commanders, AtTheTopThereIsNothingToGain) {
  editHero(102, [](Json::Value& record) {
    Json::Value& command = record["command"];
    // Level, experience, break-throughs and bought steps are all at their end, so each window has
    // its own refusal to show.
    command["lv"] = 60, command["xp"] = 10000000, command["bt"] = 5, command["bhn"] = 15,
    command["jft"]["atrAtk"] = 20;
  });
  // With this many points a refusal cannot be put down to a lack of them.
  editAccount([](Json::Value& d) { d["hero"]["jf"] = 5000; });
  logIn();
  openCommander(102);
  expect("MAX");
  EXPECT_EQ(experienceOf(hero(102)).percent, 100);
  press("commandExpLevelUp"), press("use");
  expect("heromaxxp");
  back(), press("commandBreak"), press("addSolider.png");
  expect("breakLvMax");
  back(), press("useintegral"), press("alliance_right.png");
  expect("jifenaddmaxnum");
}

TEST_F(Commanders, NoBookIsReadBeyondTheTopLevel) {
  editAccount([](Json::Value& d) { d["g"]["heroXpBook"]["x2"]["1"] = 5; });
  logIn();
  // The limit comes from the game's own model, which needs a login; the edited record then needs
  // the second one.
  const int top = hero(102)->getMaxXp();
  editHero(102, [top](Json::Value& record) {
    record["command"]["lv"] = troops().getMaxCommanderLevel() - 1, record["command"]["xp"] = top - 700;
  });
  logIn();
  openCommander(102), press("commandExpLevelUp"), press("heroXpBook.x2_s.png");
  press("alliance_right.png");
  // 700 points are missing. One book gives 500 and two give 1000, so the choice stops at two
  // although five are held, and three remain.
  expect("heroxpbookenough");
  press("use");
  expect("MAX");
  EXPECT_EQ(lastSent("hero.useHeroXpBook")["num"], 2);
  EXPECT_EQ(account()["g"]["heroXpBook"]["x2"]["1"], 3);
  expectNothingLost();
}

TEST_F(Commanders, ALateFusionUsesUpThePairThatWasSent) {
  logIn();
  openCenter(), press("fusionHero");
  fillSlot(1, 105);
  // 105 is the one free hero of type o4, so no partner can be offered for the second slot.
  tap(designOrigin() + Point{150, 230});
  expect("noCommanderBreak");
  // Changing slot 1 after slot 2 was filled is the way to an unequal pair, o4 with o7, which the
  // button then has to refuse.
  fillSlot(1, 102), fillSlot(2, 103), fillSlot(1, 105);
  press("blue_button.png");
  expect("fusionHero_SameHero");
  fillSlot(1, 102);
  EXPECT_TRUE(sees(Target("o7.jpg").nth(1))) << "the second hero stays in sight";

  const int souls = troops().getSoulNum();
  expectNo("0");  // as if there were none to be had
  holdAnswers(true);
  fuse();
  // The request for 102 and 103 is on its way while the slot changes to 104. The answer must
  // remove the pair that was sent and not the one on view.
  fillSlot(2, 104);
  press("blue_button.png");
  expect("fusionHero_wait");
  holdAnswers(false);
  expect("fusionHero_success");
  EXPECT_FALSE(hero(102) || hero(103));
  EXPECT_TRUE(hero(104));
  // Seven heroes less the pair, plus the new one.
  EXPECT_EQ(troops().allHeroseCount(), 6);
  EXPECT_GT(troops().getSoulNum(), souls);
  expectNothingLost();
}

TEST_F(Commanders, AFusionIsBookedAlsoWhenItsTabHasGone) {
  for (const bool reopened : {false, true}) {
    roster({{101, "o1"}, {12, "o7"}, {2, "o7"}});  // the text of one id contains another
    logIn();
    openCenter(), press("fusionHero");
    fillSlot(1, 12), fillSlot(2, 2);
    holdAnswers(true);
    fuse();
    EXPECT_FALSE(hero(12) || hero(2)) << "they could be sold, or trained for nothing";
    closeWindow();
    // The second round opens a fresh tab, which must know that a fusion is still under way. The
    // command centre is still selected, so its button is pressed without tapping the building.
    if (reopened) {
      press("action_commandercenter"), press("fusionHero");
      press("blue_button.png");
      expect("fusionHero_wait");
    }
    holdAnswers(false);
    expect("fusionHero_success");
    EXPECT_EQ(troops().allHeroseCount(), 2);
    EXPECT_FALSE(hero(12) || hero(2));
    expectNothingLost();
  }
}

TEST_F(Commanders, TheirWindowsLookRight) {
  post(1, 102, "o7");
  post(3, 202, "o13", "h2");
  checkScreen("CommandCenter", [&] {
    openOnHud(DVCommanderGetXP::cteate(500), hud::kPanel);
    wait(2.5);
    checkNow("CommanderXp");
    closeWindow(), press("commandCenter.cc");
    shot("CommanderTips/" + given.language);
    press("action_commandercenter"), press("head_info.png");
    checkNow("CommanderHelp");
    scrollTo("commandercontent4_1");
    checkNow("CommanderHelpEnd");
    closeWindow(), pressPosition(1);
    checkNow("CommanderChoose");
    press("hero_attr");
    checkNow("Commander");
    press("heroattr");
    checkNow("CommanderFighter");
    press("commanderatt"), press("commandExpLevelUp");
    checkNow("CommanderBooks");
    back(), press("useintegral"), press("alliance_right.png");
    checkNow("CommanderPoints");
    back(), press("commandBreak"), press("addSolider.png"), pick(103);
    checkNow("BreakChoose");
    press("confirm");
    checkNow("CommanderBreak");
    back(), back(), back(), press("fusionHero");
    fillSlot(1, 103), fillSlot(2, 104);
    checkNow("Fusion");
    press("blue_button.png");
    checkNow("FusionQuestion");
    press("confirm");
    wait(4);
    checkNow("FusionDone");
    press("CommandCenter");
  });
}

TEST_F(Commanders, AFullRosterAndAnEmptyOneLookRight) {
  std::vector<Hero> many{{1, "o1"}};
  // Even ids become o5 and odd ones o10, so the hero 12 posted below has the type his post names.
  for (int id = 2; id <= 13; ++id) many.push_back({id, id % 2 ? "o10" : "o5", 35});
  roster(many);
  // Has to follow roster, which sets this value to 0.
  editAccount([](Json::Value& d) { d["hero"]["window"]["jf"] = 8; });
  post(1, 12, "o5");
  given.width = 1422;
  logIn();
  openHall();
  checkNow("HeroHallFull");
  closeWindow(), openCenter(), press("o5.jpg");
  checkNow("CommanderChooseFull");
  expect("action_rest");

  given.width = 960;
  // roster does not touch the posts, so position 1 still names hero 12, who is gone now and counts
  // as nobody.
  roster({});
  checkScreen("CommandCenterEmpty", [&] {
    openCenter(), pressPosition(2);
    expect("noCommander");
    expect("recruitHeroTips");
    wait(4);
    press("fusionHero");
    checkNow("FusionEmpty");
    press("head_info.png");
    checkNow("FusionHelp");
    closeWindow();
    press("CommandCenter");
  });
}
