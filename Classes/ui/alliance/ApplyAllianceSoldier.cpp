#include "Classes/ui/alliance/ApplyAllianceSoldier.h"

#include "engine/base/Log.h"

ApplyAllianceSoldier* ApplyAllianceSoldier::create() {
  NOT_BUILT();
  return {};
}
