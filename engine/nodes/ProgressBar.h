// Shows a part of a sprite, grown from one side. The percentage is stored as given and drawn between 0 and
// 100.
#pragma once

#include "engine/nodes/Sprite.h"
#include "engine/scene/Action.h"

namespace engine {

class ProgressBar : public Node {
 public:
  CREATE(ProgressBar)
  ProgressBar() { setAnchor(0.5f, 0.5f); }
  using Node::init;
  bool init(Sprite* picture);

  // Where it starts (0 or 1 on each axis, 0.5 = grows both ways) and along which axes it grows (0 or 1).
  void setGrowth(Point start, Point axes) {
    start_ = start;
    axes_ = axes;
  }
  void setPercentage(float percentage) { percentage_ = percentage; }
  float percentage() const { return percentage_; }
  Sprite* picture() const { return picture_; }

  void draw(Renderer& renderer, const Transform& world) override;

 private:
  RefPtr<Sprite> picture_;
  Point start_{0, 0}, axes_{1, 0};
  float percentage_ = 0;
};

namespace act {
TimedAction* progress(float seconds, float from, float to);
}

}  // namespace engine
