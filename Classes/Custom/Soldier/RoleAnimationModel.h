// The sprite of a figure and its frames: standing, walking, dying.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"

struct UnitKind;

class RoleAnimationModel : public Node {
 public:
  Sprite* getsprite() const { return sprite_; }        // never null once the figure is made
  Sprite* getShadownSp() const { return ShadownSp_; }  // a hero's smoke
  void setShadownSp(Sprite* smoke) { ShadownSp_ = smoke; }
  PROPERTY(int, Index, 1)  // the direction of the frames

  void setWithName(const std::string& art);
  void runAnimWithIndex(int firstFrame, int index, const std::string& art, bool walking);
  void showFrameWithName(const std::string& frame);
  void runDieAction(const std::string& style, const UnitKind& kind);  // "soldier", "tank" or "plane"

 protected:
  RefPtr<Sprite> sprite_;
  WeakPtr<Sprite> ShadownSp_;
};
