// The stone of a troop that fell attacking the own base. A touch on one clears them all, for oil; while there
// is no room for it, the touch is for what stands behind.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"

class TombstoneSprite : public Sprite {
 public:
  static constexpr int kOil = 25;  // a stone

  CREATE(TombstoneSprite)
  using Sprite::init;
  bool init() override { return init(std::string("UI/tom.png")); }

  void onEnter() override;
  void onExit() override;
  bool touchBegan(Touch* touch) override;
  static void removeTom(Node* stone) { stone->removeFromParent(); }

 private:
  bool collectAll();  // false: the player has been told why not
};
