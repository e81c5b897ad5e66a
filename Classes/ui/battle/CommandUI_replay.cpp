// The controls of a replay.
#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/nodes/ColorLayer.h"
#include "engine/scene/Action.h"

namespace {

constexpr int kOverTheShade = 3000;
constexpr float kPanelRise = 370;
constexpr struct Speed {
  float factor;
  const char* caption;
} kSpeeds[] = {{1, "1x"}, {1.5f, "2x"}, {2, "4x"}};

int millisecondsLeft() { return std::max(0, CommandUI::getReplayEndTime() - CommandUI::getBattlePassTime()); }

}  // namespace

void CommandUI::addReplayControls() {
  sendWalkersHome();
  for (Node* node : children()) node->setVisible(false);
  for (const Tag tag : {kStarPanel, kDestruction}) {
    child(tag)->setVisible(true);
    child(tag)->setPosition(child(tag)->position() + Point{0, kPanelRise});
  }
  addHomeButton({95, 60}, call(this, &CommandUI::goHome), kOverTheShade);
  addButton(addMenu(this, priority::kPanelMenu, 2, kSpeedMenu), {"btn_play_speed.png"}, "",
            {width() - 120, 60}, call(this, &CommandUI::setRePlaySpeed), {.tag = kSpeedButton});
  addLabel(this, kSpeeds[0].caption, {width() - 120, 58},
           {.size = 32, .z = kOverTheShade + 1, .tag = kSpeedCaption});
  addWarning("battle.playfromEnd", {width() / 2, height() - 50},
             {.size = 21, .fit = 400, .z = 3, .tag = kReplayCaption});
  addLabel(this, formatClock(millisecondsLeft() / 1000), {width() / 2, height() - 80},
           {.size = 30, .z = 3, .tag = kReplayTime, .strip = true});
}

void CommandUI::followReplay() {
  if (auto* time = child<Label>(kReplayTime)) time->setText(formatClock(millisecondsLeft() / 1000));
  if (millisecondsLeft() > 0) return;
  showProgress(true);
  comupdate();
  if (MapLayer* map = ask(defenderBody_.get(), &BaseBody::getMapLayer)) map->setIsEnableScroll(false);
  stopClocks();
  run(act::sequence(act::delay(1), act::call(call(this, &CommandUI::showReplayButton))));
}

void CommandUI::setRePlaySpeed() {
  const Speed* next = std::ranges::upper_bound(kSpeeds, getPlaySpeed(), {}, &Speed::factor);
  if (next == std::end(kSpeeds)) next = kSpeeds;
  setPlaySpeed(next->factor);
  child<Label>(kSpeedCaption)->setText(next->caption);
}

void CommandUI::showReplayButton() {
  for (const Tag tag : {kDestruction, kStarPanel, kSpeedMenu, kSpeedCaption, kReplayCaption, kReplayTime})
    if (Node* node = child(tag)) node->setVisible(false);
  add(ColorLayer::create(Color4{0, 0, 0, 127}), 0, kReplayShade);
  Node* again = addButton(addMenu(this, priority::kPanelMenu, kOverTheShade), {"btn_play.png"}, "",
                          {width() / 2, height() / 2}, call(this, &CommandUI::replayAgain));
  addLabel(again, tr("replay"), {80, 0}, {.size = 20, .anchor = {0.5f, 0}, .fit = 150});
}

// The door takes the record that was kept, and asks the server for nothing.
void CommandUI::replayAgain() {
  DvGM* game = DvGM::shared();
  game->setReplayAgain(true);
  game->getReplayDataWithFidAndBattleId(game->getAtkUid(), game->getBattleId());
}
