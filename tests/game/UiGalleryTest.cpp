// The gallery for whoever builds screens: every dialog, widget and window in every language. With GALLERY set
// to a folder its pictures are written there, one a language and piece:
//
//   GALLERY=/tmp/gallery build/test/test_game --gtest_filter='Gallery.*'
#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>

#include "Classes/STL/DVBuildingStatusTip.h"
#include "Classes/STL/DVMenuItemTitle.h"
#include "Classes/STL/DVScrollLayer.h"
#include "Classes/STL/GraySprite.h"
#include "Classes/STL/ListView.h"
#include "Classes/STL/PXProgressTimer.h"
#include "Classes/STL/PXTextInfoNode.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/ui/common/ActivityIndicatorView.h"
#include "Classes/ui/common/HelpInfoUIController.h"
#include "Classes/ui/common/HelpUIController.h"
#include "Classes/ui/common/SimpleHelpUIController.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/common/SureDialog.h"
#include "host/player/ScreenCheck.h"
#include "tests/game/UiStage.h"
#include "tests/support/Offscreen.h"

namespace {

// The name serves as the folder of the pictures and in failure messages, so two pieces must not
// share one. `make` builds a new node at each call, because a piece is needed once for every
// language.
struct Piece {
  const char* name;
  std::function<Node*()> make;
  // Handed to the screen check together with the piece. Only "widgets" fills it.
  std::vector<std::string> meant{};
};

// A callback that can be called and does nothing. The pieces are only drawn and measured here, and
// no test in the gallery presses them.
const Callback<Node*> kNothing = [](Node*) {};

// Each dialog asks for its own hero, so none shows what another has done to it.
HeroModel* hero() { return HeroModel::createNew("h1"); }

// One panel with the shared building blocks: title, field, the button colours, price buttons and
// the activity indicator. Two of its button texts are far longer than their buttons.
Node* widgets() {
  auto* panel = DVUIController::create();
  addLabel(panel, tr("help"), {480, 608}, kTitle);
  addFrame(panel, Style::Field, {880, 480}, {480, 290});
  addButton(panel, kYellowButton, tr("gotoappstore"), {200, 470}, kNothing);
  addButton(panel, kBlueButton, tr("delaytogotoappstore"), {440, 470}, kNothing);
  addButton(panel, kGreenButton, tr("goToRegister"), {680, 470}, kNothing);
  addButton(panel, kYellowButton, tr("buyGoldInShop"), {200, 370}, kNothing);
  addButton(panel, kGreenButton, tr("multiAccount"), {440, 370}, kNothing);
  // No text and disabled, to show the bare button in its disabled look.
  addButton(panel, kYellowButton, "", {680, 370}, kNothing)->setEnabled(false);
  const char* kinds[] = {"gold", "credit", "ra", "rb", "csv"};
  // The prices run from 0 over 12345 to 49380, so both one digit and five are seen. The buttons
  // stand 162 apart, from x 150 to 798.
  for (int i = 0; i < 5; ++i)
    addCostButton(panel, kinds[i], i * 12345, {150 + 162.0f * i, 270}, kNothing)->setScale(0.78f);
  panel->add(ActivityIndicatorView::create(), 9);
  return panel;
}

// The smaller parts: a bubble, a grey picture, buttons with number badges, bars and blocks of
// text. They are placed by hand, so a new one needs a free spot on the field.
Node* smallWidgets() {
  auto* panel = DVUIController::create();
  addFrame(panel, Style::Field, {880, 500}, {480, 280});
  auto* tip = DVBuildingStatusTip::create();
  tip->setTipString(tr("reload"));
  tip->setPosition(160, 470);
  panel->add(tip, 1);
  auto* grey = GraySprite::create("UI/head_cancel.png");
  grey->setPosition(300, 470);
  panel->add(grey, 1);
  // Three kinds of button in turn: the plus picture, the options picture, and a stretched one of
  // 150 by 48. Their badges show 1, 12 and 23, for one digit and two.
  for (int i = 0; i < 3; ++i) {
    auto* button = i < 2 ? DVMenuItemTitle::createWithFrame(i ? "mainui_btn_opt.png" : "btn_add.png", "", {})
                         : DVMenuItemTitle::createScale9SpriteWithFile(0, {150, 48}, {});
    button->setTitleNum(i * 11 + 1);
    addButton(panel, button, {420 + 160.0f * i, 470});
  }
  // Every fourth kind of bar is enough for a look. Each stands 52 below the one before, at y 400,
  // 348 and so on, and its first value grows by 8.
  for (int type = 0; type < kPXTypeCount; type += 4) {
    auto* bar = PXProgressTimer::createWithNumber(type, 20 + 2.0f * type, 60, "120");
    bar->setPercentage3(90);
    bar->setPosition(300, 400 - 13.0f * type);
    panel->add(bar, 1);
  }
  // "+++" parts a title from its value. "alone" has none, so that a row which cannot be split is
  // drawn as well.
  const std::vector<std::string> rows = {tr("attack") + "+++12", "alone", tr("attackDistance") + "+++3"};
  Node* blocks[] = {PXTextInfoNode::textInfoWithArray({tr("attack"), tr("defend"), tr("life")}),
                    PXTextInfoNode::textInfo2ColWithArray(rows),
                    PXTextInfoNode::textInfo2ColWithArrayRight(rows)};
  // The places belong to the blocks by index, so both arrays must keep the same length and order.
  const Point places[] = {{560, 310}, {560, 180}, {880, 180}};
  for (int i = 0; i < 3; ++i) {
    blocks[i]->setPosition(places[i]);
    panel->add(blocks[i], 1);
  }
  return panel;
}

// Three things that scroll, on two fields: a long list on the left, and a grid above a row of
// pages on the right.
Node* lists() {
  auto* panel = DVUIController::create();
  addFrame(panel, Style::Field, {440, 500}, {250, 280});
  addFrame(panel, Style::Field, {440, 500}, {710, 280});
  // Everything is worked out from the size of the cell, so the same function fills the wide rows
  // of the list and the small cells of the grid. The index counts from 0, the text from 1.
  const Callback<TableCell*, int> fill = [](TableCell* cell, int index) {
    addFrame(cell, Style::Notice, {cell->width() - 6, cell->height() - 6},
             {cell->width() / 2, cell->height() / 2});
    addLabel(cell, std::to_string(index + 1), {cell->width() / 2, cell->height() / 2});
  };
  addList(panel, {35, 40, 430, 480}, {430, 90}, 200, fill);
  // Four cells of 105 fit into 430, so 22 cells make six rows, 600 high in a view of 230. Part of
  // the grid is therefore out of sight and must be clipped.
  addList<GridView>(panel, {495, 290, 430, 230}, {105, 100}, 22, fill);
  // Pages are 430 wide, and the frames inside stand at their middles: x 215, 645 and 1075.
  auto* pages = DVScrollLayer::create(430.0f, 3, Size{430, 230}, Point{495, 40});
  for (int i = 0; i < 3; ++i) addFrame(pages, Style::FieldSelected, {400, 200}, {215 + 430.0f * i, 115});
  // Choosing page 2 puts the layer at its resting place, so the extra 100 must be added
  // afterwards. It shows the pages as if caught in a drag: the right end of page 1 comes into view
  // at the left, and page 2 is cut off at the right.
  pages->setCurContain(2);
  pages->setPosition(pages->position() + Point{100, 0});
  panel->add(pages, 1);
  return panel;
}

Node* tabs() {
  // The release pool takes over the new window, so it must be shown or retained by someone before
  // the pool lets go of it.
  auto* window = ReleasePool::add(new TabUIController);
  // initUI comes before the title and the tabs, which are put into what it builds.
  window->initUI();
  window->setTitle("messageCenter");
  // Seven titles of very different lengths, to see how a full row of tabs copes in each language.
  const char* keys[] = {"soldiertype",         "building", "items", "strategy",
                        "functionDeclaration", "confirm",  "help"};
  for (int i = 0; i < 7; ++i) window->addTab(tr(keys[i]), i + 1);
  // The selected tab and the two marks have different numbers, 2, 1 and 3, so one picture shows
  // each look by itself.
  window->setSelectedTab(2);
  window->setIsShowAttention(1, true);
  window->setIsShowAttentionHot(3, true);
  return window;
}

// The list is built once, on the first call, but its functions run only when a piece is made. That
// is why tr() inside them gives the language spoken at that moment. A text fetched while the list
// is built would stay in the first language.
const std::vector<Piece>& pieces() {
  using D = SmallDialog;
  static const std::vector<Piece> all = {
      {"widgets", widgets, {"buyGoldInShop", "multiAccount"}},  // far too long, to see them fitted
      {"smallWidgets", smallWidgets},
      {"lists", lists},
      {"tabs", tabs},
      {"Help", [] { return HelpUIController::create(); }},
      {"HelpInfo", [] { return HelpInfoUIController::create("helpinfo_transform", "transform", 5); }},
      {"HelpRanking", [] { return HelpInfoUIController::create("helpinfo_ranking", "ranking", 3); }},
      {"SimpleHelpTech",
       [] { return SimpleHelpUIController::create("Alliancetech_help", "Alliancetech_helpcontent_", 3); }},
      {"SimpleHelpFusion",
       [] { return SimpleHelpUIController::create("fusionHero_help", "fusionHeros_helpContent_", 3); }},
      {"SimpleHelpInstance",
       [] { return SimpleHelpUIController::create("AllianceIns_help", "AllianceIns_helpContent_", 3); }},
      {"SureDialog", [] { return SureDialog::create(tr("removeBuildingstr")); }},
      {"LackMoneyAndType", [] { return D::creatWithLackMoneyAndType(125, 1, nullptr); }},
      {"LackResInAllianceTech", [] { return D::creatWithLackResInAllianceTech(100000, 1, kNothing); }},
      {"LackMoneyAndTypeAccelerate", [] { return D::creatWithLackMoneyAndTypeAccelerate(9, 921, nullptr); }},
      {"SpeedUpgradeHero", [] { return D::creatWithSpeedUpgradeHero(99999, 921, nullptr); }},
      {"CompleteHeroUpgrade", [] { return D::creatCompleteHeroUpgrade(hero()); }},
      {"CompleteHeroRepair", [] { return D::creatCompleteHeroRepair(hero()); }},
      {"HeroVipAugment", [] { return D::createHeroVipAugment(500, "h1"); }},
      {"CompleteBuilding", [] { return D::creatCompleteBuilding(12, kNothing); }},
      {"CompleteBuildingFree", [] { return D::creatCompleteBuilding(0, kNothing); }},
      {"ConfirmCallBack2", [] { return D::creatConfirmCallBack2(tr("removeBuildingstr"), kNothing, 10); }},
      {"JumpShop", [] { return D::creatUICtrlJumpShop(); }},
      {"JumpOrderShop", [] { return D::createUICtrlJumpOrderShop(); }},
      {"JumpRaShop", [] { return D::createUICtrlJumpRaShop(); }},
      {"JunmMagicShop", [] { return D::createUICtrlJunmMagicShop(); }},
      {"ShopBuyItem", [] { return D::creatShopBuyItem(77, kNothing); }},
      {"UseGoldToResourceRcComplete",
       [] { return D::creatUseGoldToResourceRcComplete(4, tr("goldTurnResource", 4), kNothing); }},
      {"UseEquipToChangeCredit", [] { return D::createUseEquipToChangeCredit(1234, kNothing); }},
      {"PaymentAlertCallBack", [] { return D::creatPaymentAlertCallBack(tr("guestLoginAlert"), kNothing); }},
      {"CallBack",
       [] {
         // This dialog is given a price and a currency but no message, so its small label gets its
         // text afterwards.
         auto* dialog = D::creatCallBack(350, "rb", kNothing);
         dialog->getSmallLabel()->setText(tr("isprotect"));
         return dialog;
       }},
      {"ConfirmCallBack", [] { return D::creatConfirmCallBack(tr("isEndBattle"), kNothing, 0); }},
      {"TechSpeedUp", [] { return D::createTechSpeedUp(kNothing, 42); }},
      {"Cancel", [] { return D::creatUICtrlCancel(nullptr); }},
      {"RemoveBuilding", [] { return D::creatUICtrlRemoveBuilding(nullptr); }},
      {"StopHeroUpgrade", [] { return D::creatStopHeroUpgrade(hero()); }},
      {"SureConversionSoul", [] { return D::createSureConversionSoul(88); }},
      {"HeroBreak", [] { return D::creatHeroBreak(kNothing); }},
      {"HeroFusion", [] { return D::creatHeroFusion(kNothing); }},
      {"AddMinusDialog", [] { return D::createAddMinusDialog(12, "soildercard.1700000000-c1"); }},
      {"UseVipCard", [] { return D::createUseVipCard("vipcard.v1", 123); }},
      {"UseAllCard", [] { return D::createUseAllCard("rescard.1700000000-a1", 5); }},
      {"UseSpecialCard", [] { return D::createUseSpecialCard("herocard.1700000000-a1", 1); }},
      {"UseSpecialCardHero", [] { return D::createUseSpecialCard("herocard.1700000000-o13", 1); }},
      {"NoScreenAction", [] { return D::creatNoScreenAction(false); }},
      {"UpdateAction", [] { return D::createUpdateAction(); }},
      {"AttackWarning", [] { return D::creatAttackWarning(); }},
      {"AttackWarningTime", [] { return D::creatAttackWarningTime(600); }},
      {"ToShowBattleReport", [] { return D::creatToShowBattleReport(); }},
      {"WayHome", [] { return D::creatWayHome(tr("playerIsGone")); }},
      {"UICtrlAttackWarning", [] { return D::createUICtrlAttackWarning(); }},
      {"RevengeWarning", [] { return D::createUICtrlRevengeWarning(20000, false, 1); }},
      {"RevengeTips", [] { return D::creatRevengeTips(tr("playerOnline").c_str()); }},
      {"AllianceErrorTips", [] { return D::creatAllianceErrorTips(tr("lackallianceorderplayer").c_str()); }},
      {"GoToAppStore", [] { return D::createGoToAppStore(); }},
      {"HarbekLoginCallBack", [] { return D::creatHarbekLoginCallBack(kNothing, true); }},
      {"FacebookCallBack", [] { return D::creatFacebookCallBack(kNothing, kNothing); }},
      {"PostFacebookFeedAlert", [] { return D::createPostFacebookFeedAlert(); }},
  };
  return all;
}

// A stage that really draws, into a picture off the screen, so that pieces can be both measured
// and saved.
class Gallery : public UiStage {
 protected:
  void SetUp() override {
    constexpr int kWidth = 1080, kHeight = 720;  // as high as the window of ./play
    // The surface has to exist before the stage draws on it. If it cannot be opened, the rest of
    // the set-up and the test itself do not run.
    ASSERT_TRUE(support::openOffscreen(kWidth, kHeight));
    UiStage::SetUp();
    // The director gets the same size as the surface. With the height fixed, the width of the
    // design follows from the shape of the window, here 3 to 2.
    Director::shared().resize(kWidth, kHeight);
    Director::shared().setDesign(kDesignArea, Director::Policy::FixedHeight);
  }

