#include "Classes/ui/main/HudBadges.h"

#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/ui/common/Gates.h"

SignInBadge signInBadge(const Json::Value& sign) {
  constexpr int kLastDailyAward = 5;  // the later ones are chests
  for (int day : {1, 2, 3, 4, 5, 7, 15, 30}) {
    if (json::intAt(sign, "reward", std::to_string(day), "flag") != 1) continue;
    if (day <= kLastDailyAward) return {.attention = true, .glow = true};
    if (json::intAt(sign, "q") >= day) return {.glow = true};
  }
  return {};
}

int unreadNotices(const Json::Value& messages, const Json::Value& notice) {
  const Json::Value& mail = json::get(messages, "sysRd");
  return (!json::isEmpty(mail) && !json::boolAt(mail, "flag")) +
         (!json::isEmpty(json::get(notice, "d")) && !json::boolAt(notice, "flag"));
}

bool dailyAwardWaits(const Json::Value& messages) { return json::boolAt(messages, "dSign", "flag"); }

// The guide shows one thing at a time. The guide to transformations ("f2") holds the hero halls back, even
// while the headquarters are still too low for it.
bool guideHasNews(const Json::Value& messages) {
  if (getIsCanBuild("bastion", "b1") || json::boolAt(messages, "guide", "f1") ||
      getIsCanBuild("missilebase", "m1"))
    return true;
  if (json::boolAt(messages, "guide", "f2")) return shownHeadquartersLevel() >= kTransformationLevel;
  return getIsCanBuild("herohall", "h1") || getIsCanBuild("herohall", "h2");
}

bool firstPurchaseCountsDouble() {
  return json::boolAt(DvConfig::shared()->getActiveConfig(), "a5", "firstDouble");
}

bool equipmentGuideWaits() { return json::boolAt(DvConfig::shared()->getMessageConfig(), "guide", "f1"); }
