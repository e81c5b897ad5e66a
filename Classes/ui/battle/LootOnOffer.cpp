#include "Classes/ui/battle/LootOnOffer.h"

#include <cmath>

#include "Classes/battle/BattleResBaseBuilding.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVAllianceBuilding.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/BaseBody.h"

namespace {

using Loot = BattleResBaseBuilding;

int nint(double value) { return truncated(std::round(static_cast<float>(value))); }

}  // namespace

Resources lootInStock(const Resources& stock, float protection, BattleMode mode) {
  const bool player = mode == BattleMode::Player;
  Resources loot;
  for (const Resource resource : {Resource::ra, Resource::rb}) {
    const int atHeadquarters = std::min(stock[resource], kHeadquartersStore);
    const double stored = stock[resource] - atHeadquarters;
    loot[resource] = player ? addClamped(nint(atHeadquarters * std::min<double>(protection, 1)),
                                         nint(stored * Loot::kStoredPart * protection))
                            : stock[resource];
  }
  if (mode != BattleMode::Stage)
    loot.rc = player ? nint(stock.rc * Loot::kStoredRcPart * protection) : stock.rc;
  return loot;
}

Resources lootOnOffer(const BaseBody& base, BattleMode mode) {
  const double protection = base.getLowLevelProtectPercent();
  Resources stock;
  for (const Resource resource : kResources) stock[resource] = stockOf(base.getAccount(), resource);
  Resources loot = lootInStock(stock, static_cast<float>(protection), mode);

  const DVBuildingSystem* buildings = base.getBuildingSystem();
  for (const DVProducer* producer : buildings->allOf<DVProducer>())
    if (const auto* holder = dynamic_cast<Loot*>(producer->getbattleBase())) {
      const Resources& full = holder->getFull();
      loot += {nint(full.ra * protection), nint(full.rb * protection), nint(full.rc * protection)};
    }
  const auto* bastion = dynamic_cast<DVAllianceBuilding*>(buildings->getBuildingByInfo("bastion", "b1"));
  if (bastion && mode != BattleMode::AllianceWar)
    loot += {truncated(bastion->getRa() * Loot::kBastionPart * protection),
             truncated(bastion->getRb() * Loot::kBastionPart * protection),
             truncated(bastion->getRc() * Loot::kBastionRcPart * protection)};
  return loot;
}
