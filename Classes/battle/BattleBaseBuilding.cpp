/*
 * Carries what happens to a building's life into the running battle record. `setUp` finds out once
 * whether the building is the headquarters and whether it counts; `beAttacked` lets the base class
 * work out the hit and compares the life before and after. A kill runs `destroyed` inside that
 * base call, before the new life is recorded. Without a running record hits work the same and
 * nothing is noted.
 */
#include "Classes/battle/BattleBaseBuilding.h"

#include "Classes/battle/BattleRecordMgr.h"
#include "Classes/buildings/BuildingCategory.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/Ask.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"

BattleBaseBuilding* BattleBaseBuilding::create(Node* body, const std::string& category,
                                               const std::string& name, float life, float maxLifeCfg,
                                               float defense, int bid) {
  auto* building = ReleasePool::add(new BattleBaseBuilding);
  building->setUp(body, category, name, life, maxLifeCfg, defense, bid);
  return building;
}

void BattleBaseBuilding::setUp(Node* body, const std::string& category, const std::string& name, float life,
                               float maxLifeCfg, float defense, int bid) {
  setCatefory(category, name, life, maxLifeCfg, defense, body);
  bid_ = bid;
  // Must follow `setCatefory`, which sets `life_`.
  initLife_ = life_;
  const auto* building = dynamic_cast<const DVBuilding*>(body);
  const SoldierConfig* army = building ? currentSoldierConfig(building->getBelongPlayer()) : nullptr;
  DefRdc_ = ask(army, &SoldierConfig::getBuildingBloodAddPoint).def;
  const BuildingCategory& row = categoryNamed(category);
  headquarters_ = row.id == Category::Basement;
  counted_ = row.isReal();
}

HitResult BattleBaseBuilding::beAttacked(BattleBaseElement* attacker, float factor) {
  const int before = life_;
  const HitResult result = beAttackedAndAttackDamagePersent(attacker, factor);
  BattleRecordMgr* record = BattleRecordMgr::running();
  if (result == kHitRefused || !record) return result;
  if (counted_) {
    // Life really lost, not the force of the hit: 80 on a building with 50 left adds 50. A healing
    // hit makes the difference negative and lowers both sums.
    record->destroyedLife = addClamped(record->destroyedLife, before - life_);
    record->damageDealt = addClamped(record->damageDealt, before - life_);
  }
  recordLife();
  return result;
}

// A replay's hits only look like those of the battle: there the record alone says whether the headquarters
// fell.
void BattleBaseBuilding::destroyed() {
  BattleRecordMgr* record = BattleRecordMgr::running();
  if (headquarters_ && record && !CommandUI::getIsReplay()) record->headquartersDown = true;
}

// Goes past `beAttacked` and `destroyed`: the life is recorded as 0, but the sums and the
// headquarters flag stay as they are.
HitResult BattleBaseBuilding::beAttackToKillSelf() {
  BattleBaseElement::beAttackToKillSelf();
  recordLife();
  return kHitDestroyed;
}

void BattleBaseBuilding::recordLife() const {
  if (BattleRecordMgr* record = BattleRecordMgr::running())
    record->includeBuildingLifeByBid(bid_, getcategory(), getname(), life_, truncated(maxLifeCfg_));
}

void BattleBaseBuilding::crack(float moreDamage) {
  ++cracks_;
  IsBeenEffect_ = true;
  // The latest strike's value replaces the one before, they don't add up: 0.3 and then 0.5 leaves
  // 0.5 until the last release.
  BeebEffectDamage_ = moreDamage;
}

void BattleBaseBuilding::releaseCrack() {
  // Needs one release for each crack. A surplus one takes the count to -1, and of two later
  // strikes the first to end would then lift the effect of both.
  if (--cracks_ > 0) return;
  IsBeenEffect_ = false;
  BeebEffectDamage_ = 0;
  if (Node* sprite = getbody() ? getbody()->child(kTagLookStill) : nullptr) sprite->setColor(getWallColor());
}
