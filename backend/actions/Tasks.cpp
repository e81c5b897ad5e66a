// Daily tasks and achievements that follow from what the player does.
#include <algorithm>

#include "backend/Layouts.h"
#include "backend/Records.h"
#include "backend/Upkeep.h"
#include "backend/actions/Actions.h"

namespace backend {

namespace {

// Read in two ways: countProgress counts a task for every rule that fits a finished action, and
// Today looks up which buildings an upgrade task concerns. An action may stand in several rules,
// and a task may have several actions.
constexpr struct {
  const char *action, *task;
  const char* kind = "";  // of the building concerned, or how its key begins
} kTaskRules[] = {
    {"user.startUpgrade", "a2", "producer"},
    {"alliance.applyBastion", "b1"},
    {"alliance.donateBastion", "b2"},
    {"user.buyItem", "b3"},
    {"user.buyResource", "b3"},
    {"user.buyEquipment", "b3"},
    {"user.buyDiamond", "b3"},
    {"user.buyBuff", "b3"},
    {"user.buyProtect", "b3"},
    {"user.buyOrder", "b3"},
    {"user.buyMagic", "b3"},
    {"user.buyMap", "b3"},
    {"user.buyWorker", "b3"},
    {"user.upgradeEquipment", "c1"},
    {"user.trainSoilder", "c2"},
    {"user.startUpgrade", "c3", "barracks.b1"},
    {"hero.recruitHero", "c4"},
    {"hero.startUpgrade", "c5"},
    {"user.startBuild", "d1", "landmine"},
    {"user.upgradeDiamond", "d2"},
    {"user.startUpgrade", "d3", "tower"},
    {"user.startUpgrade", "d4", "defense"},
    {"user.upgradeAllBuildByType", "d4", "defense"},
};

// How many of these marks a value has reached.
int64_t stageOf(int64_t value, std::initializer_list<int64_t> marks) {
  // With marks 2, 3 and 5 a value of 4 has reached two.
  return std::ranges::count_if(marks, [value](int64_t mark) { return value >= mark; });
}

// The game grades a troop by the sum of its aptitudes. The grades C, A and S are stages; B is none.
int64_t troopTransformed(const Call& call, const Json::Value&) {
  // The weights add up to 250, so aptitudes of 2 throughout give 500 and stage 1, of 3 give 750
  // and stage 2, and of 4 give 1000 and stage 3.
  constexpr std::pair<const char*, int> kWeights[] = {{"d", 100}, {"df", 75}, {"l", 55}, {"s", 20}};
  int64_t sum = 0;
  for (const auto& [value, weight] : kWeights)
    sum += weight * toInt(at(call.info, "s", "soilders." + call.text("name"), "attr", value, "_p"));
  // B needs its own test because a sum such as 600 is past the first mark and would otherwise
  // count as stage 1.
  const bool isB = sum >= 551 && sum <= 700;
  return call.text("type") == "replace" && !isB ? stageOf(sum, {351, 701, 801}) : 0;
}

// Runs after the piece was changed, so the level is the new one. A step into the next quality sets
// it back to 1 and therefore counts nothing here.
int64_t pieceStrengthened(const Call& call, const Json::Value& answer) {
  const Json::Value& piece = at(call.info, "a", "equipment", call.text("equipmentId"));
  if (toInt(at(answer, "status")) != 1 || toInt(at(piece, "level")) < 5) return 0;
  const std::vector<std::string> qualities =
      keysOf(at(call.tables().config, "equipmentP", toText(at(piece, "name"))));
  // The last key in the piece's list, read as a number, is the stage.
  return qualities.empty() ? 0 : toInt(Json::Value(qualities.back()));
}

// Levels 3, 5 and 7 are the stages.
int64_t gemStage(int64_t level) { return level % 2 && level >= 3 && level <= 7 ? level / 2 : 0; }

int64_t gemComposed(const Call& call, const Json::Value& answer) {
  // The call names the level of the four gems used, and the new gem is one higher: gems of level 4
  // make one of level 5, which is stage 2.
  return toInt(at(answer, "status")) == 1 ? gemStage(call.number("level") + 1) : 0;
}
int64_t gemBought(const Call& call, const Json::Value&) { return call.number("level") == 3; }
int64_t gemPackBought(const Call& call, const Json::Value&) { return call.category() == "suite"; }

int64_t heroFound(const Call& call, const Json::Value& answer) {
  int64_t stage = 0;
  for (const char* roster : kRosters) {
    for (const Json::Value& hero : at(answer, "d", roster, "data"))
      stage = toInt(at(call.tables().config, "hero", "data", roster, toText(at(hero, "c")), "p")) - 1;
  }
  return stage;
}

int64_t friendsFound(const Call&, const Json::Value& answer) { return answer.size(); }

// The stage of an achievement that an action reaches, as the game shows it at once.
constexpr struct {
  // Each measure returns a total rather than an increase, and raiseAchievement adds just what is
  // missing, so repeating an action does no harm to the count.
  const char *action, *key;
  int64_t (*measure)(const Call&, const Json::Value& answer);
} kMeasures[] = {
    {"user.setSoildersAttribute", "a5", troopTransformed},
    {"user.upgradeEquipment", "a6", pieceStrengthened},
    {"user.upgradeDiamond", "a7", gemComposed},
    {"user.buyDiamond", "a7", gemBought},
    {"user.buyItem", "a7", gemPackBought},
    {"hero.recruitHero", "a20", heroFound},
    {"hero.useHeroCard", "a20", heroFound},
    {"fun.getFriends", "a21", friendsFound},
};

// What the base can do until midnight.
class Today {
 public:
  // The division drops the part of the day gone by: at two and a half days the end is three days.
  // Exactly at midnight a whole day lies ahead.
  Today(const Tables& tables, Json::Value& info, int64_t now)
      : tables_(tables), info_(info), ends_((now / kDay + 1) * kDay) {
    // Builders left after subtracting the buildings still at work at midnight and the heroes with
    // a start time.
    builders_ = toInt(at(info, "u", "workers"));
    for (const Building& building : buildings(info)) builders_ -= isBusy(building);
    for (const char* roster : kRosters)
      for (const Json::Value& hero : at(info, "hero", "d", roster, "data"))
        builders_ -= toInt(at(hero, "start")) > 0;
    // Kept apart from builders_, which goes down as long jobs claim builders. Short jobs need just
    // one builder to be there at all.
    hasBuilder_ = builders_ > 0;
  }

