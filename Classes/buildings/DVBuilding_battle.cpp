// A building as a target: hits, its fall, and the events that a replay repeats.
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/ActionDataObject.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/battle/BattleRecordMgr.h"
#include "Classes/battle/BattleResBaseBuilding.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/DVTipsSystem.h"
#include "Classes/core/Ratio.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/base/Random.h"
#include "engine/scene/Action.h"

namespace {

constexpr int kChestsADay = 6, kFurtherExplosions = 5;
constexpr Color kWeakenedWall{104, 104, 104};

// A raid takes the chests along. Contests and the arena leave the base as it is.
void countChest() {
  DvGM* game = DvGM::shared();
  const BattleLogic* battle = BattleLogic::running();
  if (!battle || battle->getMode() != BattleMode::Player) return;
  if (game->getBoxNum() >= kChestsADay || game->getIsRevenge()) return;
  game->setBoxNum(game->getBoxNum() + 1);
  game->setBoxNumGhost(game->getBoxNumGhost() - 1);
  if (CommandUI* hud = CommandUI::shareInstance()) hud->showChests(game->getBoxNum(), game->getBoxNumGhost());
  if (BattleRecordMgr* record = BattleRecordMgr::running()) ++record->boxnum;
}

}  // namespace

void DVBuilding::setbattleBase(BattleBaseBuilding* statistics) { battleBase_ = statistics; }

void DVBuilding::addLisener(Object* listener) { listeners_.emplace_back(listener); }
void DVBuilding::removeLisener(Object* listener) {
  std::erase_if(listeners_, [listener](Object* known) { return !known || known == listener; });
}

void DVBuilding::enterBattlefield() {
  if (isBeingBuilt() && St_ > 0) {
    if (!mapTips()->isHaveProgressTipsByNode(this))
      mapTips()->progressTimerByNode(this, "build", ProgressPoint_);
    schedule(call(this, &DVBuilding::showJobInBattle));
  }
  // Behind the loading door there is time to read a picture; in the fight it would cost a frame.
  if (!DvGM::shared()->getVisit())
    for (const char* suffix : {"-damaged", "-destroyed"}) prepareLook(lookOf(level_, 1, suffix));
  if (category().has(BuildingCategory::kOwnStats)) return;
  const auto life = static_cast<float>(getLife());
  battleBase_ = category().holdsLoot()
                    ? BattleResBaseBuilding::create(this, getCategory(), getName(), life, life, 0, bid_)
                    : BattleBaseBuilding::create(this, getCategory(), getName(), life, life, 0, bid_);
}

void DVBuilding::showJobInBattle() {
  const JobClock clock = jobClock(isBeingBuilt());
  if (!clock.done() && mapTips()->isHaveProgressTipsByNode(this)) return showJobProgress(clock);
  unschedule(call(this, &DVBuilding::showJobInBattle));
  mapTips()->freeProgressWithNode(this);
}

int DVBuilding::beAttacked(BattleBaseElement* attacker, float factor) {
  if (St_ > 0) {  // a repair ends too: without its end time it would count as complete
    unschedule(call(this, &DVBuilding::showJobInBattle));
    stopRepair();
    St_ = 0;
  }
  const int result = takeHit(attacker, factor);
  if (result == kHitRefused) return result;

  const bool replay = CommandUI::getIsReplay();  // where only the record brings a building down
  if (result == kHitDestroyed && !replay) {
    if (is(Category::Bastion)) Soldiers::setAllianceHide();
    collapse();
    if (is(Category::Box)) countChest();
  } else if (!category().isWall()) {
    buildingShake();
  }
  setLife(replay ? std::max(1, battleBase_->getlife()) : battleBase_->getlife());
  if (!replay) uiStatusByLife();
  if (category().isWall() && battleBase_->getIsBeenEffect())
    if (Node* sprite = child(kTagLookStill)) sprite->setColor(kWeakenedWall);
  return result;
}

int DVBuilding::takeHit(BattleBaseElement* attacker, float factor) {
  if (!battleBase_) return kHitRefused;
  if (auto* holder = dynamic_cast<BattleResBaseBuilding*>(battleBase_.get()))
    return holder->beAttackedAndTakcResource(attacker, factor);
  battleBase_->beAttackedToReturnAttackDamage(attacker, factor);  // decides whether the hit is critical
  return battleBase_->beAttacked(attacker, factor);
}

void DVBuilding::collapse() {
  if (!isDead()) removeBlock();
  setDead(true);
  listeners_.clear();
  sceneShake();
  buildingBoom();
  run(act::repeat(act::sequence(act::delay(0.1f), act::call(call(this, &DVBuilding::buildingBoom))),
                  kFurtherExplosions));
  if (category().isWall()) return;
  const bool large = BulkCol_ == 4 || BulkCol_ == 5;
  const int pieces = large ? 20 : 15, reach = large ? 80 : 60;
  for (int i = 0; i < pieces; ++i) {
    const int dx = Random::between(1 - reach, reach);
    FragmentBoomWithAddX(dx, Random::between(1 - reach, reach));
  }
}

// --- Replays

void DVBuilding::recordEvent(int kind) {
  if (!CommandUI::getIsReplay())
    events_.emplace_back(ActionDataObject::create(kind, CommandUI::getBattlePassTime()));
}

void DVBuilding::checkIsDieWhenReplay(int battleTime) {
  if (events_.empty() || events_.front()->start > battleTime) return;
  const int kind = events_.front()->kind;
  events_.erase(events_.begin());
  if (isDead()) return;  // it lay in ruins before the battle: nobody has brought it down

  if (kind == ActionDataObject::kDamaged) {
    countLifeDownTo(MaxLiftCfg_ / 2);
    pauseWork();
    showDamaged();
  } else if (kind == ActionDataObject::kDie) {
    countLifeDownTo(0);
    BattleRecordMgr* record = BattleRecordMgr::running();
    if (record && is(Category::Basement)) record->headquartersDown = true;
    mapTips()->freeProgressWithNode(this);
    collapse();
    showDestroyed();
    setLife(0);
  }
}

// When the record brings a building further down than the replay's own hits did, the difference still belongs
// to the destruction.
void DVBuilding::countLifeDownTo(int life) {
  BattleRecordMgr* record = BattleRecordMgr::running();
  if (!record || !battleBase_ || !category().isReal() || battleBase_->getlife() <= life) return;
  record->destroyedLife = addClamped(record->destroyedLife, battleBase_->getlife() - life);
  battleBase_->setlife(life);
}
