/*
 * Gives the player items, keeps the equipment and applies the items he uses. initWithData() sets
 * up the managers for diamonds, props and cards, and fills the equipment held here. A reward list
 * goes through addItemsFromJson(), which picks level, time or id for each entry and passes most of
 * them to addItem(), where the key decides which account value or manager receives them. The use
 * methods change the shown account, report to NetAPI and end in finishUse(), which takes the item
 * from the stock unless it was just bought.
 */
#include "Classes/core/ItemConfig.h"

#include <algorithm>

#include "Classes/core/DvConfig.h"
#include "Classes/core/HeroModel.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/SoldierCardManager.h"
#include "Classes/core/SoldierConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/hero/DVMyHero.h"
#include "Classes/ui/hero/HeroUICtrl.h"

namespace {

// "category.name", as rewards and props are keyed.
struct Key {
  // Splits at the first dot: "user.gold" gives "user" and "gold". Without a dot the whole text is
  // the category and the name stays empty.
  explicit Key(const std::string& text) {
    const size_t dot = text.find('.');
    category = text.substr(0, dot);
    if (dot != std::string::npos) name = text.substr(dot + 1);
  }
  std::string category, name;
};

bool contains(const std::string& text, const char* part) { return text.find(part) != std::string::npos; }

const Json::Value& props(const Key& key) {
  return json::at(DvConfig::shared()->getConfig(), key.category, key.name);
}

void addSouls(int number) {
  // Without a current army the souls are dropped silently.
  if (SoldierConfig* army = currentSoldierConfig(true))
    army->setSoulNum(addClamped(army->getSoulNum(), number));
}

void addToAccount(int (NetAccount::*get)() const, void (NetAccount::*set)(int), int number) {
  if (NetAccount* own = ownAccount()) (own->*set)(addClamped((own->*get)(), number));
}

// Currencies and resources; the resource setters keep to their caps.
struct AccountReward {
  const char* key;
  int (NetAccount::*get)() const;
  void (NetAccount::*set)(int);
};
// Compared with the whole key, unlike the categories below. addItemsFromJson() uses the table to
// recognise such a reward, addItem() to find its getter and setter.
constexpr AccountReward kAccountRewards[] = {
    {"user.gold", &NetAccount::getGold, &NetAccount::setGold},
    {"user.credit", &NetAccount::getCredit, &NetAccount::setCredit},
    {"resource.ra", &NetAccount::getRa, &NetAccount::setRa},
    {"resource.rb", &NetAccount::getRb, &NetAccount::setRb},
    {"resource.rc", &NetAccount::getRc, &NetAccount::setRc},
};

// What a reward list hands to `addItem`: with the entry's level, its time key, or neither.
enum class Extra { None, Level, Time };
struct ListedReward {
  const char* category;
  Extra extra;
};
// A new category needs a row here and a branch in addItem(): without the row a reward list shows
// it in the toast but does not hand it out, unless one of the other tests there matches.
constexpr ListedReward kListedRewards[] = {
    {"diamond", Extra::Level},    {"order", Extra::None},    {"protect", Extra::None},
    {"soildercard", Extra::Time}, {"herocard", Extra::Time}, {"heroJfBook", Extra::Time},
    {"heroXpBook", Extra::None},  {"vipcard", Extra::None},  {"rescard", Extra::Time},
    {"missilecard", Extra::Time},
};

std::string displayName(const std::string& key) {
  // Cards of one kind share one title, whatever follows in their key; other items have a text
  // under their full key.
  for (const char* card : {"herocard", "soildercard", "heroJfBook", "rescard", "missilecard"})
    if (contains(key, card)) return tr(card);
  return tr(key);
}

}  // namespace

ItemConfig* ItemConfig::createWithData(const Json::Value& stock, const Json::Value& items) {
  auto* config = ReleasePool::add(new ItemConfig);
  config->initWithData(stock, items);
  return config;
}

// Diamonds and equipment come from items, props and cards from stock. The member names under
// "equipment" are the ids by which the pieces are found later.
bool ItemConfig::initWithData(const Json::Value& stock, const Json::Value& items) {
  DiamondManager::create(json::get(items, "dia"));
  PropertyModel::create(stock);
  SoldierCardManager::create(json::get(stock, "specialcard"));
  const Json::Value& equipment = json::get(items, "equipment");
  for (const std::string& id : json::members(equipment)) addEquipmentByInfo(equipment[id], id);
  return true;
}

// Returns null for an unknown id, which the callers in this class check.
EquipmentModel* ItemConfig::getEquipmenModel(const std::string& id) const {
  const auto* item = equipment_.find(id);
  return item ? item->get() : nullptr;
}

float ItemConfig::getEquipmentAddValue(const std::string& id) const {
  const EquipmentModel* item = getEquipmenModel(id);
  // An unknown id adds 0, so a caller can sum the bonuses of empty slots too.
  return item ? item->getAddValue() : 0;
}

