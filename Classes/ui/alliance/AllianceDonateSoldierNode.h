// The panel in which the player gives troops to a member, five at most. The opener names the receiver
// (`setMId`) and places it before he adds it (hud::kDonation); it moves up or down until it is all in view.
#pragma once

#include <json/value.h>

#include <vector>

#include "Classes/STL/DVMenuItemLongTouch.h"
#include "engine/base/Property.h"

class DVSoldierLevelStar;
class SoldierModel;

class AllianceDonateSoldierNode;

// The button of one kind of troops: a tap gives one unit, and holding it gives one after the other.
class AllianceDonateSoldierButton : public DVMenuItemLongTouch {
 public:
  static AllianceDonateSoldierButton* create(int index, AllianceDonateSoldierNode* panel);  // 1 to 16
  PROPERTY(bool, IsCanDonate, false)
  void refreshButton();
  const std::string& kind() const { return kind_; }

 private:
  std::string kind_;
  WeakPtr<AllianceDonateSoldierNode> panel_;
  WeakPtr<Sprite> icon_;
  WeakPtr<DVSoldierLevelStar> star_;
  WeakPtr<Label> count_, amount_;
};

class AllianceDonateSoldierNode : public Layer {
 public:
  static constexpr int kMostDonations = 5;  // of one member to one call

  CREATE(AllianceDonateSoldierNode)
  using Layer::init;
  bool init(int freeHousing, int donationsMade);
  static AllianceDonateSoldierNode* share();

  PROPERTY(int, MId, 0)           // the receiver
  PROPERTY(int, MaxPop, 0)        // his free housing
  PROPERTY(int, CurDonateNum, 0)  // sent; the answers come later

  void refreshSoldier();
  void donateSoldier(Node* sender);
  void donateSoldierInfo(const Json::Value& reply);

  bool isWindow() const override { return true; }
  void onEnter() override;
  bool touchBegan(Touch* touch) override;

 private:
  void showCount();
  void close(Node* sender) { removeFromParent(); }

  int confirmed_ = 0;
  WeakPtr<Label> count_;
  WeakPtr<Sprite> arrow_;
  std::vector<WeakPtr<AllianceDonateSoldierButton>> buttons_;
};
