// The four pages that explain the chest event, turned by a swipe or by arrows.
#pragma once

#include "Classes/STL/DVScrollLayer.h"
#include "Classes/core/Prelude.h"
#include "engine/nodes/Menu.h"

class DVChestInfo : public Node {
 public:
  CREATE(DVChestInfo)
  using Node::init;
  virtual bool init(int page);
};

class DVChestNode : public Node, public DVScrollLayerDelegate {
 public:
  static constexpr int kPages = 4;

  CREATE(DVChestNode)
  bool init() override;
  void pageChanged(Node* sender) override;
  void setContainAtId(int page);  // at once
  void showLeftRightArrowWithId(int page);
  void leftMoveLeft() { pages_->moveToLeft(); }
  void leftMoveRight() { pages_->moveToRight(); }
  void resetArrowItem() { enableArrows(true); }
  DVScrollLayer* getScrollLayer() const { return pages_; }

 private:
  void enableArrows(bool enabled);

  WeakPtr<DVScrollLayer> pages_;
  WeakPtr<Button> left_, right_;
};
