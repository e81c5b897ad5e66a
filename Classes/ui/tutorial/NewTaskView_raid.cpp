// The raid on the own base that the player's first tower beats off, on the tutorial's own battle clock.
#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/Pathing.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/tutorial/NewTaskView.h"

namespace {

constexpr Point kRaiderPlaces[] = {{1394, 740}, {1370, 710}, {1354, 670}};
const UnitValues kRaider{.life = 90,
                         .damage = 40,
                         .attackDistance = 10,
                         .moveSpeedValue = 300,
                         .attackIntervalMs = 100,
                         .favourites = {"tower"}};
constexpr int kRounds = 9999, kTopZ = 2000;
// With its own damage the tower would fall. The base is loaded anew after the attack that follows.
constexpr float kShowDamage = 30;

}  // namespace

// Without a tower as the target this does nothing and the clock stays off. Otherwise the tower and
// every raider are in the field before startTick, so the first tick finds both sides complete.
void NewTaskView::startRaid() {
  auto* tower = dynamic_cast<DVTower*>(target_.get());
  if (!tower) return;
  clearSelection();
  tower->setbulletRemainNum(kRounds);
  tower->setdmCfg(kShowDamage);
  tower->enterBattlefield();

  BaseBody* home = currentBody(true);
  const Point* place = kRaiderPlaces;
  // One raider is asked for per entry of kRaiderPlaces, because place moves on by one with each; a
  // longer list would read past the array.
  for (Soldier* raider : home->creatSoldierWithNameAndNum("c2", std::ssize(kRaiderPlaces))) {
    raider->resetParamBydata(kRaider, nullptr, true);
    raider->setPosition(*place++);
    raider->enterBattlefield();
    Soldiers::addSoldier(raider);
    home->getinWorldSoldier().emplace_back(raider);
    // A raider lower on the map gets a higher z and is drawn in front: y 740 gives 1260, y 670
    // gives 1330.
    home->getMapLayer()->add(raider, kTopZ - static_cast<int>(raider->position().y));
  }
  startTick();
}

bool NewTaskView::raidIsOver() const { return !target_ || target_->isDead() || Soldiers::inField().empty(); }

void NewTaskView::endRaid() {
  if (auto* tower = dynamic_cast<DVTower*>(target_.get())) tower->pauseGuard();
  stopTick();
}

void NewTaskView::startTick() {
  // A negative start means that the clock has not begun. The first tick only notes the time, so
  // battle time counts from that tick and not from the call here.
  raidStart_ = -1;
  schedule(call(this, &NewTaskView::tick));
}

void NewTaskView::stopTick() { unschedule(call(this, &NewTaskView::tick)); }

void NewTaskView::tick() {
  const int64_t now = Pathing::millisecondNow();
  if (raidStart_ < 0) {
    raidStart_ = now;
    return;
  }
  // Milliseconds since the first tick, not since the last one; soldiers and buildings get the same
  // value.
  const int time = static_cast<int>(now - raidStart_);
  Soldiers::tick(time);
  if (DVBuildingSystem* buildings = shownBuildingSystem()) buildings->tick(time);
}
