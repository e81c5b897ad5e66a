// The event in which upgrades cost and take only a part of the usual.
#pragma once

#include <string>

inline constexpr const char* kUpgradeEvent = "a230";

bool getIsActiveOpen(const std::string& eventId);
bool getIsFullSpeedUpgradeOpen();  // for the headquarters level of the base shown

enum class UpgradeShare { Resources, Time, Gold };
double fullSpeedShare(UpgradeShare of);  // 1 outside the event
int goldInFullSpeedEvent(int gold);      // at least 1 for what costs anything
