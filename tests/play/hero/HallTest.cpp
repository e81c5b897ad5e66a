// The hero hall: recruiting, the card, the roster, training and healing.
#include "Classes/core/DvGM.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/hero/HeroItemNode.h"
#include "Classes/ui/hero/RecruitHeroNode.h"
#include "backend/Upkeep.h"
#include "engine/scene/Touches.h"
#include "tests/play/hero/Heroes.h"

// Plays the hero hall by touch, from recruiting through training and healing to sale, and checks
// what each step costs. A test prepares heroes, wounds and stocks in the account, logs in, notes
// the figures it will compare, and then works through the windows. Prices are read before the step
// that pays them, since a sale removes the hero and training changes the next price. Besides the
// model, the tests count requests, because a double tap or a late reply may look right on screen
// and still have been paid twice. skip passes game time for jobs, and a second login shows what
// the server kept.
class Hall : public Heroes {
 protected:
  // 101 and 201 stand at their halls while 102 and 103 rest. That makes three near heroes for five
  // places, so two more can be kept.
  Hall() { roster({{101, "o1"}, {102, "o4"}, {103, "o7"}, {201, "o13"}}); }

  // Needs the recruiting tab. The button's name joins its tag and its tier: tier 3 is two above
  // the first tag, which gives "#102/3". It does not wait for the card.
  void recruit(int tier) {
    press("#" + std::to_string(RecruitHeroNode::kFirstMenuTag + tier - 1) + "/" + std::to_string(tier));
  }
  void openPage(int id) { openHall(), pick(id), press("hero_attr"); }
  // Takes effect with the next login. editHero looks in the first hall's list alone, so a hero of
  // the second hall cannot be wounded this way; a stray record would appear instead.
  void wound(int id) {
    editHero(id, [](Json::Value& record) { record["life"]["v"] = 100; });
  }
};

TEST_F(Hall, EveryTierTakesItsPriceAndItsHeroIsKeptOrSold) {
  // Amounts left out are 0 and are checked like the others, so a recruit paid in gold must leave
  // the uranium alone and the other way round.
  const struct {
    int tier;
    bool chooseGold = false, keep = false;
    int gold = 0, uranium = 0, points = 0;
  } cases[] = {
      {.tier = 1, .uranium = 400, .points = 5},
      {.tier = 1, .chooseGold = true, .keep = true, .gold = 30, .points = 5},
      {.tier = 2, .uranium = 2000, .points = 15},
      {.tier = 2, .chooseGold = true, .gold = 120, .points = 15},
      {.tier = 3, .keep = true, .gold = 360, .points = 45},
  };
  logIn();
  openHall();
  press("recruitHero");
  for (const auto& each : cases) {
    SCOPED_TRACE(each.tier);
    // Taken again in every round, so each recruit is judged by the difference it makes.
    const int hadGold = gold(), hadUranium = uranium(), points = troops().getJifen(),
              souls = troops().getSoulNum(), heroes = troops().allHeroseCount();
    if (each.chooseGold) press(tag(RecruitHeroNode::kGoldBox + each.tier));
    recruit(each.tier);
    expect("congratulation");
    // Read while the card still shows the hero, as the sale takes him away.
    const int worth = salePrice(HeroItemNode::shared()->getHero());
    EXPECT_GE(HeroItemNode::shared()->getHero()->getHeroP(), each.tier);
    each.keep ? press("besurerecruit") : (press("conversionsoul"), press("confirm"));
    EXPECT_EQ(hadGold - gold(), each.gold);
    EXPECT_EQ(hadUranium - uranium(), each.uranium);
    EXPECT_EQ(troops().getJifen() - points, each.points);
    EXPECT_EQ(troops().getSoulNum() - souls, each.keep ? 0 : worth);
    EXPECT_EQ(troops().allHeroseCount() - heroes, each.keep);
  }
  expect("1/5");
  expect("1/2");
  // The two heroes kept above fill the last two of the five places, so this sixth try is refused
  // before a request goes out, and the count below stays at the five cases.
  recruit(3);
  expect("maxheroNumTip");
  EXPECT_EQ(sent("hero.recruitHero").size(), 5u);
  expectNothingLost();
}