  // Asking can claim a builder, so the answer depends on which tasks were asked about before. Ask
  // once for each task.
  bool allows(const std::string& task, int64_t count) {
    for (const auto& rule : kTaskRules)
      if (task == rule.task && rule.action == std::string("user.startUpgrade"))
        return upgrades(rule.kind, count);
    if (task == "b1" || task == "b2") return toInt(at(info_, "alliance", "id")) > 0;
    if (task == "c2") return researches();
    if (task == "c5") return hasBuilder_;
    // Tasks without a condition of their own are allowed; mines alone are checked against the
    // number needed.
    return task != "d1" || minesToSet() >= count;
  }

 private:
  bool isBusy(const Building& building) const {
    const int64_t status = toInt(at(*building.record, "status"));
    // A job that ends before midnight leaves its builder and its building free for today.
    return (status == kConstruction || status == kUpgrade) && toInt(at(*building.record, "st")) >= ends_;
  }

  // A long job keeps its builder from any other.
  bool upgrades(const std::string& begin, int64_t count) {
    constexpr int64_t kLong = 2 * 3600;
    int64_t left = 0, shortest = INT64_MAX;
    for (const Kind& kind : kinds(begin)) {
      const int64_t top = allowedLevel(tables_, kind, headquarters_);
      // Each place still unbuilt counts as a building of level 1, as it can be built and then
      // upgraded the same day.
      std::vector<int64_t> levels(static_cast<size_t>(unbuilt(kind)), 1);
      for (const Building& building : buildings(info_))
        if (building.key() == kind.key() && !isBusy(building))
          levels.push_back(toInt(at(*building.record, "level")));
      for (const int64_t level : levels) {
        if (level >= top) continue;
        // Counts the upgrades still open. With a top level of 5, buildings at 3 and 4 leave 2 + 1
        // = 3. The shortest next step is noted beside it.
        left += top - level;
        shortest =
            std::min(shortest, toInt(at(tables_.building(kind.category, kind.name, level + 1), "time")));
      }
    }
    // The order matters: builders_ is lowered just when there is enough to upgrade and even the
    // shortest job takes over two hours. With one builder left, the first such task is allowed and
    // the second is not.
    return hasBuilder_ && left >= count && (shortest <= kLong || builders_-- > 0);
  }

  // Each level of the barracks has brought a troop. Without a centre he can build one.
  bool researches() const {
    // The largest number stands for having no centre, so that no required level is too high. A
    // centre that is found replaces it with its own level.
    int64_t troops = 0, taught = INT64_MAX;
    for (const Building& building : buildings(info_)) {
      const int64_t level = toInt(at(*building.record, "level"));
      if (building.key() == "barracks.b1") troops = std::max(troops, level);
      if (building.category != "techcenter") continue;
      // A centre at work past midnight teaches nothing today, whether it is being upgraded itself
      // or has research whose two times add up to a later end.
      taught = isBusy(building) ? 0 : level;
      for (const Json::Value& times : at(*building.record, "uw"))
        if (times.isArray() && toInt(times[0]) + toInt(times[1]) >= ends_) taught = 0;
    }
    // Goes from the newest troop down to "c1" and stops at the first one whose next level exists
    // and is within what the centre can teach.
    for (std::string kind; troops > 0; --troops) {
      kind = "c" + std::to_string(troops);
      const int64_t level = std::max<int64_t>(1, toInt(at(info_, "s", "soilders." + kind, "level")));
      const Json::Value& next = at(tables_.config, "soilders", kind, std::to_string(level + 1));
      if (next.isObject() && toInt(next["tcLevel"]) <= taught) return true;
    }
    return false;
  }

