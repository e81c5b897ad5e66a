// Every operation sends its exact action, parameter names and types through the real envelope.
#include <gtest/gtest.h>
#include <unistd.h>

#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/net/NetAPI.h"
#include "backend/Backend.h"
#include "engine/system/Files.h"
#include "engine/system/HttpClient.h"

namespace {

// One call and what the server must receive for it. It is a plain aggregate, so the later test can
// write a row in place, between braces, when the result depends on the state of the game.
struct Operation {
  // Not unique: user.speedUp is sent by two different operations, and active.getA229Details by one
  // operation with two different arguments. Don't use it as a key.
  const char* action;
  // A plain function pointer, so only lambdas that capture nothing fit. Whatever a call needs
  // besides the NetAPI has to come from a global, such as list, record or the shared DvGM.
  void (*call)(NetAPI& net);
  // Written without the outer braces, which expect() adds: "bid":1 becomes {"bid":1}, and an empty
  // text becomes {}, meaning that no parameter of its own is sent. The order of the members is
  // free, because Json::Value keeps them sorted by name. The types are not free: true and 1 are
  // different here.
  const char* parameters;  // the members of "params", without those that every request carries
};

// Arguments tell their place: 3 or "t3" is the third. Truth values alternate.
const Json::Value list = json::parse(R"(["x"])");
// Not const, and rebuilt by expect(), so whatever a call does to it can't reach the next row.
// Operations that take a record send the members of its "params", here "r", next to their own:
// addAttackRecordWithAtkLevel sends "r" together with level, result, time, sl and po.
Json::Value record;  // {"params": {"r": 7}} before each call

// Since arguments tell their place, a row shows at once which of them are swapped, renamed or not
// sent. upgradeAllianceBuilding leaves out its two flags, useNoTimeCardAll its first text and
// joinedAlliance its second argument. Other operations add fixed values, such as
// "category":"landmine" in rebuildLandmine, or translate: the flag of buyItemsWithInfo becomes
// "payType":"gold". The second argument of sendInitArenaRanking chooses the action: 4 sends
// "tid":7, 2 sends "num":7, and the others leave the 7 out.
const Operation kOperations[] = {
    {"user.startBuild", [](NetAPI& net) { net.startBuildingIfFillRes(true, false, "t3", "t4", 5, 6, 7); },
     R"("ifFillRes":true,"useGold":false,"catogory":"t3","name":"t4","bid":5,"x":6,"y":7)"},
    {"user.startUpgrade", [](NetAPI& net) { net.startUpgradeWithCatogory("t1", "t2", 3, true, false); },
     R"("catogory":"t1","name":"t2","bid":3,"ifFillRes":true,"useGold":false)"},
    {"alliance.upgradeAllianceBuild",
     [](NetAPI& net) { net.upgradeAllianceBuilding("t1", "t2", 3, true, false); },
     R"("catogory":"t1","name":"t2","bid":3)"},
    {"user.upgradeAllBuildByType", [](NetAPI& net) { net.upgradeAllBuildByType("t1", "t2", 3); },
     R"("catogory":"t1","name":"t2","aimLv":3)"},
    {"user.stopUpgrade", [](NetAPI& net) { net.stopUpgradeWithCatogory("t1", "t2", 3); },
     R"("catogory":"t1","name":"t2","bid":3)"},
    {"user.speedUp", [](NetAPI& net) { net.speedUpSpeedCategory("t1", "t2", true, "t4", "t5", 6, 7); },
     R"("speedCategory":"t1","speedName":"t2","useGold":true,"catogory":"t4","name":"t5","bid":6,"fTime":7)"},
    {"alliance.speedAllianceUpgrade",
     [](NetAPI& net) { net.speedupAllianceBuilding("t1", "t2", true, "t4", "t5", 6, 7); },
     R"("useGold":true,"catogory":"t4","name":"t5","bid":6)"},
    {"user.moveBuild", [](NetAPI& net) { net.moveBuildWithCatogory("t1", "t2", 3, 4, 5); },
     R"("catogory":"t1","name":"t2","bid":3,"x":4,"y":5)"},
    {"user.moveDefenseBatch", [](NetAPI& net) { net.moveDefenseBatch(list); }, R"("move":["x"])"},
    {"fun.autoMoveBuild", [](NetAPI& net) { net.autoMoveBuild(record); }, R"("r":7)"},
    {"user.recycle", [](NetAPI& net) { net.recycleBuildWithCatogory("t1", "t2", 3); },
     R"("catogory":"t1","name":"t2","bid":3)"},
    {"user.recycleObstacle", [](NetAPI& net) { net.recycleObstacleWithCatogory("t1", "t2", 3); },
     R"("catogory":"t1","name":"t2","bid":3)"},
    {"user.stopRecycleObstacle", [](NetAPI& net) { net.stopRecycleObstacleWithCatogory("t1", "t2", 3); },
     R"("catogory":"t1","name":"t2","bid":3)"},
    {"user.addObstacle", [](NetAPI& net) { net.addObWithBid(1, "t2", 3, 4); },
     R"("bid":1,"type":"t2","x":3,"y":4)"},
    {"user.repairAndub", [](NetAPI& net) { net.repairAndubWithCatogory("t1", "t2", 3); },
     R"("catogory":"t1","name":"t2","bid":3)"},
    {"user.takeResource", [](NetAPI& net) { net.takeResourceWithCatogory("t1", "t2", 3, 4, true); },
     R"("catogory":"t1","name":"t2","bid":3,"res":4,"crit":true)"},
    {"user.takeResourceAll", [](NetAPI& net) { net.takeAllResource("t1"); }, R"("b":"t1")"},
    {"active.getA245Jingli", [](NetAPI& net) { net.collcetResInAlliance(); }, ""},
    {"user.recycleTombstone", [](NetAPI& net) { net.touchTombstone(); }, ""},
    {"user.recycleBox", [](NetAPI& net) { net.sentCollectChest(1); }, R"("bid":1)"},
    {"user.fillAllLandmine", [](NetAPI& net) { net.rebuildAllLandmine(1, true); },
     R"("res":1,"ifFillRes":true)"},
    {"user.fillLandmine", [](NetAPI& net) { net.rebuildLandmine("t1", 2, 3, true); },
     R"("name":"t1","bid":2,"res":3,"ifFillRes":true,"category":"landmine")"},
    {"user.fillAmmo", [](NetAPI& net) { net.fillAmmo("t1", "t2", 3); },
     R"("catogory":"t1","name":"t2","bid":3)"},
    {"user.changeAir", [](NetAPI& net) { net.changeTowerAir("t1", "t2", 3, 4); },
     R"("catogory":"t1","name":"t2","bid":3,"air":4)"},
    {"user.rmDiamond", [](NetAPI& net) { net.rmDiamondByName("t1", 2, "t3"); },
     R"("name":"t1","bid":2,"attrIndex":"t3")"},
    {"user.enhanceTower", [](NetAPI& net) { net.enhanceTowerByName("t1", 2, "t3", 4); },
     R"("name":"t1","bid":2,"dtype":"t3","dlevel":4)"},
    {"active.getA104Build", [](NetAPI& net) { net.getBuildingAward("t1", "t2", 3, 4); },
     R"("catogory":"t1","name":"t2","tid":3,"bid":4)"},
    {"fun.logBuildingRepeat", [](NetAPI& net) { net.logBuildingRepeat(1, "t2"); }, R"("fid":1,"logs":"t2")"},
    {"fun.test", [](NetAPI& net) { net.cleanBuildingRepeat(1); }, R"("fid":1)"},
    {"user.addQueue", [](NetAPI& net) { net.addQueueWithInfo(1, list, true, false, "t5"); },
     R"("bid":1,"qn":["x"],"f":true,"ifFillRes":false,"name":"t5")"},
    {"user.addMissileQueue", [](NetAPI& net) { net.addMissileQueueWithInfo(1, list, true, false, 5); },
     R"("bid":1,"qn":["x"],"f":true,"ifFillRes":false,"res":5)"},
    {"user.speedUp", [](NetAPI& net) { net.completeBarracksWithInfo(1, 2, "t3"); },
     R"("name":"t3","bid":1,"fTime":2,"catogory":"barracks","speedCategory":"completeSpeedUp","speedName":"c","useGold":true)"},
    {"user.finishMissile", [](NetAPI& net) { net.completeMissileBaseWithInfo(1, 2); },
     R"("bid":1,"fTime":2,"useGold":true)"},
    {"user.trainSoilder", [](NetAPI& net) { net.trainSoldierWithInfo("t1", "t2", 3, true); },
     R"("catogory":"t1","name":"t2","bid":3,"ifFillRes":true,"uflag":false)"},
    {"user.completeTrainSoilder",
     [](NetAPI& net) { net.completeTrainSoldierWithInfo("t1", "t2", 3, true, 5); },
     R"("catogory":"t1","name":"t2","bid":3,"uflag":true,"level":5)"},
    {"user.setSoildersAttribute", [](NetAPI& net) { net.setSoldierAttributeIsChanged("t1", "t2"); },
     R"("name":"t1","type":"t2","catogory":"soilders")"},
    {"user.changeSoildersAttribute", [](NetAPI& net) { net.transformSoldierWithInfo("t1", "t2", list); },
     R"("name":"t1","type":"t2","lock":["x"],"catogory":"soilders")"},
    {"hero.recruitHero", [](NetAPI& net) { net.recruitHero("t1", 2, "t3", true); },
     R"("type":"t1","tid":2,"payType":"t3","ifFillRes":true)"},
    {"hero.startUpgrade", [](NetAPI& net) { net.heroUpgradeWithCatogory("t1", 2, true, false); },
     R"("type":"t1","hid":2,"useSoul":true,"ifFillRes":false)"},
    {"hero.stopUpgrade", [](NetAPI& net) { net.stopHeroUpgrade("t1", 2); }, R"("type":"t1","hid":2)"},
    {"hero.completeUpgrade", [](NetAPI& net) { net.completeHeroUpgrade("t1", 2); }, R"("type":"t1","hid":2)"},
    {"hero.startRepair", [](NetAPI& net) { net.repairHero("t1", "t2"); }, R"("type":"t1","hid":"t2")"},
    {"hero.completeRepair", [](NetAPI& net) { net.completeHeroRepair("t1", 2); }, R"("type":"t1","hid":2)"},
    {"hero.goOutToFight", [](NetAPI& net) { net.heroGoFight("t1", "t2"); }, R"("type":"t1","hid":"t2")"},
    {"hero.standBy", [](NetAPI& net) { net.mainHeroStandby("t1"); }, R"("type":"t1")"},
    {"hero.sellHero", [](NetAPI& net) { net.sellHero("t1", 2); }, R"("type":"t1","hid":2)"},
    {"hero.smeltHero", [](NetAPI& net) { net.smeltHero("t1", "t2", "t3", "t4"); },
     R"("tid1":"t1","tid2":"t2","type1":"t3","type2":"t4")"},
    {"hero.breakHero", [](NetAPI& net) { net.commanderBreakWithInfo("t1", "t2", list); },
     R"("type":"t1","hid":"t2","ids":["x"])"},
    {"hero.useHeroXpBook", [](NetAPI& net) { net.useHeroXpBook("t1", 2, "t3", 4); },
     R"("type":"t1","hid":2,"name":"t3","num":4)"},
    {"hero.useJfUpAttr", [](NetAPI& net) { net.useJfUpAttr("t1", 2, "t3", 4); },
     R"("type":"t1","hid":2,"attr":"t3","num":4)"},
    {"hero.getVipHeroWindow", [](NetAPI& net) { net.requestHeroVIP("t1"); }, R"("type":"t1")"},
    {"hero.deployHeroInCC", [](NetAPI& net) { net.deployHeroInCommandCenter("t1", "t2", 3); },
     R"("type":"t1","hid":"t2","po":3)"},
    {"hero.emptyCCByPo", [](NetAPI& net) { net.commandCenterEmptyWithPosition(1); }, R"("po":1)"},
    {"user.buyItem", [](NetAPI& net) { net.buyItemsWithInfo("t1", "t2", true, 4); },
     R"("catogory":"t1","name":"t2","payType":"gold","num":4)"},
    {"user.buyResource", [](NetAPI& net) { net.buyResourceByType("t1", "t2", 0.25f); },
     R"("type":"t1","name":"t2","percent":0.25)"},
    {"user.buyEquipment", [](NetAPI& net) { net.buyEquipmentByInfo(true, "t2", 3); },
     R"("payType":"gold","name":"t2","num":3)"},
    {"user.buyDiamond", [](NetAPI& net) { net.buyDiamondByInfo("t1", true, 3, 4); },
     R"("name":"t1","payType":"gold","num":3,"level":4)"},
    {"user.buyBuff", [](NetAPI& net) { net.buyBufferWithInfo("t1", "t2"); },
     R"("category":"t1","name":"t2")"},
    {"user.useBuff", [](NetAPI& net) { net.useBufferWithInfo("t1", "t2"); },
     R"("category":"t1","name":"t2")"},
    {"user.buyWorker", [](NetAPI& net) { net.buyWorker(); }, ""},
    {"user.buyMap", [](NetAPI& net) { net.buyMap(1); }, R"("mapId":1)"},
    {"user.useMap", [](NetAPI& net) { net.useMap(1); }, R"("mapId":1)"},
    {"user.buyProtect", [](NetAPI& net) { net.addProtectByInfo("t1", true); },
     R"("name":"t1","useGold":true)"},
    {"user.buyOrder", [](NetAPI& net) { net.addOrderByInfo("t1", true); }, R"("name":"t1","useGold":true)"},
    {"user.buyMagic", [](NetAPI& net) { net.addMagicByInfo("t1", true); }, R"("name":"t1","useGold":true)"},
    {"user.useEquipment", [](NetAPI& net) { net.useEquipmentByequipmentId(1, "t2"); },
     R"("equipmentId":1,"owner":"t2")"},
    {"user.rmEquipment", [](NetAPI& net) { net.rmEquipmentByequipmentId(1, "t2", "t3"); },
     R"("equipmentId":1,"soilderType":"t2","attrType":"t3")"},
    {"user.upgradeEquipment", [](NetAPI& net) { net.upgradeEquipmentByEquipmentId(1, true); },
     R"("equipmentId":1,"keepEquipLevel":true)"},
    {"user.exchangeEquipToCredit", [](NetAPI& net) { net.exchangeEquipToCredit("t1"); },
     R"("equipmentId":"t1")"},
    {"user.upgradeDiamond", [](NetAPI& net) { net.upgradeDiamond("t1", "t2", "t3", "t4", 5); },
     R"("firstType":"t1","secondType":"t2","thirdType":"t3","fourthType":"t4","level":5)"},
    {"hero.useHeroCard", [](NetAPI& net) { net.useHeroCard("t1", "t2", 3); },
     R"("name":"t1","gtime":"t2","num":3)"},
    {"hero.useHeroJfBook", [](NetAPI& net) { net.useHeroJfBook("t1", "t2", 3); },
     R"("name":"t1","gtime":"t2","num":3)"},
    {"user.useSoilderCard", [](NetAPI& net) { net.useSoldierCard("t1", "t2", 3); },
     R"("type":"t1","gtime":"t2","num":3)"},
    {"user.useSpecialCard", [](NetAPI& net) { net.useTimeCardAll("t1", "t2", "t3", 4); },
     R"("catogory":"t1","name":"t2","gtime":"t3","num":4)"},
    {"user.useVipCard", [](NetAPI& net) { net.useNoTimeCardAll("t1", "t2", 3); }, R"("name":"t2","num":3)"},
    {"hero.deleteSpecialCardOutDate", [](NetAPI& net) { net.throwItemCard("t1", "t2"); },
     R"("catogory":"t1","name":"t2")"},
    {"user.deleteSoilderCardOutDate", [](NetAPI& net) { net.throwSoldierCard("t1"); }, R"("type":"t1")"},
    {"user.refreshBattle", [](NetAPI& net) { net.addaDefense(); }, ""},
    {"fun.freshRankingBattle", [](NetAPI& net) { net.refreshRankingBattle(); }, ""},
    {"alliance.refreshBattle", [](NetAPI& net) { net.addAllianceDefence(1); }, R"("gid":1)"},
    {"user.isOnline", [](NetAPI& net) { net.getBattleIDByBuildingLife(1, 2, true, false); },
     R"("fid":1,"totalLife":2,"isrevenge":false)"},
    {"user.isArmOnline", [](NetAPI& net) { net.armisbeingAttack(1); },
     R"("fid":1,"totalLife":0,"isrevenge":0)"},
    {"fun.initArmFriend", [](NetAPI& net) { net.getAllianceBattlePerson(1, true); },
     R"("fid":1,"ifViewFriend":true)"},
    {"user.initAttackBarrier", [](NetAPI& net) { net.initAttackBarrierByWid(1); }, R"("wid":1)"},
    {"fun.initFubenInfo", [](NetAPI& net) { net.initFuBenInfo(1, 2, 3); }, R"("fid":1,"cid":2,"sid":3)"},
    {"user.replayBattle", [](NetAPI& net) { net.initReplayBattleWithFid(1, 2); }, R"("fid":1,"battleId":2)"},
    {"user.startAttackBarrier", [](NetAPI& net) { net.startAttackBarrierByLevel(1); }, R"("level":1)"},
    {"user.addBattle", [](NetAPI& net) { net.addBattleWithParams(record); }, R"("r":7)"},
    {"user.endBattle", [](NetAPI& net) { net.endBattleWithParams(record); }, R"("r":7)"},
    {"user.attackWild", [](NetAPI& net) { net.attackWildWithParams(record); }, R"("r":7)"},
    {"user.addAttackRecord", [](NetAPI& net) { net.addAttackRecordWithAtkLevel(1, record, true, 4, 5, 6); },
     R"("level":1,"result":true,"time":4,"sl":5,"po":6,"r":7)"},
    {"fun.addJingjiBattle", [](NetAPI& net) { net.ArenaAddBattle(record); }, R"("r":7)"},
    {"fun.endJingjiBattle", [](NetAPI& net) { net.ArenaEndBattle(record); }, R"("r":7)"},
    {"fun.addRankingBattle", [](NetAPI& net) { net.addRankingBattleWithParams(record); }, R"("r":7)"},
    {"fun.endRankingBattle", [](NetAPI& net) { net.endRankingBattleWithParams(record); }, R"("r":7)"},
    {"fun.addFubenBattle", [](NetAPI& net) { net.addFuBenBattle(record); }, R"("r":7)"},
    {"fun.endFubenBattle", [](NetAPI& net) { net.endFuBenBattle(record); }, R"("r":7)"},
    {"fun.addjuntuanBattle", [](NetAPI& net) { net.addjuntuanBattle(record); }, R"("r":7)"},
    {"fun.endjuntuanBattle", [](NetAPI& net) { net.endjuntuanBattle(record); }, R"("r":7)"},
    {"user.exitBattle", [](NetAPI& net) { net.exitBattleWithParams(record); }, R"("r":7)"},
    {"user.getAttacklogs", [](NetAPI& net) { net.getAttackLogs(); }, ""},
    {"alliance.initAlliance", [](NetAPI& net) { net.getAllianceLogs(); }, ""},
    {"alliance.getAllianceInfo", [](NetAPI& net) { net.getAllianceInfo(1); }, R"("gid":1)"},
    {"alliance.findAlliance", [](NetAPI& net) { net.searchAllianceWithInfo("t1"); }, R"("name":"t1")"},
    {"alliance.createAlliance", [](NetAPI& net) { net.createAllianceWithInfo("t1", 2, "t3", 4, 5, true); },
     R"("name":"t1","pic":2,"desc":"t3","atype":4,"np":5,"ifFillRes":true)"},
    {"alliance.modAllianceInfo", [](NetAPI& net) { net.editAllianceWithInfo("t1", 2, "t3", 4, 5); },
     R"("name":"t1","pic":2,"desc":"t3","atype":4,"np":5)"},
    {"alliance.joinAlliance", [](NetAPI& net) { net.joinedAlliance(1, "t2"); }, R"("gid":1)"},
    {"alliance.joinAlliance", [](NetAPI& net) { net.applyJoinedAlliance(1, "t2", "t3"); },
     R"("gid":1,"msg":"t2")"},
    {"alliance.exitAlliance", [](NetAPI& net) { net.leaveAlliance(); }, ""},
    {"alliance.acceptJoinAlliance", [](NetAPI& net) { net.acceptJoinAlliance(1); }, R"("targetuser":1)"},
    {"alliance.refuseJoinAlliance", [](NetAPI& net) { net.refuseJoinAlliance(1); }, R"("targetuser":1)"},
    {"alliance.kickAllianceMember", [](NetAPI& net) { net.kickAllianceMember(1); }, R"("targetuser":1)"},
    {"alliance.appointMember", [](NetAPI& net) { net.appointToMember(1); }, R"("targetuser":1)"},
    {"alliance.appointOfficial", [](NetAPI& net) { net.appointmentAsOfficial(1); }, R"("targetuser":1)"},
    {"alliance.appointPresident", [](NetAPI& net) { net.appointmentAsPresident(1); }, R"("targetuser":1)"},
    {"alliance.applyBastion", [](NetAPI& net) { net.applyForSoldier("t1"); }, R"("msg":"t1")"},
    {"alliance.donateBastion", [](NetAPI& net) { net.sendDonateBastion(list, 2); },
     R"("bds":["x"],"targetuser":2)"},
    {"alliance.getAllianceMsg", [](NetAPI& net) { net.getAllianceInfoMessage(); }, ""},
    {"alliance.checkWhetherHaveNewMsg", [](NetAPI& net) { net.checketIsHaveNewMessage(); }, ""},
    {"alliance.shareBattleVideo", [](NetAPI& net) { net.shareVio(1, 2, true); },
     R"("battleId":1,"target":2,"o":true)"},
    {"alliance.initFcList", [](NetAPI& net) { net.getAllianceRevengeActivity(); }, ""},
    {"active.armSignUp", [](NetAPI& net) { net.allianceBattleSignUp(); }, ""},
    {"active.getA245Details", [](NetAPI& net) { net.getAllianceBattle(); }, ""},
    {"active.getA245FlushDetails", [](NetAPI& net) { net.refreshAllianceBattle(); }, ""},
    {"active.getA245Bastion", [](NetAPI& net) { net.contributeAllianceSoldier(list, 2); },
     R"("bds":["x"],"targetuser":2)"},
    {"active.getA245Reward", [](NetAPI& net) { net.getAllianceBattleByeReward(); }, ""},
    {"active.zhanbaolist", [](NetAPI& net) { net.getAllianceBattleReport(); }, ""},
    {"alliance.initAllianceBasement", [](NetAPI& net) { net.getalliancebaseInfo(); }, ""},
    {"fun.signUpFuben", [](NetAPI& net) { net.signUpFuben(); }, ""},
    {"active.getA233Details", [](NetAPI& net) { net.getAllianceInstance(); }, ""},
    {"fun.buyFubenMp", [](NetAPI& net) { net.sendbuyFubenMp(1); }, R"("num":1)"},
    {"fun.speedFubenSt", [](NetAPI& net) { net.sendspeedFubenSt(); }, ""},
    {"fun.exchangeFubenReward", [](NetAPI& net) { net.sendexchangeFubenReward(1, 2, 3); },
     R"("type":1,"tid":2,"num":3)"},
    {"active.getA242Details", [](NetAPI& net) { net.getExpeditionInfo(); }, ""},
    {"alliance.donateTech", [](NetAPI& net) { net.allianceDonate(1, 2); }, R"("tid":1,"num":2)"},
    {"alliance.trainAllianceSkill", [](NetAPI& net) { net.researchAllianceSkill("t1"); }, R"("sid":"t1")"},
    {"alliance.speedTrainSkill", [](NetAPI& net) { net.researchAllianceSkillSpeedUp(); }, ""},
    {"user.finishDailyTask", [](NetAPI& net) { net.completeDailyTask(1); }, R"("rewardid":1)"},
    {"user.getDailyTaskReward", [](NetAPI& net) { net.getDailyTaskReward(1); }, R"("rewardid":1)"},
    {"fun.getAchievementReward", [](NetAPI& net) { net.getAchievementAwardWithId("t1"); }, R"("aid":"t1")"},
    {"fun.getSignReward", [](NetAPI& net) { net.getDailyAward("t1", 2); }, R"("td":"t1","rid":2)"},
    {"fun.getTotalDay", [](NetAPI& net) { net.getDailyBoxAward(1); }, R"("rid":1)"},
    {"fun.getDailySignReward", [](NetAPI& net) { net.getNewAward("t1"); }, R"("rewardid":"t1")"},
    {"active.getSystemReward", [](NetAPI& net) { net.getSystemReward("t1", "t2"); },
     R"("aid":"t1","tid":"t2")"},
    {"active.getActiviesDetails", [](NetAPI& net) { net.consumeRequeset(); }, ""},
    {"active.getActiviesReward", [](NetAPI& net) { net.getConsume("t1", "t2"); }, R"("aid":"t1","tid":"t2")"},
    {"active.getA225Details", [](NetAPI& net) { net.getChestInfo(); }, ""},
    {"active.getA225Reward", [](NetAPI& net) { net.sentChestAward(); }, ""},
    {"active.get219Details", [](NetAPI& net) { net.getAdvancedBattlefieldInfo(); }, ""},
    {"fun.getRankingfaceInfo", [](NetAPI& net) { net.getIndividualInfo(); }, ""},
    {"fun.getRankingVsInfo", [](NetAPI& net) { net.getQualifyingInfo(); }, ""},
    {"fun.getRankingResultInfo", [](NetAPI& net) { net.getSchedule(); }, ""},
    {"fun.getRankingRewardDetails", [](NetAPI& net) { net.getIndividualRewardData(); }, ""},
    {"fun.getRankingReward", [](NetAPI& net) { net.getIndividualReward(); }, ""},
    {"fun.getRankerInfo", [](NetAPI& net) { net.getHallOfFameInfo(); }, ""},
    {"user.getVipDailyReward", [](NetAPI& net) { net.getVipDailyReward(); }, ""},
    {"fun.newGuildStep", [](NetAPI& net) { net.guideStepRecord(1); }, R"("step":1)"},
    {"fun.newGuildRecord", [](NetAPI& net) { net.guideRecord(1); }, R"("gid":1)"},
    {"fun.jumpGuildStep", [](NetAPI& net) { net.jumpNewtask(); }, ""},
    {"fun.getFunStepGuild", [](NetAPI& net) { net.completeFunStepGuide("t1", 2); }, R"("type":"t1","cid":2)"},
    {"fun.getNotice", [](NetAPI& net) { net.getNotice(); }, ""},
    {"fun.readNotice", [](NetAPI& net) { net.readNoticeAlready(); }, ""},
    {"fun.getFriends", [](NetAPI& net) { net.getFriendsInfo(list, true); }, R"("fids":["x"],"type":1)"},
    {"fun.inviteFriend", [](NetAPI& net) { net.mevvoInviteFriend("t1"); }, R"("fid":"t1")"},
    {"fun.shieldingMessage", [](NetAPI& net) { net.shieldInvite("t1"); }, R"("type":"t1")"},
    {"fun.reportChat", [](NetAPI& net) { net.reportPeopleWithMessage("t1", 2, 3); },
     R"("c":"t1","fid":2,"time":3)"},
    {"user.shieldUserChat", [](NetAPI& net) { net.shieldPlayerWithFid(1); }, R"("fid":1)"},
    {"fun.deleteUserData", [](NetAPI& net) { net.deleteAccount(); }, ""},
    {"fun.changeUserName", [](NetAPI& net) { net.renamedRequeset("t1", true); },
     R"("name":"t1","isNewTask":true)"},
    {"c.updateStatus", [](NetAPI& net) { net.changeNameRequest("t1"); }, R"("nickname":"t1")"},
    {"fun.setUserCountry", [](NetAPI& net) { net.setCountry(1); }, R"("country":1)"},
    {"fun.getCdkeyReward", [](NetAPI& net) { net.cdkeyRequeset("t1"); }, R"("cdkey":"t1")"},
    {"fun.getkrShareReward", [](NetAPI& net) { net.getShareFeedAward(); }, ""},
    {"fun.clientLogs", [](NetAPI& net) { net.sendErrorLog("t1", "t2"); }, R"("type":"t1","logs":"t2")"},
    {"fun.getPRankInfo", [](NetAPI& net) { net.getPersonRankingInfo(); }, ""},
    {"fun.getARankInfo", [](NetAPI& net) { net.getAllianceRankingInfo(); }, ""},
    {"fun.getJRankInfo", [](NetAPI& net) { net.getAllRankingInfo(); }, ""},
    {"active.getA229Reward", [](NetAPI& net) { net.sendInitArenaRanking(7, 4); }, R"("tid":7)"},
    {"active.getSpeed", [](NetAPI& net) { net.sendInitArenaRanking(7, 3); }, ""},
    {"active.getSportsNum", [](NetAPI& net) { net.sendInitArenaRanking(7, 2); }, R"("num":7)"},
    {"active.sportSignUp", [](NetAPI& net) { net.sendInitArenaRanking(7, 1); }, ""},
    {"active.getA229Details", [](NetAPI& net) { net.sendInitArenaRanking(7, 0); }, ""},
    {"active.getA229Details", [](NetAPI& net) { net.sendInitArenaRanking(7, 5); }, ""},
    {"fun.getFriends", [](NetAPI& net) { net.getFriendsInfo(list, false); }, R"("fids":["x"])"},
    {"user.moveDefenseBatch", [](NetAPI& net) { net.moveDefenseBatch(Json::Value()); }, R"("move":null)"},
};

// Drives the NetAPI against a real server object, without a scene and without a log in. The helper
// below runs no frames, so replies are not handed to the game between two calls by the helper, and
// a call is judged by the request that arrives. Operations that wait for their reply get it while
// the call lasts.
class Operations : public testing::Test {
 protected:
  void SetUp() override {
    // The path is relative, so the tests have to be started in the directory that holds content/.
    // It is set before the settings are first asked for here.
    Files::shared().setPackagedDirectory("content/");  // the settings that the servers have
    // Every test gets a new fixture and with it a new server, so the game has to be pointed at the
    // new address each time.
    ServerSettings::shared().apiHost = server_.apiHost();
    // Comes last, after the address is in place. No log in follows, yet the server is expected to
    // accept the requests.
    net_ = NetAPI::create("ada", ServerSettings::shared().accessWord);
  }
  // Nobody waits for the answers: the tests are about the requests.
  void TearDown() override { HttpClient::shared().dropAll(); }

