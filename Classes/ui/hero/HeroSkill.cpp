/*
 * Draws a hero's skill as an icon in layers and as a card with four bonuses in percent.
 * addSkillTips() comes first, because addSkillButton() needs the card it returns: a tap on the
 * button makes that card visible. Hiding it again is left to the screen that owns it.
 */
#include "Classes/ui/hero/HeroSkill.h"

#include "Classes/ui/common/ItemIcons.h"
#include "Classes/ui/common/UnitKeys.h"
#include "Classes/ui/hero/HeroWidgets.h"

bool HeroSkillIcon::init(const std::string& target, int quality) {
  // Creation then yields null, by which addSkillButton() recognises a hero without a skill.
  if (target.empty()) return false;
  // The background gives the node its size, so it has to be added before the middle is computed.
  setContentSize(addIcon(this, "commander_up_bg.png", {}, {.anchor = kBottomLeft})->contentSize());
  const Point middle{width() / 2, height() / 2};
  addIcon(this, getItemBgByPj(quality), middle, {.scale = 1.12f, .z = 0});
  addIcon(this, unitIconPath(target), middle, {.scale = 0.9f});
  addIcon(this, "commander_up_icon.png", {width(), height()}, {.anchor = {1, 1}});
  return true;
}

bool DVHeroSkillTips::init(const HeroModel* hero) {
  if (!hero) return false;
  setContentSize({293, 210});
  setVisible(false);
  addFrame(this, Style::Field, contentSize(), {}, {.anchor = kBottomLeft, .z = 0});
  addLabel(this, skillText(hero), {14, 162},
           {.size = 22, .color = kPaleBlue, .anchor = kBottomLeft, .fit = 265});
  addIcon(this, "tip_line.png", {6, 150}, {.anchor = kBottomLeft});
  const std::pair<const char*, float> lines[] = {{"attack", hero->getSkillPointD()},
                                                 {"defend", hero->getSkillPointDf()},
                                                 {"life", hero->getSkillPointL()},
                                                 {"barSpeed", hero->getSkillPointS()}};
  Point place{14, 140};
  for (const auto& [key, share] : lines) {
    // The shares are fractions: 0.125 is shown as " + 12.5%".
    addLabel(this, tr(key) + formatText(" + %0.1f%%", share * 100), place,
             {.size = 22, .color = kPaleYellow, .anchor = kTopLeft, .fit = 265});
    place.y -= 32;
  }
  return true;
}

DVHeroSkillTips* addSkillTips(Node* parent, const HeroModel* hero, Point corner) {
  // The hero must not be null, since init() refuses null and the tips are used at once.
  DVHeroSkillTips* tips = DVHeroSkillTips::create(hero);
  tips->setPosition(corner);
  parent->add(tips, 10);
  return tips;
}

Node* addSkillButton(Node* parent, const HeroModel* hero, Point corner, DVHeroSkillTips* tips) {
  Node* icon = HeroSkillIcon::create(hero->getSkillTarget(), hero->getHeroP());
  if (!icon) return nullptr;
  auto* button = make<DVMenuItem>(icon, nullptr, nullptr, call(tips, &DVHeroSkillTips::show));
  // The button is placed by its centre, so half the icon's size is added to the corner.
  return addButton(parent, button, corner + Point{icon->width() / 2, icon->height() / 2});
}
