// The bar across the top of the war map: the two alliances face to face.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class AllianceBattleUpInfoUI : public Layer {
 public:
  CREATE(AllianceBattleUpInfoUI)
  void initWithJson(const Json::Value& data);
};
