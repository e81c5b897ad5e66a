/*
 * Holds a base's equipment and sends rewards, purchases and used items to where they are kept: the
 * account, the army, the stores of gems, cards and props, or the equipment here. A reward list
 * runs through applyList, where kEntries decides how an entry is read; most entries go on to
 * addItem, where kItems decides what is added. Both tables are searched by "category.name" key.
 * Using a protect, order or magic item applies the effect locally, calls NetAPI and ends in
 * finishUse.
 */
#include "Classes/core/items/ItemConfig.h"

#include <algorithm>

#include "Classes/core/Ask.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Orders.h"
#include "Classes/core/Ratio.h"
#include "Classes/core/TimeText.h"
#include "Classes/core/army/HeroModel.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/RewardRoom.h"
#include "Classes/core/items/SoldierCardManager.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/hero/HeroUICtrl.h"

namespace {

bool contains(const std::string& text, const char* part) { return text.find(part) != std::string::npos; }

// "category.name", as rewards and props are keyed.
struct Key {
  // Splits at the first dot, so "a.b.c" has category "a" and name "b.c". Without a dot the whole
  // text is the category and the name stays empty.
  explicit Key(const std::string& key) : text(key) {
    const size_t dot = text.find('.');
    category = text.substr(0, dot);
    if (dot != std::string::npos) name = text.substr(dot + 1);
  }
  std::string text, category, name;
};

const Json::Value& props(const Key& key) {
  return json::at(DvConfig::shared()->getConfig(), key.category, key.name);
}

void addSouls(int number) {
  if (SoldierConfig* army = currentSoldierConfig(true))
    army->setSoulNum(addClamped(army->getSoulNum(), number));
}

// The getter and setter are passed as member pointers, so one function serves every balance.
// Without an account the amount is dropped.
void addToAccount(int (NetAccount::*get)() const, void (NetAccount::*set)(int), int number) {
  if (NetAccount* own = ownAccount()) (own->*set)(addClamped((own->*get)(), number));
}

// Which keys a row of the tables below is for. Rows are tried in order; the first that fits counts.
struct Match {
  enum { Whole, Category, Part } by;
  const char* text;

