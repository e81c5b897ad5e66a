// A dot for each page, 40 points apart from its origin, with one of them lit. For more than seven pages a
// text such as "3 / 42" stands in their place.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/nodes/Label.h"

class DVEquipPointControl : public Node {
 public:
  CREATE(DVEquipPointControl)
  bool init(int count);
  void setLightNumber(int page);  // from 1

 private:
  using Node::init;

  int count_ = 1;
  WeakPtr<Node> lit_;
  WeakPtr<Label> number_;
};
