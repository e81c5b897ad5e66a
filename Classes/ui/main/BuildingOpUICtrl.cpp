/*
 * Shows and hides the row of buttons for one building and refreshes it while something on it can
 * change by itself. Showing cancels pending timers, drops any old row, remembers the building,
 * writes its name and builds the buttons from what barOffersFor returns. Hiding makes the bar
 * invisible at once but removes the row only later, so a new showing has to cancel that removal. A
 * check runs once a second only while needsCheck holds, and stops itself afterwards.
 */
#include "Classes/ui/main/BuildingOpUICtrl.h"

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/kinds/DVAllianceBuilding.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/core/Ask.h"
#include "Classes/core/Json.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/main/BarOffers.h"
#include "Classes/ui/main/GuideArrow.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "engine/scene/Action.h"

namespace {

constexpr float kNameY = 160, kRowY = 80;
// Where the buttons stand, counted from the middle of the window: a row for each number of buttons.
constexpr float kPlaces[][6] = {{0},
                                {-60, 60},
                                {-115, 0, 115},
                                {-175, -60, 60, 175},
                                {-210, -95, 20, 135, 250},
                                {-292, -177, -62, 53, 168, 283}};
// A button starts at its place minus this, so at y = 80 - 200 = -120, and slides up into the row.
constexpr Point kSlide{0, 200};
constexpr float kSlideSeconds = 0.15f, kSlideStagger = 0.05f;

// The row takes the place of the HUD's event buttons.
void showEventButtons(bool shown) {
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  if (hud && !DvGM::shared()->getCurNewTask()) hud->setEventOption(shown);
}

}  // namespace

BuildingOpUICtrl* BuildingOpUICtrl::shared() { return OpenWindow<BuildingOpUICtrl>::shared(); }

bool BuildingOpUICtrl::init() {
  if (!Layer::init()) return false;
  OpenWindow<BuildingOpUICtrl>::set(this);
  setVisible(false);
  nameLabel_ = addLabel(this, "", {width() / 2, kNameY}, {.size = 22, .fit = 600});
  return true;
}

void BuildingOpUICtrl::openBuildOperateMenuWithBuilding(DVBuilding* building, int unused) {
  if (BuildingOpUICtrl* bar = shared()) bar->showViewWithBuilding(building);
}

void BuildingOpUICtrl::closeBuildOperateMenu() {
  BuildingOpUICtrl* bar = shared();
  if (!bar) return;
  bar->hideBuildingView();
  bar->unschedule(call(bar, &BuildingOpUICtrl::check));
  showEventButtons(true);
}

bool BuildingOpUICtrl::isVisable() { return shared() && shared()->visible(); }

// --- Showing

void BuildingOpUICtrl::showViewWithBuilding(DVBuilding* building) {
  if (!building) return;
  if (ownBaseIsShown()) showEventButtons(false);
  stopPointingAt(building);
  building_ = building;
  // hideBuildingView may have left a delayed removeOptMenu; if it still ran, it would take away
  // the row built below.
  unscheduleAll();
  removeOptMenu();
  showName();
  // A wall in the alliance base gets no row, and the bar's visibility stays as it was.
  if (building->is(Category::Wall) && DvGM::shared()->getIsAlliance()) return;
  addRow();
  setVisible(true);
}

void BuildingOpUICtrl::showName() {
  const std::string name = tr(building_->kindKey());
  // An obstacle is named without a level unless a job is running on it, that is, unless its status
  // is not idle.
  const bool hasLevel = !building_->is(Category::Obstacle) || building_->getStatus() != kStateIdle;
  nameLabel_->setText(hasLevel ? tr("barTitle", name, building_->getLevel()) : name);
  nameLabel_->setVisible(true);
}

