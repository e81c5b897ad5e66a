/*
 * Shows one frame at a time. Each way to set a picture ends in setFrame(Frame*), which keeps the
 * frame and takes over its size; draw passes it on with the sprite's colour, shader and mirroring.
 */
#include "engine/nodes/Sprite.h"

#include "engine/base/Log.h"

namespace engine {

bool Sprite::init(const std::string& file) { return init(Pictures::shared().picture(file)); }

bool Sprite::init(Frame* frame) {
  if (!frame || !Node::init()) return false;
  setFrame(frame);
  return true;
}

Sprite* Sprite::fromFrame(const std::string& name) { return create(Pictures::shared().frame(name)); }

void Sprite::setPicture(const std::string& file) {
  if (Frame* frame = Pictures::shared().picture(file)) setFrame(frame);
}

void Sprite::setFrame(const std::string& name) {
  if (Frame* frame = Pictures::shared().frame(name)) setFrame(frame);
}

void Sprite::setFrame(Frame* frame) {
  if (!frame) return warn("a sprite keeps its picture: no frame to show instead");
  // The same frame again leaves a content size that was set since then untouched.
  if (frame == frame_) return;
  frame_ = frame;
  setContentSize(frame->size);
}

void Sprite::draw(Renderer& renderer, const Transform& world) {
  if (frame_)
    renderer.drawFrame(*frame_, world, shownColor(), Blend::Normal, shader_, mirroredX_, mirroredY_);
}

}  // namespace engine
