/*
 * Decides what the shop lists and on which terms. goodsOf() turns a category into keys such as
 * "tower.t1"; the constructor of Offer takes such a key, picks a filler by its kind and lets it
 * set the table row, price, currency and limits. The reason for a refusal is a single number, so a
 * later check overwrites an earlier one and the order of the checks decides what the player is
 * told. refusal() turns that number back into a text. The row points into the configuration tables
 * and is not owned by the offer.
 */
#include "Classes/ui/shop/ShopGoods.h"

#include <algorithm>

#include "Classes/buildings/BuildingSwitches.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVBasement.h"
#include "Classes/buildings/kinds/Unlocks.h"
#include "Classes/core/Ask.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/Resource.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/items/RewardRoom.h"
#include "Classes/core/progress/VipInfo.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/Gates.h"

// --- The lists

namespace {

using Keys = std::vector<std::string>;

constexpr const char* kResourceGoods = "exWorker.2 producer.ra producer.rb producer.rc storage.s1 storage.s2";
constexpr const char* kTutorialResourceGoods = "exWorker.2 producer.rb storage.s1";
constexpr const char* kArmyGoods =
    "house.h1 barracks.b1 techcenter.tc1 bastion.b1 missilebase.m1 herohall.h1 herohall.h2 commandCenter.cc "
    "barracks.b2";
constexpr const char* kDefenceGoods =
    "tower.t1 tower.t2 defense.d1 tower.t3 landmine.l1 tower.t4 landmine.l2 tower.t5 landmine.l4 landmine.l3 "
    "tower.t6 landmine.l5 tower.t7 tower.t8";
constexpr const char* kMaps = "1 2 3 4 5 6 8";
constexpr const char* kOrnaments =
    "d14 d15 d16 d17 d4 d5 d6 d7 d8 d9 d10 d11 d12 d13 d28 d29 d30 d31 d32 d1 d2 d3 "
    "jp gb de fr nl be ro se dk au ch";
// These maps are refused as event prizes unless the player owns them, so of the maps listed above
// just 1, 2 and 3 can be bought.
constexpr int kEventMaps[] = {4, 5, 6, 8};

const Json::Value& props(const std::string& group) {
  return json::get(DvConfig::shared()->getPropConfig(), group);
}
bool hasPrice(const Json::Value& row) { return json::has(row, "gold") || json::has(row, "credit"); }

void addNames(Keys& keys, const std::string& kind, const char* names) {
  for (const std::string& name : split(names, ' ')) keys.push_back(kind + "." + name);
}

// Adds what has a price in a table by type and level.
void addPricedLevels(Keys& keys, const std::string& kind, const Json::Value& table, char mark) {
  // The mark joins type and level into the name: type "x" at level "3" becomes "diamond.x-3" for a
  // gem and "equipment.x_3" for equipment.
  for (const std::string& type : json::members(table))
    for (const std::string& level : json::members(table[type]))
      if (hasPrice(table[type][level])) keys.push_back(kind + "." + type + mark + level);
}

Keys treasures(const std::string& filter) {
  const bool onlySmallPacks = DvGM::shared()->getAndroid_package_name() == "android_cm";
  // A base that cannot store rc is not offered packs of it.
  const bool storesUranium = capacityOf(shownAccount(), Resource::rc) != 0;
  const auto wanted = [&](const std::string& name) {
    // An empty filter is found in any name, so it lets all names pass. The filter "rb" keeps names
    // such as "rb3".
    if (name.find(filter) == std::string::npos) return false;
    if (!storesUranium && name.find("rc") != std::string::npos) return false;
    return !onlySmallPacks || (name != "g3" && name != "g4" && name != "g5");
  };
  Keys keys;
  // The filter "gold" does not occur in pack names such as "g3", so the name test would drop them;
  // that filter therefore takes the whole group.
  for (const std::string& name : json::members(props("gold")))
    if (filter == "gold" || wanted(name)) keys.push_back("gold." + name);
  if (isSwitchedOn("zelborPay") && (filter.empty() || filter == "gold")) keys.push_back("zelborPay.payment");
  for (const std::string& name : json::members(props("buyResource")))
    if (wanted(name)) keys.push_back("buyResource." + name);
  return keys;
}

Keys items(const std::string& filter) {
  // Asking for gems also brings the suites, placed before them.
  const Keys groups = filter.empty()        ? Keys{"protect", "suite", "diamond", "order"}
                      : filter == "diamond" ? Keys{"suite", "diamond"}
                                            : Keys{filter};
  Keys keys;
  for (const std::string& group : groups) {
    // Gems are stored one step deeper than the other groups, by type and level. The loop below
    // runs on their group too, but adds just entries that have a price of their own.
    if (group == "diamond") addPricedLevels(keys, group, props(group), '-');
    for (const std::string& name : json::members(props(group)))
      if (hasPrice(props(group)[name])) keys.push_back(group + "." + name);
  }
  return keys;
}

// Equipment for aircraft comes last: aircraft are the last troops that a player gets.
Keys equipment() {
  Keys keys;
  addPricedLevels(keys, "equipment", DvConfig::shared()->getEquipConfig(), '_');
  // The partition is stable, so both halves keep the order of the table.
  std::stable_partition(keys.begin(), keys.end(),
                        [](const std::string& key) { return !key.starts_with("equipment.a"); });
  return keys;
}

Keys fixedList(int block) {
  // Buildings are checked against what the highest headquarters unlocks. Maps, ornaments and buffs
  // skip this check, and a block without a list, such as the bag, yields no keys.
  const auto buildings = [](const char* list) { return checkAndFiltrateBuilding(split(list, ' ')); };
  if (block == kResourceBlock)
    return buildings(DvGM::shared()->getCurNewTask() ? kTutorialResourceGoods : kResourceGoods);
  if (block == kArmyBlock) return buildings(kArmyGoods);
  if (block == kDefenceBlock) return buildings(kDefenceGoods);
  Keys keys;
  if (block == kDecorationBlock) {
    addNames(keys, "basementMap", kMaps);
    addNames(keys, "ornament", kOrnaments);
  }
  if (block == kBuffBlock)
    for (const char* group : kBuffGroups) addNames(keys, group, "b1 b2 b3");
  return keys;
}

}  // namespace

