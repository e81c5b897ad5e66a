// What a building shows for a moment: being selected, finished, hit, looted and blown up.
#include "Classes/STL/Widgets.h"
#include "Classes/battle/defences/DVWeaponsSystem.h"
#include "Classes/buildings/DVAnimSprite.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/Resource.h"
#include "engine/base/Random.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"
#include "engine/scene/Director.h"

namespace {

constexpr int kShakeAction = 71, kPulseAction = 72;
constexpr int kEffectZ = 100, kLootZ = 99999;
constexpr Color kMetalText{217, 128, 61}, kOilText{163, 224, 224};

float between(int low, int high) { return static_cast<float>(Random::between(low, high)); }

// The pieces that fly off a building.
struct Debris {
  const char* sheet;
  const char* frame;
  int frames;
  float scale, peak, fadeSeconds;
};
constexpr Debris kFragments{"UI/towerBullet/Fragment.plist", "Fragment_%d.png", 11, 1, 150, 0.7f};
constexpr Debris kMetal{"UI/MeTalOilRes.plist", "Metal_%d.png", 14, 0.5f, 180, 0.2f};
constexpr Debris kOil{"UI/MeTalOilRes.plist", "Oil_%d.png", 21, 0.5f, 180, 0.2f};

void throwPiece(Node* building, const Debris& debris, Point way) {
  Pictures::shared().loadAtlas(debris.sheet);
  Sprite* piece = addIcon(building, fillText(debris.frame, {Random::between(1, debris.frames)}), {},
                          {.scale = debris.scale, .z = kEffectZ});
  if (!piece) return;
  const Point end = way + Point{between(-10, 10), between(-10, 10)}, rise{0, debris.peak};
  piece->run(act::sequence(act::together(act::bezierTo(1, end * 0.25f + rise, end * 0.75f + rise, end),
                                         act::rotateTo(0.6f, between(60, 179))),
                           act::fadeOut(debris.fadeSeconds), act::removeSelf()));
}

// "+120" beside the resource's sign, rising from the building.
void showLoot(Node* building, Resource resource, int amount, float delay) {
  Sprite* icon = addIcon(building, iconOf(resource), {0, 90}, {.z = kLootZ});
  if (!icon) return;
  const bool metal = resource == Resource::ra;
  addLabel(icon, "+" + std::to_string(amount), {metal ? 40.0f : 33.0f, 15},
           {.color = metal ? kMetalText : kOilText, .anchor = {0, 0.5f}, .outlined = true});
  icon->setPassesLook(true);
  icon->setVisible(delay == 0);
  icon->run(act::sequence(act::delay(delay), act::show(),
                          act::together(act::moveTo(1.5f, {0, 150}), act::fadeOut(1.5f)), act::removeSelf()));
}

}  // namespace

// --- In the village

void DVBuilding::runClickAction() {
  run(act::sequence(act::scaleTo(0.1f, 1.1f), act::scaleTo(0.1f, 1)));
  for (Node* sprite : lookNodes()) {
    sprite->stopAction(kPulseAction);
    sprite->run(act::forever(act::sequence(act::tintTo(0.8f, {150, 150, 150}), act::tintTo(0.8f, kWhite)))
                    ->tagged(kPulseAction));
  }
}

void DVBuilding::stopClickAction() {
  for (Node* sprite : lookNodes()) {
    sprite->stopAction(kPulseAction);
    sprite->setColor(kWhite);
  }
}

void DVBuilding::playConstructionAnim() {
  Pictures::shared().loadAtlas("UI/buildingUp.plist");
  removeConstructionAnim();
  if (Sprite* sprite = addIcon(this, "buildingUp1.png", {0, -25.0f * BulkCol_},
                               {.anchor = {0.5f, 0}, .z = kEffectZ, .tag = kTagConstructionAnim}))
    playOnceAndRemove(sprite, frames("buildingUp%d.png", 1, 8, 0.1f));
}

void DVBuilding::startAnimation() {
  if (auto* sprite = child<DVAnimSprite>(kTagLookAnimation)) sprite->replay();
}

