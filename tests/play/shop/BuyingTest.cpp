// What the shop lists, sells and refuses, for gold, for credit and for money.
#include <gmock/gmock.h>
#include <jni.h>

#include <thread>

#include "Classes/MainLoadingLayer.h"
#include "Classes/STL/DVTableViewSpriteCell.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/Platform.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/Bag.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "tests/play/shop/ShopPlay.h"

extern "C" {
// Buys in the shop by taps and compares the price offered, the player's gold and credit, and the
// requests sent to the server. The tests on ShopPlay cover goods paid in the game, their refusals
// and the lists. Guided checks that fixed rectangles hit the right goods at several screen widths.
// Store plays real payments: a purchase is booked on the server first, then the game is told of it
// through these two functions, which the Java side calls on a device.
void Java_com_pexal_dovrane_Dovrane_nativePayGold(JNIEnv*, jclass, jint type);
// Reports a payment by its amount of gold instead of its type; the test of late callbacks uses it
// with 130.
void Java_com_pexal_dovrane_Dovrane_nativePayGoldByAmount(JNIEnv*, jclass, jint amount);
}

namespace {

using testing::ElementsAre;
constexpr int kDay = 86400;

using Buying = ShopPlay;

TEST_F(Buying, EveryKindOfGoodsIsPaidAndKept) {
  editAccount([](Json::Value& d) { d["u"]["workers"] = 2, d["u"]["ra"] = d["u"]["rb"] = d["u"]["rc"] = 10; });
  logIn();
  constexpr bool kStaysOpen = true;
  // The name is what is tapped and the key is what the offer is looked up by. They differ for
  // gems, "Ruby(Lv. 1)" against "diamond.d1-1", and for equipment, whose key also carries the
  // level.
  const struct {
    const char *category, *name, *key, *action;
    bool staysOpen = false;
  } kPurchases[] = {
      {"baowu", "buyResource.ra1", "buyResource.ra1", "user.buyResource"},
      {"baowu", "buyResource.rb3", "buyResource.rb3", "user.buyResource"},
      {"baowu", "buyResource.rc2", "buyResource.rc2", "user.buyResource"},
      {"resource", "exWorker.2", "exWorker.2", "user.buyWorker"},
      {"items", "protect.prt2", "protect.prt2", "user.buyProtect"},
      {"items", "order.o2", "order.o2", "user.buyOrder"},
      {"items", "suite.s2", "suite.s2", "user.buyItem", kStaysOpen},
      {"items", "Ruby(Lv. 1)", "diamond.d1-1", "user.buyDiamond", kStaysOpen},
      {"items", "Ruby(Lv. 3)", "diamond.d1-3", "user.buyDiamond", kStaysOpen},
      {"equip", "equipment.sd11", "equipment.sd11_1", "user.buyEquipment", kStaysOpen},
      {"equip", "equipment.sd21", "equipment.sd21_1", "user.buyEquipment", kStaysOpen},
      {"decoration", "basementMap.2", "basementMap.2", "user.buyMap", kStaysOpen},
      {"buffer", "soilderBuff.b2", "soilderBuff.b2", "user.buyBuff"},
  };
  for (const auto& purchase : kPurchases) {
    SCOPED_TRACE(purchase.key);
    // Taken before the purchase, because buying can change the price: a resource pack depends on
    // the room left in the storages.
    const Offer offer(purchase.key);
    const int gold = own()->getGold(), credit = own()->getCredit();
    forgetSent();
    // The pay button is pressed twice to prove that a quick double tap sends one request and
    // charges once.
    open(purchase.category), pick(purchase.name), pressTwice(kPay);
    EXPECT_GT(offer.price, 0);
    // The currency that the offer does not name must stay as it was, so its expected difference is
    // 0.
    EXPECT_EQ(gold - own()->getGold(), offer.currency == "gold" ? offer.price : 0);
    EXPECT_EQ(credit - own()->getCredit(), offer.currency == "credit" ? offer.price : 0);
    EXPECT_EQ(sent(purchase.action).size(), 1u);
    EXPECT_EQ(ShopUICtrol::shared() != nullptr, purchase.staysOpen);
  }
  // The third pack fills the storage from 10 up to its limit, whatever that is at the player's
  // level.
  EXPECT_EQ(own()->getRb(), own()->getMaxRb());
  EXPECT_EQ(own()->getWorkers(), 3);

  // Enters the shop with a filter instead of through a category, so there is no way back to the
  // categories and the goods can be pressed at once.
  MainUICtrl::shareMainUICtrl()->jumpShopWithInfo(kItemBlock, "magic");
  press("magic.m1");
  expectNo("back_button.png");
  press(kPay);
  EXPECT_EQ(lastSent("user.buyMagic")["name"], "m1");

  // The map was bought in the loop above, but is only put to use here.
  open("decoration"), press("clickToUse"), press("confirm");
  expect("mapChangeSuccess");
  expectNothingLost();
  EXPECT_EQ(own()->getUsingMapId(), 2);
}

TEST_F(Buying, ABuildingOfEachCategoryIsPlacedAndPaidThere) {
  given.account = "new";
  // Prepares a base where the headquarters' level, the workers and the resources do not stand in
  // the way of the four buildings, and no obstacle takes up the land.
  editAccount([](Json::Value& d) {
    for (Json::Value& headquarters : d["b"]["basement"]["basement"]["_ab"]) headquarters["level"] = 3;
    d["b"].removeMember("obstacle");
    d["u"]["workers"] = 5, d["u"]["ra"] = d["u"]["rb"] = 2000;
  });
  server().startPhase("a225", "off");  // no chests
  logIn();
  drag({480, 450}, {480, 150}, 1);  // to free land
  for (const auto& [category, name] : {std::pair{"resource", "producer.ra"},
                                       {"solider", "house.h1"},
                                       {"shop.defense", "tower.t1"},
                                       {"decoration", "ornament.d4"}}) {
    SCOPED_TRACE(name);
    const DVBuildingInfo* count = shownBuildingSystem()->getBuildingInfoWithCatogoryName(name);
    const int before = count->getC();
    // Moves the view 200 to the side before each building, so that it does not land on the one
    // placed just before.
    drag({480, 450}, {280, 450}, 1), wait(1);
    open(category), pick(name);
    // The shop must be gone here, because the building is placed on the map and only the tap on
    // its button confirms it.
    ASSERT_FALSE(ShopUICtrol::shared());
    press("UI/build_ok.png");
    EXPECT_EQ(count->getC(), before + 1);
  }
  expectNothingLost();
}

TEST_F(Buying, RefusalsSayWhyAndChargeNothing) {
  // Sets up the grounds for refusal: too little credit for a gem, a buff that already lasts more
  // than 30 days, a shield bought an hour ago and a low VIP level. Gold is kept at 40 for the
  // purchase after the loop.
  editAccount([&](Json::Value& d) {
    d["u"]["credit"] = 5, d["u"]["gold"] = 40, d["u"]["vip"]["level"] = 1;
    d["u"]["buff"]["landmineBuff"] = now() + 31 * kDay;
    d["fun"]["protect"]["prt1"] = now() - 3600;
  });
  logIn();
  forgetSent();
  const char* const kRefusals[][3] = {
      {"baowu", "buyResource.ra2", "tip1"},         {"resource", "exWorker.2", "tip5"},
      {"items", "protect.prt1", "useProtectLater"}, {"items", "Ruby(Lv. 1)", "tip3"},
      {"solider", "bastion.b1", "allBuilt"},        {"decoration", "basementMap.4", "activeGet"},
      {"decoration", "ornament.d15", "needVipTip"}, {"buffer", "landmineBuff.b1", "buffExceed30Days"},
  };
  for (const auto& [category, goods, why] : kRefusals) {
    // The reason must stand in place of the pay button, so the goods cannot be bought by mistake.
    open(category), pick(goods), expect(why);
    expectNo(kPay);
  }
  // These goods are not locked, only too dear: the pay button is there, but leads to the offer of
  // gold and closes the shop.
  buy("items", "protect.prt2"), expect("buyGoldInShop");
  EXPECT_FALSE(ShopUICtrol::shared());
  EXPECT_EQ(own()->getGold(), 40);
  EXPECT_EQ(own()->getCredit(), 5);
  EXPECT_TRUE(sent("user.buyBuff").empty() && sent("user.buyProtect").empty());
}

TEST_F(Buying, APackIsAskedAboutAnewWhenTheStoragesHaveGrownMeanwhile) {
  editAccount([](Json::Value& d) {
    // The storages are in the middle of an upgrade that ends 30 seconds from now, while the offer
    // is on screen.
    for (Json::Value& storage : d["b"]["storage"]["s1"]["_ab"])
      storage["level"] = 1, storage["status"] = kStateUpgrade, storage["start"] = now(),
      storage["st"] = now() + 30;
    d["u"]["ra"] = 10;
  });
  logIn();
  open("baowu"), pick("buyResource.ra3");
  // Reads the offer anew at each call, since the price is expected to move.
  const auto priceNow = [] { return Offer("buyResource.ra3").price; };
  const int offered = priceNow(), gold = own()->getGold();
  // The 35 seconds go past the end of the upgrade. The first press meets an outdated price, so it
  // must send nothing and only show the new one.
  skip(35), press(kPay);
  EXPECT_TRUE(sent("user.buyResource").empty());
  const int price = priceNow();
  EXPECT_GT(price, offered);
  press(kPay);
  // The second press pays the new price, not the one first offered.
  EXPECT_EQ(gold - own()->getGold(), price);
  expectNothingLost();
}

TEST_F(Buying, ASmallHeadquartersKeepsGoodsLocked) {
  given.account = "new";
  logIn();
  open("equip"), expect("stageOpen"), expect("baowu");
  open("items"), pick("suite.s1"), expect(tr("tip_basement_unlock", 4));
  // The needed level is read from the offer, so the text expected below follows the tables if they
  // change.
  const Offer tower("tower.t3");
  open("shop.defense"), pick("tower.t3"), expect(tr("tip_basement_unlock", tower.neededLevel));
  EXPECT_THAT(goodsOf(kTreasureBlock, "rc"), ElementsAre()) << "there is no place for uranium";
}

TEST_F(Buying, EquipmentWaitsForItsGuide) {
  // With this mark set the smith's guide counts as unfinished, and a tap on equipment leads out of
  // the shop to a message.
  editAccount([](Json::Value& d) { d["fun"]["guide"]["f1"] = true; });
  logIn();
  open("equip"), press("equipment.sd11"), expect("smithBeforeCompleteGuide");
  EXPECT_FALSE(ShopUICtrol::shared());
  EXPECT_TRUE(onHud(hud::kMessageCentre));
}

TEST_F(Buying, ListsFollowFiltersSwitchesAndEditions) {
  logIn();
  // Only the next worker to be had is listed, not the whole row of them.
  EXPECT_THAT(goodsOf(kResourceBlock, "exWorker"), ElementsAre("exWorker.2"));
  EXPECT_THAT(goodsOf(kTreasureBlock, "rb"),
              ElementsAre("buyResource.rb1", "buyResource.rb2", "buyResource.rb3"));
  // The filter for gems lets the suites in as well, and they come first.
  EXPECT_EQ(goodsOf(kItemBlock, "diamond").front(), "suite.s1");
  EXPECT_TRUE(goodsOf(kEquipmentBlock, "").back().starts_with("equipment.a"));
  EXPECT_EQ(goodsOf(kDecorationBlock, "").size(), 40u);
  // The edition is changed only after the lists above are checked, because it reorders the
  // treasures: six other goods now stand before the first resource pack.
  DvGM::shared()->setAndroid_package_name("android_cm");
  EXPECT_EQ(goodsOf(kTreasureBlock, "")[6], "buyResource.ra1");
  EXPECT_EQ(goodsOf(kTreasureBlock, "gold").size(), 9u);
  // With the switches off, the buildings leave the list, and a tap on goods for money must not
  // reach the Java side.
  updateMessageConfig([](Json::Value& config) { config["buildSwitch"] = config["switch"] = 0; });
  EXPECT_THAT(goodsOf(kResourceBlock, ""), ElementsAre("exWorker.2"));
  open("baowu"), press("monthCard"), expect("shopClosed");
  EXPECT_TRUE(javaCalls("Dovrane.PayGold").empty());
}

TEST_F(Buying, RefusedEquipmentIsGivenBackAndAnUnansweredOneIsNot) {
  logIn();
  const int credit = own()->getCredit();
  const size_t pieces = bagKeys(BagTab::Equipment).size();
  // Buys with the given trouble on the line and waits until the game has started anew. What own()
  // tells afterwards is therefore what the server has kept.
  const auto fail = [&](backend::Trouble trouble) {
    server().spoil("user.buyEquipment", trouble);
    buy("equip", "equipment.sd11");
    expect("lostConnection");
    press("confirm");  // no second purchase: the game starts anew
    expect("mainui_btn_attack.png", 30);
  };
  // A plain denial gives the credit back without a new start, so it does not go through the
  // helper.
  server().spoil("user.buyEquipment", backend::Trouble::Denied);
  buy("equip", "equipment.sd11");
  EXPECT_EQ(own()->getCredit(), credit);
  fail(backend::Trouble::Refused);
  EXPECT_EQ(own()->getCredit(), credit);
  // Here the server has done its work and only the answer is lost. The credit stays spent and the
  // piece must turn up after the new start; giving the credit back would make it a gift.
  fail(backend::Trouble::AnswerLost);
  EXPECT_LT(own()->getCredit(), credit);
  EXPECT_EQ(bagKeys(BagTab::Equipment).size(), pieces + 1);
  expectNothingLost();
}

TEST_F(Buying, AShieldBecomesReadyWhileItsCardIsShown) {
  // The shield can be bought again five days after the last time, so 100 seconds are left to wait.
  editAccount([&](Json::Value& d) { d["fun"]["protect"]["prt1"] = now() - 5 * kDay + 100; });
  logIn();
  // Scrolls the card out of sight and back, so that the countdown is also checked on a card that
  // has returned to view.
  open("items"), scrollTo("order.o3"), wait(2), scrollTo("protect.prt1"), expect("nextBuyTime");
  // The wait ends while the card stays on screen, and it must unlock without the shop being opened
  // again.
  skip(100);
  expectNo("nextBuyTime");
  press("protect.prt1"), expect("buyConfirmInfo");
  closeWindow(), press("protect.prt2"), expect("buyConfirmInfo");
}

TEST_F(Buying, NewGoodsAreCountedUntilTheirCategoryIsSeen) {
  // These marks make the goods of blocks 1 and 5 count as new.
  editAccount([](Json::Value& d) { d["fun"]["guide"]["f3"]["1"] = d["fun"]["guide"]["f3"]["5"] = true; });
  logIn();
  const auto fresh = [](const char* block) {
    return json::intAt(DvGM::shared()->getShopMsgJson(), block, "total");
  };
  const int defences = fresh("5");
  ASSERT_GT(fresh("1"), 0);
  // The badges are checked before the category is opened, because opening it clears its count.
  press(tag(hud::kShopMenu)), checkNow("ShopBadges"), open("resource");
  // The whole sum has shrunk to that of block 5, so block 1 is cleared and no other block adds to
  // it.
  EXPECT_EQ(json::intAt(DvGM::shared()->getShopMsgJson(), "total"), defences);
  // A new login proves that the goods seen are remembered by the account and not only by the
  // running game.
  logIn();
  EXPECT_EQ(fresh("1"), 0);
  EXPECT_EQ(fresh("5"), defences);
}

// --- Under the guides' fixed rectangles

class Guided : public ShopPlay, public testing::WithParamInterface<int> {};
// The rectangles are measured from the middle, so a wider screen shifts them and the goods must
// shift along.
INSTANTIATE_TEST_SUITE_P(Widths, Guided, testing::Values(960, 1138, 1422), testing::PrintToStringParamName());

TEST_P(Guided, TheRightGoodsLieUnderEveryCornerOfTheRectangles) {
  given.width = GetParam();
  logIn();
  const struct {
    Rect category, goods;  // from the middle of the window's lower edge
    const char* key;
  } kSteps[] = {{{160, 72, 240, 200}, {-410, 220, 200, 250}, "tower.t1"},
                {{-420, 60, 250, 200}, {-150, 250, 260, 180}, "producer.rb"},
                {{-420, 60, 250, 200}, {-420, 220, 200, 200}, "exWorker.2"},
                {{-420, 60, 250, 200}, {140, 240, 210, 200}, "storage.s1"},
                {{-150, 60, 250, 200}, {-150, 250, 260, 180}, "barracks.b1"},
                {{160, 360, 240, 200}, {-410, 220, 200, 250}, "equipment.sd11_1"}};
  // Turns 0 and 1 into points just inside the area's edges. For width 960 and the area {160, 72,
  // 240, 200}, corner 0 gives 480 + 160 + 1 = 641 and 73, corner 1 gives 879 and 271. The same
  // number serves both axes, so the loop visits two opposite corners.
  const auto at = [&](Rect area, float x, float y) {
    return Point{static_cast<float>(given.width) / 2 + area.x + 1 + (area.width - 2) * x,
                 area.y + 1 + (area.height - 2) * y};
  };
  DvGM::shared()->setCurNewTask(true);
  press(tag(hud::kShopMenu));
  for (const auto& step : kSteps)
    for (float corner : {0.f, 1.f}) {
      // Cleared before each tap, so that finding it set afterwards proves that this very tap has
      // reached the category.
      DVUIConfig::shared()->setIsActivate(false);
      tap(at(step.category, corner, corner)), wait(0.1);
      EXPECT_TRUE(DVUIConfig::shared()->getIsActivate());
      // Stays empty if no cell lies under the point, which then fails the comparison and shows
      // that the goods were missed.
      std::string under;
      for (const auto& [index, cell] : host::around<TableView>(nodeOf("shop_small_bg.png"))->cells())
        if (cell->contains(at(step.goods, corner, corner)))
          under = static_cast<DVTableViewSpriteCell*>(cell.get())->getName();
      EXPECT_EQ(under, step.key);
      press("back_button.png");
    }
}

// --- For money

class Store : public ShopPlay {
 protected:
  static constexpr const char* kPlayer = "ada";

