// Makes the buildings of a base from its reply, and keeps the lists in which they stand.
#include "Classes/buildings/DVBuildingSystem.h"

#include <algorithm>

#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/map/MapLayer.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace {

// Turns a reply nested as category, name, "_ab" and bid into buildings: each is created and put on
// the map, filled from its record, and then added to the lists. Those whose footprint does not fit
// the grid are remembered by bid and placed after the loop over the records. The lists share
// ownership of the same buildings, so they have to change together: addBuilding fills them and
// removeObstacle empties them. Taking a building off the map also clears the pointers that the
// game and the player's body hold to it.
constexpr int kHighestBid = INT_MAX - 1'000'000;  // leaves numbers for new buildings
constexpr int kHighestLevel = 99;
constexpr int kMostBuildings = Pathing::kCells * Pathing::kCells;  // one a cell; a reply may list more
constexpr int kFarthest = 100'000;  // on the map; anything beyond it is as far off the grid

// The nearest level that the kind has.
int knownLevel(const std::string& category, const std::string& name, int level) {
  // Walks down from the clamped level until the configuration has an entry. If the kind ends at
  // level 10, a record with 14 goes 13, 12, 11, 10; one with 250 starts at 99, which bounds the
  // loop. Level 1 is returned even without an entry.
  const Json::Value& levels = json::at(DvConfig::shared()->getBuildingConfig(), category, name);
  level = std::clamp(level, 1, kHighestLevel);
  while (level > 1 && !json::has(levels, std::to_string(level))) --level;
  return level;
}

// The state, unless the building cannot be in it. An obstacle's "upgrade" is its removal.
int possibleState(const DVBuilding* building, int state, int otherwise) {
  // An upgrade needs an entry for the level after the present one, so a building at its top level
  // gets `otherwise`. The level must therefore be set before this is asked.
  const bool beyondTop = state == kStateUpgrade && !building->is(Category::Obstacle) &&
                         building->levelEntry(building->getLevel() + 1).isNull();
  return state < kStateIdle || state > kStateLookOfLevel || beyondTop ? otherwise : state;
}

// Call it only after setLevel, because possibleState looks at the building's level.
void readJob(DVBuilding* building, const Json::Value& record) {
  building->setStart(json::intAt(record, "start"));
  building->setSt(json::intAt(record, "st"));
  // The pair is [state, time]. Without one, the past status and time stay as they were when the
  // building was created.
  if (const Json::Value& last = json::get(record, "lastStatus"); json::size(last) > 0) {
    building->setPastStatus(possibleState(building, json::intAt(last, 0), kNoPastState));
    building->setPastTime(json::intAt(last, 1));
  }
  building->setStatus(possibleState(building, json::intAt(record, "status"), kStateIdle));
}

Point placeIn(const Json::Value& record) {
  // The clamp is done on the integer, before the conversion: a float holds whole numbers exactly
  // only up to 16,777,216.
  const auto coordinate = [&](const char* key) {
    return static_cast<float>(std::clamp(json::intAt(record, key), -kFarthest, kFarthest));
  };
  return {coordinate("x"), coordinate("y")};
}

// Cells count from 1 and the far edges lie one past the last cell. Were kCells 40, a footprint 3
// wide at x = 38 would cover 38 to 40, and its right edge of 41 would still pass.
bool isOnGrid(const Rect& footprint) {
  return footprint.x >= 1 && footprint.y >= 1 && footprint.right() <= Pathing::kCells + 1 &&
         footprint.top() <= Pathing::kCells + 1;
}

}  // namespace

bool DVBuildingSystem::init(bool belongPlayer) {
  BelongPlayer_ = belongPlayer;
  return true;
}

// --- Loading

void DVBuildingSystem::initBuildings(const Json::Value& buildings) {
  all_ = flyTargets_ = ticking_ = {};
  tickingKnown_ = false;
  // Has to be empty before the records are read, since bindWithData refuses a bid that is already
  // listed.
  byBid_.clear();
  walls_.clear();
  kinds_.clear();
  autoMoveBuilds_.clear();

  // Counts down for each record looked at, including those that bindWithData then skips.
  int left = kMostBuildings;
  for (const std::string& category : json::members(buildings))
    for (const std::string& name : json::members(buildings[category])) {
      const Json::Value& records = json::at(buildings, category, name, "_ab");
      for (const std::string& bid : json::members(records))
        if (left-- > 0) bindWithData(records[bid], category, name, bid);
    }
  Pathing::setCheckBuildInfoFinished();
  // Only now, after the whole loop, has each building with a fitting footprint blocked its cells,
  // so a place found here does not collide with one still to be read.
  moveMisplaced();
  if (BelongPlayer_) mapTips()->soldierTipsWithBuilding();
}

