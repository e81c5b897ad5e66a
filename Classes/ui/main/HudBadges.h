// What the HUD's badges count, from the configuration that comes with the log-in.
#pragma once

#include <json/value.h>

struct SignInBadge {
  bool attention = false, glow = false;
  bool operator==(const SignInBadge&) const = default;
};
SignInBadge signInBadge(const Json::Value& sign);

int unreadNotices(const Json::Value& messages, const Json::Value& notice);
bool dailyAwardWaits(const Json::Value& messages);
bool guideHasNews(const Json::Value& messages);  // for the base shown

bool firstPurchaseCountsDouble();
bool equipmentGuideWaits();  // the smithy and its goods are shut until it has been followed
