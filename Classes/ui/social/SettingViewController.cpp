/*
 * Builds the settings panel and carries out its buttons. Two pages share the window, the main one
 * and a hidden one for the language, and only one is visible at a time. The switches and the
 * invitation button keep no state of their own: a press changes the stored state, and the button
 * is then drawn anew from it. Choosing a language puts up a question and closes the panel; the
 * setting is written only when the question is answered.
 */
#include "Classes/ui/social/SettingViewController.h"

#include <algorithm>

#include "Classes/STL/ListView.h"
#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/Platform.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/GhostBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/HelpUIController.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/common/SureDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/social/CDKEYPanel.h"
#include "engine/base/Log.h"
#include "engine/system/Java.h"
#include "engine/system/Settings.h"

namespace {

constexpr int kShownIdOffset = 134263;  // support knows players by this number
constexpr int kSecondsBetweenSocialCalls = 3;
constexpr const char* kLanguages[] = {"Chinese", "Korean"};
constexpr LabelLook kCaption{.size = 30, .fit = 250};
// Shared by init, which puts a crest or a frame at this height, and addEditionRow, which puts its
// captions and buttons there.
constexpr float kEditionY = 280;

// The editions whose row is a caption and a button that leads to their own screen.
constexpr std::pair<const char*, const char*> kCommunities[] = {
    {"android_nd", "enter91sns"},          {"android_uc", "enterUCsns"},    {"android_qh", "bindingAccount"},
    {"android_hk", "bindingAccount"},      {"ru_google", "bindingAccount"}, {"ru_cypay", "bindingAccount"},
    {"android_yidongmm", "bindingAccount"}};
// These editions get three buttons in the row and no caption: invitations, deleting the account
// and logging out.
constexpr std::string_view kInvitingEditions[] = {"kr_mevvo", "mv_naver", "mv_olleh", "mv_tstore",
                                                  "mv_uplus"};

// A button small enough for the rows, which stand 70 points apart.
DVMenuItem* addRowButton(Node* parent, const ButtonLook& look, const std::string& key, Point place,
                         Callback<Node*> action) {
  DVMenuItem* button = addButton(parent, look.withTextSize(28), tr(key), place, std::move(action));
  // Keeps the drawn width at 160 or less: a button 200 wide is scaled by 0.8 and one 400 wide by
  // 0.4, while one of 160 or less keeps its size. The lower bound of 1 avoids a division by zero
  // for a button without width.
  button->setScale(std::min(0.8f * 200 / std::max(button->width(), 1.0f), 1.0f));
  return button;
}

void store(const char* key, bool on) {
  Settings::shared().setBool(key, on);
  Settings::shared().flush();
}

// Any text other than "open" counts as closed.
bool invitationsAreOpen() { return json::textAt(DvConfig::shared()->getMessageConfig(), "shield") == "open"; }

}  // namespace

// One row of the table in init. isOn reads the present state and turn flips it, so addSwitch can
// draw and work a row without knowing which one it is.
struct SettingViewController::Switch {
  const char* key;
  float y;
  bool (*isOn)();
  void (SettingViewController::*turn)();
};

bool SettingViewController::init() {
  // Static because the action of each button keeps a reference to its row and runs long after init
  // has returned.
  static constexpr Switch kSwitches[] = {
      {"music", 520, [] { return DVAudioGM::sharedEngine()->getIsOnMusic(); },
       &SettingViewController::musicON},
      {"effect", 450, [] { return DVAudioGM::sharedEngine()->getIsOnEffect(); },
       &SettingViewController::effectON},
      {"showBuidingName", 380, [] { return Settings::shared().getBool(setting::kBuildingNames); },
       &SettingViewController::showBuildingName},
  };
  initArea(priority::kPanel);
  addFrame(this, Style::Window, {580, 603}, {480, 320});
  addIcon(this, "UI/skyline.png", {480, 38}, {.scale = 1.2f, .anchor = kBottomMiddle, .z = 0});
  addLabel(this, tr("settingsTitle"), {480, 588}, {.size = 35, .color = kPaleBlue, .fit = 360});
  addButton(this, kCloseButton, "", {733, 588}, call(this, &SettingViewController::closeMenu), {.z = 3});
  mainPage_ = addGroup(this, 4);

  if (!BattleLogic::running()) addEditionRow();  // they start the game anew, and would lose the battle
  // An empty page is the sign that addEditionRow added nothing or was not called, so nothing else
  // may be put on mainPage_ before this test.
  if (mainPage_->children().empty())             // most editions have none
    addIcon(mainPage_, "UI/dialog_crest.png", {480, kEditionY});
  else
    addFrame(mainPage_, Style::Field, {530, 74}, {480, kEditionY});
  addFrame(mainPage_, Style::Field, {530, 214}, {480, 450});
  addFrame(mainPage_, Style::Field, {530, 104}, {480, 174});
  for (const Switch& row : kSwitches) {
    addLabel(mainPage_, tr(row.key), {350, row.y}, kCaption);
    addSwitch(row);
  }
  addLabel(mainPage_, tr("gameId"), {350, 196}, {.size = 30, .fit = 230});
  // Widened to 64 bits before the addition, so that a large id does not overflow an int. Id 1000
  // is shown as 135263.
  addLabel(mainPage_, std::to_string(int64_t{Platform::ownGameId()} + kShownIdOffset), {590, 196},
           {.size = 30, .color = kPaleYellow, .fit = 200});
  addLabel(mainPage_, tr("kefu"), {480, 148}, {.size = 21, .color = kPaleBlue, .fit = 520});
  // Both buttons need the player's own base on screen, and the one for gift codes needs its switch
  // as well.
  if (ownBaseIsShown()) {
    if (isSwitchedOn("cdkey"))
      addRowButton(mainPage_, kBlueButton, "cdkey", {360, 80}, call(this, &SettingViewController::cdKey));
    addRowButton(mainPage_, kBlueButton, "help", {590, 80}, call(this, &SettingViewController::help));
  }
  addLanguagePage();
  return true;
}

