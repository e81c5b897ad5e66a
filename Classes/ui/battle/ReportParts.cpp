#include "Classes/ui/battle/ReportParts.h"


#include <cmath>

#include "Classes/core/ExchangeSort.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/UnitKeys.h"
#include "engine/base/Text.h"

std::string multiplierText(double factor) {
  return factor == std::floor(factor) ? formatText("x%0.0f", factor) : formatText("x%0.1f", factor);
}

std::string pastTimeText(int time) {
  return tr("battle.pastTime", agoText(addClamped(serverTime(), -int64_t{time})));
}

std::string kindOfUsed(const std::string& key) { return key.substr(key.find('.') + 1); }

std::vector<std::string> inReportOrder(std::vector<std::string> keys) {
  sortByExchange(keys, [](const std::string& key) {
    const int group = key.find('m') != std::string::npos ? 1 : key.find('h') != std::string::npos ? 2 : 0;
    return std::pair(group, unitNumber(kindOfUsed(key), "cmh"[group]));
  });
  return keys;
}
