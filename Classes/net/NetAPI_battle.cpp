// Replies that take the player to another place, or end a battle.
#include <climits>
#include <functional>

#include "Classes/Custom/LoadingDoor/DVLoadingDoor.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Notices.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/AllianceBattleBody.h"
#include "Classes/map/AllianceBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/GhostBody.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/scene/Director.h"
#include "engine/system/Notifications.h"

namespace {

// Records that no server has sent carry no time; one that is played again carries that of its first showing.
void takeTime(NetAPI* api, const Json::Value& reply) {
  const int now = json::intAt(reply, "t");
  if (now > 0 && !DvGM::shared()->getReplayAgain()) api->setClock(now);
}

constexpr int kLastReservedId = 9999;  // players' ids come after it

// A new scene behind a door that opens. The body needs the background for its map, and the door needs the
// body's map to zoom in on; a dialog that halts the game meanwhile belongs into this scene, over the door.
void openPlace(const std::function<void()>& makeBody) {
  Scene* scene = Scene::create();
  scene->add(GameBackground::create());
  DVLoadingDoor* door = DVLoadingDoor::creatDoor();
  door->homeDoor();
  scene->add(door, INT_MAX, DVLoadingDoor::kTag);
  Director::shared().replace(scene);
  DvGM::shared()->setisMyHome(false);
  makeBody();
  door->openDoor();
}

}  // namespace

void NetAPI::intoAttack(const Json::Value& reply) {
  DvGM* game = DvGM::shared();
  Notifications::shared().post(notice::kStopHeroRepair);
  takeTime(this, reply);
  openPlace([&] {
    GhostBody::createWithGameIDAndAttackLevel(game->getAtkUid(), game->getAttackLevel(), game->getVisit(),
                                              reply);
  });
}

void NetAPI::enterAllianceBase(const Json::Value& reply) {
  takeTime(this, reply);
  openPlace([&] {
    AllianceBody::createWithGameIDAndAttackLevel(DvGM::shared()->getAtkUid(), DvGM::shared()->getVisit(),
                                                 reply);
  });
}

void NetAPI::reloadAllianceBattle(const Json::Value& reply) {
  openPlace([&] { AllianceBattleBody::createWithGameIDAndAttackLevel(reply); });
}

// The window that has searched is still open: at home, or over a base that has not been attacked yet.
bool NetAPI::searchIsAwaited(const std::string& search) const {
  const CommandUI* battle = CommandUI::shareInstance();
  return search == search_.action && search_.window && search_.window->onStage() &&
         (battle ? battle->getisChanging() : DvGM::shared()->getisMyHome());
}

void NetAPI::intoPlayer(const Json::Value& reply) {
  DvGM* game = DvGM::shared();
  const Json::Value& data = json::get(reply, "d");
  const std::string search = json::textAt(reply, "s", "u", "action");
  const bool contest = search == "fun.freshRankingBattle", revenge = search == "alliance.refreshBattle";
  const int id = json::intAt(data, "n", "id");
  const bool found = json::boolAt(data, "f"), awaited = searchIsAwaited(search);
  if (awaited && !found) toast(revenge ? "lackallianceorderplayer" : "lackoderPlayer");
  if (!found || id <= kLastReservedId) return endSearch(search);

  // The server has taken the price of the search, wherever the player is by now.
  if (NetAccount* account = ownAccount())
    account->setRaUI(addClamped(account->getRa(), -static_cast<int64_t>(account->getBattleCost())), false);
  if (!awaited) return;
  search_.window->setVisible(false);
  if (game->getlastPlayerID() != 0) exitBattleWithoutThrowSoldier();
  if (PlayerBody* base = game->getPlayer()) base->clearChosenSoldiers();
  // The modes change only now: until here the player was still where he had begun the search.
  game->setRankingBattle(contest);
  game->setQualifying(false);
  game->setIsAllianceRevenge(revenge);
  game->setIsRevenge(revenge);
  game->setRankingResFix(json::get(data, "rc"));
  if (contest) {
    game->setFRankingBattleScore(json::intAt(data, "fscore"));
    game->setRankingBattleScore(json::intAt(data, "mscore"));
  }
  game->gotoGhostHouseByFid(id, false, 0, 0, 0);
}

void NetAPI::endSearch(const std::string& search) {
  if (search != search_.action) return;  // another one has begun since
  if (CommandUI* battle = CommandUI::shareInstance())
    battle->endChange();
  else if (DvGM::shared()->getisMyHome())
    DvGM::shared()->endTrip();
}

void NetAPI::callbacktogetadvancereward(const Json::Value& reply) {
  const Json::Value& data = json::get(reply, "d");
  CommandUI* battle = CommandUI::shareInstance();
  if (!battle || !battle->awaitsReport()) return;
  if (json::isEmpty(data)) return battle->leaveWithoutReport();
  if (DvGM::shared()->getIsAllianceFuBen()) {
    battle->setAdvanceValue(data);
    battle->showAlliacneFuBenBattleReport();
  } else if (DvGM::shared()->getIsArenaRanking()) {
    battle->setAdvanceValue(data);
    battle->showArenaRankingBattleReport();
  } else {
    battle->setAdvanceValue(json::get(data, "reward"));
    battle->showBattleReport();
  }
}
