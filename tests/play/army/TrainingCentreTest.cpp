// The training centre: upgrades of troops and missiles, and transformations.
#include "Classes/STL/PXProgressTimer.h"
#include "Classes/buildings/kinds/DVTechCenter.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/army/DVTransformSoldier.h"
#include "Classes/ui/army/KindStats.h"
#include "Classes/ui/army/TrainingUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "backend/Backend.h"
#include "tests/play/army/ArmyPlay.h"

namespace {

constexpr const char* kTransform = "user.changeSoildersAttribute";

// Drives the window by presses and taps, as a player would. The static helpers change the
// account's JSON instead, so they belong inside the edit given to start or prepare.
class TrainingCentre : public ArmyPlay {
 protected:
  void enter() { open("techcenter.tc1"); }
  // Works in both grids, that of upgrades and that of transformations. The grid has to be in
  // reach, so a page left open by a refusal must be left first.
  void choose(const std::string& name) {
    scrollTo(name + "_n.png");
    wait(1, 0.1);
    press(name + "_n.png");
  }
  void upgrade() { tap(designOrigin() + Point{650, 110}), wait(0.3); }
  void view(const std::string& name) {
    enter();
    press("trainsformSoldiers");
    choose(name);
  }
  void pressTransform() { tap(designOrigin() + Point{793, 72}), wait(0.3); }
  // pressTransform returns after 0.3 s, while the draw is still being shown. The further 2.5 s
  // take a test past that, to where the new values can be accepted or refused.
  void transform() { pressTransform(), wait(2.5, 0.05); }
  // Bars count from 0 in the order d, df, l, s. A second press on the same bar opens its lock
  // again.
  void lock(int bar) { press(Target("gou_bg.png").nth(bar)); }

