#include "Classes/ui/main/BuildingKindUi.h"

#include <algorithm>

#include "Classes/buildings/DVBuilding.h"

namespace {

constexpr BuildingKindUi kKinds[] = {
    {Category::Basement, "", kPanelBasement, kPanelBasement, 10, true},
    {Category::House, "", kPanelHouse, kPanelHouse, 7},
    {Category::Producer, "ra", kPanelProducerRa, kPanelProducerRa, 11},
    {Category::Producer, "rb", kPanelProducerRb, kPanelProducerRb, 11},
    {Category::Producer, "rc", kPanelProducerRc, kPanelProducerRc, 5},
    {Category::Tower, "", kPanelTower, kPanelTower},
    {Category::Barracks, "", kPanelBarracks, kPanelBarracks, 5},
    {Category::TechCenter, "", kPanelTechCenter, kPanelTechCenter, 7},
    {Category::Storage, "s1", kPanelStorage, kPanelStorage, 11},
    {Category::Storage, "s2", kPanelRcStorage, kPanelRcStorage, 9},
    {Category::Wall, "", kPanelWall, kPanelWall, 11, true},
    {Category::Bastion, "", kPanelBastion, kPanelBastion},
    {Category::MissileBase, "", kPanelMissileBase, kPanelMissileBase},
    {Category::HeroHall, "", kPanelHeroHall, kPanelHeroHall},
    {Category::CommandCenter, "", kPanelCommandCenter, kPanelCommandCenter},
    {Category::LandMine, "", kPanelLandMine, kPanelLandMine},
    {Category::Box, "", kPanelBox, kPanelNone},
    {Category::AllianceBasement, "", kPanelNone, kPanelAllianceBasement},
    {Category::AllianceBattleBase, "", kPanelNone, kPanelAllianceBattleBase},
    {Category::AllianceCreditBase, "", kPanelNone, kPanelAllianceCreditBase},
    {Category::AllianceHeroBase, "", kPanelNone, kPanelAllianceHeroBase},
    {Category::AllianceHouse, "", kPanelNone, kPanelAllianceHouse},
    {Category::AllianceMissileBase, "", kPanelNone, kPanelAllianceMissileBase},
    {Category::AllianceProducer, "", kPanelNone, kPanelAllianceProducer},
};
constexpr BuildingKindUi kOther{Category::None, "", kPanelNone, kPanelNone};

}  // namespace

const BuildingKindUi& kindUi(const DVBuilding* building) {
  for (const BuildingKindUi& kind : kKinds)
    if (building->is(kind.category) && (!*kind.name || building->getName() == kind.name)) return kind;
  return kOther;
}

std::string buildingPicture(const DVBuilding* building, int level) {
  const BuildingKindUi& kind = kindUi(building);
  if (!kind.pictureEachLevel && level % 2 == 0) --level;
  return "UI/buildings/" + building->kindKey() + "_" +
         std::to_string(std::clamp(level, 1, kind.lastPicture)) + ".png";
}
