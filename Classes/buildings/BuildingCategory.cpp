/*
 * Maps a category's name or enum value to its row of flags and to the function that makes an empty
 * building of its class. DVBuilding::create goes by the name, calls the row's make and then fills
 * the object itself. Lookup by value indexes the table directly, which is why the rows must follow
 * the enum; a check at compile time guards that order.
 */
#include "Classes/buildings/BuildingCategory.h"

#include <iterator>

#include "Classes/battle/defences/DVLandMine.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/battle/defences/DVWall.h"
#include "Classes/buildings/kinds/DVAllianceBasement.h"
#include "Classes/buildings/kinds/DVAllianceBuilding.h"
#include "Classes/buildings/kinds/DVBarrack.h"
#include "Classes/buildings/kinds/DVBasement.h"
#include "Classes/buildings/kinds/DVBox.h"
#include "Classes/buildings/kinds/DVCommandCenter.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/buildings/kinds/DVHouse.h"
#include "Classes/buildings/kinds/DVMissileBase.h"
#include "Classes/buildings/kinds/DVObstacle.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/buildings/kinds/DVStorage.h"
#include "Classes/buildings/kinds/DVTechCenter.h"
#include "Classes/buildings/kinds/PlainKinds.h"

namespace {

using enum Category;
using enum BuildingCategory::Flag;

// Gives every class a plain function of one type, so that the table can hold it as a constant.
// Kind must derive from DVBuilding.
template <class Kind>
DVBuilding* a() {
  return engine::make<Kind>();
}

// The rows stand in the order of the enum.
constexpr BuildingCategory kCategories[] = {
    {None, "", nullptr},
    {Basement, "basement", a<DVBasement>, kLoot | kNoSheet | kStageLook},
    {Tower, "tower", a<DVTower>, kOwnStats | kFrames},
    {Barracks, "barracks", a<DVBarrack>},
    {House, "house", a<DVHouse>, kStageLook},
    {Producer, "producer", a<DVProducer>, kLoot},
    {Obstacle, "obstacle", a<DVObstacle>, kPassable | kNameless | kFrames},
    {Storage, "storage", a<DVStorage>, kLoot},
    {TechCenter, "techcenter", a<DVTechCenter>},
    {Wall, "defense", a<DVWall>, kOwnStats | kNameless | kFrames | kInRows},
    {LandMine, "landmine", a<DVLandMine>, kPassable | kOwnStats | kNameless | kFrames | kInRows},
    {Ornament, "ornament", a<DVOrnament>, kPassable | kFrames},
    {Bastion, "bastion", a<DVAllianceBuilding>, kLoot | kNoSheet | kNewsOnBuild},
    {MissileBase, "missilebase", a<DVMissileBase>, kNewsOnBuild},
    {HeroHall, "herohall", a<DVHeroHall>, kNewsOnBuild},
    {CommandCenter, "commandCenter", a<DVCommandCenter>, kNoSheet},
    {Box, "box", a<DVBox>},
    {AllianceBasement, "abasement", a<DVAllianceBasement>, kLoot | kNoSheet},
    {AllianceBattleBase, "abattlebase", a<DVAbattlebase>, kNoSheet},
    {AllianceCreditBase, "acreditbase", a<DVAcreditbase>, kNoSheet},
    {AllianceHeroBase, "aherobase", a<DVAherobase>, kNoSheet},
    {AllianceHouse, "ahouse", a<DVAhouse>, kNoSheet},
    {AllianceMissileBase, "amissilebase", a<DVAmissilebase>, kNoSheet},
    {AllianceProducer, "aproducer", a<DVAproducer>, kNoSheet},
};

constexpr bool inOrder() {
  // Walks the rows, not the enum, so a value added at the enum's end must be given its row as
  // well.
  for (size_t i = 0; i < std::size(kCategories); ++i)
    if (kCategories[i].id != static_cast<Category>(i)) return false;
  return true;
}
// A row out of place stops the build; otherwise categoryOf(Tower) could return another category's
// flags.
static_assert(inOrder());

}  // namespace

// An unknown name gives the None row, whose make is null: test it before calling, as
// DVBuilding::create does.
const BuildingCategory& categoryNamed(std::string_view name) {
  for (const BuildingCategory& category : kCategories)
    if (name == category.name) return category;
  return categoryOf(None);
}

const BuildingCategory& categoryOf(Category id) { return kCategories[static_cast<size_t>(id)]; }
