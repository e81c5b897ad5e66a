/*
 * Turns levels, styles and picture numbers into frame names, and puts badges beside a name or
 * numbers on an icon.
 */
#include "Classes/ui/common/Badges.h"

#include "Classes/STL/Widgets.h"

std::string getVipPicNameByLevel(int level) {
  return level >= 0 && level <= 10 ? "vip_" + std::to_string(level) + ".png" : "";
}

Sprite* addVipBadge(Node* name, int level, float scale, int tag) {
  const std::string picture = getVipPicNameByLevel(level);
  // Level 0 has a name, vip_0.png, but still gets no badge, so callers must expect null for it as
  // for -1 or 11.
  if (level == 0 || picture.empty()) return nullptr;
  const Rect text = name->bounds();
  return addIcon(name->parent(), picture, {text.right() + 4, text.y + text.height / 2},
                 {.scale = scale, .anchor = {0, 0.5f}, .z = name->z(), .tag = tag});
}

std::string levelIconFrame(const std::string& style) {
  const bool bought = style == "s1" || style == "s2" || style == "s3";
  // "s2" gives icon_level_2.png, as substr(1) drops the s.
  return bought ? "icon_level_" + style.substr(1) + ".png" : "icon_level.png";
}

Sprite* addPlayerLevel(Node* parent, const std::string& style, int level, Point place, float textSize) {
  Sprite* icon = addIcon(parent, levelIconFrame(style), place);
  // The number is a child of the icon, so its place counts from the icon's corner and it moves
  // along with it.
  addLabel(icon, level, {icon->width() / 2, icon->height() / 2},
           {.size = textSize, .fit = icon->width() * 0.7f});
  return icon;
}

std::string allianceIconFrame(int picture) {
  return "allianceIcon_" + std::to_string(picture >= 1 && picture <= kAllianceIcons ? picture : 1) + ".png";
}
