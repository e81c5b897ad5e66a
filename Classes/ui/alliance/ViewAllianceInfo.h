// Any alliance with its members, as the battle log shows it: to look at, and to join.
#pragma once

#include <json/value.h>

#include "Classes/STL/ListView.h"
#include "Classes/ui/common/DVUIController.h"

class PlayerPopup;

class ViewAllianceInfo : public DVUIController {
 public:
  CREATE(ViewAllianceInfo)
  using DVUIController::init;
  bool init(int allianceId);
  static ViewAllianceInfo* shared();
  void onEnter() override;
  void reloadAllianceMember(const Json::Value& reply);

 private:
  void addJoinButton(Node* summary);
  void fillRow(TableCell* row, int index);
  void touchRow(TableCell* row, int index);
  void join(Node* sender);

  int allianceId_ = 0;
  Json::Value alliance_;
  std::vector<std::pair<int, const Json::Value*>> members_;  // in alliance_, by their places
  WeakPtr<ListView> list_;
  WeakPtr<PlayerPopup> popup_;
};
