// The portraits of a base's commanders, in a row.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVCommandCenterTip : public Node {
 public:
  CREATE(DVCommandCenterTip)
  using Node::init;
  bool init(bool ownBase);
  virtual int getCount() const { return count_; }

 private:
  int count_ = 0;
};
