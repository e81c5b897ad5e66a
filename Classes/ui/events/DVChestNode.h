// The four pages that explain the chest event.
#pragma once

#include "Classes/ui/common/PhasePager.h"

class DVChestInfo : public PhasePage {
 public:
  CREATE(DVChestInfo)
  using Node::init;
  virtual bool init(int page) { return initPage("chestScroll_title_", "chestScroll_content_", page); }
};

class DVChestNode : public PhasePager {
 public:
  CREATE(DVChestNode)
  bool init() override;
  void pageChanged(Node* sender) override;
};
