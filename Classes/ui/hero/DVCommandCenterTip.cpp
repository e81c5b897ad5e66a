/*
 * Lays the portraits and quality frames of one army's commanders in a row, 163 apart, and counts
 * them for the caller.
 */
#include "Classes/ui/hero/DVCommandCenterTip.h"

#include "Classes/map/CurrentBody.h"
#include "Classes/ui/hero/HeroWidgets.h"

bool DVCommandCenterTip::init(bool ownBase) {
  constexpr float kStep = 163;
  for (const auto& hero : commandersOf(currentSoldierConfig(ownBase))) {
    const Point place{kStep * static_cast<float>(count_++), 0};
    addIcon(this, portraitPath(hero), place);
    addIcon(this, qualityFramePath(hero), place);
  }
  return true;
}
