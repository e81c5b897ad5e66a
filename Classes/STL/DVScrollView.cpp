#include "Classes/STL/DVScrollView.h"

#include <algorithm>
#include <climits>

#include "engine/scene/Touches.h"

void DVScrollView::registerTouches() {
  // A window around it stops the touch, after the buttons inside have seen it.
  const int around = Touches::shared().priorityAround(parent(), INT_MAX, true);
  Touches::shared().add(this, std::min(touchPriority(), around), around == INT_MAX);
}
