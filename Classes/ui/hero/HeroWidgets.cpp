/*
 * Makes the texts, picture paths and small widgets from which the hero screens are put together.
 * The functions work on a HeroModel or a parent node from the caller and keep no state between
 * calls; what the caller has to update later is returned as a pointer. Commander bars live in two
 * steps: addCommanderBars places four empty ones, and showCommanderLine fills one of them, reading
 * the hero through the member pointers of a CommanderLine.
 */
#include "Classes/ui/hero/HeroWidgets.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "Classes/core/DVAudioGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/ui/common/Grades.h"
#include "Classes/ui/common/SmallDialog.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"

// --- Names

std::string heroName(const HeroModel* hero) { return tr("heroName_" + hero->getType()); }

std::string skillText(const HeroModel* hero) {
  return hero->getSkillTarget().empty() ? ""
                                        : tr("addSoldierAtt", tr("soldiers.name." + hero->getSkillTarget()));
}

std::string qualityFramePath(const HeroModel* hero) {
  constexpr const char* kFrames[] = {"circle_green.png", "circle_blue.png", "circle_purple.png",
                                     "circle_orange.png"};
  const int quality = hero->getHeroP();
  // Quality counts from 1, so 1 gives circle_green.png and 4 gives circle_orange.png; 0 or 5 gives
  // an empty path instead of an index outside the array.
  return quality >= 1 && quality <= 4 ? std::string("UI/hero/") + kFrames[quality - 1] : "";
}

std::string portraitPath(const HeroModel* hero) {
  const std::string type = hero->getType();
  // The type becomes part of a file name, so a single slash or dot in it is enough to give no
  // path. The lambda takes unsigned char because std::isalnum is undefined for negative
  // characters.
  const bool plain =
      !type.empty() && std::ranges::all_of(type, [](unsigned char c) { return std::isalnum(c); });
  return plain ? "UI/hero/" + type + ".jpg" : "";
}

// --- Widgets

Node* addPage(Node* parent, int z) {
  Node* page = addGroup(parent, z);
  page->setContentSize(kDesignArea);
  return page;
}

void addSoulBar(Node* parent, Point place, int tag) {
  Sprite* bar = addIcon(parent, "mainui_bar_short.png", place, {.tag = tag});
  addIcon(bar, "icon_soul.png", {50, bar->height() / 2}, {.anchor = {1, 0.5f}});
}

void addRedBar(Node* parent, Point place) {
  addSlice(parent, "UI/redTipsBg.png", {15, 15, 8, 8}, {220, 40}, place);
}

DVLabel* addStepper(Node* parent, float y, Callback<Node*> less, Callback<Node*> more) {
  addButton(parent, kStepLeftButton, "", {380, y}, std::move(less));
  addButton(parent, kStepRightButton, "", {640, y}, std::move(more));
  addFrame(parent, Style::Field, {150, 50}, {510, y});
  return addLabel(parent, "", {510, y}, {.size = 28, .fit = 130, .z = 2});
}

// --- Bars

PXProgressTimer* addBar(Node* parent, float width, Point corner, int type) {
  PXProgressTimer* bar = PXProgressTimer::shared(width);
  if (type >= 0) bar->setProgressType(type);
  bar->setAnchor(kBottomLeft);
  bar->setPosition(corner);
  parent->add(bar, 2);
  return bar;
}

// The line number is both the index in the result and the offset from kPXCourage, so the bar types
// must keep the order of the lines. From y 498 with step 86 the bars stand at 498, 412, 326 and
// 240.
CommanderBars addCommanderBars(Node* parent, float width, Point corner, float step) {
  CommanderBars bars;
  for (int line = 0; line < 4; ++line, corner.y -= step)
    bars[line] = addBar(parent, width, corner, kPXCourage + line);
  return bars;
}

// Both bars are measured against the same top. A gain of 0 is still a gain and adds its text;
// without a gain the second bar is set to 0.
void showCommanderLine(PXProgressTimer* bar, const HeroModel* hero, const CommanderLine& line,
                       std::optional<int> gain) {
  const double value = (hero->*line.value)(), top = (hero->*line.top)();
  bar->setPercentage1(percent(value, top, 100));
  bar->setPrecentage2WithoutAnimation(gain ? percent(value + *gain, top, 100) : 0);
  bar->getTitleLabel()->setText(titled(
      tr(line.title), amountText(truncated(std::nearbyint(value))) + (gain ? amountText("+%d", *gain) : "")));
}

SmallDialog* askToSell(HeroModel* hero) {
  SmallDialog* question = SmallDialog::createSureConversionSoul(salePrice(hero));
  question->setHeroModel(hero);
  return question;
}

// --- Effects

void playLevelUpRay(Node* parent, Point middle) {
  addRay(parent, middle, 1, 0);
  playSound("userLvUp.mp3");
}

void playCommanderAnimation(Node* parent, Point middle) {
  // Loaded first, because the icon and the frames below are asked for by name.
  Pictures::shared().loadAtlas("UI/CommandCenter/CommanderAnimation.plist");
  playOnceAndRemove(addIcon(parent, "GeneralAnimation1.png", middle, {.z = 10}),
                    frames("GeneralAnimation%d.png", 1, 38, 0.04f));
}
