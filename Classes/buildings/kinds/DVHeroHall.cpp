/*
 * Links a hero hall to its hero's walking figure and to that hero's model in the own army, looked
 * up by hall name and hero id.
 */
#include "Classes/buildings/kinds/DVHeroHall.h"

#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"

DVHeroHall* DVHeroHall::of(const BaseBody* base, const std::string& roster) {
  return base ? dynamic_cast<DVHeroHall*>(base->building("herohall", roster)) : nullptr;
}

DVHeroHall::DVHeroHall() = default;
DVHeroHall::~DVHeroHall() = default;

DVFarmer* DVHeroHall::getnode() const { return walker_; }
void DVHeroHall::setnode(DVFarmer* walker) { walker_ = walker; }

HeroModel* DVHeroHall::ownHero() const {
  const SoldierConfig* army = currentSoldierConfig(true);
  return army ? army->getHeroModelWithInfo(getName(), HeroId_) : nullptr;
}

void DVHeroHall::setDrawArea(bool shown) {
  DVBuilding::setDrawArea(shown);
  // Both lists are served whichever hall is chosen. Empty ones are skipped, since front() needs an
  // element.
  for (const auto* heroes : {&DvGM::shared()->getHfarmers(), &DvGM::shared()->getH2farmers()})
    if (!heroes->empty()) heroes->front()->setisShowDefenseAre(shown);
}
