// The arena window.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "Classes/ui/common/DVUIController.h"

// A DVUIController with one entry point for each part of the arena data; each takes a parsed JSON
// reply by const reference, and shared() is static so that callers need hold no pointer.
class ArenaRankingUICtrol : public DVUIController {
 public:
  static ArenaRankingUICtrol* create();
  static ArenaRankingUICtrol* shared();
  void reloadInitValue(const Json::Value& reply);
  void reloadInitBaoMingValue(const Json::Value& reply);
  void reloadRewardValue(const Json::Value& reply);
  void reloadCDValue(const Json::Value& reply);
  void reloadNumValue(const Json::Value& reply);
};
