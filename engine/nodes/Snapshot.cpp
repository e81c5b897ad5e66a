/*
 * Visits a node tree once into a target as large as the window, then wraps the target's texture in
 * a new sprite.
 */
#include "engine/nodes/Snapshot.h"

#include "engine/draw/RenderTarget.h"
#include "engine/scene/Director.h"

namespace engine {

Sprite* snapshot(Node* node) {
  if (!node) return nullptr;
  const RefPtr<RenderTarget> target = RenderTarget::create(Director::shared().windowSize());
  if (!target) return nullptr;
  target->begin();
  node->visit(Renderer::shared(), Transform{});
  target->end();
  return Sprite::create(target->texture());
}

}  // namespace engine