TEST_F(Hall, AHeroWearsTheSignOfHowHeFights) {
  logIn();
  for (const auto& [id, sign] : {std::pair{101, "icon_melee.png"}, {201, "icon_remote.png"}}) {
    Texts shown;
    // Collects the picture names of the icon's direct children, skipping those that are no sprite
    // or have no frame. The sign must occur exactly once.
    for (Node* part : addHeroIcon(Node::create(), hero(id), kHeroLvFighter, {})->children())
      if (auto* sprite = dynamic_cast<Sprite*>(part); sprite && sprite->frame())
        shown.push_back(sprite->frame()->name);
    EXPECT_EQ(std::ranges::count(shown, sign), 1) << sign;
  }
}

TEST_F(Hall, ADoubleTapThatKeepsAHeroRecruitsNoOther) {
  logIn();
  openHall();
  press("recruitHero");
  recruit(1);
  const Point edge = placeOf("besurerecruit") - Point{85, 0};  // over the button of the second tier
  // Both fingers land before a frame has passed. The first closes the card, and the second must
  // not reach the tier's button that lies beneath it.
  for (int finger : {0, 1}) Touches::shared().began(finger, edge), Touches::shared().ended(finger, edge);
  wait(1);
  expectNo("congratulation");
  EXPECT_EQ(sent("hero.recruitHero").size(), 1u);
}

TEST_F(Hall, MissingUraniumIsBoughtUntilTheDaysLimit) {
  // The price of 400 leaves 100 uranium missing, which is offered for 15 gold: 40 - 15 = 25. The
  // limit of one stops the next recruit, and the third tier's 360 gold is more than the 25 left.
  editAccount([](Json::Value& d) { d["u"]["rc"] = 300, d["u"]["gold"] = 40, d["hero"]["limit"]["m1"] = 1; });
  logIn();
  openHall();
  press("recruitHero");
  recruit(1);
  press("15");
  press("besurerecruit");
  EXPECT_EQ(gold(), 25);
  EXPECT_EQ(uranium(), 0);
  recruit(1);
  expect("heroRecruit_1");
  recruit(3);
  expect("buyGoldInShop");
  EXPECT_EQ(sent("hero.recruitHero").size(), 1u);
  expectNothingLost();
}

TEST_F(Hall, WithoutCommandersTheTiersHaveOnePriceAndNoLimit) {
  // A limit of 0 would leave no recruit for the day. That one goes through shows that limits do
  // not count while there is no command centre.
  editAccount([](Json::Value& d) { d["hero"]["limit"]["m1"] = 0; });
  logIn();
  game()->setCommandCenterMaxLv(0);
  const int had = uranium();
  openHall(), press("recruitHero"), recruit(1);
  press("commandBasic");
  expect("waitForOpen");
  press("besurerecruit");
  // With a single price there is no choice of payment, so the request carries an empty one.
  EXPECT_EQ(lastSent("hero.recruitHero")["payType"], "");
  EXPECT_EQ(uranium(), had - 400);
  expectNothingLost();
}

TEST_F(Hall, ARecruitWaitsForHisReplyAndOutlivesHisTab) {
  logIn();
  openHall();
  press("recruitHero");
  holdAnswers(true);
  recruit(3);
  // The first tier's button is locked too while the recruit of the third is on its way. The lock
  // must outlast the tab, as the reopened one is asked the same below.
  EXPECT_FALSE(canPress("#100/1"));
  closeWindow();
  press("action_commander"), press("recruitHero");
  EXPECT_FALSE(canPress("#100/1")) << "he would be paid twice";
  holdAnswers(false);
  expect("congratulation");
  press("besurerecruit");
  EXPECT_TRUE(canPress("#100/1"));
  EXPECT_EQ(troops().allHeroseCount(), 5);
  expectNothingLost();
}

TEST_F(Hall, AFinishedHallBringsItsFirstHero) {
  // With a hero of the second hall alone, the first hall has no list of heroes.
  roster({{201, "o13"}});
  editAccount([](Json::Value& d) {
    d["hero"]["d"]["h1"].removeMember("at");  // the player has never had a hero of this hall
    for (const backend::Building& each : backend::buildings(d))
      if (each.category == "herohall" && each.name == "h1")
        backend::beginJob(support::tables(), d, each, backend::kConstruction, now(), 30);
  });
  logIn();
  press("herohall.h1"), press("action_info");
  expect("heroName_o1");  // shown as an example, while there is none
  closeWindow();
  skip(40);
  ASSERT_TRUE(troops().getAttackHeroModel("h1"));
  expectNothingLost();
}

