// What the action bar offers for a building as it is now: which buttons, in their order, and at what price.
#pragma once

#include <optional>
#include <vector>

class DVBuilding;

enum class BarButton {
  Info,
  Upgrade,
  CollectRa,
  CollectRb,
  CollectRc,
  CollectAll,
  CollectAllLocked,
  CollectStock,
  CollectBox,
  Cancel,
  Complete,
  Train,
  TrainMissiles,
  Research,
  Gems,
  GemsLocked,
  RemoveOrnament,
  RemoveObstacle,
  AllianceBase,
  Alliance,
  Reinforcements,
  Notice,
  CommandCenter,
  Heroes,
  HeroStandsBy,
  HeroFights,
  RepairHero,
  CancelHero,
  CompleteHeroUpgrade,
  CompleteHeroRepair,
  Rearm,
  RearmAll,
  AimsAtGround,
  AimsAtAll,
  HitsOne,
  HitsMany,
  Ammunition,
  AmmunitionTooDear,
  AmmunitionFull,
  UpgradeWalls,
  UpgradeWallsLocked,
  SelectRow,
  TurnRow,
  Count
};

struct BarPrice {
  enum Kind { Ra, Rb, Rc, Csv, Gold } kind;  // the first three as in Resource
  int amount;

  bool isTooDear() const;
};

struct BarOffer {
  BarButton button;
  std::optional<BarPrice> price{};
  int vipNeeded = 0;
};

std::vector<BarOffer> barOffersFor(const DVBuilding* building);

inline constexpr int kCollectAllFromVip = 1;

int goldToFinish(const DVBuilding* building);  // ends its job at once; before an event's discount
int reinforceCooldown();                       // seconds until the alliance may be asked for troops again

// Raising every lower wall to the level after that of `wall`.
struct WallUpgrade {
  int gold = 0;  // before an event's discount
  int xp = 0;
  std::vector<DVBuilding*> walls;
};
WallUpgrade getUpgradeAllDefenceGold(const DVBuilding* wall);
