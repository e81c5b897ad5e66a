// The texts and widgets that the hero and commander screens have in common.
#pragma once

#include <array>
#include <optional>
#include <string>

#include "Classes/STL/PXProgressTimer.h"
#include "Classes/STL/Widgets.h"
#include "Classes/ui/hero/HeroRules.h"

class SmallDialog;

inline constexpr const char* kGroupIcons[] = {"CommanderSoldiers-.png", "CommanderTank.png",
                                              "CommanderPlane.png", "CommanderBuild.png"};
inline constexpr const char* kBonusIcons[] = {"atk.png", "def.png", "blood.png", "baoji.png"};

std::string heroName(const HeroModel* hero);
std::string skillText(const HeroModel* hero);  // "" for a hero without a skill

// Paths of pictures; "" for a quality or a type that can have none, which another player's record may name.
std::string qualityFramePath(const HeroModel* hero);
std::string portraitPath(const HeroModel* hero);

Node* addPage(Node* parent, int z = 1);  // an empty design area
void addSoulBar(Node* parent, Point place, int tag = -1);
void addRedBar(Node* parent, Point place);
// Arrows at both sides of a box at x 510; returns the label in the box.
DVLabel* addStepper(Node* parent, float y, Callback<Node*> less, Callback<Node*> more);

PXProgressTimer* addBar(Node* parent, float width, Point corner, int type = -1);  // -1: without an icon
using CommanderBars = std::array<WeakPtr<PXProgressTimer>, 4>;
CommanderBars addCommanderBars(Node* parent, float width, Point firstCorner, float step);
// A gain stands in the text behind the value, and the second bar shows it.
void showCommanderLine(PXProgressTimer* bar, const HeroModel* hero, const CommanderLine& line,
                       std::optional<int> gain = {});

SmallDialog* askToSell(HeroModel* hero);  // to be put on the screen

void playLevelUpRay(Node* parent, Point middle);  // behind the hero, with its fanfare
void playCommanderAnimation(Node* parent, Point middle);
