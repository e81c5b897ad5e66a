// What follows from the buildings for the account and the army: room, capacities, unlocked troops.
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/buildings/kinds/DVBarrack.h"
#include "Classes/buildings/kinds/DVBox.h"
#include "Classes/buildings/kinds/DVHouse.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/buildings/kinds/DVStorage.h"
#include "Classes/buildings/kinds/Unlocks.h"
#include "Classes/core/Ask.h"
#include "Classes/core/Constants.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/Badges.h"
#include "engine/system/Notifications.h"

namespace {

// Works out population room, storage capacity and barracks levels from the buildings in the lists
// and writes them to the player's own account. Room and capacity are summed anew each time, so the
// same call serves after a building is added, upgraded or removed, provided the lists are already
// up to date. Barracks levels work differently: they are only ever raised. The remaining methods
// house a single troop, show the alliance's icon and pass collecting on to the building concerned.
constexpr Resources kCapacityWithoutStorages{kHeadquartersStore, kHeadquartersStore, 0};

// A level of barracks unlocks the troop of that number, counted from `firstTroop`.
constexpr struct {
  const char* name;
  int (NetAccount::*level)() const;
  void (NetAccount::*setLevel)(int);
  // Level 3 of "b2" unlocks troop 103, level 3 of "b1" troop 3.
  int firstTroop;
} kBarracks[] = {{"b1", &NetAccount::getBarrackLevel, &NetAccount::setBarrackLevel, 0},
                 {"b2", &NetAccount::getBarrack2Level, &NetAccount::setBarrack2Level, 100}};

}  // namespace

// Does nothing for categories other than houses, storages and barracks, so callers may pass any
// category.
void DVBuildingSystem::calculateSpecialParamWithCatogory(const std::string& category,
                                                         const std::string& name) {
  NetAccount* account = ownAccount();
  if (!account) return;
  if (categoryNamed(category).id == Category::House) {
    int room = VipInfo::getVipAddNumberValue(kVipPopulationAdd);
    for (const DVHouse* house : allOf<DVHouse>())
      if (isFinished(house)) room = addClamped(room, house->getPopulation());
    account->setMaxPopulation(room);
  } else if (categoryNamed(category).id == Category::Storage) {
    // The sum starts from what the headquarters hold, so with no finished storage the first two
    // resources still have kHeadquartersStore and the third has 0.
    Resources capacity = kCapacityWithoutStorages;
    for (const DVStorage* storage : allOf<DVStorage>())
      if (isFinished(storage)) capacity += {storage->getmaxRa(), storage->getmaxRb(), storage->getmaxRc()};
    for (Resource resource : kResources) setCapacity(account, resource, capacity[resource]);
    // Writes each stock back with the value just read, after all the capacities are in place, so
    // that setStock runs against the new ones.
    for (Resource resource : kResources) setStock(account, resource, stockOf(account, resource));
  } else if (categoryNamed(category).id == Category::Barracks) {
    maxBarrackLevel();
  }
}

void DVBuildingSystem::maxBarrackLevel() {
  NetAccount* account = ownAccount();
  if (!account) return;
  bool unlocked = false;
  for (const auto& kind : kBarracks)
    for (const DVBuilding* barracks : getBuildArrayByCategory("barracks", kind.name)) {
      const int level = barracks->getLevel();
      // A level not above the account's is passed over, so nothing is unlocked twice and losing a
      // barracks lowers nothing. With 3 in the account, a finished "b1" of level 5 raises it to 5
      // and unlocks troop 5.
      if (!isFinished(barracks) || level <= (account->*kind.level)()) continue;
      (account->*kind.setLevel)(level);
      if (SoldierConfig* army = currentSoldierConfig(true)) army->unlockSoldie(kind.firstTroop + level);
      unlocked = true;
    }
  // Posted once, however many barracks raised a level.
  if (unlocked) Notifications::shared().post(notice::kTeachingChanged);
}

int DVBuildingSystem::allProSoldiersPopulation() const {
  int population = 0;
  for (const DVBarrack* barracks : allOf<DVBarrack>())
    population = addClamped(population, barracks->getAllPapulation());
  return population;
}

// The troop moves into the first house, in the order of sortBuildings, that is not yet full. An
// unknown type, or no house with room, changes nothing.
void DVBuildingSystem::addSoldier(const std::string& type) {
  const SoldierConfig* army = shownSoldierConfig();
  const SoldierModel* troop = army ? army->getSoldierModelWithName(type) : nullptr;
  if (!troop) return;
  std::vector<DVBuilding*> houses = getBuildArrayByCategory("house");
  DVTipsSystem::sortBuildings(houses);
  for (DVBuilding* building : houses)
    if (auto* house = dynamic_cast<DVHouse*>(building);
        house && house->getCurrPopulation() < house->getPopulation())
      return house->moveIn(type, 1, troop->getHouse());
}

void DVBuildingSystem::showAllianceIcon() {
  DVBuilding* bastion = getBuildingByInfo("bastion", "b1");
  if (!bastion) return;
  // Removing the old icon first lets this be called again after the picture changes; a picture of
  // 0 leaves the bastion without one.
  bastion->remove(kTagAllianceIcon);
  const int picture = json::intAt(ask(currentAccount(BelongPlayer_), &NetAccount::getAllianceInfo), "pic");
  if (picture != 0)
    addIcon(bastion, allianceIconFrame(picture), {0, 70},
            {.scale = 0.7f, .z = INT_MAX, .tag = kTagAllianceIcon});
  bastion->showBuildingTip();
}

bool DVBuildingSystem::collectProduce(DVProducer* producer) {
  return producer->collect(false) != kCollectedNothing;
}
void DVBuildingSystem::collectBox(DVBox* box) { box->collect(); }
