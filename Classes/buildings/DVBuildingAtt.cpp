/*
 * Turns bonuses sent as fractions into factors to multiply by: a damage bonus of 0.2 becomes 1.2.
 */
#include "Classes/buildings/DVBuildingAtt.h"

#include "Classes/core/Json.h"

bool DVBuildingAtt::init(const Json::Value& bonuses) {
  Dm_ = 1 + json::floatAt(bonuses, "dm");
  Df_ = 1 + json::floatAt(bonuses, "df");
  Life_ = 1 + json::floatAt(bonuses, "life");
  R_ = 1 + json::floatAt(bonuses, "r");
  Bj_ = 1 + json::floatAt(bonuses, "bj");
  return true;
}