void BuildingOpUICtrl::addRow() {
  const std::vector<BarOffer> offers = barOffersFor(building_);
  // Offers beyond the last row of kPlaces are dropped; more than six buttons need a new row there.
  const size_t count = std::min(offers.size(), std::size(kPlaces));
  if (count == 0) return;
  optMenu_ = addMenu(this, 0, 0, kRow);
  row_.clear();
  for (size_t i = 0; i < count; ++i) {
    Button* button = addOffer(offers[i]);
    row_.emplace_back(offers[i].button, button);
    const Point place{width() / 2 + kPlaces[count - 1][i], kRowY};
    button->setZ(-static_cast<int>(i));  // where their margins overlap, a touch is for the left one
    button->setPosition(place - kSlide);
    // The last button starts first: with three buttons the delays are 0.10, 0.05 and 0 seconds.
    button->run(act::sequence(act::delay(static_cast<float>(count - 1 - i) * kSlideStagger),
                              act::moveTo(kSlideSeconds, place)));
  }
  showWhatIsEmpty();
  showReinforcementState();
  if (needsCheck()) schedule(call(this, &BuildingOpUICtrl::check), 1);
}

// Closing first stops the check and brings back the event buttons. If the building is gone,
// showViewWithBuilding returns at once and the bar stays closed.
void BuildingOpUICtrl::reopen() {
  closeBuildOperateMenu();
  showViewWithBuilding(building_);
}

void BuildingOpUICtrl::showAgain() {
  closeBuildOperateMenu();
  showViewWithBuilding(DvGM::shared()->getLightBuilding());
}

// --- Hiding

void BuildingOpUICtrl::hideBuildingView() {
  setVisible(false);
  if (!optMenu_) return;
  // The removal waits longer for a longer row: three buttons give 3 * 0.1 + 0.15 = 0.45 seconds.
  scheduleOnce(call(this, &BuildingOpUICtrl::removeOptMenu),
               static_cast<float>(optMenu_->children().size()) * 0.1f + kSlideSeconds);
  scheduleOnce(call(this, &BuildingOpUICtrl::hideNameLabel), 0.1f);
}

void BuildingOpUICtrl::removeOptMenu() {
  remove(kRow);
  optMenu_ = nullptr;
}

void BuildingOpUICtrl::hideNameLabel() { nameLabel_->setVisible(false); }

// --- Once a second

HeroModel* BuildingOpUICtrl::hallHero() const { return ask(buildingAs<DVHeroHall>(), &DVHeroHall::ownHero); }

int BuildingOpUICtrl::reinforceUsed() const {
  return ask(buildingAs<DVAllianceBuilding>(), &DVAllianceBuilding::getAllianceSoldiersPopulation);
}

int BuildingOpUICtrl::reinforceCapacity() const {
  return ask(buildingAs<DVAllianceBuilding>(), &DVAllianceBuilding::roomForAllies);
}

bool BuildingOpUICtrl::reinforcementsAreFull() const { return reinforceUsed() >= reinforceCapacity(); }

bool BuildingOpUICtrl::needsCheck() const {
  if (!building_ || !optMenu_) return false;
  // With a reinforcements button only the cooldown counts, and a full building has nothing to wait
  // for.
  if (optMenu_->child(kReinforcements)) return !reinforcementsAreFull() && reinforceCooldown() > 0;
  return building_->is(Category::Producer) || building_->isBeingBuilt() ||
         ask(hallHero(), &HeroModel::getRepairLeftTime) > 0 || ask(hallHero(), &HeroModel::getUpgradeSt) > 0;
}

// Redraws before it asks needsCheck, so the final state is still drawn on the tick that ends the
// timer. A hero hall then gets a new row; this cannot loop, because addRow starts the timer again
// only if needsCheck holds.
void BuildingOpUICtrl::check() {
  showPrices();
  showWhatIsEmpty();
  showReinforcementState();
  if (needsCheck()) return;
  unschedule(call(this, &BuildingOpUICtrl::check));
  if (auto* hall = buildingAs<DVHeroHall>()) {
    hall->stopAnimation();
    showAgain();
  }
}
