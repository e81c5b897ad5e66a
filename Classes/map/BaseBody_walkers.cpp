// Who walks about in a base: its heroes, and more villagers the greater its headquarters.
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/buildings/kinds/Unlocks.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/map/MapLayer.h"

namespace {

// How many villagers there are, by the level of the headquarters from 1 on.
constexpr struct {
  int walking, flying;
} kVillagers[] = {{2, 1}, {3, 1}, {4, 2}, {4, 2}, {4, 2}, {4, 3}, {4, 3}, {4, 3}};

constexpr float kForeignHeroScale = 0.4f;

void addHero(BaseBody* body, const std::string& name) {
  auto* hall = dynamic_cast<DVHeroHall*>(body->building("herohall", name));
  if (!hall || !isFinished(hall)) return;
  const SoldierConfig* army = body->getSoldierConfig();
  const bool fit = army && army->getAttackHeroModel(name);
  const bool own = ownBaseIsShown();
  const bool walks = fit && (own ? hall->getHeroSt() != 0 : name == "h2" || hall->getLife() > 0);
  if (!own && !walks) return;  // in the own base he stands at his hall

  DVFarmer* walker = DVFarmer::create(name, true);
  if (!walker) return;
  if (!own) walker->getsprite()->setScale(kForeignHeroScale);
  body->getMapLayer()->add(walker);
  DVFarmer::heroWalkers(name).emplace_back(walker);
  if (walks) walker->beginToMove();
}

void addVillagers(BaseBody* body, const std::string& name, int count) {
  for (int i = 0; i < count; ++i) {
    DVFarmer* walker = DVFarmer::create(name, true);
    if (!walker) return;
    body->getMapLayer()->add(walker);
    walker->beginToMove();
    // A battle sends the villagers of another's base home.
    if (!ownBaseIsShown()) DvGM::shared()->getFarmers().emplace_back(walker);
  }
}

}  // namespace

void BaseBody::initlizeNpc() {
  BaseBody* body = shownBody();
  if (!body || !body->getBuildingSystem()) return;
  for (const char* hero : kHeroRosters) {
    DVFarmer::heroWalkers(hero).clear();
    addHero(body, hero);
  }
  const auto headquarters = body->getBuildingSystem()->getBuildArrayByCategory("basement");
  const int level = headquarters.empty() ? 0 : headquarters.front()->getLevel();
  if (level < 1 || level > std::ssize(kVillagers)) return;
  addVillagers(body, "f1", kVillagers[level - 1].walking);
  addVillagers(body, "f2", kVillagers[level - 1].flying);
}

void BaseBody::forgetWalkers() {
  DvGM* game = DvGM::shared();
  for (auto* walkers : {&game->getFarmers(), &game->getHfarmers(), &game->getH2farmers()}) walkers->clear();
}
