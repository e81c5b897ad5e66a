/*
 * Shows five commander positions and, below them, four panels of bonuses. The level of the command
 * centre and the army's commanders decide whether a position is locked, empty or filled, and this
 * is settled once when the slot is built. The bonus panels read the army again each time
 * resetEffectValue is called. The chooser and the help take the place of the window, while an army
 * without heroes is sent to the recruiting tab of the same window.
 */
#include "Classes/ui/hero/DVCommaderCenterNode.h"

#include "Classes/STL/DVAttentionMenuItem.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/hero/CommandCenterUICtrl.h"
#include "Classes/ui/hero/DVCommandCenterHelp.h"
#include "Classes/ui/hero/DVHeroIcon.h"
#include "Classes/ui/hero/HeroChoosers.h"
#include "Classes/ui/hero/HeroWidgets.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

constexpr int kPositions = 5;
constexpr Point kSlotMiddle{101, 405};
constexpr LabelRow kLabels[] = {
    {"CommandCenterTittle", {873, 536}, {.size = 18, .color = kPaleYellow, .anchor = {1, 0}, .fit = 620}},
    {"CommandEffict", {480, 240}, {.fit = 600, .z = 3}}};

// Level 0 stands for a missing building system or building, and it locks all five positions.
int centerLevel() {
  const DVBuildingSystem* buildings = shownBuildingSystem();
  const DVBuilding* center = buildings ? buildings->getBuildingByInfo("commandCenter", "cc") : nullptr;
  return center ? center->getLevel() : 0;
}

// The chooser and the help both open through here, so the window is told to close before its
// successor goes on the HUD.
void leaveWindowFor(Node* next) {
  if (CommandCenterUICtrl* window = CommandCenterUICtrl::shared()) window->closeMenu(nullptr);
  openOnHud(next, hud::kPanel);
}

}  // namespace

// --- The tab

DVCommaderCenterNode* DVCommaderCenterNode::shared() { return OpenWindow<DVCommaderCenterNode>::shared(); }

bool DVCommaderCenterNode::init() {
  OpenWindow<DVCommaderCenterNode>::set(this);
  addFrame(this, Style::Field, {916, 505}, {23, 25}, {.anchor = kBottomLeft, .z = 0});
  addLabels(this, kLabels);
  for (int position = 1; position <= kPositions; ++position) {
    Node* slot = DVCommanderNode::create(position);
    // Slots are 183 apart: the first starts at x 14, the fifth at 14 + 183 * 4 = 746.
    slot->setPosition(14 + 183 * static_cast<float>(position - 1), 0);
    add(slot, 1, kFirstSlotTag + position - 1);
  }
  Node* frame =
      addSlice(this, "UI/CommandCenter/CommandeRattributeBg.png", {50, 50, 50, 30}, {884, 230}, {480, 147});
  // Groups count from 1 but the array from 0, so effects_[0] belongs to group 1. The tags run from
  // 3001 to 3004.
  for (int group = 0; group < 4; ++group) {
    effects_[group] = DVCommanderEffectNode::create(group + 1);
    effects_[group]->setPosition(12 + 220 * static_cast<float>(group), 17);
    frame->add(effects_[group], 1, kFirstEffectTag + group);
  }
  // The panels create their value labels empty, so the first numbers are filled in here.
  resetEffectValue();

  DVMenuItem* heading = DVAttentionMenuItem::createWithTitle(tr("commanderCenterConfig"));
  // The heading is a menu item that serves as a title; disabled, it takes no taps.
  addButton(this, heading, {41, 549}, {.anchor = kLeftMiddle})->setEnabled(false);
  addButton(this, kInfoButton, "", {910, 545}, call(this, &DVCommaderCenterNode::showHelpInfo))
      ->setScale(0.8f);
  return true;
}

void DVCommaderCenterNode::resetEffectValue() {
  for (const auto& effect : effects_) effect->setEffectValue();
}

void DVCommaderCenterNode::showHelpInfo() { leaveWindowFor(DVCommandCenterHelp::create()); }