  // Pays in real money, as the Java side reports it.
  void pay(const char* product, int type) {
    // The booking must come before the report, since the server has to know of the purchase when
    // the game asks for it. The product goes to the server and the type to the game, so both must
    // mean the same goods.
    server().bookPurchase(kPlayer, product);
    Java_com_pexal_dovrane_Dovrane_nativePayGold(nullptr, nullptr, type);
    wait(0.3);
  }
};

TEST_F(Store, BonusesAreSpentOnceAndVipLevelsRise) {
  given.account = "new", given.event = "a103", given.phase = "on";
  logIn();
  int gold = own()->getGold();
  // Returns the gold gained since the last call and makes the present amount the new starting
  // point, so each payment below is measured by itself.
  const auto gained = [&] { return own()->getGold() - std::exchange(gold, own()->getGold()); };
  open("baowu"), pressTwice("monthCard");
  // Two presses, one payment asked for: a double tap must not charge twice.
  EXPECT_THAT(javaCalls("Dovrane.PayGold"), ElementsAre("0"));
  pay("f1", 0);
  EXPECT_EQ(gained(), 125) << "never doubled, but with the event's quarter";
  // A second month card is refused while the first runs, so the list of payments grows only by the
  // pack of gold.
  wait(1), press("monthCard"), expect("monthCardBuyLimit"), pick("720 Gold");
  EXPECT_THAT(javaCalls("Dovrane.PayGold"), ElementsAre("0", "4"));
  pay("g1", 2);
  // Twice 720: the first purchase of gold is doubled, and the event's quarter does not come on
  // top.
  EXPECT_EQ(gained(), 1440);
  EXPECT_EQ(own()->getVipLevel(), 3);
  EXPECT_FALSE(ShopUICtrol::shared());
  const auto limits = [] {
    DVBuildingSystem* base = currentBuildingSystem(true);
    return std::array{own()->getMaxPopulation(), own()->getMaxOrder(),
                      base->getBuildingInfoWithCatogoryName("defense.d1")->getE()};
  };
  // The limits right after the payment, raised by the game itself. They must agree with those that
  // hold after the comparison with the server.
  const auto promoted = limits();
  expectNothingLost({"account.order"});  // the server fills up to the new level's limit
  EXPECT_EQ(limits(), promoted);
  // The small pack brings 60 and a quarter, 75 in all, the first time, and the plain 60 the second
  // time.
  for (int expected : {75, 60}) {
    pay("g0", 1);
    EXPECT_EQ(gained(), expected);
  }
  expectNothingLost();
  comeBackAfter(kDay);
  EXPECT_EQ(gained(), 40) << "the month card's day";
}

TEST_F(Store, AnOldMonthCardStartsAnewAndVipLevelsEndAtTheTop) {
  editAccount([&](Json::Value& d) { d["fun"]["monthcard"]["et"] = now() - 100 * kDay; });
  logIn();
  pay("f1", 0);
  // The 30 days run from today. Added to the old end, 100 days ago, they would leave the card
  // still expired.
  EXPECT_NEAR(monthCardSecondsLeft(), 30 * kDay, 2);
  open("baowu");
  expect(tr("monthCardLeft", 30));
  // Even the largest sum must not lead past the last level.
  own()->addBuyGoldCoins(INT_MAX);
  EXPECT_EQ(own()->getVipLevel(), 10);
}

TEST_F(Store, TheMonthCardShowsHowOftenItStillPays) {
  // Cuts the time down to the start of the day, so the steps below do not depend on the hour at
  // which the test runs.
  const int today = now() / kDay * kDay;
  editAccount([&](Json::Value& d) { d["fun"]["monthcard"]["et"] = today + 2 * kDay + 3600; });
  logIn();
  for (const int left : {2, 1, 0}) {
    open("baowu");
    expect(left ? tr("monthCardLeft", left) : "monthCardTotal");
    const int gold = own()->getGold();
    // Returns two hours into the next day. On the second round this is an hour after the card's
    // end, yet it still pays 40, because the days count and not the hours. The third return is a
    // day later and brings nothing.
    comeBackAfter(today + (3 - left) * kDay + 7200 - now());
    EXPECT_EQ(own()->getGold() - gold, left ? 40 : 0);
  }
}

TEST_F(Store, SomeEditionsAskFirst) {
  given.edition = "com.pexal.kr.naver.dovrane";
  editAccount([](Json::Value& d) { d["fun"]["switch"].append("zelborPay"), d["fun"]["paypal"] = "till"; });
  logIn();
  // Cancelling must not start a payment; only the second try, answered with "ok", appears in the
  // list below.
  open("baowu"), press("130 Gold"), expect("paymentAlert"), checkNow("PaymentAlert"), press("chooseCancel");
  press("130 Gold"), press("ok"), scrollTo("moreGold"), wait(1), pressTwice("moreGold");
  checkNow("PublisherPage");
  EXPECT_THAT(javaCalls("Dovrane.PayGold"), ElementsAre("2"));
  EXPECT_EQ(javaCalls("Dovrane.PayGoldForZelbor").size(), 1u);
  EXPECT_EQ(Platform::paypal(), "till");
}

TEST_F(Store, ItMayCallBackAtAnyTimeAndFromAnyThread) {
  // Read from the stored account, because the game has not been started yet and there is no player
  // in memory.
  const int gold = account()["u"]["gold"].asInt();
  const auto callBack = [&] {
    server().bookPurchase(kPlayer, "g0");
    // The call comes from a foreign thread, as on a device. Joining it at once makes sure that it
    // has returned before the test goes on.
    std::thread([] { Java_com_pexal_dovrane_Dovrane_nativePayGold(nullptr, nullptr, 1); }).join();
  };
  const auto loaded = [] { return !MainLoadingLayer::instance(); };
  launch(), callBack(), waitUntil(loaded, 30);
  EXPECT_EQ(own()->getGold(), gold + 60);
  // Waits first until the loading has begun, otherwise the old, finished state would pass for
  // loaded and the call would come too early.
  reloadGame(), waitUntil([&] { return !loaded(); }), callBack(), waitUntil(loaded, 30);
  EXPECT_EQ(own()->getGold(), gold + 120);

  // Now another player's base is on screen, and the payment must still be credited to the payer
  // and not get lost.
  DvGM::shared()->gotoGhostHouseByFid(10003, false, 0, 0, 0);
  waitUntil([] { return !ownBaseIsShown(); }), wait(3);
  callBack(), wait(1);
  server().bookPurchase(kPlayer, "g01");
  Java_com_pexal_dovrane_Dovrane_nativePayGoldByAmount(nullptr, nullptr, 130);
  logIn();
  // Three packs of 60 and one of 130 make 310, so no call was dropped or counted twice.
  EXPECT_EQ(own()->getGold(), gold + 310);
}

TEST_F(Buying, WhatIsLackingLeadsToItsOffers) {
  logIn();
  const std::pair<SmallDialog* (*)(), const char*> cases[] = {
      {SmallDialog::createUICtrlJumpRaShop, "ra"}, {SmallDialog::createUICtrlJumpOrderShop, "order"}};
  for (const auto& [dialog, goods] : cases) {
    // The dialog is created anew for each case. Its button must open the shop with the filter for
    // the lacking goods, and closing the shop must not bring the dialog back.
    openOnHud(dialog(), hud::kDialog);
    press("enterShop");
    ASSERT_TRUE(ShopUICtrol::shared());
    EXPECT_EQ(ShopUICtrol::shared()->getFilterCate(), goods);
    press(kClose);
    expectNo("enterShop");
  }
}

TEST_F(Buying, OnlyWhoWantsToRateTheGameIsSentToTheStore) {
  logIn();
  // The refusal comes first, because the calls add up over both rounds: 0 after it, 1 after the
  // consent.
  for (const auto& [answer, visits] : {std::pair{"delaytogotoappstore", 0u}, {"gotoappstore", 1u}}) {
    openOnHud(SmallDialog::createGoToAppStore(), hud::kDialog);
    press(answer);
    expectNo("doyoulovethisgame");
    EXPECT_EQ(javaCalls("Dovrane.openAPP").size(), visits);
  }
}

}  // namespace
