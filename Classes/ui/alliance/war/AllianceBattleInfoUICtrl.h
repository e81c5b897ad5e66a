// The help of the alliance war: a page for each phase under a row of markers. It opens at the phase that
// runs.
#pragma once

#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/common/PhasePager.h"

class AllianceBattleInfoUICtrl : public DVUIController {
 public:
  CREATE(AllianceBattleInfoUICtrl)
  bool init() override;
  void setSelectPoint(int phase);  // the markers have the phases as tags
};

class AllianceBattleInfo : public PhasePager {
 public:
  CREATE(AllianceBattleInfo)
  bool init() override;
  void pageChanged(Node* sender) override;
};

class AllianceBattleInfoNode : public PhasePage {
 public:
  CREATE(AllianceBattleInfoNode)
  using Node::init;
  bool init(int page) { return initPage("AllianceBattleInfo_title_", "AllianceBattleInfo_content_", page); }
};
