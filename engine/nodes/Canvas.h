// Lines and filled convex polygons that somebody else draws: the function gets the renderer and the node's
// transform.
#pragma once

#include <functional>

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

class Canvas : public Node {
 public:
  using Paint = std::function<void(Renderer&, const Transform&)>;
  CREATE(Canvas)
  using Node::init;
  bool init(Paint paint) {
    paint_ = std::move(paint);
    return true;
  }
  void draw(Renderer& renderer, const Transform& world) override {
    if (paint_) paint_(renderer, world);
  }

 private:
  Paint paint_;
};

}  // namespace engine
