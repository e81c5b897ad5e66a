// The factors on the defences of a base, from its reply: damage, defence, life, range and critical hits.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"

class DVBuildingAtt : public Object {
 public:
  CREATE(DVBuildingAtt)
  bool init(const Json::Value& bonuses);

  PROPERTY(float, Dm, 1)
  PROPERTY(float, Df, 1)
  PROPERTY(float, Life, 1)
  PROPERTY(float, R, 1)
  PROPERTY(float, Bj, 1)
};
