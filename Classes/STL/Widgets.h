// A screen's widgets, one readable line each, made and put into their parent:
//
//   addFrame(this, Style::Field, {910, 500}, {480, 270});
//   addLabel(this, tr("help"), {480, 608}, kTitle);
//   addIcon(this, "icon_gold.png", {80, 300}, {.scale = 0.5f});
//   addButton(this, kYellowButton, tr("confirm"), {480, 80}, call(this, &Shop::buy));
//
// or as tables near the top of the source, a row a widget:
//
//   constexpr LabelRow kLabels[] = {{"help", {480, 608}, kTitle}, {"name", {90, 420}, {.size = 20}}};
//   constexpr ButtonRow<Shop> kButtons[] = {{kBlueButton, "cancel", {300, 80}, &Shop::closeMenu}};
//   addLabels(this, kLabels);
//   addButtons(this, kButtons);
//
// A picture's name with a folder is a file, without one a frame of a loaded atlas.
//
// Beside these: lists and grids (ListView.h, IconGrid.h), bars of attributes (PXProgressTimer.h), rows of
// titles and values (PXTextInfoNode.h), pages that turn (DVScrollLayer.h), TabRow.h, Countdown.h,
// ClaimButton.h, a button that repeats (DVMenuItemLongTouch.h); in ui/common panels (DVUIController.h),
// tabbed windows (TabUIController.h), questions (SmallDialog.h, SureDialog.h), refusals (Gates.h), Badges.h
// and DVSoldierLevelStar.h; and where a window goes (ui/main/HudSlots.h). tests/game/UiGalleryTest.cpp shows
// them.
#pragma once

#include <climits>
#include <span>
#include <string>
#include <vector>

#include "Classes/STL/DVLabel.h"
#include "Classes/STL/DVMenuItem.h"
#include "Classes/STL/Priorities.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Prelude.h"
#include "engine/nodes/NineSlice.h"

// Screens are laid out in this area, which stands in the middle of the window.
inline constexpr Size kDesignArea{960, 640};
Point designOrigin();

// Anchors: the point of a widget that is put at its place.
inline constexpr Point kLeftMiddle{0, 0.5f}, kRightMiddle{1, 0.5f}, kTopLeft{0, 1}, kTopMiddle{0.5f, 1},
    kBottomLeft{0, 0}, kBottomMiddle{0.5f, 0};

inline constexpr Color kPaleBlue{181, 231, 255}, kPaleYellow{255, 235, 164}, kInk{14, 29, 51};
inline constexpr Color kSoftRed{255, 110, 96};  // pure red can hardly be read on the blue of the windows
inline constexpr Color kSoftGreen{130, 235, 100}, kGolden{254, 222, 61};
inline constexpr Color kMetalGain{217, 128, 61}, kOtherGain{163, 224, 224};  // of amounts that float up

// --- Texts

struct LabelLook {
  float size = 24;
  Color color = kWhite;
  Point anchor{0.5f, 0.5f};
  float fit = 0;  // a wider text shrinks to this width, also a later one
  Size box{};     // width to wrap at, height to align in
  Align align = Align::Center;
  int z = 1, tag = -1;
  bool strip = false;     // a dark one behind messages over the map
  bool outlined = false;  // paragraphs over the map and over pictures; a label has its edge by itself
};
inline constexpr LabelLook kTitle{.size = 35, .color = kPaleBlue, .fit = 700, .z = 101};

DVLabel* addLabel(Node* parent, const std::string& text, Point place, const LabelLook& look = {});
// Paragraphs: set in their size, not scaled to it. `Align::Left` means the side where reading starts.
DVLabel* addText(Node* parent, const std::string& text, Point place, const LabelLook& look = {});
// An amount as the player reads it: "1,601,600".
inline DVLabel* addLabel(Node* parent, int64_t amount, Point place, const LabelLook& look = {}) {
  return addLabel(parent, amountText(amount), place, look);
}
inline DVLabel* addText(Node* parent, int64_t amount, Point place, const LabelLook& look = {}) {
  return addText(parent, amountText(amount), place, look);
}
Align startOfReading(Align align);  // makes Left Right in languages that are read from the right
bool readsFromRight();

struct LabelRow {
  const char* key;
  Point place;
  LabelLook look{};
};
void addLabels(Node* parent, std::span<const LabelRow> rows);

// --- Pictures

struct IconLook {
  float scale = 1;
  Point anchor{0.5f, 0.5f};
  int z = 1, tag = -1;
};

Sprite* makePicture(const std::string& name);  // null when it is missing
// For the name of a picture that is shown at half its size or less: keeps its thin lines. Icons do it.
const std::string& shrinkable(const std::string& name);
// Adds an empty sprite for a picture that is missing.
Sprite* addIcon(Node* parent, const std::string& name, Point place, const IconLook& look = {});

struct IconRow {
  const char* name;
  Point place;
  IconLook look{};
};
void addIcons(Node* parent, std::span<const IconRow> rows);

// --- Stretched frames: a row in the table of Widgets.cpp for each

