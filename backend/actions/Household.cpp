// Looking after a base: collecting, chests and tombstones, mines, ammunition and gems.
#include <algorithm>
#include <cmath>
#include <sstream>

#include "backend/Records.h"
#include "backend/Upkeep.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

constexpr int64_t kTombstoneYields = 25;  // rb

// The factor of the base's buff on what is collected.
float buffOn(const Call& call, const std::string& resource) {
  // The buff ends at the moment its time is reached. The table holds the share on top, so 0.2
  // becomes the factor 1.2.
  if (toInt(at(call.user, "buff", "baseBuff")) <= call.now) return 1;
  return static_cast<float>(1 + toReal(at(call.tables().config, "baseBuff", "b1", "lp" + resource)));
}

// The game adds the luck first and the buff then, rounding down after each, but reports the buffed amount
// without the luck.
int64_t withLuck(const Call& call, const std::string& resource, int64_t reported) {
  const Json::Value& luck =
      at(vipRow(call.tables(), call.user), resource == "rc" ? "takeResourceRcRare" : "takeResourceRare");
  if (!luck.isArray()) return reported;
  // The luck belongs on the unbuffed amount, so the buff is first taken out again, rounding up to
  // undo the game's rounding down. With 151 reported, a buff of 1.5 and a luck of 0.5, plain is
  // 101, the luck adds 50, and 151 times 1.5 gives 226.
  const float buff = buffOn(call, resource);
  const auto plain = static_cast<int64_t>(std::ceil(static_cast<double>(reported) / buff));
  return times(plain + times(plain, static_cast<float>(toReal(luck[1]))), buff);
}

void collect(Call& call, const std::string& name, const std::string& bid, int64_t amount, bool lucky) {
  const Building producer{{"producer", name}, bid, findBuilding(call.info, "producer", name, bid)};
  if (!producer.record) return;
  const int64_t held = output(call.tables(), producer, call.now);
  // Added before the storages are compared with their limit, since this very amount may fill them.
  // With 500 held and 300 taken, 200 stay if they are full and none otherwise; the lucky extra is
  // not taken from the producer.
  addResource(call.user, name, lucky ? withLuck(call, name, amount) : amount);
  // The rest stays in the producer only when the storages are full.
  const bool full = toInt(call.user[name]) >= resourceLimit(call.user, name);
  setOutput(call.tables(), producer, full ? held - amount : 0, call.now);
}

Json::Value takeResource(Call& call) {
  collect(call, call.text("name"), call.text("bid"), call.number("res"), call.flag("crit"));
  countTask(call.tables(), call.info, "a1", call.number("res"));  // collecting all at once does not count
  return done();
}

// The parameter "b" has an entry "bid-name-amount-lucky" for each producer, joined by ":".
Json::Value takeAllResources(Call& call) {
  std::istringstream entries(call.text("b"));
  for (std::string entry; std::getline(entries, entry, ':');) {
    std::istringstream fields(entry);
    std::string bid, name, amount, lucky;
    // The text "12-rc-300-1:13-rb-80-0" makes two calls of collect, the first one lucky. An entry
    // that is cut short leaves its later fields empty, which means no luck.
    for (std::string* field : {&bid, &name, &amount, &lucky}) std::getline(fields, *field, '-');
    collect(call, name, bid, toInt(Json::Value(amount)), lucky == "1");
  }
  return done();
}

// What the alliance's wars have brought to the bastion; what does not fit stays there.
Json::Value takeBastionStock(Call& call) {
  for (const Building& bastion : buildings(call.info)) {
    if (bastion.category != "bastion") continue;
    for (const std::string resource : kResources) {
      const int64_t held = toInt(at(*bastion.record, resource)), gain = times(held, buffOn(call, resource));
      // Room is measured before the credit, which would otherwise use it up. Without a buff, 1000
      // held and room for 600 leave 400 in the bastion.
      const int64_t room =
          std::max<int64_t>(0, resourceLimit(call.user, resource) - toInt(call.user[resource]));
      addResource(call.user, resource, gain);
      (*bastion.record)[resource] = gain < room ? 0 : std::max<int64_t>(0, held - room);
    }
  }
  return done();
}

Json::Value takeTombstones(Call& call) {
  // Counted before the list is emptied: 4 tombstones give 100.
  addResource(call.user, "rb", kTombstoneYields * call.info["tomb"].size());
  call.info["tomb"] = Json::arrayValue;
  return done();
}

