/*
 * Draws a cut of a sprite's frame whose size follows the percentage. The sprite is no child of the
 * bar: it lends its frame, mirroring, colour and shader, read afresh in each draw. The action only
 * moves the percentage, which draw turns into a span on each axis.
 */
#include "engine/nodes/ProgressBar.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

struct Span {
  float from, to;
};

// The shown part of one axis, from 0 to 1.
Span grown(float share, float start, float axis) {
  // An axis of 0 gives the full length, an axis of 1 the share. With a share of 0.25, start 0
  // gives 0 to 0.25, start 0.5 gives 0.375 to 0.625 and start 1 gives 0.75 to 1.
  const float length = 1 - axis + axis * share;
  const float from = std::clamp(start - length / 2, 0.0f, 1 - length);
  return {from, from + length};
}

class ProgressAction : public TimedAction {
 public:
  ProgressAction(float seconds, float from, float to) : TimedAction(seconds), from_(from), to_(to) {}
  // Ends on exactly to_, free of rounding; a node that is no ProgressBar is left alone.
  void update(Node* node, float progress) override {
    if (auto* bar = dynamic_cast<ProgressBar*>(node))
      bar->setPercentage(progress >= 1 ? to_ : from_ + (to_ - from_) * progress);
  }

 private:
  float from_, to_;
};

}  // namespace

bool ProgressBar::init(Sprite* picture) {
  if (!picture || !Node::init()) return false;
  picture_ = picture;
  setContentSize(picture->contentSize());
  return true;
}

void ProgressBar::draw(Renderer& renderer, const Transform& world) {
  const Frame* frame = picture_ ? picture_->frame() : nullptr;
  if (!frame) return;
  // std::clamp would let NaN through.
  const float share = std::isnan(percentage_) ? 0 : std::clamp(percentage_, 0.0f, 100.0f) / 100;
  const auto [width, height] = frame->size;
  Span x = grown(share, start_.x, axes_.x), y = grown(share, start_.y, axes_.y);
  Transform place;
  // The span is flipped along with the picture, so the bar still grows from the same side: 0 to
  // 0.25 becomes 0.75 to 1 in the frame, and the mirroring puts that back at 0 to 0.25.
  if (picture_->mirroredX()) {
    x = {1 - x.to, 1 - x.from};
    place = place * Transform{-1, 0, 0, 1, width, 0};
  }
  if (picture_->mirroredY()) {
    y = {1 - y.to, 1 - y.from};
    place = place * Transform{1, 0, 0, -1, 0, height};
  }
  const Rect part{x.from * width, y.from * height, (x.to - x.from) * width, (y.to - y.from) * height};

  const Color4 own = shownColor(), inner = picture_->shownColor();
  const auto mixed = [](int a, int b) { return static_cast<uint8_t>(a * b / 255); };
  const Color4 color{mixed(own.r, inner.r), mixed(own.g, inner.g), mixed(own.b, inner.b),
                     mixed(own.a, inner.a)};
  // Source and target are the same rectangle, so the picture is uncovered in place, not squeezed.
  renderer.drawPart(*frame, part, part, world * place, color, Blend::Normal, picture_->shader());
}

TimedAction* act::progress(float seconds, float from, float to) {
  return ReleasePool::add(new ProgressAction(seconds, from, to));
}

}  // namespace engine