void DVBuilding::stopAnimation() {
  if (auto* sprite = child<DVAnimSprite>(kTagLookAnimation)) sprite->showFrameAtIndex(1);
}

// --- In battle

void DVBuilding::beenSelectedEffect() {
  if (std::exchange(IsShowSelect_, true)) return;
  Sprite* aim =
      addIcon(this, "UI/battlecommand/aim.png", {0, 10}, {.scale = 0.7f, .z = 9999, .tag = kTagAimMarker});
  if (!aim) return;
  aim->run(act::sequence(act::delay(0.9f), act::fadeOut(0.3f)));
  aim->run(act::sequence(act::repeat(act::sequence(act::scaleTo(0.3f, 1), act::scaleTo(0.3f, 0.7f)), 2),
                         act::call(call(this, &DVBuilding::callBackToCancleSelect))));
}

void DVBuilding::callBackToCancleSelect() {
  remove(kTagAimMarker);
  IsShowSelect_ = false;
}

void DVBuilding::buildingBoom() {
  Animation* explosion = DVWeaponsSystem::shareInstance()->getBuildingBoomAnimation();
  if (!parent() || !explosion) return;
  const Point shift = is(Category::Basement) ? Point{between(-50, 99), between(-50, 49)}
                                             : Point{between(0, 99), between(0, 99)};
  if (Sprite* sprite =
          addIcon(parent(), "build_Boom_1.png", position(), {.anchor = shift * 0.01f, .z = INT_MAX}))
    playOnceAndRemove(sprite, explosion);
}

void DVBuilding::sceneShake() {
  Scene* scene = Director::shared().running();
  if (!scene || category().isWall()) return;
  std::vector<RefPtr<Action>> moves;
  for (Point to : {Point{6, 0}, Point{-6, 0}, Point{0, 6}, Point{0, -6}, Point{0, 0}})
    moves.emplace_back(act::moveTo(0.04f, to));
  scene->stopAction(kShakeAction);
  scene->run(act::repeat(act::sequence(std::move(moves)), 2)->tagged(kShakeAction));
}

void DVBuilding::buildingShake() {
  if (!std::exchange(shakeGateOpen_, false)) return;
  run(act::sequence(act::delay(0.15f), act::call(call(this, &DVBuilding::isbuildingShake))));
  for (int tag : {kTagLookStill, kTagLookAnimation}) {
    Node* sprite = child(tag);
    if (!sprite || sprite->action(kShakeAction)) continue;  // a second shake would start off its place
    const Point rest = sprite->position(), up{0, 1};
    sprite->run(
        act::sequence(act::moveTo(0.08f, rest + up), act::moveTo(0.08f, rest - up), act::moveTo(0.08f, rest))
            ->tagged(kShakeAction));
  }
}

void DVBuilding::FragmentBoomWithAddX(int dx, int dy) {
  throwPiece(this, kFragments, {static_cast<float>(dx), static_cast<float>(dy)});
}

void DVBuilding::ResourcesBoomWithAddX(int type, int dx, int dy) {
  if (type == 1 || type == 2)
    throwPiece(this, type == 1 ? kMetal : kOil, {static_cast<float>(dx), static_cast<float>(dy + 40)});
}

// A producer's one amount comes as `ra`, whatever it makes.
void DVBuilding::resourcesBeAttackedAnim(int mode, int ra, int rb, int rc) {
  const bool producer = mode == 0;
  if (!lootGateOpen_ || (producer && ra == 0)) return;
  lootGateOpen_ = false;
  run(act::sequence(act::delay(producer ? 0.3f : 0.8f),
                    act::call(call(this, &DVBuilding::resourcesBeAttackedAnimSwitch))));
  const Resources amounts{ra, rb, rc};
  for (Resource resource : kResources) {
    if (producer && getName() == keyOf(resource)) showLoot(this, resource, ra, 0);
    if (!producer && amounts[resource] >= 1)
      showLoot(this, resource, amounts[resource], resource == Resource::ra ? 0.4f : 0);
  }
}
