// What the report after a battle, the cards of the battle log and the attacked popup have in common.
#pragma once

#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/Geometry.h"

inline constexpr const char* kReportLine = "UI/beattacked/beattackedline.png";
inline constexpr const char* kChestIcon = "buildings/box/box_colect_icon.png";
inline constexpr Color kMultiplierColor{255, 234, 0};

std::string multiplierText(double factor);  // "x2", "x1.5"
std::string pastTimeText(int time);         // "3h5m ago" or "just now", of a time on the server's clock

// Keys of units that were used, such as "soilders.c1" and "missile.m2".
std::string kindOfUsed(const std::string& key);
std::vector<std::string> inReportOrder(const std::vector<std::string>& keys);  // troops, strikes, heroes
