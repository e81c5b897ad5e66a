/*
 * Reads the bastion's stores from its record and its limits from the level table, and keeps a text
 * bubble over it about the room for allied troops. The bubble is made in initFromServer, before
 * anything else here uses it. showBuildingTip chooses its text, in the player's own base only, and
 * schedules itself again for the moment when troops may next be called. The range ring is
 * separate: it comes from the batch ornament of the body shown and is made anew each time it is
 * switched on.
 */
#include "Classes/buildings/kinds/DVAllianceBuilding.h"

#include "Classes/STL/DVBuildingStatusTip.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/progress/AchievementInfo.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/DVBatchOrnament.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/main/MainUICtrl.h"

namespace {

constexpr int kSecondsBetweenCalls = 1201;  // for troops
constexpr Point kTipPlace{0, 20};           // from the look's progress point

}  // namespace

DVAllianceBuilding::DVAllianceBuilding() = default;
DVAllianceBuilding::~DVAllianceBuilding() = default;

bool DVAllianceBuilding::initFromServer(int state, const std::string& category, const std::string& name,
                                        int bid) {
  // activateState uses tip_ without a check, so the bubble has to exist before the base class sets
  // the building up.
  tip_ = DVBuildingStatusTip::addTo(this);
  return DVBuilding::initFromServer(state, category, name, bid);
}

void DVAllianceBuilding::readRecord(const Json::Value& record) {
  const Resources held = Resources::from(record);
  Ra_ = held.ra;
  Rb_ = held.rb;
  Rc_ = held.rc;
}

void DVAllianceBuilding::activateState(const std::string& look) {
  DVBuilding::activateState(look);
  // The progress point depends on the look, so it is read after the base class has switched to the
  // new one.
  tip_->setPosition(getProgressPoint() + kTipPlace);
}

void DVAllianceBuilding::setLevel(int level) {
  DVBuilding::setLevel(level);
  const Json::Value& entry = levelEntry(level);
  rCfg_ = json::intAt(entry, "r");
  MaxAllianceNum_ = json::intAt(entry, "population");
  const Resources room = Resources::from(json::get(entry, "storage"));
  maxRa_ = room.ra;
  maxRb_ = room.rb;
  maxRc_ = room.rc;
  // Level 1 does not count for the achievement.
  if (getBelongPlayer() && level > 1) AchievementInfo::shareInstance()->setAchievemen(kAchieveBastion, level);
  if (DVBuildingSystem* buildings = currentBuildingSystem(getBelongPlayer() || ownBaseIsShown()))
    buildings->showAllianceIcon();
  // The room for troops has changed with the level, so a bubble that said "full" may no longer be
  // right.
  showBuildingTip();
}

void DVAllianceBuilding::setAchievement() {
  AchievementInfo::shareInstance()->setAchievemen(kAchieveBastion, getLevel());
  if (MainUICtrl* hud = MainUICtrl::shareMainUICtrl()) hud->setMessageCenter();
}

// The troops are kept as kind, level, count.
int DVAllianceBuilding::getAllianceSoldiersPopulation() const {
  // The own body and army are used whichever base is shown; without either, no room counts as
  // taken.
  const BaseBody* own = currentBody(true);
  const SoldierConfig* army = currentSoldierConfig(true);
  if (!own || !army) return 0;
  const Json::Value troops = own->getAllianceSoldierJson();
  int taken = 0;
  for (const std::string& kind : json::members(troops))
    for (const Json::Value& count : json::get(troops, kind))
      taken = addClamped(taken, int64_t{army->soldierPopWithName(kind)} * json::toInt(count));
  // The inner loop goes over the levels of a kind but uses only the counts, as room depends on the
  // kind alone. With 4 units at one level and 2 at another, each taking 5 places, this adds 20 and
  // then 10.
  return taken;
}

int DVAllianceBuilding::roomForAllies() const {
  return addClamped(MaxAllianceNum_,
                    AllianceTechInfo::shareInstance()->getAllianceBuffInt(kTechReinforcements));
}

void DVAllianceBuilding::showBuildingTip() {
  const BaseBody* own = currentBody(true);
  if (!getBelongPlayer() || !ownBaseIsShown() || !own) return;
  // Drops the timer of an earlier call, so that at most one is pending however often this is
  // called.
  unschedule(call(this, &DVAllianceBuilding::showBuildingTip));
  if (!child(kTagAllianceIcon) || getStatus() != kStateIdle) return hiddenBuildingTip();
  // Full comes before the waiting time and starts no timer; the text then stays until something
  // else calls this method.
  if (getAllianceSoldiersPopulation() >= roomForAllies()) return tip_->say(tr("building_tip_full"));
  // With the last call at 1000 and the clock at 1500, wait is 1000 + 1201 - 1500 = 701: the text
  // is emptied and this method runs again 701 seconds later. At 0 or less the call is offered at
  // once.
  const int64_t wait = int64_t{own->getLastAllianceTime()} + kSecondsBetweenCalls - serverTime();
  tip_->say(wait > 0 ? "" : tr("building_tip_donate"));
  if (wait > 0) scheduleOnce(call(this, &DVAllianceBuilding::showBuildingTip), static_cast<float>(wait));
}

void DVAllianceBuilding::hiddenBuildingTip() { tip_->setVisible(false); }

void DVAllianceBuilding::setDrawArea(bool shown) {
  DVBuilding::setDrawArea(shown);
  setIsShowDefScope(shown);
}

void DVAllianceBuilding::setIsShowDefScope(bool shown) {
  rangeShown_ = shown;
  // The old ring goes first, so showing it twice does not leave two. ring_ is a weak pointer and
  // may already be empty.
  if (ring_) ring_->removeFromParent();
  DVBatchOrnament* rings = shown && shownBody() ? shownBody()->getBatchOrnament() : nullptr;
  ring_ = rings ? rings->addDefAreaNode(this, 2.0f * rCfg_) : nullptr;
}
