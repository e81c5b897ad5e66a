#include "Classes/ui/social/MessageUICtrol.h"

#include "engine/base/Log.h"

MessageUICtrol* MessageUICtrol::create() {
  NOT_BUILT();
  return {};
}

bool MessageUICtrol::doButtonActionDefault() { NOT_BUILT(); return {}; }
