/*
 * Sends the training, queue and soldier-attribute requests. Each method makes a single request
 * that is not awaited, so the caller goes on before the server has agreed. Spellings such as
 * "catogory", "user.trainSoilder" and "soilders" are part of the message itself: correcting them
 * on this side alone would change what the server receives.
 */
#include "Classes/net/NetOperations.h"

void NetOperations::addQueueWithInfo(int bid, const Json::Value& queue, bool first, bool ifFillRes,
                                     const std::string& name) {
  request("user.addQueue",
          {{"bid", bid}, {"qn", queue}, {"f", first}, {"ifFillRes", ifFillRes}, {"name", name}});
}
// Unlike addQueueWithInfo, this sends no name; the refund goes out as "res" instead.
void NetOperations::addMissileQueueWithInfo(int bid, const Json::Value& queue, bool first, bool ifFillRes,
                                            int refund) {
  request("user.addMissileQueue",
          {{"bid", bid}, {"qn", queue}, {"f", first}, {"ifFillRes", ifFillRes}, {"res", refund}});
}
// Goes through the general "user.speedUp" action with fixed fields. "useGold" is always true, so a
// caller cannot choose another way to pay; bid, fTime and name are what varies.
void NetOperations::completeBarracksWithInfo(int bid, int fTime, const std::string& name) {
  request("user.speedUp", {{"catogory", "barracks"},
                           {"speedCategory", "completeSpeedUp"},
                           {"speedName", "c"},
                           {"useGold", true},
                           {"bid", bid},
                           {"fTime", fTime},
                           {"name", name}});
}
void NetOperations::completeMissileBaseWithInfo(int bid, int fTime) {
  request("user.finishMissile", {{"useGold", true}, {"bid", bid}, {"fTime", fTime}});
}
void NetOperations::trainSoldierWithInfo(const std::string& category, const std::string& name, int bid,
                                         bool ifFillRes) {
  request("user.trainSoilder",
          {{"uflag", false}, {"catogory", category}, {"name", name}, {"bid", bid}, {"ifFillRes", ifFillRes}});
}
// Here "uflag" comes from the caller, whereas trainSoldierWithInfo always sends false.
void NetOperations::completeTrainSoldierWithInfo(const std::string& category, const std::string& name,
                                                 int bid, bool uflag, int level) {
  request("user.completeTrainSoilder",
          {{"catogory", category}, {"name", name}, {"bid", bid}, {"uflag", uflag}, {"level", level}});
}
void NetOperations::setSoldierAttributeIsChanged(const std::string& name, const std::string& type) {
  request("user.setSoildersAttribute", {{"catogory", "soilders"}, {"name", name}, {"type", type}});
}
void NetOperations::transformSoldierWithInfo(const std::string& name, const std::string& type,
                                             const Json::Value& locked) {
  request("user.changeSoildersAttribute",
          {{"catogory", "soilders"}, {"name", name}, {"type", type}, {"lock", locked}});
}
