/*
 * Plays through the settings panel and what hangs on it: switches, gift codes, renaming, account
 * actions, language and country. Options supplies the ways into these dialogs, and the tests
 * compare the screen with the stored settings, the requests sent and the calls into Java. Many of
 * the checks concern what is left after a restart, so they load the game again and look a second
 * time. The last test calls the two native reload functions directly, as Java would.
 */
#include <jni.h>

#include "Classes/core/DVAudioGM.h"
#include "Classes/core/I18N.h"
#include "Classes/ui/social/ChoseContryUIController.h"
#include "Classes/ui/social/SettingViewController.h"
#include "engine/system/Settings.h"
#include "tests/play/social/Social.h"

extern "C" {
// Declared by hand so that the test can call them. The names and C linkage must match the JNI
// definitions exactly, or the program does not link.
void Java_com_pexal_dovrane_Dovrane_nativeReloadGame(JNIEnv*, jclass, jstring);
void Java_com_pexal_dovrane_Login_nativeReloadGame(JNIEnv*, jclass, jstring);
}

namespace {

class Options : public Social {
 protected:
  void open() { press("mainui_btn_setup.png"); }
  static SettingViewController* panel() { return onHud<SettingViewController>(hud::kSettings); }
  // Opens the name dialog, types and presses the button once. Where a second question follows, the
  // caller has to confirm that itself.
  void askFor(const std::string& name, const Target& button) {
    press("mainui_bar_xp_up.png");
    type("name_input_box.png", name);
    press(button);
  }
  // Expects the settings panel to be open already, since it starts with a button on it.
  void redeem(const std::string& code) {
    press("cdkey");
    type("name_input_box.png", code);
    press("confirm");
  }
};

TEST_F(Options, TheSwitchesOutlastARestart) {
  logIn();
  const auto stored = [] {
    // A fresh object loaded from the same path shows what has reached the disk. The shared one
    // would only show what is in memory.
    Settings file;
    file.load(Settings::shared().path());
    return std::array{file.getBool("isMusic"), file.getBool("isEffect"), file.getBool("showBuildingName")};
  };
  const auto before = stored();
  open();
  // The switch sits 240 to the right of its label. The label's key is spelled "showBuidingName"
  // and the stored key "showBuildingName"; both spellings are in use.
  for (const char* row : {"music", "effect", "showBuidingName"}) tap({placeOf(row).x + 240, placeOf(row).y});
  for (size_t i = 0; i < before.size(); ++i) EXPECT_NE(stored()[i], before[i]) << i;
  EXPECT_FALSE(DVAudioGM::sharedEngine()->isPlayBackgroundMd());
  expectNothingLost();
  // Checked again because expectNothingLost() loads the game anew, and loading must not start the
  // music that was switched off.
  EXPECT_FALSE(DVAudioGM::sharedEngine()->isPlayBackgroundMd());
  open();
  // The panel shows the game id plus a fixed number: an account with id 10007 would read 144270.
  expect(std::to_string(ownAccount()->getGameId() + 134263));
  press("off");
  EXPECT_TRUE(stored()[0]);
  EXPECT_TRUE(DVAudioGM::sharedEngine()->getIsOnMusic());
}

TEST_F(Options, AGiftCodeCountsOnce) {
  logIn();
  const int gold = ownAccount()->getGold();
  open();
  redeem("");
  expect("noInputCDKEY");
  // Closes the dialog that the empty code leaves open, so that redeem() can start from the panel
  // again.
  closeWindow();
  redeem("nonsense");
  expect("cdkeyMsg1");
  redeem("harbour");
  redeem("harbour");
  expect("cdkeyMsg2");
  // The code was sent twice, but its 50 gold are added once.
  EXPECT_EQ(ownAccount()->getGold(), gold + 50);
  expectNothingLost();
}

TEST_F(Options, ANameIsFreeOnceThenCostsACardThenGold) {
  // With 150 gold and one card, the first change is free, the second takes the card and leaves
  // 150, and the third costs 100 and leaves 50. The fourth can no longer be paid.
  editAccount([](Json::Value& d) { d["u"]["gold"] = 150, d["g"]["rename"]["r1"]["1"] = 1; });
  logIn();
  askFor("two words", "confirm");
  expect("wordContainNoSpace");
  type("name_input_box.png", "Ada");
  press("confirm");
  // The first confirm only raises a question. Nothing may be sent before the second one.
  EXPECT_TRUE(sent("fun.changeUserName").empty());
  press("confirm");
  EXPECT_TRUE(Settings::shared().getBool("showRenameTip"));

  askFor("Ada", "button_yellow.png");
  // The name he already has is refused before anything is paid, so the card is still there for
  // "Bea".
  expect("inputrenamed"), expect("havarename");
  type("name_input_box.png", "Bea");
  press("button_yellow.png"), press("confirm");
  EXPECT_EQ(ownAccount()->getGold(), 150);
  askFor("Cleo", "button_yellow.png"), press("confirm");
  EXPECT_EQ(ownAccount()->getGold(), 50);
  askFor("Dora", "button_yellow.png");
  expect("buyGoldInShop"), expectNo("renamedsuretip");
  expectNothingLost();
  // The refused "Dora" must not have stuck on either side.
  EXPECT_EQ(ownAccount()->getName(), "Cleo");
}

TEST_F(Options, TheEditionsAccountActions) {
  given.edition = "kr_mevvo";
  logIn();
  open();
  press("CancelShield");
  // The button reads "CancelShield" while the request says "open"; after the next log-in the label
  // has changed to "ShieldInvite".
  EXPECT_EQ(lastSent("fun.shieldingMessage")["type"], "open");
  logIn();
  open();
  expect("ShieldInvite");
  press("logOut");
  EXPECT_EQ(javaCalls("Dovrane.enterSNS").size(), 1u);
  // Two disconnects are asked for and one reaches Java. The first comes right on top of the
  // connect, so 3 seconds pass before the second.
  panel()->ConnectToFacebook(), panel()->DisConnectToFacebook();
  skip(3);
  panel()->DisConnectToFacebook();
  EXPECT_EQ(javaCalls("Login.connectFacebook"), Texts{std::to_string(ownAccount()->getGameId())});
  EXPECT_EQ(javaCalls("Login.disConnectFacebook").size(), 1u);

  // Away from home there is no main HUD to hold the question.
  DvGM::shared()->gotoGhostHouseByFid(kWren, true, 0, 0, 0);
  expectVisitOf(kWren);
  // Put straight into the running scene, because the usual button belongs to the player's own
  // base. Away from home the panel leaves out gift codes and help.
  Director::shared().running()->add(SettingViewController::create(), 10);
  expect("gameId"), expectNo("cdkey"), expectNo("help");
  press("DeleteAccount"), press("confirm");
  EXPECT_EQ(javaCalls("Login.deleteAccount").size(), 1u);
}

TEST_F(Options, ALanguageComesWithTheRestart) {
  logIn();
  open();
  panel()->chooseLanguageItem();
  press("Korean"), press("confirm");
  expect("changeLanguageTip");
  // Names the button next to the question, as the choice of language was confirmed by a button
  // with the same text.
  press(Target("confirm").beside("changeLanguageTip"));
  // The change is not immediate: it arrives with the restart that the confirmation sets off.
  waitUntil([] { return I18N::getInstance()->getCurLanguage() == "Korean"; });
}

TEST_F(Options, TheCountryReachesTheServerBeforeTheRestart) {
  logIn();
  // Clears the log so that the log-in above does not count as the restart looked for below.
  forgetSent();
  ChoseContryUIController::pushLayerToScene();
  press("chosecontry_two.png");
  expect("chosecontry_two_select.png");
  // While the answer to the country request is held, the game must not load again. Restarting too
  // early could load the account before the server knows the country.
  holdAnswers(true);
  press("chousecontry_confire");
  wait(1);
  EXPECT_TRUE(sent("init.getUserinfo").empty());
  holdAnswers(false);
  expect("mainui_btn_setup.png");
  EXPECT_EQ(lastSent("fun.setUserCountry")["country"], 1);
  EXPECT_EQ(sent("init.getUserinfo").size(), 1u);
}

TEST_F(Options, Looks) {
  checkScreen("AfterCountry", [&] {
    for (const char* edition : {"android_mm", "android_uc", "android_hk", "android_zb", "kr_mevvo"}) {
      DvGM::shared()->setAndroid_package_name(edition);
      // Takes away the panel of the edition before, so that open() builds one for the edition just
      // set.
      removeFromHud(hud::kSettings);
      open();
      checkNow(std::string("Settings_") + edition);
    }
    press("cdkey");
    checkNow("GiftCode");
    removeFromHud(hud::kSettings);
    open();
    panel()->chooseLanguageItem();
    checkNow("Languages");
    closeWindow();
    for (const char* name : {"Ada", "WWWWWWWWWWWWWW"}) {
      press("mainui_bar_xp_up.png");
      type("name_input_box.png", name);
      // The first letter tells the pictures apart: RenameA for the short name, RenameW for the
      // widest.
      checkNow(std::string("Rename") + name[0]);
      tap({static_cast<float>(given.width) / 2, 200});
      checkNow("RenameSure");
      press("confirm");
    }
    ChoseContryUIController::pushLayerToScene();
    checkNow("Country");
    // Leaves the pushed country scene, so the screen that checkScreen() is left with is the one
    // underneath.
    Director::shared().pop();
  });
}

}  // namespace

using Binding = Social;

TEST_F(Binding, OnlyTheNextLogInAsksToBindTheBase) {
  logIn();
  for (const auto reload :
       {Java_com_pexal_dovrane_Dovrane_nativeReloadGame, Java_com_pexal_dovrane_Login_nativeReloadGame}) {
    // Read before the reload, because the request must carry the id of the account that was in use
    // until then.
    const int id = own()->getGameId();
    forgetSent();
    reload(nullptr, nullptr, nullptr);
    expect("achievementIcon.png"), wait(3);
    EXPECT_EQ(lastSent("init.getUserinfo")["changeid"], id);
    logIn();
    // The id goes out with one log-in only. If it stayed set, each later one would ask for the
    // binding again.
    EXPECT_FALSE(lastSent("init.getUserinfo").isMember("changeid"));
  }
}