Keys goodsOf(int block, const std::string& filter) {
  if (block == kTreasureBlock) return treasures(filter);
  if (block == kItemBlock) return items(filter);
  if (block == kEquipmentBlock) return equipment();
  Keys keys = fixedList(block);
  // A highest level of 0 marks something as switched off; the builder is exempt by its key. Here
  // the filter must equal the whole kind, unlike in the treasure, where it is searched for in the
  // name: "tower" keeps "tower.t1" but not "defense.d1".
  std::erase_if(keys, [&](const std::string& key) {
    const bool switchedOff = key != kBuilderKey && getBuildingMaxLevel(key) == 0;
    return switchedOff || (!filter.empty() && ItemKey(key).kind != filter);
  });
  return keys;
}

Keys checkAndFiltrateBuilding(Keys keys) {
  const Json::Value& levels = json::at(DvConfig::shared()->getBuildingConfig(), "basement", "basement");
  // The number of levels serves as the key of the last one: a table of 10 levels reads "10". This
  // needs levels that are numbered from 1 without gaps.
  const Json::Value& allowed = json::at(levels, std::to_string(json::size(levels)), "unlock");
  std::erase_if(keys, [&](const std::string& key) { return key != kBuilderKey && !json::has(allowed, key); });
  return keys;
}

int getBuildingMaxLevel(const std::string& text) {
  const ItemKey key(text);
  return getBuildingMaxLevel(key.kind, key.name);
}

// --- An offer