void ItemConfig::addEquipmentByInfo(const Json::Value& record, const std::string& id) {
  // A record with an id already present replaces the older piece.
  equipment_[id] = EquipmentModel::create(record, id);
}
void ItemConfig::removeEquipMentEquipId(const std::string& id) { equipment_.erase(id); }
void ItemConfig::bindingEquipByInfo(const std::string& owner, const std::string& id) {
  if (EquipmentModel* item = getEquipmenModel(id)) item->setOwner(owner);
}

void ItemConfig::addaddDiamondByInfo(const std::string& key) {
  DiamondManager::orEmpty()->addDiamondByInfo(key, 1);
}
void ItemConfig::addItemByInfo(const std::string& key, int number) {
  PropertyModel::orEmpty()->addPropertyByInfo(key, number);
}
void ItemConfig::removeItemByInfo(const std::string& key, int number) {
  PropertyModel::orEmpty()->usePropertyByInfo(key, number);
}

float ItemConfig::getDiamondAddValue(const std::string& type, int level) const {
  // Builds the same "name-level" key under which addItem() stores a diamond, such as "x-3" for
  // type x at level 3. The two must stay alike.
  return DiamondManager::orEmpty()->getAddPercentByKey(type + "-" + std::to_string(level));
}

int ItemConfig::getpPropAddValue(const std::string& category, const std::string& name) const {
  // The value sits under a different member by category: hours for protection, xp for VIP cards,
  // "add" for the rest.
  const char* member = category == "protect" ? "hour" : category == "vipcard" ? "xp" : "add";
  return json::intAt(DvConfig::shared()->getConfig(), category, name, member);
}

void ItemConfig::addItemsFromJson(const Json::Value& entries) {
  std::string summary = tr("gain");
  // Anything but an array counts as empty, and then the toast shows this heading alone.
  const int count = entries.isArray() ? json::size(entries) : 0;
  for (int i = 0; i < count; ++i) {
    const Json::Value& entry = entries[i];
    const std::string name = json::textAt(entry, "name");
    const int number = json::intAt(entry, "num");
    summary += displayName(name) + "x" + std::to_string(number);
    // Entries are parted by two spaces, but the fourth is followed by a line break, so the fifth
    // opens a second line. Nothing follows the last one.
    if (i != count - 1) summary += i == 3 ? "\n  " : "  ";

    const Key key(name);
    if (std::any_of(std::begin(kAccountRewards), std::end(kAccountRewards),
                    [&](const AccountReward& reward) { return name == reward.key; })) {
      addItem(name, number, 0, 0);
    } else if (key.category == "equipment") {
      const Json::Value& ids = json::get(entry, "ids");  // one new item each
      // Stops at the smaller of the two numbers, as a piece cannot be stored without its id: a
      // number of 3 with two ids gives two pieces.
      for (int k = 0; k < std::min(number, json::size(ids)); ++k)
        addItem(name, number, json::intAt(entry, "n", "level"), json::intAt(ids, k));
    } else if (key.category == "hero") {
      // Any key of the hero category counts as souls here, whereas addItem() takes only
      // "hero.soul".
      addSouls(number);
    } else if (const auto* listed =
                   std::find_if(std::begin(kListedRewards), std::end(kListedRewards),
                                [&](const ListedReward& row) { return key.category == row.category; });
               listed != std::end(kListedRewards)) {
      addItem(name, number,
              listed->extra == Extra::Level  ? json::intAt(entry, "n", "level")
              : listed->extra == Extra::Time ? json::intAt(entry, "gtime")
                                             : 0,
              0);
    } else if (contains(name, "Buff")) {
      addItem(name, number, 0, 0);
    } else if (contains(name, "vipadd")) {
      // Goes straight to the account, because addItem() has no branch for this key.
      addToAccount(&NetAccount::getBuyGoldCoins, &NetAccount::setBuyGoldCoins, number);
    }
  }
  showToast(summary);
}

// The tests run from the most exact to the loosest: full account keys, then categories, then the
// card manager, and last the parts of a name. levelOrTime is the level of a diamond or equipment
// and the time key of a card. A key that matches nothing changes nothing.
void ItemConfig::addItem(const std::string& keyText, int number, int levelOrTime, int id) {
  for (const AccountReward& reward : kAccountRewards)
    if (keyText == reward.key) return addToAccount(reward.get, reward.set, number);

  const Key key(keyText);
  const std::string extra = std::to_string(levelOrTime);
  if (key.category == "diamond") {
    DiamondManager::orEmpty()->addDiamondByInfo(key.name + "-" + extra, number);
  } else if (key.category == "equipment") {
    // A reward brings only name, level and id, so the rest of the record is looked up in the
    // config before the piece is created.
    addEquipmentByInfo(getEquipPropByEqName(keyText, levelOrTime), std::to_string(id));
  } else if (key.category == "suite") {
    // A suite is not stored itself: it is unfolded into the gems the config lists, each with its
    // own level and number.
    for (const Json::Value& gem : json::at(DvConfig::shared()->getPropConfig(), "suite", key.name, "r"))
      DiamondManager::orEmpty()->addDiamondByInfo(
          Key(json::textAt(gem, "name")).name + "-" + std::to_string(json::intAt(gem, "n", "level")),
          json::intAt(gem, "num"));
  } else if (keyText == "hero.soul") {
    addSouls(number);
  } else if (SoldierCardManager::orEmpty()->addCard(key.category, key.name, number, extra)) {
    // The card manager is asked about each key that got this far; if it takes the item, the prop
    // tests below are not reached.
    return;
  } else if (key.category == "order" || key.category == "protect" || key.category == "rename" ||
             key.category == "heroXpBook" || contains(keyText, "Buff") || contains(keyText, "vipcard")) {
    addItemByInfo(keyText, number);
  }
}

