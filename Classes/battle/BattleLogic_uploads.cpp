// What the server is told while the battle runs, and at its end. The server reads some numbers as texts and
// some as numbers; each stands here as it expects it.
#include <algorithm>

#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/battle/BattleLogic.h"
#include "Classes/battle/BattleReplayMgr.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/RewardRoom.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/battle/CommandUI.h"

namespace {

// Elements of an initializer_list are const, so without `mutable` the move in with() would
// silently copy. A moved value is spent: a list of members serves one call.
struct Member {
  const char* key;
  mutable Json::Value value;  // a list of members only lends them, and some are too large for copies
};
using Members = std::initializer_list<Member>;
using Numbers = DropTally::Numbers;

// Takes the object by value, so callers can move a large one in. A key already there is
// overwritten by the member's value.
Json::Value with(Json::Value object, Members members) {
  for (const Member& member : members) object[member.key] = std::move(member.value);
  return object;
}
Json::Value objectOf(Members members) { return with(Json::objectValue, members); }

template <class Answer>
Answer ofAttacker(Answer (NetAccount::*get)() const) {
  return ask(currentAccount(true), get);
}
template <class Answer>
Answer ofDefender(Answer (NetAccount::*get)() const) {
  return ask(currentAccount(false), get);
}

Json::Value allianceOf(const Json::Value& info) {
  return objectOf(
      {{"id", json::get(info, "id")}, {"name", json::get(info, "name")}, {"pic", json::get(info, "pic")}});
}

Json::Value attributesOf(const DropTally& troops) {
  const SoldierConfig* roster = currentSoldierConfig(true);
  Json::Value attributes(Json::objectValue);
  // A kind missing from the roster gets no entry; without a roster the object stays empty.
  for (const auto& [key, count] : troops.counts())
    if (const SoldierModel* model = roster ? roster->getSoldierModelWithName(count.kind) : nullptr)
      attributes[key] = objectOf({{"d", model->getRealDamage()},
                                  {"df", model->getRealDefense()},
                                  {"l", model->getRealLife()},
                                  {"s", model->getAtkSpeed()},
                                  {"r", model->getAtkRange()},
                                  {"ms", model->getSpeed()}});
  return attributes;
}

Json::Value withRcCapacities(Json::Value object) {
  return with(std::move(object), {{"isGhostShowRc", ofDefender(&NetAccount::getMaxRc)},
                                  {"isAttackShowRc", ofAttacker(&NetAccount::getMaxRc)}});
}

// The attacker earns experience for the metal and oil that he has room for.
double experienceFor(const Resources& loot) {
  constexpr double kPerUnit = 0.005;
  double kept = 0;
  // With 1000 ra and 600 rb robbed and room for 400 and 2000, 400 + 600 count, which gives 5. The
  // third resource earns nothing.
  for (const Resource resource : {Resource::ra, Resource::rb})
    kept += std::min(loot[resource], roomAtHome(resource));
  return kept * kPerUnit;
}

}  // namespace

// The order is fixed: packUpload reads the tallies of this interval, then cleanData empties them.
// Cleaning first would lose the drops, and not cleaning would send them twice. A replay tells the
// server nothing.
void BattleLogic::logicIsMissTime(bool force) {
  constexpr int kSecondsBetweenUploads = 15;
  if (CommandUI::getIsReplay()) return;
  if (!force) {
    // Subtracted in 64 bits, so that no pair of times can overflow.
    if (int64_t{serverTime()} - lastUploadTime_ < kSecondsBetweenUploads) return;
    // A forced upload leaves this time as it is, so it doesn't put off the next regular one.
    lastUploadTime_ = serverTime();
  }
  Json::Value record;
  record["params"] = packUpload();
  rowOf(mode_).sendUpload(record);
  cleanData();
}

// The mode's row picks the layout. A mode with none of its own gets the full upload, the one with
// the replay and the places of the fallen.
Json::Value BattleLogic::packUpload() {
  switch (rowOf(mode_).upload) {
    case BattleModeRow::Upload::Wild:
      return attackWildLogic();
    case BattleModeRow::Upload::Arena:
      return addArenaRankingBattle();
    case BattleModeRow::Upload::Contest:
      return addAttackRankingBattle();
    default:
      return addBattleLogic();
  }
}