TEST_F(Hall, HeroesRestChangePlacesAreSoldAndGetRoom) {
  logIn();
  openHall();
  const Point second = iconMiddle(102);
  drag(second - Point{0, 30}, second + Point{0, 30});  // chooses nobody, although the grid runs sideways
  // The drag has chosen nobody, so this still concerns 101, who stands at the hall and was shown
  // first.
  press("action_rest");
  EXPECT_EQ(hero(101)->getStatus(), kHeroStStandby);
  expect("action_standby");
  // Choosing 102 and then 101 again shows that the last choice counts.
  pick(102), pick(101), press("actionattack");
  EXPECT_EQ(hero(101)->getStatus(), kHeroStAttack);
  pick(102);
  press("actionattack");
  EXPECT_EQ(troops().getAttackHeroModel("h1"), hero(102));
  // A hero who was replaced sleeps, while one sent to rest by the button above is on standby.
  EXPECT_EQ(hero(101)->getStatus(), kHeroStSleep);

  // Added up before the sale, because 103 cannot be asked for his price afterwards.
  const int souls = troops().getSoulNum() + salePrice(hero(103));
  press(Target("build_cancel.png").nth(0));
  const Point confirm = placeOf("confirm");
  for (int finger : {0, 1})
    Touches::shared().began(finger, confirm), Touches::shared().ended(finger, confirm);
  wait(0.3);
  EXPECT_FALSE(hero(103));
  EXPECT_EQ(troops().getSoulNum(), souls) << "two taps in one frame sell once";
  expect(amountText(souls));

  // The sign is no button, so it is tapped by its place. The purchase raises the near places from
  // five to six.
  tap(placeOf("HeroVipOpenNeed"));
  press("confirm");
  EXPECT_EQ(troops().getMaxNearHeroNum(), 6);
  closeWindow();
  wait(5);
  expectNothingLost();
}

TEST_F(Hall, AMovedHallStaysWhereItIsWhenItsHeroChanges) {
  // Takes the other buildings away, apart from the headquarters, so that nothing stands in the way
  // of the drag.
  editAccount([](Json::Value& d) {
    for (const std::string& category : json::members(d["b"]))
      if (category != "basement" && category != "herohall") d["b"].removeMember(category);
  });
  logIn();
  press("herohall.h1");
  const Point place = placeOf("herohall.h1");
  drag(place, place - Point{0, 120});
  // Asks the shown base each time, since the login below builds it anew and an old pointer would
  // not do.
  const auto cell = [] { return shownBody()->building("herohall", "h1")->getUnitPosition(); };
  const Point moved = cell();
  press("action_commander");
  pick(102), press("actionattack"), closeWindow();
  logIn();
  EXPECT_EQ(cell(), moved);
  // Changing the hero must not send the hall's place again, so the drag accounts for the single
  // request.
  EXPECT_EQ(sent("user.moveBuild").size(), 1u);
}

TEST_F(Hall, AHerosPageSellsHimAndLeadsToThePrivileges) {
  logIn();
  openPage(103);
  const int souls = troops().getSoulNum() + salePrice(hero(103));
  press("conversionsoul"), press("confirm");
  EXPECT_FALSE(hero(103));
  expect(amountText(souls));

  // The sale has closed the page and left the hall open, so the next hero can be picked at once.
  pick(102), press("hero_attr"), press("soulupgrade");
  press("vip_" + std::to_string(ownAccount()->getVipLevel()) + ".png");
  expect("curVipLevel");
  closeWindow();
  EXPECT_TRUE(canPress("achievementIcon.png")) << "the hall has closed behind it";
  expectNothingLost();
}

TEST_F(Hall, ANewHeroIsSoldOnceAndTheOneWhosePageLiesBeneathStays) {
  logIn();
  openHall();
  press("recruitHero");
  holdAnswers(true);
  recruit(3);
  // Opens the page of 103 while the recruit is pending, so that the new hero's card comes to lie
  // above it.
  press("myHero"), pick(103), press("hero_attr");
  holdAnswers(false);
  expect("congratulation");
  // The price is that of the hero on the card. Were 103 sold in his place, the sum and the check
  // for 103 would both fail.
  const int souls = troops().getSoulNum() + salePrice(HeroItemNode::shared()->getHero());
  press("conversionsoul");
  pressTwice("confirm");
  EXPECT_TRUE(hero(103));
  EXPECT_EQ(troops().getSoulNum(), souls);
  EXPECT_EQ(sent("hero.sellHero").size(), 1u);
  expectNothingLost();
}

