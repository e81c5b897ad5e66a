/*
 * Works out hits between two elements in battle, from the attacker's raw damage to the target's
 * remaining life. A unit's hit takes two steps on the same target:
 * `beAttackedToReturnAttackDamage` draws the crit and foretells the loss, then
 * `beAttackedAndAttackDamagePersent` uses that draw and changes `life_`. Other attackers draw
 * their crit in the second step.
 */
#include "Classes/battle/BattleBaseElement.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuildingConfig.h"
#include "Classes/core/Ratio.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/base/Random.h"
#include "engine/scene/Action.h"

namespace {
constexpr float kCritFactor = 2;
}

BattleBaseElement* BattleBaseElement::create(const std::string& category, const std::string& name, float life,
                                             float maxLifeCfg, float defense, Node* body) {
  auto* element = ReleasePool::add(new BattleBaseElement);
  element->setCatefory(category, name, life, maxLifeCfg, defense, body);
  return element;
}

bool BattleBaseElement::setCatefory(const std::string& category, const std::string& name, float life,
                                    float maxLifeCfg, float defense, Node* body) {
  setcategory(category);
  name_ = name;
  life_ = truncated(life);
  maxLifeCfg_ = maxLifeCfg;
  defense_ = defense;
  body_ = body;
  // The colour has to be read before a crack tints the wall, since `releaseCrack` puts it back.
  if (const Node* wall = body && category == "defense" ? body->child(kTagLookStill) : nullptr)
    wallColor_ = wall->color();
  IsBeenEffect_ = false;
  BeebEffectDamage_ = 0;
  return true;
}

void BattleBaseElement::setcategory(const std::string& category) {
  category_ = category;
  unit_ = category == "soldiers";
}

bool BattleBaseElement::rollCrit(float percent) const {
  // 25 wins on the rolls 0 to 24, 100 on all of them; 0 returns without drawing a number.
  return percent != 0 && percent > static_cast<float>(Random::between(0, 99));
}

float BattleBaseElement::throughDefense(float raw) const {
  // Defense 100 with a maximum life of 300 takes off 100 / 400, so 80 becomes 60. The same defense
  // is worth less on a larger life.
  const float whole = defense_ + maxLifeCfg_;
  return whole > 0 ? raw * (1 - defense_ / whole) : raw;
}

HitResult BattleBaseElement::beAttackedAndAttackDamagePersent(BattleBaseElement* attacker, float factor) {
  // A replay lets hits on a fallen target through.
  if (life_ < 1 && !CommandUI::getIsReplay()) return kHitRefused;
  const float raw = attacker->dealDamage(factor);
  const bool crit = attacker->isUnit() ? critPending_ : attacker->isCrit();
  if (crit) attacker->showCrit();
  // Negative raw damage heals and skips defense, crit and cracks. Otherwise 60 after defense
  // becomes 120 by a crit, 90 with a `DefRdc_` of 0.25 and 135 with cracks of 0.5.
  const int damage = truncated(raw < 0 ? raw
                                       : throughDefense(raw) * (crit ? kCritFactor : 1) * (1 - DefRdc_) *
                                             (1 + BeebEffectDamage_));
  if (damage < life_) {
    // Healing stops at the maximum: 50 + 80 of 100 gives 100. The damage is widened before its
    // sign is turned, as the lowest int has no positive twin.
    life_ = std::min(addClamped(life_, -int64_t{damage}), truncated(maxLifeCfg_));
    return lifePersent() < 0.5f ? kHitBelowHalf : kHitAlive;
  }
  destroyed();
  life_ = 0;
  return kHitDestroyed;
}

float BattleBaseElement::beAttackedToReturnAttackDamage(BattleBaseElement* attacker, float factor) {
  // Cleared first, so that an early return leaves no crit from an earlier draw.
  critPending_ = false;
  if (life_ < 1 || maxLifeCfg_ <= 0) return 0;
  critPending_ = attacker->isCrit();
  const float damage =
      throughDefense(attacker->predictDamage(factor)) * (1 - DefRdc_) * (critPending_ ? kCritFactor : 1);
  // A share of the maximum life, capped by what is left: 60 against 30 of 300 gives 0.1.
  return std::min(damage, static_cast<float>(life_)) / maxLifeCfg_;
}

HitResult BattleBaseElement::beAttackToKillSelf() {
  life_ = 0;
  return kHitDestroyed;
}

float BattleBaseElement::lifePersent() const {
  return maxLifeCfg_ == 0 || life_ < 0 ? 0 : static_cast<float>(life_) / maxLifeCfg_;
}

void BattleBaseElement::showCritAt(float height) const {
  constexpr float kLeft = -25, kRise = 100, kSeconds = 1.5f;
  constexpr Color kCritColor{255, 210, 60}, kOutline{110, 20, 10};
  if (!body_ || !body_->onStage()) return;
  DVLabel* label =
      addLabel(body_, tr("crit"), {kLeft, height}, {.color = kCritColor, .anchor = {0, 0.5f}, .z = INT_MAX});
  label->setOutline(2.5f, kOutline);
  // Rises and fades at the same time, then leaves the body, where labels would otherwise pile up.
  label->run(act::sequence(act::together(act::moveBy(kSeconds, {0, kRise}), act::fadeOut(kSeconds)),
                           act::removeSelf()));
}
