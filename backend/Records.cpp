/*
 * Finds or makes single records in an account and reads figures for them from the tables, holding
 * odd values to a floor on the way.
 */
#include "backend/Records.h"

#include <algorithm>

#include "backend/Json.h"

namespace backend {

void lower(Json::Value& count, int64_t amount) {
  count = std::max<int64_t>(0, toInt(count) - std::max<int64_t>(0, amount));
}

int64_t allianceOf(const Json::Value& account) { return toInt(at(account, "info", "alliance", "id")); }

Json::Value& troopOf(const Tables& tables, Json::Value& info, const std::string& kind) {
  Json::Value& troop = into(info, "s")["soilders." + kind];
  if (!troop.isObject()) troop = makeTroop(tables, kind, 0, 1);
  return troop;
}

Json::Value& missileOf(Json::Value& info, const std::string& kind) {
  Json::Value& missile = into(info, "missile", "d", "missile." + kind);
  // A level below 1, as in a record just made, becomes 1; a higher one stays.
  missile["l"] = std::max<int64_t>(1, toInt(missile["l"]));
  return missile;
}

int64_t housingOf(const Tables& tables, const std::string& kind) {
  return toInt(at(tables.config, "soilders", kind, "1", "_data", "h"));
}

const Json::Value& rowOf(const Tables& tables, const Building& building) {
  return tables.building(building.category, building.name, toInt(at(*building.record, "level")));
}

double lifeLeft(const Json::Value& hit) {
  // The divisor is at least 1, so a "lifeMax" of 0 cannot divide by zero; 50 of 200 gives 0.25.
  return toReal(at(hit, "life")) / std::max(1.0, toReal(at(hit, "lifeMax")));
}

int64_t vipPrice(const Tables& tables, const Json::Value& user, const char* privilege, int64_t price) {
  const Json::Value& share = at(vipRow(tables, user), privilege);
  // Without a share the full price stands. Otherwise the fraction is cut off: 25 at a share of 0.5
  // costs 12.
  return share.isNull() ? price
                        : static_cast<int64_t>(static_cast<float>(price) * static_cast<float>(toReal(share)));
}

}  // namespace backend
