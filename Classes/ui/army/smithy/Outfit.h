// What troops wear, without a screen: the four slots, what fits whom, and the changes, which hold at once and
// are then told to the server.
#pragma once

#include <array>
#include <string>
#include <vector>

class EquipmentModel;
class SoldierModel;

namespace outfit {

using Pieces = std::vector<EquipmentModel*>;

inline constexpr std::array<const char*, 4> kSlots{"d", "df", "l", "s"};

// Both look in the base that is shown, and give null where it has no such thing. The troop 1 is "c1".
EquipmentModel* piece(const std::string& id);
SoldierModel* troop(int number);
EquipmentModel* worn(const SoldierModel& troop, size_t slot);
bool isFree(const EquipmentModel& piece);
bool isStrongEnough(const SoldierModel& troop, const EquipmentModel& piece);

// The free pieces: those of the troop's group by slot, highest level first; the others by group.
struct Bag {
  Pieces fitting, others;
};
Bag sortedBag(const SoldierModel& troop);
EquipmentModel* bestFor(const SoldierModel& troop, size_t slot, const Pieces& fitting);  // null for none

void wear(SoldierModel& troop, EquipmentModel& piece);
void takeOff(SoldierModel& troop, EquipmentModel& piece);
void sell(const std::string& id);  // nothing for a piece that has gone

}  // namespace outfit
