/*
 * Plays numbered frames on a sprite, once or without end. Each play first collects its frames by
 * number, then stops what is running and starts the new action, so two animations never overlap.
 * The format and the frame count must be set before any play, as both are used to find the frames.
 */
#include "Classes/buildings/DVAnimSprite.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Animation.h"

namespace {

Action* animate(std::vector<RefPtr<Frame>> frames, float delay, bool returnsToFirst) {
  Animation* animation = ReleasePool::add(new Animation);
  animation->frames = std::move(frames);
  animation->seconds = delay;
  animation->returnsToFirst = returnsToFirst;
  return act::animate(animation);
}

}  // namespace

bool DVAnimSprite::init(const std::string& format, int frameCount, float delay, bool loop) {
  format_ = format;
  frameCount_ = frameCount;
  delay_ = delay;
  Frame* first = frameAt(1);
  if (!first || !Sprite::init(first)) return false;
  if (loop) replay();
  return true;
}

Frame* DVAnimSprite::frameAt(int index) const { return Pictures::shared().frame(fillText(format_, {index})); }

std::vector<RefPtr<Frame>> DVAnimSprite::animArrayWithIndex(int from, int to) const {
  std::vector<RefPtr<Frame>> frames;
  const int step = to > from ? 1 : -1;
  // With 5 frames, going from 3 to 7 collects 4, 5, 1, 2. Equal numbers collect nothing, and a
  // start at 0 begins with frame 1, as replay() needs.
  for (int index = from, left = std::abs(to - from); left > 0; --left) {
    index += step;
    if (index <= 0) index = frameCount_;
    if (index > frameCount_) index = 1;
    if (Frame* frame = frameAt(index))
      frames.emplace_back(frame);
    else
      warn("frame is null: %d of %s", index, format_.c_str());
  }
  return frames;
}

void DVAnimSprite::runAnim(int from, int to, float delay, Callback<> then, bool restoreOriginalFrame) {
  auto frames = animArrayWithIndex(from, to);
  // Without frames the running animation goes on, and `then` is not called.
  if (frames.empty()) return;
  delay_ = delay;
  CurFrameIndex_ = to;
  // Must come before run(), as it would stop the new action too.
  stop();
  run(act::sequence(animate(std::move(frames), delay, restoreOriginalFrame), act::call(std::move(then))));
}

void DVAnimSprite::playRepeatForeverAction(int from, int to, float delay) {
  auto frames = animArrayWithIndex(from, to);
  if (frames.empty()) return;
  stop();
  run(act::forever(animate(std::move(frames), delay, false)));
}

void DVAnimSprite::showFrameAtIndex(int index) {
  stop();
  CurFrameIndex_ = index;
  if (Frame* frame = frameAt(index))
    setFrame(frame);
  else
    warn("cann't find frame at showFrameAtIndex: %d of %s", index, format_.c_str());
}

// A runAnim cut short here does not reach its `then`.
void DVAnimSprite::stop() {
  stopActions();
  unscheduleAll();
}
