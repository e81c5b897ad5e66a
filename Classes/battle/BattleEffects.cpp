/*
 * Puts effect sprites on a node and builds the actions that move them. The overloads of addEffect
 * for names and animations find a frame and hand it to the one that makes the sprite;
 * throwFragment joins this to hop, lets a piece bounce and removes it at the end. Marks on the
 * ground share one batch node for each map, made on first use.
 */
#include "Classes/battle/BattleEffects.h"

#include "Classes/ui/battle/CommandUI.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/draw/PixelFormat.h"
#include "engine/nodes/SpriteBatch.h"

namespace {

constexpr int kGroundMarksTag = 51250;

float randomTenths(int low, int high) { return static_cast<float>(Random::between(low, high)) / 10; }
float randomTurn() { return static_cast<float>(Random::between(60, 179)); }

}  // namespace

// At play speed 2, an effect of 1 second lasts 0.5.
float paced(float seconds) { return seconds / CommandUI::getPlaySpeed(); }

void loadEffectSheet(const std::string& description) {
  const PixelFormatScope small(PixelFormat::Rgba4444);
  Pictures::shared().loadAtlas(description);
}

Sprite* addEffect(Node* parent, Frame* frame, Point place, int z, float scale) {
  Sprite* sprite = Sprite::create();
  if (frame) sprite->setFrame(frame);
  sprite->setPosition(place);
  sprite->setScale(scale);
  parent->add(sprite, z);
  return sprite;
}

Sprite* addEffect(Node* parent, const std::string& frame, Point place, int z, float scale) {
  return addEffect(parent, Pictures::shared().frame(frame), place, z, scale);
}

Sprite* addEffect(Node* parent, const Animation* animation, Point place, int z, float scale) {
  return addEffect(parent, animation->frames.empty() ? nullptr : animation->frames[0].get(), place, z, scale);
}

Node* groundMarks(Node* map) {
  if (Node* marks = map->child(kGroundMarksTag)) return marks;
  Node* marks = SpriteBatch::create();
  map->add(marks, kGroundMarkZ, kGroundMarksTag);
  return marks;
}

// A way of {100, 0} with a rise of 150 puts the control point at {50, 150}, counted from the
// node's start.
Action* hop(float seconds, Point way, float rise) {
  return act::bezierBy(seconds, {}, way * 0.5f + Point{0, rise}, way);
}

void throwFragment(Node* map, Point from, Point way) {
  loadEffectSheet("UI/towerBullet/Fragment.plist");
  Sprite* piece =
      addEffect(map, formatText("Fragment_%d.png", Random::between(1, 11)), from, kTopmostZ, 0.7f);
  // Shares of 0.3 and then 0.1 carry the piece on after its flight, so it comes to rest at 1.4
  // times `way`.
  const auto bounce = [&](float seconds, float share, float rise) {
    return act::together(hop(seconds, way * share, rise), act::rotateBy(seconds, randomTurn()));
  };
  // Built one by one, because C++ leaves open the order in which arguments are evaluated, and with
  // it the order of the random draws.
  Action* wait = act::delay(static_cast<float>(Random::unit()) / 10);
  Action* flight = act::together(hop(1, way, 150), act::rotateTo(0.6f, randomTurn()));
  Action* first = bounce(randomTenths(4, 7), 0.3f, 40);
  Action* second = bounce(randomTenths(2, 5), 0.1f, 15);
  piece->run(
      act::sequence(wait, flight, first, second, act::delay(0.5f), act::fadeOut(0.7f), act::removeSelf()));
}
