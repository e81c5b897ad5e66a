#include "Classes/ui/battle/ReportParts.h"

#include <cmath>
#include <map>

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
  const int age = addClamped(serverTime(), -int64_t{time});
  return age == 0 ? tr("battle.justNow") : tr("battle.pastTime", agoText(age));
}

std::string kindOfUsed(const std::string& key) { return key.substr(key.find('.') + 1); }

std::vector<std::string> inReportOrder(const std::vector<std::string>& keys) {
  std::map<char, std::vector<std::string>> byLetter;
  for (const std::string& key : keys)
    byLetter[key.find('m') != std::string::npos   ? 'm'
             : key.find('h') != std::string::npos ? 'h'
                                                  : 'c']
        .push_back(key);
  std::vector<std::string> ordered;
  for (const char letter : {'c', 'm', 'h'}) {
    sortByExchange(byLetter[letter],
                   [letter](const std::string& key) { return unitNumber(kindOfUsed(key), letter); });
    ordered.insert(ordered.end(), byLetter[letter].begin(), byLetter[letter].end());
  }
  return ordered;
}