TEST_F(Hall, AHealingThatEndsUnderTheOpenPageShowsTheChoicesAgain) {
  wound(101), wound(102);
  logIn();
  openHall(), pick(101);
  press("action_repair");
  pick(102), press("hero_attr");
  // The healing of 101 ends under the page of 102, whose own turn begins then; the three seconds
  // more let the change come through.
  skip(hero(101)->getRepairLeftTime() + 3);
  expect("repairtime");
  skip(hero(102)->getRepairLeftTime() + 3);
  expect("soulupgrade");
  expectNothingLost();
}

TEST_F(Hall, AHeroBeyondItsPlacesIsShownAndNoneIsRecruited) {
  // The roster is written into the account directly, so it can hold six near heroes where the hall
  // has five places. The sixth must remain usable.
  roster({{101, "o1"}, {102, "o4"}, {103, "o7"}, {104, "o7"}, {105, "o7"}, {106, "o7", 1}});
  logIn();
  ASSERT_EQ(troops().getMaxNearHeroNum(), 5);
  openHall(), press("recruitHero"), recruit(3), expect("maxheroNumTip");
  press("myHero"), pick(106), press("actionattack");
  EXPECT_EQ(troops().getAttackHeroModel("h1"), hero(106));
}

TEST_F(Hall, TrainingBySoulsByTimeByGoldAndCancelled) {
  logIn();
  openPage(102);
  // Worked out before the training, as the price belongs to the present level.
  const int souls = troops().getSoulNum() - soulsForNextLevel(hero(102));
  press("soulupgrade");
  press("button_yellow.png");
  EXPECT_EQ(hero(102)->getLevel(), 6);
  EXPECT_EQ(troops().getSoulNum(), souls);
  expect(amountText(hero(102)->getS()));

  // Needs the hero's page to be open and leaves it there with the training running.
  const auto start = [&] { press("resourceupgrade"), press("button_yellow.png"), expect("action_complete"); };
  start();
  // The cancelled training leaves the hero at level 6, so the next start, which runs its full
  // time, brings him to 7.
  press("cancel");
  press("confirm");
  expect("soulupgrade");
  start();
  skip(hero(102)->getUpgradeLeftTime() + 2);
  expect("soulupgrade");
  EXPECT_EQ(hero(102)->getLevel(), 7);
  start();
  // The first press asks for gold and the second agrees to it, which takes him from 7 to 8 without
  // waiting.
  press("button_yellow.png");
  press("button_yellow.png");
  EXPECT_EQ(hero(102)->getLevel(), 8);
  back();
  expect("8");
  expectNothingLost();
}

TEST_F(Hall, GoldForUraniumIsTakenOnlyWhenTheTrainingStarts) {
  // No uranium makes each training ask for gold, and a single builder makes the second one wait
  // for the first.
  editAccount([](Json::Value& d) { d["u"]["rc"] = 0, d["u"]["workers"] = 1; });
  logIn();
  const int had = gold();
  const auto train = [&](int id) {
    pick(id), press("hero_attr"), press("resourceupgrade"), press("button_yellow.png");
    expect("goldTurnResource");
    press("button_yellow.png");
  };
  openHall();
  train(102);
  const int left = gold();
  EXPECT_LT(left, had);
  back();
  train(103);
  expect("comepleteBuidingUseGold");  // the only builder is busy
  closeWindow();
  // The gold for the uranium was agreed to, but the training did not start, so nothing may have
  // been taken.
  EXPECT_EQ(gold(), left);
  expectNothingLost();
}

TEST_F(Hall, TheWoundedHealInTurnOrForGold) {
  for (int id : {101, 102, 103}) wound(id);
  logIn();
  openHall();
  // The hall's hero is wounded and may not be sent to rest.
  press("action_rest");
  expect("blood_not_full");
  pick(103);
  press("action_repair");
  expect("hero_repairing");
  press("hero_attr");
  const int had = gold();
  press("button_yellow.png");
  press("button_yellow.png");
  EXPECT_LT(gold(), had);
  EXPECT_TRUE(hero(103)->checkBloodIsFull());
  wait(2);
  // Gold finished 103 ahead of the others, so the turn goes to the hall's hero and after him to
  // 102.
  EXPECT_EQ(troops().getRepairingHeroModel("h1"), hero(101));
  skip(hero(101)->getRepairLeftTime() + 100);
  EXPECT_EQ(troops().getRepairingHeroModel("h1"), hero(102));
  expectNothingLost();
}

