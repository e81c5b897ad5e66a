// The bubbles that tell of an item. A window makes each once, keeps it hidden, and fills and shows it beside
// what is touched.
#pragma once

#include <string>

#include "Classes/STL/Widgets.h"

class ShopUICtrol;
struct Card;

enum kDiamondpTipType { kDiamondToSet = 1, kDiamondToTakeOff = 2, kDiamondInBag = 3 };

class DiamondTips : public NineSlice {
 public:
  CREATE(DiamondTips)
  using NineSlice::init;
  virtual bool init(Node* target);

  PROPERTY(int, TargetTag, 0)
  virtual Menu* getActionMenu() const { return actionMenu_; }
  virtual DVLabel* getItemLabel() const { return itemLabel_; }  // on the button

  void setInfoWithInfo(const std::string& key, kDiamondpTipType type);  // "d2-3"
  void setInfoWithName(const char* key, kDiamondpTipType type) { setInfoWithInfo(key, type); }
  void doButtonAciton(Node* sender) { setVisible(false); }

 private:
  WeakPtr<Menu> actionMenu_;
  WeakPtr<DVLabel> name_, level_, bonus_, itemLabel_;
};

// Name and effect of a prop, a card or a prize, without a button.
class DVSimplePropTips : public NineSlice {
 public:
  CREATE(DVSimplePropTips)
  using NineSlice::init;
  virtual bool init(Node* target);
  void setPropWithName(const std::string& key);

 private:
  WeakPtr<DVLabel> name_, effect_;
};

// Name and effect of an item in the bag, with the button that starts its use.
class DVPropTips : public NineSlice {
 public:
  CREATE(DVPropTips)
  using NineSlice::init;
  virtual bool init(ShopUICtrol* target);

  virtual Menu* getActionMenu() const { return actionMenu_; }
  void setPropWithName(const std::string& key);
  void doButtonAciton(Node* sender);

 private:
  ShopUICtrol* shop() const;
  void useCard(const Card& card);
  void useMissileCard(const Card& card);

  std::string key_;
  WeakPtr<Node> target_;
  WeakPtr<Menu> actionMenu_;
  WeakPtr<DVLabel> name_, effect_, warning_, buttonLabel_;
};

// Lies over a prize of the chest window, whose picture is its child kPicture, and opens the window's tip.
class DVSimpleTouchNode : public Layer {
 public:
  static constexpr int kPicture = 1;

  CREATE(DVSimpleTouchNode)
  bool init() override;
  PROPERTY(std::string, CateName, "")
  bool touchBegan(Touch* touch) override;
};
