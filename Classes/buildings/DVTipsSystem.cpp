/*
 * Hangs progress bars and collect bubbles on map nodes and answers taps on the bubbles. The node's
 * tagged children are the only record: setters and queries look them up by tag, so a caller first
 * makes a bar by kind, then updates it, then frees it. Bubbles are added only in the player's own
 * base, and a tap climbs from the button to its building, whose state is checked again before
 * anything is collected.
 */
#include "Classes/buildings/DVTipsSystem.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVBasement.h"
#include "Classes/buildings/kinds/DVBox.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Resource.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/PlayerBody.h"
#include "engine/nodes/ProgressBar.h"

namespace {

using Tips = DVTipsSystem;
// The bar lies between the two pictures of its frame: bottom, bar, top.
constexpr int kBottomZ = 273747, kBarZ = 273748, kTopZ = 273749, kBubbleZ = kBarZ, kCountDownZ = 3;
constexpr int kNoLabel = -1;
constexpr Point kCountDownAboveBar{0, 20};

struct BarFrame {
  const char *bottom, *top;
  float width;  // of the bar, whose picture is one point wide
};
constexpr BarFrame kJobFrame{"progress_build_bottom.png", "progress_build_up.png", 136};
constexpr BarFrame kBuildingFrame{"UI/bloodstate/build_life_buttom.png", "UI/bloodstate/build_life_up.png",
                                  61};
constexpr BarFrame kUnitFrame{"UI/bloodstate/soldier_life_buttom.png", "UI/bloodstate/soldier_life_up.png",
                              31};

// One row for each kind of bar, found by name. kNoLabel leaves out the count-down, as the life
// bars do.
constexpr struct BarKind {
  std::string_view name;
  BarFrame frame;
  const char* picture;
  int labelTag;
} kBarKinds[] = {
    {"build", kJobFrame, "UI/progress_blue2.png", Tips::kCountDownTag},
    {"buildlife", kBuildingFrame, "UI/bloodstate/progress_red.png", kNoLabel},
    {"soldierlife", kUnitFrame, "UI/bloodstate/progress_red.png", kNoLabel},
    {"heroupgrade", kJobFrame, "UI/progress_blue2.png", Tips::kHeroCountDownTag},
    {"herorepair", kJobFrame, "UI/progress_green.png", Tips::kCountDownTag},
};

constexpr const char* kCollectBubble = "mainui_tip_collect.png";
struct Sign {
  const char* picture;
  float scale = 1, lift = 0;  // above the bubble's middle
};
// Indexed by the value of Resource, so the order here must follow that enum.
constexpr Sign kResourceSigns[] = {
    {"mainui_tip_metal.png"}, {"mainui_tip_oil.png"}, {"mainui_tip_uranium.png"}};
constexpr Sign kChestSign{"mainui_opt_box.png", 1.5f, 3};

void showCountDown(Node* node, int tag, int seconds) {
  if (auto* label = node->child<Label>(tag)) label->setText(shortDurationText(seconds));
}

void addBubble(DVBuilding* building, int tag, const char* picture, const Sign& sign, Callback<Node*> action) {
  // The tag doubles as a guard: asking again while the bubble is up adds no second one.
  if (!ownBaseIsShown() || building->child(tag)) return;
  Sprite* bubble =
      addIcon(building, picture, building->getStamp(), {.scale = 0.5f, .z = kBubbleZ, .tag = tag});
  // Centred on the bubble plus the sign's lift, so the chest sits 3 points above the middle.
  addButton(bubble, {sign.picture}, "", {bubble->width() / 2, bubble->height() / 2 + sign.lift},
            std::move(action), {.priority = priority::kOnMap})
      ->setScale(sign.scale);
}

void addProducerBubble(Tips* tips, DVProducer* producer, int tag, const char* picture) {
  // A producer whose name is no resource gets no bubble.
  if (const auto resource = resourceNamed(producer->getName()))
    addBubble(producer, tag, picture, kResourceSigns[static_cast<int>(*resource)],
              call(tips, &Tips::CollectTip));
}

// The building whose bubble holds that button, when it can be collected now.
template <class Kind>
Kind* readyBuilding(Node* button) {
  // Climbs from the tapped button through its parents. The first building of the wanted kind
  // decides, ready or not, and without a building system the search ends with null.
  for (Node* node = button; node && currentBuildingSystem(true); node = node->parent())
    if (auto* building = dynamic_cast<Kind*>(node))
      return building->getStatus() == kStateIdle && building->isCollectable() ? building : nullptr;
  return nullptr;
}

}  // namespace

