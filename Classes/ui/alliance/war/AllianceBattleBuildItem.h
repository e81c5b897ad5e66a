// A member base on the alliance war map.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"

class AllianceBattleBuildItem : public Sprite {
 public:
  static AllianceBattleBuildItem* create() { return make<AllianceBattleBuildItem>(); }
  PROPERTY(bool, IsselfAliance, true)
  PROPERTY(int, step, 0)  // the war's phase
  int getId() const;
  void callbacktorefresh(const Json::Value& reply);
  void initWithJson(const Json::Value& member);
  void bestattackaction();
  void refreshIsSelect(bool unused);
  void showinfoUI();
};
