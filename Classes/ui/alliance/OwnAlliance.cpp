/*
 * Keeps the player's alliance record and lets the rest of the game follow it. News of the
 * membership comes in through setOwnAlliance, straight or by way of readMembership and
 * endMembership; it compares the alliance and post before and after writing the record, and runs
 * changeMembership or changePost only for a real difference. The functions at the end decide
 * whether and how the player may join another alliance.
 */
#include "Classes/ui/alliance/OwnAlliance.h"

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/alliance/AllianceUICtrl.h"
#include "Classes/ui/alliance/ApplyJoinAlliance.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/main/BuildingOpUICtrl.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/social/ChatView.h"

bool AllianceInfoMode::init(const Json::Value& alliance) {
  ID_ = json::intAt(alliance, "id");
  Name_ = json::textAt(alliance, "name");
  Pic_ = json::intAt(alliance, "pic");
  Atype_ = json::intAt(alliance, "atype");
  Np_ = json::intAt(alliance, "np");
  Mn_ = json::intAt(alliance, "mn");
  Desc_ = json::textAt(alliance, "desc");
  Maxmn_ = json::intAt(alliance, "maxmn");
  Anp_ = json::intAt(alliance, "anp");
  return true;
}

bool AllianceInfoMode::acceptsOwnPoints() const { return ask(ownAccount(), &NetAccount::getWarpoint) >= Np_; }

namespace {

// Windows about the alliance that the player is in; the alliance's own window is asked to renew itself.
constexpr hud::Slot kMembersWindows[] = {hud::kDonation, hud::kResearchSpeedUp, hud::kInstance};

void readTechnologies(const Json::Value& alliance) {
  AllianceTechInfo::shareInstance()->readAlliance(alliance);
  if (NetAccount* account = ownAccount()) account->setAllianceCtv(json::intAt(alliance, "ctv"));
  useTechnologies();
}

// The bonus that the last alliance has won together.
void endCommonBonus() {
  if (!ownBaseIsShown()) return;
  DvGM::shared()->setAllianceBuffInfo(0);
  if (SoldierConfig* army = currentSoldierConfig(true)) army->resetCommanderEffect();
  const DVBuildingSystem* buildings = currentBuildingSystem(true);
  if (auto* headquarters = buildings ? buildings->getBuildingByInfo("basement", "basement") : nullptr)
    headquarters->showBuildingTip();
}

void changeMembership(int left, const Json::Value& joined) {
  // The record already names the new alliance here, so ownAllianceId() is the new id and left is
  // the old one.
  readTechnologies(joined);
  endCommonBonus();
  for (const hud::Slot slot : kMembersWindows) removeFromHud(slot);
  DvGM::shared()->setallianceInfoMessage(0);
  if (ChatView* chat = ChatView::sharedChat()) chat->changeAlliance(left);
  if (ownAllianceId() == 0) return;
  NetAPI::shareInstance()->getAllianceInfoMessage();
  if (!json::has(joined, "skill")) NetAPI::shareInstance()->getAllianceLogs();
}

int ownPost() { return json::intAt(ask(ownAccount(), &NetAccount::getAllianceInfo), "po"); }

// What is open is made anew, with what the post allows.
void changePost() {
  NetAPI::shareInstance()->getAllianceInfoMessage();
  if (onHud(hud::kInstance)) NetAPI::shareInstance()->getAllianceInstance();
}

}  // namespace

