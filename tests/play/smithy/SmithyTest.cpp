/*
 * Plays the smithy through its buttons and cells: putting pieces on, strengthening them, joining
 * gems, and going to other windows and back. Pieces and gems that a test needs are written into
 * the account before it logs in. Results are then read on the screen, in the player's models and
 * in the requests that were sent. Where timing matters, holdAnswers(true) comes before the order,
 * so that windows can be closed or changed while it is under way, and holdAnswers(false) lets the
 * answer in.
 */
#include "tests/play/smithy/Smithy.h"

#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/army/SoldierModel.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/ui/army/smithy/SmithDiamondNode.h"
#include "engine/base/Text.h"
#include "engine/scene/Touches.h"
#include "engine/system/Notifications.h"

namespace {

using backend::Trouble;

// --- Equipping

TEST_F(Smithy, APieceIsPutOnReplacedTakenOffAndSold) {
  // The ids are 1, 2 and 3 in this order, with the levels 2, 5 and 1. A worn piece leaves the grid
  // and the others move up, which is why cell 0 holds piece 2, then 1, then 3 in the course of the
  // test.
  own({{"sd11", 2}, {"sd12", 5}, {"sl11"}});
  logIn();
  open();
  expect("noEquipToSmith");
  press("bag");
  tapCell(1);  // the higher level stands first
  press("equip_action");
  EXPECT_EQ(wornBy(1), "1---");
  const SoldierModel* troop = outfit::troop(1);
  tapCell(0);
  press("equip_action");
  EXPECT_EQ(wornBy(1), "2---");
  expect(formatText("%d+%d", troop->getPerSecondDamage(), troop->getAddPerSecondDamage()));

  // The price has to be read before the sale, because afterwards there is no piece to ask.
  const int before = credit(), price = outfit::piece("1")->getSellCredit();
  tapCell(0);  // the one it replaced
  press("changeCredit");
  press("confirm");
  EXPECT_EQ(piece(1), "gone");
  EXPECT_EQ(credit(), before + price);
  expectNo("changeCredit");

  tapCell(0);
  press("equip_action");
  press(slot(1));
  // A worn piece can be taken off but offers no sale.
  expectNo("changeCredit");
  press("takeOff");
  EXPECT_EQ(wornBy(1), "--3-");
  expectNothingLost();
  EXPECT_EQ(wornBy(1), "--3-");
}

TEST_F(Smithy, WhatDoesNotFitIsRefused) {
  // Each piece fails for its own reason: "sd21" asks for more than the troop's level 3, and "td11"
  // is of a kind that this troop does not wear.
  own({{"sd21"}, {"td11"}});
  logIn();
  openBag();
  tapCell(0);
  press("equip_action");
  expect("Insufficient_Soldier_Level");
  tapCell(1);
  press("equip_action");
  expect("canNotEquip");
  expect("changeCredit");  // the card stays
  press("bestEquip");
  expect("noEquip");
  EXPECT_TRUE(sent("user.useEquipment").empty());
}

TEST_F(Smithy, TheBestPiecesAreThoseWithTheHighestBonusThatTheTroopCanCarry) {
  // Piece 2 wins over piece 1 in spite of its lower level, and piece 3 is passed over. The worn 4
  // stays against its equal 5, and 6 is taken before its equal 7. Piece 8 is not for this troop,
  // so the second slot stays empty: "2-46".
  own({{"sd11", 3}, {"sd12"}, {"sd24"}, {"sl11", 4, true}, {"sl11", 4}, {"ss11"}, {"ss11"}, {"tdf14"}});
  logIn();
  openBag();
  press("bestEquip");
  EXPECT_EQ(wornBy(1), "2-46");
  press("bestEquip");
  // One request each for pieces 2 and 6. The worn piece 4 is not sent again, and the second press
  // adds nothing.
  EXPECT_EQ(sent("user.useEquipment").size(), 2u);
  expectNo("noEquip");
  expectNothingLost();
  EXPECT_EQ(wornBy(1), "2-46");
}

TEST_F(Smithy, TheStripChoosesTheTroopUnlessItIsLockedOrTheCardIsOpen) {
  own({{"sd11"}});
  logIn();
  outfit::troop(9)->setIsUnlock(false);
  openBag();
  // Both places are noted before a card opens, so that the later taps go to the same spots
  // whatever lies above them.
  const Point locked = placeOf("c9_s.png"), second = placeOf("c2_s.png");
  tap(locked);
  tapCell(0);
  // With the card open this tap closes it and does no more: the first troop stays chosen.
  tap(second);
  expectNo("equip_action");
  expect("soldiers.name.c1");
  // A finger that slips by 20 still chooses the troop.
  drag(second, second + Point{0, 20});
  expect("soldiers.name.c2");
  tapCell(0);
  press("equip_action");
  EXPECT_EQ(lastSent("user.useEquipment")["owner"], "soilders.c2");
}

TEST_F(Smithy, ASecondFingerDoesNotChangeTheTroopUnderAnOpenCard) {
  own({{"sd11", 1, true}});
  logIn();
  openBag();
  Touches& fingers = Touches::shared();
  const Point other = placeOf("c2_s.png");
  // This finger comes down on the second troop before the card opens and goes up while it is open.
  // Had it changed the troop, the card of the first one would act on the second.
  fingers.began(1, other);
  press(slot(1));
  fingers.ended(1, other);
  expect("soldiers.name.c1");
  press("takeOff");
  EXPECT_EQ(wornBy(1), "----");
  expectNothingLost();
}

TEST_F(Smithy, GoldTakenForAPieceMeanwhileBuysNoName) {
  own({{"sd11", 3, true}});
  editAccount([](Json::Value& d) { d["fun"]["changename"]["c"] = 1, d["g"].removeMember("rename"); });
  // The player has exactly the price of a new name, so whatever the smithy takes leaves too little
  // for it.
  editAccount([](Json::Value& d) { d["u"]["gold"] = json::intAt(d, "fun", "changename", "gold"); });
  logIn();
  open();
  holdAnswers(true);
  press(tag(StrengthenView::kGoldBox)), strengthen(), closeWindow();
  // The purchase is begun while the smithy's answer is held back, and confirmed only after that
  // answer has taken its gold. The balance therefore has to be looked at again on confirming.
  press("mainui_bar_xp_up.png"), type("player10013", "Ada"), press("button_yellow.png");
  holdAnswers(false);
  expect("equipSuccess");
  press("confirm");
  expect("buyGoldInShop");
  EXPECT_GE(gold(), 0);
  expectNothingLost();
}

TEST_F(Smithy, FiveHundredPiecesCanBePagedThrough) {
  // Piece 500 is the only one of level 1, so it stands last. At twelve cells a page, 41 full pages
  // hold 492 pieces and the last page eight, which puts it at index 7.
  std::vector<Piece> pieces(499, {"sd11", 2});
  pieces.push_back({"ss13"});
  own(pieces);
  logIn();
  openBag();
  for (int page = 1; page < 42; ++page) drag({880, 330}, {600, 330}, 0.05), wait(0.2, 0.1);
  expect("42 / 42");
  checkNow("SmithyLastPage");
  tapCell(7);
  press("equip_action");
  EXPECT_EQ(wornBy(1), "---500");
}

TEST_F(Smithy, AWornPieceThatIsMissingLeavesAnEmptySlot) {
  own({});
  // No piece has the id 77. The slot has to show its empty shadow and offer nothing to take off.
  editAccount([](Json::Value& d) { d["s"]["soilders.c1"]["attr"]["d"]["equipment"] = 77; });
  logIn();
  openBag();
  press(slot(1));
  expectNo("takeOff");
  expect("equipment.seqd1_shadow.png");
}

TEST_F(Smithy, TheGuideFindsItsControlsInEveryWindow) {
  given.width = 1422;
  own({{"sd11"}});
  logIn();
  DvGM::shared()->setInEquipTask(true);
  open();
  // The points are given from the middle of the screen, which is at 711 for a width of 1422. The
  // flag is cleared before each tap, so that it can only have been set again by that tap.
  for (const Point middle : {Point{60, 440}, Point{-145, 160}, Point{90, 525}, Point{220, 80}}) {
    DVUIConfig::shared()->setIsActivate(false);
    tap(middle + Point{711, 0});
    wait(0.3);
    EXPECT_TRUE(DVUIConfig::shared()->getIsActivate()) << middle.x;
  }
  // Just one of the four taps orders a piece to be strengthened.
  EXPECT_EQ(sent("user.upgradeEquipment").size(), 1u);
}

// --- Strengthening

TEST_F(Smithy, APieceIsStrengthenedIntoTheNextQualityAtAVipsPrice) {
  own({{"sl11", 9, true}}, 6);
  editAccount([](Json::Value& d) { d["u"]["vip"]["level"] = 10; });
  logIn();
  open();
  const int goldBefore = gold(), creditBefore = credit(), goldPrice = outfit::piece("1")->getNeedGold();
  press(tag(StrengthenView::kGoldBox));
  expect("100%");
  strengthen();
  expect("equipSuccess");
  EXPECT_EQ(piece(1), "sl11/10");
  EXPECT_LT(gold(), goldBefore);
  // Gold has been paid, but less than the full price, which is what the VIP level is for.
  EXPECT_GT(gold(), goldBefore - goldPrice);
  EXPECT_EQ(credit(), creditBefore);
  // The selling price has to follow the new level, here the entry for level 10.
  EXPECT_EQ(outfit::piece("1")->getSellCredit(),
            json::intAt(DvConfig::shared()->getEquipConfig(), "sl11", "10", "sell"));

  // The bonus is noted at level 10. The next step turns "sl11" into "sl12" at level 1, and
  // although the level falls, the bonus has to grow.
  const int bonus = outfit::troop(1)->getAddLife();
  press(tag(StrengthenView::kCreditBox));
  strengthen();
  EXPECT_EQ(piece(1), "sl12/1");
  EXPECT_LT(credit(), creditBefore);
  EXPECT_GT(outfit::troop(1)->getAddLife(), bonus);
  expectNothingLost();
}

// The draw moves on by 37 each second, modulo 100: from 10 it goes to 47, 84, 21 and 58, where the
// wait ends. As 37 and 100 have no common factor, every value comes up within 100 seconds. One
// second after a value from 50 to 62 it is 87 to 99, so it is still not below 50.
TEST_F(Smithy, AFailureIsPaidForAndCostsALevel) {
  own({{"sd14", 8, true}});
  editAccount([](Json::Value& d) { d["u"]["credit"] = 1'000'000, d["u"]["vip"]["level"] = 0; });
  logIn();
  open();
  // The server draws by the second: this waits for one in which it draws a failure.
  while ((now() * int64_t{37} + 8) % 100 < 50 || (now() * int64_t{37} + 8) % 100 > 62) skip(1);
  // The price belongs to level 8 and has to be read before the failure takes the piece down to 7.
  const int left = credit() - outfit::piece("1")->getNeedCredit();
  strengthen();
  expect("equipFailAndLevelDown");
  EXPECT_EQ(piece(1), "sd14/7");
  EXPECT_EQ(credit(), left);
  expectNothingLost();
}

TEST_F(Smithy, RefusalsSendAndChargeNothing) {
  own({{"sd14", 10, true}, {"sdf13", 10, true}, {"sl21", 1, true}, {"ss14", 9, true}});
  editAccount([](Json::Value& d) { d["u"]["credit"] = 500, d["u"]["gold"] = 1; });
  logIn();
  setHeadquarters(5);
  open();
  int number = 0;
  // The slots 1 to 4 meet the refusals in this order: top level, headquarters too low, the limit
  // of "sl21", and too little credit.
  for (const char* refusal : {"equipMaxLevelTip", "smithNeedBasement", "smithMaxSLevel", "tip3"}) {
    press(slot(++number));
    strengthen();
    expect(refusal);
  }
  // The piece in slot 4 is still chosen. With the gold box pressed it is the lack of gold that is
  // named, not that of credit.
  press(tag(StrengthenView::kGoldBox));
  strengthen();
  expect("tip4");
  EXPECT_TRUE(sent("user.upgradeEquipment").empty());
  EXPECT_EQ(credit(), 500);
}

TEST_F(Smithy, AnAnswerIsBookedOnceAsItWasOrderedWhateverIsOpen) {
  own({{"sd11", 1, true}, {"sl11", 4, true}});
  logIn();
  const int creditBefore = credit();
  // The answer comes once with the window closed and once with it open again. Each round adds one
  // level to piece 2, from 4 to 6, although the box was changed to credit after the order.
  for (const bool reopened : {false, true}) {
    open();
    press(slot(3));
    press(tag(StrengthenView::kGoldBox));
    holdAnswers(true);
    strengthen();
    press(tag(StrengthenView::kCreditBox));
    closeWindow();
    if (reopened) {
      open();
      // This is longer than the 60 seconds after which the order in the next test is given up.
      // Here the request has not had its turn yet, so the order has to go on waiting.
      skip(70);  // in line behind other requests
      EXPECT_FALSE(canPress(tag(StrengthenView::kSmithButton)));
    }
    holdAnswers(false);
    expect("equipSuccess");
    wait(0.3);
  }
  // Booked a second time, this would raise a piece by one more level.
  engine::Notifications::shared().post("SmithEquip", "1");  // no order waits for this news
  EXPECT_EQ(piece(1), "sd11/1");
  EXPECT_EQ(piece(2), "sl11/6");
  EXPECT_EQ(credit(), creditBefore);
  EXPECT_TRUE(canPress(tag(StrengthenView::kSmithButton)));
  expectNothingLost();
}

TEST_F(Smithy, APieceInWorkIsNotSoldAndAnUnansweredOrderEnds) {
  own({{"sd11", 1, true}});
  logIn();
  open();
  // This answer says nothing about the piece.
  server().misbehave("user.upgradeEquipment", {.body = R"({"c": 1})"});
  strengthen();
  press("bag");
  press(slot(1));
  // Off the troop the piece could be sold, so it is the order under way that has to prevent it.
  press("takeOff");
  tapCell(0);
  press("changeCredit");
  expect("smithBusy");
  // When the time is up the order is dropped, and the same piece can be sold.
  skip(60);
  expect("smithNoAnswer");
  tapCell(0);
  press("changeCredit");
  press("confirm");
  expectNothingLost();
}

// --- Gems

TEST_F(Smithy, FourGemsOfOneLevelBecomeOneOfTheNext) {
  // The cells hold two "d1-2", nine "d1-3" and six "d2-2".
  ownGems(R"({"d1": {"2": 2, "3": 9}, "d2": {"2": 6}})");
  logIn();
  openGems();
  tapGem(0);
  tapGem(1);  // of another level
  expect("x9");
  expectNo(tag(SmithDiamondNode::kComposeButton));
  // Two gems of d2 fill the places beside the two of d1, which leaves four of six.
  tapGem(2);
  expect("x4");
  // Takes one gem of d1 out again; the next tap puts one of d2 in its place. So one d1 and three
  // d2 are used up, which leaves one and three.
  tap({247, 500});
  expectNo(tag(SmithDiamondNode::kComposeButton));
  tapGem(2);
  press(tag(SmithDiamondNode::kComposeButton));
  expect("diamondSucess");
  EXPECT_EQ(lastSent("user.upgradeDiamond")["secondType"], "d1");
  EXPECT_EQ(gems("d1-2"), 1);
  EXPECT_EQ(gems("d2-2"), 3);
  // The new gem may be of either kind, so only the sum is fixed: nine and one.
  EXPECT_EQ(gems("d1-3") + gems("d2-3"), 10);
  press(tag(SmithDiamondNode::kResult));
  expectNo(tag(SmithDiamondNode::kResult));
  expectNothingLost();
}

TEST_F(Smithy, BothTabsHaveTheirHelpAndCountForAchievementsAndDailyTasks) {
  own({{"sl12", 4, true}}, 10);
  ownGems(R"({"d1": {"4": 4}})");
  logIn();
  const auto achieved = [](const char* key) {
    return (*AchievementInfo::shareInstance()->getAllAchievement().find(key))->getV();
  };
  // The first letter of the key names the group that the task stands in, so "d2" is looked up
  // under "d".
  const auto done = [](const std::string& key) {
    return DailyTaskInfo::shareInstance()->getAllTaskDic().at(key.substr(0, 1))->task(key)->getCurP();
  };
  const auto readHelp = [&](const char* key) { press("head_info.png"), expect(key), closeWindow(); };
  open();
  readHelp("helpinfo_equipment");
  press(tag(StrengthenView::kGoldBox));
  holdAnswers(true);
  strengthen();
  wait(0.6);
  shot("SmithyPieceInWork");
  holdAnswers(false);
  expect("equipSuccess");
  press("upgradeDiamond");
  readHelp("helpinfo_diamond");
  tapGem(0);
  press(tag(SmithDiamondNode::kComposeButton));
  EXPECT_EQ(achieved("a6"), 2u);
  EXPECT_EQ(achieved("a7"), 2u);
  EXPECT_EQ(done("c1"), 1);
  EXPECT_EQ(done("d2"), 1);
  // The daily counts have to be the same after a new log-in.
  logIn();
  EXPECT_EQ(done("c1"), 1);
  EXPECT_EQ(done("d2"), 1);
}

TEST_F(Smithy, GemsAreKeptAtTheTopLevelAndWhenTheServerRefusesOrIsSilent) {
  ownGems(R"({"d1": {"1": 4, "7": 4}})");
  logIn();
  openGems();
  tapGem(1);
  press(tag(SmithDiamondNode::kComposeButton));
  expect("diamondMaxLevelTip");
  // Empties the four places, since gems of level 1 would not be taken beside those of level 7.
  for (const Point slot : {Point{247, 500}, Point{135, 412}, Point{355, 412}, Point{247, 325}}) tap(slot);

  server().misbehave("user.upgradeDiamond", {.body = R"({"c": 1})"});
  tapGem(0);
  press(tag(SmithDiamondNode::kComposeButton));
  closeWindow();
  expect("diamondTip");  // the panel stays open
  // Lets the order without a usable answer run out, so that the gems are free for the next one.
  skip(66);

  // Empties the stock on the server only. The game still shows four gems and sends the order,
  // which is then refused.
  ownGems("{}");
  tapGem(0);
  press(tag(SmithDiamondNode::kComposeButton));
  expect("diamondFail");
  // The silent and the refused order were sent; the one at the top level was not.
  EXPECT_EQ(sent("user.upgradeDiamond").size(), 2u);
  EXPECT_EQ(gems("d1-1"), 4);
  expectNo(tag(SmithDiamondNode::kComposeButton));
  closeWindow();
  expectNo("diamondTip");
}

TEST_F(Smithy, GemsInWorkAreStillThereWhenItIsOpenedAgain) {
  ownGems(R"({"d3": {"1": 5}})");
  logIn();
  openGems();
  tapGem(0);
  holdAnswers(true);
  press(tag(SmithDiamondNode::kComposeButton));
  press("upgradeEquip");
  closeWindow();
  openGems();
  // Four of the five gems are in work, so one is left to show, even in a window that was opened
  // after the order.
  expect("x1");
  EXPECT_FALSE(canPress(tag(SmithDiamondNode::kComposeButton)));
  holdAnswers(false);
  expect(tag(SmithDiamondNode::kResult));
  EXPECT_EQ(gems("d3-1"), 1);
  EXPECT_EQ(gems("d3-2"), 1);
  expectNothingLost();
}

TEST_F(Smithy, GemsInWorkAreInNoTowersBag) {
  ownGems(R"({"d1": {"1": 4}})");
  logIn();
  press("tower.t1");
  press("action_gem");
  press("mainui_btn_smith.png");
  tapGem(0);
  holdAnswers(true);
  press(tag(SmithDiamondNode::kComposeButton));
  closeWindow();
  // The stock's only four gems are in work, so the tower's first cell has to be empty and offer
  // nothing to set.
  tapGem(0);
  expectNo("MosaicDiamond");
  holdAnswers(false);
  expect("diamondSucess");
  EXPECT_EQ(gems("d1-2"), 1);
  closeWindow();
  expectNothingLost();
}

// --- From and to other windows

TEST_F(Smithy, ItLeadsBackToTheTowerItCameFrom) {
  logIn();
  press("tower.t1");
  press("action_gem");
  press("mainui_btn_smith.png");
  expect("diamondTip");
  closeWindow();
  expect("towerDiamondTip");
  // The mark for the way back must be cleared on return, or a later visit to the smithy would lead
  // to the tower as well.
  EXPECT_FALSE(DvGM::shared()->getIsTowerPmToSmith());
}

TEST_F(Smithy, TheShopAndTheVipWindowLeadBackToTheTabThatWasOpen) {
  own({{"sd11", 1, true}});
  editAccount([](Json::Value& d) { d["u"]["vip"]["level"] = 2; });
  logIn();
  open();
  for (const auto& [tab, door, page] : {std::array{"upgradeEquip", "vip_2.png", "currentProp"},
                                        std::array{"bag", "UI/shopSmallBtn.png", "clickChangeSoldier"},
                                        std::array{"upgradeDiamond", "UI/shopSmallBtn.png", "diamondTip"}}) {
    // The tab is pressed only if its page or the way out is not in sight yet; the first one is
    // open from the start.
    if (!sees(page) || !sees(door)) press(tab);
    press(door);
    expectNo(page);
    closeWindow();
    expect(page);
  }
  closeWindow();
  EXPECT_TRUE(canPress("mainui_btn_smith.png"));
}

TEST_F(Smithy, TheEquipmentTabWaitsForItsGuide) {
  logIn();
  openGems();
  // Set only after the smithy has opened on its gems, so the refusal has to come from the tab
  // itself.
  updateMessageConfig([](Json::Value& config) { config["guide"]["f1"] = true; });
  press("upgradeEquip");
  expect("smithBeforeCompleteGuide");
  expectNo("diamondTip");
}

}  // namespace
