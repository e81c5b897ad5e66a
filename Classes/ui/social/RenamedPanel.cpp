/*
 * Changes the player's name in two presses. The way of paying is not stored but worked out from
 * the rename count and the cards owned each time it is needed: for the offer, for the check and
 * for the confirmation. The first press checks the name and swaps the offer for a question. The
 * second takes the card or the gold, sends the name, and at once updates the account and the
 * count.
 */
#include "Classes/ui/social/RenamedPanel.h"

#include "Classes/STL/TextField.h"
#include "Classes/STL/Widgets.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/SettingKeys.h"
#include "Classes/core/items/PropertyModel.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/social/IllegalWords.h"
#include "engine/system/Settings.h"

namespace {

constexpr const char* kCard = "rename.r1";
constexpr Point kButton{480, 200};

enum class Payment { Free, Card, Gold };

RenamedData renames() { return currentBody(true)->getRenamedData(); }

int cardsOwned() {
  const int* count = PropertyModel::orEmpty()->getMyProperty().find(kCard);
  return count ? *count : 0;
}

Payment payment() {
  // The order is the rule: a count of 0 is free even for a player with a card, and gold is asked
  // only when no card is left. A count of 2 with one card gives Card, without cards Gold.
  return renames().c == 0 ? Payment::Free : cardsOwned() > 0 ? Payment::Card : Payment::Gold;
}

void dropHint() {
  Node* hint = onHud(hud::kRenameHint);
  // The hint is stored as seen only if it was on the HUD when the panel opened.
  if (!hint) return;
  hint->removeFromParent();
  Settings::shared().setBool(setting::kRenameHintSeen, true);
  Settings::shared().flush();
}

}  // namespace

bool RenamedPanel::init(const std::string& name) {
  // Tested before anything is built, because later steps use the account without looking for null.
  if (!ownAccount()) return false;
  dropHint();
  initTyping(tr("renameTitle"), tr("inputName"), name, 340);
  addOffer();
  return true;
}

void RenamedPanel::addOffer() {
  // A group of its own, so that the first press can take away button, price and tip together.
  offer_ = addGroup(this, 2);
  const Callback<Node*> check = call(this, &RenamedPanel::doChangeNameWarning);
  const Payment paid = payment();
  if (paid == Payment::Free) addButton(offer_, kBlueButton, tr("confirm"), kButton, check);
  if (paid == Payment::Gold)
    addCostButton(offer_, "gold", renames().gold, kButton, check, {}, ownAccount()->getGold());
  if (paid == Payment::Card) {
    addButton(offer_, kYellowButton, tr(kCard) + "×1", kButton, check);
    addLabel(offer_, tr("havarename", cardsOwned()), {480, 260}, {.size = 19, .fit = 620});
  }
  addLabel(offer_,
           tr(paid == Payment::Free   ? "renameTip1"
              : paid == Payment::Gold ? "renameTip2"
                                      : "renameTip3"),
           {480, 142}, {.size = 19, .color = kSoftRed, .fit = 600});
}

void RenamedPanel::doChangeNameWarning() {
  const std::string name = field_->text();
  // The price matters only when gold is the payment. The check for illegal words is reached only
  // if none of these conditions has refused the name.
  if (refused({{name.empty(), "noInputName"},
               {payment() == Payment::Gold && ownAccount()->getGold() < renames().gold, "buyGoldInShop"},
               {name == ownAccount()->getName(), "inputrenamed"}}) ||
      !IllegalWords::checkWords(name))
    return;
  offer_->removeFromParent();
  // Hidden and not removed: doConfirmChangeName still reads the name from it, and the player can
  // no longer alter what was checked.
  field_->setVisible(false);
  prompt_->setText(tr("renamedsuretip"));
  addForeignText(this, name, {480, 340}, {.size = 35, .color = kPaleYellow, .fit = 600});
  addButton(this, kBlueButton, tr("confirm"), kButton, call(this, &RenamedPanel::doConfirmChangeName),
            {.costs = true});
}

void RenamedPanel::doConfirmChangeName() {
  NetAccount* account = ownAccount();
  // The price and the new count both come from this reading. A count of 0 becomes 1, which ends
  // the free change.
  const RenamedData before = renames();
  // The payment is worked out again, as cards and gold may have changed since the first press. It
  // comes before the request, so if the gold cannot be paid nothing is sent and the old name
  // stays.
  if (const Payment paid = payment(); paid == Payment::Card)
    PropertyModel::orEmpty()->usePropertyByInfo(kCard, 1);
  else if (paid == Payment::Gold && !DvGM::shared()->payGoldOnUICtrl(before.gold))  // spent meanwhile
    return toast("buyGoldInShop");
  NetAPI::shareInstance()->renamedRequeset(field_->text(), false);
  account->setName(field_->text());
  currentBody(true)->setRenamedData({before.c + 1, before.gold});
  cheer("sucessrenamed");
  // This comes last because leaving the parent may free the panel, and the lines above still use
  // field_.
  removeFromParent();
}