// Starts the next interval. soldiersTotal_ and the record's loot are not touched, since they run
// through the whole battle; what has been told of the loot is kept instead, and the next upload
// sends the difference: 500 told and 800 now makes 300.
void BattleLogic::cleanData() {
  firstUpload_ = allianceTroopsIn_ = false;
  soldiersDelta_.clear();
  missilesDelta_.clear();
  // Removes the entries but leaves an array, so the next place goes to index 0 again.
  tomb_.clear();
  record_->cleanBuildingLifeData();
  record_->cleanHeroLifeData();
  record_->cleanResP();
  storageLootSent_ = record_->storageLoot;
  bastionLootSent_ = record_->bastionLoot;
}

// The part that all uploads have in common.
Json::Value BattleLogic::packDrops() const {
  // The drops cover the time since the last upload, while dPert and bf tell how the whole battle
  // stands.
  return objectOf({{"bastion", allianceTroopsIn_},
                   {"soilder", soldiersDelta_.toJson(Numbers::AsText)},
                   {"Attribute", attributesOf(soldiersDelta_)},
                   {"hero", record_->getHero()},
                   {"herof", record_->getHerof()},
                   {"missile", missilesDelta_.toJson(Numbers::AsText)},
                   {"dPert", record_->dPert()},
                   {"bf", record_->headquartersDown}});
}

Json::Value BattleLogic::packAgainstPlayer() const {
  return with(packDrops(), {{"target", targetId_}, {"battleId", battleId_}});
}

// What the full upload and the end both say. The player may close the game before the end, so that each
// upload tells how the battle would end now; and the last upload may be lost.
Json::Value BattleLogic::withOutcome(Json::Value params) const {
  const DvGM* game = DvGM::shared();
  // The stamp goes along only while the multiplier is above 1; otherwise the key is missing.
  if (game->getresouseMultiple() > 1) params["firstPvp"] = NetAPI::shareInstance()->getLoginStamp();
  if (game->getrankMultiple() > 1) params["pvpSt"] = NetAPI::shareInstance()->getLoginStamp();
  return with(std::move(params), {{"log", logData()},
                                  {"ml", ofAttacker(&NetAccount::getLevel)},
                                  {"fl", ofDefender(&NetAccount::getLevel)},
                                  {"cupnum", cupNum()},
                                  {"rank", warPoints()},
                                  {"fcId", game->getRevengeId()}});
}

Json::Value BattleLogic::packMergeRes() const {
  return (record_->storageLoot - storageLootSent_).toJsonTexts();
}
Json::Value BattleLogic::packMergeResa() const {
  return (record_->bastionLoot - bastionLootSent_).toJsonTexts();
}

Json::Value BattleLogic::addBattleLogic() {
  // Built from the inside out: the drops, the opponent, the outcome and the capacities, then what
  // only this layout has. Pack it once for each upload, because takeExperience counts its answer
  // as told.
  Json::Value params = with(withRcCapacities(withOutcome(packAgainstPlayer())),
                            {{"ammof", record_->getAmmo()},
                             {"res", (record_->storageLoot - storageLootSent_).toJson()},
                             {"resp", record_->getResp()},
                             {"resa", packMergeResa()},
                             {"tflag", 0},
                             {"ifFirst", firstUpload_},
                             {"ranklost", warPointsOfDefender()},
                             {"build", record_->getBuild()},
                             {"tomb", tomb_},
                             {"dlife", record_->damageDealt},
                             {"addXP", takeExperience()},
                             {"fbastion", Json::objectValue}});
  // The replay learns the damage, in whole per cent, before it is turned into Json.
  BattleReplayMgr::setMaxDp(truncated(record_->dPert() * 100));
  params["replay"] = BattleReplayMgr::getReplayJson();
  Soldiers::getAllianceDieSoldierJson(params);
  if (DvGM::shared()->getIsAllianceRevenge()) params["tcmpfc"] = true;
  // The total life belongs to the first upload alone; cleanData drops the flag.
  if (firstUpload_) params["allBuildingLife"] = record_->totalLife;
  return params;
}

// Divides the running total, not each part, so that no remainder is lost. At 100 life for a point,
// 250 destroyed give 2; at 420 in all the total is 4 and the answer 2, as 2 were told before.
// Without a rate above 0 nothing is earned, which also avoids a division by 0.
int BattleLogic::takeExperience() {
  const int lifePerPoint = DvGM::shared()->getBattleXpVar();
  const int earned = lifePerPoint > 0 ? record_->destroyedLife / lifePerPoint : 0;
  return earned - std::exchange(xpSent_, earned);
}

Json::Value BattleLogic::attackWildLogic() const {
  return with(packDrops(), {{"resource", packMergeRes()},
                            {"resourcea", packMergeResa()},
                            {"tflag", 0},
                            {"isFirst", firstUpload_},
                            {"level", attackLevel_}});
}

