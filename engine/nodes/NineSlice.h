// A picture whose corners keep their size while its middle stretches. Any content size, also below its caps.
#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

class NineSlice : public Node {
 public:
  CREATE(NineSlice)
  NineSlice() { setAnchor(0.5f, 0.5f); }
  using Node::init;
  // `source`: part of the picture (empty = all); `middle`: what stretches, inside the source, from its top
  // left (empty = the middle third each way).
  bool init(const std::string& file, Rect source = {}, Rect middle = {});
  bool init(Frame* frame, Rect middle = {});
  static NineSlice* fromFrame(const std::string& name, Rect middle = {});
  Frame* frame() const { return frame_; }

  void draw(Renderer& renderer, const Transform& world) override;

 private:
  RefPtr<Frame> frame_;
  Rect middle_;
};

}  // namespace engine
