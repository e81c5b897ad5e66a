/*
 * Builds the labels, pictures, frames and buttons of the windows from small descriptions of their
 * look. Each helper makes its node, styles it, hands it to the parent and returns it for further
 * changes. Texts go through putText, and most nodes get their anchor, place, depth and tag in
 * `put`. Buttons always end up in a menu: the parent itself if it is one, or else a new menu
 * around the single button.
 */
#include "Classes/STL/Widgets.h"

#include <algorithm>

#include "Classes/core/DvGM.h"
#include "Classes/net/NetAPI.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touches.h"

// Half of what the window has beyond the design area, on each axis; it is negative where the
// window is smaller.
Point designOrigin() {
  const Size window = Director::shared().windowSize();
  return {(window.width - kDesignArea.width) / 2, (window.height - kDesignArea.height) / 2};
}

void noteScreenAction() {
  NetAPI* server = NetAPI::shareInstance();
  server->setLastScreenActionTime(server->getTimeStamp());
}

Node* addGroup(Node* parent, int z) {
  Node* group = Node::create();
  parent->add(group, z);
  return group;
}

void replaceChild(Node* parent, int tag, Node* child, int z) {
  // The old child goes first, because both carry the same tag and a removal afterwards could hit
  // the new one.
  parent->remove(tag);
  parent->add(child, z, tag);
}

// --- Texts

namespace {

constexpr float kLabelSize = 24;  // of every DVLabel

// A name with a slash is the path of a file; one without is looked up among the frames.
bool isFrameName(const std::string& picture) { return picture.find('/') == std::string::npos; }

void put(Node* parent, Node* node, Point place, Point anchor, int z, int tag) {
  node->setAnchor(anchor);
  node->setPosition(place);
  parent->add(node, z, tag);
}

}  // namespace

bool readsFromRight() { return DvGM::shared()->getUsingLanguange() == "Arabic"; }

// Only left alignment is mirrored; centred and right-aligned texts stay as they are.
Align startOfReading(Align align) { return readsFromRight() && align == Align::Left ? Align::Right : align; }

namespace {

// Dark letters stand on something bright, and an edge would fill them up.
bool isLight(Color color) { return color.r + color.g + color.b > 250; }

DVLabel* putText(Node* parent, DVLabel* label, Point place, const LabelLook& look, bool edged) {
  label->setShifts(false);  // these places are measured for every language
  // The edge grows with the letters: a size of 24 gets 2.4.
  if (edged) label->setOutline(label->style().size / 10, kInk);
  label->fitInto({look.fit, 0});
  if (look.strip) label->addStrip();
  label->setColor(look.color);
  put(parent, label, place, look.anchor, look.z, look.tag);
  return label;
}

}  // namespace

// Sets every text at size 24 and scales the label. For size 30 the scale is 1.25, so a box 500
// wide is laid out as 400 and appears as 500 again. Unlike addText, it takes the alignment as
// given and decides on an edge by the brightness of the colour.
DVLabel* addLabel(Node* parent, const std::string& text, Point place, const LabelLook& look) {
  const float scale = look.size / kLabelSize;
  auto* label =
      make<DVLabel>(text, TextStyle{.size = kLabelSize, .box = look.box * (1 / scale), .align = look.align});
  label->setScale(scale);
  return putText(parent, label, place, look, isLight(look.color));
}

// Sets the text at its real size, without scaling. The look's `outlined` chooses both the font and
// the edge.
DVLabel* addText(Node* parent, const std::string& text, Point place, const LabelLook& look) {
  const TextStyle style{.font = look.outlined ? TextStyle{}.font : "Plain.ttf",
                        .size = look.size,
                        .box = look.box,
                        .align = startOfReading(look.align)};
  return putText(parent, make<DVLabel>(text, style), place, look, look.outlined);
}

