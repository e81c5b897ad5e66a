// What the smithy's pages and the forge have in common.
#pragma once

#include <string>

#include "Classes/STL/Widgets.h"

class EquipmentModel;

inline constexpr int kSmithShopTag = 127;
enum SmithType { kSmithEquipment = 1, kSmithGems = 2 };  // the tab that the shop leads back to

// The button that sets the smith to work.
DVMenuItem* addWorkButton(Node* parent, const ButtonLook& look, const std::string& title, Point place,
                          Callback<Node*> action, int tag = -1);
void showTick(Node* box, bool ticked);  // in a check box
void addSmithHelp(Node* parent, Callback<Node*> action);
void addShopButton(Node* parent, Point place, const char* captionKey, Callback<Node*> action);
void openShopFromSmithy(SmithType from);

// Light around what is being made, until it is removed: "strongAnim" or "composeAnim".
void playUpgradeAction(Node* parent, const std::string& name, Point place);

// A bag of one grid on the right half, which always ends with an empty cell.
inline constexpr Rect kSmithGrid{490, 180, 440, 340};
inline constexpr Size kSmithGridCell{105, 105};
int gridCellsFor(size_t things);
void addGridFrame(Node* parent, const char* hintKey);
void fillGridCell(Node* cell, Node* icon);  // null leaves it empty

// A piece beside what the next step makes of it.
struct StepLayout {
  struct Side {
    Point icon, name, caption, values;
  } now, next;
  Point arrow;
  float nameSize, captionSize;
};
void addStepCaptions(Node* parent, const StepLayout& layout);
void addStep(Node* parent, const EquipmentModel& piece, const StepLayout& layout);
int successRate(const EquipmentModel& piece);  // per cent

// False for a piece at the top of its quality that cannot go on to the next one: the headquarters is too low,
// or there is none after `lastQuality`. The player is told.
bool mayRiseInQuality(const EquipmentModel& piece, int lastQuality);
