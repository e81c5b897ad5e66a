/*
 * Takes a picture of what the player owns and compares two of them, one from before a log-in and
 * one from after it. The constructor walks through account, buildings, army, heroes and items and
 * files each value as text under a dotted name, with a slack for those that change with time.
 * Before taking a picture, areSettled tells whether some timer is about to run out and spoil the
 * comparison. The names from broughtByTime can be handed to differencesTo as exceptions.
 */
#include "tests/play/Holdings.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/battle/defences/DVLandMine.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/buildings/kinds/DVQueueBuilding.h"
#include "Classes/buildings/kinds/DVTechCenter.h"
#include "Classes/core/DVBuffInfo.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Orders.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/core/items/SoldierCardManager.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"

namespace {

// Pairs the last part of a name with its getter, so a further plain number of the account needs
// only a line here.
constexpr struct {
  const char* name;
  int (NetAccount::*get)() const;
} kAccountValues[] = {
    {"level", &NetAccount::getLevel},     {"xp", &NetAccount::getXp},
    {"gold", &NetAccount::getGold},       {"credit", &NetAccount::getCredit},
    {"ra", &NetAccount::getRa},           {"rb", &NetAccount::getRb},
    {"rc", &NetAccount::getRc},           {"magic", &NetAccount::getMagic},
    {"workers", &NetAccount::getWorkers}, {"warpoint", &NetAccount::getWarpoint},
    {"vip", &NetAccount::getVipLevel},    {"map", &NetAccount::getUsingMapId},
    {"csv", &NetAccount::getAllianceCsv},
};

std::string nameOf(const DVBuilding* building) {
  return "building." + building->kindKey() + "." + std::to_string(building->getBid());
}

// The orders by kind, with the one in production: after a log-in they may lie in other slots.
std::string ordersOf(const DVQueueBuilding& line) {
  // Starts with the order in production, counted as one, and adds the waiting slots. One a in
  // production with slots of 2 a and 1 b gives "3 a, 1 b". An idle line has an empty name, which
  // the loop below skips. The map sorts by kind, so equal orders give equal texts.
  std::map<std::string, int> orders{{line.getOrderName(), 1}};
  for (const auto& slot : line.getQueue()) orders[slot->getName()] += slot->getOrderCount();
  std::string text;
  for (const auto& [kind, count] : orders)
    if (!kind.empty() && count > 0)
      text += formatText("%s%d %s", text.empty() ? "" : ", ", count, kind.c_str());
  return text;
}

}  // namespace

// The slack in seconds is stored before the body runs, because the notes below read it.
Holdings::Holdings(int clocksApart) : clocksApart_(clocksApart) {
  noteAccount();
  noteBuildings();
  noteArmy();
  noteHeroes();
  noteItems();
}

bool Holdings::areSettled(int clocksApart) {
  const int now = NetAPI::shareInstance()->getTimeStamp();
  // When the two clocks differ by more than the slack allows, no comparison of times would hold.
  if (std::abs(now - static_cast<int>(Clock::seconds())) > clocksApart) return false;
  constexpr int kUntilCompared = 10;  // seconds
  const auto soon = [=](int left) {
    // With clocks 2 seconds apart, a timer with 1 to 12 seconds left counts as soon: it could run
    // out between the two pictures.
    return left > 0 && left <= clocksApart + kUntilCompared;  // a halted line has 0 left
  };
  const NetAccount* account = ownAccount();
  // Orders come back one by one, counted from the last use, and only while there are fewer than
  // the maximum. At the maximum nothing is pending.
  if (account && ordersNow() < account->getMaxOrder() &&
      soon(account->getLastUseorder() + DvConfig::shared()->getOrderRecoverSpeed() - now))
    return false;
  const DVBuildingSystem* system = currentBuildingSystem(true);
  // Without a building system there is nothing to wait for, so that counts as settled.
  return !system || std::ranges::none_of(system->getAllBuildings(), [&](const DVBuilding* building) {
    // A production line has a timer of its own, which may run while the building itself is idle,
    // so both are looked at.
    const auto* line = dynamic_cast<const DVQueueBuilding*>(building);
    return (building->getStatus() != kStateIdle && soon(building->surplusTime())) ||
           (line && soon(line->surplusProTime()));
  });
}

