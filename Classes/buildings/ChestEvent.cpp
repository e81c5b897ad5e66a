/*
 * Derives the phase of the chest event from the whole days left.
 */
#include "Classes/buildings/ChestEvent.h"

#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/TimeText.h"

ChestPhase chestPhaseAt(int time) {
  constexpr int kRobbingDays = 3;
  // Part days are dropped: 12 hours left give 0, Opening; 3.5 days give 3, Robbing; 4 days give
  // Guarding.
  const int64_t days = (int64_t{DvGM::shared()->getChestET()} - time) / kDaySeconds;
  if (days == 0) return ChestPhase::Opening;
  return days >= 1 && days <= kRobbingDays ? ChestPhase::Robbing : ChestPhase::Guarding;
}

bool chestsCanBeRobbedAt(int time) {
  return getIsActiveOpen(kChestEvent) && chestPhaseAt(time) == ChestPhase::Robbing;
}
