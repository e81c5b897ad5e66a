/*
 * Sends the requests that recruit, upgrade, repair, station, merge and sell heroes. A hero already
 * owned is mostly named by type and hid together, and both must belong to the same hero.
 * Long-running work is split into calls of its own: upgrades have start, stop and complete,
 * repairs have start and complete. The methods keep no record of what was started, so the caller
 * must know which call comes next.
 */
#include "Classes/net/NetOperations.h"

// The payment is the caller's ready-made text here, not a flag that is turned into one. The offer
// goes out as tid, since there is no hid yet.
void NetOperations::recruitHero(const std::string& type, int offer, const std::string& payType,
                                bool ifFillRes) {
  request("hero.recruitHero",
          {{"type", type}, {"tid", offer}, {"payType", payType}, {"ifFillRes", ifFillRes}});
}
void NetOperations::heroUpgradeWithCatogory(const std::string& type, int hid, bool useSoul, bool ifFillRes) {
  request("hero.startUpgrade",
          {{"type", type}, {"hid", hid}, {"useSoul", useSoul}, {"ifFillRes", ifFillRes}});
}
void NetOperations::stopHeroUpgrade(const std::string& type, int hid) {
  request("hero.stopUpgrade", {{"type", type}, {"hid", hid}});
}
void NetOperations::completeHeroUpgrade(const std::string& type, int hid) {
  request("hero.completeUpgrade", {{"type", type}, {"hid", hid}});
}
// The hid is a string here but an int in completeHeroRepair, so a caller holding one form must
// convert it for the other.
void NetOperations::repairHero(const std::string& type, const std::string& hid) {
  request("hero.startRepair", {{"type", type}, {"hid", hid}});
}
void NetOperations::completeHeroRepair(const std::string& type, int hid) {
  request("hero.completeRepair", {{"type", type}, {"hid", hid}});
}
void NetOperations::heroGoFight(const std::string& type, const std::string& hid) {
  request("hero.goOutToFight", {{"type", type}, {"hid", hid}});
}
void NetOperations::mainHeroStandby(const std::string& type) { request("hero.standBy", {{"type", type}}); }
void NetOperations::sellHero(const std::string& type, int hid) {
  request("hero.sellHero", {{"type", type}, {"hid", hid}});
}
// The arguments are grouped as two ids, then two types, but belong together crosswise: first with
// firstType, second with secondType. All are strings, so a wrong order compiles.
void NetOperations::smeltHero(const std::string& first, const std::string& second,
                              const std::string& firstType, const std::string& secondType) {
  request("hero.smeltHero", {{"tid1", first}, {"tid2", second}, {"type1", firstType}, {"type2", secondType}});
}
// The hero to be improved is named by type and hid; the heroes list goes out under ids just as the
// caller built it.
void NetOperations::commanderBreakWithInfo(const std::string& type, const std::string& hid,
                                           const Json::Value& heroes) {
  request("hero.breakHero", {{"type", type}, {"hid", hid}, {"ids", heroes}});
}
void NetOperations::useHeroXpBook(const std::string& type, int hid, const std::string& name, int num) {
  request("hero.useHeroXpBook", {{"type", type}, {"hid", hid}, {"name", name}, {"num", num}});
}
void NetOperations::useJfUpAttr(const std::string& type, int hid, const std::string& attribute, int num) {
  request("hero.useJfUpAttr", {{"type", type}, {"hid", hid}, {"attr", attribute}, {"num", num}});
}
void NetOperations::requestHeroVIP(const std::string& type) {
  request("hero.getVipHeroWindow", {{"type", type}});
}
void NetOperations::deployHeroInCommandCenter(const std::string& type, const std::string& hid, int place) {
  request("hero.deployHeroInCC", {{"type", type}, {"hid", hid}, {"po", place}});
}
// The place alone is enough to empty a position. It must be the same number that
// deployHeroInCommandCenter sent under po.
void NetOperations::commandCenterEmptyWithPosition(int place) {
  request("hero.emptyCCByPo", {{"po", place}});
}