  // Part looks through the whole key, category included, while Category must equal all that stands
  // before the dot.
  bool fits(const Key& key) const {
    return by == Whole ? key.text == text : by == Category ? key.category == text : contains(key.text, text);
  }
};
constexpr Match whole(const char* key) { return {Match::Whole, key}; }
constexpr Match category(const char* category) { return {Match::Category, category}; }
constexpr Match part(const char* part) { return {Match::Part, part}; }

// Null when no row fits; callers then do nothing with the key. The length of the table is deduced
// from the array.
template <class Row, size_t count>
const Row* rowFor(const Row (&rows)[count], const Key& key) {
  const Row* found = std::find_if(rows, rows + count, [&](const Row& row) { return row.match.fits(key); });
  return found == rows + count ? nullptr : found;
}

// --- What `addItem` adds. `extra` is the level of a gem or of equipment, or the time key of a card.

struct Item {
  Key key;
  int number, extra, id;
};

void addProp(ItemConfig& items, const Item& item, const char*) {
  items.addItemByInfo(item.key.text, item.number);
}
// Builds the key that DiamondManager uses: "diamond.x" at level 3 becomes "x-3".
void addGem(ItemConfig&, const Item& item, const char*) {
  DiamondManager::orEmpty()->addDiamondByInfo(item.key.name + "-" + std::to_string(item.extra), item.number);
}
// Adds one piece per call, stored under item.id. A piece already held under that id is replaced.
void addEquipment(ItemConfig& items, const Item& item, const char*) {
  items.addEquipmentByInfo(items.getEquipPropByEqName(item.key.text, item.extra), std::to_string(item.id));
}
// A set is not stored itself: its gems are read from the config and added one kind at a time.
// Their names carry a category, which Key strips off.
void addGemSet(ItemConfig&, const Item& item, const char*) {
  for (const Json::Value& gem : json::at(DvConfig::shared()->getPropConfig(), "suite", item.key.name, "r"))
    DiamondManager::orEmpty()->addDiamondByInfo(
        Key(json::textAt(gem, "name")).name + "-" + std::to_string(json::intAt(gem, "n", "level")),
        json::intAt(gem, "num"));
}
// `kind` is the text of the row that matched, not the category of the key. For a row made with
// part() the two can differ, and the card is filed under the row's text.
void addCard(ItemConfig&, const Item& item, const char* kind) {
  SoldierCardManager::orEmpty()->addCard(kind, item.key.name, item.number, std::to_string(item.extra));
}

// Currencies and resources; the resource setters keep to their caps.
template <auto get, auto set>
void addBalance(ItemConfig&, const Item& item, const char*) {
  // Getter and setter are template arguments, so that each balance yields a plain function whose
  // address fits into the table.
  addToAccount(get, set, item.number);
}

struct ItemRow {
  Match match;
  void (*add)(ItemConfig&, const Item&, const char* matched);
};
// The part() rows stand last because they can match anywhere in a key. Higher up they could take
// keys meant for a category row, whose handler may be another.
constexpr ItemRow kItems[] = {
    {whole("user.gold"), addBalance<&NetAccount::getGold, &NetAccount::setGold>},
    {whole("user.credit"), addBalance<&NetAccount::getCredit, &NetAccount::setCredit>},
    {whole("user.magic"), addBalance<&NetAccount::getMagic, &NetAccount::setMagic>},
    {whole("user.order"), [](ItemConfig&, const Item& item, const char*) { addOrders(item.number); }},
    {whole("resource.ra"), addBalance<&NetAccount::getRa, &NetAccount::setRa>},
    {whole("resource.rb"), addBalance<&NetAccount::getRb, &NetAccount::setRb>},
    {whole("resource.rc"), addBalance<&NetAccount::getRc, &NetAccount::setRc>},
    {category("diamond"), addGem},
    {category("equipment"), addEquipment},
    {category("order"), addProp},
    {category("magic"), addProp},
    {category("protect"), addProp},
    {category("rename"), addProp},
    {category("heroXpBook"), addProp},
    {category("suite"), addGemSet},
    {whole("hero.soul"), [](ItemConfig&, const Item& item, const char*) { addSouls(item.number); }},
    {category("soildercard"), addCard},
    {category("herocard"), addCard},
    {category("heroJfBook"), addCard},
    {part("Buff"), addProp},
    {part("vipcard"), addProp},
    {part("rescard"), addCard},
    {part("missilecard"), addCard},
};

// --- What a reward list makes of an entry.

struct Entry {
  std::string name;
  int number;
  const Json::Value& json;
};

void plain(ItemConfig& items, const Entry& entry) { items.addItem(entry.name, entry.number, 0, 0); }
// The level travels as the third argument of addItem, the same one that `timed` uses for the time
// key; the handler in kItems knows which it is.
void levelled(ItemConfig& items, const Entry& entry) {
  items.addItem(entry.name, entry.number, json::intAt(entry.json, "n", "level"), 0);
}
void timed(ItemConfig& items, const Entry& entry) {
  items.addItem(entry.name, entry.number, json::intAt(entry.json, "gtime"), 0);
}
// Each piece needs an id of its own, so the shorter of count and id list decides: a count of 3
// with two ids adds two pieces.
void pieces(ItemConfig& items, const Entry& entry) {
  const Json::Value& ids = json::get(entry.json, "ids");  // a new item each
  for (int i = 0; i < std::min(entry.number, json::size(ids)); ++i)
    items.addItem(entry.name, entry.number, json::intAt(entry.json, "n", "level"), json::intAt(ids, i));
}
// Goes straight to the army, because any name in the category "hero" counts as souls here, whereas
// addItem has a row for "hero.soul" alone.
void souls(ItemConfig&, const Entry& entry) { addSouls(entry.number); }
void tradeSum(ItemConfig&, const Entry& entry) {
  addToAccount(&NetAccount::getBuyGoldCoins, &NetAccount::setBuyGoldCoins, entry.number);
}

struct EntryRow {
  Match match;
  void (*apply)(ItemConfig&, const Entry&);
  bool inOldForm = false;  // `addItems` knows it too
};
constexpr EntryRow kEntries[] = {
    {whole("user.gold"), plain, true},
    {whole("user.credit"), plain, true},
    {whole("user.magic"), plain},
    {whole("user.order"), plain},
    {whole("resource.ra"), plain, true},
    {whole("resource.rb"), plain, true},
    {whole("resource.rc"), plain},
    {category("diamond"), levelled, true},
    {category("order"), plain, true},
    {category("equipment"), pieces, true},
    {category("magic"), plain},
    {category("protect"), plain, true},
    {category("rename"), plain},
    {category("soildercard"), timed},
    {category("hero"), souls},
    {category("herocard"), timed},
    {category("heroJfBook"), timed},
    {category("heroXpBook"), plain},
    {part("Buff"), plain},
    {part("vipadd"), tradeSum},
    {category("vipcard"), plain, true},
    {category("rescard"), timed},
    {category("missilecard"), timed},
};

// All cards of a kind go by one name.
std::string displayName(const std::string& key) {
  // The first category found anywhere in the key gives the name, so cards that differ only in the
  // rest of their key read alike.
  for (const char* card : SoldierCardManager::kCategories)
    if (contains(key, card)) return tr(card);
  return tr(key);
}

void applyList(ItemConfig& items, const Json::Value& entries, bool oldForm) {
  std::string summary = tr("gain");
  // Anything but an array counts as empty; the cheer is then shown with its heading only.
  const int count = entries.isArray() ? json::size(entries) : 0;
  for (int i = 0; i < count; ++i) {
    const Json::Value& json = entries[i];
    const Entry entry{json::textAt(json, "name"), json::intAt(json, "num"), json};
    // The room is asked for before the entry is applied, since adding it may use that room up.
    // With room for 200, a reward of 500 reads x200, though the handler below still receives 500.
    summary += (oldForm ? tr(entry.name) : displayName(entry.name)) + " x" +
               amountText(std::min(entry.number, roomForReward(entry.name)));
    // Breaks the line once, after the fourth entry; the last entry gets no separator.
    if (i != count - 1) summary += i == 3 ? "\n  " : "  ";
    const EntryRow* row = rowFor(kEntries, Key(entry.name));
    // An entry without a row, or one that the old form does not know, is named in the summary but
    // adds nothing.
    if (row && (row->inOldForm || !oldForm)) row->apply(items, entry);
  }
  showCheer(summary);
}

}  // namespace

