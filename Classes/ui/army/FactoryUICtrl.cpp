#include "Classes/ui/army/FactoryUICtrl.h"

#include "Classes/ui/common/OpenWindow.h"
#include "engine/base/Log.h"

FactoryUICtrl* FactoryUICtrl::sharedController(const DVBarrack* barracks) {
  FactoryUICtrl* page = OpenWindow<FactoryUICtrl>::shared();
  return page && page->getTarget() == barracks ? page : nullptr;
}

DVBarrack* FactoryUICtrl::getTarget() const {
  NOT_BUILT();
  return {};
}
