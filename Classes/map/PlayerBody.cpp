#include "Classes/map/PlayerBody.h"

#include <climits>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/MainLoadingLayer.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/ItemConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/SoldierConfig.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/MapLayer.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/common/SmallDialog.h"
#include "engine/base/Log.h"
#include "engine/nodes/Label.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"

PlayerBody::PlayerBody() = default;
PlayerBody::~PlayerBody() = default;

bool PlayerBody::init() {
  if (!BaseBody::init()) return false;
  Pathing::clear();  // an own base starts from an empty grid
  DvGM* game = DvGM::shared();
  game->setPlayer(this);
  game->setCurPlace(kPlaceOwnBase);
  game->setCurIsPlayer(true);
  game->setBatchMove(false);
  game->setAdvanceBattle(false);
  game->setQualifying(false);
  game->setRankingBattle(false);
  game->setVisit(false);
  game->setIsAllianceBattle(false);
  game->setIsAllianceBattleField(false);
  game->setIsAllianceBattleFieldVisit(false);
  CommandUI::setIsReplay(false);
  for (const Json::Value& feature : json::get(DvConfig::shared()->getMessageConfig(), "switch"))
    if (json::toText(feature) == "movebatch") game->setOpenBatchMove(true);
  game->setBattleXpVar(json::intAt(DvConfig::shared()->getHeroesConfig(), "expValue"));
  NetAPI::shareInstance()->sendGetUserInfo();
  game->setGameIdNeedToBind(0);
  return true;
}

void PlayerBody::getUserInfoEnd(const Json::Value& reply) {
  userInfo_ = json::get(reply, "d");
  loadStep_ = 0;
  const Json::Value& fun = json::get(userInfo_, "fun");
  if (json::boolAt(fun, "update")) return handleUpdateInfo();
  if (handleRegInfo(json::get(userInfo_, "reg")) && handleMaintInfo(json::get(fun, "maint")))
    Scheduler::shared().schedule(call(this, &PlayerBody::update));
}

namespace {

// The dialog is the end of this loading: the server's clock stands, and nothing is built.
void stopLoading(SmallDialog* dialog, int z) {
  if (Scene* scene = Director::shared().running()) scene->add(dialog, z);
  Scheduler::shared().unschedule(call(NetAPI::shareInstance(), &NetAPI::timerStamp));
}

}  // namespace

void PlayerBody::handleUpdateInfo() {
  log("update--");
  SmallDialog* dialog = SmallDialog::createUpdateAction();
  dialog->getSmallLabel()->setText(tr("newversion"));
  stopLoading(dialog, 999);
  Director::shared().pause();
}

bool PlayerBody::handleRegInfo(const Json::Value& reg) {
  if (json::get(reg, "beingAttack").isNull() && json::intAt(reg, "flag") == 1) return true;
  stopLoading(SmallDialog::creatAttackWarningTime(json::intAt(reg, "lefttime")), INT_MAX);
  return false;
}

bool PlayerBody::handleMaintInfo(const Json::Value& maintenance) {
  if (!json::boolAt(maintenance, "flag")) return true;
  SmallDialog* dialog = SmallDialog::creatNoScreenAction(false);
  dialog->getSmallLabel()->setText(json::textAt(maintenance, "c"));
  stopLoading(dialog, 999);
  Director::shared().pause();
  return false;
}

void PlayerBody::update() {
  // The base is built over some frames, so that the bar moves.
  static constexpr int kPercentAfter[] = {22, 72, 84, 95, 100};
  if (loadStep_ == 0) startModels();
  if (loadStep_ == 1) fillModels();
  MainLoadingLayer::setLoadingProgress(kPercentAfter[loadStep_]);
  if (++loadStep_ == static_cast<int>(std::size(kPercentAfter)))
    Scheduler::shared().unschedule(call(this, &PlayerBody::update));
}

void PlayerBody::startModels() {
  DvGM* game = DvGM::shared();
  DvConfig* config = DvConfig::shared();
  const Json::Value& events = json::get(userInfo_, "z");
  config->setActiveConfig(events);
  if (json::has(events, "a230")) game->setNewSpeedUp(json::get(events, "a230"));
  buffInfo_ = DVBuffInfo::create(json::at(userInfo_, "u", "buff"));
  const Json::Value& instance = json::at(userInfo_, "alliance", "fubenbuff");
  game->setAllianceBuffInfo(instance.isNull() ? Json::Value(0) : instance);
  config->setMessageConfig(json::get(userInfo_, "fun"));
  account_ = RefPtr<PlayerNetAccount>::adopt(new PlayerNetAccount);
  account_->setBelongPlayer(true);
  if (!MainLoadingLayer::instance() && game->getGameBg())
    if (auto* door = game->getGameBg()->child<DVLoadingDoor>(DVLoadingDoor::kTag)) door->openDoor();
  itemConfig_ = ItemConfig::createWithData(json::get(userInfo_, "g"), json::get(userInfo_, "a"));
  soldierConfig_ = SoldierConfig::createWithData(json::get(userInfo_, "s"));
  const Json::Value& event = json::get(userInfo_, "pvpActive");
  game->setBattledTimes(json::intAt(event, "expLimit", "c"));
  game->setMaxBattleGetXp(json::intAt(event, "expLimit", "m"));
  game->setresouseMultiple(json::floatAt(event, "p1", "fix"));
  game->setrankMultiple(json::floatAt(event, "p2", "fix"));
  game->setFriendsInfo(0);
}

void PlayerBody::fillModels() {
  MainLoadingLayer::setLoadingProgress(50);
  DvGM* game = DvGM::shared();
  game->setCommandCenterMaxLv(
      json::intAt(DvConfig::shared()->getMessageConfig(), "buildSwitch", "commandCenter", "cc"));
  account_->setValueWithJson(json::get(userInfo_, "u"), json::get(userInfo_, "x"));
  soldierConfig_->setHeroInfo(json::get(userInfo_, "hero"));
  game->setBoxNum(json::size(json::at(userInfo_, "b", "box", "b1", "_ab")));
  const Json::Value& notice = json::at(userInfo_, "fun", "notice");
  if (!notice.isNull()) game->setActiveNotice(notice);
  const Json::Value& alliance = json::get(userInfo_, "alliance");
  game->setlastShareTime(json::intAt(alliance, "lsvt"));
  if (json::has(alliance, "eat")) game->setEditAllianceTime(json::intAt(alliance, "eat"));
  const Json::Value& daily = json::get(userInfo_, "dt");
  if (!json::isEmpty(daily)) game->setFirstLoginLevel(json::intAt(daily, "u", "blevel"));
  game->setNumSoilder(json::size(json::get(userInfo_, "tomb")));
  account_->setAllianceInfo(alliance);
  soldierConfig_->setMissileInfo(json::at(userInfo_, "missile", "d"));
  // Once more: what the buildings and the army have set of it meanwhile is the server's to say.
  account_->setValueWithJson(json::get(userInfo_, "u"), json::get(userInfo_, "x"));
  mapLayer_->loadBg(account_->getUsingMapId());
  game->setRecruitHeroLimit(json::at(userInfo_, "hero", "limit"));
  game->setIsFirstLogin(json::boolAt(userInfo_, "u", "firstLogin"));
  game->setIsHadLogIn(1);
}

void PlayerBody::releasePlayerCacheWhenAttack() {
  Scheduler::shared().unschedule(call(this, &PlayerBody::update));
  userInfo_ = Json::Value();
  BaseBody::releasePlayerCacheWhenAttack();
}
