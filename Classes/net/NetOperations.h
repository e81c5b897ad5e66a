// The operations of the game server, one method an action, in the words of the screens that call them. A body
// is one line over `request`; the sources are split by topic (NetOperations_battle.cpp). Those with a result
// hold the game until the reply is in, and return it; {"c": 10000} when none came.
#pragma once

#include <string>

#include "Classes/net/NetLink.h"
#include "engine/scene/Node.h"

class NetOperations : public NetLink {
 public:
  // --- Buildings
  void startBuildingIfFillRes(bool ifFillRes, bool useGold, const std::string& category,
                              const std::string& name, int bid, int x, int y);
  void startUpgradeWithCatogory(const std::string& category, const std::string& name, int bid, bool ifFillRes,
                                bool useGold);
  // The alliance pays: neither flag is sent.
  void upgradeAllianceBuilding(const std::string& category, const std::string& name, int bid, bool ifFillRes,
                               bool useGold);
  void upgradeAllBuildByType(const std::string& category, const std::string& name, int level);
  void stopUpgradeWithCatogory(const std::string& category, const std::string& name, int bid);
  void speedUpSpeedCategory(const std::string& speedCategory, const std::string& speedName, bool useGold,
                            const std::string& category, const std::string& name, int bid, int fTime);
  // As above; the server knows what is sped up.
  void speedupAllianceBuilding(const std::string& speedCategory, const std::string& speedName, bool useGold,
                               const std::string& category, const std::string& name, int bid, int fTime);
  void moveBuildWithCatogory(const std::string& category, const std::string& name, int bid, int x, int y);
  // [[bid, x, y], …], or null when nothing was chosen.
  void moveDefenseBatch(const Json::Value& moves);
  void autoMoveBuild(Json::Value record);  // {"params": {…}}, as a fight's
  void recycleBuildWithCatogory(const std::string& category, const std::string& name, int bid);
  void recycleObstacleWithCatogory(const std::string& category, const std::string& name, int bid);
  Json::Value stopRecycleObstacleWithCatogory(const std::string& category, const std::string& name, int bid);
  void addObWithBid(int bid, const std::string& kind, int x, int y);
  void repairAndubWithCatogory(const std::string& category, const std::string& name, int bid);
  void takeResourceWithCatogory(const std::string& category, const std::string& name, int bid, int amount,
                                bool critical);
  // "bid-name-amount-critical", joined by ":".
  void takeAllResource(const std::string& entries);
  void collcetResInAlliance();
  void touchTombstone();
  void sentCollectChest(int bid);
  void rebuildAllLandmine(int cost, bool ifFillRes);
  void rebuildLandmine(const std::string& name, int bid, int cost, bool ifFillRes);
  void fillAmmo(const std::string& category, const std::string& name, int bid);
  // The attack type is the one after the switch.
  void changeTowerAir(const std::string& category, const std::string& name, int bid, int attackType);
  void rmDiamondByName(const std::string& name, int bid, const std::string& attribute);
  void enhanceTowerByName(const std::string& name, int bid, const std::string& gemType, int gemLevel);
  void getBuildingAward(const std::string& category, const std::string& name, int taskId, int bid);
  void logBuildingRepeat(int fid, const std::string& logs);
  void cleanBuildingRepeat(int fid);

  // --- Army
  // The whole queue, as the building packs it; `refund` is the price of the missiles taken out of it.
  void addQueueWithInfo(int bid, const Json::Value& queue, bool first, bool ifFillRes,
                        const std::string& name);
  void addMissileQueueWithInfo(int bid, const Json::Value& queue, bool first, bool ifFillRes, int refund);
  void completeBarracksWithInfo(int bid, int fTime, const std::string& name);
  void completeMissileBaseWithInfo(int bid, int fTime);
  void trainSoldierWithInfo(const std::string& category, const std::string& name, int bid, bool ifFillRes);
  void completeTrainSoldierWithInfo(const std::string& category, const std::string& name, int bid, bool uflag,
                                    int level);
  // "replace" keeps the new attributes, "save" the old ones.
  void setSoldierAttributeIsChanged(const std::string& name, const std::string& type);
  void transformSoldierWithInfo(const std::string& name, const std::string& type, const Json::Value& locked);