// Builds a record in the form that EquipmentModel::init() reads. That method takes level, name and
// type from it and looks up the quality in the config on its own.
Json::Value ItemConfig::getEquipPropByEqName(const std::string& keyText, int level) const {
  const std::string name = Key(keyText).name;
  const Json::Value& qualities = json::get(DvConfig::shared()->getEquipPConfig(), name);
  const auto names = json::members(qualities);
  const std::string quality = names.empty() ? "" : names.front();
  Json::Value record(Json::objectValue);
  record["name"] = name;
  record["owner"] = false;
  record["level"] = level;
  record["type"] = json::textAt(DvConfig::shared()->getEquipConfig(), name, std::to_string(level), "type");
  record["_p"] = std::atoi(quality.c_str());
  record["base"] = json::floatAt(qualities, quality, "base", 0);
  return record;
}

// Merges heroes from a JSON text into the current army: both rosters hold them by id under "data",
// and "jf" is added to the present amount. Without an army the text is ignored.
void ItemConfig::addHeroValue(const std::string& text) {
  SoldierConfig* army = currentSoldierConfig(true);
  if (!army) return;
  const Json::Value value = json::parse(text);
  for (const char* roster : {"h1", "h2"}) {
    const Json::Value& heroes = json::at(value, roster, "data");
    for (const std::string& id : json::members(heroes))
      army->insertHero(HeroModel::create(heroes[id], id, roster));
  }
  army->setJifen(addClamped(army->getJifen(), json::intAt(value, "jf")));
  // Done last, so the list, if it is open, is rebuilt with the new heroes already in the army.
  if (HeroUICtrl* panel = HeroUICtrl::shared())
    if (DVMyHero* list = panel->getMyHero()) list->refreshAfterHeroesInfoChanged();
}

namespace {

// What remains to be done once a used item has had its effect.
void finishUse(const Key& key, bool bought, const std::string& message) {
  // A bought item is used on the spot and never entered the stock, so there is nothing to take
  // off.
  if (!bought) PropertyModel::orEmpty()->usePropertyByInfo(key.category + "." + key.name, 1);
  showToast(bought ? tr("buySuccess") + " " + message : message);
}

}  // namespace

void ItemConfig::useProtectByInfo(const std::string& name, bool bought) {
  const int now = NetAPI::shareInstance()->getTimeStamp();
  // Works on a copy that is stored again below. Both levels are made objects first, since a member
  // cannot be set on a value of another type.
  Json::Value messages = DvConfig::shared()->getMessageConfig();
  if (!messages.isObject()) messages = Json::objectValue;
  if (!messages["protect"].isObject()) messages["protect"] = Json::objectValue;
  messages["protect"][name] = now;
  DvConfig::shared()->setMessageConfig(messages);

  const Key key("protect." + name);
  const int hours = json::intAt(props(key), "hour");
  // Running protection is extended, not restarted: with now at 1000 and protection until 5000, two
  // hours lead to 12200. If it has already run out, counting begins now, which gives 8200.
  if (NetAccount* account = shownAccount())
    account->setProtect(addClamped(std::max(account->getProtect(), now), hours * 3600));
  NetAPI::shareInstance()->addProtectByInfo(name, bought);
  // The message speaks of whole days, so 36 hours are shown as 1.
  finishUse(key, bought, tr("protectUsed", hours / 24));
}

void ItemConfig::useOrderByInfo(const std::string& name, bool bought) {
  const Key key("order." + name);
  const int amount = json::intAt(props(key), "add");
  // The order balance of the shown account rises at once, without waiting for an answer to the
  // NetAPI call that follows.
  if (NetAccount* account = shownAccount()) account->setOrder(addClamped(account->getOrder(), amount));
  NetAPI::shareInstance()->addOrderByInfo(name, bought);
  finishUse(key, bought, tr("orderUsed", amount));
}

// Same course as useOrderByInfo(): the effect, then the report, then the stock. The amount comes
// from the config under "magic" and the item's name, and the same key takes the item off the
// stock.
void ItemConfig::useMagicByInfo(const std::string& name, bool bought) {
  const Key key("magic." + name);
  const int amount = json::intAt(props(key), "add");
  if (NetAccount* account = shownAccount()) account->setMagic(addClamped(account->getMagic(), amount));
  NetAPI::shareInstance()->addMagicByInfo(name, bought);
  finishUse(key, bought, tr("magicUsed", amount));
}
