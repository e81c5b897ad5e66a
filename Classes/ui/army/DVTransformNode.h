// The transformation tab of the training centre: first a grid of the troops, then the view of the one chosen.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVTransformSoldier;
class KindGrid;

class DVTransformNode : public Node {
 public:
  CREATE(DVTransformNode)
  bool init() override;
  void refreshChooseIcon(int id);
  void followArmy();

 private:
  void showTransformInfo(Node* icon);
  void doGoBack(Node* sender) { showView(false); }
  void showView(bool shown);

  WeakPtr<KindGrid> grid_;
  WeakPtr<DVTransformSoldier> view_;
  WeakPtr<Node> title_, back_;
};
