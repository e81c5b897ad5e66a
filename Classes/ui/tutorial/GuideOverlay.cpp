/*
 * Draws one guide step over the game: a speech bubble with its worker, a bouncing arrow, and a
 * highlighted area where touches pass to what lies beneath. show() turns a step's aim into window
 * coordinates, sets the arrow there, and places the bubble last, since it must keep clear of the
 * arrow. A scheduled check then follows the aimed button as it moves, or enters the next step once
 * the shared activation flag is raised. Subclasses choose the steps in taskPlanByIndex(). The
 * parts are built on first entering the scene, so show() must not run earlier.
 */
#include "Classes/ui/tutorial/GuideOverlay.h"

#include <algorithm>
#include <cfloat>
#include <cmath>
#include <optional>

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/TableView.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"

namespace {

// The layer claims touches outside the highlighted area, and the continue button hangs on the
// bubble, so its menu has a priority of its own, 11 below the layer's.
constexpr int kPriority = -300, kContinuePriority = -311;
constexpr int kPlaceOkTag = 100;
constexpr float kTabletWidth = 1024;
constexpr float kDialogX = 40, kMoveSeconds = 0.5f, kBounceSeconds = 0.6f;
constexpr Point kBounce{0, 20};
constexpr Size kArrow{70, 106};  // with its bounce

// The bubble: its words begin right of the tail. The worker stands left of it, and the button hangs on its
// rim.
constexpr float kWordsWidth = 330, kWordsLeft = 40, kPadding = 22, kLowest = 80, kButtonRoom = 12;
constexpr float kWorkerWidth = 104, kBelow = 24, kWorkerTop = 112, kAir = 4;

// Passes a null node through, so that lookups can be chained without a check at each level.
Node* below(const Node* node, int tag) { return node ? node->child(tag) : nullptr; }

// The button is looked up anew on each call, as menus and buildings come and go during a step. The
// kind must be one of the three with a button: whatever is neither HudButton nor BarButton is
// treated as PlaceButton.
Node* buttonOf(const GuideAim& aim) {
  if (aim.kind == GuideAim::HudButton) return hudButtonUnder(aim.tag);
  if (aim.kind == GuideAim::BarButton)
    return BuildingOpUICtrl::isVisable()
               ? below(below(BuildingOpUICtrl::shared(), BuildingOpUICtrl::kRow), aim.tag)
               : nullptr;
  const Node* building = ask(currentBuildingSystem(true), &DVBuildingSystem::buildingBeingPlaced);
  return below(below(building, kTagPlaceButtons), kPlaceOkTag);
}

// The smallest rectangle that holds both: {10, 10, 20, 20} and {50, 0, 10, 10} give {10, 0, 50,
// 30}. An empty one is ignored, or its corner at 0, 0 would stretch the result to the window's
// edge.
Rect around(const Rect& one, const Rect& other) {
  if (one.empty() || other.empty()) return one.empty() ? other : one;
  const float x = std::min(one.x, other.x), y = std::min(one.y, other.y);
  return {x, y, std::max(one.right(), other.right()) - x, std::max(one.top(), other.top()) - y};
}

// The uppermost button or card there: what is pointed at carries its price, also outside the area.
Rect thingAt(const Node* node, Point place) {
  Rect found;
  if (!node || !node->visible()) return found;
  const bool isThing = dynamic_cast<const Button*>(node) || dynamic_cast<const TableCell*>(node);
  if (isThing && node->contains(place))
    found = node->toWorldTransform().apply(Rect{0, 0, node->width(), node->height()});
  // Children are searched even where the parent does not contain the place, as they may stick out
  // of it. A hit in a child replaces the parent's, and a later child's replaces an earlier one's.
  for (const auto& child : node->children())
    if (const Rect inner = thingAt(child.get(), place); !inner.empty()) found = inner;
  return found;
}

// Where the middle of something of that size stands beside `taken` and in the window, as near as can be to
// the place where its left side would have its middle at `wished`.
std::optional<Point> nearestBeside(const Rect& taken, Point wished, Size size, Size window) {
  // The places that the box's middle can take without leaving the window. A box of 400 by 100 in a
  // window of 1000 by 600 may have its middle at x 200 to 800 and y 50 to 550. The box must not be
  // larger than the window, since std::clamp needs ordered bounds.
  const Rect room{size.width / 2, size.height / 2, window.width - size.width, window.height - size.height};
  const Point usual{std::clamp(wished.x + room.x, room.x, room.right()),
                    std::clamp(wished.y, room.y, room.top())};
  const float left = room.x + kAir, below = room.y + kAir;
  // `taken` grown by half the box and some air, so that testing the middle is enough. For {300,
  // 200, 100, 100} and a box of 200 by 100 this is {196, 146, 308, 208}; a middle on its rim
  // leaves a gap of 4.
  const Rect closed{taken.x - left, taken.y - below, taken.width + 2 * left, taken.height + 2 * below};
  if (taken.empty() || !closed.contains(usual)) return usual;
  std::optional<Point> nearest;
  float least = FLT_MAX;
  // Moves the box straight left, right, down or up to the rim. Only one coordinate changes each
  // time, so the sum below is the true distance. The result stays empty if none of the four places
  // is in the window.
  for (const Point place :
       {Point{closed.x, usual.y}, {closed.right(), usual.y}, {usual.x, closed.y}, {usual.x, closed.top()}}) {
    const float way = std::abs(place.x - usual.x) + std::abs(place.y - usual.y);
    if (way < least && room.contains(place)) least = way, nearest = place;
  }
  return nearest;
}

}  // namespace

