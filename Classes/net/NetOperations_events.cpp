/*
 * Sends the requests for daily tasks, sign-in rewards, achievements, rankings, timed activities
 * and the beginner's guide. Most methods map one call to one fixed action; sendInitArenaRanking
 * instead picks its action from a number. The methods return nothing and keep no state, so a
 * caller learns of no result here.
 */
#include "Classes/net/NetOperations.h"

// Finishing a task and fetching its reward are two separate actions, and both send the task number
// under rewardid.
void NetOperations::completeDailyTask(int task) { request("user.finishDailyTask", {{"rewardid", task}}); }
void NetOperations::getDailyTaskReward(int task) { request("user.getDailyTaskReward", {{"rewardid", task}}); }
void NetOperations::getAchievementAwardWithId(const std::string& achievement) {
  request("fun.getAchievementReward", {{"aid", achievement}});
}
// Sends rid beside the day. getDailyBoxAward uses the same key for its box number, but under
// another action, so the two numbers are not interchangeable.
void NetOperations::getDailyAward(const std::string& day, int rid) {
  request("fun.getSignReward", {{"td", day}, {"rid", rid}});
}
void NetOperations::getDailyBoxAward(int box) { request("fun.getTotalDay", {{"rid", box}}); }
void NetOperations::getNewAward(const std::string& reward) {
  request("fun.getDailySignReward", {{"rewardid", reward}});
}
void NetOperations::getSystemReward(const std::string& aid, const std::string& tid) {
  request("active.getSystemReward", {{"aid", aid}, {"tid", tid}});
}
void NetOperations::consumeRequeset() { request("active.getActiviesDetails"); }
// Takes the same aid and tid pair as getSystemReward; the action name alone tells the two requests
// apart.
void NetOperations::getConsume(const std::string& aid, const std::string& tid) {
  request("active.getActiviesReward", {{"aid", aid}, {"tid", tid}});
}
void NetOperations::getChestInfo() { request("active.getA225Details"); }
void NetOperations::sentChestAward() { request("active.getA225Reward"); }
void NetOperations::getAdvancedBattlefieldInfo() { request("active.get219Details"); }
void NetOperations::getIndividualInfo() { request("fun.getRankingfaceInfo"); }
void NetOperations::getQualifyingInfo() { request("fun.getRankingVsInfo"); }
void NetOperations::getSchedule() { request("fun.getRankingResultInfo"); }
void NetOperations::getIndividualRewardData() { request("fun.getRankingRewardDetails"); }
void NetOperations::getIndividualReward() { request("fun.getRankingReward"); }
void NetOperations::getHallOfFameInfo() { request("fun.getRankerInfo"); }
void NetOperations::getVipDailyReward() { request("user.getVipDailyReward"); }
void NetOperations::guideStepRecord(int step) { request("fun.newGuildStep", {{"step", step}}); }
void NetOperations::guideRecord(int task) { request("fun.newGuildRecord", {{"gid", task}}); }
void NetOperations::jumpNewtask() { request("fun.jumpGuildStep"); }
void NetOperations::completeFunStepGuide(const std::string& type, int cid) {
  request("fun.getFunStepGuild", {{"type", type}, {"cid", cid}});
}

// The kind chooses the action, and value counts for two kinds only: 4 sends it as tid, 2 sends it
// as num. For example (5, 2) asks active.getSportsNum with num 5, while (5, 1) signs up and
// ignores the 5.
void NetOperations::sendInitArenaRanking(int value, int kind) {
  switch (kind) {
    case 4:
      request("active.getA229Reward", {{"tid", value}});
      break;
    case 3:
      request("active.getSpeed");
      break;
    case 2:
      request("active.getSportsNum", {{"num", value}});
      break;
    case 1:
      request("active.sportSignUp");
      break;
    // Takes 0 and whatever other number has no case of its own, so an unknown kind asks for the
    // details instead of claiming something.
    default:
      request("active.getA229Details");
  }
}
