#include "Classes/ui/main/BuildingPanel.h"

#include "Classes/STL/PXProgressTimer.h"
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/ui/common/RecentPictures.h"
#include "Classes/ui/hero/HeroAttNode.h"
#include "Classes/ui/main/BuildingKindUi.h"

BuildingPanel::~BuildingPanel() {
  for (const std::string& file : borrowed_) letGoLater(file);
}

std::string BuildingPanel::borrowed(std::string file) { return borrowed_.emplace_back(std::move(file)); }

bool BuildingPanel::initFrame() {
  constexpr int kBeforeTheHeroView = -216;
  if (!initUICtrl()) return false;
  closeButtonMenu()->setPriority(kBeforeTheHeroView);
  return true;
}

void BuildingPanel::addPortrait(const DVBuilding* building, int level, float y) {
  addIcon(this, borrowed("UI/traingcenter/blue_bg.png"), {250, y}, {.z = 2});
  addIcon(this, borrowed(buildingPicture(building, level)), {250, y}, {.z = 3});
  addLabel(this, tr(building->kindKey()), {250, y + 140},
           {.size = 28, .color = kPaleBlue, .fit = 430, .z = 6});
}

void BuildingPanel::addRows(const AttributeRows& rows) {
  for (const AttributeRow& row : rows) {
    auto* bar = PXProgressTimer::createWithNumber(row.type, row.now, row.next, row.text.c_str());
    bar->setAnchor(0, 0);
    bar->setPosition(517, row.y);
    add(bar, 6);
  }
}

void BuildingPanel::addHero(HeroModel* hero, int nodeType) {
  if (Node* view = hero ? HeroAttNode::create(hero, nodeType) : nullptr) add(view, 10);
}