  int64_t minesToSet() const {
    int64_t count = 0;
    for (const Kind& mine : kinds("landmine")) count += unbuilt(mine);
    // Adds the mines that stand but have "m" set to those not yet built.
    for (const Building& mine : buildings(info_))
      count += mine.category == "landmine" && toBool(at(*mine.record, "m"));
    return count;
  }

  // Those whose keys begin so.
  std::vector<Kind> kinds(const std::string& begin) const {
    std::vector<Kind> found;
    // Just the buildings that the present headquarters level unlocks are considered. Their keys
    // are cut at the first dot into category and name.
    for (const std::string& key :
         keysOf(at(tables_.building("basement", "basement", headquarters_), "unlock")))
      if (key.starts_with(begin))
        found.push_back({key.substr(0, key.find('.')), key.substr(key.find('.') + 1)});
    return found;
  }
  int64_t unbuilt(const Kind& kind) const {
    const int64_t built = std::ranges::count(buildings(info_), kind.key(), &Building::key);
    // More buildings than allowed count as none missing, so the size made from this in upgrades
    // can't be negative.
    return std::max<int64_t>(0, allowedCount(tables_, kind, headquarters_) - built);
  }

  const Tables& tables_;
  Json::Value& info_;
  // Members are set in the order they are declared, and headquartersLevel reads info_, so this
  // line must stay below it.
  const int64_t headquarters_ = headquartersLevel(info_), ends_;
  int64_t builders_;
  bool hasBuilder_;
};

void raiseAchievement(const Tables& tables, Json::Value& info, const std::string& key, int64_t value) {
  // Turns a total into an increase: a stored 3 and a value of 5 add 2. A lower value adds nothing,
  // so the stored figure never falls here.
  const int64_t more = value - toInt(at(info, "ach", "d", key, "v"));
  if (more > 0) countAchievement(tables, info, key, more);
}

}  // namespace

// Only the first levels of the headquarters can leave a group without a task. The next one is then minutes
// away, and opens them all.
void dealTasks(const Tables& tables, Json::Value& info, int64_t now) {
  const int64_t level = headquartersLevel(info);
  // The old day is dropped as a whole, with its counts and finished marks.
  Json::Value& day = info["dt"] = Json::objectValue;
  // countTask reads the needs by this stored level, so an upgrade of the headquarters during the
  // day does not change tasks already dealt.
  day["u"]["blevel"] = level;
  const Json::Value& categories = at(tables.config, "dailyTask", std::to_string(level));
  // One object serves all the groups, so that a builder claimed by a long job in one is missing in
  // the next.
  Today today(tables, info, now);
  for (const std::string& category : keysOf(categories)) {
    day["d"][category]["f"] = 0;
    const Json::Value& needs = at(categories, category, "_need");
    std::vector<std::string> tasks = keysOf(needs);
    std::erase_if(tasks,
                  [&](const std::string& task) { return !today.allows(task, toInt(needs[task]["n"])); });
    // If no task of a group can be done, all of them are dealt, so a group is not left empty by
    // the check above.
    for (const std::string& task : tasks.empty() ? keysOf(needs) : tasks)
      day["d"][category]["info"][task]["n"] = 0;
  }
}

void countTask(const Tables& tables, Json::Value& info, const std::string& task, int64_t amount) {
  // The letter gives the group: "a3" belongs to "1" and "c2" to "3". The task name must not be
  // empty.
  const std::string category = std::to_string(task[0] - 'a' + 1);
  // A task that was not dealt today is ignored, so callers can report whatever happens without
  // asking first.
  if (!at(info, "dt", "d", category, "info", task).isObject()) return;
  Json::Value& state = info["dt"]["d"][category];
  // Once a group has any mark in "f" its counts stand still, and the mark is not written over.
  if (toInt(state["f"]) != 0) return;
  const std::string level = toText(at(info, "dt", "u", "blevel"));
  const Json::Value& needs = at(tables.config, "dailyTask", level, category, "_need");
  Json::Value& count = state["info"][task]["n"];
  // Negative amounts count as zero and the total stops at the need: 4 of 5 plus 3 gives 5.
  count = std::min(toInt(count) + std::max<int64_t>(0, amount), toInt(at(needs, task, "n")));
  const std::vector<std::string> tasks = state["info"].getMemberNames();
  // The group is finished when all the tasks dealt in it have reached their needs, not just this
  // one.
  const bool finished = std::all_of(tasks.begin(), tasks.end(), [&](const std::string& name) {
    return toInt(state["info"][name]["n"]) >= toInt(at(needs, name, "n"));
  });
  state["f"] = finished ? 1 : 0;
}

void countAchievement(const Tables& tables, Json::Value& info, const std::string& key, int64_t amount) {
  if (!at(info, "ach", "d", key).isObject()) return;
  Json::Value& state = info["ach"]["d"][key];
  // Unlike a daily task the value is not capped and goes on growing after the goal is reached, so
  // nothing is lost for the step after it.
  addNumber(state["v"], amount);
  const int64_t need = toInt(at(tables.config, "achievements", key, toText(state["p"]), "need", "v"));
  // "p" chose the step whose need applies. With "f" already set the achievement is not added to
  // "n" a second time.
  if (toInt(state["f"]) != 0 || toInt(state["v"]) < need) return;
  state["f"] = 1;
  addNumber(info["ach"]["n"], 1);
}

void measureAchievements(const Tables& tables, Json::Value& info) {
  constexpr std::pair<const char*, const char*> kByLevel[] = {
      {"basement", "a1"}, {"barracks.b1", "a2"}, {"storage", "a3"}, {"techcenter", "a4"}, {"bastion", "a17"}};
  for (const Building& building : buildings(info)) {
    if (!isFinished(building)) continue;
    const int64_t level = toInt(at(*building.record, "level"));
    // Barracks are measured in stages, so level 4 counts as 2. For other buildings the level
    // itself is the value.
    const int64_t value = building.category == "barracks" ? stageOf(level, {2, 3, 5}) : level;
    for (const auto& [kind, key] : kByLevel)
      if (building.key().starts_with(kind)) raiseAchievement(tables, info, key, value);
  }
  int64_t stars = 0;
  // The second element of a stage's array holds its stars. Entries that are not arrays add none.
  for (const Json::Value& stage : at(info, "ch")) stars += stage.isArray() ? toInt(stage[1]) : 0;
  raiseAchievement(tables, info, "a8", toInt(at(info, "u", "level")));
  raiseAchievement(tables, info, "a9", stars);
  raiseAchievement(tables, info, "a15", toInt(at(info, "u", "warpoint")));
}

void countLoot(Call& call, const std::string& resource, int64_t amount) {
  // "rc" has neither a daily task nor an achievement, and without this line it would be counted as
  // "rb".
  if (resource == "rc") return;
  countTask(call.tables(), call.info, resource == "ra" ? "a3" : "a4", amount);
  countAchievement(call.tables(), call.info, resource == "ra" ? "a10" : "a12", amount);
}

void countRaid(Call& call, const Json::Value& battle, Json::Value& defender) {
  const int64_t stars = starsFor(battle);
  const bool won = stars > 0;
  // The conditions serve as amounts: true counts one, and false adds nothing.
  for (const auto& [task, done] : {std::pair{"e1", true}, {"e2", won}, {"e4", stars == 3}})
    countTask(call.tables(), call.info, task, done);
  for (const auto& [key, done] :
       {std::pair{"a13", won}, {"a14", toBool(at(battle, "bf"))}, {"a19", won && toInt(at(battle, "fcId"))}})
    countAchievement(call.tables(), call.info, key, done);
  // A raid without a star counts as a defence won, and goes into the defender's info rather than
  // the caller's.
  countAchievement(call.tables(), defender, "a16", !won);
}

void countProgress(Call& call, const std::string& action, const Json::Value& answer) {
  // Has to run when the reply's code is set and the action has done its work. An answer without a
  // flag is not taken as a refusal; the flag must be there and be false.
  if (toInt(call.reply["c"]) != 1 || at(answer, "flag") == false) return;             // it was refused
  // Buying and using share action names such as "user.buyOrder". Just an explicit false means use
  // from stock, so a purchase that sends no useGold still counts.
  if (action.starts_with("user.buy") && at(call.params, "useGold") == false) return;  // from the stock
  // There is no stop at the first match, since one upgrade may serve several tasks.
  for (const auto& rule : kTaskRules) {
    if (action == rule.action && call.building().key().starts_with(rule.kind))
      countTask(call.tables(), call.info, rule.task, 1);
  }
  for (const auto& row : kMeasures)
    if (action == row.action) raiseAchievement(call.tables(), call.info, row.key, row.measure(call, answer));
  if (action == "alliance.donateBastion") countAchievement(call.tables(), call.info, "a18", 1);
}

}  // namespace backend
