/*
 * Works out which buttons the bar of a selected building offers, with their prices or the VIP
 * level they need. barOffersFor makes a Row for one building; choose looks at its kind and state
 * and hands over to a method for that case, which appends to offers_ in the order of the result.
 * The functions after the class supply figures: whether a price can be paid, what finishing costs,
 * how long reinforcements must wait, and what raising the lower walls takes. Row itself uses two
 * of them for its gold prices.
 */
#include "Classes/ui/main/BarOffers.h"

#include "Classes/battle/defences/DVLandMine.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/battle/defences/TowerKind.h"
#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/buildings/kinds/DVObstacle.h"
#include "Classes/core/Ask.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/Gates.h"

namespace {

using enum BarButton;

constexpr int kReinforceSeconds = 1200;
constexpr int kResearchWhileUpgradedFromLevel = 4;
constexpr const char* kLastingOrnaments[] = {"d18", "d19", "d20", "d21"};
constexpr BarButton kCollectButtons[] = {CollectRa, CollectRb, CollectRc};  // by Resource

bool inTutorial() { return DvGM::shared()->getCurNewTask(); }
bool inAllianceBase() { return DvGM::shared()->getIsAlliance(); }

// Relies on BarPrice::Kind numbering the resources as Resource does; isTooDear casts back the same
// way.
BarPrice priceIn(Resource resource, int amount) { return {static_cast<BarPrice::Kind>(resource), amount}; }
BarPrice inGold(int amount) { return {BarPrice::Gold, amount}; }

BarPrice upgradePrice(const DVBuilding* building) {
  const BuildingPrice price = BuildingPrice::ofNextLevel(building);
  // A price in csv takes precedence and hides the other cost, because an offer holds a single
  // price.
  if (price.csv > 0) return {BarPrice::Csv, price.csv};
  return priceIn(price.cost().resource, price.cost().amount);
}

class Row {
 public:
  explicit Row(const DVBuilding* building) : building_(building) {}

  // To be called once for a Row, since it appends to offers_. Ornaments are sorted out first,
  // whatever their state, and a state not named here leaves the row empty.
  std::vector<BarOffer> choose() {
    if (building_->is(Category::Ornament))
      addIf(std::ranges::count(kLastingOrnaments, building_->getName()) == 0, RemoveOrnament);
    else if (building_->isBeingBuilt())
      forJob();
    else if (building_->getStatus() == kStateIdle)
      forIdle();
    else if (building_->getStatus() == kStateRepair)
      add(Info);
    return offers_;
  }

 private:
  void add(BarButton button, std::optional<BarPrice> price = {}) { offers_.push_back({button, price}); }
  void addIf(bool offered, BarButton button, std::optional<BarPrice> price = {}) {
    if (offered) add(button, price);
  }
  void addLocked(BarButton button, int vip) { offers_.push_back({button, {}, vip}); }
  bool belowTop() const {
    return building_->getLevel() < getBuildingMaxLevel(building_->getCategory(), building_->getName());
  }
  // The price is worked out before addIf looks at the condition, so upgradePrice is also called
  // for a building at its top level.
  void addUpgrade() { addIf(belowTop(), Upgrade, upgradePrice(building_)); }
  void addUsual() {
    add(Info);
    addUpgrade();
  }
  // A cost of 0 means there is nothing to rearm, so no button appears.
  void addRearming(BarButton button, int ra) { addIf(ra > 0, button, priceIn(Resource::ra, ra)); }
  void addRearmAll() {
    addRearming(RearmAll, ask(shownBuildingSystem(), &DVBuildingSystem::getRebuildAllLandmineNeedRes));
  }
  template <class Kind>
  const Kind& as() const {
    // The cast is not checked: it holds only because forIdle has already switched on the category
    // that belongs to the class.
    return static_cast<const Kind&>(*building_);
  }

  void forJob() {
    // An obstacle or a wall under work gets this one button and none of those below.
    if (building_->is(Category::Obstacle)) return add(Cancel);
    if (building_->is(Category::Wall)) return add(Info);
    addIf(!inTutorial(), Info);
    addIf(!inAllianceBase(), Cancel);
    // Research stays within reach while the building for it is upgraded, but only from
    // headquarters level 4 and not during other work on it.
    addIf(building_->is(Category::TechCenter) && building_->getStatus() == kStateUpgrade &&
              shownHeadquartersLevel() >= kResearchWhileUpgradedFromLevel,
          Research);
    add(Complete, inGold(goldInFullSpeedEvent(goldToFinish(building_))));
    addIf(building_->is(Category::Basement) && !inTutorial(), Notice);
    if (building_->is(Category::LandMine)) addRearmAll();
  }

