/*
 * Deals the troops of the base shown out to its houses and draws over each house one plate per
 * kind, with a picture and a count. soldierTipsWithBuilding empties the houses, fills them anew
 * from the army and then redraws; showSoldierTips only redraws what the houses already hold. Both
 * take the houses in the order of their bid, so the lower ones fill up first.
 */
#include <algorithm>

#include "Classes/Custom/Soldier/UnitKind.h"
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/buildings/kinds/DVHouse.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"

namespace {

constexpr int kViewZ = 2, kPlatesInRow = 5;
constexpr Point kFirstPlate{-110, 55};
constexpr float kPlateOverlap = 5, kRowHeight = 45;

// What moves a plate from its place in one long row to its place in up to three centred ones.
Point plateShift(int index, int plates) {
  // kOneRow is indexed by the number of plates, 1 to 5, kOfRow by the row. With 7 plates the last
  // row is 1: plate 0 gets {-44, 45} and plate 6 gets {-270, 0}. With 16 plates, plate 15 would
  // fall into a fourth row and is held in the third.
  constexpr float kOneRow[] = {40, 25, -10, -20, -43}, kOfRow[] = {-44, -270, -495};
  if (plates <= kPlatesInRow) return {kOneRow[plates - 1], 0};
  const int lastRow = plates > 2 * kPlatesInRow ? 2 : 1, row = std::min(index / kPlatesInRow, lastRow);
  return {kOfRow[row], (lastRow - row) * kRowHeight};
}

Sprite* addPlate(Node* view, const std::string& kind, int count) {
  Sprite* plate = addIcon(view, "soldier_make_bg.png", {}, {.scale = 0.9f, .anchor = {0, 0}});
  addIcon(plate, "UI/soilders/" + kind + "_n.png", {plate->width() / 2, plate->height() / 2},
          {.scale = 0.3f});
  // Anchored at its right end, so a longer number grows to the left, over the picture.
  addLabel(plate, count, {plate->width() - 3, 0}, {.size = 20, .anchor = {1, 0}});
  return plate;
}

std::vector<DVHouse*> shownHouses() {
  const DVBuildingSystem* buildings = shownBuildingSystem();
  std::vector<DVHouse*> houses = buildings ? buildings->allOf<DVHouse>() : std::vector<DVHouse*>();
  DVTipsSystem::sortBuildings(houses);
  return houses;
}

// A unit that fits only partly into a house still moves in.
void moveIn(const std::vector<DVHouse*>& houses, const std::string& kind, int count, int roomOfOne) {
  for (DVHouse* house : houses) {
    // An earlier kind may have overfilled the house; the difference is then negative and the house
    // is passed over.
    const int64_t free = int64_t{house->getPopulation()} - house->getCurrPopulation();
    if (free <= 0 || count <= 0) continue;
    // Rounds up: with 7 places free and units of 5, (7 + 4) / 5 = 2 move in. Units that need no
    // room all go into the first house with a free place, which also avoids dividing by 0.
    const int64_t fitting = roomOfOne > 0 ? (free + roomOfOne - 1) / roomOfOne : count;
    const int moving = static_cast<int>(std::min<int64_t>(count, fitting));
    house->moveIn(kind, moving, roomOfOne);
    count -= moving;
  }
}

}  // namespace

void DVTipsSystem::soldierTipsWithBuilding() {
  // Every house is emptied before the first unit moves in, because moveIn measures free room by
  // the current population and would otherwise count the last distribution again.
  const std::vector<DVHouse*> houses = shownHouses();
  for (DVHouse* house : houses) {
    house->setSoldier({});
    house->setIsFull(false);
    house->setCurrPopulation(0);
  }
  if (const SoldierConfig* army = shownSoldierConfig())
    for (const std::string& kind : troopKinds())
      if (const SoldierModel* troop = army->getSoldierModelWithName(kind))
        moveIn(houses, kind, troop->getC(), troop->getHouse());
  showSoldierTips();
}

void DVTipsSystem::showSoldierTips() {
  for (DVHouse* house : shownHouses()) {
    // A house under construction or repair is skipped before the replacement, so it keeps the view
    // it has.
    if (house->isBeingBuilt() || house->getStatus() == kStateRepair) continue;
    replaceChild(house, kSoldierViewTag, getSoldierViewContainerLayer(house), kViewZ);
    house->showBuildingTip();
  }
}

Node* DVTipsSystem::getSoldierViewContainerLayer(const DVHouse* house) const {
  Node* view = Node::create();
  SoldierConfig* ownArmy = currentSoldierConfig(true);
  // An empty view is still returned, so that it can replace an older one with plates.
  if (!ownArmy || ownArmy->getSoilders().empty()) return view;
  std::vector<Sprite*> plates;
  for (const std::string& kind : troopKinds())
    if (const int count = house->soldierCount(kind)) plates.push_back(addPlate(view, kind, count));
  Point place = kFirstPlate;
  const int count = static_cast<int>(plates.size());
  for (int i = 0; i < count; ++i) {
    // The step comes before the placing, so even the first plate stands one step to the right of
    // kFirstPlate, before its shift.
    place.x += plates[i]->width() - kPlateOverlap;
    plates[i]->setPosition(place + plateShift(i, count));
  }
  return view;
}