DVTipsSystem* mapTips() { return DvGM::shared()->gettipsSystem(); }

void DVTipsSystem::progressTimerByNode(Node* node, const std::string& kind, Point point) {
  // An unknown kind returns before anything is removed, so a bar already there survives.
  const BarKind* look = std::ranges::find(kBarKinds, kind, &BarKind::name);
  if (look == std::end(kBarKinds)) return;
  // Clears the old bar first, so each tag stays unique on the node and the setters reach the new
  // one.
  freeProgressWithNode(node);
  addIcon(node, look->frame.bottom, point, {.z = kBottomZ, .tag = kBarBottomTag});
  addIcon(node, look->frame.top, point, {.z = kTopZ, .tag = kBarTopTag});
  if (ProgressBar* bar = ProgressBar::create(makePicture(look->picture))) {
    // Stretches the one-point picture to the frame's width, such as 136 for a job.
    bar->setScaleX(look->frame.width);
    bar->setPosition(point);
    node->add(bar, kBarZ, kBarTag);
  }
  if (look->labelTag != kNoLabel)
    addLabel(node, "", point + kCountDownAboveBar, {.size = 18, .z = kCountDownZ, .tag = look->labelTag});
  if (auto* headquarters = dynamic_cast<DVBasement*>(node); headquarters && kind == "build")
    headquarters->showBuildingTip();  // moves its notice out of the bar's way
}

bool DVTipsSystem::isHaveProgressTipsByNode(const Node* node) const { return node->child(kBarTag); }

void DVTipsSystem::setPercentWithNode(Node* node, float percent) {
  if (auto* bar = node->child<ProgressBar>(kBarTag)) bar->setPercentage(percent);
}

float DVTipsSystem::getPercentWithNode(const Node* node) const {
  const auto* bar = node->child<ProgressBar>(kBarTag);
  return bar ? bar->percentage() : 0;
}

void DVTipsSystem::setCountDownWithNode(Node* node, int seconds) {
  showCountDown(node, kCountDownTag, seconds);
}

// Reaches only the label of a "heroupgrade" bar; "herorepair" uses the ordinary count-down tag and
// is updated by setCountDownWithNode.
void DVTipsSystem::setHeroUpCountDownWithNode(Node* node, int seconds) {
  showCountDown(node, kHeroCountDownTag, seconds);
}

// Clears the tags of every kind of bar, so callers needn't know which one is showing. stopRepair
// calls it without asking whether there is a bar.
void DVTipsSystem::freeProgressWithNode(Node* node) {
  for (Tag tag : {kBarTag, kBarBottomTag, kBarTopTag, kCountDownTag, kHeroCountDownTag}) node->remove(tag);
}

void DVTipsSystem::collectTipsWithBuilding(DVProducer* producer) {
  addProducerBubble(this, producer, kCollectTag, kCollectBubble);
}

// Has a tag of its own, so a collect bubble that is already up doesn't keep this one away.
void DVTipsSystem::fullTipsWithBuilding(DVProducer* producer) {
  addProducerBubble(this, producer, kFullTag, "mainui_tip_full.png");
}

void DVTipsSystem::collectBoxTipsWithBuilding(DVBox* chest) {
  // Checked here for showing the bubble and again in readyBuilding on the tap, as the chest's
  // state may have changed in between.
  if (chest->isCollectable())
    addBubble(chest, kCollectTag, kCollectBubble, kChestSign, call(this, &Tips::CollectBoxTip));
}

void DVTipsSystem::CollectTip(Node* item) {
  if (auto* producer = readyBuilding<DVProducer>(item)) DvGM::shared()->getPlayer()->tapBuilding(producer);
}

void DVTipsSystem::CollectBoxTip(Node* item) {
  // A chest is found only while the building system exists, so the system needs no check of its
  // own here.
  if (auto* chest = readyBuilding<DVBox>(item)) currentBuildingSystem(true)->collectBox(chest);
}
