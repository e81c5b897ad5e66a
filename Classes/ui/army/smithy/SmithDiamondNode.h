// The gem tab: four gems of one level are taken from the bag into the slots and become one of the next. The
// bag shown is a copy that counts down; the real one lends its gems to an order.
#pragma once

#include <string>

#include "Classes/STL/ListView.h"
#include "Classes/core/items/DiamondManager.h"
#include "Classes/ui/army/smithy/SmithOrders.h"

class SmithDiamondNode : public Layer {
 public:
  enum class Window { Smithy, Forge };
  enum Tag { kResult = 14, kComposeButton = 101, kFirstSlot = 100, kSlotTagStep = 10 };

  CREATE(SmithDiamondNode)
  bool init(Window window, Callback<Node*> closeWindow);
  virtual bool getRequestReturned() const { return !SmithOrders::shared()->gemsInWork(); }
  void reset();  // with the bag as it is now

 private:
  using Layer::init;
  int selectedLevel() const;  // -1 while the slots are empty
  bool isDimmed(const std::string& key) const;
  bool putSmithyDiamondByFullName(const std::string& key);  // false when no slot is free
  void refresh();
  void addGem(const std::string& key, Point place, int tag, const std::string& background = "");
  void fillCell(TableCell* cell, int index);
  void gemsDone(const std::string& result);

  void selectDiamondByCellIndex(TableCell* cell, int index);
  void cancelDiamond(Node* sender);
  void smithryDiamond(Node* sender);
  void calledIntoShop(Node* sender);
  void showHelpInfo(Node* sender);

  Window window_ = Window::Smithy;
  Callback<Node*> closeWindow_;
  DiamondManager::Dictionary stock_;
  SmithOrders::Gems slots_;  // "" for an empty one
  std::string result_;
  WeakPtr<GridView> grid_;
  WeakPtr<Node> bench_;
};
