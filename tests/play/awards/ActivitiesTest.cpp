/*
 * Plays through the guide, the elite stages, the chests event and the expedition map. As a rule a
 * test edits the stored account, logs in so that the game takes the change over, and then presses
 * its way to the window from the message centre or the HUD. Awards are measured as differences in
 * the player's own figures around the claim, often with a double press that must pay once. The
 * chest and expedition windows are also handed made-up replies, so that their pages can be checked
 * without a matching state on the server.
 */
#include "Classes/ui/army/TrainingUICtrl.h"
#include "Classes/ui/events/DVChestUIController.h"
#include "Classes/ui/events/DVGuideNode.h"
#include "Classes/ui/events/ExpeditionUIController.h"
#include "tests/play/Numbers.h"
#include "tests/play/awards/Awards.h"

namespace {

class Activities : public Awards {
 protected:
  // Marks a step of the guide as done but not yet rewarded; call it before logging in.
  void pending(const char* step) {
    editAccount([&](Json::Value& d) { d["fun"]["guide"][step] = true; });
  }
  // Drags the list until the card's button is in reach, giving up after 20 drags. The button is
  // pressed twice to show that a step is taken once, and the message centre must have made way for
  // the feature.
  void start(DVGuideNode::Feature feature) {
    openCentre("guide");
    const Target button = "#204/" + std::to_string(feature);  // the page has the tag of one of its buttons
    for (int i = 0; i < 20 && !canPress(button); ++i) drag({700, 100}, {700, 300}, 1), wait(1);
    pressTwice(button);
    EXPECT_FALSE(onHud(hud::kMessageCentre));
  }
  void withoutFeatureBuildings() {
    for (const char* category : {"bastion", "commandCenter", "missilebase", "herohall"}) without(category);
  }
  void openChests() { press(tag(hud::kChestMenu)); }
};

}  // namespace

TEST_F(Activities, TheGuidesStepsAreTakenOnce) {
  pending("f1"), pending("f2");
  logIn();
  const int credit = own()->getCredit();
  start(DVGuideNode::kTransformation);
  ASSERT_TRUE(TrainingUICtrl::shared());
  EXPECT_TRUE(TrainingUICtrl::shared()->getIsTransformNode());
  closeWindow();
  start(DVGuideNode::kEquipment);
  // Both steps together pay 1500. With neither pending any more, the guide's tab has to be gone
  // from the message centre.
  EXPECT_EQ(own()->getCredit() - credit, 1500);
  expectNothingLost();
  press(tag(hud::kMessagesMenu));
  expectNo("guide");
}

TEST_F(Activities, TheGuidesCardsPlaceTheirBuildings) {
  withoutFeatureBuildings();
  without("techcenter"), pending("f2");
  logIn();
  using Guide = DVGuideNode;
  for (const auto& [feature, kind] : {std::pair{Guide::kBastion, "bastion.b1"},
                                      {Guide::kTransformation, "techcenter.tc1"},
                                      {Guide::kCommanders, "commandCenter.cc"},
                                      {Guide::kMissiles, "missilebase.m1"},
                                      {Guide::kMeleeHero, "herohall.h1"},
                                      {Guide::kRangedHero, "herohall.h2"}}) {
    // With the building missing, the card puts a new one in the player's hand instead of opening a
    // window. No reward may be asked for on the way, though f2 is pending.
    start(feature);
    expect("build_cancel.png");
    EXPECT_EQ(game()->getLightBuilding()->kindKey(), kind);
  }
  EXPECT_TRUE(sent("fun.getFunStepGuild").empty());
}

TEST_F(Activities, AnEliteStagePaysItsCardAndCountsAttacks) {
  // The c4 win the first attack; the c1 are kept for the two later ones, which drop one each.
  army({{"c4", 25}, {"c1", 3}});
  makeRoomForLoot();
  logIn();
  const int credit = own()->getCredit(), orders = own()->getOrder();
  openCentre("advancedBattlefield");
  expect(tr("advancedBattlefieldCount", 3));
  expectNo("AdvanceBattleField_myTime");
  pressTwice("replay.attack");
  arrive();
  dropAll({"c4"});
  awaitReport();
  expect("200");
  const int metal = numberIn(textOf(tag(Hud::kGainRa)));
  travelBy("battle.goHome");
  EXPECT_EQ(own()->getCredit() - credit, 200);
  EXPECT_EQ(own()->getRa(), 20000 + metal);
  EXPECT_EQ(orders - own()->getOrder(), 1);
  // The first attack leaves 2 of 3. Each pass finds the count it expects, attacks and logs in
  // again in the middle of the fight, so after the passes with 2 and 1 the next press is refused.
  for (int left = 2; left > 0; --left) {  // leaving the game in the middle saves no attack
    openCentre("advancedBattlefield");
    expect("AdvanceBattleField_myTime");
    checkNow("EliteWon");
    expect(tr("advancedBattlefieldCount", left));
    travelBy("replay.attack");
    choose("c1"), tap(ground(0, 23));
    fight(35);
    logIn();
  }
  openCentre("advancedBattlefield");
  press("replay.attack");
  expect("Numberusedup");
}

