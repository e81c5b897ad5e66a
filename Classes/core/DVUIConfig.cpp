/*
 * Raise the shared activation flag, but only while DvGM reports the matching tutorial as running.
 */
#include "Classes/core/DVUIConfig.h"

#include "Classes/core/DvGM.h"

void tellTutorial() {
  if (DvGM::shared()->getCurNewTask()) DVUIConfig::shared()->setIsActivate(true);
}

void tellEquipmentGuide() {
  if (DvGM::shared()->getInEquipTask()) DVUIConfig::shared()->setIsActivate(true);
}
