// What strengthens a unit, and the units that it summons.
#include <algorithm>

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/BattleBaseSoldier.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/core/DvGM.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/scene/Action.h"

namespace {

// The tag is how setBoostTint finds its own pulse among the actions that run on the sprite.
constexpr int kTintTag = 999;
constexpr float kHealRadiusShare = 0.7f;
constexpr Point kWavePlaces[] = {{0, 20}, {0, 0}, {-10, 16.66f}};
// A wave needs more than this since the unit's creation, so with whole seconds the first one comes
// at 3, not at 2.
constexpr int kFirstWaveAfter = 2;  // seconds

Point placeAtDeath(int index) {
  return index == 0 ? Point{0, 40} : Point{-20, index == 3 ? -24.66f : 24.66f};
}

// In a replay the summoned units come from the record.
bool maySummon() {
  // The last test also covers summon, which uses the running battle without checking it again.
  return !CommandUI::getIsReplay() && CommandUI::getBattleStarted() && BattleLogic::running();
}

}  // namespace

// Blows are struck with battleBase_, not with attackDamage_, so both must change together or the
// new damage never reaches a victim.
void Soldier::setDamage(int damage) {
  attackDamage_ = damage;
  if (battleBase_) battleBase_->setdamage(static_cast<float>(damage));
}

// The flag lets the buff in once, so a second call cannot multiply it again. Damage and move speed
// are cut to whole numbers: a share of 0.5 turns a damage of 25 into 37.
void Soldier::addHeroBuff(float share) {
  if (std::exchange(IsHaveHeroBuff_, true)) return;
  const float factor = share + 1;
  setDamage(static_cast<int>(static_cast<float>(attackDamage_) * factor));
  attackSpeed_ *= factor;
  moveSpeed_ = static_cast<int>(static_cast<float>(moveSpeed_) * factor);
  if (battleBase_) battleBase_->setdefense(1);
}

// While a boost runs, a further call is dropped: it neither adds to the boost nor prolongs it. The
// unit itself runs the delay that ends it.
void Soldier::addAttribute(float damageFactor, float intervalFactor, float seconds) {
  if (std::exchange(attributeBoosted_, true)) return;
  setDamage(static_cast<int>(static_cast<float>(attackDamage_) * damageFactor));
  attackSpeed_ *= intervalFactor;
  run(act::sequence(act::delay(seconds), act::call(call(this, &Soldier::removeAddAttribute))));
}

void Soldier::removeAddAttribute() {
  setDamage(attackDamageBase_);
  attackSpeed_ = attackSpeedBase_;
  attributeBoosted_ = false;
}

void Soldier::addAttributes(Point point, float radius, float seconds, float damageFactor, float speedFactor) {
  if (DvGM::shared()->getisEndBattle()) return;
  for (Soldier* unit : Soldiers::getAllUnDieSoldiersByOwner(true)) {
    const bool inside = unit->position().distance(point) <= radius;
    // attackSpeed_ holds the seconds between blows, so the speed factor is inverted: a factor of 2
    // halves the interval.
    if (inside) unit->addAttribute(damageFactor, 1 / speedFactor, seconds);
    unit->setBoostTint(inside);
  }
}

// Distances are measured after fromISOPixel on both points, not in screen positions. The amount
// only sets the reach, so 100 heals within 70; how much life comes back depends on the healer's
// battleBase_.
void Soldier::helthSoldier(Point point, float amount, Soldier* healer) {
  const Point middle = Pathing::fromISOPixel(point);
  for (Soldier* unit : Soldiers::getAllUnDieSoldiersByOwner(true)) {
    const bool inside = Pathing::fromISOPixel(unit->position()).distance(middle) <= amount * kHealRadiusShare;
    if (inside && unit->life_ != 0) unit->beHealed(healer->getbattleBase());
    unit->setBoostTint(inside);
  }
}

// The tagged action itself serves as the state, so repeated calls leave a running pulse alone
// instead of starting it anew. White is restored by hand because stopping the action midway would
// leave the sprite grey.
void Soldier::setBoostTint(bool on) {
  if (on == (sprite_->action(kTintTag) != nullptr)) return;
  sprite_->stopAction(kTintTag);
  sprite_->setColor(kWhite);
  if (on)
    sprite_->run(act::forever(act::sequence(act::tintTo(0.4f, {100, 100, 100}), act::tintTo(0.4f, kWhite)))
                     ->tagged(kTintTag));
}

// --- Summons

void Soldier::setSummoner(Soldier* summoner) {
  summoner_ = summoner;
  if (summoner) ++summoner->summons_.alive;
}

void Soldier::summon(Point offset) {
  BattleLogic::running()->summonSoldiertToUnitPos(position() + offset, summonedArt(ActionName_), this);
}

void Soldier::callSoldierToBattle() {
  for (int index = 0; index < summons_.inLand && maySummon(); ++index) summon(placeAtDeath(index));
}

void Soldier::iscollDownDown() {
  if (summons_.alive >= summons_.inLand || summons_.total >= summons_.most || !maySummon()) return;
  const int now = serverTime();
  if (now - summons_.lastWave < summons_.coolDown || now - summons_.created <= kFirstWaveAfter) return;
  // With 5 allowed and 3 alive, 2 are summoned. The number of places caps a wave at 3, even when
  // more are missing.
  const int count = std::min<int>(summons_.inLand - summons_.alive, std::size(kWavePlaces));
  summons_.lastWave = now;
  summons_.total += count;
  for (int index = 0; index < count; ++index) summon(kWavePlaces[index]);
}
