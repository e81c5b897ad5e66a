// The troop window: ordering, cancelling and finishing troops and missiles.
#include "Classes/buildings/kinds/DVBarrack.h"
#include "Classes/buildings/kinds/DVMissileBase.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Platform.h"
#include "Classes/ui/army/ArmsUICtrl.h"
#include "Classes/ui/army/FactoryUICtrl.h"
#include "Classes/ui/army/KindStats.h"
#include "tests/play/army/ArmyPlay.h"

namespace {

// Tags of the unit in work and of the first waiting place; later places count up. With two c4 and
// then some c2 ordered, kCurrent is the first c4, 39 the second and 40 all the c2.
constexpr int kCurrent = 1212, kFirstSlot = 39;

class Production : public ArmyPlay {
 protected:
  // Cards are tapped by their place: the queue above them shows the same pictures.
  Point card(const std::string& name) {
    // Ranks start at 1 and a row holds five cards. Rank 7 gives place 6, which is column 1 of row
    // 1: x = 125 + 175 = 300, y = 300 - 156 = 144.
    const int place = kind(name).rank() - 1;
    return designOrigin() + Point{125 + 175.0f * (place % 5), 300 - 156.0f * (place / 5)};
  }
  void order(const std::string& name, int count = 1) {
    while (count-- > 0) tap(card(name)), wait(0.1);
  }
  // A drag that ends where it began is a finger resting on the card for that many seconds.
  void holdCard(const std::string& name, double seconds) { drag(card(name), card(name), 0.02, seconds); }
  // Taps the cross in the corner of a place. The place must be filled, since its node is looked
  // up.
  void cancel(int place) { tap(nodeOf(tag(place))->toWorld({91, 90})), wait(0.1); }
  void finish() { tap(designOrigin() + Point{285, 466}), wait(0.3); }  // where the tutorial points
  void info(const std::string& name) { tap(card(name) + Point{61, 61}), wait(0.3); }
  void turn(const char* arrow, int times = 1) {
    while (times-- > 0) press(arrow);
  }

