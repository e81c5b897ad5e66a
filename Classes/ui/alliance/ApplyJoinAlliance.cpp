/*
 * Fills the words dialog with the alliance's badge and name, then sends the application with the
 * id and name kept from init. It is also its field's edit delegate, to learn when the player
 * starts typing.
 */
#include "Classes/ui/alliance/ApplyJoinAlliance.h"

#include <utility>

#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/Badges.h"

bool ApplyJoinAlliance::init(const Json::Value& alliance, Object* listener) {
  listener_ = listener;
  allianceId_ = json::intAt(alliance, "id");
  name_ = json::textAt(alliance, "name");
  initWords({.text = "Alliance_IWantJoin", .mostCharacters = 30, .fieldY = -15, .buttonsY = -138})
      ->setDelegate(this, this);
  addLabel(frame_, tr("join"), fromMiddle(0, 185), {.size = 30, .color = kPaleBlue, .fit = 500});
  addIcon(frame_, allianceIconFrame(json::intAt(alliance, "pic")), fromMiddle(-241, 90), {.scale = 0.8f});
  addForeignText(frame_, name_, fromMiddle(-195, 90),
                 {.size = 28, .color = kPaleBlue, .anchor = {0, 0.5f}, .fit = 480});
  return true;
}

void ApplyJoinAlliance::editBegan(EditBox* field) {
  // Only the first touch clears the suggested text; exchange lowers the flag in the same step, so
  // the player's own words survive later ones.
  if (std::exchange(untouched_, false)) field->setText("");
}

void ApplyJoinAlliance::send(std::string words) {
  NetAPI::shareInstance()->applyJoinedAlliance(allianceId_, words, name_);
}
