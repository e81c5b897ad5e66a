// The bag: every kind of item is looked at and used, sold or thrown away. The VIP window and the buff panel.
#include <gmock/gmock.h>

#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/ui/shop/Bag.h"
#include "Classes/ui/shop/DVBuffUICrol.h"
#include "Classes/ui/shop/VipUICtrl.h"
#include "tests/play/shop/ShopPlay.h"

namespace {

// Drives the bag, the VIP window and the buff panel by taps, then checks the texts on screen, the
// player's numbers and the item counts. A test that needs a special state edits the stored account
// before it logs in, so that the game loads the prepared state. The bag tests reach an item
// through touch or use and measure with owned what is left of it. The VIP and buff tests need none
// of these helpers and run on ShopPlay directly.
constexpr int kDay = 86400;

class Bag : public ShopPlay {
 protected:
  // Takes the whole picture name, since not every picture ends in "_s.png": there are also
  // "m1_n.png" and "o5.jpg". The tab is pressed only if it can be, so the helper also works where
  // it cannot.
  void touch(const std::string& picture, Here here = Here::current()) {
    open("bag", here);
    if (canPress("items")) press("items", here);
    pick(picture, here);
  }
  // Completes the picture name, so "order.o3" becomes "order.o3_s.png" and "c1" becomes
  // "c1_s.png". Amounts and confirmations are left to the caller.
  void use(const std::string& item, Here here = Here::current()) {
    touch(item + "_s.png", here), press("use", here);
  }
  // How many things the bag holds whose key begins with `kind` and ends with `type`.
  static int owned(const std::string& kind, const std::string& type) {
    int count = 0;
    // Adds up the pieces behind the matching keys, not the keys, and gives 0 if none match. Both
    // fields must be equal, so "c1" of "soildercard" is not mixed with "c1" of "rescard".
    for (const std::string& text : bagKeys(BagTab::All))
      if (const ItemKey key(text); key.kind == kind && key.type == type) count += ownedCount(key);
    return count;
  }
};

TEST_F(Bag, PropsAreUsedOneByOne) {
  logIn();
  const int orders = own()->getOrder(), bought = own()->getBuyGoldCoins();
  // One pack holds 10 orders, so a second quick press must not open a second pack.
  touch("order.o3_s.png"), pressTwice("use");
  EXPECT_EQ(own()->getOrder(), orders + 10);
  // The second shield is refused with a text and must stay in the bag.
  use("magic.m1"), use("protect.prt1"), use("protect.prt1"), expect("useProtectLater");
  // The arrow raises the amount to two cards. They count 10 each, which makes the 20 checked
  // below.
  use("vipcard.v1"), press("alliance_right.png"), pressTwice("confirm");
  EXPECT_EQ(own()->getBuyGoldCoins(), bought + 20);
  use("towerBuff.b1");
  // Two seconds of tolerance, because the clock goes on between the use and the check.
  EXPECT_NEAR(currentBuffInfo(true)->getTowerBuffTimeStatus(), kDay, 2);
  for (const char* elsewhere : {"rename.r1_s.png", "heroXpBook.x1_s.png"})
    touch(elsewhere), expectNo("button_orange.png");
  EXPECT_EQ(owned("protect", "prt1"), 4);
  EXPECT_EQ(owned("vipcard", "v1"), 3);
  expectNothingLost();
}

TEST_F(Bag, NoVipCardIsUsedBeyondTheTopLevel) {
  // Two cards of 10 lift the sum from 149985 to 150005, while one would leave it at 149995.
  editAccount([](Json::Value& d) { d["u"]["vip"]["level"] = 9, d["u"]["vip"]["tradeSum"] = 149985; });
  logIn();
  // The arrow is tapped twice, yet 3 cards are left, as after the two cards of the test above: the
  // amount stops at what the top level still needs.
  use("vipcard.v1"), press("alliance_right.png"), press("alliance_right.png"), press("confirm");
  EXPECT_EQ(own()->getVipLevel(), 10);
  EXPECT_EQ(owned("vipcard", "v1"), 3);
  use("vipcard.v1");
  expect("maxviplevel");
  expectNothingLost();
}

TEST_F(Bag, ShowsAllThatThePlayerOwns) {
  // Ninety more pieces make the list long, so that the item picked below lies far down.
  editAccount([](Json::Value& d) {
    for (int id = 1; id <= 90; ++id)
      d["a"]["equipment"][std::to_string(id)] = json::parse(R"({"name": "sd11", "level": 1, "type": "s"})");
  });
  logIn();
  open("bag");
  pick("rename.r1_s.png");  // behind all the gems and the equipment
  expect("renameTips");
  shot("FullBag");
}

TEST_F(Bag, AnOrderPackComesOnTopOfTheOrdersThatHaveComeBack) {
  editAccount([](Json::Value& d) { d["u"]["order"] = 2; });
  logIn();
  // The game is already running, so the stored account and the player in memory are both set back
  // by three days. Otherwise the two sides would reckon with different orders.
  editAccount([](Json::Value& d) { d["u"]["lastUseorder"] = now() - 3 * 86400; });
  own()->setLastUseorder(now() - 3 * 86400);
  own()->setOrder(2);
  use("order.o3");
  // The returned orders fill up to the limit first and the pack goes beyond it. Adding the pack to
  // the old 2 would give only 12.
  EXPECT_EQ(own()->getOrder(), own()->getMaxOrder() + 10);
  expectNothingLost();
}

TEST_F(Bag, CardsBringTroopsResourcesMissilesAndHeroes) {
  editAccount([&](Json::Value& d) {
    sendArmyAway(d);
    d["u"]["ra"] = 0;
    // The key is the time the card counts from. Nine seconds ago leaves it fresh, unlike the old
    // card in ACardThatCannotBeUsedStays.
    d["g"]["specialcard"]["expire"]["inUse"][std::to_string(now() - 9)]["soildercard.h6"]["num"] = 1;
  });
  logIn();
  use("c1"), press("alliance_right.png"), pressTwice("confirm"), expect("soldierCardUseSuccessful");
  EXPECT_EQ(owned("soildercard", "c1"), 3);
  use("h6"), press("confirm");
  EXPECT_EQ(owned("soildercard", "h6"), 0);
  use("rescard.a1"), pressTwice("confirm");
  EXPECT_EQ(own()->getRa(), 10000);
  touch("m1_n.png"), press("use"), expect("missilecardUsedTip");
  const int points = currentSoldierConfig(true)->getJifen();
  use("heroJfBook.b1"), press("confirm");
  EXPECT_EQ(currentSoldierConfig(true)->getJifen(), points + 5);
  const int heroes = currentSoldierConfig(true)->allHeroseCount();
  // Confirmed twice in a row, but only one card may go and only one hero may come.
  use("herocard.a1"), pressTwice("confirm"), press("besurerecruit");
  EXPECT_EQ(owned("herocard", "a1"), 4);
  EXPECT_EQ(currentSoldierConfig(true)->allHeroseCount(), heroes + 1);
  expectNothingLost();
}

TEST_F(Bag, ABookOfPointsNeedsNoPlaceAmongTheHeroes) {
  // With both numbers of the window at zero the book must still give its full 5 points.
  editAccount([](Json::Value& d) { d["hero"]["window"]["jf"] = d["hero"]["window"]["yf"] = 0; });
  logIn();
  const int points = currentSoldierConfig(true)->getJifen();
  use("heroJfBook.b1"), press("confirm");
  EXPECT_EQ(currentSoldierConfig(true)->getJifen(), points + 5);
  expectNothingLost();
}

TEST_F(Bag, HeroCardsInARowOnASlowLineBringEveryHeroAndHisPoints) {
  editAccount([](Json::Value& d) { d["hero"]["window"]["jf"] = 12; });
  logIn();
  const SoldierConfig* army = currentSoldierConfig(true);
  const int heroes = army->allHeroseCount(), points = army->getJifen();
  // No answer arrives while the three cards are used, so the game has three requests open at once.
  // Their answers come together when the line is released, and none may overwrite what another has
  // brought.
  holdAnswers(true);
  for (int card = 0; card < 3; ++card) use("herocard.a1"), press("confirm");
  holdAnswers(false);
  wait(1), press("besurerecruit");
  EXPECT_EQ(army->allHeroseCount(), heroes + 3);
  EXPECT_EQ(army->getJifen(), points + 3);
  expectNothingLost();
}

TEST_F(Bag, ACardIsUsedUpAlsoWhenItsShopHasClosed) {
  editAccount([&](Json::Value& d) { d["u"]["ra"] = 0; });
  logIn();
  use("rescard.a1");
  // The confirmation outlives the shop that opened it, so its handler must not depend on the shop
  // still being there.
  ShopUICtrol::shared()->closeMenu(nullptr);
  press("confirm");
  EXPECT_EQ(own()->getRa(), 10000);
  EXPECT_EQ(owned("rescard", "a1"), 4);
  expectNothingLost();
}

TEST_F(Bag, ACardThatCannotBeUsedStays) {
  // Each edit blocks one of the cards tried below: no command centre for the hero, a buff that
  // already runs 31 days, 20 missiles, 1000 soldiers, and a card 5 seconds short of seven days,
  // which is overdue when it is touched.
  editAccount([&](Json::Value& d) {
    d["b"].removeMember("commandCenter");
    d["u"]["buff"]["heroBuff"] = now() + 31 * kDay;
    d["missile"]["d"]["missile.m1"]["n"] = 20;
    d["s"]["soilders.c1"]["_c"] = 1000;
    d["g"]["specialcard"]["expire"]["inUse"][std::to_string(now() - 7 * kDay + 5)]["rescard.c1"]["num"] = 1;
  });
  logIn();
  const auto before = bagKeys(BagTab::All);
  use("herocard.a1"), expect("herocardusec1Tips");
  use("heroBuff.b1"), expect("buffExceed30Days"), expect("use"), press("all");
  touch("m1_n.png"), press("use"), expect("missilecardUseLimit");
  touch("rescard.c1_s.png"), expect("soildierCardOutDate"), press("use"),
      expect(tr("rescard") + tr("alreadyOverdue"));
  use("c1"), press("confirm"), expect("houseNotEngough");
  // The list of keys shows that no kind has vanished, and the count below that no single soldier
  // card was spent.
  EXPECT_EQ(bagKeys(BagTab::All), before);
  EXPECT_EQ(owned("soildercard", "c1"), 5);
}

TEST_F(Bag, OldCardsAreThrownAway) {
  logIn();
  comeBackAfter(31 * kDay);
  // Counted after the long absence, so that the difference below comes from the throwing alone.
  const size_t items = bagKeys(BagTab::Items).size();
  while (sees(kClose)) closeWindow();
  for (const char* card : {"c1_s.png", "o5.jpg", "heroJfBook.b1_s.png", "rescard.a1_s.png", "m1_n.png"})
    touch(card), press("soildierCardThrow");
  logIn();
  // Five pictures, five keys fewer: a throw removes the whole stack, not one card of it. The new
  // login shows that this was also stored.
  EXPECT_EQ(bagKeys(BagTab::Items).size(), items - 5);
}

TEST_F(Bag, APieceIsSoldAndAGapBetweenSlotsDoesNothing) {
  logIn();
  const int credit = own()->getCredit();
  open("bag"), press("equip");
  // The point 60 above the middle of the piece belongs to no slot, so no sale may be offered
  // there.
  tap(placeOf("equipment.sd11.png") + Point{0, 60}), expectNo("changeCredit");
  press("equipment.sd11.png"), press("changeCredit"), pressTwice("confirm");
  expectNo("equipment.sd11.png");
  EXPECT_GT(own()->getCredit(), credit);
  expectNothingLost();
}

// --- VIP and buffs

using Vip = ShopPlay;

TEST_F(Vip, TheDailyGiftIsClaimedOnceADay) {
  logIn();
  const int orders = own()->getOrder();
  press(tag(hud::kVipMenu)), pick(tag(7)), press("getAward"), expect("vipgetReward");
  pick(tag(5)), expectNo("getAward");
  // Back at the player's own level, the gift is pressed twice, but only one request may go out, as
  // checked below.
  press("vip_self.png"), pressTwice("getAward");
  press("alreadyGetAward"), expect("getVipreward");
  EXPECT_EQ(sent("user.getVipDailyReward").size(), 1u);
  EXPECT_EQ(own()->getOrder(), orders + 3);
  press("charge"), expect("monthCard");
  expectNothingLost();
  press(tag(hud::kVipMenu)), expect("alreadyGetAward");
}

TEST_F(Vip, PrivilegesReadAsTheTablesSay) {
  logIn();
  const auto texts = VipUICtrl::privilegeTexts(10);
  EXPECT_EQ(texts.front(), "Daily gift of VIP 10: Order +5, Level 3 gem +2");
  // Only the first line has a fixed place; these may stand anywhere among the others.
  EXPECT_THAT(texts, testing::IsSupersetOf({"Strengthening equipment costs only 70%",
                                            "The last 32m of a building job are free",
                                            "25% chance to collect 50% more metal or oil"}));
}

using Buffs = ShopPlay;

TEST_F(Buffs, ASlotLeadsToItsGoodsAndCountsDown) {
  // The buff ends 30 seconds from now, so the skip below turns its picture grey while the panel is
  // in use.
  editAccount([&](Json::Value& d) { d["u"]["buff"]["heroBuff"] = now() + 30; });
  logIn();
  press(tag(hud::kStrategyMenu)), expect("heroBuff.png"), expectNo("loot");
  // An empty slot opens the shop with the goods of its own kind only, hence no landmine buff here.
  press("soilderBuff_grey.png"), expectNo("landmineBuff.b3"), press("soilderBuff.b1"), press(kPay);
  expect("soilderBuff.png"), skip(30), expect("heroBuff_grey.png");
  press("baseBuff_grey.png"), expect("baseBuff.b3"), press("vip_member.png"), expect("vipPrivilege");
  EXPECT_FALSE(DVBuffUICrol::shareBuffUICrol());
  expectNothingLost();
}

}  // namespace