Json::Value openChest(Call& call) {
  Json::Value data;
  data["r"] = Json::arrayValue;
  if (!findBuilding(call.info, "box", "b1", call.text("bid"))) return data;
  // Removed before the prize is given, so a second call for the same chest ends at the check above
  // with an empty list.
  removeBuilding(call.info, {{"box", "b1"}, call.text("bid")});
  const Json::Value prizes = chestPrizes();
  const auto draw = static_cast<Json::ArrayIndex>(call.now + call.number("bid"));
  // A reference into the reply, so a prize exchanged below is also the one that giveAll hands out.
  // The remainder picks the prize and the quotient the gem: with 10 prizes, draw 1234 takes index
  // 4 and, if that is the gem prize, "diamond.d4".
  Json::Value& prize = data["r"].append(prizes[draw % prizes.size()]);
  if (prize["name"] == "user.randDiamond")
    prize = reward("diamond.d" + std::to_string(1 + draw / prizes.size() % 5), 1, 3);
  giveAll(call.world, call.info, data["r"]);
  return data;
}

// Sets the mine that is named or, without a name, all that are not being upgraded.
Json::Value setMines(Call& call) {
  // The name only tells one mine from all; the one is then matched by its "bid".
  const bool all = call.text("name").empty();
  for (const Building& mine : buildings(call.info)) {
    if (mine.category != "landmine" || !toBool(at(*mine.record, "m"))) continue;
    if (all ? toInt(at(*mine.record, "status")) == kUpgrade : mine.bid != call.text("bid")) continue;
    arm(call.tables(), mine);
    countTask(call.tables(), call.info, "d1", 1);
  }
  Json::Value price;
  // One payment covers all the mines set, not one for each.
  price["ra"] = call.number("res");
  pay(call.user, price, call.flag("ifFillRes"));
  return done();
}

// Loads as many of the missing rounds as the stock pays for.
Json::Value fillAmmunition(Call& call) {
  const Building tower = call.building();
  if (!tower.record) return done();
  const Json::Value& row = rowOf(call.tables(), tower);
  const int64_t size = toInt(at(row, "ammoSize"));
  for (const std::string& resource : keysOf(at(row, "reloadPrice"))) {
    // The price is for a full load, so a round costs its share: 500 for 200 rounds is 2.5, and a
    // stock of 100 pays for 40. With a second resource in the price, its turn fills only what the
    // first left missing.
    const float each = static_cast<float>(toReal(row["reloadPrice"][resource])) / static_cast<float>(size);
    Json::Value& loaded = into(*tower.record, "d2")["am"];
    const auto affordable = static_cast<int64_t>(static_cast<float>(toInt(call.user[resource])) / each);
    const int64_t rounds = std::max<int64_t>(0, std::min(size - toInt(loaded), affordable));
    addNumber(loaded, rounds);
    addResource(call.user, resource, -static_cast<int64_t>(static_cast<float>(rounds) * each));
  }
  return done();
}

Json::Value changeAir(Call& call) {
  Json::Value* record = call.building().record;
  if (record && at(*record, "d2").isObject()) (*record)["d2"]["air"] = call.number("air");
  return done();
}

// Gems d1 to d5 strengthen these values of a tower.
const char* const kGemValues[] = {"dm", "df", "life", "r", "bj"};

Json::Value removeGem(Call& call) {
  Json::Value* record = findBuilding(call.info, "tower", call.text("name"), call.text("bid"));
  const std::string value = call.text("attrIndex");
  const auto found = std::find(std::begin(kGemValues), std::end(kGemValues), value);
  // The place in kGemValues gives the gem's type, so "life" at index 2 is "d3"; a name that is not
  // there has no type and changes nothing.
  if (!record || found == std::end(kGemValues)) return done();
  const int64_t level = toInt(into(*record, "d")[value]);
  // Level 0 is an empty setting and returns no gem.
  if (level) {
    const std::string type = "d" + std::to_string(found - std::begin(kGemValues) + 1);
    addNumber(into(call.info, "a", "dia", type)[std::to_string(level)], 1);
  }
  (*record)["d"][value] = 0;
  return done();
}

Json::Value setGem(Call& call) {
  Json::Value* record = findBuilding(call.info, "tower", call.text("name"), call.text("bid"));
  const std::string type = call.text("dtype");
  const int64_t number = type.empty() ? 0 : toInt(Json::Value(type.substr(1)));
  Json::Value& stock = into(call.info, "a", "dia", type)[call.text("dlevel")];
  // The bounds keep number - 1 inside kGemValues, and a gem must be in stock at the wanted level
  // before one is taken.
  if (!record || number < 1 || number > 5 || toInt(stock) < 1) return done();
  addNumber(stock, -1);
  into(*record, "d")[kGemValues[number - 1]] = call.number("dlevel");
  return done();
}

}  // namespace

const std::vector<Action> kHouseholdActions = {
    {"user.takeResource", takeResource},
    {"user.takeResourceAll", takeAllResources},
    {"active.getA245Jingli", takeBastionStock},
    {"user.recycleTombstone", takeTombstones},
    {"user.recycleBox", openChest},
    {"user.fillAllLandmine", setMines},
    {"user.fillLandmine", setMines},
    {"user.fillAmmo", fillAmmunition},
    {"user.changeAir", changeAir},
    {"user.rmDiamond", removeGem},
    {"user.enhanceTower", setGem},
};

}  // namespace backend
