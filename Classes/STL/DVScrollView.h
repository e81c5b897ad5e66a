// The scroll view of the game's panels. Buttons inside it can be pressed, and a drag may begin on
// them. What lies behind the view gets no touch.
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
