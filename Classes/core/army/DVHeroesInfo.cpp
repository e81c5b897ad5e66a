/*
 * Keeps the heroes of one category for one base and repairs them one at a time. init builds them
 * from the server's record; repaireHero or resumeRepair then names the hero in repairing_ and
 * starts a timer. Each step of it adds the life gained since the last, and when the hero is whole,
 * checkRepairingStatus chooses the next. heroes_ holds every hero, while sorted_ is rebuilt from
 * it without the one who stands at the hall. The hall's bar and animation are touched only while
 * the own base is shown.
 */
#include "Classes/core/army/DVHeroesInfo.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/core/Json.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/net/AsOf.h"
#include "Classes/net/ServerTime.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Notifications.h"

namespace {

// Ids are compared as numbers: as text, "10" would come before "9".
long long number(const HeroModel* hero) { return std::atoll(hero->getKey().c_str()); }

// By a level, then by grade, both falling, then by id.
template <class Level>
void sortHeroes(DVHeroesInfo::HeroList& heroes, Level level) {
  std::stable_sort(heroes.begin(), heroes.end(), [&](const auto& a, const auto& b) {
    if (level(a) != level(b)) return level(a) > level(b);
    if (a->getHeroP() != b->getHeroP()) return a->getHeroP() > b->getHeroP();
    return number(a) < number(b);
  });
}

}  // namespace

DVHeroesInfo* DVHeroesInfo::create(const Json::Value& record, const std::string& category, BaseBody* home) {
  auto* heroes = ReleasePool::add(new DVHeroesInfo(home));
  heroes->init(record, category);
  return heroes;
}

DVHeroesInfo::~DVHeroesInfo() = default;

DVHeroHall* DVHeroesInfo::hall() const { return DVHeroHall::of(home_.base(), category_); }

// Null for a foreign base or while another is shown, so callers test it before they touch bar or
// animation.
DVBuilding* DVHeroesInfo::ownHall() const { return home_.isOwn() && ownBaseIsShown() ? hall() : nullptr; }

bool DVHeroesInfo::shownAtHall(const HeroModel* hero) const {
  const DVHeroHall* place = hall();
  return place && place->getHeroId() == hero->getKey();
}

bool DVHeroesInfo::init(const Json::Value& record, const std::string& category) {
  category_ = category;
  Notifications::shared().listen(notice::kStopHeroRepair, call(this, &DVHeroesInfo::getStopRepairNoti));
  if (json::isEmpty(record)) return true;

  // The hall must know its hero before the loop below, where shownAtHall compares each hero with
  // that id.
  DVHeroHall* place = hall();
  if (place) {
    place->setHeroId(std::to_string(json::intAt(record, "at", "id")));
    place->setHeroSt(json::intAt(record, "at", "st"));
    place->stopAnimation();
  }
  const Json::Value& data = json::get(record, "data");
  for (const std::string& id : json::members(data)) {
    HeroModel* hero = HeroModel::create(data[id], id, category, home_.base());
    heroes_[id] = hero;
    // Whoever is not at the hall sleeps. The hall's state 0 puts its hero on standby and 1 on
    // attack; any other state leaves the status that create gave him.
    if (!shownAtHall(hero))
      hero->setStatus(kHeroStSleep);
    else if (place->getHeroSt() == 0 || place->getHeroSt() == 1)
      hero->setStatus(place->getHeroSt() == 0 ? kHeroStStandby : kHeroStAttack);
    // Must come before sortHeroesInfo: that calls repaireHero, which would set the start to now
    // and lose the time spent away. With repairing_ already set to him, it returns at once.
    if (hero->getRepairTime() != 0) resumeRepair(hero);
  }
  sortHeroesInfo();
  return true;
}

HeroModel* DVHeroesInfo::hero(const std::string& id) const {
  const auto* found = heroes_.find(id);
  return found ? found->get() : nullptr;
}

void DVHeroesInfo::insertHero(HeroModel* hero) {
  heroes_[hero->getKey()] = hero;
  sortHeroesInfo();
}

void DVHeroesInfo::deleteHero(HeroModel* hero) {
  // Holds the hero until the end, since erasing him from heroes_ may release the last other
  // reference. A timer still running finds repairing_ null at its next step and ends itself.
  const RefPtr<HeroModel> keep(hero);
  if (repairing_.get() == hero) repairing_ = nullptr;
  heroes_.erase(hero->getKey());
  sortHeroesInfo();
}

void DVHeroesInfo::sortHeroesInfo() {
  sorted_.clear();
  // Without a hall the list stays empty and no repair is started.
  if (!hall()) return;
  for (const auto& [id, hero] : heroes_) {
    if (!shownAtHall(hero)) sorted_.push_back(hero);
    if (hero->getRepairTime() != 0) repaireHero(hero);
  }
  sortHeroes(sorted_, [](const HeroModel* hero) { return hero->getLevel(); });
}

// Unlike sorted_, this includes the hero at the hall and goes by the commander level.
DVHeroesInfo::HeroList DVHeroesInfo::getAllHeroesAfterSort() const {
  HeroList all;
  for (const auto& [id, hero] : heroes_) all.push_back(hero);
  sortHeroes(all, [](const HeroModel* hero) { return hero->getCommanderLevel(); });
  return all;
}

// The first hero found who is set to attack, has full life and is not being upgraded; null if
// there is none.
HeroModel* DVHeroesInfo::getAttackHero() const {
  for (const auto& [id, hero] : heroes_)
    if (hero->getStatus() == kHeroStAttack && hero->checkBloodIsFull() && hero->getUpgradeSt() == 0)
      return hero;
  return nullptr;
}