  // Saves what is on the screen now. Missing folders are made, existing ones are kept, and an
  // older picture of the same name is overwritten.
  static void save(const std::string& folder, const std::string& name) {
    std::filesystem::create_directories(folder);
    // Binary, because a PNG is spoiled if the stream translates its line ends.
    std::ofstream(folder + "/" + name + ".png", std::ios::binary) << shot().encodePng();
  }
};

// Goes through the languages outside and the pieces inside, so each language is loaded only once.
TEST_F(Gallery, EveryPieceInEveryLanguage) {
  host::ScreenCheck check;
  // Null when the variable is not set. The pieces are then checked all the same, and nothing is
  // written.
  const char* folder = std::getenv("GALLERY");
  for (const char* language : support::kLanguages) {
    // The language must be set before a piece is made, since pieces fetch their texts while they
    // are built.
    speak(language);
    for (const Piece& piece : pieces()) {
      Node* node = piece.make();
      // A piece that cannot be made ends the whole test, as there is nothing to show.
      ASSERT_TRUE(node) << piece.name;
      show(node);
      // Gives opening movements time to finish, so that the piece is measured and saved at rest.
      frames(60);
      // A fault does not stop the run: the picture is still saved below, where it can be looked
      // at, and the other pieces follow.
      EXPECT_EQ(check.faults(piece.meant), "") << piece.name << " in " << language;
      // With GALLERY=/tmp/gallery the help dialog in English becomes
      // /tmp/gallery/Help/English.png.
      if (folder) save(std::string(folder) + "/" + piece.name, language);
    }
  }
}

}  // namespace
