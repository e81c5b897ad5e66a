// A picture: a file, a frame of an atlas or a texture. Anchor in the middle.
#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

class Sprite : public Node {
 public:
  CREATE(Sprite)
  Sprite() { setAnchor(0.5f, 0.5f); }
  using Node::init;
  bool init(const std::string& file);  // false when it is missing
  bool init(Frame* frame);
  bool init(Texture* texture) { return texture && init(Frame::whole(texture)); }
  static Sprite* fromFrame(const std::string& name);  // of the loaded atlases; null when it is missing

  void setPicture(const std::string& file);  // swap in place; a missing one keeps the old
  void setFrame(const std::string& name);
  void setFrame(Frame* frame);
  Frame* frame() const { return frame_; }

  void setMirrored(bool x, bool y) {
    mirroredX_ = x;
    mirroredY_ = y;
  }
  bool mirroredX() const { return mirroredX_; }
  bool mirroredY() const { return mirroredY_; }
  void setGrey(bool grey) { shader_ = grey ? Shader::Grey : Shader::Plain; }
  Shader shader() const { return shader_; }

  void draw(Renderer& renderer, const Transform& world) override;

 private:
  RefPtr<Frame> frame_;
  bool mirroredX_ = false, mirroredY_ = false;
  Shader shader_ = Shader::Plain;
};

}  // namespace engine
