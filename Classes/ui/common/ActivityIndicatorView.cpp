#include "Classes/ui/common/ActivityIndicatorView.h"

#include "Classes/STL/Widgets.h"
#include "engine/nodes/Animation.h"
#include "engine/scene/Director.h"

bool ActivityIndicatorView::init() {
  if (!Layer::init()) return false;
  Pictures::shared().loadAtlas("UI/loading.plist");
  Sprite* mark = addIcon(this, "loading1.png", Director::shared().center());
  if (!mark) return true;
  Animation* turn = frames("loading%d.png", 1, 13, 0.07f);
  turn->returnsToFirst = true;
  playForever(mark, turn);
  return true;
}
