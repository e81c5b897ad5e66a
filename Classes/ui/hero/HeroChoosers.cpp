/*
 * Provides the windows in which heroes are picked from a list: a commander for a position, heroes
 * for a break-through, or one hero for a fusion slot. HeroChooser builds the common frame and
 * list, and each window decides in doCellTouched() whether a touched hero may be lit. The
 * commander's window applies the choice itself, to the army, the hall and the server. The other
 * two hand it to the window that asked, found through its shared() pointer, and close.
 */
#include "Classes/ui/hero/HeroChoosers.h"

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVHeroHall.h"
#include "Classes/core/Ask.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/hero/CommandAttUICtrl.h"
#include "Classes/ui/hero/CommandCenterUICtrl.h"
#include "Classes/ui/hero/FusionHeroNode.h"
#include "Classes/ui/hero/HeroRules.h"
#include "Classes/ui/main/HudSlots.h"

namespace {

// initChooser() gives the menu of the close button a value one lower than the window's, so these
// become -221 and -203 there.
constexpr int kBreakPriority = -220, kFusionPriority = -202;
constexpr Point kConfirm{480, 58};

// `reason` tells why the hero cannot be chosen, 0 that he can; the key of its text ends with it.
bool refusedFor(const std::string& keyBeginning, int reason) {
  // Reason 2 with heroCanNotBreak shows the text heroCanNotBreak2. The result is true on refusal,
  // so callers can leave at once.
  if (reason != 0) toast(keyBeginning + std::to_string(reason));
  return reason != 0;
}

}  // namespace

// A derived init() may touch list_ only after this has returned true, since an early failure
// leaves the list uncreated.
bool HeroChooser::initChooser(const char* title, int priority, const HeroList& heroes, float listBottom,
                              float upperRow) {
  if (!initUICtrl()) return false;
  setTouchPriority(priority, true);
  closeButtonMenu()->setPriority(priority - 1);
  addTitle(tr(title));
  addFrame(this, Style::Field, {830, 432}, {480, 320});
  list_ =
      DVCommanderScrollLayer::create(heroes, listBottom, upperRow, call(this, &HeroChooser::doCellTouched));
  add(list_, 1);
  addBackButton(this, call(this, &HeroChooser::doGoBack));
  return true;
}

// Null as long as no icon is lit, which the confirming methods test before they act.
HeroModel* HeroChooser::litHero() const { return ask(list_->getTouchedIcon(), &DVHeroIcon::getModel); }

// --- A commander

bool DVCommanderChoose::init(int position, HeroModel* chosen) {
  army_ = shownSoldierConfig();
  // The army is tested first because the arguments of initChooser() already read through it.
  if (!army_ || !initChooser("CommandConfig", priority::kPanel, army_->getAllCommandModel(), 138, 190))
    return false;
  position_ = position;
  addLabel(this, tr("commandintegral", ask(currentSoldierConfig(true), &SoldierConfig::getJifen)), {480, 515},
           {.fit = 600, .z = 2});
  actionText_ = addButtonText(
      addButton(this, kYellowButton, "", {300, 58}, call(this, &DVCommanderChoose::doConfig)), "");
  addButton(this, kYellowButton, tr("hero_attr"), {660, 58}, call(this, &DVCommanderChoose::seeAttribute));
  // Goes through doCellTouched() so that the button's text fits the hero lit at the start. It must
  // follow the creation of actionText_, which refreshButton() writes to.
  doCellTouched(list_->iconOf(chosen));
  list_->scrollToShow(list_->getTouchedIcon());
  return true;
}

void DVCommanderChoose::doCellTouched(DVHeroIcon* icon) {
  list_->setTouchedIcon(icon);
  refreshButton();
}

// One button serves both directions: it offers rest for a hero who is a commander now and an
// appointment otherwise, matching the branches of doConfig().
void DVCommanderChoose::refreshButton() {
  actionText_->setText(
      tr(ask(litHero(), &HeroModel::getStatus) == kHeroStGeneral ? "action_rest" : "CommandConfig"));
}

void DVCommanderChoose::doGoBack() {
  openOnHud(CommandCenterUICtrl::create(), hud::kPanel);
  closeMenu(nullptr);
}

void DVCommanderChoose::seeAttribute() {
  if (!litHero()) return toast("pleaseSelectCommander");
  openOnHud(CommandAttUICtrl::create(litHero(), position_), hud::kCommander);
  closeMenu(nullptr);
}

void DVCommanderChoose::doConfig() {
  HeroModel* hero = litHero();
  if (!hero) return toast("pleaseSelectCommander");
  if (hero->getStatus() == kHeroStGeneral)
    rest(hero);
  else if (refusedFor("heroCanNotGoBattle", hero->isCanGoBattle(position_)))
    return;
  else
    appoint(hero);
  doGoBack();
}

void DVCommanderChoose::rest(HeroModel* hero) {
  // Looked up before the post is emptied, because both setCommander() and the request need the
  // position he held.
  const int position = army_->getHeroPosition(hero);
  hero->setStatus(kHeroStSleep);
  setCommander(*army_, position, nullptr);
  NetAPI::shareInstance()->commandCenterEmptyWithPosition(position);
}

