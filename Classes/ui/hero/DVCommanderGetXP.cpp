/*
 * Shows the commanders with their old level and experience, while the gain is added to their
 * models at once. Half a second later selectCallBack reads the models again, moves stars and bars
 * to the new values and plays an animation for those who rose a level.
 */
#include "Classes/ui/hero/DVCommanderGetXP.h"

#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/DVSoldierLevelStar.h"
#include "Classes/ui/hero/HeroWidgets.h"
#include "engine/nodes/ColorLayer.h"

DVCommanderGetXP* DVCommanderGetXP::cteate(int xp) { return make<DVCommanderGetXP>(xp); }

bool DVCommanderGetXP::init(int xp) {
  constexpr int kOverTheReport = -206;
  initArea(kOverTheReport);
  add(ColorLayer::create(Color4{0, 0, 0, 127}, kDesignArea));
  Node* frame = addFrame(this, Style::Window, {820, 550}, {480, 320});
  addFrame(frame, Style::Field, {742, 414}, {38, 14}, {.anchor = kBottomLeft, .z = 0});
  addButton(frame, kCloseButton, "", {776, 511}, call(this, &DVCommanderGetXP::closeMenu));
  addLabel(frame, tr("commanderXp"), {410, 518}, {.size = 30, .color = kPaleBlue, .fit = 600});
  addText(frame, tr("commanderXpDesc"), {410, 455}, {.size = 20, .box = {714, 0}});

  for (const auto& hero : commandersOf(currentSoldierConfig(true))) {
    const size_t index = commanders_.size();
    // Three to a row: the fifth commander has index 4 and goes to x 90 + 238 = 328, y 254 - 196 =
    // 58.
    const Point corner{90 + 238 * static_cast<float>(index % 3), 254 - 196 * static_cast<float>(index / 3)};
    DVHeroIcon* icon = addHeroIcon(frame, hero, kHeroLvCommander, corner);
    commanders_.push_back(
        {icon, addBar(icon, 150, {5, -24}), addLabel(icon, "", {80, -15}, {.size = 16, .fit = 140, .z = 3})});
    // Must come before addCommanderXp, or the old state would never be on screen.
    commanders_.back().showExperience();
    hero->addCommanderXp(xp);
  }
  scheduleOnce(call(this, &DVCommanderGetXP::selectCallBack), 0.5f);
  return true;
}

void DVCommanderGetXP::Commander::showExperience() const {
  const Progress experience = experienceOf(icon->getModel());
  bar->setPercentage1(experience.percent);
  text->setText(experience.text);
}

void DVCommanderGetXP::selectCallBack() {
  for (const Commander& commander : commanders_) {
    DVHeroIcon* icon = commander.icon;
    // The badge still holds the level from before the gain, so the comparison has to precede
    // resetLevel.
    if (icon->badge()->getLevel() < icon->getModel()->getCommanderLevel())
      playCommanderAnimation(icon, DVHeroIcon::kMiddle);
    icon->resetLevel();
    commander.showExperience();
  }
}
