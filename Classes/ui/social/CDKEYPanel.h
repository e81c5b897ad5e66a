// Where gift codes are typed.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class CDKEYPanel : public Layer {
 public:
  static void doCDKEYRequest(const Json::Value& reply);
};
