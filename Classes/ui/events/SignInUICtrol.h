// The sign-in calendar: five daily awards, and the chests of 7, 15 and 30 days. It shows "sign" of the
// message configuration, which the replies have changed before they come here.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class ClaimButton;
class PXProgressTimer;

class SignInUICtrol : public DVUIController {
 public:
  enum Tag { kFirstChest = 100, kClaim = 103 };
  enum class Chest { Claimed, InProgress, Claimable, Later };
  static constexpr int kChests = 3;

  CREATE(SignInUICtrol)
  static SignInUICtrol* shared();
  bool init() override;
  void showHelpInfo();
  void onTouchBoxMenu(Node* sender);

  void getSigninReward(const Json::Value& reply);
  void getSigninBoxReward(const Json::Value& reply, int count);  // `count` 1: a new cycle has begun

  static int getProgressValue(int days);  // of the bar; a little above 100 at the end

 private:
  void addChests();
  Chest stateOf(int chest) const;
  void refresh();
  void updateShowDay(int days);
  void updateBoxAction(int chest, Chest state);
  void drawRewardInfo(const Json::Value& contents, float arrowX);

  int selected_ = 0;
  bool asked_[kChests] = {};  // claimed here, whether or not the server has answered
  WeakPtr<PXProgressTimer> bar_;
  WeakPtr<DVLabel> days_;
  WeakPtr<Node> chests_[kChests], pointer_, arrow_, contents_;
  WeakPtr<ClaimButton> claim_;
};
