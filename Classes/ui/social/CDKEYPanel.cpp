#include "Classes/ui/social/CDKEYPanel.h"

#include "engine/base/Log.h"

void CDKEYPanel::doCDKEYRequest(const Json::Value& reply) { NOT_BUILT(); }
