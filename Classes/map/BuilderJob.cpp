/*
 * Carries a builder's job from the touch to its start. A table of three functions for each kind of
 * job says whether it may be done, what it costs and how it starts, and one method, begin, leads
 * all kinds through the same questions. It keeps no state between them: a yes calls it again with
 * what has been agreed, and it checks all from the top. Payment and start come at the very end,
 * without a question between them.
 */
#include "Classes/map/BuilderJob.h"

#include <algorithm>

#include "Classes/buildings/BuildingPrice.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVObstacle.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVWorkerSystem.h"
#include "Classes/ui/hero/HeroAttNode.h"
#include "Classes/ui/hero/HeroRules.h"
#include "Classes/ui/main/BuildingKindUi.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/main/UpgradeUIController.h"

namespace {

constexpr OfferLook kRestOffer{.z = 20};

DVObstacle* obstacle(DVBuilding* building) { return dynamic_cast<DVObstacle*>(building); }

// Resources and gold go first. The alliance's csv is taken only if the price has some and the
// other base has an account, and the display follows the new value.
void take(const BuildingPrice& price) {
  price.cost().pay();
  DvGM::shared()->payGoldOnUICtrl(price.gold);
  NetAccount* alliance = currentAccount(false);
  if (price.csv <= 0 || !alliance) return;
  alliance->setAllianceCsv(alliance->getAllianceCsv() - price.csv);
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->setAllianceCsv(alliance->getAllianceCsv());
}

}  // namespace

struct BuilderJob::Kind {
  bool (*may)(const BuilderJob& job);  // tells the player why not
  BuildingPrice (*price)(const BuilderJob& job);
  void (*start)(const BuilderJob& job, bool ifFillRes);  // all is paid, and a builder is free
};

BuilderJob::BuilderJob(DVBuilding* building, HeroModel* hero) : building_(building), hero_(hero) {}

bool BuilderJob::isNewBuilding() const {
  return building_ && building_.get() == shownBuildingSystem()->buildingBeingPlaced();
}

// The order of the tests matters: a hero's job has no need of a building, and a building still
// being placed is a construction whatever its class. What remains is an obstacle to remove or a
// building to upgrade.
const BuilderJob::Kind& BuilderJob::kind() const {
  using Job = const BuilderJob&;
  static const Kind kUpgrade{
      .may = [](Job job) { return shownWorkers()->mayRise(job.building_); },
      .price = [](Job job) { return BuildingPrice::ofNextLevel(job.building_); },
      .start = [](Job job, bool ifFillRes) { shownWorkers()->raise(job.building_, ifFillRes); }};
  static const Kind kConstruction{
      .may = [](Job job) { return shownBuildingSystem()->mayBuild(job.building_); },
      .price = [](Job job) { return BuildingPrice::of(job.building_->levelEntry(1)); },
      .start = [](Job job, bool ifFillRes) { shownBuildingSystem()->build(job.building_, ifFillRes); }};
  // Shares the price function of a construction, the entry for level 1, so it has to be defined
  // after it.
  static const Kind kRemoval{
      .may = [](Job job) { return shownBuildingSystem()->mayRemove(obstacle(job.building_)); },
      .price = kConstruction.price,
      .start = [](Job job, bool) { shownBuildingSystem()->recycleObstacle(obstacle(job.building_)); }};
  static const Kind kTraining{
      .may = [](Job job) { return mayTrainForUranium(job.hero_); },
      .price = [](Job job) { return BuildingPrice{.resources = {.rc = job.hero_->getLevelUpNeedRes()}}; },
      .start = [](Job job, bool) { shownBuildingSystem()->trainHero(job.hero_); }};
  return hero_ ? kTraining : isNewBuilding() ? kConstruction : obstacle(building_) ? kRemoval : kUpgrade;
}

// Both pointers are weak: once the building or the hero is gone, the cost is an empty one.
Cost BuilderJob::cost() const { return building_ || hero_ ? kind().price(*this).cost() : Cost(); }

void BuilderJob::begin(Agreed agreed) const {
  DVWorkerSystem* workers = shownWorkers();
  if (!workers || !(building_ || hero_) || !kind().may(*this)) return;
  const bool needsNobody = isNewBuilding() && building_->is(Category::LandMine);
  // Empty when no builder has to be bought free, which is so for a land mine being placed.
  const std::optional<int> builder = needsNobody ? std::nullopt : workers->goldForABuilder();
  if (builder && !workers->mayFinishJobs()) return;

  const BuildingPrice price = kind().price(*this);
  const int amount = price.cost().amount, rest = price.cost().gold();
  // On a first touch the agreed price is INT_MAX, so this cannot hold. After a yes to 500, a price
  // of 800 shows the page again.
  if (amount > agreed.price)  // a finished headquarters has ended the event
    return UpgradeUIController::pushLayerWithBuilding(building_, kindUi(building_).upgrade);
  // If the missing resources are worth 12 gold, a first call has agreed to 0 and makes the offer;
  // the yes comes back with 12 and passes. The job is copied into the callbacks, as this one may
  // be gone by then.
  if (rest > agreed.rest) {
    const auto agree = [job = *this](bool) { job.begin({.rest = job.cost().gold()}); };
    payOrOffer([job = *this] { return job.cost(); }, MainUICtrl::shareMainUICtrl(), agree, kRestOffer);
    return;
  }
  // An empty builder compares less than any number, so nobody is asked then. As the default is -1,
  // even a price of 0 needs a yes.
  if (builder > agreed.builder) {
    closeHeroPage();
    return void(workers->checkAndSpeedUpWorkerwith(building_, hero_, rest));
  }

  // All gold is checked in one sum, say 12 for resources and 30 for a builder, so that the builder
  // is not paid for while the rest is out of reach.
  if (!DvGM::shared()->checkGoldShowOnUICtrl(rest + price.gold + builder.value_or(0), nullptr))
    return closeHeroPage();
  if (builder) {
    if (!workers->freeABuilder()) return;
    // Freeing a builder can change the prices, so all is asked anew, with the amounts just agreed
    // as limits.
    return begin({.rest = rest, .price = amount});
  }
  take(price);
  kind().start(*this, rest > 0);
}

void BuilderJob::closeHeroPage() const {
  if (HeroAttNode* page = HeroAttNode::shared(); page && hero_) page->closeNode();
}
