/*
 * Sends a typed gift code and closes; the reply is handled by a static function, which needs no
 * panel.
 */
#include "Classes/ui/social/CDKEYPanel.h"

#include "Classes/STL/Widgets.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/Rewards.h"

bool CDKEYPanel::init(const std::string& text) {
  initTyping(tr("cdkey"), tr("inputcdkey"), text, 320);
  addButton(this, kYellowButton, tr("confirm"), {480, 200}, call(this, &CDKEYPanel::doConfirmCDKEY));
  return true;
}

void CDKEYPanel::doConfirmCDKEY() {
  if (field_->text().empty()) return toast("noInputCDKEY");
  NetAPI::shareInstance()->cdkeyRequeset(field_->text());
  removeFromParent();
}

void CDKEYPanel::doCDKEYRequest(const Json::Value& reply) {
  constexpr int kRefusals = 4;
  const int refusal = json::intAt(reply, "d", "msg");
  // Only 1 to 4 are refusals, so 3 shows cdkeyMsg3; any other number, 0 included, goes on to the
  // rewards.
  if (refusal >= 1 && refusal <= kRefusals) return toast("cdkeyMsg" + std::to_string(refusal));
  addRewardsWithToast(json::at(reply, "d", "r"));
}
