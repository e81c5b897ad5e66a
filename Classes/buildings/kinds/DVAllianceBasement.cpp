/*
 * Hands each new level on to the building system that currentBuildingSystem(false) gives, if there
 * is one.
 */
#include "Classes/buildings/kinds/DVAllianceBasement.h"

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/map/CurrentBody.h"

void DVAllianceBasement::setLevel(int level) {
  DVHeadquarters::setLevel(level);
  if (DVBuildingSystem* buildings = currentBuildingSystem(false)) buildings->setABasementLevel(level);
}
