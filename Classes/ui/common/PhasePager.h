// The pages that explain the phases of an event, turned by a swipe or by the arrows at their sides.
#pragma once

#include <functional>
#include <string>

#include "Classes/STL/DVScrollLayer.h"
#include "Classes/core/Prelude.h"
#include "engine/nodes/Menu.h"

// A title over a text; the number of the page ends both keys.
class PhasePage : public Node {
 protected:
  bool initPage(const std::string& titleKey, const std::string& textKey, int page);
};

class PhasePager : public Node, public DVScrollLayerDelegate {
 public:
  static constexpr int kPages = 4;

  void pageChanged(Node* sender) override;
  void setContainAtId(int page);  // without scrolling
  void showLeftRightArrowWithId(int page);
  void leftMoveLeft() { pages_->moveToLeft(); }
  void leftMoveRight() { pages_->moveToRight(); }
  void resetArrowItem() { enableArrows(true); }
  DVScrollLayer* getScrollLayer() const { return pages_; }

 protected:
  struct Heights {
    float arrows, pages, view;
  };
  void initPager(const Heights& heights, const std::function<Node*(int page)>& makePage);

 private:
  void enableArrows(bool enabled);

  WeakPtr<DVScrollLayer> pages_;
  WeakPtr<Button> left_, right_;
};
