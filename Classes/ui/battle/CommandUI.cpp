// How the HUD comes and goes.
#include "Classes/ui/battle/CommandUI.h"

#include <algorithm>

#include "Classes/STL/Widgets.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/battle/DVMagic.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVAudioGM.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/progress/AllianceTechInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/GhostBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/hero/DVCommanderGetXP.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/social/SettingViewController.h"
#include "engine/scene/Director.h"

namespace {

// Not an OpenWindow: the HUD is still asked for when the report has taken it out of its scene.
CommandUI* sharedInstance = nullptr;

int enemyId() { return ask(currentAccount(false), &NetAccount::getGameId); }

}  // namespace

CommandUI::State CommandUI::state_;

// Null until the first HUD is complete and after the current one is destroyed. The pointer does
// not keep the HUD alive.
CommandUI* CommandUI::shareInstance() { return sharedInstance; }

CommandUI::CommandUI() = default;

CommandUI::~CommandUI() {
  // The next HUD may be in place before the last one is destroyed. The old one must then leave the
  // shared pointer, the static state and the replay type alone, as they serve its successor.
  if (sharedInstance != this) return;
  sharedInstance = nullptr;
  resetState();
  DvGM::shared()->setReplayType(0);
}

void CommandUI::setReplaySubTime(int recordTime) {
  // The time comes from another player's phone; no battle lasts so long.
  constexpr int kLongestBattle = 10 * 60 * 1000, kLastLook = 1000;
  // 95000 ms becomes 96000; a negative time becomes 1000, and 700000 is cut to 600000 and gives
  // 601000.
  state_.replayEndTime = std::clamp(recordTime, 0, kLongestBattle) + kLastLook;
}

// Returns null when either body is missing. The bodies, mode and levels are set before the layout
// functions run.
CommandUI* CommandUI::createByBeAttack(BaseBody* attacker, BaseBody* defender, int attackLevel, bool visit) {
  CommandUI* hud = attacker && defender ? make<CommandUI>() : nullptr;
  if (!hud) return nullptr;
  DvGM* game = DvGM::shared();
  Director::shared().resume();
  hud->attackerBody_ = attacker;
  hud->defenderBody_ = defender;
  hud->isVisit_ = visit;
  hud->mode_ = battleModeNow(attackLevel);
  // The assignment inside the call sets the game's level and the local one to 0 together, so the
  // next line stores 0 too. A visit keeps the level it was given.
  if (!visit && hud->mode_ == BattleMode::Arena) game->setAttackLevel(attackLevel = 0);
  hud->attackLevel_ = attackLevel;
  hud->inAllianceWar_ = game->getIsAllianceBattleField() || game->getIsAllianceBattleFieldVisit();
  hud->allianceTimeBonus_ = AllianceTechInfo::shareInstance()->getAllianceBuffInt(kTechBattleTime);
  hud->selectpoint_ = {1, 1};
  // These two values are static and could still hold those of an earlier battle.
  setBattleStarted(false);
  setBattlePassTime(0);

  visit ? hud->initByBeAttackVisit() : hud->initByBeAttack();
  hud->addSettingsButton();
  // Published last: during the layout above, shareInstance() still returns the previous HUD or
  // null.
  return sharedInstance = hud;
}

void CommandUI::performAttack(int battleId) {
  // The server is asked only in modes that check online, and not for a replay.
  if (mode().hud.checksOnline && !getIsReplay()) {
    const int life = ask(defenderBody_->getBuildingSystem(), &DVBuildingSystem::calculateAllBuildingLife);
    const Json::Value reply =
        NetAPI::shareInstance()->getBattleIDByBuildingLife(enemyId(), life, true, false);
    // An id given by the caller wins; the reply supplies one only when the caller passed 0.
    if (battleId == 0) battleId = json::intAt(reply, "d", "time");
  }
  lastSecond_ = serverTime();
  battleLogic_ =
      BattleLogic::creatWithAttack(attackerBody_, defenderBody_, enemyId(), battleId, attackLevel_);
  // Works on the record of the battle just created, so it cannot move above that line.
  if (mode_ == BattleMode::AllianceInstance) battleLogic_->getRecord()->refreshBuildingLifes();
  updateSoldierKeyArray();
  atkLogic();
}

void CommandUI::change() {
  if (isChanging_ || reportShown_) return;  // a second finger may press the button too
  // Refused before isChanging_ is set, so the button works again once the player can pay.
  if (ask(ownAccount(), &NetAccount::getRa) < ask(ownAccount(), &NetAccount::getBattleCost))
    return toast("battle.costTips");
  // Set before the request goes out and cleared by endChange when no target is found.
  isChanging_ = true;
  DvGM* game = DvGM::shared();
  if (GhostBody* enemy = game->getGhost()) enemy->stopDropping();
  game->setlastPlayerID(enemyId());
  NetAPI* server = NetAPI::shareInstance();
  // A contest draws its next opponent from the ranking; the other modes use the ordinary search.
  mode_ == BattleMode::Contest ? server->refreshRankingBattle(this) : server->addaDefense(this);
}

void CommandUI::settingMenu() {
  replaceChild(this, hud::kSettings.tag, SettingViewController::create(), hud::kSettings.z);
}

void CommandUI::goHome() {
  DvGM* game = DvGM::shared();
  game->setisEndBattle(true);
  if (MapLayer* map = ask(defenderBody_.get(), &BaseBody::getMapLayer)) map->stopActions();
  stopActions();
  // The clocks and actions stop before the game leaves the battle, so that they do not go on
  // driving it.
  stopClocks();
  Director::shared().resume();
  if (attackerBody_) attackerBody_->gethaveSoldiers().clear();
  // With a report on screen it is hidden and the method ends here, without starting the home
  // music. Otherwise the music starts, except after a visit.
  if (reportNode_) {
    reportNode_->setVisible(false);
    return game->backHome();
  }
  game->backHome();
  if (!isVisit_) DVAudioGM::sharedEngine()->playBackgroundMd("main.mp3", 2);
}

// The shorter way out, for a visit: it neither marks a battle as ended nor touches the music.
void CommandUI::backHome() {
  stopClocks();
  Pictures::shared().purgeUnused();
  if (attackerBody_) attackerBody_->gethaveSoldiers().clear();
  DvGM::shared()->backHome();
}

void CommandUI::lookoverCommanderXp() {
  constexpr int kOverTheReport = 55555;
  DvGM* game = DvGM::shared();
  // The panel needs a report to lie on. Without one the method returns early and the experience is
  // kept for a later call.
  Node* panel = reportNode_ ? DVCommanderGetXP::cteate(game->getCommanderBattleXp()) : nullptr;
  if (!panel) return;
  reportNode_->add(panel, kOverTheReport);
  // Cleared only once the panel has been added, so the same gain is not shown twice.
  game->setCommanderBattleXp(0);
}

// Tells the server only whose base is being left; the record holds nothing but that id.
void CommandUI::exitBattleWithoutThrowSoldier() {
  Json::Value record;
  record["params"]["fid"] = enemyId();
  NetAPI::shareInstance()->exitBattleWithParams(record);
}
