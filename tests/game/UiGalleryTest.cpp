// The gallery for whoever builds screens: every dialog, widget and window in every language. With GALLERY set
// to a folder its pictures are written there, one a language and piece:
//
//   GALLERY=/tmp/gallery build/test/test_game --gtest_filter='Gallery.*'
#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>

#include "Classes/core/HeroModel.h"
#include "Classes/ui/common/ActivityIndicatorView.h"
#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/common/SmallDialog.h"
#include "tests/game/UiStage.h"

namespace {

struct Piece {
  const char* name;
  std::function<Node*()> make;
};

const Callback<Node*> kNothing = [](Node*) {};

HeroModel* hero() { return HeroModel::createNew("h1"); }

Node* widgets() {
  auto* panel = DVUIController::create();
  addLabel(panel, tr("help"), {480, 608}, kTitle);
  addFrame(panel, Style::Field, {880, 480}, {480, 290});
  addButton(panel, kYellowButton, tr("gotoappstore"), {200, 470}, kNothing);
  addButton(panel, kBlueButton, tr("delaytogotoappstore"), {440, 470}, kNothing);
  addButton(panel, kGreenButton, tr("goToRegister"), {680, 470}, kNothing);
  addButton(panel, kYellowButton, tr("buyGoldInShop"), {200, 370}, kNothing);
  addButton(panel, kGreenButton, tr("multiAccount"), {440, 370}, kNothing);
  addButton(panel, kYellowButton, "", {680, 370}, kNothing)->setEnabled(false);
  const char* kinds[] = {"gold", "credit", "ra", "rb", "csv"};
  for (int i = 0; i < 5; ++i)
    addCostButton(panel, kinds[i], i * 12345, {150 + 162.0f * i, 270}, kNothing)->setScale(0.78f);
  panel->add(ActivityIndicatorView::create(), 9);
  return panel;
}

const std::vector<Piece>& pieces() {
  using D = SmallDialog;
  static const std::vector<Piece> all = {
      {"widgets", widgets},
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

class Gallery : public UiStage {
 protected:
  static void save(const std::string& folder, const std::string& name) {
    std::filesystem::create_directories(folder);
    std::ofstream(folder + "/" + name + ".png", std::ios::binary) << shot().encodePng();
  }
};

TEST_F(Gallery, EveryPieceInEveryLanguage) {
  const char* folder = std::getenv("GALLERY");
  for (const char* language : kLanguages) {
    speak(language);
    for (const Piece& piece : pieces()) {
      Node* node = piece.make();
      ASSERT_TRUE(node) << piece.name;
      show(node);
      frames(12);
      EXPECT_THAT(Pictures::shared().missing(), testing::IsEmpty()) << piece.name;
      if (folder) save(std::string(folder) + "/" + piece.name, language);
    }
  }
}

}  // namespace
