// Steps that the play-throughs of many topics take.
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/main/HudSlots.h"
#include "tests/play/Play.h"

void Play::openCentre(const std::string& tab, Here here) {
  press(tag(hud::kMessagesMenu), here);
  scrollTo(tab, here);
  if (canPress(tab)) press(tab, here);  // the first one is open already
}

void Play::goHome(Here here) {
  DvGM::shared()->backHome();
  // The journey only begins with backHome(), so the step waits for both the base and its building
  // system. Without that the next step could meet a half-built screen.
  waitUntil([] { return ownBaseIsShown() && currentBuildingSystem(true); }, 10, here);
  wait(2);
}

NetAccount* Play::own() { return ownAccount(); }
int Play::gold() { return own()->getGold(); }

void Play::holdPost(int post) {
  editAccount([=](Json::Value& d) { d["alliance"]["po"] = post; });
}

void Play::leaveAlliance() {
  // The whole record gives way to an empty one, so what else stood in it, such as the troops under
  // "s", goes too.
  editAccount(
      [](Json::Value& d) { d["alliance"] = json::parse(R"({"id": 0, "pic": 0, "po": 0, "name": ""})"); });
}

void Play::sendArmyAway(Json::Value& d) {
  for (Json::Value& troop : d["s"]) troop["_c"] = 0;
  for (Json::Value& missile : d["missile"]["d"]) missile["n"] = 0;
}