std::vector<std::string> Holdings::broughtByTime(const Json::Value& buildings) {
  std::vector<std::string> names;
  const DVBuildingSystem* system = currentBuildingSystem(true);
  if (!system) return names;
  for (const DVBuilding* one : system->getAllBuildings()) {
    const bool comesByItself = one->is(Category::Box) || one->is(Category::Obstacle);
    // The buildings are nested by category, name, "_ab" and number. A box or obstacle that is on
    // the map but not in there has appeared in the meantime.
    const Json::Value& ofKind = json::at(buildings, one->getCategory(), one->getName(), "_ab");
    // The dot at the end keeps number 1 from also matching 10 to 19, since differencesTo compares
    // the beginnings of names.
    if (comesByItself && json::get(ofKind, std::to_string(one->getBid())).isNull())
      names.push_back(nameOf(one) + ".");
  }
  return names;
}

void Holdings::note(const std::string& what, const std::string& text) {
  // Nothing and zero are not filed, so a value that is 0 in one picture and absent in the other
  // makes no difference.
  if (!text.empty() && text != "0") values_[what] = {text};
}

void Holdings::note(const std::string& what, int number, int slack) {
  if (number != 0) values_[what] = {std::to_string(number), slack};
}

void Holdings::noteAccount() {
  const NetAccount* account = ownAccount();
  if (!account) return;
  note("account.name", account->getName());
  for (const auto& value : kAccountValues)
    note(std::string("account.") + value.name, (account->*value.get)());
  note("account.order", ordersNow());  // the account alone does not count those that have come back
  // The account holds the moment when the protection ends. It is turned into seconds left, and one
  // that is over becomes 0 and is not filed.
  note("account.protect", std::max(0, account->getProtect() - NetAPI::shareInstance()->getTimeStamp()),
       clocksApart_);
  note("account.alliance", json::intAt(account->getAllianceInfo(), "id"));
  if (const DVBuffInfo* buffs = currentBuffInfo(true))
    for (const std::string group : {"landmineBuff", "soilderBuff", "towerBuff", "heroBuff", "baseBuff"})
      note("buff." + group, buffs->getBuffTimesStatus(group), clocksApart_);
}

void Holdings::noteBuildings() {
  const DVBuildingSystem* system = currentBuildingSystem(true);
  if (!system) return;
  for (const DVBuilding* building : system->getAllBuildings()) {
    const std::string what = nameOf(building);
    const Point cell = building->getUnitPosition();
    // A text of two numbers, so even a building at 0 0 is filed, and one that vanishes shows up as
    // a difference.
    note(what + ".place", formatText("%.0f %.0f", cell.x, cell.y));
    note(what + ".level", building->getLevel());
    note(what + ".state", building->getStatus());
    if (building->isBeingBuilt()) note(what + ".secondsLeft", building->surplusTime(), clocksApart_);
    if (const auto* tower = dynamic_cast<const DVTower*>(building)) {
      note(what + ".mode", tower->getattacktype());
      note(what + ".rounds", tower->getbulletRemainNum());
      for (const auto& [socket, level] : tower->getDiamondDic()) note(what + ".gem." + socket, level);
    }
    if (const auto* mine = dynamic_cast<const DVLandMine*>(building))
      note(what + ".spent", mine->getIsUsed());
    // The stock grows between the pictures, so the slack is what is produced in that time plus one
    // for rounding: at 0.5 a second and 4 seconds, 1 + 2 = 3.
    if (const auto* producer = dynamic_cast<const DVProducer*>(building))
      note(what + ".holds", producer->producerResAmount(),
           1 + static_cast<int>(producer->ps() * static_cast<float>(clocksApart_)));
    if (const auto* line = dynamic_cast<const DVQueueBuilding*>(building))
      note(what + ".queue", ordersOf(*line));
    if (const auto* centre = dynamic_cast<const DVTechCenter*>(building)) {
      const TrainNode* job = centre->getTrainNode();
      // A node may be there without a training going on, and then its name says nothing.
      if (job && job->getIsTraining()) note(what + ".trains", job->getName());
    }
  }
}

