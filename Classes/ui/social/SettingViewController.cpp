#include "Classes/ui/social/SettingViewController.h"

#include "Classes/core/Platform.h"
#include "engine/base/Log.h"

SettingViewController* SettingViewController::create() { NOT_BUILT(); return {}; }
void SettingViewController::bindAcount(Node* sender) { Platform::sharePlantform()->enterSNS(); }
