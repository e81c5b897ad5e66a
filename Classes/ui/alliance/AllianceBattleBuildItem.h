// A member base on the alliance war map.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"

class AllianceBattleBuildItem : public Sprite {
 public:
  int getId() const;
  void callbacktorefresh(const Json::Value& reply);
};