void addLabels(Node* parent, std::span<const LabelRow> rows) {
  for (const LabelRow& row : rows) addLabel(parent, tr(row.key), row.place, row.look);
}

// --- Pictures

Sprite* makePicture(const std::string& name) {
  // Buttons rely on this: a look may leave out the picture of a state.
  if (name.empty()) return nullptr;
  return isFrameName(name) ? Sprite::fromFrame(name) : Sprite::create(name);
}

// Returns the name it was given, so that it can wrap the argument of makePicture. Frames are left
// alone, since only a file is looked up as a texture here.
const std::string& shrinkable(const std::string& name) {
  Texture* texture = isFrameName(name) ? nullptr : Pictures::shared().texture(name);
  if (texture) texture->keepSmallerCopies();
  return name;
}

Sprite* addIcon(Node* parent, const std::string& name, Point place, const IconLook& look) {
  Sprite* icon = makePicture(look.scale < 0.6f ? shrinkable(name) : name);
  // An empty sprite stands in for a picture that can't be made, so callers can use the result
  // without a check.
  if (!icon) icon = Sprite::create();
  icon->setScale(look.scale);
  put(parent, icon, place, look.anchor, look.z, look.tag);
  return icon;
}

void addIcons(Node* parent, std::span<const IconRow> rows) {
  for (const IconRow& row : rows) addIcon(parent, row.name, row.place, row.look);
}

// --- Frames

namespace {

// By Style: the file, the part of it that is used, and what stretches in that part.
constexpr struct {
  const char* file;
  Rect part, middle;
} kStyles[] = {
    {"UI/bg9scale.png", {0, 0, 400, 350}, {190, 155, 20, 40}},
    {"UI/infobg9scale.png", {0, 0, 50, 50}, {20, 20, 10, 10}},
    {"UI/infobg9scale_selected.png", {0, 0, 50, 50}, {20, 20, 10, 10}},
    {"UI/alliance/alliance_infobg9scale_selected_red.png", {0, 0, 50, 50}, {20, 20, 10, 10}},
    {"UI/notice_bg.png", {0, 0, 100, 100}, {30, 30, 40, 40}},
    {"UI/category_btn.png", {}, {25, 8, 90, 32}},
    {"UI/category_btn_green.png", {}, {25, 8, 90, 32}},
    {"UI/mainui/mainui_tip_words.png", {0, 0, 146, 60}, {18, 20, 110, 20}},
    {"UI/mainui/message_strip.png", {0, 0, 100, 40}, {45, 15, 10, 10}},
};

}  // namespace

// The style is an index into kStyles, so the rows there must keep the order of the enum.
bool initStyle(NineSlice* frame, Style style, Size size) {
  const auto& [file, part, middle] = kStyles[static_cast<size_t>(style)];
  const bool made = frame->init(file, part, middle);
  frame->setContentSize(size);
  return made;
}

NineSlice* makeFrame(Style style, Size size) {
  auto* frame = ReleasePool::add(new NineSlice);
  initStyle(frame, style, size);  // a window whose background is missing still works
  return frame;
}

NineSlice* addFrame(Node* parent, Style style, Size size, Point place, const IconLook& look) {
  NineSlice* frame = makeFrame(style, size);
  frame->setScale(look.scale);
  put(parent, frame, place, look.anchor, look.z, look.tag);
  return frame;
}

NineSlice* addSlice(Node* parent, const std::string& picture, Rect stretched, Size size, Point place,
                    const IconLook& look) {
  auto* slice = ReleasePool::add(new NineSlice);
  // A frame comes ready from the picture store, while a path is loaded by the slice itself.
  if (isFrameName(picture))
    slice->init(Pictures::shared().frame(picture), stretched);
  else
    slice->init(picture, {}, stretched);
  slice->setContentSize(size);
  slice->setScale(look.scale);
  put(parent, slice, place, look.anchor, look.z, look.tag);
  return slice;
}

// --- Buttons

