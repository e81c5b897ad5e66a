/*
 * Keeps the commander positions in step with the building's level and hangs a row of portraits
 * overhead that shows only in the idle state. Status and level changes both lead to openPosition,
 * because a position needs a finished building as well as the right level.
 */
#include "Classes/buildings/kinds/DVCommandCenter.h"

#include "Classes/buildings/kinds/Unlocks.h"
#include "Classes/core/Json.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/hero/DVCommandCenterTip.h"

namespace {

constexpr float kPortraitScale = 0.3f, kHalfPortrait = 22.5f, kPortraitsY = 135;
constexpr int kPortraitsZ = 999;

}  // namespace

void DVCommandCenter::setStatus(int state) {
  DVBuilding::setStatus(state);
  if (portraits_) portraits_->setVisible(state == kStateIdle);
  openPosition();
}

void DVCommandCenter::setLevel(int level) {
  DVBuilding::setLevel(level);
  openPosition();
}

void DVCommandCenter::openPosition() {
  SoldierConfig* army = isFinished(this) ? shownSoldierConfig() : nullptr;
  // With two positions stored, level 3 adds the key "3" with value 0. A position that is already
  // open, or a larger gap, leaves the config as it is.
  if (!army || getLevel() != json::size(army->getCommanderConfig()) + 1) return;
  Json::Value positions = army->getCommanderConfig();
  json::into(positions, std::to_string(getLevel())) = 0;
  army->setCommanderConfig(positions);
}

void DVCommandCenter::resetCommanderIcons() {
  if (!getBelongPlayer()) return;
  if (portraits_) portraits_->removeFromParent();
  DVCommandCenterTip* row = DVCommandCenterTip::create(true);
  row->setScale(kPortraitScale);
  row->setPosition((row->getCount() - 1) * -kHalfPortrait, kPortraitsY);
  row->setVisible(getStatus() == kStateIdle);
  add(row, kPortraitsZ);
  portraits_ = row;
}
