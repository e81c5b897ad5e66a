/*
 * Shows three values of a troop and its four equipment slots. init builds empty labels and icons
 * once; refreshEquipmentInfo then fills them for a troop and can be called again for another. idIn
 * and firstFilledSlot read the icons, so they answer for the troop last shown.
 */
#include "Classes/ui/army/smithy/TroopOutfit.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/army/SoldierModel.h"
#include "Classes/ui/army/smithy/DVEquipIcon.h"
#include "Classes/ui/army/smithy/Outfit.h"
#include "Classes/ui/common/Grades.h"

namespace {

using Troop = SoldierModel;
// The rows have to follow the captions in init: attack, defence, life.
constexpr struct {
  int (Troop::*value)() const, (Troop::*bonus)() const, (Troop::*aptitude)() const;
} kStats[] = {{&Troop::getPerSecondDamage, &Troop::getAddPerSecondDamage, &Troop::getDP},
              {&Troop::getDefense, &Troop::getAddDefense, &Troop::getDfP},
              {&Troop::getLife, &Troop::getAddLife, &Troop::getLP}};
// Offsets from the first slot, with y pointing up: slots 1 and 2 form the upper row, 3 and 4 the
// lower.
constexpr Point kSlotPlaces[] = {{0, 0}, {110, 0}, {0, -112}, {110, -112}};

}  // namespace

bool TroopOutfit::init(const Layout& layout, Callback<Node*> slotTapped) {
  const char* const captions[] = {layout.attackCaption, "defend", "life"};
  const float room = layout.valueX - layout.firstStat.x;
  const char* colon = readsFromRight() ? "" : ":";  // would point away from the value
  for (size_t stat = 0; stat < captions_.size(); ++stat) {
    const float y = layout.firstStat.y - layout.statPitch * static_cast<float>(stat);
    // Caption and value share the room from opposite ends: of 200, the caption may fill 88 and the
    // value 108, so 4 stay free between them.
    captions_[stat] = addLabel(this, tr(captions[stat]) + colon, {layout.firstStat.x, y},
                               {.size = 22, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = room * 0.44f});
    values_[stat] = addLabel(this, "", {layout.valueX, y},
                             {.size = 22, .color = kPaleYellow, .anchor = {1, 0.5f}, .fit = room * 0.54f});
  }
  slots_ = addMenu(this);
  for (size_t slot = 0; slot < icons_.size(); ++slot) {
    SmithEquipIcon* icon = SmithEquipIcon::create("", "");
    icon->setTag(kFirstIconTag + static_cast<int>(slot));
    icons_[slot] = icon;
    // The layout gives a corner but a button is placed by its middle, hence half the icon's size
    // is added.
    const Point middle = layout.firstSlot + kSlotPlaces[slot] + Point{icon->width() / 2, icon->height() / 2};
    addButton(slots_, make<DVMenuItem>(icon, nullptr, nullptr, slotTapped), middle,
              {.tag = kFirstSlotTag + static_cast<int>(slot)});
  }
  return true;
}

void TroopOutfit::refreshEquipmentInfo(const SoldierModel& troop) {
  for (size_t stat = 0; stat < values_.size(); ++stat) {
    const auto& row = kStats[stat];
    const int value = (troop.*row.value)(), bonus = (troop.*row.bonus)();
    // A value of 120 with a bonus of 15 reads 120+15; a bonus of 0 is left out.
    values_[stat]->setText(amountText(value) + (bonus != 0 ? amountText("+%d", bonus) : ""));
    const Color color = gradeColor((troop.*row.aptitude)());
    values_[stat]->setColor(color);
    captions_[stat]->setColor(color);
  }
  for (size_t slot = 0; slot < icons_.size(); ++slot)
    icons_[slot]->show(outfit::worn(troop, slot), outfit::kSlots[slot], troop.getType());
}

std::string TroopOutfit::idIn(int slot) const {
  // Numbers outside 1 to 4, among them 0 for none, give an empty id, so callers need no check of
  // their own.
  return slot >= 1 && slot <= std::ssize(icons_) ? icons_[static_cast<size_t>(slot - 1)]->getEId() : "";
}

int TroopOutfit::firstFilledSlot() const {
  for (int slot = 1; slot <= std::ssize(icons_); ++slot)
    if (!idIn(slot).empty()) return slot;
  return 0;
}

void TroopOutfit::resetEquipFrame(int slot) {
  // Slot 2 lights the icon tagged 302. Slot 0 gives 300, which no icon has, so it clears every
  // frame.
  for (SmithEquipIcon* icon : icons_) icon->setFrameVisible(icon->tag() == kFirstIconTag + slot - 1);
}
