// Cuts its children off at its content box, also nested, turned and inside a render target. Outside the box
// they take no touches.
#pragma once

#include "engine/scene/Node.h"

namespace engine {

class ClipNode : public Node {
 public:
  CREATE(ClipNode)
  void setClipping(bool on) { clipping_ = on; }
  bool clips(Point world) const override { return clipping_ && !contains(world); }
  void visit(Renderer& renderer, const Transform& parent) override;

 private:
  bool clipping_ = true;
};

}  // namespace engine
