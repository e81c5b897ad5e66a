// The settings: three switches, the edition's account actions, the game id, gift codes, help and the
// language.
#pragma once

#include <string>

#include "Classes/ui/common/DVUIController.h"
#include "engine/nodes/TableView.h"

class SettingViewController : public DVUIController {
 public:
  CREATE(SettingViewController)
  bool init() override;
  static void bindAcount(Node* sender);  // what the prompt to bind a guest's account leads to

  // Only some editions offer these.
  void chooseLanguageItem();
  void ConnectToFacebook();
  void DisConnectToFacebook();
  void enterFeedback() {}
  void doChooseServer() {}

 private:
  struct Switch;
  void addSwitch(const Switch& row);
  void addEditionRow();
  void addLanguagePage();
  void fillLanguage(TableCell* row, int index);
  void addShieldButton();
  bool isPaced();

  void musicON();
  void effectON();
  void showBuildingName();
  void enterSNS();
  void doLogoutGame();
  void ShieldInvite();
  void DeleteAccount();
  void Delete();
  void cdKey();
  void help();
  void doCalledBackItem();
  void setLanguageItem(Node* sender);  // tag: which
  void sureSetLanguage();

  RefPtr<Node> mainPage_, languagePage_;
  WeakPtr<Node> shieldButton_;
  int language_ = -1, lastSocialCall_ = 0;
};
