// A scroll view of icons that tells a tap from a drag: until the finger has gone 50 points nothing scrolls,
// and lifting it on the icon where it began taps that icon. The owner places the icons and sets the content's
// extent.
//
//   grid_ = IconGrid::create(Size{860, 420}, call(this, &Hall::showHero));
//   grid_->addItem(icon);
#pragma once

#include <vector>

#include "Classes/STL/DVScrollView.h"

class IconGrid : public DVScrollView {
 public:
  CREATE(IconGrid)
  using DVScrollView::init;
  bool init(Size view, Callback<Node*> iconTapped);

  void addItem(Node* icon, int z = 0);
  std::vector<Node*> items() const;  // those that are still there, in the order of adding
  Node* iconAt(Point world) const;

  bool touchBegan(Touch* touch) override;
  void touchMoved(Touch* touch) override;
  void touchEnded(Touch* touch) override;

 protected:
  virtual float dragLength(Point way) const { return way.length(); }

 private:
  std::vector<WeakPtr<Node>> icons_;
  Callback<Node*> iconTapped_;
  WeakPtr<Node> touched_;
  bool dragged_ = false;
};
