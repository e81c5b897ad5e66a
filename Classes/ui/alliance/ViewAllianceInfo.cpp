#include "Classes/ui/alliance/ViewAllianceInfo.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

ViewAllianceInfo* ViewAllianceInfo::shared() { return OpenWindow<ViewAllianceInfo>::shared(); }
void ViewAllianceInfo::reloadAllianceMember(const Json::Value& reply) { NOT_BUILT(); }

ViewAllianceInfo* ViewAllianceInfo::create(int allianceId) {
  NOT_BUILT();
  return nullptr;
}
