/*
 * Sorts the server actions into lists and gives each list one verdict on a lost answer and one on
 * a refusal. Both public functions go through groupOf, which searches the lists in the order of
 * kGroups, and each picks its half of the row found. NetAPI acts on the verdicts: it loads the
 * game anew, gives a price back, ends a search or only shows a text. A new action that changes the
 * player's data has to be entered here, or it is treated as a mere question.
 */
#include "Classes/net/Loss.h"

#include <algorithm>
#include <span>

namespace {

// The player's stocks, troops and buildings change with the touch.
constexpr std::string_view kBooked[] = {
    // Buildings
    "user.startBuild",
    "user.startUpgrade",
    "user.upgradeAllBuildByType",
    "user.stopUpgrade",
    "user.speedUp",
    "user.moveBuild",
    "user.moveDefenseBatch",
    "user.recycle",
    "user.recycleObstacle",
    "user.stopRecycleObstacle",
    "user.recycleTombstone",
    "user.recycleBox",
    "user.repairAndub",
    "user.takeResource",
    "user.takeResourceAll",
    "user.fillLandmine",
    "user.fillAllLandmine",
    "user.fillAmmo",
    "user.changeAir",
    "user.enhanceTower",
    "user.rmDiamond",
    "active.getA104Build",
    // Army
    "user.addQueue",
    "user.addMissileQueue",
    "user.finishMissile",
    "user.trainSoilder",
    "user.completeTrainSoilder",
    "user.changeSoildersAttribute",
    "user.setSoildersAttribute",
    // Heroes
    "hero.recruitHero",
    "hero.startUpgrade",
    "hero.stopUpgrade",
    "hero.completeUpgrade",
    "hero.startRepair",
    "hero.completeRepair",
    "hero.goOutToFight",
    "hero.standBy",
    "hero.sellHero",
    "hero.smeltHero",
    "hero.breakHero",
    "hero.useHeroXpBook",
    "hero.useJfUpAttr",
    "hero.getVipHeroWindow",
    "hero.deployHeroInCC",
    "hero.emptyCCByPo",
    // Items
    "user.buyItem",
    "user.buyEquipment",
    "user.buyResource",
    "user.buyDiamond",
    "user.buyBuff",
    "user.useBuff",
    "user.buyWorker",
    "user.buyMap",
    "user.useMap",
    "user.buyProtect",
    "user.buyOrder",
    "user.buyMagic",
    "user.useEquipment",
    "user.rmEquipment",
    "user.upgradeEquipment",
    "user.exchangeEquipToCredit",
    "user.upgradeDiamond",
    "hero.useHeroCard",
    "hero.useHeroJfBook",
    "user.useSoilderCard",
    "user.useSpecialCard",
    "user.useVipCard",
    "hero.deleteSpecialCardOutDate",
    "user.deleteSoilderCardOutDate",
    "fun.changeUserName",
    // Battles
    "user.addBattle",
    "user.endBattle",
    "user.attackWild",
    "user.addAttackRecord",
    "fun.addJingjiBattle",
    "fun.endJingjiBattle",
    "fun.addRankingBattle",
    "fun.endRankingBattle",
    "fun.addFubenBattle",
    "fun.endFubenBattle",
    "fun.addjuntuanBattle",
    "fun.endjuntuanBattle",
    // Alliance
    "alliance.donateTech",
    "alliance.speedTrainSkill",
    "alliance.upgradeAllianceBuild",
    "alliance.speedAllianceUpgrade",
    "active.getA245Jingli",
    "fun.buyFubenMp",
    "fun.speedFubenSt",
    // Rewards and contests
    "user.finishDailyTask",
    "user.getDailyTaskReward",
    "fun.getAchievementReward",
    "fun.getSignReward",
    "fun.getDailySignReward",
    "fun.getkrShareReward",
    "fun.getFunStepGuild",
    "active.getActiviesReward",
    "active.getA225Reward",
};

// Only the answer brings what they are sent for.
constexpr std::string_view kAwaited[] = {
    "alliance.joinAlliance",       "alliance.exitAlliance",       "alliance.acceptJoinAlliance",
    "alliance.refuseJoinAlliance", "alliance.kickAllianceMember", "alliance.appointMember",
    "alliance.appointOfficial",    "alliance.appointPresident",   "alliance.applyBastion",
    "alliance.donateBastion",      "alliance.shareBattleVideo",   "active.armSignUp",
    "active.getA245Bastion",       "active.getA245Reward",        "fun.signUpFuben",
    "fun.exchangeFubenReward",     "active.sportSignUp",          "fun.getTotalDay",
    "fun.getCdkeyReward",          "fun.getRankingReward",        "active.getSystemReward",
    "active.getA229Reward",        "user.getVipDailyReward",
};

// They take a price, and nothing else but what the next look at the server's data puts right.
constexpr std::string_view kPaid[] = {
    "alliance.createAlliance",
    "alliance.trainAllianceSkill",
    "active.getSportsNum",
    "active.getSpeed",
};

// When one of these is lost or refused with a reason, NetAPI also calls endSearch.
constexpr std::string_view kSearch[] = {"user.refreshBattle", "fun.freshRankingBattle",
                                        "alliance.refreshBattle"};

// A loss halts the game or leads home only during the log-in or behind a closed door. Anywhere
// else the player can ask again, and a lost answer is passed over without a message.
constexpr std::string_view kStuck[] = {
    "init.getUserinfo",  "fun.initArmFriend", "user.initAttackBarrier",        "user.initFriend",
    "user.replayBattle", "fun.initFubenInfo", "alliance.initAllianceBasement", "active.getA245Details",
};

// A success that names no action is enough for these, as it is for the Apart ones; for the other
// kinds NetAPI takes it for a wrong response. "fun.newGuildStep" has an exception there: once no
// tutorial task is left, its loss loads the game anew.
constexpr std::string_view kUnseen[] = {
    "c.updateStatus",
    "fun.clientLogs",
    "fun.logBuildingRepeat",
    "fun.test",
    "fun.newGuildStep",
    "fun.newGuildRecord",
    "fun.jumpGuildStep",
    "fun.setUserCountry",
    "fun.getNotice",
    "fun.readNotice",
    "user.getAttacklogs",
    "user.startAttackBarrier",
    "user.exitBattle",
    "user.isEndArmOnline",
    "user.addObstacle",
    "fun.autoMoveBuild",
    "alliance.checkWhetherHaveNewMsg",
    "active.getA245FlushDetails",
};

// One row for each list. A row that leaves out the second verdict gets Refused::Told, so a refusal
// of a kAwaited action only shows its reason, though its loss loads the game anew.
constexpr struct Group {
  std::span<const std::string_view> actions;
  Loss lost;
  Refused refused = Refused::Told;
} kGroups[] = {{kBooked, Loss::Apart, Refused::Apart},
               {kAwaited, Loss::Apart},
               {kPaid, Loss::Apart, Refused::GivenBack},
               {kSearch, Loss::Search},
               {kStuck, Loss::Stuck},
               {kUnseen, Loss::Unseen}};

// The first list that holds the exact name decides, so a name entered twice follows the earlier
// row. "alliance.createAlliance" is not in kBooked or kAwaited but in kPaid, and gets Apart and
// GivenBack. The result is a copy, as the fallback below is a temporary that no reference could
// outlive.
Group groupOf(std::string_view action) {
  for (const Group& group : kGroups)
    if (std::ranges::count(group.actions, action) > 0) return group;
  // An action in no list, such as "fun.getFriends", gets Told for both: a loss brings a short
  // message and nothing is reloaded.
  return {{}, Loss::Told};
}

}  // namespace

Loss lossOf(std::string_view action) { return groupOf(action).lost; }
// GivenBack also changes how a success is read: NetAPI then takes "flag": false for a refusal and
// returns the noted cost.
Refused refusedMeans(std::string_view action) { return groupOf(action).refused; }
