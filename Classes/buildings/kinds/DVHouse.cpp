/*
 * Takes its room from the level's entry and keeps soldiers by kind beside the room they fill.
 */
#include "Classes/buildings/kinds/DVHouse.h"

#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"

void DVHouse::setLevel(int level) {
  DVBuilding::setLevel(level);
  Population_ = json::intAt(levelEntry(level), "population");
}

int DVHouse::soldierCount(const std::string& kind) const {
  const auto found = dwellers_.find(kind);
  return found == dwellers_.end() ? 0 : found->second;
}

void DVHouse::moveIn(const std::string& kind, int count, int roomOfOne) {
  setSoldier(kind, addClamped(soldierCount(kind), count));
  // Three soldiers of room 4 add 12. The 64-bit product cannot overflow before it is clamped.
  CurrPopulation_ = addClamped(CurrPopulation_, int64_t{count} * roomOfOne);
}

void DVHouse::removeTips() { remove(DVTipsSystem::kSoldierViewTag); }
