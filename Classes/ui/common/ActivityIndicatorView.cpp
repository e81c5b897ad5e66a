#include "Classes/ui/common/ActivityIndicatorView.h"

#include "engine/base/Log.h"

bool ActivityIndicatorView::init() {
  NOT_BUILT();
  return Layer::init();
}
