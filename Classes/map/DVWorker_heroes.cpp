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

// The hall over which the hero has his bar: only that at which he stands, and not while it has a job itself.
DVHeroHall* hallWithBarOf(const HeroModel* hero) {
  // Reads the hero's status without a null check, so callers must pass a living hero.
  DVHeroHall* hall = hallOf(hero);
  const bool stands = hero->getStatus() == kHeroStAttack || hero->getStatus() == kHeroStStandby;
  return hall && stands && hall->getStatus() == kStateIdle ? hall : nullptr;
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

// Called every second while a job runs. With 3600 seconds needed and 900 left, the clock gets 2700
// of 3600, three quarters of the bar.
void showProgress(const HeroModel* hero) {
  DVHeroHall* hall = hallWithBarOf(hero);
  const int left = hero->getUpgradeLeftTime();
  if (!hall || left < 1) return;
  // The tag shows that the hall has its bar already; without this test each tick would add
  // another.
  if (!hall->child(DVTipsSystem::kHeroCountDownTag))
    mapTips()->progressTimerByNode(hall, "heroupgrade", hall->getProgressPoint());
  const int needed = hero->getLevelUpNeedTime();
  mapTips()->setPercentWithNode(hall, JobClock{needed - left, needed}.percent());
  mapTips()->setHeroUpCountDownWithNode(hall, left);
}

void endUpgrade(HeroModel* hero, bool cancel) {
  if (!hero) return;
  // The bar goes first, because finding its hall depends on the hero's status, which the next step
  // may change.
  if (DVHeroHall* hall = hallWithBarOf(hero)) mapTips()->freeProgressWithNode(hall);
  cancel ? hero->setUpgradeSt(0) : hero->upgradeHeroLevel();
  const DVHeroHall* hall = hallOf(hero);
  if (hall && hall->getHeroId() == hero->getKey() && isReadyToGoOut(hall)) letFigureRest(hall, false);
}

}  // namespace

DVHeroHall* DVWorker::heroHall() const { return hallOf(hero_); }

int DVWorker::upgradeemainingTime() const { return hero_ ? hero_->getUpgradeLeftTime() : 0; }

void DVWorker::upgradeHero(HeroModel* hero) {
  recoveryUpgradeHero(hero);
  // Only a fresh start sends the figure to rest, and only if the hall's present hero is the one
  // who rises; recoveryUpgradeHero leaves the figure alone.
  if (const DVHeroHall* hall = heroHall(); hall && hall->getHeroId() == hero->getKey())
    letFigureRest(hall, true);
}

// Whatever is done to the hall meanwhile: the server's clock waits for nothing.
void DVWorker::recoveryUpgradeHero(HeroModel* hero) {
  hero_ = hero;
  showProgress(hero);
  schedule(call(this, &DVWorker::upgradeHeroTime), 1);
  goToWork();
}

void DVWorker::upgradeHeroTime() {
  // A hero who is gone has 0 seconds left, so the job ends here and showProgress never gets null.
  upgradeemainingTime() < 1 ? finishUpgradeHeroIsCancel(false) : showProgress(hero_);
}

// Adds a hero to a builder without touching his main job: neither `hero_` nor goToWork is
// involved, and one timer tends the whole list.
void DVWorker::takeSideHero(HeroModel* hero) {
  showProgress(hero);
  sideHeroes_.emplace_back(hero);
  schedule(call(this, &DVWorker::tendSideHeroes), 1);
}

void DVWorker::tendSideHeroes() {
  std::erase(sideHeroes_, nullptr);
  // Walks over a copy, since finishJobOn erases from `sideHeroes_` and would upset a loop over the
  // list itself.
  for (HeroModel* hero : std::vector(sideHeroes_))
    hero->getUpgradeLeftTime() < 1 ? void(finishJobOn(hero, false)) : showProgress(hero);
  if (sideHeroes_.empty()) unschedule(call(this, &DVWorker::tendSideHeroes));
}

// A hero who was sold meanwhile frees his builder too.
void DVWorker::finishUpgradeHeroIsCancel(bool cancel) {
  // A builder at a building, or one without work, has no hero's job to end here.
  if (target_ || !IsWorking_) return;
  // Held by a strong pointer so that the hero outlasts leaveJob and can still be given to
  // endUpgrade, by which time the builder has left the job.
  const RefPtr<HeroModel> hero = hero_.get();
  unschedule(call(this, &DVWorker::upgradeHeroTime));
  leaveJob();
  endUpgrade(hero, cancel);
}

bool DVWorker::hasJobOn(const HeroModel* hero) const {
  const auto same = [hero](HeroModel* mine) { return mine == hero; };
  // Without the null test an empty `hero_` would match a null hero, and an idle builder would seem
  // to have the job.
  return hero && (same(hero_) || std::ranges::any_of(sideHeroes_, same));
}

// A hero on the side ends alone and the builder keeps his main job; otherwise the builder is freed
// as well.
bool DVWorker::finishJobOn(HeroModel* hero, bool cancel) {
  if (!hasJobOn(hero)) return false;
  const bool onTheSide = std::erase_if(sideHeroes_, [hero](HeroModel* mine) { return mine == hero; }) > 0;
  onTheSide ? endUpgrade(hero, cancel) : finishUpgradeHeroIsCancel(cancel);
  return true;
}

bool DVWorker::stopUpgradeHero(HeroModel* hero) { return finishJobOn(hero, true); }
bool DVWorker::completeUpgradeHero(HeroModel* hero) { return finishJobOn(hero, false); }
