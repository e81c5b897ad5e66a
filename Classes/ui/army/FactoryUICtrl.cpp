/*
 * Fills in the order page of one barracks on top of QueuePage: it lays out the labels and troop
 * cards, and supplies the limits and the report that depend on this kind of building. Two limits
 * are kept apart. The barracks' level bounds the queue and can refuse an order, while the
 * account's maximum population bounds the army and here only turns the warning on. init registers
 * the page with OpenWindow, and sharedController finds it there again.
 */
#include "Classes/ui/army/FactoryUICtrl.h"

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVBarrack.h"
#include "Classes/core/Ask.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierModel.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/army/DVSoldierButton.h"
#include "Classes/ui/common/OpenWindow.h"

FactoryUICtrl* FactoryUICtrl::sharedController(const DVBarrack* barracks) {
  FactoryUICtrl* page = OpenWindow<FactoryUICtrl>::shared();
  return page && barracks && page->getTarget() == barracks ? page : nullptr;
}

// The cast is unchecked: it holds because init hands a DVBarrack to initPage.
DVBarrack* FactoryUICtrl::getTarget() const { return static_cast<DVBarrack*>(line()); }

bool FactoryUICtrl::init(DVBarrack* barracks) {
  const bool dark = barracks->getName() == "b2";
  shownBuildingSystem()->maxBarrackLevel();
  if (!initPage(barracks, dark ? "barrack2_is_free" : "barrack_is_free")) return false;
  // Registered only once initPage has succeeded, so a page that failed to build is not found by
  // sharedController.
  OpenWindow<FactoryUICtrl>::set(this);
  armyLine_ = addLabel(workInfo(), "", {64, 402}, {.size = 16, .anchor = {0, 0}, .fit = 820});
  hint_ = addLabel(this, tr("clickToSoldier"), {480, 45}, {.size = 20, .fit = 820});
  warning_ = addIcon(this, "tip_redBg.png", {480, 45});
  addLabel(warning_, tr("soldierFull"), {warning_->width() / 2, warning_->height() / 2},
           {.size = 20, .color = kSoftRed, .fit = warning_->width() - 30});
  addSoldierButtons(dark);
  barracks->synWithUI();
  return true;
}

// Ordinary barracks get a button for each rank. Dark ones offer only the ranks switched on so far,
// with ids counted from kDarkIds, and a plain card without a button fills the remaining places.
void FactoryUICtrl::addSoldierButtons(bool dark) {
  for (int rank = 1; rank <= kTroopKinds; ++rank) {
    if (!dark || rank <= darkKindsSwitchedOn())
      addOrderButton({kTypeTroop, dark ? kDarkIds + rank : rank});
    else
      addCardText(addIcon(this, cardPicture(true), DVSoldierButton::placeOf(rank)), tr("Stay_tuned"), 16);
  }
}

int FactoryUICtrl::getPopulationWithBarrackLevel(int level) const {
  return line() ? json::intAt(line()->levelEntry(level), "_data", "population") : 0;
}

// The title sets this queue against its own cap; the line below sets the army, with the troops in
// production added, against the account's maximum. With 190 in the army, 20 in production and a
// maximum of 200, the line shows 210 in red. Hint and warning share one spot, so exactly one of
// them is visible; at 200 of 200 it is still the hint.
void FactoryUICtrl::refreshPopulation() {
  const int most = ask(ownAccount(), &NetAccount::getMaxPopulation);
  const int army = addClamped(ask(ownAccount(), &NetAccount::getPopulation),
                              ask(shownBuildingSystem(), &DVBuildingSystem::allProSoldiersPopulation));
  showTitle(getQueuedPopulation(), getPopulationWithBarrackLevel(line()->getLevel()));
  armyLine_->setText(tr("barrack.population", army, most));
  armyLine_->setColor(army > most ? kSoftRed : kWhite);
  warning_->setVisible(army > most);
  hint_->setVisible(army <= most);
}

// Null means the order may go ahead. With 18 queued and a cap of 20, a troop that takes 2 still
// fits, one that takes 5 does not. A full army is no reason to refuse here.
const char* FactoryUICtrl::whyNotOrder(ArmyKind kind) const {
  const int wanted = addClamped(getQueuedPopulation(), ask(kind.troop(), &SoldierModel::getHouse));
  return wanted > getPopulationWithBarrackLevel(line()->getLevel()) ? "barrack.noFactoryPopulation" : nullptr;
}

// Negative when the army is over its maximum. The population is widened before the minus sign, so
// the negation cannot overflow an int.
int FactoryUICtrl::freeRoom() const {
  return addClamped(ask(ownAccount(), &NetAccount::getMaxPopulation),
                    -int64_t{ask(ownAccount(), &NetAccount::getPopulation)});
}

void FactoryUICtrl::reportFinished(int seconds) const {
  NetAPI::shareInstance()->completeBarracksWithInfo(line()->getBid(), seconds, line()->getName());
}
