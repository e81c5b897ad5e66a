// What a building shows for a moment: being selected, finished, hit, looted and blown up.
#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleEffects.h"
#include "Classes/battle/defences/DVWeaponsSystem.h"
#include "Classes/buildings/DVAnimSprite.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/Resource.h"
#include "engine/base/Random.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"
#include "engine/scene/Director.h"

namespace {

// Tags that let a running shake or pulse be found and stopped without touching a node's other
// actions.
constexpr int kShakeAction = 71, kPulseAction = 72;
constexpr int kEffectZ = 100, kLootZ = 99999;
constexpr Color kColliding{255, 105, 105}, kMetalText{217, 128, 61}, kOilText{163, 224, 224};

float between(int low, int high) { return static_cast<float>(Random::between(low, high)); }

// "+120" beside the resource's sign, rising from the building.
void showLoot(Node* building, Resource resource, int amount, float delay) {
  Sprite* icon = addIcon(building, iconOf(resource), {0, 90}, {.z = kLootZ});
  if (!icon) return;
  const bool metal = resource == Resource::ra;
  addLabel(icon, "+" + amountText(amount), {metal ? 40.0f : 33.0f, 15},
           {.color = metal ? kMetalText : kOilText, .anchor = {0, 0.5f}});
  icon->setPassesLook(true);
  // A delayed sign stays hidden until act::show, or it would hang still over the building while it
  // waits.
  icon->setVisible(delay == 0);
  // Rises from 90 to 150 while fading for 1.5 seconds. The label is a child of the icon, so it
  // goes when the icon removes itself.
  icon->run(act::sequence(act::delay(delay), act::show(),
                          act::together(act::moveTo(1.5f, {0, 150}), act::fadeOut(1.5f)), act::removeSelf()));
}

}  // namespace

// --- In the village

void playPlacingSound() { playSound("building_place.mp3", 1.5f); }

// The building swells once for 0.2 seconds, while its look sprites pulse to grey and back every
// 1.6 seconds until stopClickAction. The old pulse is stopped first, so repeated taps don't pile
// up.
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
    // A pulse stopped halfway would leave the sprite grey.
    sprite->setColor(kWhite);
  }
}

// Most buildings cover their footprint, so they turn red themselves.
void DVBuilding::showCollision(bool collides) {
  DVBuildingModel::showCollision(collides);
  // The pulse keeps tinting the same sprites and would wash out the red, so it ends before the
  // colour is set.
  if (collides) stopClickAction();
  for (Node* sprite : lookNodes()) sprite->setColor(collides ? kColliding : kWhite);
}

void DVBuilding::playConstructionAnim() {
  Pictures::shared().loadAtlas("UI/buildingUp.plist");
  removeConstructionAnim();
  // The bottom edge of the effect is lowered by 25 points for each column: a building with
  // BulkCol_ 4 gets it 100 points below its origin.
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
  // Tests and sets in one step: while a marker is showing, further calls return here.
  // callBackToCancleSelect opens the way again.
  if (std::exchange(IsShowSelect_, true)) return;
  Sprite* aim =
      addIcon(this, "UI/battlecommand/aim.png", {0, 10}, {.scale = 0.7f, .z = 9999, .tag = kTagAimMarker});
  if (!aim) return;
  // Both actions end together: 0.9 + 0.3 seconds of waiting and fading match two pulses of 0.6,
  // and then the callback removes the marker.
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
  // Turned into an anchor by the factor 0.01, so 50 means half the picture's size. collapse sets
  // off several explosions in a row, and the random shift scatters them; the headquarters spreads
  // them to both sides.
  const Point shift = is(Category::Basement) ? Point{between(-50, 99), between(-50, 49)}
                                             : Point{between(0, 99), between(0, 99)};
  // Hangs on the parent, beside the building instead of inside it, so that it can be drawn in
  // front of its neighbours too.
  if (Sprite* sprite =
          addIcon(parent(), "build_Boom_1.png", position(), {.anchor = shift * 0.01f, .z = kTopmostZ}))
    playOnceAndRemove(sprite, explosion);
}