  // Calls the operation, and compares the request that reaches the server.
  void expect(const Operation& operation) {
    // All rows fail on the same lines, so the action is added to each failure message to tell
    // which row it was.
    SCOPED_TRACE(operation.action);
    // The wait below ends as soon as any request is there. One left from the row before would end
    // it at once, and the wrong request would be compared.
    server_.clearRequests();
    // Done before every call, also for rows that don't use it, so that no row depends on the ones
    // before.
    record = json::parse(R"({"params":{"r":7}})");
    operation.call(*net_);
    // The request is sent in the background, so it may arrive after the call has returned. 50000
    // pauses of 100 microseconds make at least 5 seconds before giving up, while a request that is
    // already there costs no pause at all.
    for (int patience = 50000; server_.requests().empty() && patience > 0; --patience) usleep(100);
    // A copy, so the checks below all look at the same list, whatever the server receives in the
    // meantime.
    const auto requests = server_.requests();
    // Stops here when nothing arrived, since back() needs an element. The assertion leaves only
    // this helper, so the rows after it still run.
    ASSERT_EQ(requests.size(), 1u);
    // Checked before the parameters: a refused request points to the envelope, such as its
    // signature or session, and not to the operation.
    EXPECT_EQ(requests.back().refusal, "");
    EXPECT_EQ(requests.back().action, operation.action);
    // Taken as a copy, because the members common to all requests are removed from it.
    Json::Value params = requests.back().params;
    // removeMember() returns false when there was nothing to remove, so this also checks that
    // every request carries all five. The removed value is not wanted, hence the null pointer. An
    // operation's own parameter under one of these names would be removed too, so a row can't test
    // one.
    for (const char* common : {"id", "t", "testerid", "mid", "ng"})
      EXPECT_TRUE(params.removeMember(common, nullptr)) << common;
    // Compared as compact text, which makes the types count. The "isrevenge" of
    // getBattleIDByBuildingLife is false and that of armisbeingAttack is 0; a mix-up would show
    // here. The expected side is parsed and written again, so spaces and order in the table don't
    // matter. Fractions such as 0.25 are chosen to be exact in binary, so that a float writes the
    // same digits.
    EXPECT_EQ(json::compact(params),
              json::compact(json::parse("{" + std::string(operation.parameters) + "}")));
  }

