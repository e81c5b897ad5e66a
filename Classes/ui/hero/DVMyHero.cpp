/*
 * Runs the hero page of one hall, with the hall's own hero as a button, a scrolling grid of the
 * roster, and buttons that act on the selected hero. The selection is the icon touched in the
 * grid, or the hall's icon when there is none. Actions send their request and change the local
 * models without waiting for an answer, then refresh the page. refreshAfterHeroesInfoChanged
 * selects the hall's hero, while setLightIconLevel goes back to the earlier selection.
 */
#include "Classes/ui/hero/DVMyHero.h"

#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/core/Notices.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVFarmer.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/HelpInfoUIController.h"
#include "Classes/ui/hero/HeroAttNode.h"
#include "Classes/ui/hero/HeroUICtrl.h"
#include "Classes/ui/hero/HeroWidgets.h"
#include "Classes/ui/main/HudSlots.h"
#include "engine/system/Notifications.h"

namespace {

constexpr LabelRow kLabels[] = {{"soulNumer", {385, 542}, {.size = 20, .anchor = {1, 0.5f}, .fit = 200}},
                                {"attack_hero", {145, 315}, {.color = kPaleBlue, .fit = 164, .z = 3}}};
constexpr int kSoulBarTag = 117;

}  // namespace

bool DVMyHero::init(HeroUICtrl* owner) {
  owner_ = owner;
  army_ = currentSoldierConfig(true);
  // The building's name serves as the roster key, both in the army's lookups and in the requests.
  roster_ = owner->getBuilding()->getName();
  Notifications::shared().listen(notice::kHeroRepaired, call(this, &DVMyHero::refreshAfterHeroesInfoChanged));

  addIcon(this, "UI/hero/commander_manage_bg.png", {480, 332}, {.z = 0});
  addLabels(this, kLabels);
  addSoulBar(this, {480, 542}, kSoulBarTag);
  souls_ = addLabel(this, "", {495, 542}, {.size = 18, .fit = 100, .z = 2});
  caption_ =
      addLabel(this, "", {145, 530}, {.size = 26, .color = kPaleYellow, .anchor = kBottomMiddle, .fit = 190});
  grid_ = DVHeroScrollLayer::create(army_, roster_, call(this, &DVMyHero::refreshBottomInfoWithIcon));
  add(grid_, 1);

  Menu* menu = addMenu(this);
  addButton(menu, kInfoButton, "", {910, 545}, call(this, &DVMyHero::showHelpInfo))->setScale(0.8f);
  dutyText_ = addButtonText(
      addButton(menu, kBlueButton, "", {200, 78}, call(this, &DVMyHero::doAttackOrAwait)), "", 26);
  repair_ = addButton(menu, kBlueButton, "", {480, 78}, call(this, &DVMyHero::doRepair));
  repairText_ = addButtonText(repair_, "", 26);
  addButton(menu, kYellowButton, tr("hero_attr"), {760, 78}, call(this, &DVMyHero::doShowAttr));
  // The button is placed by its middle, {65, 342} + {80, 80} = {145, 422}, and the icon inside it
  // by its corner.
  Button* place = addButton(menu, {"UI/hero/circleEmpty_bg.png"}, "", Point{65, 342} + DVHeroIcon::kMiddle,
                            call(this, &DVMyHero::clickMainHero));
  hallIcon_ = addHeroIcon(place, nullptr, kHeroLvFighter, {});
  // Comes last because it writes to the grid, the hall icon, the labels and the repair button
  // created above.
  refreshAfterHeroesInfoChanged();
  return true;
}

// --- What is shown

DVHeroIcon* DVMyHero::getLightHeroIcon() const {
  return grid_->getTouchedIcon() ? grid_->getTouchedIcon() : hallIcon_.get();
}

void DVMyHero::refreshBottomInfoWithIcon(DVHeroIcon* icon) {
  const bool atHall = icon == hallIcon_.get();
  // A null touched icon marks the hall's hero as selected; getLightHeroIcon relies on this.
  grid_->setTouchedIcon(atHall ? nullptr : icon);
  hallIcon_->setLightSelect(atHall);
  const HeroModel *hero = icon->getModel(), *guard = hallIcon_->getModel();
  // A hero at full health or already healing leaves the repair button disabled. It is enabled just
  // for one who is hurt and whose repair time is 0.
  const bool hurt = hero && !hero->checkBloodIsFull(), healing = hurt && hero->getRepairTime() != 0;
  // The caption follows the hero of the hall, while the button texts below follow the selected
  // one.
  caption_->setText(tr(guard && guard->getStatus() == kHeroStStandby ? "action_standby" : "action_fighting"));
  dutyText_->setText(tr(hero && hero->getStatus() == kHeroStAttack ? "action_rest" : "actionattack"));
  repairText_->setText(tr(healing ? "hero_repairing" : hurt ? "action_repair" : "blood_full"));
  repair_->setEnabled(hurt && !healing);
}

void DVMyHero::refreshSoulNumLabel() { souls_->setText(amountText(army_->getSoulNum())); }

