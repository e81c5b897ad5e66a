/*
 * Prepares account documents for a battle and then plays the attacker's part in it. The give
 * functions edit the JSON account beforehand, with the tables that are loaded once for the
 * process. In the battle, dropAll queues kinds, the scheduled dropNext takes one of them per run,
 * and drop hands it to BattleLogic as a strike or as a soldier. The battle is held weakly, so the
 * scheduled steps check it before use; end cancels them before it closes the battle.
 */
#include "tests/support/Commander.h"

#include <algorithm>

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/battle/CommandUI.h"
#include "backend/Site.h"
#include "engine/nodes/Label.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Files.h"

namespace support {

const backend::Tables& tables() {
  static backend::Tables loaded;
  // The packaged directory has to be set before the first call, because the tables are read from
  // there once and then kept.
  if (loaded.config.isNull()) loaded.load(Files::shared().packagedDirectory() + "settings.json");
  return loaded;
}

namespace {

bool isStrike(const std::string& kind) { return unitKind(kind).role == UnitKind::Role::Strike; }

}  // namespace

void giveArmy(Json::Value& account, const Army& army, int level) {
  const auto count = [&army](const std::string& kind) {
    const auto found = std::ranges::find(army, kind, &Army::value_type::first);
    return found == army.end() ? 0 : found->second;
  };
  // A kind that the army does not name still gets a record, with count 0, so troops the account
  // had before are overwritten. Kinds that begin with "d" keep what they had.
  for (const std::string& kind : tables().config["soilders"].getMemberNames())
    if (kind[0] != 'd')
      account["s"]["soilders." + kind] = backend::makeTroop(tables(), kind, count(kind), level);
  for (const std::string kind : {"m1", "m2", "m3", "m4", "m5"})
    account["missile"]["d"]["missile." + kind]["n"] = count(kind);
  for (const char* hero : {"h1", "h2"})
    if (count(hero) == 0)
      account["hero"]["d"][hero]["at"]["id"] = 0;  // without one, the server sends his first
}

void giveAllies(Json::Value& account, const Army& allies, int level) {
  Json::Value& troops = account["alliance"]["s"] = Json::objectValue;
  // The level is a key and the count its value: {"c1", 5} at level 3 becomes "c1": {"3": 5}.
  for (const auto& [kind, count] : allies) troops[kind][std::to_string(level)] = count;
}

void giveBase(Json::Value& account, const std::vector<Built>& buildings) {
  account["b"] = Json::objectValue;
  backend::Site site(tables(), account);
  for (const Built& built : buildings)
    site.putAt({built.category, built.name}, built.level, {built.x, built.y});
  for (const backend::Building& building : backend::buildings(account)) backend::arm(tables(), building);
}

Point mapPoint(int x, int y) {
  constexpr int kMiddle = Pathing::kCells / 2;
  return Pathing::toISO({static_cast<float>(kMiddle + x), static_cast<float>(kMiddle + y)});
}

bool Commander::init() {
  battle_ = BattleLogic::running();
  if (!battle_) return false;
  CommandUI* hud = CommandUI::shareInstance();
  // From here on comupdate no longer runs by schedule; second calls logicIsMissTime in each second
  // after the battle has started. The HUD must exist by now.
  hud->unschedule(call(hud, &CommandUI::comupdate));
  Scheduler::shared().schedule(call(this, &Commander::second), 1);
  return true;
}

void Commander::second() {
  if (battle_ && CommandUI::getBattleStarted()) battle_->logicIsMissTime(false);
}

void Commander::drop(const std::string& kind, Point point) {
  // Set before the strike branch returns, so that a strike as the first drop starts the battle
  // too.
  CommandUI::setBattleStarted(true);
  if (isStrike(kind)) return void(battle_->castMissile(point, kind));
  battle_->throwSoldierByUnitPos(point, kind, false);
  const int allies = static_cast<int>(currentBody(true)->getallenceSoldiers().size());
  if (unitKind(kind).role == UnitKind::Role::DropShip && allies > 0)
    Scheduler::shared().schedule(call(this, &Commander::unloadAlly), 0.3f, allies);
}

void Commander::unloadAlly() {
  if (battle_) battle_->throwSoldierByUnitPos({}, "c11", true);
}

void Commander::dropAll(float secondsBetween) {
  // A kind is queued once for each entry held under it: three "c1" and two "c2" give c1 c1 c1 c2
  // c2. A second call adds to what is still queued.
  for (const std::string& kind : battle_->getDeployableKeys())
    orders_.insert(orders_.end(), currentBody(true)->gethaveSoldiers()[kind].size(), kind);
  Scheduler::shared().schedule(call(this, &Commander::dropNext), secondsBetween);
}

void Commander::dropNext() {
  if (orders_.empty() || !battle_) return Scheduler::shared().unschedule(call(this, &Commander::dropNext));
  // Four drops in a row share one offset, one for each side, then it moves on by 7 cells and wraps
  // at 31. Drops 0 to 3 get -15, 4 to 7 get -8, 16 to 19 get 13, and 20 to 23 get 35 % 31 - 15 =
  // -11. It stays within -15 to 15.
  const int along = drops_ / 4 * 7 % 31 - 15;
  const Point sides[] = {mapPoint(along, -22), mapPoint(21, along), mapPoint(along, 21),
                         mapPoint(-22, along)};
  Point point = sides[drops_++ % 4];
  const Units& field = currentBody(false)->getinWorldSoldier();
  if (isStrike(orders_.front())) {
    // The strike lands this fraction of the way from a soldier on the field to the middle of the
    // map. With an empty field it starts from the side's point instead.
    const float inwards = orders_.front() == "m2" || orders_.front() == "m3" ? 0.1f : 0.5f;
    point = lerp(field.empty() ? point : field[drops_ % field.size()]->position(), mapPoint(0, 0), inwards);
  }
  drop(orders_.front(), point);
  orders_.pop_front();
}

bool Commander::isOver() const {
  const int now = CommandUI::getBattlePassTime();
  // A replay runs to its recorded end, whatever the time limit or the state of the battle.
  if (CommandUI::getIsReplay()) return now >= CommandUI::getReplayEndTime();
  return now >= kBattleMilliseconds || battle_->isFinishBattle();
}

void Commander::end() {
  Scheduler::shared().unscheduleAll(this);
  if (CommandUI::getIsReplay()) return;
  CommandUI::shareInstance()->robValueScheduler();
  CommandUI::shareInstance()->stopClocks();
  DvGM::shared()->setisEndBattle(true);
  if (battle_->getMode() == BattleMode::Contest) return battle_->endAttackRankintBattle();
  battle_->endBattleByExit(false);
}

Commander::Outcome Commander::outcome() const {
  const CommandUI* hud = CommandUI::shareInstance();
  // std::stoi reads the leading digits and ignores what follows, so "57%" gives 57; a label that
  // does not begin with a number makes it throw.
  Outcome outcome{{}, std::stoi(hud->child<Label>(CommandUI::kDestruction)->text()), hud->getStars()};
  for (const DVBuilding* building : currentBuildingSystem(false)->getAllBuildings())
    if (building->isDead() && !building->category().isPassable())
      outcome.destroyed.insert(building->getBid());
  return outcome;
}

}  // namespace support