  // The kinds that return here build their whole row themselves. The rest share the usual buttons
  // and add at most one of their own.
  void forIdle() {
    switch (building_->category().id) {
      case Category::HeroHall:
        return forHall(as<DVHeroHall>());
      case Category::Producer:
        return forProducer();
      case Category::Barracks:
        return forBarracks();
      case Category::LandMine:
        return forMine(as<DVLandMine>());
      case Category::Tower:
        return forTower(as<DVTower>());
      case Category::Obstacle:
        return forObstacle(as<DVObstacle>());
      case Category::Basement:
        return forHeadquarters();
      case Category::Bastion:
        return forBastion();
      case Category::Wall:
        return forWall();
      default:
        break;
    }
    addUsual();
    addIf(building_->is(Category::TechCenter), Research);
    addIf(building_->is(Category::MissileBase), TrainMissiles);
    addIf(building_->is(Category::CommandCenter), CommandCenter);
    addIf(building_->is(Category::Box), CollectBox);
  }

  void forHall(const DVHeroHall& hall) {
    add(Info);
    const HeroModel* hero = hall.ownHero();
    if (!hero) return;
    const bool fights = hall.getHeroSt() == 1;
    // An upgrade is looked at before a repair, and both before the hero's post, so a busy hero is
    // offered cancelling or finishing but neither fighting nor standing by.
    if (hero->getUpgradeSt() > 0) {
      add(CancelHero);
      add(CompleteHeroUpgrade, inGold(goldForTime(hero->getUpgradeLeftTime())));
    } else if (hero->getRepairTime() > 0) {
      // State 1 is a hero who fights and 0 one who stands by. In another state the row ends with
      // Info alone, without the Heroes button.
      add(CompleteHeroRepair, inGold(goldForHeroSpeedUp(hero->getRepairLeftTime())));
    } else if (!fights && hall.getHeroSt() != 0) {
      return;
    } else if (fights && !hero->checkBloodIsFull()) {
      add(RepairHero);
    } else {
      // The second test matters for a hero who stands by: one who fights with less than full blood
      // has already been given RepairHero above.
      addIf(hero->getLevel() < DvGM::shared()->getHeroMaxLevel() && hero->checkBloodIsFull(), Upgrade);
      add(fights ? HeroFights : HeroStandsBy);
    }
    add(Heroes);
  }

  void forProducer() {
    // A producer whose name is no resource gets neither the usual buttons nor one of its own for
    // collecting, just the one for all.
    if (const auto resource = resourceNamed(building_->getName())) {
      addUsual();
      add(kCollectButtons[static_cast<int>(*resource)]);
    }
    ownVipLevel() >= kCollectAllFromVip ? add(CollectAll) : addLocked(CollectAllLocked, kCollectAllFromVip);
  }

  void forBarracks() {
    // During the tutorial a barracks that can still be upgraded shows Train alone.
    if (!inTutorial() || !belowTop()) addUsual();
    add(Train);
  }

  void forMine(const DVLandMine& mine) {
    add(Info);
    addRearming(Rearm, mine.getRebuildNeedRes());
    addRearmAll();
    addUpgrade();
  }

  void forTower(const DVTower& tower) {
    addUsual();
    // Towers without ammunition skip both the mode and the refill buttons.
    if (const auto resource = tower.kind().ammunition) {
      // The same two modes bear different buttons: narrow and wide mean ground or all targets for
      // one kind of tower, one or many hits for another.
      const bool choosesTargets = tower.kind().modeChoosesTargets;
      addIf(tower.getattacktype() == DVTower::kNarrow, choosesTargets ? AimsAtGround : HitsOne);
      addIf(tower.getattacktype() == DVTower::kWide, choosesTargets ? AimsAtAll : HitsMany);
      // If no round can be bought, the stock tells why: 30 of 50 gives AmmunitionTooDear, 50 of 50
      // gives AmmunitionFull.
      if (tower.getCanBullet() > 0)
        add(Ammunition, priceIn(*resource, tower.getBulletNeedRb()));
      else
        add(tower.getbulletRemainNum() < tower.getbulletMaxNum() ? AmmunitionTooDear : AmmunitionFull);
    }
    add(shownHeadquartersLevel() >= kGemsLevel ? Gems : GemsLocked);
  }

