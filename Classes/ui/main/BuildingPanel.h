// What the information panel and the upgrade panel share: the building's picture at the left, its bars at the
// right.
#pragma once

#include <string>
#include <vector>

#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/main/BuildingFacts.h"

class HeroModel;
class PXProgressTimer;

class BuildingPanel : public DVUIController {
 public:
  ~BuildingPanel() override;

  PROPERTY(int, Type, 0)  // a PanelCode; 0 once it closes

 protected:
  bool initFrame();
  // The upper field, which ends above the one at `fieldTop`: the building in its landscape, at the height
  // `y`, and room for its bars.
  void addPortrait(const DVBuilding* building, int level, float y, float fieldTop);
  void addRows(const AttributeRows& rows);
  void refreshRows(const AttributeRows& rows);  // the same ones, as they are now
  void addHero(HeroModel* hero, int nodeType);
  // Returns `file`, and has that picture leave the cache with the panel, as nothing on the map needs it.
  std::string borrowed(std::string file);

 private:
  std::vector<std::string> borrowed_;
  std::vector<WeakPtr<PXProgressTimer>> bars_;
};
