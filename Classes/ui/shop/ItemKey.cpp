/*
 * Splits item keys into their parts and builds display names from them.
 */
#include "Classes/ui/shop/ItemKey.h"

#include <algorithm>

#include "Classes/core/I18N.h"
#include "Classes/core/items/SoldierCardManager.h"

namespace {

// Cuts at the first mark only; without one, the whole text comes first and the second part is
// empty.
std::pair<std::string, std::string> cut(const std::string& text, char mark) {
  const size_t place = text.find(mark);
  if (place == std::string::npos) return {text, ""};
  return {text.substr(0, place), text.substr(place + 1)};
}

}  // namespace

// The kind must be set first, as isCard() reads it. A gem or piece without a mark keeps level "1",
// and a card without one keeps an empty gtime, which marks it as put aside.
ItemKey::ItemKey(const std::string& whole) : text(whole) {
  std::tie(kind, name) = cut(text, '.');
  type = name;
  if (kind == "diamond" && name.find('-') != std::string::npos) std::tie(type, level) = cut(name, '-');
  if (kind == "equipment" && name.find('_') != std::string::npos) std::tie(type, level) = cut(name, '_');
  if (isCard() && name.find('-') != std::string::npos) std::tie(gtime, type) = cut(name, '-');
}

bool ItemKey::isCard() const { return std::ranges::count(SoldierCardManager::kCategories, kind) > 0; }

std::string shopItemDisplayName(const std::string& text) {
  const ItemKey key(text);
  return tr(key.plain()) + (key.kind == "diamond" ? "(" + tr("diamondLevel") + key.level + ")" : "");
}
