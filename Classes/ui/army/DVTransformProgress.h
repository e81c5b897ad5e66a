// One attribute on a transformation page: its bar, the stars of its aptitude, its lock, and what the offered
// change would do to it.
#pragma once

#include "Classes/STL/PXProgressTimer.h"
#include "engine/nodes/Sprite.h"

class DVPinJieStar;

class DVTransformProgress : public PXProgressTimer {
 public:
  CREATE(DVTransformProgress)
  bool init(int type, Callback<DVTransformProgress*> lockPressed);

  bool getIsLock() const { return locked_; }
  void setIsLock(bool locked);
  void setUnlock() { setIsLock(false); }
  PROPERTY(int, MaxValue, 0)
  PROPERTY(int, CurValue, 0)
  DVPinJieStar* getPinJieStar() const { return stars_; }
  void setPinJieStarNum(int stars, bool shining);
  void setChangeValue(int delta);

 private:
  bool locked_ = false;
  WeakPtr<DVPinJieStar> stars_;
  WeakPtr<Sprite> lock_, tick_, up_, down_;
  WeakPtr<Label> change_;
};
