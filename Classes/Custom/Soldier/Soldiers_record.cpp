// The units' part of the replay record. What is read comes from another player's phone.
#include <algorithm>

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/Custom/Soldier/Soldiers.h"
#include "Classes/Custom/Soldier/UnitKind.h"
#include "Classes/battle/ActionDataObject.h"
#include "Classes/battle/BattleEffects.h"
#include "Classes/buildings/MapDepth.h"
#include "Classes/core/Json.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "Classes/ui/battle/CommandUI.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace {

constexpr int kMostUnits = 2000;  // far beyond any army with all its summons
constexpr int kDropShipRounds = 100;

// A coordinate outside the map is moved to its edge, x -50 to 0, so a unit is never placed beyond
// it.
Point onMap(const Json::Value& x, const Json::Value& y) {
  const auto within = [](const Json::Value& value, float most) {
    return std::clamp(static_cast<float>(json::toInt(value)), 0.0f, most);
  };
  return {within(x, kMapSize.width), within(y, kMapSize.height)};
}

// An entry is an array with its kind first. Enter and attack hold time, x and y after it, a search
// holds just x and y, a death just the time.
ActionDataObject* readAction(const Json::Value& action) {
  const int kind = json::intAt(action, 0), time = json::intAt(action, 1);
  const auto point = [&](int first) { return onMap(json::at(action, first), json::at(action, first + 1)); };
  switch (kind) {
    case ActionDataObject::kEnter:
    case ActionDataObject::kAttack:
      return ActionDataObject::create(kind, time, time, point(2), point(2));
    case ActionDataObject::kMove:
      return ActionDataObject::create(kind, time, time, point(1), point(1));
    case ActionDataObject::kSearch:
      return ActionDataObject::create(kind, 0, 0, point(1));
    case ActionDataObject::kDie:
      return ActionDataObject::create(kind, time, time);
    default:
      // The caller drops such an entry and keeps the unit's other actions.
      return nullptr;
  }
}

// The record does not tell a unit's values: it gets those of the viewer's own troops. They don't decide
// anything, for the record says who falls, and when.
Soldier* rebuildUnit(const std::string& name, bool isAttacker) {
  const UnitKind& kind = unitKind(name);
  const SoldierConfig* roster = currentSoldierConfig(true);
  // Kinds that don't fight are refused, and without a roster there are no values to give.
  if (!kind.fights() || !roster) return nullptr;
  SoldierModel* model = roster->getSoldierModelWithName(kind.replayModel ? kind.replayModel : kind.name);
  if (!model) return nullptr;

  UnitValues values = UnitValues::of(*model);
  values.crit = 0;
  if (kind.isHero()) {
    values.level = 1;
    values.life = 100000;
    values.damage = 2400;
  }
  if (const SoldierModel* own = kind.isSummoned() ? roster->getSoldierModelWithName(kind.name) : nullptr) {
    values.targetType = own->getTargetType();
    values.favourites = UnitValues::of(*own).favourites;
  }
  // Created by the recorded name, not the name of its model, so a golden unit keeps its look.
  Soldier* unit = Soldier::creatWithName(name);
  unit->resetParamBydata(values, model, isAttacker);
  // Defenders start hidden, and apart from heroes they are invisible too.
  unit->setHidden(!isAttacker);
  unit->setVisible(isAttacker || kind.isHero());
  return unit;
}

// The record names a unit's member "12.c3.1": this is unit 12, of kind c3, and it attacks.
Soldier* readUnit(const std::string& member) {
  const std::vector<std::string> parts = split(member, '.');
  // A name without exactly three parts gets id 0, which fails the range check below, so nothing is
  // built for it.
  const int id = parts.size() == 3 ? json::toInt(parts[0]) : 0;
  Soldier* unit = id >= 1 && id <= kMostUnits ? rebuildUnit(parts[1], json::toInt(parts[2]) != 0) : nullptr;
  // The recorded id replaces the one that addSoldier would give out, since replay units don't pass
  // through there.
  if (unit) unit->setsoldierID(id);
  return unit;
}

}  // namespace

// --- Writing

void Soldiers::getSoldierJson(Json::Value& replay) {
  for (Soldier* unit : state().registry) {
    // Taking the list away leaves the unit with an empty one, so an action is written once however
    // often this is called. A unit with nothing new gets no member.
    const Soldier::Actions actions = std::exchange(unit->recordedActions(), {});
    if (actions.empty()) continue;
    // The member's name has the form that readUnit takes apart: id, name and side, joined by dots.
    Json::Value& list =
        json::into(replay, "s",
                   formatText("%d.%s.%d", unit->getsoldierID(), unit->getname().c_str(), unit->isAttacker()));
    for (const ActionDataObject* action : actions) list.append(action->getActionJson());
  }
}

