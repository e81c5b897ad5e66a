// The members of a reply, and the ways in which one is spoiled.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

namespace spoiling {

using Member = std::vector<Json::Value>;  // the names and indices that lead to it
constexpr size_t kWays = 10;

// All of them, the outer ones first; of like entries only the first, with what it holds.
std::vector<Member> membersOf(const Json::Value& reply);

// Says what it has done: "/d/o/1/name: absent". Nothing when the member is not there any more.
std::string spoil(Json::Value& reply, const Member& member, size_t way);

}  // namespace spoiling
