#include "Classes/buildings/DVBuildingSystem.h"

#include "engine/base/Log.h"

DVBuilding* DVBuildingSystem::getBuildingByInfo(const std::string& category, const std::string& name) const {
  NOT_BUILT();
  return {};
}
std::vector<DVBuilding*> DVBuildingSystem::getBuildArrayByCategory(const std::string& category,
                                                                   const std::string& name) const {
  NOT_BUILT();
  return {};
}
void DVBuildingSystem::addSoldier(const std::string& type) { NOT_BUILT(); }
void DVBuildingSystem::showAllianceIcon() { NOT_BUILT(); }
void DVBuildingSystem::createNewBuilding(const std::string& category, const std::string& name, float x,
                                         float y) {
  NOT_BUILT();
}
void DVBuildingSystem::ok(Node* sender) { NOT_BUILT(); }
void DVBuildingSystem::cancel(Node* sender) { NOT_BUILT(); }
void DVBuildingSystem::setTId(int id) { NOT_BUILT(); }
