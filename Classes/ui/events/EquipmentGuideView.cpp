/*
 * Defines the equipment guide's factory, whose return value is null.
 */
#include "Classes/ui/events/EquipmentGuideView.h"

#include "engine/base/Log.h"

EquipmentGuideView* EquipmentGuideView::create() {
  NOT_BUILT();
  return {};
}
