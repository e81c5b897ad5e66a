// The card that describes a piece of equipment, with one action and, for a piece that nobody wears, its sale.
// A panel makes it once and shows it when a piece is tapped:
//
//   tip_ = DVEquipTips::create(this);  // hidden, placed by its upper right corner
//   add(tip_, 102);
//   tip_->setInfoWithInfo(id, kEquipTipWear);
//   tip_->showAt(place);
#pragma once

#include <array>
#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/NineSlice.h"

class DVPinJieStar;

enum kEquipTipType { kEquipTipWear = 1, kEquipTipTakeOff = 2, kEquipTipUnfit = 3, kEquipTipShop = 4 };

class DVEquipTipsListener {
 public:
  virtual void wearEquipWithId(const std::string& id) {}
  virtual void takeOffEquipWithId(const std::string& id) {}
  virtual void showTipsWithSoldier() {}                 // why the piece does not fit
  virtual void sellEquipToGetCredit(Node* sender) = 0;  // confirmed; the dialog is its child kSaleDialogTag

 protected:
  ~DVEquipTipsListener() = default;
};

class DVEquipTips : public NineSlice {
 public:
  static constexpr int kSaleDialogTag = 1010;
  static constexpr Size kSize{293, 359};

  template <class Panel>
  static DVEquipTips* create(Panel* listener) {
    return make<DVEquipTips>(listener, listener);
  }
  virtual bool init(DVEquipTipsListener* listener, Node* panel);

  void setInfoWithInfo(int id, kEquipTipType kind);
  void showAt(Point upperRight);  // all of it on the panel; not for a piece that is not there

  PROPERTY(int, Eid, 0)
  PROPERTY(int, NeedLv, 0)  // of the troop
  PROPERTY(WeakPtr<Menu>, ActionMenu, nullptr)
  PROPERTY(WeakPtr<Menu>, CreditMenu, nullptr)
  PROPERTY(WeakPtr<Label>, ItemLabel, nullptr)  // of the action
  PROPERTY(WeakPtr<Label>, TipsLabel, nullptr)  // says that the piece is worn

  // A touch on the card puts it away, and reaches nothing under it.
  bool isWindow() const override { return true; }
  void onEnter() override;
  void onExit() override;
  bool touchBegan(Touch* touch) override;

 private:
  using NineSlice::init;
  enum Line { kName, kLevel, kBonus, kQuality, kType, kNeededLevel, kLineCount };

  void doButtonAciton(Node* sender);
  void doSellEquipToCredit(Node* sender);
  void sell(Node* sender);

  DVEquipTipsListener* listener_ = nullptr;  // while its panel lives
  WeakPtr<Node> panel_;
  kEquipTipType kind_ = kEquipTipWear;
  std::array<WeakPtr<Label>, kLineCount> lines_;
  WeakPtr<Label> rare_;
  WeakPtr<DVPinJieStar> stars_;
};