Node* hudButtonUnder(int tag) {
  Node* item = below(onHud(tag), hud::kEntryButton);
  return tag == hud::kBuildersBar ? below(item, hud::kAddBuilderButton) : item;
}

Rect GuideAim::inWindow() const {
  if (kind == Nothing) return {};
  Point origin = Director::shared().center();
  // With the window's middle at x 512 and the design origin at y 0, overEdge(160, 72, 240, 200)
  // becomes {672, 72, 240, 200}.
  if (kind == OverEdge) {
    origin.y = designOrigin().y;
  } else if (kind != Middle) {
    const Node* button = buttonOf(*this);
    if (!button) return {};
    // The position belongs to the parent's coordinates, so the parent converts it. The area is
    // thus measured from the button's anchor, not from its lower left corner.
    origin = button->parent()->toWorld(button->position());
  }
  return {origin.x + area.x, origin.y + area.y, area.width, area.height};
}

bool GuideOverlay::init() {
  if (!Layer::init()) return false;
  setTouchPriority(kPriority, true);
  setTouchEnabled(true);
  enablePanning(false);
  DVUIConfig::shared()->setIsActivate(false);  // a press that an earlier guide did not live to see
  schedule(call(this, &GuideOverlay::check), kCheckSeconds);
  return true;
}

// Entering the scene again keeps the parts and replays the current step from its start.
void GuideOverlay::onEnter() {
  Layer::onEnter();
  if (!dialog_) addParts();
  taskPlanByIndex(step_);
}

void GuideOverlay::addParts() {
  dialog_ = addSlice(this, "UI/guide_dialog.png", {50, 26, 40, 24}, {}, {},
                     {.anchor = kBottomLeft, .z = 2, .tag = kDialog});
  addIcon(dialog_, "UI/guide_worker.png", {-kWorkerWidth, -18}, {.anchor = kBottomLeft, .z = 2});
  text_ = addText(dialog_, "", {},
                  {.size = 24, .color = kInk, .anchor = kLeftMiddle, .align = Align::Left, .z = 100});
  continueMenu_ = addMenu(dialog_, kContinuePriority, 4);
  DVMenuItem* button = addButton(continueMenu_, {"btn_play_speed.png"}, "", {},
                                 call(this, &GuideOverlay::continueButClick), {.tag = kContinueButton});
  button->setScale(0.8f);
  continueLabel_ = addButtonText(button, tr("goon"));
  continueButton_ = button;
  arrow_ = addIcon(this, "UI/guide_arrow.png", {}, {.anchor = {0.5f, 0}, .z = 100});
}

void GuideOverlay::enablePanning(bool enabled) {
  if (MapLayer* map = ask(currentBody(true), &BaseBody::getMapLayer)) map->setIsEnableScroll(enabled);
}

void GuideOverlay::dropTextures() {
  for (const char* name : {"guide_dialog", "guide_worker", "guide_arrow", "name_input_panel"})
    Pictures::shared().removeTexture(std::string("UI/") + name + ".png");
}

// --- A step

void GuideOverlay::show(const GuideStep& step, const std::string& text) {
  shown_ = step;
  enablePanning(false);
  words_ = text;
  const std::pair<GuideStep::Dialog, Point> places[] = {
      {GuideStep::Up, {kDialogX, height() - 170}},
      {GuideStep::Bottom, {kDialogX, 150}},
      {GuideStep::Low, {kDialogX, 100}},
      {GuideStep::Center, Director::shared().center() - Point{240, 0}}};
  // Stays and Hidden have no entry, so the place wished for by an earlier step remains.
  for (const auto& [name, point] : places)
    if (name == step.dialog) wished_ = point;
  dialog_->setVisible(step.dialog != GuideStep::Hidden);
  if (step.aim.kind == GuideAim::HudButton) showOnHud(step.aim.tag, true);
  // This must come before standAside(): it decides whether the continue button needs room in the
  // bubble, sets the arrow's tip, and forgets the place for which the bubble was last laid out.
  setRayFrameBy(step.aim.inWindow());
  standAside();
}

