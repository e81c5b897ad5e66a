/*
 * Turns one server entry about a rival alliance into a table row and lets the player strike back
 * from it. The static maker fills the labels that init has laid out, then adds the emblem and, by
 * the entry's "fc", either a revenge button or a plain notice. A tap on the button runs through
 * the attack checks and ends in a warning dialog or in a request to the server, both of which
 * carry the rival's id kept in the row.
 */
#include "Classes/ui/alliance/AllianceRevengeCell.h"

#include "Classes/STL/TextField.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceRows.h"
#include "Classes/ui/alliance/AllianceUICtrl.h"
#include "Classes/ui/common/Badges.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/social/RankingCell.h"

namespace {

constexpr Point kRevengePlace{810, 28};

}  // namespace

AllianceRevengeCell* AllianceRevengeCell::createFor(const Json::Value& rival) {
  AllianceRevengeCell* row = create();
  row->Pid_ = json::intAt(rival, "id");
  row->NumLabel_->setText(amountText(json::intAt(rival, "v")));
  row->NameLabel_->setText(json::textAt(rival, "name"));
  row->WinLabel_->setText(amountText(json::intAt(rival, "s")));
  row->LoseLabel_->setText(amountText(json::intAt(rival, "f")));
  row->setAllianceIconSprite(json::intAt(rival, "pic"));
  row->setRevengeMenuByType(json::intAt(rival, "fc"));
  return row;
}

bool AllianceRevengeCell::init() {
  addRowBackground(this, false);
  NumLabel_ = addLabel(this, "", {42, 26}, {.fit = 70});
  for (const float x : {85.f, 143.f, 450.f}) addIcon(this, kRowDivider, {x, 26});
  NameLabel_ = addForeignText(this, "", {154, 26}, {.size = 20, .anchor = {0, 0.5f}, .fit = 285});
  WinLabel_ = addCountColumn(this, "win", 510);
  LoseLabel_ = addCountColumn(this, "win", 630);
  return true;
}

void AllianceRevengeCell::setAllianceIconSprite(int picture) {
  if (!icon_) icon_ = addIcon(this, allianceIconFrame(picture), {114, 27}, {.scale = 0.5f});
}

// Adds its button or label without removing an earlier one, so call it once for a row.
void AllianceRevengeCell::setRevengeMenuByType(int mayStrike) {
  if (mayStrike == 1)
    addButton(this, {"UI/battlereportlist/smallBtn_red.png"}, tr("battle.revenge"), kRevengePlace,
              call(this, &AllianceRevengeCell::revenge), {.costs = true});
  else
    addLabel(this, tr("notfightback"), kRevengePlace, {.size = 20, .fit = 165});
}

void AllianceRevengeCell::revenge(Node* sender) {
  // These needs are asked for apart from the next two because only a failure of the next two also
  // closes the alliance window.
  if (Pid_ <= 0 || !mayAttack({Need::NoAttackPending, Need::Troops})) return;
  if (!mayAttack({Need::Order, Need::BattleCost})) {
    if (AllianceUICtrl* window = AllianceUICtrl::shared()) window->closeMenu(sender);
    return;
  }
  // With a shield nothing is sent from here; the warning gets the id instead.
  if (isShielded()) return openOnHud(SmallDialog::createUICtrlRevengeWarning(Pid_, true, 0), hud::kWarning);
  NetAPI::shareInstance()->addAllianceDefence(Pid_, AllianceUICtrl::shared());
}