  void forObstacle(const DVObstacle& obstacle) {
    const auto resource = obstacle.paidWith();
    add(RemoveObstacle, resource ? std::optional(priceIn(*resource, obstacle.cost())) : std::nullopt);
  }

  void forHeadquarters() {
    if (inTutorial()) return add(Upgrade, upgradePrice(building_));
    addUsual();
    add(Notice);
  }

  void forBastion() {
    // An alliance id of 0 stands for no alliance; such a player still gets Alliance and
    // CollectStock.
    const bool isMember = ownAllianceId() != 0;
    addUsual();
    addIf(isMember, Reinforcements);
    add(Alliance);
    addIf(isMember, AllianceBase);
    add(CollectStock);
  }

  void forWall() {
    // While several walls are being moved, turning the row is the only offer.
    if (DvGM::shared()->getBatchMove()) return add(TurnRow);
    addUsual();
    if (belowTop()) addUpgradeWalls();
    add(SelectRow);
  }

  void addUpgradeWalls() {
    const int vip = VipInfo::upgradeWallNeedVipLevel(building_->getLevel() + 1);
    // A wall at level 5 asks for the VIP level of level 6. Below it the button appears locked, and
    // the sum over the walls is not worked out.
    if (ownVipLevel() < vip) return addLocked(UpgradeWallsLocked, vip);
    const int gold = goldInFullSpeedEvent(getUpgradeAllDefenceGold(building_).gold);
    addIf(gold > 0, UpgradeWalls, inGold(gold));
  }

  const DVBuilding* building_;
  std::vector<BarOffer> offers_;
};

}  // namespace

std::vector<BarOffer> barOffersFor(const DVBuilding* building) { return Row(building).choose(); }

bool BarPrice::isTooDear() const {
  // A stock that equals the price is enough. Gold and resources are looked up in the own account,
  // csv in the account that is shown.
  if (kind == Gold) return amount > ask(ownAccount(), &NetAccount::getGold);
  if (kind == Csv) return amount > ask(shownAccount(), &NetAccount::getAllianceCsv);
  return amount > stockOf(ownAccount(), static_cast<Resource>(kind));
}

int goldToFinish(const DVBuilding* building) { return goldForBuildSpeedUp(building->surplusTime()); }

int reinforceCooldown() {
  const int asked = ask(currentBody(true), &BaseBody::getLastAllianceTime);
  // Asked at 1000, the wait at server time 1900 is 1000 + 1200 - 1900 = 300 seconds, and from 2200
  // on it is 0. A time of 0 means that nobody has asked yet. The difference is taken in 64 bits.
  return asked == 0 ? 0 : std::max(0, addClamped(asked, kReinforceSeconds - int64_t{serverTime()}));
}

WallUpgrade getUpgradeAllDefenceGold(const DVBuilding* wall) {
  WallUpgrade upgrade;
  const DVBuildingSystem* base = currentBuildingSystem(true);
  if (!base) return upgrade;
  // The selected wall sets the goal for all: at level 3 the target is 4, so a wall at 1 pays for
  // levels 2, 3 and 4, one at 3 pays for level 4, and one at 4 is left out.
  const int target = wall->getLevel() + 1;
  float ra = 0;
  for (DVBuilding* other : base->getBuildArrayByCategory("defense", "d1")) {
    if (other->getLevel() >= std::min(target, json::size(wall->getBuildConfig()))) continue;
    upgrade.walls.push_back(other);
    // A level below 0 is treated as 0, so the first price taken is that of level 1.
    for (int level = std::max(other->getLevel(), 0) + 1; level <= target; ++level) {
      const BuildingPrice price = BuildingPrice::of(wall->levelEntry(level));
      ra += static_cast<float>(price.resources.ra);
      upgrade.xp = addClamped(upgrade.xp, price.buildXp());
    }
  }
  // The gold is figured once from the sum over the walls, not wall by wall, and against the own
  // account's capacity for ra.
  upgrade.gold = goldForWalls(ra, capacityOf(ownAccount(), Resource::ra));
  return upgrade;
}
