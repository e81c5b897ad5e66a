// Smoke behind something that moves. The trail is a child of what moves; its particles stay where they were
// born in the space around that, and only a turn of the trail's own swings them about its head.
#pragma once

#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

class Trail : public Node {
 public:
  CREATE(Trail)
  using Node::init;
  bool init(const std::string& file);  // the picture of one particle
  bool init(Frame* frame);
  void setEmitting(bool on) { emitting_ = on; }
  int particles() const { return static_cast<int>(particles_.size()); }
  void onEnter() override;
  void visit(Renderer& renderer, const Transform& parent) override;

 private:
  struct Particle {
    Point place;
    float age;
  };
  Transform toSurroundings() const;
  void tick(float seconds);

  RefPtr<Frame> frame_;
  std::vector<Particle> particles_;
  Point last_;  // where the trail stood at the last step
  float owed_ = 0;
  bool emitting_ = true;
};

}  // namespace engine
