// The army of one base: troops, missiles, the two hero rosters and the commanders with what they give.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

class SoldierConfig : public Object {
 public:
  static SoldierConfig* createWithData(const Json::Value& troops);
  void setHeroInfo(const Json::Value& heroes);
  void setMissileInfo(const Json::Value& missiles);
};
