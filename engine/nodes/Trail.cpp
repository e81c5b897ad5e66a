/*
 * Draws a shrinking, fading tail of pictures behind a moving node. Entering empties the tail and
 * schedules the tick; each tick ages the particles, drops the old ones and adds new ones along the
 * way since the last tick, and visit draws what is there. Places are kept in the space around the
 * parent, so visit must first undo the parent's own transform.
 */
#include "engine/nodes/Trail.h"

#include <algorithm>

namespace engine {
namespace {

constexpr int kParticles = 200;
constexpr float kLife = 0.3f;                      // seconds
constexpr float kFirstSize = 4, kLastSize = 0.5f;  // points

}  // namespace

bool Trail::init(const std::string& file) { return init(Pictures::shared().picture(file)); }

bool Trail::init(Frame* frame) {
  frame_ = frame;
  return frame && Node::init();
}

void Trail::onEnter() {
  Node::onEnter();
  particles_.clear();
  owed_ = 0;
  // Without this the first tick after entering would spread particles from where the trail stood
  // before.
  last_ = toSurroundings().apply(Point{});
  schedule(call(this, &Trail::tick));
}

Transform Trail::toSurroundings() const {
  return parent() ? parent()->toParentTransform() * toParentTransform() : toParentTransform();
}

void Trail::tick(float seconds) {
  for (Particle& particle : particles_) particle.age += seconds;
  std::erase_if(particles_, [](const Particle& particle) { return particle.age >= kLife; });

  // The place is noted even while not emitting, so that switching on again fills only one step's
  // way.
  const Point now = toSurroundings().apply(Point{}), before = std::exchange(last_, now);
  if (!emitting_) return;
  owed_ += seconds * kParticles / kLife;
  const int born = std::min(static_cast<int>(owed_), kParticles);
  // A step of 1/60 s owes 11.11: 11 are born and 0.11 is carried over. The whole part goes even
  // where births were capped: 0.5 s owes 333.3, 200 are born and only 0.3 stays.
  owed_ -= static_cast<float>(static_cast<int>(owed_));
  // Spread over the way of this step, so that a fast thing leaves no gaps.
  for (int i = 1; i <= born; ++i) {
    const float share = static_cast<float>(i) / static_cast<float>(born);
    particles_.push_back({lerp(before, now, share), std::min(seconds, kLife) * (1 - share)});
  }
  if (particles_.size() > kParticles) particles_.erase(particles_.begin(), particles_.end() - kParticles);
}

void Trail::visit(Renderer& renderer, const Transform& parent) {
  Node::visit(renderer, parent);
  if (!visible() || !frame_ || !this->parent() || !this->parent()->toParentTransform().invertible()) return;
  // The emitter has neither speed nor spread: only a turn of the trail moves a particle once it is born.
  const Transform surroundings = parent * this->parent()->toParentTransform().inverse();
  const Transform own = toParentTransform(), turn{own.a, own.b, own.c, own.d};
  const Point head = toSurroundings().apply(Point{});
  const Size size = frame_->size;
  Color4 color = shownColor();
  const float opacity = color.a;
  for (const Particle& particle : particles_) {
    const float left = 1 - particle.age / kLife;
    const float scale = (kLastSize + (kFirstSize - kLastSize) * left) / std::max(size.width, 1.0f);
    color.a = static_cast<uint8_t>(opacity * left);
    const Point middle = head + turn.apply(particle.place - head);
    const Transform place{
        scale, 0, 0, scale, middle.x - size.width * scale / 2, middle.y - size.height * scale / 2};
    renderer.drawFrame(*frame_, surroundings * place, color, Blend::Additive);
  }
}

}  // namespace engine
