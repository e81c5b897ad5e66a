// A sprite that plays frames named by a format with the numbers 1 to `frameCount`: the moving part of a look.
#pragma once

#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"

class DVAnimSprite : public Sprite {
 public:
  CREATE(DVAnimSprite)
  bool init(const std::string& format, int frameCount, float delay, bool loop);  // false without frame 1

  PROPERTY(int, CurFrameIndex, 1)
  void setDelay(float seconds) { delay_ = seconds; }
  void setFrameCount(int count) { frameCount_ = count; }
  void setFrameName(const std::string& format) { format_ = format; }

  // The frames after `from` up to `to`, in either direction and round the ends.
  std::vector<RefPtr<Frame>> animArrayWithIndex(int from, int to) const;
  void runAnim(int from, int to, float delay, Callback<> then = {}, bool restoreOriginalFrame = false);
  void playRepeatForeverAction(int from, int to, float delay);
  void replay() { playRepeatForeverAction(0, frameCount_, delay_); }
  void showFrameAtIndex(int index);
  void stop();

 private:
  Frame* frameAt(int index) const;

  std::string format_;
  int frameCount_ = 0;
  float delay_ = 0;
};