  // --- Heroes
  // The server takes a hero's key as a number in some of these, as text in others.
  void recruitHero(const std::string& type, int offer, const std::string& payType, bool ifFillRes);
  void heroUpgradeWithCatogory(const std::string& type, int hid, bool useSoul, bool ifFillRes);
  void stopHeroUpgrade(const std::string& type, int hid);
  void completeHeroUpgrade(const std::string& type, int hid);
  void repairHero(const std::string& type, const std::string& hid);
  void completeHeroRepair(const std::string& type, int hid);
  void heroGoFight(const std::string& type, const std::string& hid);
  void mainHeroStandby(const std::string& type);
  void sellHero(const std::string& type, int hid);
  void smeltHero(const std::string& first, const std::string& second, const std::string& firstType,
                 const std::string& secondType);
  // The heroes given up for it: {"h1": [hid, …], "h2": […]}.
  void commanderBreakWithInfo(const std::string& type, const std::string& hid, const Json::Value& heroes);
  void useHeroXpBook(const std::string& type, int hid, const std::string& name, int num);
  void useJfUpAttr(const std::string& type, int hid, const std::string& attribute, int num);
  void requestHeroVIP(const std::string& type);
  void deployHeroInCommandCenter(const std::string& type, const std::string& hid, int place);
  void commandCenterEmptyWithPosition(int place);

  // --- Items
  void buyItemsWithInfo(const std::string& category, const std::string& name, bool gold, int num);
  void buyResourceByType(const std::string& type, const std::string& name, float percent);
  // "c" 1: bought, the new ids are at "e"[i]."addEquipment"."id".
  Json::Value buyEquipmentByInfo(bool gold, const std::string& name, int num);
  void buyDiamondByInfo(const std::string& name, bool gold, int num, int level);
  void buyBufferWithInfo(const std::string& category, const std::string& name);
  void useBufferWithInfo(const std::string& category, const std::string& name);
  void buyWorker();
  void buyMap(int mapId);
  void useMap(int mapId);
  void addProtectByInfo(const std::string& name, bool useGold);
  void addOrderByInfo(const std::string& name, bool useGold);
  void addMagicByInfo(const std::string& name, bool useGold);
  void useEquipmentByequipmentId(int equipmentId, const std::string& owner);
  void rmEquipmentByequipmentId(int equipmentId, const std::string& soldier, const std::string& attribute);
  void upgradeEquipmentByEquipmentId(int equipmentId, bool keepLevel);
  void exchangeEquipToCredit(const std::string& equipmentId);
  // Four gems become one.
  void upgradeDiamond(const std::string& first, const std::string& second, const std::string& third,
                      const std::string& fourth, int level);
  void useHeroCard(const std::string& name, const std::string& gtime, int num);
  void useHeroJfBook(const std::string& name, const std::string& gtime, int num);
  void useSoldierCard(const std::string& type, const std::string& gtime, int num);
  void useTimeCardAll(const std::string& category, const std::string& name, const std::string& gtime,
                      int num);
  // A VIP card; its category is not sent.
  void useNoTimeCardAll(const std::string& category, const std::string& name, int num);
  void throwItemCard(const std::string& category, const std::string& name);
  void throwSoldierCard(const std::string& type);

  // --- Battles: the base of the opponent, then the record of the fight
  // The first three search for an opponent. While a search is under way, a further one sends nothing; its
  // answer leads to the battle if the window that has asked last is still open by then.
  void addaDefense(Node* window = nullptr);
  void refreshRankingBattle(Node* window = nullptr);
  void addAllianceDefence(int gid, Node* window = nullptr);
  bool isSearching() const;  // for a window that is open
  // May the target be attacked now? "d": "beingAttack", "protect", "isOnline", "time".
  Json::Value getBattleIDByBuildingLife(int fid, int totalLife, bool unused, bool revenge);
  Json::Value armisbeingAttack(int fid);
  void initFriendWithFid(int fid, bool visit, bool cs, bool deleteFriend);
  void getAllianceBattlePerson(int fid, bool visit);
  void initAttackBarrierByWid(int stage);
  void initFuBenInfo(int fid, int chapter, int stage);
  void initReplayBattleWithFid(int fid, int battleId);
  void startAttackBarrierByLevel(int level);
  // The record of the fight, {"params": {…}}, gets the common parameters and is sent.
  void addBattleWithParams(Json::Value& record);
  void endBattleWithParams(Json::Value& record);
  void attackWildWithParams(Json::Value& record);
  void addAttackRecordWithAtkLevel(int level, Json::Value& record, bool won, int time, int sl, int po);
  void ArenaAddBattle(Json::Value record);
  void ArenaEndBattle(Json::Value record);
  void addRankingBattleWithParams(Json::Value& record);
  void endRankingBattleWithParams(Json::Value& record);
  void addFuBenBattle(Json::Value record);
  void endFuBenBattle(Json::Value record);
  void addjuntuanBattle(Json::Value record);
  void endjuntuanBattle(Json::Value record);
  void exitBattleWithParams(Json::Value& record);
  void exitBattleWithoutThrowSoldier();  // the last opponent was left before anything was dropped
  void getAttackLogs();

