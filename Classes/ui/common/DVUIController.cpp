#include "Classes/ui/common/DVUIController.h"

#include "engine/base/Log.h"

bool DVUIController::initUICtrl() {
  NOT_BUILT();
  return Layer::init();
}
void DVUIController::closeMenu(Node* sender) { NOT_BUILT(); }
