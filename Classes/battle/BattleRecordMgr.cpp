/*
 * Keeps the running totals of a battle and the JSON parts that its uploads are built from. The
 * life lost before the attack is counted into destroyedLife first; dPert sets that sum against
 * totalLife, and stars and credit follow from the destruction. The include methods file the latest
 * state or, for robbed resources, a running sum, until the clean methods empty them.
 */
#include "Classes/battle/BattleRecordMgr.h"

#include <algorithm>

#include "Classes/battle/defences/DVTower.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/Ask.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/map/CurrentBody.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace {

// Set by init, so the record initialised last is the one that running() and share() return. Both
// can return null.
WeakPtr<BattleRecordMgr> current;

std::string buildingKey(int bid, const std::string& category, const std::string& name) {
  return formatText("%s.%s-%d", category.c_str(), name.c_str(), bid);
}

Json::Value heroEntry(const std::string& hid, int life, int lifeMax, int damage, int range) {
  Json::Value entry;
  entry["hid"] = hid;
  entry["life"] = std::to_string(life);
  entry["lifeMax"] = std::to_string(lifeMax);
  entry["d"] = std::to_string(damage);
  entry["r"] = std::to_string(range);
  return entry;
}

}  // namespace

bool BattleRecordMgr::init() {
  current = this;
  return true;
}

BattleRecordMgr* BattleRecordMgr::running() { return current; }

BattleRecordMgr* BattleRecordMgr::share() {
  if (!current) log("BattleRecordMgr is nil,creat it before the battle");
  return current;
}

// The server may give a building more life than its table does, but a destruction beyond 1 would earn no
// points for the victory.
float BattleRecordMgr::dPert() const {
  // A totalLife of 0 gives 0 instead of a division by zero.
  return totalLife > 0
             ? static_cast<float>(std::min(destroyedLife, totalLife)) / static_cast<float>(totalLife)
             : 0;
}

int BattleRecordMgr::starsAt(float percent) const {
  // The percentage runs to 100, unlike the fraction from dPert. At 60 with the headquarters down
  // there are two stars.
  return (percent >= 50) + (percent >= 100) + headquartersDown;
}

int BattleRecordMgr::creditShare(float credit, float destruction) {
  // Half destroyed pays a fifth of the credit and fully destroyed three fifths: of 60, that is 12
  // and 36. Below half there is nothing.
  return destruction < 0.5f ? 0 : truncated(credit * ((destruction - 0.5) * 0.8 + 0.2));
}

int BattleRecordMgr::creditByDamagePert(float destruction) const {
  constexpr float kAmongEquals = 60, kPerLevel = 5, kLeast = 30, kMost = 80;
  const auto level = [](bool own) {
    return static_cast<float>(ask(currentAccount(own), &NetAccount::getLevel));
  };
  // An opponent two levels higher is worth 70, which full destruction turns into 42. The value
  // stops rising at four levels above and falling at six below.
  return creditShare(std::clamp(kAmongEquals + kPerLevel * (level(false) - level(true)), kLeast, kMost),
                     destruction);
}

// Adds to destroyedLife instead of setting it, so a second call would count the same damage twice.
void BattleRecordMgr::refreshBuildingLifes() {
  for (DVBuilding* building : ask(currentBuildingSystem(false), &DVBuildingSystem::getAllBuildings)) {
    if (!building->category().isReal()) continue;
    // Towers report their life through methods of their own, so both numbers must come from the
    // same pair.
    const auto* tower = dynamic_cast<DVTower*>(building);
    const int life = tower ? tower->actualLife() : building->getLife();
    const int most = tower ? tower->actualLifeMaxCfg() : building->getlifeMaxCf();
    destroyedLife = addClamped(destroyedLife, int64_t{most} - life);
    // What is already at zero enters the battle as dead and no longer blocks. A fallen
    // headquarters sets its flag here, which counts as a star.
    if (life != 0) continue;
    building->setDead(true);
    building->removeBlock();
    if (building->is(Category::Basement)) headquartersDown = true;
  }
}

void BattleRecordMgr::includeBuildingLifeByBid(int bid, const std::string& category, const std::string& name,
                                               int life, int lifeMax) {
  Life& entry = lives_[bid];
  // The text is built at the first entry for a bid and reused; life and lifeMax are overwritten,
  // so getBuild shows the latest state.
  if (entry.key.empty()) entry.key = buildingKey(bid, category, name);
  entry.life = life;
  entry.lifeMax = lifeMax;
}

Json::Value BattleRecordMgr::getBuild() const {
  Json::Value build(Json::objectValue);
  for (const auto& [bid, entry] : lives_) {
    build[entry.key]["life"] = std::to_string(entry.life);
    build[entry.key]["lifeMax"] = std::to_string(entry.lifeMax);
  }
  return build;
}

void BattleRecordMgr::includeBulletNumById(int bid, const std::string& category, const std::string& name,
                                           int num) {
  // The number replaces the one before, unlike the sum in includeRespByBid.
  ammo_[buildingKey(bid, category, name)]["num"] = std::to_string(num);
}

void BattleRecordMgr::includeHeroLifeById(const std::string& hid, const std::string& kind, int life,
                                          int lifeMax, int damage, int range) {
  // Entries are kept by kind, so a second hero of the same kind replaces the first, whatever its
  // hid.
  hero_[kind] = heroEntry(hid, life, lifeMax, damage, range);
}

void BattleRecordMgr::includeFheroLifeById(const std::string& hid, const std::string& kind, int life,
                                           int lifeMax, int damage, int range) {
  herof_[kind] = heroEntry(hid, life, lifeMax, damage, range);
}

void BattleRecordMgr::includeRespByBid(int bid, const std::string& category, const std::string& name,
                                       int amount) {
  Json::Value& entry = resp_[buildingKey(bid, category, name)];
  // Calls with 120 and 30 leave 150, and a negative amount adds nothing. The sum is stored as a
  // number, while life and ammunition are stored as text.
  entry = addClamped(json::toInt(entry), std::max(0, amount));
}

void BattleRecordMgr::cleanHeroLifeData() {
  // clear() empties the value but leaves it a JSON object, so the next entry can be added by key.
  hero_.clear();
  herof_.clear();
}
