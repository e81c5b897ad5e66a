// A new building is offered on the map, dragged, and confirmed or given up.
#include "Classes/STL/Widgets.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/Unlocks.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/progress/DailyTaskInfo.h"
#include "Classes/map/BuilderJob.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "engine/scene/Director.h"

namespace {

constexpr int kOkTag = 100, kCancelTag = 101;

// Where the tutorial puts what it lets the player build: cells away from the place proposed.
constexpr struct {
  Category category;
  // Added to the proposed cell: a Tower proposed at (20, 20) starts at (15, 19).
  Point offset;
} kTutorialPlaces[] = {{Category::Tower, {-5, -1}},
                       {Category::Producer, {-5, 2}},
                       {Category::Storage, {5, -5}},
                       {Category::Barracks, {-5, -5}}};

// createNewBuilding gives up when this is null, which is why proposedCell can use the result
// unchecked.
MapLayer* ownMap() { return ask(DvGM::shared()->getPlayer(), &BaseBody::getMapLayer); }

Point proposedCell(const DVBuilding* building, Point cell) {
  DvGM* game = DvGM::shared();
  // kScreenMiddle in both coordinates is a marker, not a cell: it asks for the cell under the
  // middle of the screen. Such a building continues no row, so the direction left by an earlier
  // row is cleared.
  if (cell == Point{DVBuildingSystem::kScreenMiddle, DVBuildingSystem::kScreenMiddle}) {
    game->setCurBuildDirection(kBuildAnywhere);
    cell = Pathing::fromISO(ownMap()->toLocal(Director::shared().center()));
  }
  // During a tutorial task the first matching category shifts the cell. A building that matches
  // none stays where it was proposed.
  if (game->getCurNewTask())
    for (const auto& place : kTutorialPlaces)
      if (building->is(place.category)) return cell + place.offset;
  return cell;
}

}  // namespace

// The candidate is known by its tag alone. postBuild sets that tag to 0, and from then on the
// building counts as placed and can no longer be given up from here.
DVBuilding* DVBuildingSystem::buildingBeingPlaced() const {
  const MapLayer* map = ownMap();
  return map ? map->child<DVBuilding>(kTagNewBuilding) : nullptr;
}

// Puts a candidate on the player's map and makes it the held building. x and y are a cell, or the
// marker that proposedCell understands. No request goes out from here; that waits for
// finishPlacement.
void DVBuildingSystem::createNewBuilding(const std::string& category, const std::string& name, float x,
                                         float y) {
  if (!ownMap()) return;
  // Only one candidate can exist at a time. Giving up the earlier one also zeroes awardId_.
  if (buildingBeingPlaced()) abandonPlacement();
  DvGM::shared()->setLightBuilding(nullptr);  // a building that is held comes down first
  // With -1 for its bid the candidate has no place in the grid yet, so moving never tries to lift
  // its block. postBuild gives it a real bid.
  DVBuilding* building = regBuildWithStates(kStatePlacing, category, name, -1, 1);
  if (!building) return;
  building->settleAt(proposedCell(building, {x, y}));
  building->setStatus(kStateIdle);
  // Keeps the candidate in front of everything while it is dragged; addBlock later gives it the
  // depth of its cell.
  building->setZ(INT_MAX);

  DvGM* game = DvGM::shared();
  game->getPlayer()->setNewbuilding(building);
  game->getPlayer()->setEditMode(true);
  game->setLightBuilding(building);
  if (DVBuilding* last = game->getlastBuilding()) last->setDrawArea(false);

  Menu* buttons = addMenu(building, 0, 2, kTagPlaceButtons);
  addButton(buttons, {"UI/build_ok.png", "UI/build_ok_selected.png"}, "", {50, 60},
            call(this, &DVBuildingSystem::ok), {.tag = kOkTag, .costs = true});
  addButton(buttons, {"UI/build_cancel.png", "UI/build_cancel_selected.png"}, "", {-50, 60},
            call(this, &DVBuildingSystem::cancel), {.tag = kCancelTag});
  // Needs the final starting cell, which may already be occupied. mayBuild reads the collision
  // state later.
  building->checkCollision();
}

void DVBuildingSystem::ok(Node* sender) {
  tellTutorial();
  if (DVBuilding* building = buildingBeingPlaced()) BuilderJob(building).begin();
}