void Soldiers::setThrowAllianceInfo(int battleTime, int endTime, Point point) {
  state().throwTime = battleTime;
  state().throwEndTime = endTime;
  state().throwPoint = point;
}

void Soldiers::getThrowAllianceJson(Json::Value& replay) {
  // A time of -1 means that there is no drop to write.
  if (state().throwTime == -1) return;
  Json::Value& drop = json::into(replay, "a");
  // Resetting the time marks the drop as written; the end time and the point stay in the state.
  drop["t"] = std::exchange(state().throwTime, -1);
  drop["x"] = static_cast<int>(state().throwPoint.x);
  drop["y"] = static_cast<int>(state().throwPoint.y);
  drop["et"] = state().throwEndTime;
}

// --- Reading

void Soldiers::initReplayData(const Json::Value& replay) {
  const Json::Value& units = json::at(replay, "s");
  for (const std::string& member : json::members(units)) {
    // Once 2000 units are waiting, further ones are logged and skipped like those that cannot be
    // rebuilt.
    Soldier* unit = std::ssize(state().waiting) < kMostUnits ? readUnit(member) : nullptr;
    if (!unit) {
      log("replay: the unit \"%.40s\" cannot be rebuilt", member.c_str());
      continue;
    }
    // The order of the entries is kept, and enterWaiting relies on it: the first readable one has
    // to be the entry.
    for (const Json::Value& entry : units[member])
      if (ActionDataObject* action = readAction(entry)) unit->replayActions().emplace_back(action);
    state().waiting.emplace_back(unit);
  }
}

void Soldiers::initThrowAllianceData(const Json::Value& replay) {
  // Without "a" the throw time is left as it is, and at -1 no ship appears.
  if (!json::has(replay, "a")) return;
  const Json::Value& drop = replay["a"];
  setThrowAllianceInfo(json::intAt(drop, "t"), json::intAt(drop, "et"),
                       onMap(json::at(drop, "x"), json::at(drop, "y")));
}

// --- Playing

void Soldiers::enterWaiting(int battleTime) {
  // With no base yet the units simply go on waiting.
  BaseBody* base = state().waiting.empty() ? nullptr : currentBody(false);
  if (!base) return;
  // Moves units that are due from the waiting list to the registry. The registry takes its
  // reference before the waiting list gives up its own, so the unit survives the move.
  std::erase_if(state().waiting, [&](const RefPtr<Soldier>& unit) {
    Soldier::Actions& actions = unit->replayActions();
    // An entry at time 12 waits until the battle time is 12 or more. A unit whose first action is
    // not an entry stays in the list.
    if (actions.empty() || actions.front()->kind != ActionDataObject::kEnter ||
        actions.front()->start > battleTime)
      return false;
    unit->setPosition(actions.front()->from);
    // The place has to be read before this, for erasing the action may destroy it.
    actions.erase(actions.begin());
    state().registry.push_back(unit);
    if (unit->isAttacker()) base->getinWorldSoldier().push_back(unit);
    unit->enterBattlefield();
    base->getMapLayer()->add(unit);
    return true;
  });
}

// Only a replay shows the ship here. In a battle it is a unit, and its times wait in the state for the next
// upload.
void Soldiers::showDropShip(int battleTime) {
  State& drop = state();
  const BaseBody* base = CommandUI::getIsReplay() ? currentBody(false) : nullptr;
  if (base && drop.throwTime != -1 && battleTime >= drop.throwTime) {
    drop.throwTime = -1;
    // The sheet must be loaded before the effect asks for a picture from it.
    loadUnitSheets(kDropShip);
    drop.dropShip = addEffect(base->getMapLayer(), "allenceSoldierbuild_1_1.png", drop.throwPoint,
                              standingZ(drop.throwPoint), 0.5f);
    openDropShip(drop.dropShip, kDropShipRounds);
  }
  // The end time stays set, so it is the emptied pointer that makes the ship close once. The
  // pointer is weak: if the sprite has gone with its layer, nothing is done.
  if (drop.dropShip && drop.throwEndTime != -1 && battleTime >= drop.throwEndTime)
    closeDropShip(std::exchange(drop.dropShip, nullptr));
}
