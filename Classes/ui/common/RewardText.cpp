/*
 * Puts lists of rewards into words, as lines, pairs or a short row. `fullName` names diamonds with
 * their level and troop cards by their troop, and leaves the rest to `rewardName`; the short row
 * uses `rewardName` alone. An empty list gives an empty text.
 */
#include "Classes/ui/common/RewardText.h"

#include <algorithm>

#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/items/RewardRoom.h"

namespace {

bool names(const std::string& name, const char* kind) { return name.find(kind) != std::string::npos; }

std::string fullName(const Json::Value& reward) {
  constexpr size_t kTroopNumber = std::string_view("soildercard.c").size();
  const std::string name = json::textAt(reward, "name");
  if (names(name, "diamond")) return tr("vipleveldiamond", json::intAt(reward, "n", "level")) + tr(name);
  // "soildercard.c12" gives "soldiers.name.c12". The `min` keeps `substr` from throwing on a name
  // shorter than the prefix.
  if (names(name, "soildercard"))
    return tr("soldiers.name.c" + name.substr(std::min(kTroopNumber, name.size())));
  return rewardName(name);
}

}  // namespace

std::string rewardName(const std::string& key) {
  // Without a text of its own, "herocard.o7" falls back to "herocard".
  return tr(I18N::getInstance()->has(key) ? key : key.substr(0, key.find('.')));
}

std::string rewardLines(const Json::Value& rewards) {
  std::string lines;
  for (const Json::Value& reward : rewards)
    lines += (lines.empty() ? "" : "\n") + fullName(reward) + amountText(" x %d", json::intAt(reward, "num"));
  return lines;
}

std::string rewardPairs(const Json::Value& rewards) {
  std::string text;
  for (int i = 0; i < json::size(rewards); ++i) {
    const int count =
        std::min(json::intAt(rewards, i, "num"), roomForReward(json::textAt(rewards, i, "name")));
    // An odd index starts a line and an even one follows a comma: A, then B,C, then D,E.
    text += (i == 0 ? "" : i % 2 ? "\n" : ",") + fullName(json::get(rewards, i)) + amountText(" x %d", count);
  }
  return text;
}

std::string rewardRow(const Json::Value& rewards) {
  std::string row;
  for (int i = 0; i < json::size(rewards); ++i) {
    const std::string name = rewardName(json::textAt(rewards, i, "name"));
    // Only the fifth reward breaks the line; later ones go on in the second.
    row += (i == 0 ? "" : i == 4 ? "\n  " : "  ") + name + amountText(" x%d", json::intAt(rewards, i, "num"));
  }
  return row;
}
