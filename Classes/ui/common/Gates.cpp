#include "Classes/ui/common/Gates.h"

#include <algorithm>

#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"

bool refused(std::initializer_list<Refusal> refusals) {
  const Refusal* first = std::ranges::find(refusals, true, &Refusal::holds);
  if (first == refusals.end()) return false;
  if (*first->key) toast(first->key);
  return true;
}

namespace {

bool offerUnless(bool enough, SmallDialog* (*offer)()) {
  if (!enough) openOnHud(offer(), hud::kDialog);
  return enough;
}

bool has(const NetAccount& account, Need need) {
  switch (need) {
    case Need::NoAttackPending:
      return !DvGM::shared()->getisTouchAttack();
    case Need::Troops:
      return !refused({{account.getPopulation() <= 0, "lacksoldiers"}});
    case Need::Order:
      return offerUnless(account.getOrder() > 0, SmallDialog::createUICtrlJumpOrderShop);
    case Need::BattleCost:
      return offerUnless(account.getRa() >= account.getBattleCost(), SmallDialog::createUICtrlJumpRaShop);
  }
  return false;
}

}  // namespace

bool mayAttack(std::initializer_list<Need> needs) {
  const NetAccount* account = ownAccount();
  return account && std::ranges::all_of(needs, [=](Need need) { return has(*account, need); });
}

void visitBase(int playerId) { DvGM::shared()->gotoGhostHouseByFid(playerId, true, 0, 0, 0); }