enum class Style {
  Window,  // with a bar for the title
  Field,   // sunken, in a window
  FieldSelected,
  FieldLost,
  Notice,  // a box of text in a list
  Tab,     // also for buttons of any width
  TabOpen,
  Bubble,  // a tip over the map
  Strip,   // behind a message over the map
};

NineSlice* makeFrame(Style style, Size size);
bool initStyle(NineSlice* frame, Style style, Size size);  // for classes that are frames themselves
NineSlice* addFrame(Node* parent, Style style, Size size, Point place, const IconLook& look = {.z = 0});

// The same for a picture that is none of the styles. `stretched` counts from its top left; empty = its middle
// third.
NineSlice* addSlice(Node* parent, const std::string& picture, Rect stretched, Size size, Point place,
                    const IconLook& look = {.z = 0});

// --- Buttons

struct ButtonLook {
  const char* normal;
  const char* selected = "";
  const char* disabled = "";
  float textSize = 24;
  Color textColor = kWhite;

  constexpr ButtonLook withTextSize(float size) const {
    return {normal, selected, disabled, size, textColor};
  }
};
inline constexpr Color kTooDear = kSoftRed;  // a price above what the player owns
inline constexpr ButtonLook kYellowButton{.normal = "button_yellow.png", .disabled = "button_disable.png"};
inline constexpr ButtonLook kLitButton{.normal = "daily_button.png", .disabled = "daily_button_grey.png"};
inline constexpr ButtonLook kBlueButton{.normal = "blue_button.png", .disabled = "button_disable.png"};
inline constexpr ButtonLook kGreenButton{.normal = "tab_button_normal.png",
                                         .selected = "tab_button_highlight.png",
                                         .disabled = "tab_button_highlight.png",
                                         .textSize = 20};
inline constexpr ButtonLook kOrangeButton{"button_orange.png"};  // on the tips over items
inline constexpr ButtonLook kCloseButton{"UI/head_cancel.png"}, kBackButton{"back_button.png"};
inline constexpr ButtonLook kInfoButton{"head_info.png"}, kTickBox{"UI/gou_bg.png"};
inline constexpr ButtonLook kStepLeftButton{"alliance_left.png", "alliance_left_down.png"};
inline constexpr ButtonLook kStepRightButton{"alliance_right.png", "alliance_right_down.png"};
// Their pictures are named the other way round.
inline constexpr ButtonLook kPlusButton{.normal = "btnDecrease_Down.png", .disabled = "btnDecrease.png"};
inline constexpr ButtonLook kMinusButton{.normal = "btnIncrease_Down.png", .disabled = "btnIncrease.png"};

struct ButtonPlace {
  Point anchor{0.5f, 0.5f};
  int z = 2, tag = -1;
  // The touch priority of the button's menu; 0 is right before the window it stands in. Whatever it is, a
  // list can be dragged by the buttons in it.
  int priority = 0;
  // It takes gold, goods, troops or a choice for good: the second of two quick taps, of which the first has
  // brought it up, does not press it.
  bool costs = false;
};

// A menu at its parent's lower-left corner; buttons that are added to it share it.
Menu* addMenu(Node* parent, int priority = 0, int z = 2, int tag = -1);
// `parent` may be a menu; otherwise the button gets one of its own. The text shrinks to fit into the button.
DVMenuItem* addButton(Node* parent, const ButtonLook& look, const std::string& text, Point place,
                      Callback<Node*> action, const ButtonPlace& more = {});
DVMenuItem* addButton(Node* parent, DVMenuItem* button, Point place, const ButtonPlace& more = {});
// At the left end of a panel's title bar.
DVMenuItem* addBackButton(Node* parent, Callback<Node*> action, const ButtonPlace& more = {});
// The text on a button, in its middle.
DVLabel* addButtonText(Button* button, const std::string& text, float size = 24, Color color = kWhite);

// `kind` is what the player pays with: "gold", "credit", "ra", "rb", "rc", "soul" or "csv". An amount of 0
// reads "free", one above `owned` is red.
DVMenuItem* addCostButton(Node* parent, const std::string& kind, int amount, Point place,
                          Callback<Node*> action, const ButtonPlace& more = {}, int owned = INT_MAX);

template <class Window>
struct ButtonRow {
  ButtonLook look;
  const char* key;  // "" = no text
  Point place;
  void (Window::*action)(Node*);
  ButtonPlace more{};
};
template <class Window, size_t count>
Menu* addButtons(Window* window, const ButtonRow<Window> (&rows)[count], Node* parent = nullptr) {
  Menu* menu = addMenu(parent ? parent : window);
  for (const ButtonRow<Window>& row : rows)
    addButton(menu, row.look, *row.key ? tr(row.key) : "", row.place, call(window, row.action), row.more);
  return menu;
}

// --- Others

// An empty node, for widgets that are shown, hidden or made anew together.
Node* addGroup(Node* parent, int z = 0);
// Puts a node in the place of the child with that tag.
void replaceChild(Node* parent, int tag, Node* child, int z = 0);

// Call it when the player touches something: the idle check counts from the last call.
void noteScreenAction();
