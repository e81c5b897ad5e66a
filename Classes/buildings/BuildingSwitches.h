// What the server has switched on of the features, and of the buildings that come in stages.
#pragma once

#include <string>

// 0 for a building that is off. For the second barracks: how many of its troop kinds are on.
int getBuildingMaxLevel(const std::string& category, const std::string& kind);
// The base shown has none of the kind yet, and could have one now.
bool getIsCanBuild(const std::string& category, const std::string& kind);
bool isSwitchedOn(const std::string& feature);