// Creates the building and puts it on the map, but into none of the lists; that is left to
// addBuilding. A negative bid stands for a building still being placed: it gets a tag to be found
// by and is not counted among its kind.
DVBuilding* DVBuildingSystem::regBuildWithStates(int state, const std::string& category,
                                                 const std::string& name, int bid, int level) {
  DVBuilding* building = DVBuilding::create(state, category, name, bid);
  if (!building) return nullptr;
  building->setBelongPlayer(BelongPlayer_);
  building->setLevel(level);
  if (MapLayer* map = ask(shownBody(), &BaseBody::getMapLayer)) map->add(building);
  if (bid < 0)
    building->setTag(kTagNewBuilding);
  else
    countKind(building, 1);
  return building;
}

DVBuilding* DVBuildingSystem::bindWithData(const Json::Value& record, const std::string& category,
                                           const std::string& name, const std::string& bidText) {
  const int bid = json::toInt(bidText);
  // A negative bid would be taken for a new building, and a second record with the same bid would
  // replace the first in byBid_. The highest bid accepted is 2,146,483,647.
  const bool usableBid = bid >= 0 && bid <= kHighestBid && !getBuildingByBid(bid);
  if (usableBid) DVBuilding::reserveBid(bid);  // the server knows it, even if the record is skipped here
  // The status goes in unchecked here; readJob replaces it once the level is known.
  DVBuilding* building = usableBid && record.isObject()
                             ? regBuildWithStates(json::intAt(record, "status"), category, name, bid,
                                                  knownLevel(category, name, json::intAt(record, "level")))
                             : nullptr;
  if (!building) {
    warn("building %s.%s %s is skipped", category.c_str(), name.c_str(), bidText.c_str());
    return nullptr;
  }

  const Point place = placeIn(record);
  // A place of (0, 0) counts as none, and the building then keeps the cell it was created with.
  if (place != Point()) building->settleAt(Pathing::fromISOForBuilding(place));
  building->setLife(std::max(0, json::intAt(record, "life")));
  readJob(building, record);
  // Reads the life set above, where a negative value has become 0. A building of the player's own
  // base is not marked dead here, whatever its life.
  building->setDead(!BelongPlayer_ && building->rawLife() == 0);
  building->readRecord(record);

  if (isOnGrid(building->toRect()))
    building->addBlock();
  else if (place != Point() || !building->is(Category::Obstacle))  // the own body scatters new obstacles
    autoMoveBuilds_.push_back(bid);
  // A misplaced building is listed as well, because moveMisplaced finds it again by its bid.
  addBuilding(building);

  if (DVWorkerSystem* workers = shownWorkers(); workers && building->isBeingBuilt())
    workers->recoverCreateBuilding(building);
  return building;
}

// The server hears the new places of the own base, so that they are the same at the next log-in.
void DVBuildingSystem::moveMisplaced() {
  if (autoMoveBuilds_.empty()) return;
  Json::Value request;
  Json::Value& moves = request["params"];
  moves["fid"] = ask(shownAccount(), &NetAccount::getGameId);
  moves["s"] = 1;
  // The exchange empties the list before the loop, so a second call moves nothing and sends
  // nothing.
  for (int bid : std::exchange(autoMoveBuilds_, {})) {
    DVBuilding* building = getBuildingByBid(bid);
    if (!building) continue;
    const Point place = Pathing::getPlaceToAutoMove(building->getBulkRow());
    // No room was found: the building stays in the lists without blocking cells, and "s" becomes 0
    // for the whole request. With three misplaced and one failing, the request holds two moves and
    // "s" 0.
    if (place.x == -1) {
      moves["s"] = 0;
      continue;
    }
    building->settleAt(Pathing::fromISOForBuilding(place));
    building->addBlock();
    Json::Value& move = moves["b"][std::to_string(bid)];
    // Sends the node's position after settling, cut to whole numbers, and not the cell.
    move["x"] = static_cast<int>(building->position().x);
    move["y"] = static_cast<int>(building->position().y);
    move["c"] = building->getCategory();
    move["n"] = building->getName();
  }
  if (DVWorkerSystem* workers = shownWorkers()) workers->sendWorkersToJobs();
  // Another player's base is rearranged on this device only.
  if (BelongPlayer_) NetAPI::shareInstance()->autoMoveBuild(request);
}