  static void levelAll(Json::Value& d, int level) {
    for (Json::Value& troop : d["s"]) troop["level"] = level;
    for (Json::Value& missile : d["missile"]["d"]) missile["l"] = level;
  }
  // Leaves a drawn set waiting for a decision. The aptitudes go to d, df, l and s in turn, so {1,
  // 4, 1, 1} offers a 4 for df.
  static void offer(Json::Value& d, const std::string& name, std::array<int, 4> aptitudes) {
    Json::Value& troop = d["s"]["soilders." + name];
    for (int i = 0; const char* key : {"d", "df", "l", "s"}) {
      troop["change"][key]["_p"] = aptitudes[i++];
      troop["change"][key]["base"] = troop["attr"][key]["base"];
    }
  }
  // The free draw returns 86400 seconds after "lst", so with the present time there the next draw
  // of c1 has to be paid.
  static void usedFreeDraw(Json::Value& d) { d["s"]["soilders.c1"]["lst"] = now(); }
};

TEST_F(TrainingCentre, ItsWindowCanStandOverAPictureOfTheScene) {
  logIn();
  TrainingUICtrl::pushLayerToScene();
  wait(0.5);
  expect("trainsformSoldiers");
  TrainingUICtrl::shared()->freeCtrl();
  wait(0.5);
  EXPECT_TRUE(canPress("mainui_btn_attack.png"));
}

TEST_F(TrainingCentre, AnUpgradeEndsOnceUnderTheOpenWindowOrForGold) {
  start([](Json::Value& d) { levelAll(d, 1); });
  enter();
  choose("c1");
  const auto [cost, seconds, centreLevel] = kind("c1").upgrade();
  const int left = oil() - cost;
  upgrade();
  EXPECT_EQ(oil(), left);
  expect("soldierUpTime");
  choose("c2");
  upgrade();
  expect("TrainingCenterBusy");
  skip(seconds + 3);
  expectNo("TrainingCenterFree");  // it would lie under the page
  press("back_button.png");
  expect("TrainingCenterFree");
  EXPECT_EQ(kind("c1").level(), 2);

  choose("m2");
  upgrade();
  closeWindow();
  comeBackAfter(600);
  enter();
  // Only the time still to run is paid, the full duration less the 600 seconds spent away. It is
  // reckoned before the press, which changes gold and level.
  const int before = gold(), price = goldForTime(kind("m2").upgrade().seconds - 600);
  press("button_yellow.png");
  EXPECT_EQ(kind("m2").level(), 2);
  // The clock runs on between the reckoning and the press, so the price may differ by one.
  EXPECT_NEAR(before - gold(), price, 1);
  // The request carries the level the upgrade started from, not the 2 already reached.
  EXPECT_EQ(lastSent("user.completeTrainSoilder")["level"], 1);
  closeWindow();
  expectNothingLost();
}

TEST_F(TrainingCentre, AKindUnlockedUnderTheOpenWindowIsTaughtItself) {
  start([](Json::Value& d) {
    levelAll(d, 1);
    setAll(d, "barracks", "b1", "level", 4);
    Json::Value& growing = *d["b"]["barracks"]["b1"]["_ab"].begin();
    // c5 is locked while the barracks have level 4. The rebuilding ends in 20 seconds, and the
    // skip of 25 passes that point with the window open.
    growing["status"] = kStateUpgrade, growing["start"] = now(), growing["st"] = now() + 20;
  });
  enter();
  press("trainsformSoldiers");
  press("c5_n.png");
  expectNo("back_button.png");
  skip(25);
  choose("c5");
  transform();
  EXPECT_EQ(lastSent(kTransform)["name"], "c5");
  press("keepOldValue");
  press("trainSoldiers");
  choose("c5");
  upgrade();
  EXPECT_EQ(lastSent("user.trainSoilder")["name"], "c5");
  choose("m1");
  expect(kind("m1").title() + " (Level 1)");
  expectNothingLost();
}

TEST_F(TrainingCentre, WhatEndsUnderAnOpenWindowIsShownThere) {
  start([](Json::Value& d) {
    levelAll(d, 1);
    // An entry under "uw" holds the start and the length in seconds. Of these 60, 10 pass in the
    // centre's window, and the skip of 60 under the barracks' window takes the clock to 70.
    for (Json::Value& centre : d["b"]["techcenter"]["tc1"]["_ab"])
      centre["uw"]["soilders.c1"] = json::parse("[" + std::to_string(now()) + ", 60]");
  });
  const int before = kind("c1").unitCost();
  enter();
  choose("c1");
  expect(kind("c1").title() + " (Level 1)");
  skip(10);
  closeWindow();
  open("barracks.b1");
  skip(60);
  // Without a new level and a different cost, an old amount left on the page would satisfy the
  // last check too.
  ASSERT_EQ(kind("c1").level(), 2);
  ASSERT_NE(kind("c1").unitCost(), before);
  expect(amountText(kind("c1").unitCost()));
}

TEST_F(TrainingCentre, GoldMakesUpForAShortfall) {
  start([](Json::Value& d) { levelAll(d, 1), d["u"]["rc"] = 7; });
  enter();
  choose("c102");
  // Gold pays only for what the 7 in stock do not cover. The 7 themselves are used up, hence the 0
  // expected below.
  const int left = gold() - goldForRareShortfall(kind("c102").upgrade().cost - 7);
  upgrade();
  press(Target("button_yellow.png").beside("goldTurnResource"));
  EXPECT_EQ(gold(), left);
  EXPECT_EQ(ownAccount()->getRc(), 0);
  EXPECT_EQ(lastSent("user.trainSoilder")["ifFillRes"], true);
  expectNothingLost();
}

TEST_F(TrainingCentre, RefusalsStartNothing) {
  // One account serves several refusals: c6 needs more than barracks of level 4, c2 at level 9
  // more than a centre of level 6, and c1 fails for want of means.
  start([](Json::Value& d) {
    levelAll(d, 1);
    setAll(d, "barracks", "b1", "level", 4);
    d["s"]["soilders.c2"]["level"] = 9;
    setAll(d, "techcenter", "tc1", "level", 6);
    d["u"]["rb"] = d["u"]["gold"] = 0;
  });
  enter();
  press("c6_n.png");
  expectNo("back_button.png");
  choose("c2");
  upgrade();
  expect("soldier.needTcTps");
  press("Btn_left.png");
  wait(1);
  upgrade();
  press(Target("button_yellow.png").beside("goldTurnResource"));
  expect("buyGoldInShop");
  expectNo("goldTurnResource");
  closeWindow();

  // A store with room for 10 cannot take in the cost, so filling it up with gold is not even
  // offered.
  setCapacity(ownAccount(), Resource::rb, 10);
  upgrade();
  expect("goldTurnLackRc");
  press("back_button.png");
  choose("m1");
  upgrade();
  expect("goldTurnLackRc");
  expectNo("goldTurnResource");
  EXPECT_TRUE(sent("user.trainSoilder").empty());
}

TEST_F(TrainingCentre, WhileItIsRebuiltOnlyTransformationsAreOffered) {
  // The order matters: with headquarters of level 3 no transformations are offered, so the second
  // pass leaves the grid of upgrades open, and c1 is chosen there after the loop.
  for (const int headquarters : {9, 3}) {
    start([=](Json::Value& d) {
      levelAll(d, 1);
      setAll(d, "basement", "basement", "level", headquarters);
      setAll(d, "techcenter", "tc1", "status", kStateUpgrade);
      setAll(d, "techcenter", "tc1", "start", now());
      setAll(d, "techcenter", "tc1", "st", now() + 9000);
    });
    TrainingUICtrl::pushLayerToSceneWithBuilding(
        shownBuildingSystem()->getBuildingByInfo("techcenter", "tc1"));
    openOnHud(TrainingUICtrl::shared(), hud::kPanel);
    wait(0.3);
    expectNo("tab_button_normal.png");
    EXPECT_EQ(TrainingUICtrl::shared()->getIsTransformNode(), headquarters > 3);
  }
  choose("c1");
  upgrade();
  expect("TrainingCenterBusy");
}

// Asks for the bars directly, without a window. A "+" in a title announces a gain, and at level 10
// none may be left; missile 4 is exempt from that check.
TEST_F(TrainingCentre, NoBarIsEmptyAtTheTopAndGainsEndThere) {
  start([](Json::Value& d) { levelAll(d, 10); });
  for (int id = 1; id <= kMissileKinds; ++id)
    for (const StatView view : {StatView::Info, StatView::Upgrade})
      for (const StatBar& bar : missileBars(id, *ArmyKind{kTypeMissile, id}.missile(), view)) {
        EXPECT_FLOAT_EQ(bar.now, 100) << bar.title;
        EXPECT_TRUE(id == 4 || bar.title.find('+') == std::string::npos) << bar.title;
      }
  for (const char* name : {"c1", "c8", "c101"})
    for (const StatBar& bar : troopBars(*kind(name).troop(), StatView::Upgrade))
      EXPECT_EQ(bar.title.find('+'), std::string::npos) << name << " " << bar.title;
}

// --- Transformation

TEST_F(TrainingCentre, TheFirstDrawIsFreeAndLocksRaiseThePrice) {
  start([](Json::Value& d) { d["u"]["vip"]["level"] = 10; });
  view("c2");
  const int before = gold(), damage = kind("c2").troop()->getDP();
  lock(0);
  expect("freeCannotLock");
  transform();
  EXPECT_EQ(lastSent(kTransform)["type"], "free");
  EXPECT_EQ(gold(), before);
  lock(0);
  expect("uesChangeFirst");
  press("keepOldValue");
  EXPECT_EQ(kind("c2").troop()->getDP(), damage);

  // The first three presses lock d, df and l; the fourth is refused, since one bar must stay open.
  // Pressing bar 1 again frees df, which leaves the d and l of the request.
  for (const int bar : {0, 1, 2, 3}) lock(bar);
  expect("cannotLockAll");
  lock(1);
  transform();
  EXPECT_EQ(lastSent(kTransform)["lock"], json::parse(R"(["d", "l"])"));
  EXPECT_EQ(gold(), before - 56);  // 80 less 30 %
  // Copied before the press, because accepting takes the offer away. The locked damage must stay
  // as it was, while speed takes the drawn value.
  const Json::Value drawn = kind("c2").troop()->getChange();
  press("useNewValue");
  EXPECT_EQ(kind("c2").troop()->getDP(), damage);
  EXPECT_EQ(kind("c2").troop()->getSP(), drawn["s"]["_p"].asInt());
  expectNo("useNewValue");
  closeWindow();
  expectNothingLost();
}

// Until the answer has come, no button can be pressed.
TEST_F(TrainingCentre, AnAnswerToNothingOrToSomethingElseLeadsOn) {
  for (const auto& [named, next] : {std::pair{"", "useNewValue"}, {"user.moveBuild", "wrongResponse"}}) {
    // The name is copied into the editor, which the server still holds after the loop, when the
    // list of pairs is gone.
    server().editReplies([named = named](const std::string& action, Json::Value& reply) {
      if (action == kTransform) reply["s"]["u"]["action"] = named;
    });
    start();
    view("c2");
    transform();
    expect(next);
  }
  press("confirm");
  expect("mainui_btn_attack.png", 30);
  expectNothingLost();
}

TEST_F(TrainingCentre, ADrawThatRaisesNoGradeIsNotCelebrated) {
  start([](Json::Value& d) {
    for (const char* key : {"d", "df", "l"}) d["s"]["soilders.c1"]["attr"][key]["_p"] = 4;
    d["s"]["soilders.c1"]["attr"]["s"]["_p"] = 3;
  });
  view("c1");
  // The fixed wait of transform could run past a picture that shows only briefly. Here the check
  // falls at the moment the button appears.
  pressTransform();
  waitUntil([&] { return sees("useNewValue"); });
  expectNo("raylevelup.png");
  press("keepOldValue");
  EXPECT_EQ(kind("c1").troop()->getSP(), 3);
}

TEST_F(TrainingCentre, OnlyTheBestAptitudeFillsItsBar) {
  start([](Json::Value& d) { d["s"]["soilders.c1"]["attr"]["s"]["_p"] = 1; });
  view("c1");
  std::vector<float> shares;
  // The bars are picked by type from the page's children, and the fourth is speed. Their count is
  // asserted before index 3 is used.
  for (const Node* node : DVTransformSoldier::shared()->pageOf(kind("c1"))->children())
    if (const auto* bar = dynamic_cast<const PXProgressTimer*>(node)) shares.push_back(bar->getPercentage1());
  ASSERT_EQ(shares.size(), 4u);
  EXPECT_LT(shares[3], 95);  // that is speed, which does not grow with the level
}

TEST_F(TrainingCentre, ADragLeadsOnToTheDarkTroopsAndTheButtonsFollow) {
  const auto dragOn = [&] {
    drag(designOrigin() + Point{380, 400}, designOrigin() + Point{80, 400});
    wait(1.2, 0.1);
  };
  start([](Json::Value& d) {
    levelAll(d, 1);
    setAll(d, "missilebase", "m1", "level", 5);
    d["s"]["soilders.c101"]["chnum"] = 29;  // an aptitude rises
  });
  // c9 and m5 are both followed by c101, so one drag reaches the dark troops from either list.
  view("c9");
  dragOn();
  transform();
  EXPECT_EQ(lastSent(kTransform)["name"], "c101");
  shot("DarkDraw");
  press("useNewValue");
  press("trainSoldiers");
  choose("m5");
  dragOn();
  const int left = ownAccount()->getRc() - kind("c101").upgrade().cost;
  upgrade();
  EXPECT_EQ(lastSent("user.trainSoilder")["name"], "c101");
  EXPECT_EQ(ownAccount()->getRc(), left);
  expectNothingLost();
}

TEST_F(TrainingCentre, LocksOpenWhenTheDrawBecomesFree) {
  // The last free draw lies 20 seconds short of a day back. For now the draw is paid and may be
  // locked; the skip makes it free, and the lock must go.
  start([](Json::Value& d) { d["s"]["soilders.c1"]["lst"] = now() - 86400 + 20; });
  view("c1");
  lock(2);
  expect("lock_off.png");
  skip(20);
  expectNo("lock_off.png");
  press("Btn_right.png");
  wait(0.6);
  transform();
  EXPECT_EQ(lastSent(kTransform)["name"], "c2");
  EXPECT_EQ(lastSent(kTransform)["type"], "free");
}

TEST_F(TrainingCentre, NoPriceIsPaidInTheSecondInWhichTheDrawBecomesFree) {
  start([](Json::Value& d) { d["s"]["soilders.c1"]["lst"] = now() - 86400 + 20; });
  const int before = gold(), free = kind("c1").troop()->getLastFreeTransform() + 86400;
  // Polls the server's time, so that the press falls into a chosen second. The limit of 30 covers
  // the 20 seconds still to wait.
  const auto reach = [this](int second) { waitUntil([=] { return serverTime() >= second; }, 30); };
  view("c1");
  reach(serverTime() + 1), wait(0.4);
  lock(2);  // the price follows the time from here, in the middle of a second
  reach(free);
  pressTransform();
  EXPECT_EQ(gold(), before);
  transform();
  EXPECT_EQ(lastSent(kTransform)["type"], "free");
}

TEST_F(TrainingCentre, ADrawIsRefusedOrAskedAbout) {
  start([](Json::Value& d) {
    usedFreeDraw(d);
    // c1 has a 4 on offer that a new draw would discard, so the player is asked first. In c2 each
    // aptitude is at 4 already, and the draw is refused.
    offer(d, "c1", {1, 4, 1, 1});
    for (Json::Value& attribute : d["s"]["soilders.c2"]["attr"]) attribute["_p"] = 4;
  });
  const int before = gold();
  view("c1");
  pressTransform();
  expect("hasUnlockSupperStar");
  closeWindow();
  press("Btn_right.png");
  wait(0.6);
  pressTransform();
  expect("soldierAllSupperGrade");
  EXPECT_EQ(gold(), before);
  EXPECT_TRUE(sent(kTransform).empty());

  press("back_button.png");
  choose("c1");
  pressTransform();
  press("confirm");
  EXPECT_EQ(sent(kTransform).size(), 1u);
  wait(3, 0.1);
  ownAccount()->setGold(0);
  pressTransform();
  expect("buyGoldInShop");
  EXPECT_EQ(sent(kTransform).size(), 1u);
}

TEST_F(TrainingCentre, ALateOrBadReplyNeverHoldsTheWindow) {
  start([](Json::Value& d) {
    for (Json::Value& attribute : d["s"]["soilders.c1"]["attr"]) attribute["_p"] = 1;
    d["s"]["soilders.c1"]["chnum"] = 29;  // the next draw is granted a best aptitude
  });
  view("c1");
  holdAnswers(true);
  transform();
  EXPECT_FALSE(canPress("head_cancel.png"));
  shot("Transforming");
  // Hands the page a reply while the real one is held back. "change" is a number where a set of
  // values belongs, so the draw counts as failed.
  DVTransformSoldier::shared()->setChangeInfo(
      json::parse(R"({"d": {"soilders": {"soilders.c1": {"change": 7}}}})"));
  expect("transformFailed");
  holdAnswers(false);
  wait(1);
  expectNo("useNewValue");  // the drawn values are no longer on offer

  start([](Json::Value& d) {
    d["s"]["soilders.c1"]["chnum"] = 29, d["s"]["soilders.c1"].removeMember("change");
  });
  view("c1");
  pressTransform();
  // The show has stages: after 0.3 s nothing is offered, after 1.3 s the rise is celebrated but
  // the button is still blocked, and after 2.8 s it can be pressed.
  expectNo("useNewValue");
  wait(1);
  expect("raylevelup.png");
  shot("GradeRises");
  EXPECT_FALSE(canPress("useNewValue"));
  wait(1.5);
  press("useNewValue");
  EXPECT_EQ(kind("c1").troop()->getDP(), 4);
  press("back_button.png");
  expectNothingLost();
}

TEST_F(TrainingCentre, OpenWindowsShowWhatHasBeenLearntMeanwhile) {
  const struct {
    const char* learns;
    Texts way;
  } windows[] = {{"soilders.c1", {"house.h1", "mainui_btn_opt.png"}},
                 {"missile.m1", {"missilebase.m1", "mainui_btn_opt.png"}},
                 {"soilders.c1", {"mainui_btn_smith.png"}}};
  // For each window the text must change when the upgrade ends, and a window opened anew must show
  // the same as the one that stayed open.
  for (const auto& [learns, way] : windows) {
    SCOPED_TRACE(way[0]);
    start([&, kind = learns](Json::Value& d) {
      d["s"]["soilders.c1"]["level"] = d["missile"]["d"]["missile.m1"]["l"] = 1;
      d["s"]["soilders.c1"]["_c"] = d["missile"]["d"]["missile.m1"]["n"] = 1;
      Json::Value& centre = *d["b"]["techcenter"]["tc1"]["_ab"].begin();
      centre["uw"] = Json::objectValue;
      centre["uw"][kind] = json::parse("[" + std::to_string(now()) + ", 30]");
    });
    const auto openIt = [&, &way = way] {
      // The building may still be selected from the first time, with its button in reach; pressing
      // the building is then left out.
      if (!canPress(way.back())) press(way.front());
      if (canPress(way.back())) press(way.back());
    };
    openIt();
    const std::string before = seen();
    skip(35);
    const std::string kept = seen();
    EXPECT_NE(kept, before);
    closeWindow(), openIt();
    EXPECT_EQ(kept, seen());
  }
}

TEST_F(TrainingCentre, HelpLiesOverTheWindowAndVipTakesItsPlace) {
  start(usedFreeDraw);
  view("c1");
  press("alliance_infor.png");
  expect("helpinfo_transform");
  // Closes the help only. The page under it must still take the press on the VIP badge, which
  // replaces the training window.
  closeWindow();
  press("vip_" + std::to_string(ownAccount()->getVipLevel()) + ".png");
  EXPECT_TRUE(onHud(hud::kVip));
  EXPECT_FALSE(TrainingUICtrl::shared());
}

TEST_F(TrainingCentre, Looks) {
  prepare([](Json::Value& d) {
    levelAll(d, 4);
    setAll(d, "barracks", "b1", "level", 9);
    setAll(d, "techcenter", "tc1", "level", 8);
    d["s"]["soilders.c2"]["level"] = 10;
    d["s"]["soilders.c4"]["level"] = 9;
    d["s"]["soilders.c1"]["attr"]["l"]["_p"] = 3;
    d["s"]["soilders.c1"]["chnum"] = 12;
    d["u"]["vip"]["level"] = 4;
    usedFreeDraw(d);
    offer(d, "c1", {4, 3, 2, 1});
    setAll(d, "missilebase", "m1", "level", 4);
    // With 200000 seconds to run, c6 stays under way however long the pictures take.
    for (Json::Value& centre : d["b"]["techcenter"]["tc1"]["_ab"])
      centre["uw"]["soilders.c6"] = json::parse("[" + std::to_string(now()) + ", 200000]");
  });
  checkScreen("Transformation",
              [&] {
                enter();
                checkNow("Centre_" + given.language);
                for (const std::string name : {"c1", "c2", "m3", "m4", "c104"}) {
                  choose(name);
                  wait(1, 0.2);
                  checkNow("Upgrade_" + name + "_" + given.language);
                  press("back_button.png");
                }
                press("trainsformSoldiers");
                checkNow("TransformGrid_" + given.language);
                choose("c1");
              },
              {"saleIcon.png"});
}

}  // namespace
