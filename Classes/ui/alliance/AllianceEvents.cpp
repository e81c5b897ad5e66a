/*
 * Small helpers that read alliance JSON for several windows: whether the player holds a post, how
 * a signer is named, and whether a base is under attack, next to a time tag for rows.
 */
#include "Classes/ui/alliance/AllianceEvents.h"

#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/TimeText.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/main/HudSlots.h"

// Without an account the answer is false.
bool maySignUp() { return ownAccount() && json::intAt(ownAccount()->getAllianceInfo(), "po") != 0; }

std::string signerText(const std::string& key, const Json::Value& entry) {
  // Only 1 gives the officer; any other value reads as chairman.
  return tr(key, tr(json::intAt(entry, "po") == 1 ? "officer" : "chairman"), json::textAt(entry, "name"));
}

void addTimeTag(Node* row, int time, Point rightEnd) {
  constexpr float kWidth = 166;
  Sprite* tag = addIcon(row, "UI/alliance/alliance_middle_infor.png", rightEnd, {.anchor = kRightMiddle});
  tag->setScaleX(kWidth / tag->width());
  // Centred on the tag, which reaches 166 to the left of rightEnd.
  addLabel(row, dateAndTime(time), rightEnd - Point{kWidth / 2, 0}, {.size = 20, .z = 2});
}

bool refusedAsUnderAttack(const Json::Value& reply) {
  if (!json::boolAt(reply, "d", "beingAttack")) return false;
  openOnHud(SmallDialog::creatRevengeTips(tr("playerInAttack").c_str()), hud::kOverPanel);
  return true;
}