// --- Coming and going

void DVBuildingSystem::addBuilding(DVBuilding* building) {
  // The ticking list is left alone: a building added after that list was made joins it when
  // setNeedTickBuildings next runs.
  all_.change().emplace_back(building);
  byBid_[building->getBid()] = building;
  if (building->category().isWall()) walls_[building->getBid()] = building;
  if (building->category().isReal()) flyTargets_.change().emplace_back(building);
}

void DVBuildingSystem::countKind(const DVBuilding* building, int change) {
  DVBuildingInfo* kind = getBuildingInfoWithCatogoryName(building->kindKey());
  kind->setC(kind->getC() + change);
}

void DVBuildingSystem::removeBuilding(DVBuilding* building) {
  // Keeps the building alive to the end of the method, as the lists and the map may hold the last
  // references to it.
  const RefPtr<DVBuilding> kept = building;
  if (!building->getIsBlockRemoved()) building->removeBlock();
  if (!building->is(Category::Box))
    NetAPI::shareInstance()->recycleBuildWithCatogory(building->getCategory(), building->getName(),
                                                      building->getBid());
  removeObstacle(building);
  // Comes after the lists have let go of the building, because the sums are taken over them.
  calculateSpecialParamWithCatogory(building->getCategory());
}

// Works for a building of any category. It does not free the cells on the grid; removeBuilding
// does that before calling it.
void DVBuildingSystem::removeObstacle(DVBuilding* obstacle) {
  const RefPtr<DVBuilding> kept = obstacle;
  for (Buildings* list : {&all_, &flyTargets_, &ticking_}) std::erase(list->change(), kept);
  byBid_.erase(obstacle->getBid());
  walls_.erase(obstacle->getBid());
  takeOffMap(obstacle);
}

void DVBuildingSystem::takeOffMap(DVBuilding* building) {
  DvGM* game = DvGM::shared();
  if (game->getLightBuilding() == building) game->setLightBuilding(nullptr);
  if (PlayerBody* body = game->getPlayer(); body && body->getSelectedBuilding() == building)
    body->setSelectedBuilding(nullptr);
  building->setDrawArea(false);  // its rings are not its children
  building->setIsShowDefScope(false);
  building->removeFromParent();
}

// --- Looking up

DVBuilding* DVBuildingSystem::getBuildingByBid(int bid) const {
  const auto found = byBid_.find(bid);
  return found == byBid_.end() ? nullptr : found->second.get();
}

// With several of the same kind, the one added first is returned.
DVBuilding* DVBuildingSystem::getBuildingByInfo(const std::string& category, const std::string& name) const {
  for (DVBuilding* building : all_)
    if (building->getCategory() == category && building->getName() == name) return building;
  return nullptr;
}

std::vector<DVBuilding*> DVBuildingSystem::getBuildArrayByCategory(const std::string& category,
                                                                   const std::string& name) const {
  std::vector<DVBuilding*> found;
  for (DVBuilding* building : all_)
    if (building->getCategory() == category && (name.empty() || building->getName() == name))
      found.push_back(building);
  return found;
}

// Makes the entry on first request, so a kind with no buildings yet has a count of 0. For a key of
// the form "ornament.name" the allowance is read again at each call, from "num" of level 1, and
// replaces whatever was set before.
DVBuildingInfo* DVBuildingSystem::getBuildingInfoWithCatogoryName(const std::string& kindKey) {
  RefPtr<DVBuildingInfo>& kind = kinds_[kindKey];
  if (!kind) kind = DVBuildingInfo::create();
  // How many of an ornament there may be does not depend on the headquarters.
  if (const auto parts = split(kindKey, '.'); parts.size() == 2 && parts[0] == "ornament")
    kind->setM(json::intAt(DvConfig::shared()->getBuildingConfig(), "ornament", parts[1], "1", "num"));
  return kind;
}
