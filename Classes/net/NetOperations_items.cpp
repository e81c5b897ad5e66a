/*
 * Sends the requests of the shop and the inventory: buying and using items, buffs, maps,
 * equipment, gems and cards, and discarding cards. The way of paying reaches the server in two
 * forms, as the text that payType makes from a flag, or as the plain flag useGold, depending on
 * the action. buyEquipmentByInfo alone returns the result of request. Prices and stocks are not
 * looked at here, so a caller that wants to refuse a purchase must do so beforehand.
 */
#include "Classes/net/NetOperations.h"

// Both results are string literals, so the pointer stays valid for good. The words are part of the
// request and must not be translated or reworded.
static const char* payType(bool gold) { return gold ? "gold" : "credit"; }

// The flag stands before the count here, but first of all in buyEquipmentByInfo. An int converts
// silently to bool, so swapped arguments can compile.
void NetOperations::buyItemsWithInfo(const std::string& category, const std::string& name, bool gold,
                                     int num) {
  request("user.buyItem", {{"catogory", category}, {"name", name}, {"payType", payType(gold)}, {"num", num}});
}
// The percentage is passed on unscaled, so the caller must already use the scale the server
// expects.
void NetOperations::buyResourceByType(const std::string& type, const std::string& name, float percent) {
  request("user.buyResource", {{"type", type}, {"name", name}, {"percent", percent}});
}
// Passes true as the third argument of request and hands its result to the caller, which the other
// purchases here do not.
Json::Value NetOperations::buyEquipmentByInfo(bool gold, const std::string& name, int num) {
  return request("user.buyEquipment", {{"payType", payType(gold)}, {"name", name}, {"num", num}}, true);
}
void NetOperations::buyDiamondByInfo(const std::string& name, bool gold, int num, int level) {
  request("user.buyDiamond", {{"name", name}, {"payType", payType(gold)}, {"num", num}, {"level", level}});
}
// Buffs send their category under category, while buyItemsWithInfo sends it under catogory; a
// helper shared by the two would have to keep both keys.
void NetOperations::buyBufferWithInfo(const std::string& category, const std::string& name) {
  request("user.buyBuff", {{"category", category}, {"name", name}});
}
void NetOperations::useBufferWithInfo(const std::string& category, const std::string& name) {
  request("user.useBuff", {{"category", category}, {"name", name}});
}
void NetOperations::buyWorker() { request("user.buyWorker"); }
void NetOperations::buyMap(int mapId) { request("user.buyMap", {{"mapId", mapId}}); }
void NetOperations::useMap(int mapId) { request("user.useMap", {{"mapId", mapId}}); }
// This method and the next two differ only in their action. They send useGold itself, not the text
// from payType.
void NetOperations::addProtectByInfo(const std::string& name, bool useGold) {
  request("user.buyProtect", {{"name", name}, {"useGold", useGold}});
}
void NetOperations::addOrderByInfo(const std::string& name, bool useGold) {
  request("user.buyOrder", {{"name", name}, {"useGold", useGold}});
}
void NetOperations::addMagicByInfo(const std::string& name, bool useGold) {
  request("user.buyMagic", {{"name", name}, {"useGold", useGold}});
}
void NetOperations::useEquipmentByequipmentId(int equipmentId, const std::string& owner) {
  request("user.useEquipment", {{"equipmentId", equipmentId}, {"owner", owner}});
}
// The key soilderType is spelled differently from the parameter, and attribute goes out as
// attrType.
void NetOperations::rmEquipmentByequipmentId(int equipmentId, const std::string& soldier,
                                             const std::string& attribute) {
  request("user.rmEquipment",
          {{"equipmentId", equipmentId}, {"soilderType", soldier}, {"attrType", attribute}});
}
void NetOperations::upgradeEquipmentByEquipmentId(int equipmentId, bool keepLevel) {
  request("user.upgradeEquipment", {{"equipmentId", equipmentId}, {"keepEquipLevel", keepLevel}});
}
// The id is a string here, while the other equipment calls take an int.
void NetOperations::exchangeEquipToCredit(const std::string& equipmentId) {
  request("user.exchangeEquipToCredit", {{"equipmentId", equipmentId}});
}
// The four gem types go out in the order of the arguments, with one level for the whole request.
// They have no levels of their own, so gems of different levels cannot be expressed.
void NetOperations::upgradeDiamond(const std::string& first, const std::string& second,
                                   const std::string& third, const std::string& fourth, int level) {
  request("user.upgradeDiamond", {{"firstType", first},
                                  {"secondType", second},
                                  {"thirdType", third},
                                  {"fourthType", fourth},
                                  {"level", level}});
}
// The gtime goes along as text beside the name, so cards with the same name but another gtime make
// different requests.
void NetOperations::useHeroCard(const std::string& name, const std::string& gtime, int num) {
  request("hero.useHeroCard", {{"name", name}, {"gtime", gtime}, {"num", num}});
}
void NetOperations::useHeroJfBook(const std::string& name, const std::string& gtime, int num) {
  request("hero.useHeroJfBook", {{"name", name}, {"gtime", gtime}, {"num", num}});
}
void NetOperations::useSoldierCard(const std::string& type, const std::string& gtime, int num) {
  request("user.useSoilderCard", {{"type", type}, {"gtime", gtime}, {"num", num}});
}
void NetOperations::useTimeCardAll(const std::string& category, const std::string& name,
                                   const std::string& gtime, int num) {
  request("user.useSpecialCard", {{"catogory", category}, {"name", name}, {"gtime", gtime}, {"num", num}});
}
void NetOperations::useNoTimeCardAll(const std::string& category, const std::string& name, int num) {
  request("user.useVipCard", {{"name", name}, {"num", num}});
}
// Discards by category and name without a count or gtime. The action belongs to hero, although
// soldier cards are discarded through user.
void NetOperations::throwItemCard(const std::string& category, const std::string& name) {
  request("hero.deleteSpecialCardOutDate", {{"catogory", category}, {"name", name}});
}
void NetOperations::throwSoldierCard(const std::string& type) {
  request("user.deleteSoilderCardOutDate", {{"type", type}});
}
