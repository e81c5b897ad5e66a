// What the buildings open for their owner. The level table of the headquarters has, under "unlock", how many
// it allows of each kind ("producer.ra").
#pragma once

#include <json/value.h>

#include <string>

class DVBuilding;

// Whether what the building's level gives is there: not while it is offered or under construction, nor while
// a half-built one is repaired.
bool isFinished(const DVBuilding* building);

inline constexpr int kNeedsLevelCode = 50, kNoMoreCode = 102;

// Why no more than `allowed` of a kind can be built: kNeedsLevelCode plus the first level that allows more,
// or kNoMoreCode.
int fullBuildingCode(const Json::Value& levels, int level, const std::string& kind, int allowed);

int vipExtraOf(const std::string& kind);  // on top of what the level allows

// What is new in the shop at this level, by tab and category. Unless the level has just been reached, only
// the tabs count that `unseenTabs` marks.
Json::Value shopBadges(const Json::Value& levels, int level, bool justReached, const Json::Value& unseenTabs);
