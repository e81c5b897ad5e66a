// The speech bubble over buildings and builders; as wide as its text.
#pragma once

#include <string>

#include "Classes/STL/DVLabel.h"
#include "engine/nodes/NineSlice.h"
#include "engine/nodes/Sprite.h"

class DVBuildingStatusTip : public NineSlice {
 public:
  CREATE(DVBuildingStatusTip)
  bool init() override;
  void setTipString(const std::string& text);

 private:
  RefPtr<DVLabel> label_;
  RefPtr<Sprite> arrow_;
};