Json::Value BattleLogic::addArenaRankingBattle() const {
  return with(packAgainstPlayer(), {{"no", DvGM::shared()->getArenaRankingstr()}});
}

// Serves both as the regular upload and as the final message of endAttackRankintBattle.
Json::Value BattleLogic::addAttackRankingBattle() const {
  return with(packAgainstPlayer(), {{"vs", DvGM::shared()->getQualifying()}});
}

// Both players' logs show this. A key with "dm" speaks of the defender, except for the VIP level and the sign
// of the level, where it is the attacker.
Json::Value BattleLogic::logData() const {
  const DvGM* game = DvGM::shared();
  // `ranklost` holds the attacker's points with the boost; withOutcome sends them as `rank`
  // without it, and the log's own `rank` further down is the defender's.
  const Json::Value points = objectOf({{"ranklost", pay_.boosted(warPoints())},
                                       {"attackerRank", ofAttacker(&NetAccount::getWarpoint)},
                                       {"beAttackRank", ofDefender(&NetAccount::getWarpoint)},
                                       {"boxnum", record_->boxnum},
                                       {"isbox", game->getIsboxActivities()}});
  return withRcCapacities(objectOf(
      {{"s", soldiersTotal_.toJson(Numbers::AsInts)},
       {"missile", missilesDelta_.toJson(Numbers::AsText)},
       {"d", record_->dPert()},
       {"pvpActive", objectOf({{"p1", game->getresouseMultiple()}, {"p2", game->getrankMultiple()}})},
       {"credit", record_->creditByDamagePert(record_->dPert())},
       {"res", logRes()},
       {"cupnum", cupNum()},
       {"thrower", 0},
       {"rank", warPointsOfDefender()},
       {"params", points},
       {"bf", record_->headquartersDown},
       {"lv", ofAttacker(&NetAccount::getLevel)},
       {"dmlv", ofDefender(&NetAccount::getLevel)},
       {"alliance", allianceOf(ofAttacker(&NetAccount::getAllianceInfo))},
       {"dmalliance", allianceOf(ofDefender(&NetAccount::getAllianceInfo))},
       {"dmVipLv", ofAttacker(&NetAccount::getVipLevel)},
       {"dmLvSymbol", ofAttacker(&NetAccount::getLevelIconType)},
       {"vipLv", ofDefender(&NetAccount::getVipLevel)},
       {"lvSymbol", ofDefender(&NetAccount::getLevelIconType)}}));
}

Json::Value BattleLogic::logRes() const {
  // The most that could be had is what was taken plus what is still on offer. Only the loot itself
  // is boosted.
  const Resources most = getMaxLoot();
  return with(pay_.boosted(record_->loot()).toJson(),
              {{"maxra", most.ra}, {"maxrb", most.rb}, {"maxrc", most.rc}});
}

void BattleLogic::endBattleByExit(bool exit) {
  if (CommandUI::getIsReplay()) return;
  // What has happened since the last upload must go out first: the end message carries the outcome
  // and its log, but neither the replay nor the places of the fallen.
  logicIsMissTime(true);
  Json::Value record;
  record["params"] = withOutcome(objectOf({{"shadow", Json::objectValue},
                                           {"dPert", record_->dPert()},
                                           {"bf", record_->headquartersDown},
                                           {"fid", targetId_},
                                           {"battleId", battleId_},
                                           {"exit", exit},
                                           {"level", attackLevel_},
                                           {"s", serverTime() - BattleStartTime_},
                                           {"xp", experienceFor(record_->loot())}}));
  // A mode without its own sender for the end falls through to the common attack record, which is
  // also told whether everything was destroyed.
  if (const BattleModeRow::Send sendEnd = rowOf(mode_).sendEnd) return sendEnd(record);
  NetAPI::shareInstance()->addAttackRecordWithAtkLevel(attackLevel_, record, record_->dPert() == 1,
                                                       serverTime() - BattleStartTime_, 0, 0);
}

void BattleLogic::endAttackRankintBattle() {
  logicIsMissTime(true);
  Json::Value record;
  // Packed after the forced upload has emptied the tallies, so this message repeats the final
  // damage without the drops.
  record["params"] = addAttackRankingBattle();
  NetAPI::shareInstance()->endRankingBattleWithParams(record);
}

void BattleLogic::endArenaRankingBattle() {
  logicIsMissTime(true);
  // Carries no numbers itself; the upload before it has told them.
  NetAPI::shareInstance()->ArenaEndBattle(Json::Value());
}