// The hero of a hall changes places with the commander; for anyone else the commander goes to sleep.
void DVCommanderChoose::appoint(HeroModel* hero) {
  const std::string roster = hero->getCategory();
  NetAPI::shareInstance()->deployHeroInCommandCenter(roster, hero->getKey(), position_);
  if (HeroModel* former = army_->getCommanderModel(position_)) {
    // Has to happen before the new commander's own status is overwritten below. If he was asleep,
    // the former commander goes to sleep; if he served in the hall, the former takes over that
    // status and the hall's hero id.
    former->setStatus(hero->getStatus());
    DVHeroHall* hall = DVHeroHall::of(shownBody(), roster);
    // Without a hall on the shown body only the status is passed on. The roster is sorted after
    // the hall has its new hero.
    if (hall && hero->getStatus() != kHeroStSleep) {
      hall->setHeroId(former->getKey());
      army_->sortHeroesInfo(roster);
    }
  }
  hero->setStatus(kHeroStGeneral);
  setCommander(*army_, position_, hero);
}

// --- Heroes for a break-through

bool DVBreakChoose::init(HeroModel* commander, const HeroList& chosenBefore) {
  const SoldierConfig* army = shownSoldierConfig();
  if (!army || !initChooser("commandBreak", kBreakPriority, army->getBreakHeroes(commander), 148, 195))
    return false;
  // What is left of the commander's break-throughs: a maximum of 10 with 7 done leaves 3. The
  // count is widened to 64 bits before it is negated, so the minus sign cannot overflow an int.
  cap_ = addClamped(commander->getMaxBreakNum(), -int64_t{commander->getBreakTimes()});
  addButton(this, kYellowButton, tr("confirm"), kConfirm, call(this, &DVBreakChoose::doBreak));
  // Restores an earlier selection. A hero who is no longer in the list has no icon and is silently
  // dropped from the choice.
  for (const auto& hero : chosenBefore)
    if (DVHeroIcon* icon = list_->iconOf(hero)) {
      icon->setLightSelect(true);
      chosen_.push_back(hero);
    }
  return true;
}

void DVBreakChoose::doCellTouched(DVHeroIcon* icon) {
  if (std::ssize(chosen_) >= cap_) return toast("breakChooseFull");
  HeroModel* hero = icon->getModel();
  if (icon->getIsSelected())
    std::erase_if(chosen_, [=](const auto& each) { return each.get() == hero; });
  else if (refusedFor("heroCanNotBreak", hero->isCanBreak()))
    return;
  else
    chosen_.emplace_back(hero);
  // Reached only after chosen_ has changed, so the light on the icon and the list of heroes stay
  // in step.
  icon->setLightSelect(!icon->getIsSelected());
}

// Confirming needs at least one hero, whereas the back button reaches doGoBack() directly and may
// hand over an empty list.
void DVBreakChoose::doBreak() { chosen_.empty() ? toast("pleaseSelectCommander") : doGoBack(); }

void DVBreakChoose::doGoBack() {
  if (CommandAttUICtrl* window = CommandAttUICtrl::shared()) window->breakHeroesFromChoose(chosen_);
  // The base version is named on purpose: this class's own closeMenu() would also close the
  // commander's window, to which the choice has just been given.
  HeroChooser::closeMenu(nullptr);
}

void DVBreakChoose::closeMenu(Node* sender) {
  if (CommandAttUICtrl* window = CommandAttUICtrl::shared()) window->closeMenu(sender);
  HeroChooser::closeMenu(sender);
}

// --- A hero for the fusion

bool DVFusionChoose::init(int slot) {
  // The first slot may take a hero from the whole list of commanders; the overload below narrows
  // the list to those suited to the first hero and fills slot 2.
  return shownSoldierConfig() && initSlot(slot, shownSoldierConfig()->getAllCommandModel());
}
bool DVFusionChoose::init(HeroModel* first) {
  return shownSoldierConfig() && initSlot(2, shownSoldierConfig()->getBreakHeroes(first));
}

bool DVFusionChoose::initSlot(int slot, const HeroList& heroes) {
  if (!initChooser("fusionHero", kFusionPriority, heroes, 148, 195)) return false;
  slot_ = slot;
  addButton(this, kYellowButton, tr("confirm"), kConfirm, call(this, &DVFusionChoose::doBreak));
  return true;
}

void DVFusionChoose::doCellTouched(DVHeroIcon* icon) {
  // Touching the lit hero again puts out his light, and litHero() is then null.
  if (icon == list_->getTouchedIcon()) return list_->setTouchedIcon(nullptr);
  const HeroModel* hero = icon->getModel();
  if (refusedFor("heroCanNotFusion", hero->isCanBreak())) return;
  const FusionHeroNode* tab = FusionHeroNode::shared();
  // Keeps a hero out of a slot if he already lies in either one, since a fusion needs two
  // different heroes.
  if (tab && (hero == tab->getFusionHeroModel1() || hero == tab->getFusionHeroModel2()))
    return toast("fusionHero_Selected");
  list_->setTouchedIcon(icon);
}

void DVFusionChoose::doBreak() {
  if (!litHero()) return toast("pleaseSelectCommander");
  // The tab checks once more that the hero is still in the army before it fills the slot. If the
  // tab has gone, the choice is dropped and the window just closes.
  if (FusionHeroNode* tab = FusionHeroNode::shared()) tab->fusionHeroesFromChoose({litHero()}, slot_);
  HeroChooser::closeMenu(nullptr);
}

// Closing takes the command centre along, while doBreak() calls the base version and leaves it
// open with the tab.
void DVFusionChoose::closeMenu(Node* sender) {
  if (CommandCenterUICtrl* window = CommandCenterUICtrl::shared()) window->closeMenu(sender);
  HeroChooser::closeMenu(sender);
}