ItemConfig* ItemConfig::createWithData(const Json::Value& stock, const Json::Value& items) {
  auto* config = ReleasePool::add(new ItemConfig);
  config->initWithData(stock, items);
  return config;
}

// Besides filling this object it makes new gem, prop and card stores, which are shared and not
// members. Loading a second config therefore replaces the gems of the first. Cards come from
// `stock`, gems and equipment from `items`.
bool ItemConfig::initWithData(const Json::Value& stock, const Json::Value& items) {
  DiamondManager::create(json::get(items, "dia"));
  PropertyModel::create(stock);
  SoldierCardManager::create(json::get(stock, "specialcard"));
  const Json::Value& equipment = json::get(items, "equipment");
  for (const std::string& id : json::members(equipment)) addEquipmentByInfo(equipment[id], id);
  return true;
}

// Null for an unknown id. The piece belongs to equipment_, so the pointer should not be kept
// across a removal or releaseWhenAttack.
EquipmentModel* ItemConfig::getEquipmenModel(const std::string& id) const {
  const auto* item = equipment_.find(id);
  return item ? item->get() : nullptr;
}

float ItemConfig::getEquipmentAddValue(const std::string& id) const {
  return id == "0" ? 0 : ask(getEquipmenModel(id), &EquipmentModel::getAddValue);
}

void ItemConfig::addEquipmentByInfo(const Json::Value& record, const std::string& id) {
  equipment_[id] = EquipmentModel::create(record, id);
}
void ItemConfig::removeEquipMentEquipId(const std::string& id) { equipment_.erase(id); }
void ItemConfig::bindingEquipByInfo(const std::string& owner, const std::string& id) {
  if (EquipmentModel* item = getEquipmenModel(id)) item->setOwner(owner);
}

// The gem store is dropped, not just emptied: shared() then gives null until orEmpty or a new load
// makes another.
void ItemConfig::releaseWhenAttack() {
  equipment_.clear();
  DiamondManager::drop();
  PropertyModel::drop();
  descConfig_ = Json::Value();
}

