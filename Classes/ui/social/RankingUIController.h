// The rankings.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

class RankingUIController : public DVUIController {
 public:
  static RankingUIController* create();
  static RankingUIController* shared();
  void reloadTabelView(const Json::Value& reply);
  void reloadAllianceRanking(const Json::Value& reply);
  void reloadAllianceInfo(const Json::Value& reply);
};
