// A troop's attack, defence and life with what its equipment adds, and its four slots as buttons.
#pragma once

#include <array>
#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Menu.h"

class SmithEquipIcon;
class SoldierModel;

class TroopOutfit : public Node {
 public:
  static constexpr int kFirstSlotTag = 3001, kFirstIconTag = 301;

  struct Layout {
    Point firstStat;  // where its caption begins
    float valueX;     // where the values end
    float statPitch;
    Point firstSlot;  // the lower left corner of the upper left one
    const char* attackCaption = "attack";
  };
  CREATE(TroopOutfit)
  bool init(const Layout& layout, Callback<Node*> slotTapped);

  void refreshEquipmentInfo(const SoldierModel& troop);
  void setMenuItemEnable(bool enabled) { slots_->setEnabled(enabled); }

  // Slots are counted from 1; 0 is none.
  static int slotOf(const Node* button) { return button->tag() - kFirstSlotTag + 1; }
  std::string idIn(int slot) const;  // "" for an empty one
  int firstFilledSlot() const;
  void resetEquipFrame(int slot);

 private:
  using Node::init;

  std::array<WeakPtr<Label>, 3> captions_, values_;
  std::array<WeakPtr<SmithEquipIcon>, 4> icons_;
  WeakPtr<Menu> slots_;
};
