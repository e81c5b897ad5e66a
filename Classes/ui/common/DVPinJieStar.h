// Four stars in a row, 120 x 30 points from its origin, filled up to a quality in that quality's colour.
#pragma once

#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"

class DVPinJieStar : public Node {
 public:
  CREATE(DVPinJieStar)
  bool init() override;

  virtual int getPinjieNum() const { return static_cast<int>(filled_.size()); }
  virtual void setPinjieNum(int quality);  // kRareQuality changes nothing
  void starAnim();                         // the filled ones shine
  void stopAnim();

 private:
  std::vector<WeakPtr<Sprite>> empty_, filled_;
};
