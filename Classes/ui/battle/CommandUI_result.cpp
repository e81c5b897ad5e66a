// Pieces of the reports: the result, the stars that fly in, and the units that were used.
#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/common/UnitKeys.h"
#include "engine/nodes/Animation.h"

namespace {

constexpr Color kWon{254, 222, 61}, kDestructionGreen{142, 234, 44};

// From three times its size, a little below it, and back with a sparkle.
void flyIn(Node* star, float scale, Animation* sparkle, Callback<> sound, Action* then) {
  star->setVisible(true);
  star->setScale(scale * 3);
  star->setOpacity(125);
  star->run(act::sequence(
      act::together(act::scaleTo(0.1f, scale * 0.8f), act::fadeTo(0.1f, 255)),
      act::together(act::animate(sparkle), act::scaleTo(0, scale), act::call(std::move(sound))), then));
}

}  // namespace

bool CommandUI::isWon() const { return stars_ >= (mode().hud.needsAllStars ? 3 : 1); }

void CommandUI::showResultEffect() {
  if (!reportNode_ || !battleLogic_ || reportNode_->child(kReportDestruction)) return;
  constexpr Point kTop{0.5f, 1};
  addLabel(reportNode_, tr("damage"), {480, 520}, {.size = 20, .anchor = kTop, .fit = 200, .outlined = true});
  addLabel(
      reportNode_, formatText("%d%%", truncated(battleLogic_->getRecord()->dPert() * 100)), {480, 500},
      {.size = 35, .color = kDestructionGreen, .anchor = kTop, .tag = kReportDestruction, .outlined = true});
  addLabel(reportNode_, tr(isWon() ? "win" : "lose"), {480, 430},
           {.size = 40, .color = isWon() ? kWon : kAlarm, .anchor = kTop, .fit = 220, .outlined = true});
}

void CommandUI::createBlockActionStarTwo(Animation* sparkle) {
  if (Node* star = reportNode_ && sparkle ? reportNode_->child(kMiddleStar) : nullptr)
    flyIn(star, 1, sparkle, call(this, &CommandUI::playStarEffectMusic), act::delay(0));
}

void CommandUI::createBlockActionStarThree(Animation* sparkle) {
  if (Node* star = reportNode_ && sparkle ? reportNode_->child(kMiddleStar) : nullptr)
    flyIn(star, 1, sparkle, call(this, &CommandUI::playStarEffectMusic),
          act::call([hud = WeakPtr<CommandUI>(this), kept = RefPtr<Animation>(sparkle)] {
            if (hud) hud->createBlock3InBlock3(kept);
          }));
}

void CommandUI::createBlock3InBlock3(Animation* sparkle) {
  if (Node* star = reportNode_ && sparkle ? reportNode_->child(kRightStar) : nullptr)
    flyIn(star, 0.8f, sparkle, call(this, &CommandUI::playStarEffectMusic),
          act::sequence(act::delay(0.05f), act::call(call(this, &CommandUI::showResultEffect))));
}

void CommandUI::playStarEffectMusic() { DVAudioGM::sharedEngine()->playEffectMd("star.mp3", 1); }

// Two rows; wider than its view from the eleventh key on.
Node* CommandUI::createScrollViewContainerByDicKeys(const std::vector<std::string>& keys) const {
  constexpr float kHeight = 164, kViewWidth = 350, kColumn = 65, kGap = 4;
  if (!battleLogic_ || battleLogic_->getSoldiersTotal().counts().empty() || keys.empty()) return nullptr;
  Node* grid = Node::create();
  const int moreColumns = std::max(0, (static_cast<int>(keys.size()) - 9) / 2);
  grid->setContentSize({kViewWidth + kColumn * moreColumns, kHeight});
  Point cursor{0, kHeight};
  for (const std::string& key : keys) {
    Sprite* cell = addIcon(grid, "UI/gameover/nsoldierbg_normal.png", {}, {.anchor = {0, 1}});
    if (cursor.x + cell->width() + kGap >= grid->width()) cursor = {0, cursor.y - cell->height() - 3};
    cell->setPosition(cursor);
    cursor.x += cell->width() + kGap;
    const DropTally::Count* used = battleLogic_->getSoldiersTotal().counts().find(key);
    addIcon(cell, unitIconPath(key.substr(key.find('.') + 1)), {cell->width() / 2, cell->height() / 2 - 6},
            {.scale = 0.76f});
    addLabel(cell, formatText("x%d", used ? used->num : 0), {cell->width() / 2, cell->height()},
             {.size = 18,
              .color = kAlarm,
              .anchor = {0.5f, 1},
              .fit = cell->width() - 6,
              .z = 2,
              .outlined = true});
  }
  return grid;
}
