#include "Classes/map/PlayerBody.h"

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/MainLoadingLayer.h"
#include "Classes/battle/Pathing.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/ItemConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/SoldierConfig.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/MapLayer.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/scene/Scheduler.h"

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
  Scheduler::shared().schedule(call(this, &PlayerBody::update));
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
  config->setActiveConfig(json::get(userInfo_, "z"));
  if (json::has(config->getActiveConfig(), "a230"))
    game->setNewSpeedUp(json::get(config->getActiveConfig(), "a230"));
  buffInfo_ = DVBuffInfo::create(json::at(userInfo_, "u", "buff"));
  game->setAllianceBuffInfo(json::at(userInfo_, "alliance", "fubenbuff"));
  config->setMessageConfig(json::get(userInfo_, "fun"));
  account_ = RefPtr<PlayerNetAccount>::adopt(new PlayerNetAccount);
  account_->setBelongPlayer(true);
  itemConfig_ = ItemConfig::createWithData(json::get(userInfo_, "g"), json::get(userInfo_, "a"));
  soldierConfig_ = SoldierConfig::createWithData(json::get(userInfo_, "s"));
  const Json::Value& event = json::get(userInfo_, "pvpActive");
  game->setBattledTimes(json::intAt(event, "expLimit", "c"));
  game->setMaxBattleGetXp(json::intAt(event, "expLimit", "m"));
  game->setresouseMultiple(json::floatAt(event, "p1", "fix"));
  game->setrankMultiple(json::floatAt(event, "p2", "fix"));
  game->setFriendsInfo(0);
  if (!MainLoadingLayer::instance() && game->getGameBg())
    if (auto* door = game->getGameBg()->child<DVLoadingDoor>(DVLoadingDoor::kTag)) door->openDoor();
}

void PlayerBody::fillModels() {
  DvGM* game = DvGM::shared();
  game->setCommandCenterMaxLv(
      json::intAt(DvConfig::shared()->getMessageConfig(), "buildSwitch", "commandCenter", "cc"));
  account_->setValueWithJson(json::get(userInfo_, "u"), json::get(userInfo_, "x"));
  soldierConfig_->setHeroInfo(json::get(userInfo_, "hero"));
  account_->setAllianceInfo(json::get(userInfo_, "alliance"));
  soldierConfig_->setMissileInfo(json::at(userInfo_, "missile", "d"));
  game->setRecruitHeroLimit(json::at(userInfo_, "hero", "limit"));
  game->setIsFirstLogin(json::boolAt(userInfo_, "u", "firstLogin"));
  game->setIsHadLogIn(1);
}

void PlayerBody::releasePlayerCacheWhenAttack() {
  loadStep_ = 0;
  userInfo_ = Json::Value();
  BaseBody::releasePlayerCacheWhenAttack();
}
