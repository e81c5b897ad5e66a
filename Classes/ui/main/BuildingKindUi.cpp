/*
 * Tells the panels which content and which picture belong to a building, from a constant table
 * searched by category and, where a row has one, by name. The first matching row wins, and a
 * building without a row gets kOther, which has no panel codes. buildingPicture uses the same row
 * to turn a level into a file name.
 */
#include "Classes/ui/main/BuildingKindUi.h"

#include <algorithm>

#include "Classes/buildings/DVBuilding.h"

namespace {

using enum Category;

// A row without a name takes its whole category, so named rows have to stand before it. Where
// lastPicture is left out it is 1, and all levels share the first picture.
constexpr BuildingKindUi kKinds[] = {
    {.category = Basement,
     .info = kPanelBasement,
     .upgrade = kPanelBasement,
     .lastPicture = 10,
     .pictureEachLevel = true},
    {.category = House, .info = kPanelHouse, .upgrade = kPanelHouse, .lastPicture = 7},
    {.category = Producer,
     .name = "ra",
     .info = kPanelProducerRa,
     .upgrade = kPanelProducerRa,
     .lastPicture = 11},
    {.category = Producer,
     .name = "rb",
     .info = kPanelProducerRb,
     .upgrade = kPanelProducerRb,
     .lastPicture = 11},
    {.category = Producer,
     .name = "rc",
     .info = kPanelProducerRc,
     .upgrade = kPanelProducerRc,
     .lastPicture = 5},
    {.category = Tower, .info = kPanelTower, .upgrade = kPanelTower},
    {.category = Barracks, .info = kPanelBarracks, .upgrade = kPanelBarracks, .lastPicture = 5},
    {.category = TechCenter, .info = kPanelTechCenter, .upgrade = kPanelTechCenter, .lastPicture = 7},
    {.category = Storage, .name = "s1", .info = kPanelStorage, .upgrade = kPanelStorage, .lastPicture = 11},
    {.category = Storage,
     .name = "s2",
     .info = kPanelRcStorage,
     .upgrade = kPanelRcStorage,
     .lastPicture = 9},
    {.category = Wall,
     .info = kPanelWall,
     .upgrade = kPanelWall,
     .lastPicture = 11,
     .pictureEachLevel = true},
    {.category = Bastion, .info = kPanelBastion, .upgrade = kPanelBastion},
    {.category = MissileBase, .info = kPanelMissileBase, .upgrade = kPanelMissileBase},
    {.category = HeroHall, .info = kPanelHeroHall, .upgrade = kPanelHeroHall},
    {.category = CommandCenter, .info = kPanelCommandCenter, .upgrade = kPanelCommandCenter},
    {.category = LandMine, .info = kPanelLandMine, .upgrade = kPanelLandMine},
    {.category = Box, .info = kPanelBox},
    {.category = AllianceBasement, .upgrade = kPanelAllianceBasement},
    {.category = AllianceBattleBase, .upgrade = kPanelAllianceBattleBase},
    {.category = AllianceCreditBase, .upgrade = kPanelAllianceCreditBase},
    {.category = AllianceHeroBase, .upgrade = kPanelAllianceHeroBase},
    {.category = AllianceHouse, .upgrade = kPanelAllianceHouse},
    {.category = AllianceMissileBase, .upgrade = kPanelAllianceMissileBase},
    {.category = AllianceProducer, .upgrade = kPanelAllianceProducer},
};
constexpr BuildingKindUi kOther{.category = None};

}  // namespace

const BuildingKindUi& kindUi(const DVBuilding* building) {
  for (const BuildingKindUi& kind : kKinds)
    if (building->is(kind.category) && (!*kind.name || building->getName() == kind.name)) return kind;
  return kOther;
}

std::string buildingPicture(const DVBuilding* building, int level) {
  const BuildingKindUi& kind = kindUi(building);
  // An even level borrows the picture of the odd one below it: a House at level 4 shows 3, and at
  // level 10 it goes to 9 and is then held at 7. For such kinds lastPicture must be odd, or the
  // clamp would name a picture that is not there. Level 0 ends at 1.
  if (!kind.pictureEachLevel && level % 2 == 0) --level;
  return "UI/buildings/" + building->kindKey() + "_" +
         std::to_string(std::clamp(level, 1, kind.lastPicture)) + ".png";
}