TEST_F(Hall, GameAndServersHealHeroesOfOneLevelInOneOrder) {
  roster({{101, "o1"}, {102, "o1"}, {99, "o1"}, {103, "o4"}});
  for (const int id : {101, 102, 99, 103}) wound(id);
  // A start time makes 101 the one being healed, so the order of the other three is what the test
  // sees.
  editHero(101, [](Json::Value& record) { record["life"]["t"] = now(); });
  logIn();
  // 103 comes first for his type, not his number. 99 and 102 are alike, so the id decides, and as
  // a number: compared as text, "102" would come before "99".
  for (const int next : {103, 99, 102}) {
    skip(troops().getRepairingHeroModel("h1")->getRepairLeftTime() + 60);
    EXPECT_EQ(troops().getRepairingHeroModel("h1"), hero(next));
    expectNothingLost();
    // The login takes the order from the server, which must name the same hero as the game did by
    // itself.
    logIn();
    EXPECT_EQ(troops().getRepairingHeroModel("h1"), hero(next));
  }
}

TEST_F(Hall, FrequentRequestsDoNotSlowTheHealing) {
  editHero(101, [](Json::Value& record) { record["life"]["v"] = 100, record["life"]["t"] = now(); });
  logIn();
  // One request a second for a minute: if each rounded the healed part down, the losses would add
  // up to a difference.
  for (int second = 0; second < 60; ++second) NetAPI::shareInstance()->updatestatusBySp(false, 0), skip(1);
  expectNothingLost();
}

TEST_F(Hall, AHeroComesHomeHurtAndTheCommandersWiser) {
  enemy = "neighbour6";
  army({{"h1", 1}, {"c4", 6}});
  post(1, 102, "o4");
  logIn();
  enter(enemyId());
  expect("noConfigCommander");
  checkNow("HeroBattle");
  dropAll({"h1", "c4"});
  fight(45);
  // The fight may have ended by itself within the 45 seconds; giving up is for the case that it
  // has not.
  if (!report()) giveUp();
  awaitReport();
  press("integralIcon.png");
  wait(2.5);
  checkNow("CommanderXp");
  const int experience = hero(102)->getXp();
  EXPECT_GT(experience, 0);
  closeWindow();
  travelBy("battle.goHome");
  // The journey home loads the account again, so the experience must be neither lost nor given
  // twice.
  EXPECT_EQ(hero(102)->getXp(), experience);
  openHall();
  expect("hero_repairing");
  EXPECT_FALSE(hero(101)->checkBloodIsFull());
  expectNothingLost();
}

TEST_F(Hall, ItsWindowsLookRight) {
  roster({{101, "o1"}, {102, "o4"}, {103, "o12"}, {201, "o20"}});
  // Needed for the pictures of a hurt hero and of his healing, further down the walk.
  wound(102);
  checkScreen("HeroHall", [&] {
    openPage(103);
    checkNow("HeroPage");
    press("commander_up_icon.png");
    expect("defend");
    shot("HeroSkill/" + given.language);
    tap({600, 280}), press("soulupgrade");
    checkNow("HeroSouls", {"saleIcon.png"});
    back(), press("resourceupgrade");
    checkNow("HeroUranium");
    press("button_yellow.png");
    checkNow("HeroTraining");
    back(), pick(102), press("hero_attr");
    checkNow("HeroHurt");
    press("action_repair");
    checkNow("HeroHealing", {"saleIcon.png"});
    back(), press("head_info.png");
    checkNow("HeroHelp");
    closeWindow(), press("recruitHero");
    checkNow("HeroRecruit");
    recruit(3);
    wait(6);
    checkNow("HeroCard");
    press("commandCombat");
    wait(4);
    checkNow("HeroCardCombat");
    press("besurerecruit"), closeWindow();
    // The second hall has the one hero 201, which gives the picture of a hall of one.
    press("herohall.h2"), press("action_info");
    checkNow("HeroInfo");
    closeWindow(), press("action_upgrade");
    checkNow("HeroUpgrade");
    closeWindow(), press("action_commander");
    checkNow("HeroHallOfOne");
    closeWindow(), openHall();
  });
}