  // Made with the default options, while NetStage hands its server the game's clock. It exists
  // before SetUp() runs, which asks it for its address.
  backend::Backend server_;
  // Set anew in SetUp() for each test; the fixture doesn't delete it.
  NetAPI* net_ = nullptr;
};

}  // namespace

// The calls share one NetAPI and one DvGM, and what a call changes in the game stays for the rows
// after it. Operations whose parameters depend on that state, such as initFriendWithFid and
// exitBattleWithoutThrowSoldier, are therefore left to the next test, which sets the state first.
TEST_F(Operations, sendTheirActionsWithExactParameters) {
  for (const Operation& operation : kOperations) expect(operation);
}

// The steps build on each other: the revenge set at the start still holds when the ranking battle
// is added, and each later part changes just what it is about. Keep the order when adding a step.
TEST_F(Operations, readTheStateOfTheGame) {
  DvGM* game = DvGM::shared();
  // These two come back in the request as "isfc":1 and "fcId":9, although the call itself passes
  // neither.
  game->setIsRevenge(1);
  game->setRevengeId(9);
  // Not part of any request here. It is set to something other than 0 so that the check after the
  // replay can see it being cleared.
  game->setAttackLevel(3);
  // The four arguments become fid, ifViewFriend, cs and ifDelF. The same lambda is used twice, so
  // any difference between the two requests comes from the state of the game.
  const auto friendly = [](NetAPI& net) { net.initFriendWithFid(1, true, false, true); };
  expect({"user.initFriend", friendly,
          R"("fid":1,"ifViewFriend":true,"cs":false,"ifDelF":true,"isfc":1,"fcId":9)"});
  // Sending the request is enough to leave home: the helper has run no frame that could have
  // handed the game a reply.
  EXPECT_FALSE(game->getisMyHome());
  // Adds "vs":true to the same request and changes nothing else in it. Without a ranking battle
  // the member is missing, not false.
  game->setRankingBattle(true);
  expect({"user.initFriend", friendly,
          R"("fid":1,"ifViewFriend":true,"cs":false,"ifDelF":true,"isfc":1,"fcId":9,"vs":true)"});

  // The visit above has already cleared this flag. It is set again so that the check below shows
  // the effect of the replay and not a leftover.
  game->setisMyHome(true);
  // The parameters are the same as in the table, so neither the revenge nor the ranking battle,
  // both still set, gets into a replay.
  expect({"user.replayBattle", [](NetAPI& net) { net.initReplayBattleWithFid(1, 2); },
          R"("fid":1,"battleId":2)"});
  EXPECT_FALSE(game->getisMyHome());
  // Was 3 since the start of the test; asking for a replay sets it back.
  EXPECT_EQ(game->getAttackLevel(), 0);

  // The operation below has no arguments, so the opponent to be left is read from here and sent as
  // "fid":8.
  game->setlastPlayerID(8);
  const auto leave = [](NetAPI& net) { net.exitBattleWithoutThrowSoldier(); };
  expect({"user.exitBattle", leave, R"("fid":8)"});
  // In an alliance battle the same call sends another action with the same parameter, so the flag
  // chooses who is told, not what.
  game->setIsAllianceBattleField(true);
  expect({"user.isEndArmOnline", leave, R"("fid":8)"});
}

// These two operations wait, so their result is the server's reply and no frame has to run. The
// table has already checked what they send; here it is about what they return.
TEST_F(Operations, thatWaitReturnTheReply) {
  // Arranged before the call, since the call doesn't return until the reply is there.
  server_.misbehave("alliance.modAllianceInfo", {.body = R"({"c":1,"d":{"name":"Owls"}})"});
  // The whole reply comes back, not just its data, so the caller has to go through "d" to reach
  // the name.
  EXPECT_EQ(json::textAt(net_->editAllianceWithInfo("Owls", 1, "", 0, 0), "d", "name"), "Owls");
  server_.misbehave("alliance.findAlliance", {.drop = true});
  // A dropped connection gives the caller the same code 10000 as an answer that comes too late.
  // The caller gets an object with a code to look at, not an empty value.
  EXPECT_EQ(json::intAt(net_->searchAllianceWithInfo("Owls"), "c"), 10000);
}
