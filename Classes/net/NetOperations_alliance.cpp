/*
 * Turns alliance membership, soldier donations, the alliance war, the instance and technology into
 * server actions. Methods that return a Json::Value pass true for sync and hold the game until the
 * reply is in; the void ones return at once, and their answers arrive through NetLink's hooks. No
 * state is kept here. One method works on a reply: requestSignUpFuben takes what the server said
 * to signUpFuben and decides whether the follow-up query is sent.
 */
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetOperations.h"

void NetOperations::getAllianceLogs() { request("alliance.initAlliance"); }
// The empty braces stand for no parameters, so that the third argument can switch on waiting. The
// result may be {"c": 10000}, so check it before reading alliance data from it.
Json::Value NetOperations::askForOwnAlliance() { return request("alliance.initAlliance", {}, true); }
void NetOperations::getAllianceInfo(int gid) { request("alliance.getAllianceInfo", {{"gid", gid}}); }
Json::Value NetOperations::searchAllianceWithInfo(const std::string& name) {
  return request("alliance.findAlliance", {{"name", name}}, true);
}
// Returns before the server has answered, so a caller must not take the alliance as founded yet.
void NetOperations::createAllianceWithInfo(const std::string& name, int pic, const std::string& description,
                                           int type, int np, bool ifFillRes) {
  request("alliance.createAlliance", {{"name", name},
                                      {"pic", pic},
                                      {"desc", description},
                                      {"atype", type},
                                      {"np", np},
                                      {"ifFillRes", ifFillRes}});
}
// Uses the keys of createAllianceWithInfo without "ifFillRes". This one waits, so the caller can
// judge the outcome by the returned value.
Json::Value NetOperations::editAllianceWithInfo(const std::string& name, int pic,
                                                const std::string& description, int type, int np) {
  return request("alliance.modAllianceInfo",
                 {{"name", name}, {"pic", pic}, {"desc", description}, {"atype", type}, {"np", np}}, true);
}
void NetOperations::joinedAlliance(int gid, const std::string& name) {
  request("alliance.joinAlliance", {{"gid", gid}});
}
// The action is that of joinedAlliance; the "msg" key sets an application apart. Alliance 7 gives
// {"gid": 7} there and {"gid": 7, "msg": "hi"} here.
void NetOperations::applyJoinedAlliance(int gid, const std::string& message, const std::string& name) {
  request("alliance.joinAlliance", {{"gid", gid}, {"msg", message}});
}
void NetOperations::leaveAlliance() { request("alliance.exitAlliance"); }
void NetOperations::acceptJoinAlliance(int member) {
  request("alliance.acceptJoinAlliance", {{"targetuser", member}});
}
void NetOperations::refuseJoinAlliance(int member) {
  request("alliance.refuseJoinAlliance", {{"targetuser", member}});
}
void NetOperations::kickAllianceMember(int member) {
  request("alliance.kickAllianceMember", {{"targetuser", member}});
}
// The rank is chosen by the action, not by a parameter: this method and the next two send the same
// {"targetuser": member}.
void NetOperations::appointToMember(int member) {
  request("alliance.appointMember", {{"targetuser", member}});
}
void NetOperations::appointmentAsOfficial(int member) {
  request("alliance.appointOfficial", {{"targetuser", member}});
}
void NetOperations::appointmentAsPresident(int member) {
  request("alliance.appointPresident", {{"targetuser", member}});
}
void NetOperations::applyForSoldier(const std::string& message) {
  request("alliance.applyBastion", {{"msg", message}});
}
// `troops` is copied into the parameter list, so the caller's object is left as it was.
void NetOperations::sendDonateBastion(const Json::Value& troops, int member) {
  request("alliance.donateBastion", {{"bds", troops}, {"targetuser", member}});
}
void NetOperations::getAllianceInfoMessage() { request("alliance.getAllianceMsg"); }
void NetOperations::checketIsHaveNewMessage() { request("alliance.checkWhetherHaveNewMsg"); }
void NetOperations::shareVio(int battleId, int target, bool attacked) {
  request("alliance.shareBattleVideo", {{"battleId", battleId}, {"target", target}, {"o", attacked}});
}
void NetOperations::getAllianceRevengeActivity() { request("alliance.initFcList"); }
void NetOperations::allianceBattleSignUp() { request("active.armSignUp"); }
void NetOperations::getAllianceBattle() { request("active.getA245Details"); }
void NetOperations::refreshAllianceBattle() { request("active.getA245FlushDetails"); }
void NetOperations::contributeAllianceSoldier(const Json::Value& troops, int member) {
  request("active.getA245Bastion", {{"bds", troops}, {"targetuser", member}});
}
void NetOperations::getAllianceBattleByeReward() { request("active.getA245Reward"); }
void NetOperations::getAllianceBattleReport() { request("active.zhanbaolist"); }
void NetOperations::getalliancebaseInfo() { request("alliance.initAllianceBasement"); }
Json::Value NetOperations::askForAllianceBase() { return request("alliance.initAllianceBasement", {}, true); }
void NetOperations::signUpFuben() { request("fun.signUpFuben"); }
void NetOperations::getAllianceInstance() { request("active.getA233Details"); }
void NetOperations::sendbuyFubenMp(int num) { request("fun.buyFubenMp", {{"num", num}}); }
void NetOperations::sendspeedFubenSt() { request("fun.speedFubenSt"); }
void NetOperations::sendexchangeFubenReward(int type, int tid, int num) {
  request("fun.exchangeFubenReward", {{"type", type}, {"tid", tid}, {"num", num}});
}
void NetOperations::getExpeditionInfo() { request("active.getA242Details"); }
void NetOperations::allianceDonate(int tid, int num) {
  request("alliance.donateTech", {{"tid", tid}, {"num", num}});
}
void NetOperations::researchAllianceSkill(const std::string& skill) {
  request("alliance.trainAllianceSkill", {{"sid", skill}});
}
void NetOperations::researchAllianceSkillSpeedUp() { request("alliance.speedTrainSkill"); }

// Needs the answer to signUpFuben, so it cannot run right after that call, which does not wait. A
// true "d"."flag" leads to the query for the instance's details; a false one only shows a message,
// and no request goes out.
void NetOperations::requestSignUpFuben(const Json::Value& reply) {
  if (json::boolAt(reply, "d", "flag"))
    getAllianceInstance();
  else
    toast("AllianceIns_POError");
}