// --- The switches

void SettingViewController::addSwitch(const Switch& row) {
  // Read afresh at each call, so the button drawn after a press shows what turn has really brought
  // about.
  const bool on = row.isOn();
  addRowButton(mainPage_, on ? kYellowButton : ButtonLook{"button_disable.png"}, on ? "on" : "off",
               {590, row.y}, [this, &row](Node* sender) {
                 (this->*row.turn)();
                 // The button's parent goes with it. That is a holder for this button alone and
                 // not mainPage_, so the other rows stay, and addSwitch puts the new button in the
                 // same place.
                 sender->parent()->removeFromParent();
                 addSwitch(row);
               });
}

void SettingViewController::musicON() {
  DVAudioGM* audio = DVAudioGM::sharedEngine();
  audio->setIsOnMusic(!audio->getIsOnMusic());
  // Stored from the audio engine after the flip, so that the setting and the engine agree.
  store(setting::kMusic, audio->getIsOnMusic());
  // Switching on also has to start a piece, and which one depends on where the player is:
  // GhostBody chooses it during a battle, otherwise it is the main theme.
  if (!audio->getIsOnMusic())
    audio->stopBackgroundMd();
  else if (BattleLogic::running())
    GhostBody::playMusic();
  else
    audio->playBackgroundMd("main.mp3", 2);
}

void SettingViewController::effectON() {
  DVAudioGM* audio = DVAudioGM::sharedEngine();
  audio->setIsOnEffect(!audio->getIsOnEffect());
  store(setting::kEffects, audio->getIsOnEffect());
}

void SettingViewController::showBuildingName() {
  // The stored setting is itself the state that this row's isOn reads, so there is nothing else to
  // update.
  store(setting::kBuildingNames, !Settings::shared().getBool(setting::kBuildingNames));
}

// --- The edition's account

void SettingViewController::addEditionRow() {
  // An edition named in none of the branches below adds nothing, and init then shows the crest.
  const std::string edition = DvGM::shared()->getAndroid_package_name();
  const Callback<Node*> enter = call(this, &SettingViewController::enterSNS);
  for (const auto& [name, caption] : kCommunities) {
    if (edition != name) continue;
    // The sign stands between caption and button. To make room, the caption moves from 350 to 325
    // and is fitted into 190 instead of 250.
    const bool hasSign = edition == "android_uc";
    addLabel(mainPage_, tr(caption), {hasSign ? 325.0f : 350.0f, kEditionY},
             {.size = 30, .fit = hasSign ? 190.0f : kCaption.fit});
    if (hasSign) addIcon(mainPage_, "UCIcon.png", {450, kEditionY}, {.scale = 0.7f});
    addRowButton(mainPage_, kBlueButton, "enter", {590, kEditionY}, enter);
  }
  if (edition == "android_zb") {
    addRowButton(mainPage_, kBlueButton, "userLogout", {360, kEditionY},
                 call(this, &SettingViewController::doLogoutGame));
    addRowButton(mainPage_, kBlueButton, "userLogout2", {590, kEditionY}, enter);
  }
  if (std::ranges::count(kInvitingEditions, edition) > 0) {
    addShieldButton();
    addRowButton(mainPage_, kBlueButton, "DeleteAccount", {480, kEditionY},
                 call(this, &SettingViewController::DeleteAccount));
    addRowButton(mainPage_, {"login_button_small.png"}, "logOut", {652, kEditionY}, enter);
  }
}

void SettingViewController::addShieldButton() {
  // On the first call there is no button yet. Later the old one goes first, together with its
  // holder, or two would lie on top of each other.
  if (shieldButton_) shieldButton_->parent()->removeFromParent();
  shieldButton_ = addRowButton(mainPage_, kBlueButton, invitationsAreOpen() ? "ShieldInvite" : "CancelShield",
                               {308, kEditionY}, call(this, &SettingViewController::ShieldInvite));
}

