// The map of the expedition: fifteen bases in a row that scrolls sideways. Nothing opens it yet, and the
// reply to its request does not reach it.
#pragma once

#include <json/value.h>

#include "Classes/ui/common/DVUIController.h"

class ExpeditionUIController : public DVUIController {
 public:
  CREATE(ExpeditionUIController)
  bool init() override;
  void reloadData(const Json::Value& reply);
  void doBasementClick(Node* base);
  void enterBattle();

 private:
  WeakPtr<Node> map_, popup_;
  int chosen_ = 0;  // the base, from 1
};