  // The barracks whose page is shown, or null on the missile base's page. Callers that use the
  // result directly must be on a barracks page.
  static DVBarrack* barracks() {
    for (DVBarrack* one : shownBuildingSystem()->allOf<DVBarrack>())
      if (FactoryUICtrl::sharedController(one)) return one;
    return nullptr;
  }
  // Finished units in stock; those still in the queue are not counted.
  static int count(const std::string& name) {
    return kind(name).isMissile() ? kind(name).missile()->getC() : kind(name).troop()->getC();
  }
};

TEST_F(Production, TapsAndHoldsOrderAndCancellingGivesAllBack) {
  start();
  open("barracks.b1");
  expect("barrack_is_free");
  const int before = oil();
  order("c4", 2);
  holdCard("c2", 1.05);
  const int held = barracks()->getQueue()[1]->getOrderCount();
  // How often a held card repeats depends on the frames, so one unit more or less is allowed and
  // the sums below use the real number.
  EXPECT_NEAR(held, 9, 1);
  EXPECT_EQ(oil(), before - 2 * kind("c4").unitCost() - held * kind("c2").unitCost());
  EXPECT_EQ(textOf(tag(kFirstSlot + 1)), "x" + std::to_string(held));

  // Takes the waiting c4 first and then the one in work, after which the c2 move up. Each
  // cancelled unit gives back its full cost.
  cancel(kFirstSlot);
  cancel(kCurrent);
  EXPECT_EQ(barracks()->getOrderName(), "c2");
  EXPECT_EQ(oil(), before - held * kind("c2").unitCost());
  hold("soldierCancel.png", 2);
  expect("barrack_is_free");
  EXPECT_EQ(oil(), before);

  order("c3", 3);
  closeWindow();
  // Closing the window sends the orders. Of three c3 one is in work, so the entry counts the two
  // that wait.
  EXPECT_EQ(lastSent("user.addQueue")["qn"]["1"]["_c"], 2);
  expectNothingLost();
}

TEST_F(Production, ATapOrdersOrCancelsOneAndAHeldCancelEndsWithItsKind) {
  start([](Json::Value& d) { setAll(d, "missilebase", "m1", "level", 5); });
  for (const auto& [building, first, second] :
       {std::tuple{"barracks.b1", "c4", "c2"}, {"missilebase.m1", "m1", "m2"}}) {
    open(building);
    // The time left in the queue of the page shown, be it barracks or missile base.
    const auto inAll = [] {
      return ArmsUICtrl::shared()->getIsBarrack()
                 ? barracks()->getAllTime()
                 : shownBuildingSystem()->allOf<DVMissileBase>().front()->getAllTime();
    };
    const int before = oil(), cost = kind(first).unitCost();
    // Holds of 0.12 and 0.28 seconds both count as a single tap; the repetition starts later.
    holdCard(first, 0.12);
    EXPECT_EQ(oil(), before - cost);
    holdCard(first, 0.28);
    EXPECT_EQ(oil(), before - 2 * cost);
    order(second, 2);
    // Kept as a point for both drags, because the queue changes under the finger with each
    // cancelled unit.
    const Point cross = nodeOf(tag(kCurrent))->toWorld({91, 90});
    drag(cross, cross, 0.02, 0.2);
    EXPECT_EQ(oil(), before - cost - 2 * kind(second).unitCost());
    // Clears what is left of the first kind. The second then moves to the same spot, and the
    // finger still resting there must not cancel it too.
    drag(cross, cross, 0.02, 2);
    EXPECT_EQ(oil(), before - 2 * kind(second).unitCost()) << "the next kind stays";
    EXPECT_GT(inAll(), 0);
    closeWindow();
  }
  expectNothingLost();
}

TEST_F(Production, AHeldCancelEndsWhenTheStoragesAreFull) {
  start();
  open("barracks.b1");
  order("c4", 6);
  // Leaves room for two refunds out of six, so the held cancel has to stop with orders still in
  // the queue.
  ownAccount()->setRb(ownAccount()->getMaxRb() - 2 * kind("c4").unitCost());
  hold("soldierCancel.png", 2);
  expect(tr("FullTip", tr("resource.rb")));
  EXPECT_EQ(barracks()->getAllResource(), 3 * kind("c4").unitCost());
  // A single tap is a decision of its own and removes one more unit, although the storage can take
  // nothing back.
  cancel(kCurrent);
  EXPECT_EQ(barracks()->getAllResource(), 2 * kind("c4").unitCost()) << "by taps it goes on";
}

// Full storages at the server would swallow what is collected before it hears of the orders.
TEST_F(Production, WhatIsCollectedAfterOrdersOnTwoPagesIsKept) {
  // Oil starts at the limit, and wells last emptied 1500 seconds ago have something to give.
  start([](Json::Value& d) {
    d["u"]["rb"] = d["u"]["maxRb"];
    for (Json::Value& well : d["b"]["producer"]["rb"]["_ab"]) well["lt"] = now() - 1500;
  });
  open("barracks.b1");
  // The two c9 make the room into which the wells are emptied below. Turning the page before
  // closing checks that the orders of a page left behind are sent too.
  order("c9", 2);
  turn("Btn_right.png");
  closeWindow();
  const int before = oil();
  press("mainui_tip_oil.png");
  EXPECT_GT(oil(), before);
  // Below the limit the client has cut nothing off, so a difference found next would mean that the
  // server booked the oil before the orders.
  EXPECT_LT(oil(), own()->getMaxRb());
  expectNothingLost();
}

// The server hears of every change before the unit that it concerns is ready.
TEST_F(Production, NothingIsLostWhileTheWindowStaysOpen) {
  start();
  open("barracks.b1");
  for (int i = 0; i < 8; ++i) order("c1"), wait(3, 0.25);
  skip(70);
  order("c4");
  skip(7);
  // A c4 takes about 60 seconds and has had seven. The 70 seconds that follow would complete it if
  // the cancellation had not reached the server.
  cancel(kCurrent);
  skip(70);
  order("c2");
  skip(7);
  order("c3");
  skip(40);
  EXPECT_EQ(count("c1"), 8);
  EXPECT_EQ(count("c3"), 1);
  EXPECT_EQ(count("c4"), 0);
  expectNothingLost();
}

TEST_F(Production, ACancelledUnitIsNeverMadeAndTheNextBeginsAnew) {
  for (const int secondsLeft : {30, 2}) {
    SCOPED_TRACE(secondsLeft);
    start();
    open("barracks.b1");
    order("c4", 2);
    // Goes to the moment when the first c4 lacks 30 or 2 seconds. Within the next 40 a cancelled
    // unit would have been ready, while the second, begun anew with its full 60 seconds, is not.
    // After 30 more it has had 70 and must be there.
    skip(barracks()->surplusProTime() - secondsLeft);
    cancel(kCurrent);
    skip(40);
    closeWindow();
    expectNothingLost();
    EXPECT_EQ(count("c4"), 0);
    skip(30);
    EXPECT_EQ(count("c4"), 1);
    expectNothingLost();
  }
}

TEST_F(Production, WhatFullStoragesCannotTakeBackIsLostOnBothSides) {
  for (const int place : {kCurrent, kFirstSlot}) {
    start();
    const int limit = ownAccount()->getMaxRb();
    open("barracks.b1");
    order("c4", 2);
    skip(7);
    // Both sides are set to the limit, here the server and next the client; with one alone the
    // final comparison would fail for the wrong reason.
    editAccount([&](Json::Value& d) { d["u"]["rb"] = limit; });  // as if oil had been collected meanwhile
    ownAccount()->setRb(limit);
    cancel(place);
    order("c2");
    closeWindow();
    // The refund for the c4 is gone, so just the price of the c2 is missing from full storages.
    EXPECT_EQ(oil(), limit - kind("c2").unitCost());
    expectNothingLost();
  }
}

TEST_F(Production, RefusalsChargeNothing) {
  start([](Json::Value& d) {
    setAll(d, "barracks", "b1", "level", 6);
    d["u"]["gold"] = 0;
  });
  open("barracks.b1");
  // Five kinds take up all places of the queue, so a further kind is refused however cheap it is.
  for (const char* name : {"c6", "c1", "c2", "c3", "c4"}) order(name);
  const int before = oil();
  order("c7");
  order("c5");
  expect("queenFull");
  finish();
  expect("noGold");
  EXPECT_EQ(oil(), before);
  // c4 has its place already, so the hold adds to it until the next unit would exceed the room: at
  // 78 of 80 another c4 does not fit.
  holdCard("c4", 2);
  expect("barrack.noFactoryPopulation");
  EXPECT_EQ(barracks()->getAllPapulation(), 78);  // of 80
  closeWindow();
  expectNothingLost();
}

TEST_F(Production, GoldMakesUpForMissingOilAndUranium) {
  start([](Json::Value& d) { d["u"]["rb"] = 10, d["u"]["rc"] = 1; });
  for (const auto& [building, name] :
       {std::pair{"barracks.b1", "c7"}, {"barracks.b2", "c103"}, {"missilebase.m1", "m1"}}) {
    // Worked out anew for each building, since the round before has used up the stock. A unit for
    // 300 with 10 in store would lack 290, and just these are paid in gold, at the rarer
    // resource's rate for dark kinds.
    const int lacking = kind(name).unitCost() - stockOf(ownAccount(), kind(name).resource());
    const int left = gold() - (kind(name).isDark() ? goldForRareShortfall : goldForShortfall)(lacking);
    open(building);
    // Long enough to repeat, yet the offer must interrupt the hold so that one unit is bought and
    // no second offer follows.
    holdCard(name, 0.5);
    wait(0.3);
    expect("goldTurnResource");
    press("button_yellow.png");
    expectNo("goldTurnResource");
    EXPECT_EQ(gold(), left) << name;
    // What was in store goes into the price along with the gold.
    EXPECT_EQ(stockOf(ownAccount(), kind(name).resource()), 0);
    EXPECT_EQ(lastSent(kind(name).isMissile() ? "user.addMissileQueue" : "user.addQueue")["ifFillRes"], true);
    closeWindow();
    expectNothingLost();
  }
}

TEST_F(Production, AnOfferThatCannotBeTaken) {
  start([](Json::Value& d) { d["u"]["rb"] = d["u"]["rc"] = d["u"]["gold"] = 0; });
  open("barracks.b2");
  // With no capacity at all gold could not help, so the missing storage is named and no offer is
  // made.
  setCapacity(ownAccount(), Resource::rc, 0);
  order("c101");
  expect("needRcStorage");
  expectNo("goldTurnResource");
  // Begins again from the account at the server, whose capacity was not touched.
  logIn();
  open("barracks.b1");
  order("c1");
  press("button_yellow.png");
  expect("buyGoldInShop");
  // Going to the shop closes the window, and the unpaid unit must not remain in a queue.
  EXPECT_FALSE(ArmsUICtrl::shared());
  EXPECT_EQ(shownBuildingSystem()->allProSoldiersPopulation(), 0);
}

TEST_F(Production, ATroopThatRisesUnderAnOfferIsOfferedAnew) {
  start([](Json::Value& d) {
    d["s"]["soilders.c105"]["level"] = 1, d["u"]["rc"] = 0;
    Json::Value& centre = *d["b"]["techcenter"]["tc1"]["_ab"].begin();
    // The entry holds the start and the length in seconds, so c105 rises 30 seconds from now,
    // while the offer is open.
    centre["uw"]["soilders.c105"] = json::parse("[" + std::to_string(now()) + ", 30]");
  });
  open("barracks.b2");
  const int before = gold(), shown = goldForRareShortfall(kind("c105").unitCost());
  order("c105");
  expect(tr("goldTurnResource", shown));
  skip(35);
  const int price = goldForRareShortfall(kind("c105").unitCost());
  // Without a dearer level the two offers could not be told apart and the rest would prove
  // nothing.
  ASSERT_GT(price, shown);
  // The first tap accepts a price that no longer holds: it takes no gold and brings a new offer,
  // which the second tap pays.
  press("button_yellow.png");
  EXPECT_EQ(gold(), before);
  press(Target("button_yellow.png").beside(tr("goldTurnResource", price)));
  EXPECT_EQ(gold(), before - price);
}

TEST_F(Production, ALevelThatRisesIsShownInThePopupAndInTheStock) {
  // Puts troop and missile at level 1, with a 60 second training of one of them under way;
  // skip(65) then passes its end while the window is open.
  const auto learn = [this](const char* what) {
    start([=](Json::Value& d) {
      d["s"]["soilders.c1"]["level"] = d["missile"]["d"]["missile.m1"]["l"] = 1;
      d["missile"]["d"]["missile.m1"]["n"] = 1;
      Json::Value& centre = *d["b"]["techcenter"]["tc1"]["_ab"].begin();
      centre["uw"][what] = json::parse("[" + std::to_string(now()) + ", 60]");
    });
  };
  learn("soilders.c1");
  open("barracks.b1");
  info("c1");
  expect(kind("c1").title() + " (Level 1)");
  skip(65);
  expect(kind("c1").title() + " (Level 2)");

  constexpr int kFirstInStock = 1001;
  learn("missile.m1");
  open("missilebase.m1");
  // With one missile in stock at level 1 the text has no digit 2, so its appearance later can be
  // laid to the new level.
  EXPECT_EQ(textOf(tag(kFirstInStock)).find('2'), std::string::npos);
  skip(65);
  EXPECT_NE(textOf(tag(kFirstInStock)).find('2'), std::string::npos);
}

TEST_F(Production, GoldFinishesAllOrWhatFits) {
  start();
  const int room = ownAccount()->getMaxPopulation();
  // The limit is known only after a login, hence the second start, which leaves room for 20. A c4
  // takes 5, so four fit.
  start([=](Json::Value& d) { d["s"]["soilders.c1"]["_c"] = room - 20; });
  open("barracks.b1");
  order("c4", 2);
  // The price falls as time passes, so it is worked out right before the tap.
  int left = gold() - goldForTime(barracks()->getAllTime());
  finish();
  expect("barrack_is_free");
  EXPECT_EQ(count("c4"), 2);
  EXPECT_EQ(gold(), left);

  // The gold needs to reach for the two that have room.
  order("c4", 3);
  expect("soldierFull");
  // Two c4 have taken 10 of the 20, so two of these three fit. Gold for their 120 seconds must do,
  // although all three would take 180.
  left = goldForTime(120);
  ASSERT_LT(left, goldForTime(180));
  ownAccount()->setGold(left);
  editAccount([=](Json::Value& d) { d["u"]["gold"] = left; });
  finish();
  EXPECT_EQ(count("c4"), 4);
  EXPECT_NEAR(lastSent("user.speedUp")["fTime"].asInt(), 120, 2);
  EXPECT_EQ(gold(), left -= goldForTime(120));
  expect("wait");
  finish();
  expect("barrack.noPopulation");
  EXPECT_EQ(gold(), left);
  closeWindow();
  expectNothingLost();
}

TEST_F(Production, MissilesFillTheStockRowAsTheyCome) {
  start([](Json::Value& d) {
    setAll(d, "missilebase", "m1", "level", 3);
    d["missile"]["d"]["missile.m2"]["n"] = 1;
    d["fun"]["buildSwitch"]["missilebase"]["m1"] = 4;
  });
  open("missilebase.m1");
  expect("Stay_tuned");
  order("m4");
  order("m1");
  // One m2 is in stock and an m1 is ordered, so the first of these fills the base and the second
  // is refused. That is why two m2 are counted in the end, not three.
  order("m2", 2);
  expect("missile_popilation_full");
  skip(kind("m1").missile()->getTime() + 2);
  finish();
  EXPECT_EQ(count("m1"), 1);
  EXPECT_EQ(count("m2"), 2);
  // m2 was in stock first, so m1 joins the row to its right.
  EXPECT_LT(placeOf("m2_s.png").x, placeOf("m1_s.png").x);
  expect(Target("x2").beside("m2_s.png"));
  closeWindow();
  expectNothingLost();
}

TEST_F(Production, MissilesOrderedJustBeforeAReloadAreKeptAndPaidOnce) {
  start([](Json::Value& d) { setAll(d, "missilebase", "m1", "level", 3); });
  open("missilebase.m1");
  const int before = oil();
  order("m1", 2);
  // The orders must still be unsent here, or the reload would have nothing to rescue.
  ASSERT_TRUE(sent("user.addMissileQueue").empty());
  reloadGame(), wait(3);
  EXPECT_EQ(sent("user.addMissileQueue").size(), 1u);
  EXPECT_EQ(shownBuildingSystem()->allOf<DVMissileBase>().front()->getAllPapulation(), 2);
  EXPECT_EQ(oil(), before - 2 * kind("m1").unitCost());
}

TEST_F(Production, TheArrowsGoRoundAllIdleBuildingsAndEachKeepsItsOrders) {
  start();
  // The barracks and the one missile base form a ring, so this many turns lead back to the first
  // page.
  const int pages = std::ssize(shownBuildingSystem()->allOf<DVBarrack>()) + 1;
  open("barracks.b1");
  const DVBarrack* first = barracks();
  for (int page = 0; page < pages; ++page) {
    EXPECT_EQ(ArmsUICtrl::shared()->getIsBarrack(), barracks() != nullptr);
    // Taps c4's place on each page, whatever kind is shown there.
    order("c4");
    turn("Btn_left.png");
  }
  EXPECT_EQ(barracks(), first);
  turn("Btn_right.png");
  expect("missilebase.m1");
  skip(7);
  for (const DVBarrack* one : shownBuildingSystem()->allOf<DVBarrack>())
    EXPECT_GT(one->getAllPapulation(), 0);
  expectNothingLost();
}

TEST_F(Production, TheTutorialFindsItsButtonsInAWideWindow) {
  // Has to be set before start(), which opens the game at this width.
  given.width = 1422;
  start();
  open("barracks.b1");
  DvGM::shared()->setCurNewTask(true);
  info("c1");
  expectNo("back_button.png");
  // Worked out from the window's width like the tutorial's own pointer, not through card(): 711 -
  // 420 + 70 = 361 and 270 + 55 = 325. Holding there must order c1.
  const Point hint{1422 / 2 - 420 + 70, 270 + 55};
  drag(hint, hint, 0.02, 2.2);
  EXPECT_GE(FactoryUICtrl::sharedController(barracks())->getQueuedPopulation(), 20);
  finish();
  EXPECT_TRUE(DVUIConfig::shared()->getIsActivate());
  EXPECT_GE(count("c1"), 20);
}

TEST_F(Production, ThePopupTellsTargetsAndGoesBackOrClosesAll) {
  start([](Json::Value& d) { d["s"]["soilders.c8"]["attr"]["d"]["equipment"] = "987654"; });
  for (const auto& [name, text] : {std::pair{"c1", "All"},
                                   {"c3", "Resources(Attackx2)"},
                                   {"c8", "Ground troops"},
                                   {"c106", "Anti-Air Gun"}})
    EXPECT_EQ(targetText(*kind(name).troop()), text);
  open("barracks.b1");
  info("c8");
  expect("splashRestor");
  // This taps where the card lies behind the popup. The barracks must still be free after going
  // back, so the popup lets no tap through.
  order("c1");
  press("back_button.png");
  expect("barrack_is_free");
  EXPECT_TRUE(canPress("Btn_left.png"));
  info("c1");
  closeWindow();
  EXPECT_FALSE(ArmsUICtrl::shared());
  EXPECT_EQ(sent("user.addQueue").size(), 1u);
}

TEST_F(Production, ThePopupsTellWhomABlowHitsAndWhatAMissileDoes) {
  start();
  // A fact is a title and a value joined by "+++", so this looks for the value alone, under
  // whatever title.
  const auto tells = [](const std::vector<std::string>& facts, const char* text) {
    return std::ranges::any_of(facts,
                               [&](const std::string& fact) { return fact.ends_with("+++" + tr(text)); });
  };
  for (const auto& [name, text] : {std::pair{"c1", "singleDamage"},
                                   {"c5", "splashDamage"},
                                   {"c7", "splashDamage"},
                                   {"c8", "splashRestor"},
                                   {"c103", "splashDamage"}})
    EXPECT_TRUE(tells(troopFacts(*kind(name).troop()), text)) << name;
  const MissileModel& acid = *ArmyKind{kTypeMissile, 4}.missile();
  EXPECT_TRUE(tells(missileFacts(4, acid, StatView::Info), "defense"));
  // The same model is passed for each id, so the id alone decides whether the first line speaks of
  // damage.
  for (int id = 1; id <= kMissileKinds; ++id)  // the others heal, strengthen, weaken or stun
    EXPECT_EQ(missileFacts(id, acid, StatView::Info)[0].starts_with("Damage+++"), id <= 2) << id;
  // The share comes on top of the whole: 0.2 would read 120%.
  const std::string more = formatText("%0.0f%%", 100 * (1 + acid.getDamagePersent()));
  EXPECT_TRUE(missileBars(4, acid, StatView::Info)[1].title.ends_with(more));
}

TEST_F(Production, Looks) {
  editAccount([](Json::Value& d) {
    setAll(d, "barracks", "b1", "level", 8);
    setAll(d, "missilebase", "m1", "level", 4);
    // An entry with n = 0 makes the kind known without putting any in stock.
    for (const char* name : {"missile.m3", "missile.m4", "missile.m5"}) d["missile"]["d"][name]["n"] = 0;
  });
  checkScreen("Barracks", [&] {
    // Each popup is left by its back button, which returns to the page so that the next card can
    // be tapped.
    const auto popups = [&](const Texts& names) {
      for (const std::string& name : names) {
        info(name);
        checkNow("Info_" + name + "_" + given.language);
        press("back_button.png");
      }
    };
    open("missilebase.m1");
    order("m1", 2);
    checkNow("Missiles_" + given.language);
    popups({"m1", "m3", "m4"});
    turn("Btn_right.png");
    checkNow("DarkBarracks_" + given.language);
    popups({"c106"});
    // Two steps, because the missile base lies between the two barracks.
    turn("Btn_left.png", 2);
    popups({"c3", "c5", "c8", "c10"});
    for (const char* name : {"c8", "c7", "c7", "c1", "c2", "c4"}) order(name);
    wait(5, 0.5);
  });
}

}  // namespace
