/*
 * Swaps the picture of a sprite over time. frames() collects the pictures, act::animate() wraps
 * them in an action, and the two helpers run it on a sprite, either without end or followed by the
 * sprite's removal. The action shares the Animation, but its duration is fixed when it is built.
 */
#include "engine/nodes/Animation.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace engine {
namespace {

class AnimateAction : public TimedAction {
 public:
  explicit AnimateAction(Animation* animation)
      : TimedAction(animation->seconds * static_cast<float>(animation->frames.size())),
        animation_(animation) {}

  void begin(Node* node) override {
    auto* sprite = dynamic_cast<Sprite*>(node);
    before_ = sprite ? sprite->frame() : nullptr;
  }

  void update(Node* node, float progress) override {
    auto* sprite = dynamic_cast<Sprite*>(node);
    const auto& frames = animation_->frames;
    if (!sprite || frames.empty()) return;
    if (progress >= 1 && animation_->returnsToFirst && before_) return sprite->setFrame(before_);
    const auto count = static_cast<int>(frames.size());
    // With 4 frames, progress 0.5 gives 2, the third picture; progress 1 gives 4, which the clamp
    // below brings back to 3.
    const int shown = static_cast<int>(progress * static_cast<float>(count));
    sprite->setFrame(frames[std::clamp(shown, 0, count - 1)]);
  }

 private:
  RefPtr<Animation> animation_;
  RefPtr<Frame> before_;
};

}  // namespace

Animation* frames(const std::string& format, int from, int to, float seconds) {
  auto* animation = ReleasePool::add(new Animation);
  animation->seconds = seconds;
  const int way = from <= to ? 1 : -1;
  // Ending at to + way includes `to` itself: from 3 to 1 gives 3, 2, 1.
  for (int number = from; number != to + way; number += way)
    if (Frame* frame = Pictures::shared().frame(fillText(format, {number})))
      animation->frames.push_back(frame);
  return animation;
}

TimedAction* act::animate(Animation* animation) { return ReleasePool::add(new AnimateAction(animation)); }

void playForever(Sprite* sprite, Animation* animation) { sprite->run(act::forever(act::animate(animation))); }

void playOnceAndRemove(Sprite* sprite, Animation* animation) {
  sprite->run(act::sequence(act::animate(animation), act::removeSelf()));
}

}  // namespace engine
