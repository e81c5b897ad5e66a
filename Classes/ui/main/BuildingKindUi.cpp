#include "Classes/ui/main/BuildingKindUi.h"

#include "Classes/buildings/DVBuilding.h"

namespace {

constexpr BuildingKindUi kKinds[] = {
    {Category::Basement, "", kPanelBasement, kPanelBasement},
    {Category::House, "", kPanelHouse, kPanelHouse},
    {Category::Producer, "ra", kPanelProducerRa, kPanelProducerRa},
    {Category::Producer, "rb", kPanelProducerRb, kPanelProducerRb},
    {Category::Producer, "rc", kPanelProducerRc, kPanelProducerRc},
    {Category::Tower, "", kPanelTower, kPanelTower},
    {Category::Barracks, "", kPanelBarracks, kPanelBarracks},
    {Category::TechCenter, "", kPanelTechCenter, kPanelTechCenter},
    {Category::Storage, "s1", kPanelStorage, kPanelStorage},
    {Category::Storage, "s2", kPanelRcStorage, kPanelRcStorage},
    {Category::Wall, "", kPanelWall, kPanelWall},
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