// --- A position

bool DVCommanderNode::init(int position) {
  position_ = position;
  // Position n opens at level n: at level 3, positions 1 to 3 can be used while 4 and 5 show the
  // lock. A locked position gets no button, so doMenuItem cannot be reached from it.
  if (centerLevel() < position) {
    addIcon(this, "trainCenterDotLine.png", kSlotMiddle, {.scale = 0.95f});
    addIcon(this, "CommanderLock.png", kSlotMiddle + Point{0, 30});
    addText(this, tr("commandCenterLvLock", position), kSlotMiddle - Point{0, 40},
            {.size = 20, .color = kSoftRed, .box = {140, 0}, .z = 2});
    return true;
  }
  Button* button =
      addButton(this, {"trainCenterDotLine.png"}, "", kSlotMiddle, call(this, &DVCommanderNode::doMenuItem));
  button->setScale(0.95f);
  // The window's init returns before it creates this tab when there is no army, so the army is not
  // checked here.
  if (HeroModel* hero = shownSoldierConfig()->getCommanderModel(position))
    takePlaceCommander(hero);
  else
    addButtonText(button, tr("commanderConfig"));
  return true;
}

void DVCommanderNode::takePlaceCommander(HeroModel* hero) {
  hero_ = hero;
  addIcon(this, "UI/CommandCenter/CommanderBg.png", {kSlotMiddle.x, 392});
  // The icon is placed by its lower-left corner, hence the middle minus half its size: {101, 405}
  // - {80, 80} = {21, 325}.
  addHeroIcon(this, hero, kHeroLvCommander, kSlotMiddle - DVHeroIcon::kMiddle, 3);
  addLabel(this, heroName(hero), {kSlotMiddle.x, 500}, {.size = 18, .color = kPaleYellow, .fit = 130});
  addText(this, skillText(hero), {kSlotMiddle.x, 296}, {.size = 18, .box = {164, 0}});
}

void DVCommanderNode::doMenuItem() {
  DVCommaderCenterNode* tab = DVCommaderCenterNode::shared();
  const SoldierConfig* army = shownSoldierConfig();
  // While a chooser is on its way further taps are ignored, so two quick taps cannot open two
  // choosers.
  if (!tab || !army || tab->getIsChoose()) return;
  if (army->allHeroseCount() > 0) {
    tab->setIsChoose(true);
    return leaveWindowFor(DVCommanderChoose::create(position_, hero_));
  }
  toast("noCommander");
  if (CommandCenterUICtrl* window = CommandCenterUICtrl::shared()) window->doRecruit();
}

// --- The bonuses of a group

bool DVCommanderEffectNode::init(int group) {
  group_ = group;
  addIcon(this, kGroupIcons[group - 1], {40, 152});
  addLabel(this, tr("CommandEffect" + std::to_string(group)), {74, 151},
           {.size = 22, .color = kPaleBlue, .anchor = kLeftMiddle, .fit = 130});
  for (int line = 0; line < 4; ++line) {
    const float y = 102 - 28 * static_cast<float>(line);
    addIcon(this, kBonusIcons[line], {40, y}, {.scale = 0.8f});
    values_[line] =
        addLabel(this, "", {74, y}, {.size = 22, .color = kSoftGreen, .anchor = kLeftMiddle, .fit = 130});
  }
  return true;
}

// The shares are fractions shown as percentages with two decimals: 0.125 becomes 12.50%. Their
// order must match the icons in kBonusIcons, and without an army a default CommanderEffect is
// shown.
void DVCommanderEffectNode::setEffectValue() {
  const SoldierConfig* army = shownSoldierConfig();
  const CommanderEffect effect = army ? army->getCommanderAddEffect(group_) : CommanderEffect();
  const float shares[] = {effect.atk, effect.def, effect.hlp, effect.cri};
  for (int line = 0; line < 4; ++line) values_[line]->setText(formatText("%0.2f%%", shares[line] * 100));
}
