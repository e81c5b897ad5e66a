// The help of the alliance war: a page for each phase under a row of markers. It opens at the phase that
// runs.
#pragma once

#include "Classes/STL/DVScrollLayer.h"
#include "Classes/STL/Widgets.h"
#include "Classes/ui/common/DVUIController.h"

class AllianceBattleInfoUICtrl : public DVUIController {
 public:
  CREATE(AllianceBattleInfoUICtrl)
  bool init() override;
  void setSelectPoint(int phase);  // the markers have the phases as tags
};

class AllianceBattleInfo : public Node, public DVScrollLayerDelegate {
 public:
  CREATE(AllianceBattleInfo)
  bool init() override;
  void setContainAtId(int page);
  void showLeftRightArrowWithId(int page);
  void pageChanged(Node* sender) override;
  void leftMoveLeft() { pages_->moveToLeft(); }
  void leftMoveRight() { pages_->moveToRight(); }

 private:
  void enableArrows() { arrows_->setEnabled(true); }

  WeakPtr<DVScrollLayer> pages_;
  WeakPtr<Menu> arrows_;
  WeakPtr<Button> left_, right_;
};

class AllianceBattleInfoNode : public Node {
 public:
  CREATE(AllianceBattleInfoNode)
  using Node::init;
  bool init(int page);
};
