// The frames of one art of units, looked up by name once and shared by all units that wear it, until the last
// of them has gone. Animations come at the present play speed.
#pragma once

#include <array>
#include <string>

#include "Classes/Custom/Soldier/Facing.h"
#include "Classes/Custom/Soldier/UnitKind.h"
#include "engine/nodes/Animation.h"

class UnitFrames : public Object {
 public:
  static UnitFrames* of(const std::string& art);
  bool init(const std::string& art);

  Frame* figure(int step, int direction);  // step 0 stands
  Frame* getBulletSpriteFrame(int sector);
  Frame* tracks(int sector);
  Animation* getFireAnimationArray(int sector);
  Animation* bulletInFlight();
  Animation* impact();

 private:
  static constexpr int kLongestWalk = 8;

  std::string art_;
  const UnitKind* kind_ = nullptr;
  std::array<std::array<RefPtr<Frame>, kFigureSectors>, kLongestWalk + 1> figures_;
  std::array<RefPtr<Frame>, kShotSectors> bullets_, tracks_;
  std::array<RefPtr<Animation>, kShotSectors> fires_;
  RefPtr<Animation> bulletInFlight_, impact_;
};
