#include "Classes/ui/social/RenamedPanel.h"

#include "engine/base/Log.h"

RenamedPanel* RenamedPanel::create(const std::string& name) { NOT_BUILT(); return {}; }
