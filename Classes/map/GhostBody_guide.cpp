// In the tutorial's two battles a hand shows how troops are dropped: by taps, then by a finger that stays.
// The battle HUD takes it all away at the first drop.
#include "Classes/Custom/Soldier/UnitKind.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DvGM.h"
#include "Classes/map/GhostBody.h"
#include "Classes/map/MapLayer.h"
#include "engine/nodes/Animation.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"

namespace {

// Values of getCurTaskIndex at which a hand is shown; at any other step showGuide leaves the map
// as it is.
enum Step { kTapping = 11, kHolding = 42 };
// kFigure must stay the last tag. showTap gives its figures kFigure + tap, so 103 to 105 for the
// three taps, and endGuide removes nodes by the whole range from kHand to there.
enum GuideTag { kHand = 100, kHint = 101, kRing = 102, kFigure = 103 };
constexpr int kGuideZ = 9999;
constexpr Point kHandOffset{62, -108};  // from its fingertip

constexpr struct {
  Point place;
  const char* figure;
} kTaps[] = {{{1020, 1093}, "c7_stand1_1_16.png"},
             {{1049, 1041}, "c7_stand1_1_16.png"},
             {{1139, 1033}, "c7_stand1_1_15.png"}};
constexpr Point kTapsTarget{1253, 1037}, kHoldPlace{1094, 1094}, kHoldTarget{1233, 1057};

Action* ripple(float frameSeconds) { return act::animate(frames("guideRound%d.png", 1, 5, frameSeconds)); }

// showTaps adds one ring and showTap moves it from place to place, while placeC1 adds a new one
// each time, which removes itself.
Sprite* addRing(Node* map, Point place) {
  return addIcon(map, "guideRound1.png", place, {.z = kGuideZ, .tag = kRing});
}

void walkAway(Sprite* figure, Point target, float seconds, float fading) {
  figure->run(act::sequence(act::moveTo(seconds, target), act::fadeOut(fading), act::removeSelf()));
}

}  // namespace

void GhostBody::showGuide() {
  const int step = DvGM::shared()->getCurTaskIndex();
  if (step != kTapping && step != kHolding) return;
  Pictures::shared().loadAtlas("UI/guideRound.plist");
  DVLabel* hint = DVLabel::create(tr(step == kTapping ? "guideLabel1" : "guideLabel2"));
  hint->setOutline(2.5f);
  hint->addStrip();
  hint->setScale(5 / 6.0f);
  hint->setPosition(Director::shared().center().x + 50, 200);
  addToScene(hint, 10, kHint);
  if (step == kTapping) return showTaps();
  loadUnitSheets("c1");
  // The hand lies one level above the figures of placeC1, which stand at kGuideZ itself.
  addIcon(mapLayer_, "UI/guide_hand.png", kHoldPlace + kHandOffset, {.z = kGuideZ + 1, .tag = kHand});
  // A figure lives for 2.5 seconds, two of walking and half of fading, and a new one comes each
  // second, so up to three are on their way at once, under the same tag.
  Scheduler::shared().schedule(call(this, &GhostBody::placeC1), 1);
}

void GhostBody::showTaps() {
  loadUnitSheets("c7");
  addRing(mapLayer_, kTaps[0].place);
  // One tap: the figure and the ring appear at once, the hand rests for a second, as long as the
  // ring's five frames of 0.2 seconds, and then glides to the next place. A round of three takes 3
  // + 0.5 + 0.7 + 0.7 = 4.9 seconds.
  const auto tap = [this](void (GhostBody::*show)(), float seconds, Point next) {
    return act::sequence(act::call(call(this, show)), act::delay(1),
                         act::moveTo(seconds, next + kHandOffset));
  };
  addIcon(mapLayer_, "UI/guide_hand.png", kTaps[0].place + kHandOffset, {.z = kGuideZ, .tag = kHand})
      ->run(act::forever(act::sequence(tap(&GhostBody::hand1, 0.5f, kTaps[1].place),
                                       tap(&GhostBody::hand2, 0.7f, kTaps[2].place),
                                       tap(&GhostBody::hand3, 0.7f, kTaps[0].place))));
}

void GhostBody::showTap(int tap) {
  const auto& [place, picture] = kTaps[tap];
  if (Node* ring = mapLayer_->child(kRing)) {
    ring->setPosition(place);
    ring->run(act::sequence(act::show(), ripple(0.2f), act::hide()));
  }
  Sprite* figure =
      addIcon(mapLayer_, picture, place, {.scale = 0.5f, .z = kGuideZ - 1, .tag = kFigure + tap});
  // All figures walk 100 units a second, wherever they start. The first has about 240 units to go,
  // hence 2.4 seconds, and is gone before its tap comes round again.
  walkAway(figure, kTapsTarget, place.distance(kTapsTarget) / 100, 0.4f);
}

void GhostBody::placeC1() {
  Sprite* figure =
      addIcon(mapLayer_, "c1_walk1_1_15.png", kHoldPlace, {.scale = 0.5f, .z = kGuideZ, .tag = kFigure});
  figure->setAnchor(0.5f, unitKind("c1").figure.anchor);
  playForever(figure, frames("c1_walk%d_1_14.png", 1, 4, 0.16f));
  walkAway(figure, kHoldTarget, 2, 0.5f);
  addRing(mapLayer_, kHoldPlace)->run(act::sequence(ripple(0.1f), act::fadeOut(0.1f), act::removeSelf()));
}

void GhostBody::endGuide() {
  // The timer is ended before the test for the hand, so no figure can be added after this call,
  // even when there is no hand to remove.
  Scheduler::shared().unschedule(call(this, &GhostBody::placeC1));
  if (!mapLayer_->child(kHand)) return;
  for (Node* node : mapLayer_->children())
    if (node->tag() >= kHand && node->tag() < kFigure + std::ssize(kTaps) && node->z() >= kGuideZ - 1)
      node->removeFromParent();
}
