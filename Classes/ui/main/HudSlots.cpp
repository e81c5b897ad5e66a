/*
 * Opens, finds, replaces and removes the HUD's children by tag, and does nothing while there is no
 * HUD.
 */
#include "Classes/ui/main/HudSlots.h"

#include "Classes/ui/main/MainUICtrl.h"

Node* onHud(int tag) {
  const Node* hud = MainUICtrl::shareMainUICtrl();
  // -1 means no tag, so openOnHudOnce opens a window every time for such a slot.
  return hud && tag != -1 ? hud->child(tag) : nullptr;
}

void openOnHud(Node* window, hud::Slot slot) {
  if (Node* hud = MainUICtrl::shareMainUICtrl(); hud && window)
    hud->add(window, slot.z, slot.tag == -1 ? window->tag() : slot.tag);
}

void openOnHudOnce(Node* window, hud::Slot slot) {
  if (!onHud(slot)) openOnHud(window, slot);
}

void replaceOnHud(Node* window, hud::Slot slot) {
  removeFromHud(slot);
  openOnHud(window, slot);
}

void removeFromHud(hud::Slot slot) {
  if (Node* window = onHud(slot)) window->removeFromParent();
}

void showOnHud(int tag, bool visible) {
  if (Node* node = onHud(tag)) node->setVisible(visible);
}
