/*
 * Wraps the drawing of the node and its children in a clip; a node that is invisible or not
 * clipping pushes none.
 */
#include "engine/nodes/ClipNode.h"

#include "engine/draw/Renderer.h"

namespace engine {

void ClipNode::visit(Renderer& renderer, const Transform& parent) {
  if (!clipping_ || !visible()) return Node::visit(renderer, parent);
  renderer.pushClip({0, 0, width(), height()}, parent * toParentTransform());
  Node::visit(renderer, parent);
  renderer.popClip();
}

}  // namespace engine
