/*
 * These functions look up pieces and troops in the base that is shown, sort the free pieces for a
 * troop and change what it wears. Lookups return null where there is no inventory or army. Changes
 * are made locally first and then sent to the server, without waiting for its answer.
 */
#include "Classes/ui/army/smithy/Outfit.h"

#include <algorithm>

#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"

namespace outfit {

namespace {

constexpr std::array<const char*, 3> kGroups{"s", "t", "a"};

ItemConfig* inventory() { return currentItemConfig(ownBaseIsShown()); }
std::string ownerKey(const SoldierModel& troop) { return "soilders." + troop.getTypeName(); }

auto placeIn(const auto& names, const std::string& name) {
  // A name that is not in the list gets the list's length, so it sorts behind all known ones.
  return std::find(names.begin(), names.end(), name) - names.begin();
}

}  // namespace

EquipmentModel* piece(const std::string& id) {
  return inventory() ? inventory()->getEquipmenModel(id) : nullptr;
}

SoldierModel* troop(int number) {
  const SoldierConfig* army = shownSoldierConfig();
  return army ? army->getSoldierModelWithName("c" + std::to_string(number)) : nullptr;
}

EquipmentModel* worn(const SoldierModel& troop, size_t slot) {
  // The array must keep the order of kSlots, and slot must be below four.
  return piece(std::array{troop.getDE(), troop.getDfE(), troop.getLE(), troop.getSE()}[slot]);
}

// An owner of "false" counts as nobody, like an empty one.
bool isFree(const EquipmentModel& piece) { return piece.getOwner().empty() || piece.getOwner() == "false"; }

bool isStrongEnough(const SoldierModel& troop, const EquipmentModel& piece) {
  // A dark troop may wear a piece whatever level it needs.
  return troop.getIsDark() || troop.getLevel() >= piece.getSLevel();
}

Bag sortedBag(const SoldierModel& troop) {
  Bag bag;
  if (!inventory()) return bag;
  for (const auto& [id, piece] : inventory()->getEquipData())
    if (isFree(*piece)) (piece->getType() == troop.getType() ? bag.fitting : bag.others).push_back(piece);
  // The level is negated to put the highest first: levels 3 and 7 in slot "d" give (0, -3) and (0,
  // -7), so 7 leads. Widening to 64 bits keeps the negation from overflowing. Equal pieces stay in
  // inventory order.
  std::ranges::stable_sort(bag.fitting, {}, [](const EquipmentModel* piece) {
    return std::pair(placeIn(kSlots, piece->getTarget()), -int64_t{piece->getLevel()});
  });
  std::ranges::stable_sort(bag.others, {},
                           [](const EquipmentModel* piece) { return placeIn(kGroups, piece->getType()); });
  return bag;
}

// A piece must add more than 0 to be chosen at all. On equal values the earlier one wins, which in
// a list from sortedBag is the one of higher level.
EquipmentModel* bestFor(const SoldierModel& troop, size_t slot, const Pieces& fitting) {
  EquipmentModel* best = nullptr;
  for (EquipmentModel* piece : fitting)
    if (piece->getTarget() == kSlots[slot] && isStrongEnough(troop, *piece) &&
        piece->getAddValue() > (best ? best->getAddValue() : 0))
      best = piece;
  return best;
}

void wear(SoldierModel& troop, EquipmentModel& piece) {
  // The slot is emptied before the new piece goes in. The server gets a single call for the new
  // piece, with none for the one it replaces.
  troop.takeOffEquipmentWithInfo(piece.getTarget());
  piece.setOwner(ownerKey(troop));
  troop.equipmentWithInfo(piece.getKey(), piece.getTarget());
  NetAPI::shareInstance()->useEquipmentByequipmentId(json::toInt(piece.getKey()), ownerKey(troop));
}

void takeOff(SoldierModel& troop, EquipmentModel& piece) {
  troop.takeOffEquipmentWithInfo(piece.getTarget());
  piece.setOwner("");
  NetAPI::shareInstance()->rmEquipmentByequipmentId(json::toInt(piece.getKey()), ownerKey(troop),
                                                    piece.getTarget());
}

void sell(const std::string& id) {
  // Read everything needed from the piece before the last line, which takes it out of the
  // inventory. Finding it also proves that there is an inventory to remove it from.
  const EquipmentModel* sold = piece(id);
  NetAccount* account = ownAccount();
  if (!sold || !account) return;
  account->setCredit(addClamped(account->getCredit(), sold->getSellCredit()));
  NetAPI::shareInstance()->exchangeEquipToCredit(id);
  inventory()->removeEquipMentEquipId(id);
}

}  // namespace outfit
