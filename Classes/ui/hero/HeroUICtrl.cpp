/*
 * Runs the window of a hero hall, with one tab for the player's heroes and one for recruiting.
 * init() remembers which hero stands in the hall, and closeMenu() compares him with the one there
 * now: a new hero is brought to the hall on the map, otherwise the hall's button bar comes back.
 * Two free functions let other screens bring back that bar or refresh the open hero list.
 */
#include "Classes/ui/hero/HeroUICtrl.h"

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/hero/DVMyHero.h"
#include "Classes/ui/hero/RecruitHeroNode.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"

namespace {

enum Tab { kMyHeroes, kRecruit };

// The building selected on the map, but only if it is a hero hall; null otherwise.
DVBuilding* selectedHall() {
  DVBuilding* lit = DvGM::shared()->getLightBuilding();
  return lit && lit->is(Category::HeroHall) ? lit : nullptr;
}

}  // namespace

void reopenHallBar() {
  if (DVBuilding* hall = selectedHall()) BuildingOpUICtrl::openBuildOperateMenuWithBuilding(hall, false);
}

void refreshOpenHeroList() {
  // Without an open hall window there is no list, and nothing has to be refreshed.
  if (DVMyHero* list = ask(HeroUICtrl::shared(), &HeroUICtrl::getMyHero))
    list->refreshAfterHeroesInfoChanged();
}

HeroUICtrl* HeroUICtrl::shared() { return OpenWindow<HeroUICtrl>::shared(); }
HeroUICtrl* HeroUICtrl::create(DVBuilding* building) {
  // For a building of another kind the cast gives null, which init() refuses, so no window is
  // made.
  return make<HeroUICtrl>(dynamic_cast<DVHeroHall*>(building));
}
DVHeroHall* HeroUICtrl::getBuilding() const { return static_cast<DVHeroHall*>(hall_.get()); }
DVMyHero* HeroUICtrl::getMyHero() const { return static_cast<DVMyHero*>(myHero_.get()); }

bool HeroUICtrl::init(DVHeroHall* hall) {
  if (!hall || !currentSoldierConfig(true) || !initUICtrl()) return false;
  OpenWindow<HeroUICtrl>::set(this);
  hall_ = hall;
  heroAtOpening_ = hall->getHeroId();

  RecruitHeroNode* recruit = RecruitHeroNode::create();
  recruit->setHeroType(hall->getName());
  add(recruit, 110);
  myHero_ = DVMyHero::create(this);
  add(myHero_);
  tabMenu_ = addMenu(this, priority::kPanelMenu, 101);
  // The order of the two add() calls must match the enum, whose values showTab() passes on as
  // indexes.
  tabs_.add(
      addButton(tabMenu_, kGreenButton, tr("myHero"), {370, 611}, call(this, &HeroUICtrl::doMyHeroItem)),
      myHero_);
  tabs_.add(addButton(tabMenu_, kGreenButton, tr("recruitHero"), {590, 611},
                      call(this, &HeroUICtrl::doRecruitItem)),
            recruit);
  doMyHeroItem();
  return true;
}

void HeroUICtrl::doMyHeroItem() { showTab(kMyHeroes); }
void HeroUICtrl::doRecruitItem() { showTab(kRecruit); }
// With -1 no tab is selected and the tab buttons are hidden as well.
void HeroUICtrl::setNodeVisibleFalse() { showTab(-1); }

void HeroUICtrl::showTab(int index) {
  tabMenu_->setVisible(index >= 0);
  tabs_.select(index);
}

void HeroUICtrl::closeMenu(Node* sender) {
  DVUIController::closeMenu(sender);
  DVHeroHall* hall = getBuilding();
  SoldierConfig* army = currentSoldierConfig(true);
  if (!hall || !army) return;
  // The heroes' properties are refreshed before the hall's hero is looked at below.
  army->refreshHeroesProperty(hall->getName());
  // The exchange stores the present hero as it compares, so closing again without a further change
  // does not bring him a second time.
  if (std::exchange(heroAtOpening_, hall->getHeroId()) != hall->getHeroId())
    bringNewHero(hall);
  else
    reopenHallBar();
  const HeroModel* hero = hall->ownHero();
  // Only a hero who is neither under repair nor being upgraded, in an idle hall, gets the tip over
  // the building.
  if (hero && hero->getRepairTime() == 0 && hero->getUpgradeSt() == 0 && hall->getStatus() == kStateIdle)
    mapTips()->freeProgressWithNode(hall);
}

void HeroUICtrl::bringNewHero(DVHeroHall* hall) {
  if (DVFarmer* walker = hall->getnode()) {
    walker->setattack(false);
    walker->setChange(true);
    // Timer and actions are stopped before the walker is moved, or a walk under way could carry
    // him off from the hall again.
    walker->stopMoveTimer();
    walker->stopActions();
    walker->setPosition(hall->position());
    walker->throwHeroEffict(hall->position());
  }
  // The selection is dropped only if it is a hero hall; another selected building keeps it.
  if (selectedHall()) DvGM::shared()->setLightBuilding(nullptr);
}
