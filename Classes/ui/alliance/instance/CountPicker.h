// Base of the small windows in which the player chooses how many of a thing he buys.
#pragma once

#include "Classes/STL/Widgets.h"
#include "Classes/ui/common/ModalWindow.h"

class CountPicker : public ModalWindow {
 public:
  enum Tag { kConfirm = 100, kRaise, kLower };

  PROPERTY(RefPtr<Label>, NumRF, nullptr)  // shows the count
  virtual bool isCanConvertd(int count) const = 0;
  void buyTicketActions(Node* sender);
  void close() { removeFromParent(); }

 protected:
  // Hands back the node for the texts, which are placed from the window's middle.
  Node* initPicker(float countY);
  void disable();
  int count() const { return count_; }

  virtual void confirm() = 0;
  virtual void refuseMore() = 0;
  virtual void countChanged() {}

 private:
  int count_ = 1;
  WeakPtr<Menu> buttons_;
};
