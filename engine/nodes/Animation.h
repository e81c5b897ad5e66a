// Frame animations: frames("star%d.png", 1, 10, 0.08f) gives the pictures, act::animate plays them on a
// sprite.
#pragma once

#include <string>
#include <vector>

#include "engine/nodes/Sprite.h"
#include "engine/scene/Action.h"

namespace engine {

struct Animation : Object {
  std::vector<RefPtr<Frame>> frames;
  float seconds = 0.1f;         // for each frame
  bool returnsToFirst = false;  // to the picture that the sprite showed before
};

// Frames of the loaded atlases named by the format with `from` to `to` (also downwards); missing ones are
// skipped.
Animation* frames(const std::string& format, int from, int to, float seconds);

namespace act {
TimedAction* animate(Animation* animation);  // once; repeat and forever make more of it
}

void playForever(Sprite* sprite, Animation* animation);
void playOnceAndRemove(Sprite* sprite, Animation* animation);

}  // namespace engine
