#include "Classes/buildings/DVBuildingConfig.h"

#include "engine/base/Log.h"

int DVBuildingConfig::getBulkRow() const {
  NOT_BUILT();
  return {};
}
int DVBuildingConfig::getBulkCol() const {
  NOT_BUILT();
  return {};
}
Point DVBuildingConfig::getProgressPoint() const {
  NOT_BUILT();
  return {};
}
