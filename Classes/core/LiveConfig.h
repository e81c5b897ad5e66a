// Changes to the two configurations that come with the log-in:
//
//   updateMessageConfig([](Json::Value& config) { json::into(config, "guide", "f1") = false; });
#pragma once

#include "Classes/core/DvConfig.h"

void updateMessageConfig(auto change) {
  Json::Value config = DvConfig::shared()->getMessageConfig();
  change(config);
  DvConfig::shared()->setMessageConfig(config);
}

void updateActiveConfig(auto change) {
  Json::Value config = DvConfig::shared()->getActiveConfig();
  change(config);
  DvConfig::shared()->setActiveConfig(config);
}
