// A builder's work on a hero's next level, at the hero's hall.
#include <algorithm>

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/map/DVWorker.h"

namespace {

DVHeroHall* hallOf(const HeroModel* hero) {
  return hero ? DVHeroHall::of(currentBody(true), hero->getCategory()) : nullptr;
}

// Only the hero who stands at the hall has his bar over it.
bool showsAtHall(const HeroModel* hero) {
  return hero->getStatus() == kHeroStAttack || hero->getStatus() == kHeroStStandby;
}

void letFigureRest(const DVHeroHall* hall, bool rests) {
  DVFarmer* figure = hall->getnode();
  if (!figure) return;
  figure->setattack(rests);
  figure->setChange(false);
  figure->searchBuildingTarget();
}

bool isReadyToGoOut(const DVHeroHall* hall) {
  const SoldierConfig* army = currentSoldierConfig(true);
  return hall->getHeroSt() && army && army->getAttackHeroModel(hall->getName());
}

void showProgress(const HeroModel* hero) {
  DVHeroHall* hall = hallOf(hero);
  const int left = hero->getUpgradeLeftTime();
  if (!hall || !showsAtHall(hero) || left < 1) return;
  const int needed = hero->getLevelUpNeedTime();
  mapTips()->setPercentWithNode(hall, JobClock{needed - left, needed}.percent());
  mapTips()->setHeroUpCountDownWithNode(hall, left);
}

void showBar(const HeroModel* hero, DVHeroHall* hall) {
  if (showsAtHall(hero)) mapTips()->progressTimerByNode(hall, "heroupgrade", hall->getProgressPoint());
  showProgress(hero);
}

void endUpgrade(HeroModel* hero, bool cancel) {
  DvGM::shared()->setHeroSpeedUp(nullptr);
  if (!hero) return;
  DVHeroHall* hall = hallOf(hero);
  if (hall && showsAtHall(hero)) mapTips()->freeProgressWithNode(hall);
  cancel ? hero->setUpgradeSt(0) : hero->upgradeHeroLevel();
  if (hall && hall->getHeroId() == hero->getKey() && isReadyToGoOut(hall)) letFigureRest(hall, false);
}

}  // namespace

DVHeroHall* DVWorker::heroHall() const { return hallOf(hero_); }

int DVWorker::upgradeemainingTime() const { return hero_ ? hero_->getUpgradeLeftTime() : 0; }

void DVWorker::upgradeHero(HeroModel* hero) {
  DVHeroHall* hall = hallOf(hero);
  if (!hall) return;
  takeHero(hero, hall);
  if (hall->getHeroId() == hero->getKey()) letFigureRest(hall, true);
}

void DVWorker::recoveryUpgradeHero(HeroModel* hero) {
  if (DVHeroHall* hall = hallOf(hero); hall && hall->getStatus() == kStateIdle) takeHero(hero, hall);
}

void DVWorker::takeHero(HeroModel* hero, DVHeroHall* hall) {
  hero_ = hero;
  showBar(hero, hall);
  schedule(call(this, &DVWorker::upgradeHeroTime), 1);
  goToWork();
}

void DVWorker::upgradeHeroTime() {
  upgradeemainingTime() < 1 ? finishUpgradeHeroIsCancel(false) : showProgress(hero_);
}

void DVWorker::takeSideHero(HeroModel* hero) {
  DVHeroHall* hall = hallOf(hero);
  if (!hall || hall->getStatus() != kStateIdle) return;
  showBar(hero, hall);
  sideHeroes_.emplace_back(hero);
  schedule(call(this, &DVWorker::tendSideHeroes), 1);
}

void DVWorker::tendSideHeroes() {
  std::erase(sideHeroes_, nullptr);
  for (HeroModel* hero : std::vector(sideHeroes_))
    hero->getUpgradeLeftTime() < 1 ? void(finishJobOn(hero, false)) : showProgress(hero);
  if (sideHeroes_.empty()) unschedule(call(this, &DVWorker::tendSideHeroes));
}

// A hero who was sold meanwhile frees his builder too.
void DVWorker::finishUpgradeHeroIsCancel(bool cancel) {
  if (target_ || !IsWorking_) return;
  const RefPtr<HeroModel> hero = hero_.get();
  unschedule(call(this, &DVWorker::upgradeHeroTime));
  leaveJob();
  endUpgrade(hero, cancel);
}

bool DVWorker::hasJobOn(const HeroModel* hero) const {
  const auto same = [hero](HeroModel* mine) { return mine == hero; };
  return hero && (same(hero_) || std::ranges::any_of(sideHeroes_, same));
}

bool DVWorker::finishJobOn(HeroModel* hero, bool cancel) {
  if (!hasJobOn(hero)) return false;
  const bool onTheSide = std::erase_if(sideHeroes_, [hero](HeroModel* mine) { return mine == hero; }) > 0;
  onTheSide ? endUpgrade(hero, cancel) : finishUpgradeHeroIsCancel(cancel);
  return true;
}

bool DVWorker::stopUpgradeHero(HeroModel* hero) { return finishJobOn(hero, true); }
bool DVWorker::completeUpgradeHero(HeroModel* hero) { return finishJobOn(hero, false); }