void setOwnAlliance(const Json::Value& alliance, int post) {
  const int before = ownAllianceId(), postBefore = ownPost();
  if (NetAccount* account = ownAccount()) {
    // Changed as a copy and set back whole, so entries that are not named below survive.
    Json::Value record = account->getAllianceInfo();
    json::into(record, "id") = json::intAt(alliance, "id");
    record["name"] = json::textAt(alliance, "name");
    record["pic"] = json::intAt(alliance, "pic");
    if (json::has(alliance, "lsvt")) record["lsvt"] = json::intAt(alliance, "lsvt");
    // kNoPost is -1 and fails this test, which leaves the old "po"; kPlainMember is 0 and is
    // written.
    if (post >= kPlainMember) record["po"] = post;
    account->setAllianceInfo(record);
  }
  if (DVBuildingSystem* buildings = shownBuildingSystem()) buildings->showAllianceIcon();
  if (ownAllianceId() == before) {
    if (ownPost() != postBefore) changePost();
    return;
  }
  changeMembership(before, alliance);
  BuildingOpUICtrl::openBuildOperateMenuWithBuilding(DvGM::shared()->getLightBuilding(), 0);
}

void readMembership(const Json::Value& data) {
  const Json::Value& own = json::get(data, "m");
  // A list of alliances to join means that the player has none, whatever "m" holds.
  if (json::size(json::get(data, "o")) > 0) return setOwnAlliance(json::kNull, kPlainMember);
  if (json::members(own).empty()) return;
  // A post below kPlainMember is raised to it, so that "po" is written each time and none is left
  // over from before.
  setOwnAlliance(own, std::max<int>(json::intAt(own, "po"), kPlainMember));
  // setOwnAlliance reads the technologies only when the alliance changes; the same one can come
  // back with new levels.
  readTechnologies(own);
}

void useTechnologies() {
  if (SoldierConfig* army = currentSoldierConfig(true))
    for (const auto& [kind, missile] : army->getMissiles()) missile->resetProducerTime();
  const BaseBody* home = currentBody(true);
  if (DVBuilding* bastion = home ? home->building("bastion", "b1") : nullptr) bastion->showBuildingTip();
}

void endMembership() {
  setOwnAlliance(json::kNull, kPlainMember);
  // changeMembership returns before its own requests when no alliance is left, so the logs are
  // asked for here.
  if (AllianceUICtrl::shared()) NetAPI::shareInstance()->getAllianceLogs();
}

bool endsAsShown(int end, int shown) {
  constexpr int kSlowLine = 60;  // seconds by which the server may have begun it later than the game
  // With shown at 1000 an end of 1060 passes and 1061 does not; an end earlier than shown passes
  // too.
  return end <= addClamped(shown, kSlowLine);
}

std::string joinWaitText(int seconds) {
  if (seconds == 0) return "0";
  // Under an hour the minutes are at least 1, so 40 seconds read as 1 minute. From an hour on a
  // zero is left out: 3600 gives 1 hour alone, 5400 gives 1 hour and 30 minutes.
  const int hours = seconds / 3600, minutes = hours == 0 ? std::max(seconds / 60, 1) : seconds / 60 % 60;
  return (hours ? std::to_string(hours) + tr("hour") : "") +
         (minutes ? std::to_string(minutes) + tr("minute") : "");
}

bool askToJoin(const Json::Value& alliance, Object* listener) {
  const int admission = json::intAt(alliance, "atype");
  if (admission == kOpenToAll)
    NetAPI::shareInstance()->joinedAlliance(json::intAt(alliance, "id"), json::textAt(alliance, "name"));
  else if (admission == kByApplication)
    openOnHud(ApplyJoinAlliance::create(alliance, listener), hud::kApplication);
  // With any other admission nothing was sent or opened, so the window stays.
  return admission == kOpenToAll || admission == kByApplication;
}

bool mayJoin(const Json::Value& alliance) {
  return hasBastion() && ownAllianceId() == 0 && AllianceInfoMode::create(alliance)->acceptsOwnPoints();
}

bool refusedToJoin(const Json::Value& alliance) {
  // mayJoin also fails for the first two reasons, so its line must come last: when it alone holds,
  // it can only mean too few war points.
  return refused({{!hasBastion(), "noallianebuildng"},
                  {ownAllianceId() != 0, "havealliace"},
                  {!mayJoin(alliance), "lackofwarpoint"}});
}
