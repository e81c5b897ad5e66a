/*
 * Plays the coming and going of a flyer entirely with actions on the map, so the caller gets
 * nothing back and has nothing to clean up after a full flight. flyHeroIn starts movement, sound
 * and flame together, and raiseDust runs its own sequence beside them. Nothing ties these together
 * but their durations, so a change to one of them must be matched in the others.
 */
#include "Classes/map/HeroFlyer.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/DVAudioGM.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"

namespace {

constexpr float kFrameSeconds = 0.08f, kLandingSeconds = 2.8f;

// The dust stays under the flyer for as long as it is near the ground.
void raiseDust(Node* map, Point ground, float seconds) {
  Sprite* shadow = addIcon(map, "heroflyer_shadow.png", ground, {.scale = 0.8f, .z = -2});
  Sprite* smoke = addIcon(map, "heroflyer_smoke_1.png", ground, {.scale = 1.5f, .z = -1});
  if (!shadow || !smoke) return;
  playForever(smoke, frames("heroflyer_smoke_%d.png", 1, 10, kFrameSeconds));
  for (Sprite* sprite : {shadow, smoke}) {
    // Both are hidden for the first 0.9 seconds of the descent. With dustSeconds of 3 they are
    // gone after 0.9 + 3 + 0.5 = 4.4 seconds.
    sprite->setVisible(false);
    sprite->run(act::sequence(act::delay(HeroFlight::kDustAfter), act::show(), act::delay(seconds),
                              act::fadeOut(0.5f), act::removeSelf()));
  }
}

}  // namespace

void flyHeroIn(Node* map, Point point, const HeroFlight& flight) {
  Pictures::shared().loadAtlas("UI/soldierres/heroflyer.plist");
  Sprite* flyer =
      addIcon(map, "UI/soldierres/heroflyer.h1.png", point + Point{0, 500}, {.scale = 0.6f, .z = 9999});
  if (!flyer) return;
  // The easing makes the flyer brake towards the ground and gather speed as it leaves. Its x never
  // changes, and leavesTo is a height on the map, not a distance from the point.
  flyer->run(act::sequence(
      act::easeExponentialOut(act::moveTo(kLandingSeconds, point)), act::delay(flight.waitSeconds),
      act::easeExponentialIn(act::moveTo(flight.leaveSeconds, {point.x, flight.leavesTo})),
      act::removeSelf()));
  flyer->run(act::sequence(act::delay(1.3f), act::call([] { playSound("sound_deployH1.mp3", 1.5f); })));
  if (Sprite* flame = addIcon(flyer, "heroflyer_effect_1.png", {167, 128}, {.z = 2})) {
    playForever(flame, frames("heroflyer_effect_%d.png", 1, 7, kFrameSeconds));
    flame->setVisible(false);
    // The flame is a child of the flyer, so it moves with it and needs no removal of its own.
    flame->run(act::sequence(act::delay(0.6f), act::show()));
  }
  raiseDust(map, point - Point{0, 10}, flight.dustSeconds);
}
