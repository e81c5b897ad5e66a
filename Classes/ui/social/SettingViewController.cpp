#include "Classes/ui/social/SettingViewController.h"

#include "engine/base/Log.h"

SettingViewController* SettingViewController::create() { NOT_BUILT(); return {}; }
