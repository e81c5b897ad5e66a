// The buildings in an account's document.
#include "backend/Base.h"

#include <algorithm>

#include "backend/Json.h"
#include "backend/Records.h"
#include "backend/Upkeep.h"

namespace backend {

bool Kind::isReal() const {
  return category != "defense" && category != "landmine" && category != "obstacle" && category != "ornament";
}

Json::Value newBuilding(const Tables& tables, const std::string& category, const std::string& name,
                        int64_t level) {
  Json::Value record;
  record["level"] = level;
  record["life"] = tables.buildingLife(category, name, level);
  record["status"] = record["start"] = record["st"] = 0;
  if (category == "producer") record["lt"] = 0;
  if (category == "barracks") {
    record["pq"] = Json::arrayValue;
    record["pt"] = 0;
  }
  // A tower gets "d2" only when the row of its level has a reload price. Its ammunition starts at
  // 0, and arm later fills it up, knowing such a tower by this object.
  if (category == "tower" && !at(tables.building(category, name, level), "reloadPrice").empty()) {
    record["d2"]["air"] = 2;  // aims at ground and air
    record["d2"]["am"] = 0;
  }
  return record;
}

// Each entry's record points into info itself, so writing through it changes the document. A
// pointer must not be used once its record has been taken out, as removeBuilding does.
std::vector<Building> buildings(Json::Value& info) {
  std::vector<Building> list;
  Json::Value& all = into(info, "b");
  for (const std::string& category : all.getMemberNames()) {
    for (const std::string& name : into(all, category).getMemberNames()) {
      Json::Value& kind = into(all, category, name, "_ab");
      for (const std::string& bid : kind.getMemberNames())
        list.push_back({{category, name}, bid, &into(kind, bid)});
    }
  }
  return list;
}

Json::Value* findBuilding(Json::Value& info, const std::string& category, const std::string& name,
                          const std::string& bid) {
  // operator[] on a non-const value creates missing members, so without this test a search for an
  // absent building would leave empty entries in the document.
  if (!at(info, "b", category, name, "_ab", bid).isObject()) return nullptr;
  return &info["b"][category][name]["_ab"][bid];
}

int64_t headquartersLevel(const Json::Value& info) {
  const Json::Value& found = at(info, "b", "basement", "basement", "_ab");
  // Without headquarters the level counts as 1, as it does when 0 is stored.
  return found.empty() ? 1 : std::max<int64_t>(1, toInt(at(*found.begin(), "level")));
}

void removeBuilding(Json::Value& info, const Building& building) {
  into(info, "b", building.category, building.name, "_ab").removeMember(building.bid);
}

int64_t highestBid(Json::Value& info) {
  int64_t highest = 0;
  // Bids are member names, so they are compared as numbers: as text, "9" would rank above "10".
  // Without buildings the result is 0.
  for (const Building& building : buildings(info))
    highest = std::max(highest, toInt(Json::Value(building.bid)));
  return highest;
}

void arm(const Tables& tables, const Building& building) {
  Json::Value& record = *building.record;
  if (building.category == "landmine") record["m"] = false;
  if (at(record, "d2").isObject()) record["d2"]["am"] = at(rowOf(tables, building), "ammoSize");
}

// The fraction is cut once, after the sum. With "ra" 1000, "rb" 530, "rc" 2 and "time" 60 the
// effort is 76.5 + 10 = 86.5, which gives 86 + 10 = 96.
int64_t buildExperience(const Json::Value& row) {
  const Json::Value& price = at(row, "resource");
  const double effort =
      (toReal(at(price, "ra")) + toReal(at(price, "rb"))) / 20 + toReal(at(row, "time")) / 6;
  return static_cast<int64_t>(effort) + toInt(at(price, "rc")) * 5;
}

int64_t bastionRoom(const Tables& tables, const Json::Value& info) {
  const Json::Value& found = at(info, "b", "bastion", "b1", "_ab");
  if (found.empty()) return 0;
  return toInt(at(tables.building("bastion", "b1", toInt(at(*found.begin(), "level"))), "population"));
}

int64_t missileRoom(const Tables& tables, Json::Value& info) {
  int64_t room = 0;
  // Every finished missile base adds the room of its own level; one still being built adds
  // nothing.
  for (const Building& building : buildings(info))
    if (building.category == "missilebase" && isFinished(building))
      room += toInt(at(rowOf(tables, building), "population"));
  return room;
}

}  // namespace backend
