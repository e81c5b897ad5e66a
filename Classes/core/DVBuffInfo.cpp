/*
 * Keeps the end second of each buff group and the factors from the configuration. init() loads
 * both, and the getters compare the end with the server clock on each call, so a buff runs out
 * without a timer. ends_ is indexed by BuffGroup, whose order must match kBuffGroups.
 */
#include "Classes/core/DVBuffInfo.h"

#include <algorithm>

#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/net/ServerTime.h"

namespace {

// Gives -1 for an unknown name, which callers must check before using it as an index.
int groupIndex(const std::string& name) {
  const auto found = std::find(std::begin(kBuffGroups), std::end(kBuffGroups), name);
  return found == std::end(kBuffGroups) ? -1 : static_cast<int>(found - std::begin(kBuffGroups));
}

}  // namespace

bool DVBuffInfo::init(const Json::Value& buff) {
  for (size_t i = 0; i < ends_.size(); ++i) ends_[i] = json::intAt(buff, kBuffGroups[i]);
  const Json::Value& config = DvConfig::shared()->getBufferConfig();
  // Whatever item of a group was bought, the first one's factors count.
#define FACTOR(Name, group, key) \
  Name##_ = json::floatAt(config, kBuffGroups[static_cast<int>(BuffGroup::group)], "b1", key);
  BUFF_FACTORS(FACTOR)
#undef FACTOR
  return true;
}

int DVBuffInfo::timeLeft(BuffGroup group) const {
  return std::max(secondsUntil(ends_[static_cast<int>(group)]), 0);
}

int DVBuffInfo::getBuffTimesStatus(const std::string& group) const {
  const int index = groupIndex(group);
  return index < 0 ? 0 : timeLeft(static_cast<BuffGroup>(index));
}

float DVBuffInfo::factor(BuffGroup group, float value) const {
  // A configured 0.2 gives 1.2 while the group runs.
  return timeLeft(group) > 0 ? static_cast<float>(1.0 + value) : 1.0f;
}

void DVBuffInfo::userBuffInfo(const std::string& group, const std::string& item) {
  const int index = groupIndex(group);
  if (index < 0) return;
  const int seconds = json::intAt(DvConfig::shared()->getBufferConfig(), group, item, "t");
  // At clock 1000, 600 more seconds turn an end of 1500 into 2100, but a past end of 800 into
  // 1600.
  ends_[index] = addClamped(std::max(ends_[index], serverTime()), seconds);
}