TEST_F(Activities, AnOrderThatHasComeBackCountsWithoutTheAttackMenu) {
  constexpr int kAlmostAnOrder = 595;  // seconds
  editAccount([](Json::Value& d) { d["u"]["order"] = 0, d["u"]["lastUseorder"] = now() - kAlmostAnOrder; });
  logIn();
  // 595 seconds have passed at login and 605 after the skip, so the order returns while the base
  // is open, with no window to count it.
  skip(10);
  openCentre("advancedBattlefield");
  press("replay.attack");
  waitUntil([] { return DvGM::shared()->getCurPlace() == kPlaceStage; });
}

TEST_F(Activities, EliteStagesAreRefusedToThoseWhoAreNotReady) {
  army({});
  editAccount([](Json::Value& d) { d["u"]["order"] = 0, d["u"]["lastUseorder"] = now(); });
  logIn();
  openCentre("advancedBattlefield");
  press("replay.attack");
  expect("lacksoldiers");
  // With a population the lack of soldiers no longer stops the attack, so the missing order does.
  // The last login tests the headquarters, at level 4 where 5 is needed.
  own()->setPopulation(1);
  press("replay.attack");
  EXPECT_TRUE(onHud(hud::kDialog));
  editAccount([](Json::Value& d) { (*d["b"]["basement"]["basement"]["_ab"].begin())["level"] = 4; });
  logIn();
  openCentre("advancedBattlefield");
  press("replay.attack");
  expect("needBasementLevel5");
}

TEST_F(Activities, RobbedChestsEarnTheGoldOnce) {
  army({{"c4", 20}});
  makeRoomForLoot();
  logIn();
  openChests();
  expect(tr("chest_count", 2));
  EXPECT_FALSE(canPress("getAward"));
  closeWindow();
  weakenOpponents();
  for (int i = 0; i < 2; ++i) {
    raid();
    dropAll({"c4"});
    awaitReport();
    // Refilled before going home, so that the next raid again finds its 20 c4. The two raids lift
    // the count from 2 to 6, which unlocks the award.
    army({{"c4", 20}});
    travelBy("battle.goHome");
  }
  const int gold = own()->getGold();
  openChests();
  expect(tr("chest_count", 6));
  pressTwice("getAward");
  EXPECT_EQ(own()->getGold() - gold, 100);
  expectNothingLost();
  openChests();
  expect("alreadyGetAward");
}

TEST_F(Activities, TheChestsEventEndsAlsoForABaseWithoutChests) {
  given.event = "a225", given.phase = "open";
  logIn();
  // Takes the chests out of the base, and the second login then has to work out the end of the
  // event without them.
  editAccount([](Json::Value& d) { d["b"]["box"]["b1"]["_ab"] = Json::objectValue; });
  game()->setChestET(0);
  logIn();
  openChests();
  expect("chestScroll_title_4");
}

TEST_F(Activities, TheChestWindowOpensOnThePageOfTheDay) {
  logIn();
  holdAnswers(true);
  // The page follows from the time left: 20 hours give the fourth, 50 the third, 120 the second.
  // The server's own answers are held back so that they cannot replace the reply handed over here.
  for (const auto& [hoursLeft, page] : {std::pair{20, 4}, {50, 3}, {120, 2}}) {
    game()->setChestET(now() + hoursLeft * 3600);
    openChests();
    DVChestUIController::shared()->reloadChest(
        json::parse(R"({"d":{"first":false,"reward":{"r":[7,{"name":[]}]}}})"));
    expect("chestScroll_title_" + std::to_string(page));
    EXPECT_EQ(sees("Btn_right.png"), page != 4);
    closeWindow();
  }
  holdAnswers(false);
  wait(1);
}

TEST_F(Activities, Looks) {
  given.event = "a230", given.phase = "on";
  withoutFeatureBuildings();
  pending("f1"), pending("f2");
  checkScreen("ChestTip", [&] {
    openCentre("guide");
    for (int card = 1; card <= 7; ++card)
      checkNow("Guide" + std::to_string(card)), drag({700, 70}, {700, 480}, 2), wait(1);
    scrollTo("FullSpeedUpgrade"), press("FullSpeedUpgrade");
    checkNow("FullSpeed");
    scrollTo("advancedBattlefield"), press("advancedBattlefield");
    checkNow("Elite");
    press("head_info.png");
    checkNow("EliteHelp");
    press("confirm"), closeWindow();
    openChests();
    for (int page = 1; page < 4; ++page)
      checkNow("Chests" + std::to_string(page)), press("Btn_right.png"), wait(1.5);
    checkNow("Chests4");
    tap(placeOf("LV3"));
    expect("user.randDiamond");
    shot("chest-tip");
    tap({60, 60});
    expectNo("user.randDiamond");
  });
}

TEST_F(Activities, TheExpeditionMapShowsItsBasesAndLeadsIntoABattle) {
  checkScreen("Expedition", [&] {
    Json::Value reply;
    for (int base = 1; base <= 15; ++base)
      reply["d"]["team"][std::to_string(base)]["blevel"] = 1 + base * 3 / 5;
    ExpeditionUIController* window = ExpeditionUIController::create();
    openOnHud(window, hud::kPanel);
    window->reloadData(reply);
    press("basement.basement_3.png");
  });
  press("replay.attack");
  EXPECT_TRUE(game()->getIsExpendition());
}
