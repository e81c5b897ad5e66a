// The scroll view of the game's panels. Buttons inside are pressed, and drag it too; what lies behind it gets
// no touch.
#pragma once

#include "Classes/STL/Priorities.h"
#include "Classes/core/Prelude.h"
#include "engine/nodes/ScrollView.h"

class DVScrollView : public ScrollView {
 public:
  CREATE(DVScrollView)
  DVScrollView() { setPriority(priority::kScrollView); }
  void registerTouches() override;
};
