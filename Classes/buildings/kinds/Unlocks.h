// What the level of a headquarters allows, from its level table: "unlock" holds a count for each kind
// ("producer.ra").
#pragma once

#include <json/value.h>

#include <string>

inline constexpr int kNeedsLevelCode = 50, kNoMoreCode = 102;

// Why no more than `allowed` of a kind can be built: kNeedsLevelCode plus the first level that allows more,
// or kNoMoreCode.
int fullBuildingCode(const Json::Value& levels, int level, const std::string& kind, int allowed);

int vipExtraOf(const std::string& kind);  // on top of what the level allows

// What is new in the shop at this level, by tab and category. Unless the level has just been reached, only
// the tabs count that `unseenTabs` marks.
Json::Value shopBadges(const Json::Value& levels, int level, bool justReached, const Json::Value& unseenTabs);