namespace {

// The first two letters name the resource, so "rb3" belongs to rb. An unknown name falls back to
// ra.
Resource resourceOfPack(const std::string& name) {
  return resourceNamed(name.substr(0, 2)).value_or(Resource::ra);
}

// Needs the row to be set. Level 6 gives code 156, from which refusal() takes the 6 back. The
// level has to stay below 50, where the code would run into kEventPrize.
void needVip(Offer& offer) {
  const int level = json::intAt(*offer.row, "needVipLevel");
  if (ownVipLevel() >= level) return;
  offer.neededVip = level;
  offer.errorCode = kNeedsVip + level;
}

void offerBuilder(Offer& offer) {
  const int builders = ask(shownAccount(), &NetAccount::getWorkers);
  // The row is that of the next builder: with 2 builders it is "3". The sum is made in 64 bits so
  // that the largest int cannot overflow.
  offer.row = &json::at(DvConfig::shared()->getConfig(), "exWorker", std::to_string(int64_t{builders} + 1));
  offer.currency = "gold";
  offer.price = json::intAt(*offer.row, "gold");
  if (builders >= kMostBuilders) offer.errorCode = kHasAllBuilders;
}

void offerMap(Offer& offer) {
  const int id = json::toInt(offer.key.name);
  const NetAccount* account = shownAccount();
  offer.row = &json::get(DvConfig::shared()->getBasementMapConfig(), offer.key.name);
  offer.currency = "gold";
  offer.price = json::intAt(*offer.row, "gold");
  offer.owned = account && std::ranges::count(account->getOwnMapIdsArray(), id) > 0;
  offer.inUse = ask(account, &NetAccount::getUsingMapId) == id;
  // An owned map needs neither an event nor a VIP level, so its error code stays 0.
  if (offer.owned) return;
  if (std::ranges::count(kEventMaps, id) > 0)
    offer.errorCode = kEventPrize;
  else
    needVip(offer);
}

// For a building whose allowed number is reached. The headquarters knows the code for it; without
// a base or a headquarters the answer is that no more can be built.
int fullBuildingError(const std::string& key) {
  const DVBuildingSystem* own = currentBuildingSystem(true);
  const auto found = own ? own->allOf<DVHeadquarters>() : std::vector<DVHeadquarters*>();
  return found.empty() ? kNoMoreCode : found.front()->getErrorCodeWithFullBuilding(key);
}

void offerBuilding(Offer& offer) {
  offer.row = &json::at(DvConfig::shared()->getBuildingConfig(), offer.key.kind, offer.key.name, "1");
  if (offer.key.kind == "ornament") {
    needVip(offer);
    offer.price = json::intAt(*offer.row, "gold");
    if (offer.price != 0) offer.currency = "gold";
  }
  for (Resource resource : kResources) {
    const int cost = json::intAt(*offer.row, "resource", keyOf(resource));
    // The first cost that is not zero sets price and currency, and later ones are passed over. An
    // ornament for 50 gold that also lists 200 rb stays at 50 gold.
    if (cost == 0 || offer.price != 0) continue;
    offer.price = cost;
    offer.currency = keyOf(resource);
  }

  const int level = json::intAt(*offer.row, "_need", "basement.basement", 0);
  // The bare level is the error code here, which refusal() reads as the level that unlocks the
  // building.
  if (shownHeadquartersLevel() < level) offer.errorCode = offer.neededLevel = level;
  DVBuildingSystem* buildings = shownBuildingSystem();
  offer.count = buildings ? buildings->getBuildingInfoWithCatogoryName(offer.key.text) : nullptr;
  // None may be built yet. The code is at least 1, because 0 would mean that nothing stands in the
  // way. It replaces a code set above, while `neededVip` and `neededLevel` keep their values for
  // the card.
  if (!offer.count || offer.count->getM() == 0)
    offer.errorCode = std::max(level, 1);
  else if (!offer.count->hasRoom())
    offer.errorCode = fullBuildingError(offer.key.text);
}

void offerResources(Offer& offer) {
  const Resource resource = resourceOfPack(offer.key.name);
  const int amount = resourcePackAmount(offer.key.name);
  offer.currency = "gold";
  if (amount > 0)
    offer.price = resource == Resource::rc ? goldForRareShortfall(amount) : goldForShortfall(amount);
  // A pack is refused whole rather than cut down: with room for 300, a pack of 500 is blocked. A
  // pack that fills the storages comes to 0 when they are full, which ends here too.
  if (amount <= 0 || roomAtHome(resource) < amount) offer.errorCode = kStorageFull;
}

const Json::Value& rowOfGoods(const ItemKey& key) {
  if (key.kind == "equipment") return json::at(DvConfig::shared()->getEquipConfig(), key.type, key.level);
  if (key.kind == "diamond") return json::at(props(key.kind), key.type, key.level);
  if (key.isBuff()) return json::at(DvConfig::shared()->getBufferConfig(), key.kind, key.name);
  return json::get(props(key.kind), key.name);
}

void offerGoods(Offer& offer) {
  const std::string& kind = offer.key.kind;
  offer.row = &rowOfGoods(offer.key);
  if (kind == "buyResource") return offerResources(offer);
  if (kind == "gold") {
    offer.currency = "gold";
    // This is a whole number; priceText() goes back to the row to show the cents.
    offer.price = json::intAt(*offer.row, "priceEN");
  }
  if (hasPrice(*offer.row)) {
    // Gold wins when a row names both currencies.
    offer.currency = json::has(*offer.row, "gold") ? "gold" : "credit";
    offer.price = json::intAt(*offer.row, offer.currency);
  }
  if (kind == "protect" && shieldRestLeft(offer.key.name) > 0) offer.errorCode = kShieldRests;
  // Overwrites the code set by the check above, so a headquarters that is too low is the reason
  // given.
  if ((kind == "diamond" || kind == "suite" || kind == "order") && shownHeadquartersLevel() < kGemsLevel)
    offer.errorCode = kGemsLevel;
  // Noted only when nothing else stands in the way, since it does not block the card. Lacking gold
  // gets no code at all and shows just in the colour of the price.
  if (offer.errorCode == 0 && offer.currency == "credit" && offer.tooDear()) offer.errorCode = kLacksCredit;
}

}  // namespace

