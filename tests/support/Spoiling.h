// The members of a reply, and the ways in which one is spoiled.
#pragma once

#include <json/value.h>

#include <string>
#include <vector>

namespace spoiling {

using Member = std::vector<Json::Value>;  // the names and indices that lead to it
constexpr size_t kWays = 10;

// All members of the reply, the outer ones first. Of entries that are alike only the first is taken, with all
// that it holds.
std::vector<Member> membersOf(const Json::Value& reply);

// Spoils one member, and says how: "/d/o/1/name: absent". Returns "" when the member is not there any more.
std::string spoil(Json::Value& reply, const Member& member, size_t way);

}  // namespace spoiling