void SettingViewController::ShieldInvite() {
  const std::string state = invitationsAreOpen() ? "close" : "open";
  NetAPI::shareInstance()->shieldInvite(state);
  // The local config has to change before the button is drawn, since addShieldButton takes its
  // caption from there. Without this the caption would stay, and the next press would send the
  // same state again.
  updateMessageConfig([&](Json::Value& config) { json::into(config, "shield") = state; });
  addShieldButton();
}

// Static and without use for the sender, so it works without a settings panel and accepts null, as
// enterSNS passes.
void SettingViewController::bindAcount(Node* sender) { Platform::sharePlantform()->enterSNS(); }
void SettingViewController::enterSNS() { bindAcount(nullptr); }
void SettingViewController::doLogoutGame() {
  Java::run(kMainActivity, "changeAccount", {Platform::ownGameId()});
}

// Beside the panel, not on the main HUD: on a visit there is none.
void SettingViewController::DeleteAccount() {
  // Only asks. The tag is what Delete uses to find the dialog and take it away once the player has
  // agreed.
  parent()->add(
      SmallDialog::creatConfirmCallBack(tr("DeleteNotice"), call(this, &SettingViewController::Delete), 0),
      20, hud::kDialog.tag);
}

void SettingViewController::Delete() {
  parent()->remove(hud::kDialog.tag);
  NetAPI::shareInstance()->deleteAccount();
}

// A yes also notes the time, so asking uses up the turn. Call it once for each press, and act if
// it says yes.
bool SettingViewController::isPaced() {
  const int now = serverTime();
  // After a call at 100, one at 102 is refused and one at 103 goes through. A time before the last
  // call, such as 90, is let through too; otherwise a clock that was set back would block the
  // buttons until it caught up.
  if (now >= lastSocialCall_ && now - lastSocialCall_ < kSecondsBetweenSocialCalls) return false;
  lastSocialCall_ = now;
  return true;
}

void SettingViewController::ConnectToFacebook() {
  if (!isPaced()) return;
  log("fb login");
  Java::run(kLoginClass, "connectFacebook", {Platform::ownGameId()});
}

void SettingViewController::DisConnectToFacebook() {
  // Both directions share lastSocialCall_, so disconnecting less than 3 seconds after connecting
  // does nothing.
  if (isPaced()) Java::run(kLoginClass, "disConnectFacebook");
}

// --- Gift code and help

void SettingViewController::cdKey() {
  if (DvGM::shared()->getCurNewTask()) return;
  // The panel goes under a fixed tag, so pressing again replaces the one already open instead of
  // adding a second.
  replaceChild(mainPage_, hud::kRename.tag, CDKEYPanel::create(""), hud::kRename.z);
}

void SettingViewController::help() { replaceOnHud(HelpUIController::create(), hud::kHelpCentre); }

// --- The language

void SettingViewController::addLanguagePage() {
  // Built once, hidden, along with the panel. chooseLanguageItem and doCalledBackItem only swap
  // which page is visible and must always set both, or the pages would overlap.
  languagePage_ = Node::create();
  languagePage_->setVisible(false);
  add(languagePage_, 4);
  addButton(languagePage_, kBackButton, "", {250, 584}, call(this, &SettingViewController::doCalledBackItem));
  // The number of rows follows kLanguages, so a name added there gets its row without a change
  // here.
  addList(languagePage_, {220, 40, 520, 500}, {520, 90}, std::ssize(kLanguages),
          call(this, &SettingViewController::fillLanguage));
}

void SettingViewController::fillLanguage(TableCell* row, int index) {
  // The tag carries the index to setLanguageItem, which receives nothing but the button.
  addButton(row, kBlueButton, tr(kLanguages[index]), {260, 45},
            call(this, &SettingViewController::setLanguageItem), {.tag = index});
}

void SettingViewController::chooseLanguageItem() {
  mainPage_->setVisible(false);
  languagePage_->setVisible(true);
}

void SettingViewController::doCalledBackItem() {
  mainPage_->setVisible(true);
  languagePage_->setVisible(false);
}

void SettingViewController::setLanguageItem(Node* sender) {
  // Only remembered here. sureSetLanguage has no sender to read the choice from when the question
  // is answered.
  language_ = sender->tag();
  SureDialog* question = SureDialog::create(tr("sureChangeLanguage"));
  question->setMenuSelector(call(this, &SettingViewController::sureSetLanguage));
  // Added to the parent, because this panel closes next and would take a child of its own along.
  parent()->add(question, hud::kOverPanel.z);
  closeMenu(sender);
}

void SettingViewController::sureSetLanguage() {
  NetAPI::shareInstance()->haltGame(tr("changeLanguageTip"), INT_MAX);
  // language_ starts at -1, which is no index. setLanguageItem sets it before it gives this method
  // to the question as its answer.
  Settings::shared().setText(setting::kLanguage, kLanguages[language_]);
  Settings::shared().flush();
}