// A collision leaves the candidate in place, so that it can be dragged elsewhere. Every later
// refusal ends the placement.
bool DVBuildingSystem::mayBuild(DVBuilding* building) {
  if (refused({{building->getIsCollision(), "buildCollide"}})) return false;
  const Cost cost = BuildingPrice::of(building->levelEntry(1)).cost();
  // Separates having no rc storage at all from having too little: a cost of 500 rc sets this at
  // capacity 0, while at capacity 100 the case is left to refusedByStorages.
  const bool lacksVault =
      cost.amount > 0 && cost.resource == Resource::rc && capacityOf(ownAccount(), Resource::rc) == 0;
  const bool full = !getBuildingInfoWithCatogoryName(building->kindKey())->hasRoom();
  // Implies full, so it has to stand before full in the list below.
  const bool forGood = full && Offer(building->kindKey()).errorCode == kNoMoreCode;
  if (!refused({{lacksVault, "needRcStorage"}, {forGood, "allBuilt"}, {full, "tip2"}}) &&
      !refusedByStorages(cost, "goldTurnLackResource"))
    return true;
  abandonPlacement();
  return false;
}

void DVBuildingSystem::build(DVBuilding* building, bool ifFillRes) {
  finishPlacement(building, ifFillRes, BuildingPrice::of(building->levelEntry(1)).gold > 0);
  if (building->category().isReal()) BuildingOpUICtrl::openBuildOperateMenuWithBuilding(building, true);
  if (building->is(Category::Ornament)) {
    building->setDrawArea(false);
    DvGM::shared()->setLightBuilding(nullptr);
  }
  // Stays last, because it makes the next candidate the held building, and the ornament branch
  // above would let go of it.
  if (building->category().has(BuildingCategory::kInRows)) continueRow(building);
}

// The requests come first: a wall is done at once, and the status that its builder asks for must count it.
void DVBuildingSystem::finishPlacement(DVBuilding* building, bool ifFillRes, bool useGold) {
  NetAPI* server = NetAPI::shareInstance();
  const std::string &category = building->getCategory(), &name = building->getName();
  // postBuild works out getMaxBid() + 1 again for the building itself. Nothing may raise the
  // maximum in between, or server and map would disagree: with 41 as the highest, both must arrive
  // at 42.
  const int bid = DVBuilding::getMaxBid() + 1;
  // The exchange clears the award as it reads it, so the id goes out with one building and not
  // with the next piece of a row.
  if (const int award = std::exchange(awardId_, 0); award > 0)
    server->getBuildingAward(category, name, award, bid);
  server->startBuildingIfFillRes(ifFillRes, useGold, category, name, bid,
                                 static_cast<int>(building->position().x),
                                 static_cast<int>(building->position().y));
  building->postBuild();
  countKind(building, 1);
  addBuilding(building);
  if (building->is(Category::LandMine)) DailyTaskInfo::shareInstance()->setDailyTaskAdd("d1", 1);
}

// The map follows the row, so that the next piece appears under the same finger.
void DVBuildingSystem::continueRow(DVBuilding* last) {
  DvGM* game = DvGM::shared();
  // Compares with the previous piece, so it must run before setlastBuilding, which would make the
  // building its own predecessor.
  const tBuildDirection direction = last->getBuildDirectionWithNewBuilding(last->getUnitPosition());
  game->setCurBuildDirection(direction);
  game->setlastBuilding(last);
  // Reads the direction stored just above; without a direction it falls back to
  // findFirstBuildPosition.
  const Point next = last->findNextBuildPosition();
  MapLayer* map = ownMap();
  // The negated length of one cell step on the screen: if the next piece lies 40 points to the
  // right, the map moves 40 to the left.
  map->nodeMoveByPoint(map->toWorld(Pathing::toISO({})) -
                       map->toWorld(Pathing::toISO(stepTowards(direction))));
  createNewBuilding(last->getCategory(), last->getName(), next.x, next.y);
}

// During a tutorial task the candidate stays, and only the award is forgotten.
void DVBuildingSystem::cancel(Node* sender) {
  awardId_ = 0;
  if (!DvGM::shared()->getCurNewTask()) abandonPlacement();
}

void DVBuildingSystem::abandonPlacement() {
  awardId_ = 0;
  // Holds a reference of its own, so that the building outlives its removal from the map until
  // this method ends.
  const RefPtr<DVBuilding> building = buildingBeingPlaced();
  if (!building) return;
  building->remove(kTagPlaceButtons);
  takeOffMap(building);
  DvGM::shared()->getPlayer()->setNewbuilding(nullptr);
}
