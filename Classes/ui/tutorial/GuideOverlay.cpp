#include "Classes/ui/tutorial/GuideOverlay.h"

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
#include "engine/draw/Pictures.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"

namespace {

constexpr int kPriority = -300, kContinuePriority = -311;
constexpr int kPlaceOkTag = 100;
constexpr float kTabletWidth = 1024;
constexpr float kDialogX = 300, kMoveSeconds = 0.5f, kBounceSeconds = 0.6f;
constexpr Point kBounce{0, 20};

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
  dialog_ = addIcon(this, "UI/guide_dialog.png", {kDialogX, 200}, {.scale = 1.2f, .z = 2, .tag = kDialog});
  addIcon(dialog_, "UI/guide_worker.png", {0, 10}, {.anchor = {0, 0}, .z = 2});
  text_ = addText(
      dialog_, "", {125, 134},
      {.size = textSize_, .color = kInk, .anchor = {0, 1}, .box = {300, 0}, .align = Align::Left, .z = 100});
  continueMenu_ = addMenu(dialog_, kContinuePriority, 4);
  DVMenuItem* button = addButton(continueMenu_, {"btn_play_speed.png"}, "", {360, 42},
                                 call(this, &GuideOverlay::continueButClick), {.tag = kContinueButton});
  button->setScale(0.8f);
  continueLabel_ = addButtonText(button, tr("goon"));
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
  text_->setText(text);
  moveDialog(step.dialog);
  if (step.aim.kind == GuideAim::HudButton) showOnHud(step.aim.tag, true);
  setRayFrameBy(step.aim.inWindow());
}

void GuideOverlay::moveDialog(GuideStep::Dialog place) {
  dialog_->setVisible(place != GuideStep::Hidden);
  const std::pair<GuideStep::Dialog, Point> places[] = {{GuideStep::Up, {kDialogX, height() - 170}},
                                                        {GuideStep::Bottom, {kDialogX, 150}},
                                                        {GuideStep::Low, {kDialogX, 100}},
                                                        {GuideStep::Center, Director::shared().center()}};
  for (const auto& [name, point] : places) {
    if (name != place) continue;
    dialog_->stopActions();
    dialog_->run(act::moveTo(kMoveSeconds, point));
  }
}

void GuideOverlay::followAim() {
  const Rect area = shown_.aim.inWindow();
  if (area.x != highlight_.x || area.y != highlight_.y) setRayFrameBy(area);
}

// When the button that a step points at is missing, the step gets a continue button.
void GuideOverlay::setRayFrameBy(Rect area) {
  highlight_ = area;
  const bool points = area.width > 0;
  continueMenu_->setVisible(shown_.continues || (!points && shown_.aim.kind != GuideAim::Nothing));
  const int lift = width() == kTabletWidth ? shown_.arrowLift : shown_.arrowLift / 2;
  arrow_->setVisible(points);
  arrow_->setRotation(lift < 0 ? 180 : 0);
  arrow_->setPosition(area.x + area.width / 2, area.y + area.height / 2 + static_cast<float>(lift));
  playArrowAction();
}

void GuideOverlay::playArrowAction() {
  const Point rest = arrow_->position();
  arrow_->stopActions();
  arrow_->run(act::forever(
      act::sequence(act::moveTo(kBounceSeconds, rest + kBounce), act::moveTo(kBounceSeconds, rest))));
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
