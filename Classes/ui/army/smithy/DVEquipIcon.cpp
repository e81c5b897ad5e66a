/*
 * Shows one picture at a time in a frame: a piece, whose id is kept in EId, or a shadow, which
 * leaves EId empty. Changes of content pass through takeOff first, then put.
 */
#include "Classes/ui/army/smithy/DVEquipIcon.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/items/EquipmentModel.h"
#include "Classes/ui/common/ItemIcons.h"

bool DVEquipIcon::init(const std::string& slot, const std::string& troopType) {
  setFrame("item_bg.png");
  takeOffAndShowShadow(slot, troopType);
  return true;
}

void DVEquipIcon::put(Sprite* picture) {
  // Without a picture the frame simply stays empty.
  if (!picture) return;
  picture->setPosition(width() / 2, height() / 2);
  add(picture, 2);
  setWSprite(picture);
}

void DVEquipIcon::setEquipNameString(const std::string& name, const std::string& eid, int quality,
                                     int level) {
  takeOff();
  if (name.empty()) return;
  put(makePieceIcon(name, quality, level));
  // Set after takeOff, which clears the id.
  setEId(eid);
}

void DVEquipIcon::show(const EquipmentModel* piece, const std::string& slot, const std::string& troopType) {
  if (!piece) return takeOffAndShowShadow(slot, troopType);
  setEquipNameString(piece->getName(), piece->getKey(), piece->getP(), piece->getLevel());
}

void DVEquipIcon::takeOff() {
  if (WSprite_) WSprite_->removeFromParent();
  setWSprite(nullptr);
  setEId("");
  // A new picture starts opaque, so the flag must start as usable too.
  usable_ = true;
}

void DVEquipIcon::takeOffAndShowShadow(const std::string& slot, const std::string& troopType) {
  takeOff();
  // Slot "d" and group "s" give "UI/equipment/equipment.seqd1_shadow.png"; if either is empty, no
  // shadow is shown.
  if (!slot.empty() && !troopType.empty())
    put(makePicture("UI/equipment/equipment." + troopType + "eq" + slot + "1_shadow.png"));
}

void DVEquipIcon::setIsEquipEnable(bool usable) {
  usable_ = usable;
  if (WSprite_) WSprite_->setOpacity(usable ? 255 : 100);
}

bool SmithEquipIcon::init(const std::string& slot, const std::string& troopType) {
  if (!DVEquipIcon::init(slot, troopType)) return false;
  // At z 1 the selection frame lies beneath the piece, which put adds at z 2.
  frame_ = addIcon(this, "item_bg_select.png", {width() / 2, height() / 2}, {.z = 1});
  setFrameVisible(false);
  return true;
}
