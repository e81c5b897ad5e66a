// A timed action of a unit, a building or a strike, and its form in the replay record.
#pragma once

#include <json/value.h>

#include <array>

#include "Classes/core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

class DVBuilding;
class Soldier;

class ActionDataObject : public Object {
 public:
  // The numbers are those of the record.
  enum Kind {
    kMagic = 0,
    kMove = 1,
    kAttack = 2,
    kDamaged = 3,
    kDie = 4,
    kIdle = 5,
    kEnter = 6,
    kSearch = 7
  };
  using StrikePoints = std::array<Point, 6>;

  static ActionDataObject* create(int kind, int start, int end = 0, Point from = {}, Point to = {},
                                  bool flag = false, Soldier* soldier = nullptr,
                                  DVBuilding* building = nullptr);
  static ActionDataObject* createMagic(int start, Point from, const StrikePoints& points, int end);
  static ActionDataObject* readMagic(const Json::Value& cast);
  ActionDataObject();
  ~ActionDataObject() override;

  Json::Value getActionJson() const;
  Json::Value getMagicActionJson() const;

  int kind = kMagic;
  int start = 0, end = 0;  // battle time, ms
  Point from, to;          // on the map
  bool flag = false;       // free for the action's owner; nothing reads it at present
  WeakPtr<Soldier> soldier;
  WeakPtr<DVBuilding> building;
  StrikePoints points;
};
