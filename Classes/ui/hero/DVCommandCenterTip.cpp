#include "Classes/ui/hero/DVCommandCenterTip.h"

#include "engine/base/Log.h"

bool DVCommandCenterTip::init(bool ownBase) {
  NOT_BUILT();
  return true;
}
