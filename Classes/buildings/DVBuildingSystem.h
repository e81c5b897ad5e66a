// The buildings of one base: made from the reply, looked up, placed, and given jobs.
#pragma once

#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/scene/Node.h"

class DVBuilding;

class DVBuildingSystem : public Object {
 public:
  virtual DVBuilding* getBuildingByInfo(const std::string& category, const std::string& name) const;
  virtual std::vector<DVBuilding*> getBuildArrayByCategory(const std::string& category,
                                                           const std::string& name = "") const;
  void addSoldier(const std::string& type);
  void showAllianceIcon();
  void createNewBuilding(const std::string& category, const std::string& name, float x, float y);
  void ok(Node* sender);
  void cancel(Node* sender);
  void setTId(int id);
};
