// The timed buffs of one base: five groups, each with factors that count while it runs.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

class DVBuffInfo : public Object {
 public:
  CREATE(DVBuffInfo)
  bool init(const Json::Value& buff);
};