void DVMyHero::refreshAfterHeroesInfoChanged() {
  refreshSoulNumLabel();
  grid_->refreshAllIcons();
  // The hall icon needs its new hero before the next call, which reads the model from the icon.
  hallIcon_->setHeroInfo(army_->getBuildingHeroModel(roster_));
  refreshBottomInfoWithIcon(hallIcon_);
}

void DVMyHero::setLightIconLevel() {
  // Hero and scroll offset are read before the refresh, which moves the selection to the hall. The
  // hero is then looked up by his model; if the grid has no icon for him, the hall's hero stays
  // selected.
  const RefPtr<HeroModel> hero = selectedHero();
  const Point scrolled = grid_->offset();
  refreshAfterHeroesInfoChanged();
  if (DVHeroIcon* icon = grid_->iconOf(hero)) {
    refreshBottomInfoWithIcon(icon);
    grid_->setOffset(scrolled);
  }
}

// --- Buttons

void DVMyHero::clickMainHero() { refreshBottomInfoWithIcon(hallIcon_); }
void DVMyHero::showHelpInfo() {
  openOnHud(HelpInfoUIController::create("helpinfo_hero", "hero", 4), hud::kHeroHelp);
}

void DVMyHero::doAttackOrAwait() {
  const RefPtr<HeroModel> hero = selectedHero();
  DVHeroHall* hall = owner_->getBuilding();
  if (!hero || !hall ||
      refused({{!hero->checkBloodIsFull(), "blood_not_full"}, {hero->getUpgradeSt() != 0, "hero_upgrading"}}))
    return;
  // A hero in one of these two states already belongs to the hall and just changes between them:
  // standby becomes attack, attack becomes standby. With any other status he takes over the hall.
  if (hero->getStatus() == kHeroStAttack || hero->getStatus() == kHeroStStandby)
    setOnDuty(hall, hero, hero->getStatus() == kHeroStStandby);
  else
    replaceHallHero(hall, hero);
  army_->resetCommanderSoldierEffect();
}

void DVMyHero::setOnDuty(DVHeroHall* hall, HeroModel* hero, bool onDuty) {
  if (onDuty)
    NetAPI::shareInstance()->heroGoFight(roster_, hero->getKey());
  else
    NetAPI::shareInstance()->mainHeroStandby(roster_);
  // The hall keeps 1 for a hero on duty and 0 for one on standby, in step with the hero's own
  // status.
  hall->setHeroSt(onDuty ? 1 : 0);
  hero->setStatus(onDuty ? kHeroStAttack : kHeroStStandby);
  if (DVFarmer* walker = hall->getnode()) {
    walker->setattack(!onDuty);
    walker->setChange(false);
    walker->searchBuildingTarget();
  }
  setLightIconLevel();
}

// A commander changes places with the hall's hero; for anyone else that hero goes to sleep.
void DVMyHero::replaceHallHero(DVHeroHall* hall, HeroModel* hero) {
  // The former hero and the position are read before the changes below, which give the hall
  // another hero and the position another commander.
  HeroModel* former = hall->ownHero();
  const int position = army_->getHeroPosition(hero);
  // These checks matter for a swap alone, as the former hero must then be fit to take the
  // commander's position. They stand before the first change, so a refused swap leaves both heroes
  // as they were.
  if (position > 0 && former &&
      refused({{former->getRepairLeftTime() != 0, "heroIsRepairing"},
               {former->isHasSameNameCommander(position), "heroCanNotGoBattleName"}}))
    return;
  // If the new hero commanded position 2, the former one gets status kHeroStGeneral and position
  // 2. If he held no position, the former one sleeps and the commanders stay as they are.
  if (former) former->setStatus(position > 0 ? kHeroStGeneral : kHeroStSleep);
  if (position > 0) setCommander(*army_, position, former);

  NetAPI::shareInstance()->heroGoFight(roster_, hero->getKey());
  hall->setHeroSt(1);
  hall->setHeroId(hero->getKey());
  hero->setStatus(kHeroStAttack);
  // Sorting and refreshing wait until both heroes have their new status and the hall its new hero.
  army_->sortHeroesInfo(roster_);
  army_->refreshHeroesAllProperty();
  refreshAfterHeroesInfoChanged();
}

// refreshBottomInfoWithIcon enables the button just for a hurt hero not yet in repair, so a
// missing hero is the one case checked here.
void DVMyHero::doRepair() {
  HeroModel* hero = selectedHero();
  if (!hero) return;
  NetAPI::shareInstance()->repairHero(roster_, hero->getKey());
  army_->repairHero(hero, roster_);
  setLightIconLevel();
}

void DVMyHero::doShowAttr() {
  Node* page = HeroAttNode::create(selectedHero(), HeroAttNode::kFromHall);
  // The page is created before the window's nodes are hidden, so the present view stays when there
  // is no page to show.
  if (!page) return;
  owner_->setNodeVisibleFalse();
  owner_->add(page);
}
