// The set-up of a battle, and how it stands.
#include "Classes/battle/BattleLogic.h"

#include <algorithm>

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/UnitKeys.h"
#include "engine/base/Log.h"

namespace {

// Weak, so that it turns null by itself when the owner lets the battle go; running() then reports
// none.
WeakPtr<BattleLogic> current;

// The unit bar shows troops, special troops, the allies' ship, heroes and strikes, each group by number.
std::pair<int, int> placeInBar(const std::string& kind) {
  using Role = UnitKind::Role;
  const Role role = unitKind(kind).role;
  // Among the remaining troops, kinds whose name begins with 'h' form group 1 and the others group
  // 0. Pairs compare by group first, so the number only orders kinds within one group.
  const int group = role == Role::Strike     ? 4
                    : role == Role::Hero     ? 3
                    : role == Role::DropShip ? 2
                                             : kind[0] == 'h';
  return {group, unitNumber(kind, kind[0])};
}

}  // namespace

BattleLogic::BattleLogic() = default;
BattleLogic::~BattleLogic() = default;

BattleLogic* BattleLogic::creatWithAttack(BaseBody* attacker, BaseBody* beAttack, int targetId, int battleId,
                                          int attackLevel) {
  if (!attacker || !beAttack) return nullptr;
  // The pool holds the new battle only for a while, so the caller must keep a reference.
  auto* battle = ReleasePool::add(new BattleLogic);
  battle->setAttackAndBeAttack(attacker, beAttack, targetId, battleId, attackLevel);
  return battle;
}

BattleLogic* BattleLogic::running() { return current; }

BattleLogic* BattleLogic::share() {
  if (!current) log("battlelogic is nil!!!");
  return current;
}

BaseBody* BattleLogic::getattacker() const { return attacker_; }
void BattleLogic::setattacker(BaseBody* body) { attacker_ = body; }
BaseBody* BattleLogic::getbeAttack() const { return beAttack_; }
void BattleLogic::setbeAttack(BaseBody* body) { beAttack_ = body; }

void BattleLogic::setAttackAndBeAttack(BaseBody* attacker, BaseBody* beAttack, int targetId, int battleId,
                                       int attackLevel) {
  current = this;
  attacker_ = attacker;
  beAttack_ = beAttack;
  targetId_ = targetId;
  battleId_ = battleId;
  attackLevel_ = attackLevel;
  mode_ = battleModeNow(attackLevel);
  pay_ = BattlePay(mode_);
  // Both count from the set-up, so the first unforced upload waits for a full interval.
  BattleStartTime_ = lastUploadTime_ = serverTime();

  // The heroes and strikes join the prepared troops, which now hold all that can be dropped.
  UnitsByKind& prepared = attacker->gethaveSoldiers();
  // Written into the attacker's own map, where takePrepared looks for units. An entry of the same
  // kind is replaced, not added to.
  for (const UnitsByKind* others : {&attacker->getheroSoldiers(), &attacker->getmissileSoldiers()})
    for (const auto& [kind, units] : *others) prepared[kind] = units;
  // Runs after the merge, since ownSoldierCount_ must include heroes and strikes: isAllSolidersIn
  // compares it with the drops made.
  for (const auto& [kind, units] : prepared) {
    keys_.push_back(kind);
    ownSoldierCount_ += static_cast<int>(units.size());
  }
  std::ranges::stable_sort(keys_, {}, placeInBar);

  record_ = BattleRecordMgr::create();
  record_->totalLife = ask(beAttack->getBuildingSystem(), &DVBuildingSystem::calculateAllBuildingLife);
  if (attackLevel != 0 && mode_ != BattleMode::Contest)
    NetAPI::shareInstance()->startAttackBarrierByLevel(attackLevel);
}

std::string BattleLogic::getSoldierNameByIndex(int index) const {
  if (keys_.empty()) return "";
  // An index out of range falls back to the first kind.
  return keys_[index >= 0 && index < std::ssize(keys_) ? index : 0];
}

// The server expects an empty entry between any two places.
void BattleLogic::dieSoldierAddPosition(float x, float y) {
  if (ownBaseIsShown()) return;
  // Places land at 0, 2, 4 and so on: with one place the size is 1 and the next index 2, with two
  // it is 3 and the index 4. Json fills the gap with a null.
  Json::Value& place = tomb_[tomb_.empty() ? 0 : tomb_.size() + 1];
  place["x"] = x;
  place["y"] = y;
}

bool BattleLogic::isFinishBattle() const {
  // Total destruction ends the battle even with troops still to drop.
  if (record_->dPert() >= 1) return true;
  // The allies' ship counts as dropped while its troops are still on board.
  if (!isAllSolidersIn() || (attacker_ && !attacker_->getallenceSoldiers().empty())) return false;
  // Also true for an empty list, so the battle ends when all is dropped and no unit of the
  // attacker is on the field.
  return !beAttack_ || std::ranges::all_of(beAttack_->getinWorldSoldier(),
                                           [](Soldier* unit) { return unit->getlife() == 0; });
}
