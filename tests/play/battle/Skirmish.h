// A battle on a nearly empty base, with units put exactly where a test wants them.
#pragma once

#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/BattleBaseBuilding.h"
#include "Classes/battle/BattleBaseSoldier.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/battle/CommandUI.h"
#include "tests/play/battle/Battle.h"

class Skirmish : public Battle {
 protected:
  static constexpr int kTough = 1'000'000;

  // The headquarters stands far away, at the left corner.
  void field(std::vector<support::Built> buildings, const support::Army& defenders = {}) {
    buildings.push_back({"basement", "basement", 10, -19, 15});
    enemyBase(buildings, defenders);
    attack();
    CommandUI::setBattleStarted(true);
  }

  static Point cell(int x, int y) { return support::mapPoint(x, y); }

  // Puts a unit there with the values of its model, but without defence and critical hits.
  static Soldier* put(const std::string& art, Point place, bool attacker = true, int life = kTough) {
    const UnitKind& kind = unitKind(art);
    SoldierModel* model =
        currentSoldierConfig(true)->getSoldierModelWithName(kind.isHero() ? kind.replayModel : kind.name);
    UnitValues values = UnitValues::of(*model);
    values.life = life;
    values.crit = 0;
    Soldier* unit = Soldier::creatWithName(art);
    unit->resetParamBydata(values, model, attacker);
    unit->setdefense(0);
    unit->setPosition(place);
    unit->enterBattlefield();
    shownBody()->getMapLayer()->add(unit);
    if (attacker) shownBody()->getinWorldSoldier().emplace_back(unit);
    Soldiers::addSoldier(unit);
    return unit;
  }

  // Puts a unit there that neither walks nor shoots.
  static Soldier* dummy(const std::string& art, Point place, bool attacker = true, int life = kTough) {
    Soldier* unit = put(art, place, attacker, life);
    unit->stun();
    return unit;
  }

  static void hurt(Soldier* unit, float damage) {
    unit->beAttacked(BattleBaseSoldier::create("soldiers", "c11", 1, 1, 0, damage, 0, 0, 0, nullptr), 1);
  }
  static int lost(const Soldier* unit) { return unit->getlifeBase() - unit->getlife(); }
  static int lost(const DVBuilding* building) {
    return building->getbattleBase()->getinitLife() - building->getbattleBase()->getlife();
  }
};
