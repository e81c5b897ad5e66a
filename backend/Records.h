// Small ways into an account and its log-in document, which many handlers share.
#pragma once

#include "backend/Base.h"

namespace backend {

constexpr const char* kRosters[] = {"h1", "h2"};  // near and far heroes

void lower(Json::Value& count, int64_t amount);  // never below 0, and never upwards
int64_t allianceOf(const Json::Value& account);  // 0: none

// The record of a kind ("c1", "m1"); one that the account lacks is made, at level 1.
Json::Value& troopOf(const Tables& tables, Json::Value& info, const std::string& kind);
Json::Value& missileOf(Json::Value& info, const std::string& kind);
int64_t housingOf(const Tables& tables, const std::string& kind);  // of one troop

const Json::Value& rowOf(const Tables& tables, const Building& building);  // of its level
double lifeLeft(const Json::Value& hit);  // as a share, of an entry in an upload's "build"

// What a VIP pays of a price; in single precision, as the game shows it.
int64_t vipPrice(const Tables& tables, const Json::Value& user, const char* privilege, int64_t price);

}  // namespace backend
