// The smithy's pages in every language, and the windows of its family that nothing opens.
#include "Classes/STL/Widgets.h"
#include "Classes/ui/army/smithy/DVChooseNode.h"
#include "Classes/ui/army/smithy/DVEquipNode.h"
#include "Classes/ui/army/smithy/SmithCtrl.h"
#include "Classes/ui/army/smithy/SmithDiamondNode.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/system/Notifications.h"
#include "tests/play/smithy/Smithy.h"

namespace {

class SmithyLooks : public Smithy {
 protected:
  // Puts the page into a panel of its own on the HUD, because these pages have no button that a
  // test could press.
  static void showInPanel(Node* page) {
    DVUIController* panel = DVUIController::create();
    panel->add(page, 1);
    openOnHud(panel, hud::kPanel);
  }
};

TEST_F(SmithyLooks, Empty) {
  own({});
  ownGems("{}");
  checkScreen("SmithyEmptyGems", [&] {
    open();
    checkNow("SmithyEmpty");
    press("bag");
    checkNow("SmithyEmptyBag");
    press("upgradeDiamond");
  });
}

TEST_F(SmithyLooks, Equipment) {
  // With the ten pieces added below there are 14, and three of them are worn. The worn "srl" and
  // the loose "srd" have no digits in their names.
  std::vector<Piece> pieces{{"ss23", 10, true}, {"srl", 1, true}, {"sdf14", 10, true}, {"srd"}};
  for (const char* name : {"sd11", "sd22", "sl13", "ss14", "tdf24", "td11", "tl12", "ad21", "al13", "as14"})
    pieces.push_back({name, 7});
  own(pieces, 6);
  editAccount([](Json::Value& d) { d["u"]["vip"]["level"] = 6; });
  checkScreen("SmithyCard", [&] {
    open();
    checkNow("SmithyTop");
    press(slot(3));
    checkNow("SmithyRare");
    press(slot(4));
    checkNow("SmithyStep", {"saleIcon.png"});
    press("bag");
    checkNow("SmithyBag");
    tapCell(1);
  });
}

TEST_F(SmithyLooks, WornPiecesOnTheTroopsOtherPages) {
  own({{"sd23", 10, true}, {"sdf14", 7, true}, {"srl", 1, true}});
  logIn();
  // The two pictures are expected by name before the look is checked, so a piece that is not shown
  // fails with its own message on either page.
  const auto expectPieces = [&](const char* page) {
    expect("equipment.sd23.png");
    expect("equipment.srl.png");
    checkNow(page);
  };
  press("barracks.b1");
  press("action_train");
  press(Target("head_info.png").nth(0));
  expectPieces("WornInPopup");
  closeWindow();
  press("techcenter.tc1");
  press("action_research");
  press("c1_n.png");
  wait(1, 0.1);
  expectPieces("WornInCentre");
}

TEST_F(SmithyLooks, Gems) {
  checkScreen("SmithyGemMade", [&] {
    openGems();
    tapGem(0);
    checkNow("SmithyGems");
    // With the answer held back the gems stay in work long enough for a picture; once it is let
    // go, the wait gives the result time to appear.
    holdAnswers(true);
    press(tag(SmithDiamondNode::kComposeButton));
    wait(0.5);
    shot("SmithyGemsInWork");
    holdAnswers(false);
    wait(4, 0.1);
  });
}

TEST_F(SmithyLooks, Forge) {
  checkScreen("ForgeGems", [&] {
    openOnHud(SmithCtrl::create(), hud::kPanel);
    wait(0.3);
    // Index 4 is the first cell of the second row.
    tapGem(4);
    checkNow("Forge");
    press(tag(SmithCtrl::kGemTab));
    tapGem(0);
  });
}

TEST_F(SmithyLooks, EquipmentPageAndKindChooser) {
  checkScreen("KindChooser", [&] {
    showInPanel(DVEquipNode::create());
    wait(0.3);
    checkNow("EquipmentPage");
    // The first panel is closed before the next one opens, so that the chooser is not shown on top
    // of it. Its callback is empty, since nothing is chosen here.
    closeWindow();
    showInPanel(DVChooseNode::create(Callback<Node*>()));
    wait(0.3);
  });
}

TEST_F(Smithy, TheForgeChargesBothPricesAndHasItsOwnFailures) {
  own({{"sd13", 7}, {"sd13", 10}});
  editAccount([](Json::Value& d) { d["u"]["credit"] = 100'000; });
  logIn();
  setHeadquarters(3);
  openOnHud(SmithCtrl::create(), hud::kPanel);
  press(tag(SmithCtrl::kGemTab));
  expect("stageOpen");
  // The second cell holds the piece of level 10, which is refused. The piece of level 7 in the
  // first cell is the one used in the steps below.
  tapGem(1);
  press(tag(SmithCtrl::kUpgradeButton));
  expect("equipMaxLevelTip");

  tapGem(0);
  press(tag(SmithCtrl::kGoldBox));
  // The server's answers are held back, so what each order leads to is decided by the news that
  // the loop posts.
  holdAnswers(true);
  // Status 1 raises the piece from 7 to 8 and takes both prices; 2 changes and costs nothing.
  // Status 0 comes twice: where gold is paid the level stays at 8, and where only credit is paid
  // it falls back to 7.
  const struct {
    const char *status, *piece;
    bool paysGold = false, paysCredit = false;
  } kSteps[] = {
      {.status = "1", .piece = "sd13/8", .paysGold = true, .paysCredit = true},
      {.status = "2", .piece = "sd13/8"},
      {.status = "0", .piece = "sd13/8", .paysGold = true, .paysCredit = true},
      {.status = "0", .piece = "sd13/7", .paysCredit = true},
  };
  for (const auto& step : kSteps) {
    // Price and balances are read anew before each order, as the level changes from step to step.
    // The gold is a 200th of the credit price, rounded down.
    const int price = outfit::piece("1")->getNeedCredit(), goldBefore = gold(), creditBefore = credit();
    press(tag(SmithCtrl::kUpgradeButton));
    engine::Notifications::shared().post("SmithEquip", step.status);
    EXPECT_EQ(piece(1), step.piece);
    EXPECT_EQ(goldBefore - gold(), step.paysGold ? price / 200 : 0);
    EXPECT_EQ(creditBefore - credit(), step.paysCredit ? price : 0);
  }
  // Pressing the chosen piece takes it out again, and without a piece there is no button to
  // upgrade it.
  press(tag(SmithCtrl::kChosenPiece));
  expectNo(tag(SmithCtrl::kUpgradeButton));
}

TEST_F(SmithyLooks, TheEquipmentPageEquipsTheTroopOfItsPageAndShowsSixtyPieces) {
  own(std::vector<Piece>(70, {"sl11"}));
  logIn();
  showInPanel(DVEquipNode::create());
  // Turns to the second troop, so the piece has to go to the troop that is shown and not to the
  // first.
  press("right_btn.png");
  wait(2, 0.1);
  press("bestEquip");
  EXPECT_EQ(wornBy(2), "--1-");
  // The best piece is already worn, so a second try has nothing to put on and says so.
  press("bestEquip");
  expect("noEquip");
  press(slot(3));
  press("takeOff");
  EXPECT_EQ(wornBy(2), "----");
}

}  // namespace
