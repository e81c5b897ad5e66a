#include "Classes/buildings/DVBuilding.h"

#include "engine/base/Log.h"

std::string DVBuilding::getCategory() const {
  NOT_BUILT();
  return {};
}
std::string DVBuilding::getName() const {
  NOT_BUILT();
  return {};
}
int DVBuilding::getLevel() const {
  NOT_BUILT();
  return {};
}
int DVBuilding::getStatus() const {
  NOT_BUILT();
  return {};
}
int DVBuilding::getBulkRow() const {
  NOT_BUILT();
  return {};
}
int DVBuilding::getBulkCol() const {
  NOT_BUILT();
  return {};
}
void DVBuilding::setDrawArea(bool shown) { NOT_BUILT(); }
void DVBuilding::showBuildingTip() { NOT_BUILT(); }
void DVBuilding::hiddenBuildingTip() { NOT_BUILT(); }
void DVBuilding::startAnimation() { NOT_BUILT(); }
void DVBuilding::stopAnimation() { NOT_BUILT(); }
DVBuildingConfig* DVBuilding::getConfig() const {
  NOT_BUILT();
  return {};
}
