// A picture without its colours, for choices that can't be made now.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"

class GraySprite : public Sprite {
 public:
  CREATE(GraySprite)
  bool init(const std::string& file) {
    setGrey(true);
    return Sprite::init(file);
  }
};
