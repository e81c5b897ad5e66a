/*
 * Draws range rings as sprites of one batch that hangs on the map, so create has to succeed before
 * a ring can be added. Both colours take the same path and differ only in the name of the picture.
 */
#include "Classes/map/DVBatchOrnament.h"

#include <climits>

#include "Classes/STL/Widgets.h"
#include "engine/base/Text.h"
#include "engine/draw/Pictures.h"

namespace {

constexpr const char* kAtlas = "buildings/buildOrnament.plist";
constexpr int kZ = INT_MIN + 3, kTag = 12;
constexpr int kSmallRing = 150, kLargeRing = 300;  // the radii that have a picture

}  // namespace

DVBatchOrnament* DVBatchOrnament::create(Node* map) {
  DVBatchOrnament* rings = ReleasePool::add(new DVBatchOrnament);
  return rings->initWithParent(map) ? rings : nullptr;
}

bool DVBatchOrnament::initWithParent(Node* parent) {
  Pictures::shared().loadAtlas(kAtlas);
  batch_ = SpriteBatch::create("buildings/buildOrnament.png");
  if (batch_) parent->add(batch_, kZ, kTag);
  return batch_;
}

Sprite* DVBatchOrnament::addDefAreaNode(const Node* node, float radius) {
  return addRing("tower_DefAreaX%d.png", node, radius);
}

Sprite* DVBatchOrnament::addDefAreaNodeRed(const Node* node, float radius) {
  return addRing("tower_DefAreaRedX%d.png", node, radius);
}

Sprite* DVBatchOrnament::addRing(const char* format, const Node* node, float radius) {
  if (!batch_) return nullptr;
  Pictures::shared().loadAtlas(kAtlas);
  // A radius of 120 takes the picture for 150 at a scale of 0.8, and 225 the one for 300 at 0.75.
  // From 150 on the large one is used, which is stretched beyond 300.
  const int painted = radius < kSmallRing ? kSmallRing : kLargeRing;
  return addIcon(batch_, fillText(format, {painted}), node->position(), {.scale = radius / painted});
}
