// The view in which a troop's aptitudes are drawn anew: a page for each kind, and below them the wishes, the
// time until the next free draw, the price and the button.
#pragma once

#include <json/value.h>

#include <optional>

#include "Classes/ui/army/KindPager.h"

class DVTransformInfo;
class PXProgressTimer;

// What a draw costs in gold; `listed` is the price before the VIP discount.
struct TransformPrice {
  int listed = 0, charged = 0;
};
TransformPrice transformPrice(int locks);

class DVTransformSoldier : public KindPager {
 public:
  CREATE(DVTransformSoldier)
  bool init() override;
  static DVTransformSoldier* shared();
  void onExit() override;

  void setChangeInfo(const Json::Value& reply);  // ignored unless a request of this view is out
  void setItemEnable(bool enabled);
  void fingerOnPages(bool down) override { setItemEnable(!down); }  // off while its pages are dragged
  bool getIsFree() const { return free_; }
  void refreshSpaceTimeInfo();
  void refreshBottomInfo();
  void refreshPage(ArmyKind kind) override;

 private:
  Node* makePage(ArmyKind kind) override;
  void pageShown(bool turned) override;
  void setResting(bool resting) override;
  DVTransformInfo* page() const;
  void addBottomBox();
  void addPriceGroup();
  void showInfo(Node* sender);
  void jumpVipPrivilege(Node* sender);

  void doTransform(Node* sender);
  void doTransform2(Node* sender);
  void openDialog(Node* dialog);
  void closeDialog();
  void animTimeOut();
  void applyReply();
  void removeAnimLayer();

  WeakPtr<Button> button_;
  WeakPtr<Label> wishes_, time_, listedPrice_, chargedPrice_;
  WeakPtr<PXProgressTimer> wishBar_;
  WeakPtr<Node> freeLabel_, priceGroup_, dialog_, animation_;
  bool free_ = true;
  int price_ = 0;
  WeakPtr<DVTransformInfo> asking_;  // the page whose request is out
  bool waiting_ = false;             // the animation still runs for its shortest time
  std::optional<Json::Value> reply_;
};