// Only "resource" and "user" are looked up; other categories get the null value.
const Json::Value& ItemConfig::getItemParamsByCategoryAndName(const std::string& category,
                                                              const std::string& name) const {
  return category == "resource" || category == "user" ? json::at(descConfig_, category, name) : json::kNull;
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

// Reads the config table by type and level, so the base need not own such a gem. If there is no
// gem store yet, the call creates an empty one.
float ItemConfig::getDiamondAddValue(const std::string& type, int level) const {
  return DiamondManager::orEmpty()->getAddPercentByKey(type + "-" + std::to_string(level));
}

// The table names the effect differently by category: hours for "protect", xp for "vipcard", "add"
// for the rest.
int ItemConfig::getpPropAddValue(const std::string& category, const std::string& name) const {
  const char* member = category == "protect" ? "hour" : category == "vipcard" ? "xp" : "add";
  return json::intAt(DvConfig::shared()->getConfig(), category, name, member);
}

void ItemConfig::addItemsFromJson(const Json::Value& entries) { applyList(*this, entries, false); }
void ItemConfig::addItems(const Json::Value& entries) { applyList(*this, entries, true); }

// A key that no row fits is ignored without notice. The row's own text goes along for addCard,
// which needs the kind.
void ItemConfig::addItem(const std::string& key, int number, int levelOrTime, int id) {
  const Item item{Key(key), number, levelOrTime, id};
  if (const ItemRow* row = rowFor(kItems, item.key)) row->add(*this, item, row->match.text);
}

// Builds a record in the form that EquipmentModel::init reads, for a piece known only by key and
// level. The category is cut off, as the tables go by the bare name.
Json::Value ItemConfig::getEquipPropByEqName(const std::string& keyText, int level) const {
  const std::string name = Key(keyText).name;
  const Json::Value& qualities = json::get(DvConfig::shared()->getEquipPConfig(), name);
  const auto names = json::members(qualities);
  // The first member is taken as the quality; an item missing from the table ends up with quality
  // 0.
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

// `text` is JSON with the heroes of each roster under "data", keyed by id, and an amount "jf" to
// add to the army's own. Without an army nothing is parsed. The open list is refreshed last, when
// heroes and points are both in place.
void ItemConfig::addHeroValue(const std::string& text) {
  SoldierConfig* army = currentSoldierConfig(true);
  if (!army) return;
  const Json::Value value = json::parse(text);
  for (const char* roster : kHeroRosters) {
    const Json::Value& heroes = json::at(value, roster, "data");
    for (const std::string& id : json::members(heroes))
      army->insertHero(HeroModel::create(heroes[id], id, roster));
  }
  army->setJifen(addClamped(army->getJifen(), json::intAt(value, "jf")));
  refreshOpenHeroList();
}

namespace {

// What remains to be done once a used item has had its effect.
void finishUse(const Key& key, bool bought, const std::string& message) {
  // A bought item goes into effect directly and was not in the stock, so only one that was already
  // held is taken off.
  if (!bought) PropertyModel::orEmpty()->usePropertyByInfo(key.text, 1);
  showCheer(bought ? tr("buySuccess") + " " + message : message);
}

}  // namespace

void ItemConfig::useProtectByInfo(const std::string& name, bool bought) {
  const int now = serverTime();
  // Notes when protection of this name was last used; the same `now` serves for the new end below.
  updateMessageConfig([&](Json::Value& config) { json::into(config, "protect", name) = now; });

  const Key key("protect." + name);
  const int hours = json::intAt(props(key), "hour");
  // New hours start at the later of now and the present end, so remaining protection is kept. At
  // second 5000, two hours run to 12200 if protection has lapsed, but to 13200 if it still held
  // until 6000. The product is taken in 64 bits before addClamped.
  if (NetAccount* account = ownAccount())
    account->setProtect(addClamped(std::max(account->getProtect(), now), int64_t{kHourSeconds} * hours));
  NetAPI::shareInstance()->addProtectByInfo(name, bought);
  // The message gives whole days: 48 hours read as 2.
  finishUse(key, bought, tr("protectUsed", hours / 24));
}

// The amount comes from the config by name and is added locally before NetAPI is called; only the
// name and `bought` are sent, not the amount.
void ItemConfig::useOrderByInfo(const std::string& name, bool bought) {
  const Key key("order." + name);
  const int amount = json::intAt(props(key), "add");
  addOrders(amount);
  NetAPI::shareInstance()->addOrderByInfo(name, bought);
  finishUse(key, bought, tr("orderUsed", amount));
}

void ItemConfig::useMagicByInfo(const std::string& name, bool bought) {
  const Key key("magic." + name);
  const int amount = json::intAt(props(key), "add");
  // Without an account the local change is skipped, but the call and the message still follow.
  if (NetAccount* account = ownAccount()) account->setMagic(addClamped(account->getMagic(), amount));
  NetAPI::shareInstance()->addMagicByInfo(name, bought);
  finishUse(key, bought, tr("magicUsed", amount));
}
