// What a tower shows outside a fight: its weapon, its badges, its range, and how it passes the time.
#include "Classes/STL/DVBuildingStatusTip.h"
#include "Classes/battle/BattleEffects.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/battle/defences/TowerKind.h"
#include "Classes/buildings/DVAnimSprite.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVBatchOrnament.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"

namespace {

constexpr float kShortage = 0.2f;  // of the capacity
// A fixed width; it does not follow the kind's minDistance.
constexpr float kBlindRing = 360;
constexpr float kIdleFrameTime = 0.1f, kPulsePause = 3, kSparkTime = 0.4f;
constexpr int kPulseFrames = 15;
// First and last frame of each sweep; idleSteps_ goes through the list and starts over.
constexpr std::pair<int, int> kLookAround[] = {{1, 7}, {7, 14}, {14, 7}, {7, 1}, {7, 1}};

}  // namespace

void DVTower::activateState(const std::string& look) {
  DVBuilding::activateState(look);
  // Fetched again after the base class has set up the look, since the earlier sprite may be gone.
  // For towers with ammunition checkVolume() then replaces it by the sprite of the mode.
  weapon_ = child<DVAnimSprite>(kTagLookAnimation);
  checkVolume();
  if (statusTip_) statusTip_->setPosition(getProgressPoint() + Point{0, 20});
  resetDiamondLvIcon();
}

void DVTower::setStatus(int state) {
  DVBuilding::setStatus(state);
  if (ownBaseIsShown() && state == kStateIdle) {
    // Drops a step still waiting, so that repeated calls do not leave two idle chains running. The
    // random delay keeps neighbouring towers from moving in step.
    unschedule(call(this, &DVTower::idleStep));
    idleSteps_ = 0;
    scheduleOnce(call(this, &DVTower::idleStep),
                 Random::between(0, kind_->idle == TowerKind::Idle::LookAround ? 49 : 14));
  }
  checkVolume();
  levelIcon_->setVisible(state != kStateLookByLife);
}

void DVTower::idleStep() {
  const bool looksAround = kind_->idle == TowerKind::Idle::LookAround;
  const auto [from, to] =
      looksAround ? kLookAround[idleSteps_++ % std::size(kLookAround)] : std::pair(1, kPulseFrames);
  // Once the tower has battle statistics, its frames belong to aiming, and idling must not move
  // them.
  if (weapon_ && !stats_) weapon_->runAnim(from, to, kIdleFrameTime);
  if (kind_->idle == TowerKind::Idle::Sparks) {
    toggleSparks();
    // The second toggle undoes the first, so the sparks show their other state just briefly.
    scheduleOnce(call(this, &DVTower::toggleSparks), kSparkTime);
  }
  scheduleOnce(call(this, &DVTower::idleStep), looksAround ? Random::between(11, 20) : kPulsePause);
}

void DVTower::toggleSparks() {
  if (Node* sparks = child(kTagLookWeapon)) sparks->setVisible(!sparks->visible());
}

// The badge tells the lowest gem that is mounted.
void DVTower::resetDiamondLvIcon() {
  // Empty sockets do not count: levels 3, 0 and 5 give 3. With no gem at all, 0 remains, the badge
  // is left out and the level icon moves into its place.
  int lowest = 0;
  for (const Gem& gem : sockets_)
    if (gem.level > 0 && (lowest == 0 || gem.level < lowest)) lowest = gem.level;
  if (gemIcon_) gemIcon_->removeFromParent();
  gemIcon_ = nullptr;
  levelIcon_->setPosition(getStamp() + Point{lowest ? 18.f : 8.f, 0});
  if (!lowest) return;
  gemIcon_ = addEffect(this, formatText("TDLevel%d.png", lowest), getStamp() + Point{8, 5}, 1, 0.7f);
  gemIcon_->setAnchor(1, 1);
}

// --- Ammunition

void DVTower::showBuildingTip() {
  if (ownBaseIsShown()) checkVolume();
}

void DVTower::hiddenBuildingTip() {
  if (statusTip_) statusTip_->setVisible(false);
}

void DVTower::checkVolume() {
  // Also keeps the lines below from a null statusTip_, which is created just for kinds with
  // ammunition.
  if (!kind_->ammunition) return;
  resetWeaponAnimation();
  // The limit itself counts as short: 20 of 100 shows the tip, 21 does not. With 0 of 0 the
  // quotient is not a number, the comparison fails and no tip appears.
  const bool runsShort =
      static_cast<float>(bulletRemainNum_) / static_cast<float>(bulletMaxNum_) <= kShortage;
  statusTip_->setVisible(ownBaseIsShown() && getStatus() == kStateIdle && runsShort);
}

void DVTower::resetWeaponAnimation() {
  const int armed = attacktype_ == kNarrow ? kTagLookAnimation : kTagLookSecondAnimation;
  const int shown = isEmpty() ? kTagLookEmpty : armed;
  for (int tag : {kTagLookAnimation, kTagLookSecondAnimation, kTagLookEmpty})
    if (Node* sprite = child(tag)) sprite->setVisible(tag == shown);
  // Stays on the armed sprite even when the empty one is shown. The last bullet is counted off
  // before it is aimed, and lockSoldier() still needs this weapon to fire it.
  weapon_ = child<DVAnimSprite>(armed);
}

// --- Range

void DVTower::setDrawArea(bool shown) {
  DVBuilding::setDrawArea(shown);
  setIsShowDefScope(shown);
}

void DVTower::setIsShowDefScope(bool shown) {
  // Old rings go first in every case, so a call with true also redraws them after a change of
  // range. The pointer itself is the state that getIsShowDefScope() reports.
  for (WeakPtr<Sprite>* ring : {&rangeRing_, &innerRing_})
    if (Sprite* old = std::exchange(*ring, nullptr)) old->removeFromParent();
  const BaseBody* owner = currentBody(getBelongPlayer());
  DVBatchOrnament* rings = shown && owner ? owner->getBatchOrnament() : nullptr;
  if (!rings) return;
  // The node takes a width, hence twice the range: 300 is drawn 600 wide.
  rangeRing_ = rings->addDefAreaNode(this, 2 * static_cast<float>(actualR()));
  if (kind_->minDistance > 0) innerRing_ = rings->addDefAreaNodeRed(this, kBlindRing);
}