void DVHeroesInfo::refreshHeroesProperty() {
  for (const auto& [id, hero] : heroes_) hero->levelChanged();
}

void DVHeroesInfo::startTimer() {
  // Clears the old timer first, so that a change of hero never leaves two of them stepping.
  Scheduler::shared().unscheduleAll(this);
  Scheduler::shared().schedule(call(this, &DVHeroesInfo::updateRepairingHeroInfo), 1);
}

// A hall that is being built on, or repaired, keeps its own bar; the next step afterwards adds this one.
void DVHeroesInfo::addBar(DVBuilding* place) {
  if (place->getStatus() == kStateIdle)
    mapTips()->progressTimerByNode(place, "herorepair", place->getProgressPoint());
}

// Goes on with a repair that had begun before the log-in.
void DVHeroesInfo::resumeRepair(HeroModel* hero) {
  // The start time is left alone here, so the first step counts all the seconds since it was
  // stored.
  repairing_ = hero;
  if (DVBuilding* place = ownHall()) {
    if (shownAtHall(hero)) place->startAnimation();
    if (hero->getStatus() != kHeroStSleep) addBar(place);
  }
  startTimer();
}

void DVHeroesInfo::repaireHero(HeroModel* hero) {
  // For the hero already in repair nothing happens; a new start time would throw away the seconds
  // since the last step.
  if (!hero || repairing_.get() == hero) return;
  if (repairing_) repairing_->setRepairTime(0);  // his life stays where the last step left it
  repairing_ = hero;
  hero->setRepairTime(serverTime());
  if (DVBuilding* place = ownHall()) {
    // A sleeping hero is repaired without a bar; the hall works only for the hero who stands there.
    if (hero->getStatus() == kHeroStSleep)
      mapTips()->freeProgressWithNode(place);
    else
      addBar(place);
    if (shownAtHall(hero))
      place->startAnimation();
    else
      place->stopAnimation();
  }
  startTimer();
}

void DVHeroesInfo::updateRepairingHeroInfo(float) {
  // Keeps the hero alive through the whole step, though repairing_ is cleared on the way.
  const RefPtr<HeroModel> hero(repairing_.get());
  if (!hero) {
    Scheduler::shared().unscheduleAll(this);
    return;
  }
  // From here on, null means that no bar is drawn; the life is counted all the same.
  DVBuilding* place = hero->getStatus() == kHeroStSleep ? nullptr : ownHall();
  if (place && place->getStatus() != kStateIdle) place = nullptr;  // it shows its own job
  DVTipsSystem* tips = mapTips();
  // A clock that was set back takes no life.
  const int64_t passed = std::max<int64_t>(static_cast<int64_t>(serverTime()) - hero->getRepairTime(), 0);
  const float gain = static_cast<float>(passed) * hero->getPl();
  // At 2 life a second, a hero who lacks 100 gets 60 after 30 seconds away. The start then moves
  // to now, so the next step counts only new seconds.
  if (gain < hero->getMissingLife()) {
    hero->setLife(hero->getLifeNoAdd() + gain);
    hero->setRepairTime(serverTime());
    const int left = hero->getRepairLeftTime(), need = hero->getRepairNeddTime();
    if (place && left > 0) {
      // The bar may be missing because the hall was busy when the repair began; it is added as
      // soon as the hall is idle.
      if (!place->child(DVTipsSystem::kCountDownTag)) addBar(place);
      // With 200 seconds needed and 50 left, the bar stands at 75.
      tips->setPercentWithNode(place, percent(static_cast<double>(need) - left, need));
      tips->setCountDownWithNode(place, left);
    }
    return;
  }

  // The moment at which the repair was really over, which may lie well before this step: a start
  // of 1000 with 50 seconds left gives 1050. It is taken before the lines below reset what it is
  // computed from.
  const AsOf end(addClamped(hero->getRepairTime(), hero->getRepairLeftTime()));
  if (place) tips->freeProgressWithNode(place);
  if (ownHall() && shownAtHall(hero)) ownHall()->stopAnimation();
  hero->setHeroFullLife();
  hero->setRepairTime(0);
  // Cleared before the search, so that the notice carries an empty id if nobody waits, not that of
  // the hero just healed.
  repairing_ = nullptr;
  checkRepairingStatus();
  Notifications::shared().post(notice::kHeroRepaired, repairing_ ? repairing_->getKey() : "");
  if (const DVHeroHall* home = hall())
    if (DVFarmer* walker = home->getnode()) {
      walker->setattack(false);
      walker->searchBuildingTarget();
    }
}

// The hero at the hall goes first, whatever his level. After him comes the highest level among
// those without full life, then the higher grade, then the lower id.
void DVHeroesInfo::checkRepairingStatus() {
  const DVHeroHall* place = hall();
  HeroModel* guard = place ? hero(place->getHeroId()) : nullptr;
  if (guard && !guard->checkBloodIsFull()) return repaireHero(guard);
  HeroList waiting;
  for (const auto& [id, hero] : heroes_)
    if (!hero->checkBloodIsFull()) waiting.push_back(hero);
  sortHeroes(waiting, [](const HeroModel* hero) { return hero->getLevel(); });
  if (!waiting.empty()) repaireHero(waiting.front());
}

// Stops only the timer; repairing_ and the hero's start time stay as they are.
void DVHeroesInfo::getStopRepairNoti() { Scheduler::shared().unscheduleAll(this); }
