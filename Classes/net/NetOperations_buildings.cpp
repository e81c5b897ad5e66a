/*
 * Turns what the player does with buildings, obstacles, landmines and towers into requests to the
 * server. Each method packs its arguments under the keys of one action and hands them to request,
 * or to requestWith when the caller has already built the record. The methods check nothing
 * themselves, so positions, costs and ids have to be right before the call. Action names and keys
 * are a contract with the server, odd spellings included: a key respelled here is a different key
 * there.
 */
#include "Classes/net/NetOperations.h"

// The two flags stand first here but last in startUpgradeWithCatogory. Both are bool, so swapped
// flags still compile. The position goes along in this request, whereas an upgrade sends none.
void NetOperations::startBuildingIfFillRes(bool ifFillRes, bool useGold, const std::string& category,
                                           const std::string& name, int bid, int x, int y) {
  request("user.startBuild", {{"ifFillRes", ifFillRes},
                              {"useGold", useGold},
                              {"catogory", category},
                              {"name", name},
                              {"bid", bid},
                              {"x", x},
                              {"y", y}});
}
// Category, name and bid together name the building. stopUpgradeWithCatogory sends the same three,
// so it must get the same values to mean the same upgrade.
void NetOperations::startUpgradeWithCatogory(const std::string& category, const std::string& name, int bid,
                                             bool ifFillRes, bool useGold) {
  request(
      "user.startUpgrade",
      {{"catogory", category}, {"name", name}, {"bid", bid}, {"ifFillRes", ifFillRes}, {"useGold", useGold}});
}
void NetOperations::upgradeAllianceBuilding(const std::string& category, const std::string& name, int bid,
                                            bool ifFillRes, bool useGold) {
  request("alliance.upgradeAllianceBuild", {{"catogory", category}, {"name", name}, {"bid", bid}});
}
// No bid is sent: the request speaks of a category and name as a whole, not of one building. The
// level goes out under aimLv.
void NetOperations::upgradeAllBuildByType(const std::string& category, const std::string& name, int level) {
  request("user.upgradeAllBuildByType", {{"catogory", category}, {"name", name}, {"aimLv", level}});
}
void NetOperations::stopUpgradeWithCatogory(const std::string& category, const std::string& name, int bid) {
  request("user.stopUpgrade", {{"catogory", category}, {"name", name}, {"bid", bid}});
}
// Takes two pairs of category and name. The first goes out under speedCategory and speedName, the
// second, together with bid, under catogory and name. All four are strings, so the compiler does
// not notice when the pairs are swapped.
void NetOperations::speedUpSpeedCategory(const std::string& speedCategory, const std::string& speedName,
                                         bool useGold, const std::string& category, const std::string& name,
                                         int bid, int fTime) {
  request("user.speedUp", {{"speedCategory", speedCategory},
                           {"speedName", speedName},
                           {"useGold", useGold},
                           {"catogory", category},
                           {"name", name},
                           {"bid", bid},
                           {"fTime", fTime}});
}
void NetOperations::speedupAllianceBuilding(const std::string& speedCategory, const std::string& speedName,
                                            bool useGold, const std::string& category,
                                            const std::string& name, int bid, int fTime) {
  request("alliance.speedAllianceUpgrade",
          {{"useGold", useGold}, {"catogory", category}, {"name", name}, {"bid", bid}});
}
void NetOperations::moveBuildWithCatogory(const std::string& category, const std::string& name, int bid,
                                          int x, int y) {
  request("user.moveBuild", {{"catogory", category}, {"name", name}, {"bid", bid}, {"x", x}, {"y", y}});
}
// Puts the caller's whole list under the one key move, so several moves make a single request
// where moveBuildWithCatogory would need one for each building. The entries go out in the form
// they were given.
void NetOperations::moveDefenseBatch(const Json::Value& moves) {
  request("user.moveDefenseBatch", {{"move", moves}});
}
// The record goes to requestWith as it is, with no key put around it, unlike the list in
// moveDefenseBatch.
void NetOperations::autoMoveBuild(Json::Value record) { requestWith("fun.autoMoveBuild", record); }
void NetOperations::recycleBuildWithCatogory(const std::string& category, const std::string& name, int bid) {
  request("user.recycle", {{"catogory", category}, {"name", name}, {"bid", bid}});
}
void NetOperations::recycleObstacleWithCatogory(const std::string& category, const std::string& name,
                                                int bid) {
  request("user.recycleObstacle", {{"catogory", category}, {"name", name}, {"bid", bid}});
}
// Passes true as the third argument of request and returns its result, so the caller has a
// Json::Value to work with; recycleObstacleWithCatogory returns nothing.
Json::Value NetOperations::stopRecycleObstacleWithCatogory(const std::string& category,
                                                           const std::string& name, int bid) {
  return request("user.stopRecycleObstacle", {{"catogory", category}, {"name", name}, {"bid", bid}}, true);
}
// Unlike the recycle calls, this one carries a position and no name; the kind goes out under type.
void NetOperations::addObWithBid(int bid, const std::string& kind, int x, int y) {
  request("user.addObstacle", {{"bid", bid}, {"type", kind}, {"x", x}, {"y", y}});
}
void NetOperations::repairAndubWithCatogory(const std::string& category, const std::string& name, int bid) {
  request("user.repairAndub", {{"catogory", category}, {"name", name}, {"bid", bid}});
}
// The amount and the critical flag are the caller's own figures, sent as res and crit without any
// calculation here.
void NetOperations::takeResourceWithCatogory(const std::string& category, const std::string& name, int bid,
                                             int amount, bool critical) {
  request("user.takeResource",
          {{"catogory", category}, {"name", name}, {"bid", bid}, {"res", amount}, {"crit", critical}});
}
// The entries must already be joined into one string, which is sent unparsed under the key b.
void NetOperations::takeAllResource(const std::string& entries) {
  request("user.takeResourceAll", {{"b", entries}});
}
void NetOperations::collcetResInAlliance() { request("active.getA245Jingli"); }
void NetOperations::touchTombstone() { request("user.recycleTombstone"); }
void NetOperations::sentCollectChest(int bid) { request("user.recycleBox", {{"bid", bid}}); }
void NetOperations::rebuildAllLandmine(int cost, bool ifFillRes) {
  request("user.fillAllLandmine", {{"res", cost}, {"ifFillRes", ifFillRes}});
}
// The category is fixed, so the caller gives only name and bid to pick the landmine. Its key is
// category here, not catogory as in fillAmmo. The cost goes out as res, as in rebuildAllLandmine.
void NetOperations::rebuildLandmine(const std::string& name, int bid, int cost, bool ifFillRes) {
  request("user.fillLandmine",
          {{"category", "landmine"}, {"name", name}, {"bid", bid}, {"res", cost}, {"ifFillRes", ifFillRes}});
}
void NetOperations::fillAmmo(const std::string& category, const std::string& name, int bid) {
  request("user.fillAmmo", {{"catogory", category}, {"name", name}, {"bid", bid}});
}
void NetOperations::changeTowerAir(const std::string& category, const std::string& name, int bid,
                                   int attackType) {
  request("user.changeAir", {{"catogory", category}, {"name", name}, {"bid", bid}, {"air", attackType}});
}
void NetOperations::rmDiamondByName(const std::string& name, int bid, const std::string& attribute) {
  request("user.rmDiamond", {{"name", name}, {"bid", bid}, {"attrIndex", attribute}});
}
// Names the tower by name and bid without a category, as rmDiamondByName does. The gem is
// described by two keys, dtype and dlevel.
void NetOperations::enhanceTowerByName(const std::string& name, int bid, const std::string& gemType,
                                       int gemLevel) {
  request("user.enhanceTower", {{"name", name}, {"bid", bid}, {"dtype", gemType}, {"dlevel", gemLevel}});
}
// The task id comes before bid. Both are int, so swapped arguments compile and go out under the
// wrong keys.
void NetOperations::getBuildingAward(const std::string& category, const std::string& name, int taskId,
                                     int bid) {
  request("active.getA104Build", {{"catogory", category}, {"name", name}, {"tid", taskId}, {"bid", bid}});
}
void NetOperations::logBuildingRepeat(int fid, const std::string& logs) {
  request("fun.logBuildingRepeat", {{"fid", fid}, {"logs", logs}});
}
void NetOperations::cleanBuildingRepeat(int fid) { request("fun.test", {{"fid", fid}}); }