void DVBuilding::sceneShake() {
  Scene* scene = Director::shared().running();
  if (!scene || category().isWall()) return;
  std::vector<RefPtr<Action>> moves;
  // The closing (0, 0) brings the scene back to its origin after each round; two rounds of five
  // steps take 0.4 seconds.
  for (Point to : {Point{6, 0}, Point{-6, 0}, Point{0, 6}, Point{0, -6}, Point{0, 0}})
    moves.emplace_back(act::moveTo(0.04f, to));
  // The moves go to absolute places, so a shake can be cut off and restarted without drifting.
  scene->stopAction(kShakeAction);
  scene->run(act::repeat(act::sequence(std::move(moves)), 2)->tagged(kShakeAction));
}

void DVBuilding::buildingShake() {
  // Lets one shake through and shuts behind it. The callback comes after 0.15 seconds but a sprite
  // moves for 0.24, hence the further check on each sprite below.
  if (!std::exchange(shakeGateOpen_, false)) return;
  run(act::sequence(act::delay(0.15f), act::call(call(this, &DVBuilding::isbuildingShake))));
  for (int tag : {kTagLookStill, kTagLookAnimation}) {
    Node* sprite = child(tag);
    if (!sprite || sprite->action(kShakeAction)) continue;  // a second shake would leave it out of place
    const Point rest = sprite->position(), up{0, 1};
    sprite->run(
        act::sequence(act::moveTo(0.08f, rest + up), act::moveTo(0.08f, rest - up), act::moveTo(0.08f, rest))
            ->tagged(kShakeAction));
  }
}

void DVBuilding::FragmentBoomWithAddX(int dx, int dy) {
  if (parent()) throwFragment(parent(), position(), {static_cast<float>(dx), static_cast<float>(dy)});
}

void DVBuilding::ResourcesBoomWithAddX(int type, int dx, int dy) {
  // 1 throws metal and 2 throws oil; any other type shows nothing.
  if (type != 1 && type != 2) return;
  Pictures::shared().loadAtlas("UI/MeTalOilRes.plist");
  const std::string frame = type == 1 ? formatText("Metal_%d.png", Random::between(1, 14))
                                      : formatText("Oil_%d.png", Random::between(1, 21));
  // Scattered around the wanted way and raised: dx 20 and dy 10 give 10 to 30 across and 40 to 60
  // up.
  const Point way{between(dx - 10, dx + 10), between(dy + 30, dy + 50)};
  addEffect(this, frame, {}, kEffectZ, 0.5f)
      ->run(act::sequence(act::together(hop(1, way, 180), act::rotateTo(0.6f, between(60, 179))),
                          act::fadeOut(0.2f), act::removeSelf()));
}

// A producer's one amount comes as `ra`, whatever it makes.
void DVBuilding::resourcesBeAttackedAnim(int mode, int ra, int rb, int rc) {
  const bool producer = mode == 0;
  // An empty hit on a producer returns before the gate is shut, so it can't hold back the sign of
  // a later hit that does take something.
  if (!lootGateOpen_ || (producer && ra == 0)) return;
  lootGateOpen_ = false;
  run(act::sequence(act::delay(producer ? 0.3f : 0.8f),
                    act::call(call(this, &DVBuilding::resourcesBeAttackedAnimSwitch))));
  const Resources amounts{ra, rb, rc};
  for (Resource resource : kResources) {
    // A producer is named after its resource's key, so just the matching round of the loop shows
    // the amount.
    if (producer && getName() == keyOf(resource)) showLoot(this, resource, ra, 0);
    // The signs start from the same point, so ra follows 0.4 seconds later to keep clear of the
    // others.
    if (!producer && amounts[resource] >= 1)
      showLoot(this, resource, amounts[resource], resource == Resource::ra ? 0.4f : 0);
  }
}
