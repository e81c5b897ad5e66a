/*
 * Turns a reward key into a sprite by way of a table of marks and picture names.
 * `getSpriteFromKey` takes the first entry whose mark occurs in the key, fills the placeholder in
 * its picture name and makes the picture. `nameOf` bends the key's second part for the kinds whose
 * files are named otherwise. A key that fits no entry gives null, so callers must check.
 */
#include "Classes/ui/common/RewardIcon.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"

namespace {

// A key belongs to the first kind whose mark it contains. In the picture's name "$" stands for what follows
// the key's first point, "*" for the whole key.
struct Kind {
  const char *mark, *picture;
};
// The order counts: "herocard.o" must stand before "herocard.", which would otherwise catch its
// keys too.
constexpr Kind kKinds[] = {
    {"user.gold", "icon_gold.png"},
    {"user.credit", "icon_credit.png"},
    {"resource.ra", "icon_ra.png"},
    {"resource.rb", "icon_rb.png"},
    {"resource.rc", "UI/items/buyResource.rc2.png"},
    {"order.o", "UI/items/order.$_s.png"},
    {"user.randDiamond", "UI/diamonds/randomDiamond_s.png"},
    {"protect.prt", "UI/items/protect.$_s.png"},
    {"herocard.o", "UI/hero/$.jpg"},
    {"herocard.", "UI/items/herocard.$_s.png"},
    {"heroXpBook.", "UI/items/heroXpBook.$_s.png"},
    {"landmineBuff", "UI/items/landmineBuff.$_s.png"},
    {"soilderBuff", "UI/items/soilderBuff.$_s.png"},
    {"heroBuff", "UI/items/heroBuff.$_s.png"},
    {"towerBuff", "UI/items/towerBuff.$_s.png"},
    {"baseBuff", "UI/items/baseBuff.$_s.png"},
    {"diamond.d", "UI/diamonds/*_s.png"},
    {"equipment", "UI/equipment/*.png"},
    {"soildercard", "UI/soilders/$.png"},
    {"vipcard", "UI/items/vipcard.$_s.png"},
    {"rescard", "UI/items/rescard.$_s.png"},
    {"missilecard", "UI/soilders/m$_n.png"},
};

// What stands for "$": for most kinds the key's second part.
std::string nameOf(const std::string& mark, const std::string& part) {
  // The check for an empty part is needed, as `substr(1)` throws on an empty string.
  if (mark == "missilecard") return part.empty() ? part : part.substr(1);  // "k2" is missile "m2"
  if (mark != "soildercard") return part;
  // The card's number is not the troop's: the config entry names the troop in "t". An "h" anywhere
  // in that name chooses the "_s" picture instead of "_n".
  const std::string troop = json::textAt(DvConfig::shared()->getPropConfig(), mark, part, "t");
  return troop + (troop.find('h') == std::string::npos ? "_n" : "_s");
}

}  // namespace

Sprite* getSpriteFromKey(const std::string& key) {
  for (const Kind& kind : kKinds) {
    if (key.find(kind.mark) == std::string::npos) continue;
    const size_t point = key.find('.');
    // "herocard.o7" gives "o7", and a second point would end the part. Without any point the part
    // is empty.
    const std::string part =
        point == std::string::npos ? "" : key.substr(point + 1, key.find('.', point + 1) - point - 1);
    std::string picture = kind.picture;
    // Only a "$" goes through `nameOf`; names without a placeholder are used as they stand.
    if (const size_t place = picture.find_first_of("$*"); place != std::string::npos)
      picture.replace(place, 1, picture[place] == '*' ? key : nameOf(kind.mark, part));
    return makePicture(picture);
  }
  return nullptr;
}

bool hasWideIcon(const std::string& key) {
  return key.starts_with("order.o") || key.starts_with("protect.prt") || key.starts_with("resource.rc");
}
