/*
 * Puts together the icons of equipment and gems from a background, a picture and a level sign.
 * Both kinds go through makeCell, which gives them one fixed size, so the picture, level and count
 * can stand at constant points. The finished icon has no parent yet; the caller has to add it.
 */
#include "Classes/ui/common/ItemIcons.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/items/EquipmentModel.h"

namespace {

constexpr struct {
  int quality;
  const char* frame;
} kBackgrounds[] = {{1, "item_bg_green.png"},
                    {2, "item_bg_blue.png"},
                    {3, "item_bg_purple.png"},
                    {4, "item_bg_orange.png"},
                    {kRareQuality, "item_bg_xiyou.png"}};

Sprite* makeCell(const std::string& background, const std::string& picture) {
  Sprite* cell = makePicture(background);
  // If the background gives no picture, an empty sprite takes its place, so the cell can be sized
  // and filled all the same.
  if (!cell) cell = Sprite::create();
  cell->setContentSize(kItemCell);
  cell->setPassesLook(true);
  addIcon(cell, picture, {43, 43});
  return cell;
}

void addLevel(Node* cell, int level) {
  constexpr Point kCorner{7, 80};
  addIcon(cell, "smith_lv.png", kCorner, {.z = 2});
  addText(cell, level, kCorner, {.size = 14, .color = kPaleBlue, .fit = 20, .z = 3});
}

}  // namespace

std::string getItemBgByPj(int quality) {
  for (const auto& background : kBackgrounds)
    if (background.quality == quality) return background.frame;
  // Any quality that isn't in the table, such as 0 or 7, gets the plain background.
  return "item_bg.png";
}

Sprite* makePieceIcon(const std::string& name, int quality, int level) {
  Sprite* icon = makeCell(getItemBgByPj(quality), "UI/equipment/equipment." + name + ".png");
  // From quality 10 on, the level passed in is not shown.
  if (quality < kRareQuality) addLevel(icon, level);
  return icon;
}

Sprite* makePieceIcon(const EquipmentModel& piece) {
  return makePieceIcon(piece.getName(), piece.getP(), piece.getLevel());
}

// "d1-3" is split at the first dash into "d1" and 3. In "d1" no dash is found, so the whole key
// becomes the kind and the level stays 0.
GemKey::GemKey(const std::string& key) : kind(key.substr(0, key.find('-'))) {
  // The kind is shorter than the key only if there was a dash, so the substr behind it can't start
  // past the end.
  if (kind.size() < key.size()) level = json::toInt(key.substr(kind.size() + 1));
}

std::string GemKey::attributeName() const { return tr("diamond." + kind + ".propname"); }

Sprite* makeGemIcon(const std::string& key, const std::string& background) {
  const GemKey gem(key);
  Sprite* icon = makeCell(background, "UI/diamonds/diamond." + gem.kind + "_s.png");
  addLevel(icon, gem.level);
  return icon;
}

void addItemCount(Node* icon, int count) {
  // Anchored at its lower right corner, the text grows to the left from x = 82 and is kept within
  // 76 points, so that a long number stays inside the cell.
  addText(icon, amountText("x%d", count), {82, 3},
          {.size = 18, .anchor = {1, 0}, .fit = 76, .z = 2, .outlined = true});
}
