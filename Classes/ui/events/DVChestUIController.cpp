#include "Classes/ui/events/DVChestUIController.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

DVChestUIController* DVChestUIController::shared() { return OpenWindow<DVChestUIController>::shared(); }
void DVChestUIController::reloadChest(const Json::Value& reply) { NOT_BUILT(); }

DVChestUIController* DVChestUIController::create() { NOT_BUILT(); return {}; }
void DVChestUIController::showTips(const std::string& name, Point point) { NOT_BUILT(); }
void DVChestUIController::hideTips() { NOT_BUILT(); }
