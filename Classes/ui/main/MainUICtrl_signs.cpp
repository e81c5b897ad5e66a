// What the HUD shows over the map: gains that float up, and the arrow that points at a building.
#include <climits>

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/main/GuideArrow.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/base/Random.h"
#include "engine/scene/Action.h"

namespace {

// Adds a text behind whatever the icon holds already.
void addWords(Node* icon, const std::string& text, Color color) {
  // The row starts at 44 and grows by the width of each child already on the icon. If the gain
  // text is 60 wide, the bonus after it starts at 104. Texts must therefore be added from left to
  // right.
  float x = 44;
  for (const Node* before : icon->children()) x += before->bounds().width;
  addLabel(icon, text, {x, 20}, {.color = color, .anchor = {0, 0.5f}});
}

// The icon becomes a child of the node it floats over, climbs from 80 to 140 and then removes
// itself, so callers need not clean up. They use the returned sprite at once, to add words to it.
Sprite* floatGain(Node* over, Resource resource, int amount, float seconds = 1.5f, float wait = 0) {
  Sprite* icon = addIcon(over, iconOf(resource), {0, 80}, {.z = INT_MAX});
  addWords(icon, "+" + amountText(amount), resource == Resource::ra ? kMetalGain : kOtherGain);
  // A delayed icon stays hidden until the sequence reaches act::show(); otherwise it would stand
  // still over the building while it waits.
  icon->setVisible(wait == 0);
  icon->run(act::sequence(act::delay(wait), act::show(), act::moveTo(seconds, {0, 140}), act::removeSelf()));
  return icon;
}

// Where something was lacking, the HUD points at one building at a time.
void notePointing(const DVBuilding* building, bool points) {
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (hud && building->is(Category::Storage)) hud->setisLackStorage(points);
  if (hud && building->is(Category::Barracks)) hud->setisLackSoiders(points);
}

}  // namespace

void MainUICtrl::showFullResByName(const std::string& name) {
  toast("FullTip", tr("resource." + name));
  playSound("getFail.mp3");
}

// The building's name picks the resource, and a building named after none of them shows nothing.
void MainUICtrl::showCollectTipsByResName(int amount, DVBuilding* producer, bool withVip) {
  if (amount == 0) return;
  for (Resource resource : kResources) {
    if (producer->getName() != keyOf(resource)) continue;
    Sprite* icon = floatGain(producer, resource, amount);
    const float share =
        resource == Resource::rc ? VipInfo::getVipRcAddPercent() : VipInfo::getVipResourceAddPercent();
    // The share is used as a factor: 0.25 of 250 is 62.5, truncated to 62. A bonus that truncates
    // to 0 adds no text.
    const int bonus = withVip ? truncated(share * amount) : 0;
    if (bonus <= 0) return;
    addWords(icon, "+" + amountText(bonus), kPaleYellow);
    addWords(icon, "(vip" + std::to_string(ownVipLevel()) + ")", kPaleYellow);
  }
}

void MainUICtrl::showCollectTipsByTom(int amount, Node* stone) {
  if (amount != 0) floatGain(stone, Resource::rb, amount, 1);
}

void MainUICtrl::showCollectBoxTips(int amount, DVBuilding* chest) { floatGain(chest, Resource::rc, 1); }

// The wait follows the resource's number, not the count of icons shown: number 2 appears after one
// second even if the others gained nothing.
void MainUICtrl::showAllianceCollect(int ra, int rb, int rc, DVBuilding* bastion) {
  const Resources gains{ra, rb, rc};
  for (Resource resource : kResources)
    if (gains[resource] > 0)
      floatGain(bastion, resource, gains[resource], 1.5f, 0.5f * static_cast<int>(resource));
}

void stopPointingAt(DVBuilding* building) {
  // Without an arrow here the HUD's flag stays as it is, since it may stand for another building.
  if (!building->child(kTagGuideArrow)) return;
  building->remove(kTagGuideArrow);
  notePointing(building, false);
}

void MainUICtrl::pointAt(DVBuilding* building) {
  notePointing(building, true);
  // An arrow left from an earlier call goes first, so that the tag stands for a single child.
  building->remove(kTagGuideArrow);
  addIcon(building, "UI/guide_arrow.png", {0, 100}, {.z = INT_MAX, .tag = kTagGuideArrow})
      ->run(act::forever(act::sequence(act::moveTo(0.5f, {0, 120}), act::moveTo(0.5f, {0, 80}),
                                       act::moveTo(0.5f, {0, 120}))));
}

void MainUICtrl::showArrowTipsToBuilding(const std::string& category, const std::string& name,
                                         const std::string& text) {
  const DVBuildingSystem* buildings = currentBuildingSystem(true);
  if (category.empty() || !buildings) return;
  const auto found = buildings->getBuildArrayByCategory(category, name);
  if (found.empty()) return;
  // The upper bound is the last index, which would be -1 for an empty list; hence the return
  // above.
  DVBuilding* building = found[Random::between(0, std::ssize(found) - 1)];
  pointAt(building);
  currentBody(true)->getMapLayer()->getZoomController()->centerOnPoint(building->position());
}
