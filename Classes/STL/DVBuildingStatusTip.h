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
  void visit(Renderer& renderer, const Transform& parent) override;  // shows nothing under the HUD's counters
  static DVBuildingStatusTip* addTo(Node* building);                 // hidden until it says something
  void setTipString(const std::string& text);
  void say(const std::string& text);  // shows it with that text; "" hides it

 private:
  RefPtr<DVLabel> label_;
  RefPtr<Sprite> arrow_;
};
