// Smoke behind something that moves: particles stay where they were born in the parent's space.
#pragma once

#include <vector>

#include "engine/nodes/Sprite.h"

namespace engine {

class Trail : public Node {
 public:
  CREATE(Trail)
  using Node::init;
  bool init(const std::string&
                file);  // 200 particles, life 0.3 s, size 4 to 0.5, radial acceleration -120, additive
  void setEmitting(bool on) { emitting_ = on; }
  int particles() const { return static_cast<int>(particles_.size()); }
  void onEnter() override;
  void visit(Renderer& renderer, const Transform& parent) override;

 private:
  struct Particle {
    Point place, speed, source;
    float age;
  };
  void tick(float seconds);
  RefPtr<Frame> frame_;
  std::vector<Particle> particles_;
  float owed_ = 0;
  bool emitting_ = true;
};

}  // namespace engine