// The row starts at the null value, so it can be read even when a filler finds nothing. Builders
// and maps are told by kind before the building table is asked; what is in neither place counts as
// goods.
Offer::Offer(const std::string& text) : key(text), row(&json::kNull) {
  if (key.kind == "exWorker")
    offerBuilder(*this);
  else if (key.kind == "basementMap")
    offerMap(*this);
  else if (json::has(DvConfig::shared()->getBuildingConfig(), key.kind))
    offerBuilding(*this);
  else
    offerGoods(*this);
}

bool Offer::tooDear() const {
  if (key.kind == "gold" || currency.empty()) return false;  // real money is not the game's to count
  if (const auto resource = resourceNamed(currency)) return stockOf(shownAccount(), *resource) < price;
  // Having exactly the price is enough.
  return ask(shownAccount(), currency == "gold" ? &NetAccount::getGold : &NetAccount::getCredit) < price;
}

std::string Offer::priceText() const {
  if (key.kind != "gold") return amountText(price);
  return formatText("$%0.2f", json::toDouble(json::get(*row, "priceEN")));
}

std::string Offer::refusal() const {
  // Expects a code other than 0. Single codes come before the ranges, and higher ranges before
  // lower ones, because 1001 and 200 would also pass as VIP levels. So 156 asks for VIP 6, 105
  // shows "tip5", 53 allows more at level 3, and 7 unlocks at level 7.
  if (errorCode == kShieldRests) return tr("useProtectLater", durationText(shieldRestLeft(key.name)));
  if (errorCode == kEventPrize) return tr("activeGet");
  if (errorCode > kNeedsVip) return tr("needVipTip", errorCode - kNeedsVip);
  if (errorCode == kNoMoreCode) return tr("allBuilt");
  if (const std::string text = formatText("tip%d", errorCode - kPlainTip); errorCode > kPlainTip)
    return tr(text);
  if (errorCode > kMoreAtLevel) return tr("tip_basement_more", errorCode - kMoreAtLevel);
  return tr("tip_basement_unlock", errorCode);
}

// --- Single goods

int resourcePackAmount(const std::string& name) {
  const Resource resource = resourceOfPack(name);
  if (name.ends_with('3')) return roomAtHome(resource);  // fills the storages
  const double share = json::toDouble(json::at(props("buyResource"), name, "percent"));
  // The share is a fraction: 0.3 of a capacity of 1000 gives 300.
  return truncated(share * capacityOf(shownAccount(), resource));
}

std::string resourcePackText(const std::string& name) {
  return amountText(resourcePackAmount(name)) + " " +
         tr(std::string("resource.") + keyOf(resourceOfPack(name)));
}

float shieldRestHours(const std::string& name) { return json::floatAt(props("protect"), name, "cd"); }

int shieldRestLeft(const std::string& name) {
  // A double, because a float cannot hold a present-day time to the second. A use at 1000 with 2
  // hours of rest ends at 8200, so at 8000 there are 200 seconds left.
  const double lastUse = json::intAt(DvConfig::shared()->getMessageConfig(), "protect", name);
  return std::max(truncated(lastUse + shieldRestHours(name) * 3600 - serverTime()), 0);
}

static int monthCardEnd() { return json::intAt(DvConfig::shared()->getMessageConfig(), "monthcard", "et"); }
int monthCardSecondsLeft() { return std::max(secondsUntil(monthCardEnd()), 0); }
// Both times are cut to whole days before they are subtracted, so midnights count and not hours.
// From 23:00 on day 98 to 01:00 on day 100 makes 2, though just 26 hours pass.
int monthCardDaysLeft() { return std::max(monthCardEnd() / kDaySeconds - serverTime() / kDaySeconds, 0); }

// Returns true when the buff must not be prolonged. Exactly 30 days still pass, and so does a base
// without buff data.
bool refuseLongBuff(const std::string& group) {
  constexpr int kLongest = 30 * kDaySeconds;
  const DVBuffInfo* buffs = currentBuffInfo(true);
  return refused({{buffs && buffs->getBuffTimesStatus(group) > kLongest, "buffExceed30Days"}});
}
