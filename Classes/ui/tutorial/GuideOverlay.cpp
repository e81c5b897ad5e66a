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

constexpr int kPriority = -300, kContinuePriority = -311;
constexpr int kPlaceOkTag = 100;
constexpr float kTabletWidth = 1024;
constexpr float kDialogX = 40, kMoveSeconds = 0.5f, kBounceSeconds = 0.6f;
constexpr Point kBounce{0, 20};
constexpr Size kArrow{70, 106};  // with its bounce

// The bubble: its words begin right of the tail. The worker stands left of it, and the button hangs on its
// rim.
constexpr float kWordsWidth = 330, kWordsLeft = 40, kPadding = 22, kLowest = 80, kButtonRoom = 12;
constexpr float kWorkerWidth = 104, kBelow = 24, kWorkerTop = 112;

Node* below(const Node* node, int tag) { return node ? node->child(tag) : nullptr; }

Node* buttonOf(const GuideAim& aim) {
  if (aim.kind == GuideAim::HudButton) return hudButtonUnder(aim.tag);
  if (aim.kind == GuideAim::BarButton)
    return BuildingOpUICtrl::isVisable()
               ? below(below(BuildingOpUICtrl::shared(), BuildingOpUICtrl::kRow), aim.tag)
               : nullptr;
  const Node* building = ask(currentBuildingSystem(true), &DVBuildingSystem::buildingBeingPlaced);
  return below(below(building, kTagPlaceButtons), kPlaceOkTag);
}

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
  for (const auto& child : node->children())
    if (const Rect inner = thingAt(child.get(), place); !inner.empty()) found = inner;
  return found;
}

// The place nearest to `wished` in `room` where the middle of something of that size stands beside `taken`.
std::optional<Point> nearestBeside(const Rect& taken, Point wished, Size size, const Rect& room) {
  const Rect closed{taken.x - size.width / 2, taken.y - size.height / 2, taken.width + size.width,
                    taken.height + size.height};
  if (!closed.contains(wished)) return wished;
  std::optional<Point> nearest;
  float least = FLT_MAX;
  for (const Point place : {Point{closed.x, wished.y},
                            {closed.right(), wished.y},
                            {wished.x, closed.y},
                            {wished.x, closed.top()}}) {
    const float way = std::abs(place.x - wished.x) + std::abs(place.y - wished.y);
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
  if (kind == OverEdge) {
    origin.y = designOrigin().y;
  } else if (kind != Middle) {
    const Node* button = buttonOf(*this);
    if (!button) return {};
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
  for (const auto& [name, point] : places)
    if (name == step.dialog) wished_ = point;
  dialog_->setVisible(step.dialog != GuideStep::Hidden);
  if (step.aim.kind == GuideAim::HudButton) showOnHud(step.aim.tag, true);
  setRayFrameBy(step.aim.inWindow());
  standAside();
}

// The bubble is as large as its words.
void GuideOverlay::fitBubble() {
  text_->setBox({kWordsWidth, 0});
  text_->setText(words_);
  if (text_->lines() == 1) text_->setBox({});
  const float room = indexIsContinue() ? kButtonRoom : 0;
  const Size bubble{text_->width() + kWordsLeft + kPadding,
                    std::max(text_->height() + 2 * kPadding, kLowest) + room};
  dialog_->setContentSize(bubble);
  text_->setPosition(kWordsLeft, (bubble.height + room) / 2 + 2);
  continueButton_->setPosition(bubble.width - 80, 4);
}

// The worker stands where the step wants him, or as near to it as he can without covering what he speaks of.
void GuideOverlay::standAside() {
  const Size size{kWorkerWidth + dialog_->width(), kBelow + std::max(dialog_->height(), kWorkerTop)};
  const Rect room{size.width / 2, size.height / 2, width() - size.width, height() - size.height};
  const Point wished{std::clamp(wished_.x + room.x, room.x, room.right()),
                     std::clamp(wished_.y, room.y, room.top())};
  Point middle = wished;
  if (!highlight_.empty()) {
    const float below = arrow_->rotation() == 0 ? 0 : kArrow.height;
    const Rect area = around(
        highlight_, {arrowTip_.x - kArrow.width / 2, arrowTip_.y - below, kArrow.width, kArrow.height});
    const Rect thing = thingAt(MainUICtrl::shareMainUICtrl(), highlight_.center());
    // A card may be so large that he finds no place beside it.
    for (const Rect& taken : {area, around(area, thing)})
      middle = nearestBeside(taken, wished, size, room).value_or(middle);
  }
  const Point corner = middle + Point{kWorkerWidth - size.width / 2, kBelow - size.height / 2};
  if (corner == corner_) return;
  corner_ = corner;
  dialog_->stopActions();
  dialog_->run(act::moveTo(kMoveSeconds, corner));
}

void GuideOverlay::followAim() {
  const Rect area = shown_.aim.inWindow();
  if (area.x != highlight_.x || area.y != highlight_.y) setRayFrameBy(area);
  standAside();
}

// When the button that a step points at is missing, the step gets a continue button.
void GuideOverlay::setRayFrameBy(Rect area) {
  highlight_ = area;
  const bool points = area.width > 0;
  continueMenu_->setVisible(shown_.continues || (!points && shown_.aim.kind != GuideAim::Nothing));
  const int lift = width() == kTabletWidth ? shown_.arrowLift : shown_.arrowLift / 2;
  arrow_->setVisible(points);
  arrow_->setRotation(lift < 0 ? 180 : 0);
  arrowTip_ = area.center() + Point{0, static_cast<float>(lift)};
  playArrowAction();
  fitBubble();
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
  flags->setIsActivate(false);
  taskPlanByIndex(step_ + 1);
}

// One touch a second, so that a double tap does not land in the window that its first half has opened.
bool GuideOverlay::touchBegan(Touch* touch) {
  noteScreenAction();
  const int now = serverTime();
  if (now == lastTouch_) return true;
  lastTouch_ = now;
  if (!indexIsContinue()) return !highlight_.contains(touch->location);
  touchedText();
  return true;
}