  // --- Alliance
  void getAllianceLogs();
  Json::Value askForOwnAlliance();  // the same; the game waits for the answer
  void getAllianceInfo(int gid);
  // The alliances found are at "d".
  Json::Value searchAllianceWithInfo(const std::string& name);
  void createAllianceWithInfo(const std::string& name, int pic, const std::string& description, int type,
                              int np, bool ifFillRes);
  Json::Value editAllianceWithInfo(const std::string& name, int pic, const std::string& description, int type,
                                   int np);
  void joinedAlliance(int gid, const std::string& name);
  void applyJoinedAlliance(int gid, const std::string& message, const std::string& name);
  void leaveAlliance();
  void acceptJoinAlliance(int member);
  void refuseJoinAlliance(int member);
  void kickAllianceMember(int member);
  void appointToMember(int member);
  void appointmentAsOfficial(int member);
  void appointmentAsPresident(int member);
  void applyForSoldier(const std::string& message);
  // {"c3": {"7": 1}}: one soldier of kind 3, level 7.
  void sendDonateBastion(const Json::Value& troops, int member);
  void getAllianceInfoMessage();
  void checketIsHaveNewMessage();
  // `attacked`: the own base was; false for an attack of one's own.
  void shareVio(int battleId, int target, bool attacked);
  void getAllianceRevengeActivity();

  // --- Alliance war, instance, base and technology
  void allianceBattleSignUp();
  void getAllianceBattle();
  void refreshAllianceBattle();
  // As sendDonateBastion, while the alliance war is on.
  void contributeAllianceSoldier(const Json::Value& troops, int member);
  void getAllianceBattleByeReward();
  void getAllianceBattleReport();
  void getalliancebaseInfo();
  Json::Value askForAllianceBase();  // the same; the game waits for the answer
  void signUpFuben();
  void getAllianceInstance();
  void sendbuyFubenMp(int num);
  void sendspeedFubenSt();
  void sendexchangeFubenReward(int type, int tid, int num);
  void getExpeditionInfo();
  void allianceDonate(int tid, int num);
  void researchAllianceSkill(const std::string& skill);
  void researchAllianceSkillSpeedUp();
  void requestSignUpFuben(const Json::Value& reply);  // of "fun.signUpFuben"

  // --- Events, rewards, contests and the guide
  void completeDailyTask(int task);
  void getDailyTaskReward(int task);
  void getAchievementAwardWithId(const std::string& achievement);
  void getDailyAward(const std::string& day, int rid);
  void getDailyBoxAward(int box);
  void getNewAward(const std::string& reward);
  void getSystemReward(const std::string& aid, const std::string& tid);
  void consumeRequeset();
  void getConsume(const std::string& aid, const std::string& tid);
  void getChestInfo();
  void sentChestAward();
  void getAdvancedBattlefieldInfo();
  // Kinds: 0 the list, 1 sign up, 2 buy `value` attempts, 3 end the cool-down, 4 the reward `value`.
  void sendInitArenaRanking(int value, int kind);
  void getIndividualInfo();
  void getQualifyingInfo();
  void getSchedule();
  void getIndividualRewardData();
  void getIndividualReward();
  void getHallOfFameInfo();
  void getVipDailyReward();
  void guideStepRecord(int step);
  void guideRecord(int task);
  void jumpNewtask();
  void completeFunStepGuide(const std::string& type, int cid);

  // --- Notices, other players, the account and rankings
  void getNotice();
  void readNoticeAlready();
  void getFriendsInfo(const Json::Value& ids, bool withType);
  void mevvoInviteFriend(const std::string& fid);
  void shieldInvite(const std::string& type);
  void reportPeopleWithMessage(const std::string& text, int sender, int time);
  void shieldPlayerWithFid(int sender);
  void deleteAccount();
  void renamedRequeset(const std::string& name, bool isNewTask);
  void changeNameRequest(const std::string& name);
  void setCountry(int country);
  void cdkeyRequeset(const std::string& code);
  void getShareFeedAward();
  void sendErrorLog(const std::string& type, const std::string& logs);
  void getPersonRankingInfo();
  void getAllianceRankingInfo();
  void getAllRankingInfo();

 protected:
  struct Search {
    std::string action;
    WeakPtr<Node> window;
  } search_;  // the last one

 private:
  void search(const char* action, Node* window, Parameters parameters = {});

  int rival_ = 0;  // the alliance against which an opponent was searched last
};
