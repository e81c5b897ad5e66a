// Daily tasks and achievements that follow from what the player does.
#include <algorithm>

#include "backend/actions/Actions.h"

namespace backend {

namespace {

struct Rule {
  const char* action;
  const char* kind;  // of the building concerned, or how its key begins
  const char* task;  // "a1": task 1 of the first category; or "ach18": achievement 18
};

const Rule kRules[] = {
    {"user.startUpgrade", "producer", "a2"},
    {"user.startUpgrade", "barracks.b1", "c3"},
    {"user.startUpgrade", "tower", "d3"},
    {"user.startUpgrade", "defense", "d4"},
    {"user.upgradeAllBuildByType", "defense", "d4"},
    {"user.startBuild", "landmine", "d1"},
    {"alliance.applyBastion", "", "b1"},
    {"alliance.donateBastion", "", "b2"},
    {"alliance.donateBastion", "", "ach18"},
    {"user.upgradeEquipment", "", "c1"},
    {"user.trainSoilder", "", "c2"},
    {"user.upgradeDiamond", "", "d2"},
};

}  // namespace

void countTask(const Tables& tables, Json::Value& info, const std::string& task, int64_t amount) {
  const std::string category = std::to_string(task[0] - 'a' + 1);
  if (!at(info, "dt", "d", category, "info", task).isObject()) return;
  Json::Value& state = info["dt"]["d"][category];
  if (toInt(state["f"]) != 0) return;
  const std::string level = toText(at(info, "dt", "u", "blevel"));
  const Json::Value& needs = at(tables.config, "dailyTask", level, category, "_need");
  Json::Value& count = state["info"][task]["n"];
  count = std::min(toInt(count) + std::max<int64_t>(0, amount), toInt(at(needs, task, "n")));
  const std::vector<std::string> tasks = state["info"].getMemberNames();
  const bool finished = std::all_of(tasks.begin(), tasks.end(), [&](const std::string& name) {
    return toInt(state["info"][name]["n"]) >= toInt(at(needs, name, "n"));
  });
  state["f"] = finished ? 1 : 0;
}

void countAchievement(const Tables& tables, Json::Value& info, const std::string& key, int64_t amount) {
  if (!at(info, "ach", "d", key).isObject()) return;
  Json::Value& state = info["ach"]["d"][key];
  addNumber(state["v"], amount);
  const int64_t need = toInt(at(tables.config, "achievements", key, toText(state["p"]), "need", "v"));
  if (toInt(state["f"]) != 0 || toInt(state["v"]) < need) return;
  state["f"] = 1;
  addNumber(info["ach"]["n"], 1);
}

void measureAchievements(const Tables& tables, Json::Value& info) {
  constexpr std::pair<const char*, const char*> kByLevel[] = {
      {"basement", "a1"}, {"barracks.b1", "a2"}, {"storage", "a3"}, {"techcenter", "a4"}, {"bastion", "a17"}};
  for (const Building& building : buildings(info)) {
    if (toInt(at(*building.record, "status")) == 1) continue;
    const int64_t level = toInt(at(*building.record, "level"));
    const int64_t value = building.category == "barracks" ? (level >= 2) + (level >= 3) + (level >= 5) : level;
    for (const auto& [kind, key] : kByLevel) {
      const int64_t more = building.key().starts_with(kind) ? value - toInt(at(info, "ach", "d", key, "v")) : 0;
      if (more > 0) countAchievement(tables, info, key, more);
    }
  }
}

void countProgress(Call& call, const std::string& action) {
  for (const Rule& rule : kRules) {
    if (action != rule.action || !call.building().key().starts_with(rule.kind)) continue;
    const std::string task = rule.task;
    if (task.rfind("ach", 0) == 0) {
      countAchievement(call.tables(), call.info, "a" + task.substr(3), 1);
    } else {
      countTask(call.tables(), call.info, task, 1);
    }
  }
}

}  // namespace backend