void Holdings::noteArmy() {
  SoldierConfig* army = currentSoldierConfig(true);
  if (!army) return;
  for (const auto& [kind, troop] : army->getSoilders()) {
    const std::string what = "troop." + kind;
    note(what + ".count", troop->getC());
    note(what + ".level", troop->getLevel());
    // Four numbers in one text, filed even when all are 0, so each kind of troop leaves a trace.
    note(what + ".aptitudes",
         formatText("%d %d %d %d", troop->getDP(), troop->getDfP(), troop->getLP(), troop->getSP()));
    note(what + ".wears.d", troop->getDE());
    note(what + ".wears.df", troop->getDfE());
    note(what + ".wears.l", troop->getLE());
    note(what + ".wears.s", troop->getSE());
  }
  for (const auto& [kind, missile] : army->getMissiles()) {
    note("missile." + kind + ".count", missile->getC());
    note("missile." + kind + ".level", missile->getLevel());
  }
}

void Holdings::noteHeroes() {
  const SoldierConfig* army = currentSoldierConfig(true);
  if (!army) return;
  note("heroes.souls", army->getSoulNum());
  note("heroes.points", army->getJifen());
  for (DVHeroesInfo* roster : {army->getNearHeroes(), army->getFarHeroes()}) {
    // Either of the two rosters may be missing; the other is still noted.
    if (!roster) continue;
    for (const auto& [id, hero] : roster->getMyHeroes()) {
      const std::string what = "hero." + id;
      note(what + ".type", hero->getType());
      note(what + ".level", hero->getLevel());
      note(what + ".status", hero->getStatus());
      // Life comes back with time, so it gets the same kind of slack as a producer's stock.
      note(what + ".life", hero->getLife(),
           1 + static_cast<int>(hero->getPl() * static_cast<float>(clocksApart_)));
      note(what + ".upgradeBegan", hero->getUpgradeSt(), clocksApart_);
      note(what + ".xp", hero->getXp());
      note(what + ".breaks", hero->getBreakTimes());
      note(what + ".position", army->getHeroPosition(hero));
    }
  }
}

void Holdings::noteItems() {
  const ItemConfig* items = currentItemConfig(true);
  if (!items) return;
  // Name, level and quality go into one text, so a changed piece gives a single line that shows
  // both states.
  for (const auto& [id, piece] : items->getEquipData())
    note("equipment." + id,
         formatText("%s, level %d, quality %d", piece->getName().c_str(), piece->getLevel(), piece->getP()));
  for (const auto& [kind, gems] : items->getDiamondData()) note("gem." + kind, gems.num);
  for (const auto& [kind, count] : items->getGdata()) note("prop." + kind, count);
  // By name, whenever they run out.
  std::map<std::string, int> cards;
  // Adds up the batches in use: 3 of a card in one batch and 2 in another make 5. A log-in may
  // therefore split them differently without a difference.
  const auto count = [&](const std::string& category, const Json::Value& stock) {
    for (const Json::Value& batch : json::get(stock, "inUse"))
      for (const std::string& name : json::members(batch))
        cards[category + "." + name] += json::intAt(batch, name, "num");
  };
// CARD_KINDS applies this to each kind of card. Only the category and the stock are used, but the
// macro must take all four arguments that the list passes.
#define KIND(category, Stock, KeyList, add) count(category, SoldierCardManager::orEmpty()->get##Stock());
  CARD_KINDS(KIND)
#undef KIND
  for (const auto& [name, number] : cards) note("card." + name, number);
}

std::string Holdings::differencesTo(const Holdings& after, const std::vector<std::string>& but) const {
  // Brings both pictures together by name. A name found in only one of them leaves the other side
  // with an empty text, which is shown as none.
  std::map<std::string, std::pair<Value, Value>> both;
  for (const auto& [what, value] : values_) both[what].first = value;
  for (const auto& [what, value] : after.values_) both[what].second = value;
  const auto shown = [](const Value& value) { return value.text.empty() ? "none" : value.text; };
  std::string lines;
  for (const auto& [what, values] : both) {
    const auto& [was, is] = values;
    // The larger of the two, because a side that is missing brings no slack with it.
    const int slack = std::max(was.slack, is.slack);
    // An empty text reads as 0 here. With a slack of 3, a value of 2 against none passes, while 5
    // against none is reported. Without slack the texts must be equal.
    const bool same = slack ? std::abs(std::atol(was.text.c_str()) - std::atol(is.text.c_str())) <= slack
                            : was.text == is.text;
    if (!same && std::ranges::none_of(
                     but, [&what = what](const std::string& start) { return what.starts_with(start); }))
      lines += "  " + what + ": " + shown(was) + " before the log-in, " + shown(is) + " after it\n";
  }
  // Empty when nothing differs; otherwise the lines are in the order of their names.
  return lines;
}
