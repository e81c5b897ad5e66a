// The window over the war map outside the fighting days: the sign-up, a bye, a war that was missed, the
// result.
#pragma once

#include <json/value.h>

#include "Classes/STL/Widgets.h"
#include "Classes/ui/common/DVUIController.h"

class AllianceBattleApplyUICtrl : public DVUIController {
 public:
  CREATE(AllianceBattleApplyUICtrl)
  using DVUIController::init;
  virtual bool init(const Json::Value& reply);

  void applyAlianceBattle(Node* sender);
  void getAlianceBattleReward(Node* sender);
  void applyTick();
  void goHome();
  void seeMap() { removeFromParent(); }

 private:
  void addSignUpPage();
  void addResultPage();
  void showBye();
  void showMissed();
  void closeButton(const char* key);  // switches the action's button off and gives it that text
  void openButton(const char* key);   // and on again

  Json::Value data_;  // the reply's "d"
  WeakPtr<Label> subtitle_, countdown_, description_, footnote_, buttonText_;
  WeakPtr<Button> button_;
};
