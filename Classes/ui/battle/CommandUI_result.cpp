// Pieces of the reports: the result, the stars that fly in, and the units that were used.
#include "Classes/STL/DVScrollView.h"
#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/battle/ReportParts.h"
#include "Classes/ui/common/UnitKeys.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"

namespace {

constexpr Color kDestructionGreen{142, 234, 44};

constexpr int kLeftStar = -9000;
constexpr struct {
  Point place;
  float scale;
  int tag;
} kStars[] = {{{340, 426}, 0.8f, kLeftStar},
              {{480, 436}, 1, CommandUI::kMiddleStar},
              {{620, 426}, 0.8f, CommandUI::kRightStar}};

void playResultSound(bool cheers) {
  DVAudioGM* audio = DVAudioGM::sharedEngine();
  if (!cheers && DvGM::shared()->getUsingLanguange() == "Arabic")
    audio->playEffectMd("lose_Arabic.mp3", 0.8f);
  else
    audio->playEffectMd(cheers ? "win.mp3" : "lose.mp3", 0.5f);
}

// The star comes in at three times its size, shrinks to a little below it, and settles with a sparkle.
void flyIn(Node* star, float scale, Animation* sparkle, Callback<> sound, Action* then) {
  star->setVisible(true);
  star->setScale(scale * 3);
  star->setOpacity(125);
  star->run(act::sequence(
      act::together(act::scaleTo(0.1f, scale * 0.8f), act::fadeTo(0.1f, 255)),
      act::together(act::animate(sparkle), act::scaleTo(0, scale), act::call(std::move(sound))), then));
}

}  // namespace

bool CommandUI::isWon() const { return battleLogic_->cupNum() >= (mode().hud.needsAllStars ? 3 : 1); }

void CommandUI::addStarRow(bool cheers) {
  for (const auto& [place, scale, tag] : kStars) {
    addIcon(reportNode_, "gameoverstar_black.png", place, {.scale = scale, .z = 0});
    addIcon(reportNode_, "gameoverstar_gray.png", place, {.scale = scale, .z = 0, .tag = tag})
        ->setVisible(false);
  }
  playResultSound(cheers);
  const int stars = battleLogic_->cupNum();
  if (stars == 0) return showResultEffect();

  Pictures::shared().loadAtlas("UI/starAmi.plist");
  const RefPtr<Animation> sparkle = frames("star_%d.png", 1, 10, 0.08f);
  const auto otherStars = [hud = WeakPtr<CommandUI>(this), sparkle, stars] {
    if (!hud) return;
    if (stars == 3) return hud->createBlockActionStarThree(sparkle);
    if (stars == 2) hud->createBlockActionStarTwo(sparkle);
    hud->showResultEffect();
  };
  flyIn(reportNode_->child(kLeftStar), kStars[0].scale, sparkle, call(this, &CommandUI::playStarEffectMusic),
        act::sequence(act::delay(0.05f), act::call(otherStars)));
}

void CommandUI::addUnitsUsed() {
  addLabel(reportNode_, tr("soldierInfo"), {714, 336}, {.size = 23, .fit = 320});
  addFrame(reportNode_, Style::Field, {370, 188}, {722, 227});
  std::vector<std::string> keys;
  for (const auto& [key, count] : battleLogic_->getSoldiersTotal().counts()) keys.push_back(key);
  Node* grid = createScrollViewContainerByDicKeys(inReportOrder(keys));
  if (!grid) return;
  auto* view = DVScrollView::create(Size{350, 164}, grid);
  view->setDirection(ScrollView::Direction::Horizontal);
  view->setPosition(550, 145);
  view->setOffset({0, 0});
  reportNode_->add(view, 2);
}

void CommandUI::showResultEffect() {
  if (!reportNode_ || !battleLogic_ || reportNode_->child(kReportDestruction)) return;
  addLabel(reportNode_, tr("damage"), {480, 520}, {.size = 20, .anchor = kTopMiddle, .fit = 200});
  addLabel(reportNode_, formatText("%d%%", truncated(battleLogic_->getRecord()->dPert() * 100)), {480, 500},
           {.size = 35, .color = kDestructionGreen, .anchor = kTopMiddle, .tag = kReportDestruction});
  addLabel(reportNode_, tr(isWon() ? "win" : "lose"), {480, 430},
           {.size = 40, .color = isWon() ? kGolden : kSoftRed, .anchor = kTopMiddle, .fit = 400});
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

void CommandUI::playStarEffectMusic() { playSound("star.mp3", 1); }

// A grid of two rows, which is wider than its view from the eleventh key on.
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
    addIcon(cell, unitIconPath(kindOfUsed(key)), {cell->width() / 2, cell->height() / 2 - 6},
            {.scale = 0.76f});
    addLabel(cell, amountText("x%d", used ? used->num : 0), {cell->width() / 2, cell->height()},
             {.size = 18, .color = kSoftRed, .anchor = {0.5f, 1}, .fit = cell->width() - 6, .z = 2});
  }
  return grid;
}