namespace {

class WindowMenu : public Menu {
 public:
  void registerTouches() override {
    // Right before whatever would take the touch away.
    const int around = Touches::shared().priorityAround(parent(), touchPriority(), true);
    // The lower number is asked first. In a window at -310 a menu of -201 moves up to -310, while
    // one of -315 keeps its own number.
    Touches::shared().add(this, std::min(around, touchPriority()), true);
  }
};

constexpr struct {
  const char *kind, *icon;
  float scale;
} kCosts[] = {{"gold", "icon_gold.png", 1},     {"credit", "icon_credit.png", 1},
              {"ra", "icon_ra.png", 1},         {"rb", "icon_rb.png", 1},
              {"rc", "icon_rc.png", 1},         {"soul", "icon_soul.png", 1},
              {"csv", "UI/skill/csv.png", 0.5f}};

}  // namespace

Menu* addMenu(Node* parent, int priority, int z, int tag) {
  Menu* menu = make<WindowMenu>();
  menu->setPosition(0, 0);
  // 0 means that no priority was chosen, and the menu keeps the one it was made with.
  if (priority != 0) menu->setPriority(priority);
  parent->add(menu, z, tag);
  return menu;
}

DVMenuItem* addButton(Node* parent, DVMenuItem* button, Point place, const ButtonPlace& more) {
  auto* menu = dynamic_cast<Menu*>(parent);
  // A menu made here takes the depth meant for the button, because the button competes with the
  // parent's other children only through it. To put several buttons into one menu, pass that menu
  // as the parent.
  if (!menu) menu = addMenu(parent, more.priority, more.z);
  button->setCosts(more.costs);
  put(menu, button, place, more.anchor, more.z, more.tag);
  return button;
}

DVMenuItem* addButton(Node* parent, const ButtonLook& look, const std::string& text, Point place,
                      Callback<Node*> action, const ButtonPlace& more) {
  auto* button = make<DVMenuItem>(makePicture(look.normal), makePicture(look.selected),
                                  makePicture(look.disabled), std::move(action));
  // The text is laid out from the button's own size, so the pictures must be there first.
  if (!text.empty()) addButtonText(button, text, look.textSize, look.textColor);
  return addButton(parent, button, place, more);
}

DVMenuItem* addBackButton(Node* parent, Callback<Node*> action, const ButtonPlace& more) {
  return addButton(parent, kBackButton, "", {70, 600}, std::move(action), more);
}

DVLabel* addButtonText(Button* button, const std::string& text, float size, Color color) {
  const Point middle{button->width() / 2, button->height() / 2};
  DVLabel* label = addLabel(button, text, middle, {.size = size, .color = color});
  // Leaves 14 points free at each side and 8 above and below: a button of 200 by 60 has 172 by 44
  // for its text.
  label->fitInto({button->width() - 28, button->height() - 16});
  return label;
}

DVMenuItem* addCostButton(Node* parent, const std::string& kind, int amount, Point place,
                          Callback<Node*> action, const ButtonPlace& more, int owned) {
  // A copy, as the caller's placement is const and only this button is to be marked as one that
  // costs something.
  ButtonPlace paying = more;
  paying.costs = true;
  DVMenuItem* button = addButton(parent, kYellowButton, "", place, std::move(action), paying);
  // A kind that is not in the table gets no icon, but its amount is still shown.
  for (const auto& cost : kCosts)
    if (kind == cost.kind) addIcon(button, cost.icon, {50, 42}, {.scale = cost.scale});
  const std::string text = amount == 0 ? tr("free") : amountText(amount);
  // The colour only warns and the button stays enabled, so the action has to deal with too small a
  // stock. An amount of 500 with 300 owned is shown as too dear; 300 with 300 is not.
  addLabel(button, text, {130, 38}, {.size = 30, .color = amount > owned ? kTooDear : kWhite, .fit = 100});
  return button;
}