// The worker stands where the step wants him, or as near to it as he can without covering what he speaks of.
// Where it is narrow, his words take more lines.
void GuideOverlay::standAside() {
  Rect area, all;
  if (!highlight_.empty()) {
    // The arrow rises from its tip when upright. Turned by 180 degrees it hangs below, so its box
    // begins one arrow's height lower.
    const float below = arrow_->rotation() == 0 ? 0 : kArrow.height;
    area = around(highlight_,
                  {arrowTip_.x - kArrow.width / 2, arrowTip_.y - below, kArrow.width, kArrow.height});
    all = around(area, thingAt(MainUICtrl::shareMainUICtrl(), highlight_.center()));
  }
  // This runs at each check. Without the comparison the bubble would start its half-second move
  // over and over and never arrive.
  if (beside_ == all) return;
  beside_ = all;
  // First narrower bubbles are tried, then the card around the area is given up, and last the area
  // itself. With nothing taken, nearestBeside() has an answer at once, so the last try succeeds.
  const std::pair<Rect, float> tries[] = {
      {all, kWordsWidth}, {all, 220}, {all, 160}, {area, kWordsWidth}, {{}, kWordsWidth}};
  for (const auto& [taken, width] : tries) {
    const Size size = fitBubble(width);
    const std::optional<Point> middle = nearestBeside(taken, wished_, size, contentSize());
    if (!middle) continue;
    dialog_->stopActions();
    // From the middle of the whole box to the bubble's lower left corner: a box of 500 by 150
    // around (400, 200) puts the bubble at (254, 149).
    dialog_->run(
        act::moveTo(kMoveSeconds, *middle + Point{kWorkerWidth - size.width / 2, kBelow - size.height / 2}));
    return;
  }
}

// The bubble is as large as its words. Returns the size with the worker.
Size GuideOverlay::fitBubble(float wordsWidth) {
  text_->setBox({wordsWidth, 0});
  text_->setText(words_);
  // A single line needs no wrapping, so the box is dropped and the bubble shrinks to the words.
  if (text_->lines() == 1) text_->setBox({});
  const float room = indexIsContinue() ? kButtonRoom : 0;
  // Words of 330 by 60 without a continue button give a bubble of 392 by 104. The returned size is
  // then 496 by 136, as the worker is taller than that bubble.
  const Size bubble{text_->width() + kWordsLeft + kPadding,
                    std::max(text_->height() + 2 * kPadding, kLowest) + room};
  dialog_->setContentSize(bubble);
  text_->setPosition(kWordsLeft, (bubble.height + room) / 2 + 2);
  continueButton_->setPosition(bubble.width - 80, 4);
  return {kWorkerWidth + bubble.width, kBelow + std::max(bubble.height, kWorkerTop)};
}

void GuideOverlay::followAim() {
  const Rect area = shown_.aim.inWindow();
  // Only the corner is compared, as the size comes from the unchanged step. Setting the frame at
  // each check would restart the arrow's bounce.
  if (area.x != highlight_.x || area.y != highlight_.y) setRayFrameBy(area);
  standAside();
}

// When the button that a step points at is missing, the step gets a continue button.
void GuideOverlay::setRayFrameBy(Rect area) {
  highlight_ = area;
  const bool points = area.width > 0;
  continueMenu_->setVisible(shown_.continues || (!points && shown_.aim.kind != GuideAim::Nothing));
  // On other widths the lift is halved in whole numbers: 40 becomes 20, and 15 becomes 7.
  const int lift = width() == kTabletWidth ? shown_.arrowLift : shown_.arrowLift / 2;
  arrow_->setVisible(points);
  arrow_->setRotation(lift < 0 ? 180 : 0);
  arrowTip_ = area.center() + Point{0, static_cast<float>(lift)};
  playArrowAction();
  // Another step may have new words for the same area, so the next standAside() must not skip its
  // work.
  beside_.reset();
}

void GuideOverlay::playArrowAction() {
  arrow_->stopActions();
  arrow_->setPosition(arrowTip_);
  arrow_->run(act::forever(act::sequence(act::moveTo(kBounceSeconds, arrowTip_ + kBounce),
                                         act::moveTo(kBounceSeconds, arrowTip_))));
}

// --- Going on

void GuideOverlay::check() {
  DVUIConfig* flags = DVUIConfig::shared();
  if (!flags->getIsActivate()) return followAim();
  // Lowered before the step begins, so that one press leads on by one step.
  flags->setIsActivate(false);
  taskPlanByIndex(step_ + 1);
}

// One touch a second, so that a double tap does not land in the window that its first half has opened.
bool GuideOverlay::touchBegan(Touch* touch) {
  noteScreenAction();
  const int now = serverTime();
  if (now == lastTouch_) return true;
  lastTouch_ = now;
  // False lets a touch in the highlighted area through to the game. While the continue button
  // shows, even those touches are claimed and handed to touchedText().
  if (!indexIsContinue()) return !highlight_.contains(touch->location);
  touchedText();
  return true;
}
