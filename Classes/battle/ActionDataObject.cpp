/*
 * Keeps a battle action and turns it into an array of plain numbers for the replay record.
 * Ordinary actions begin with their kind, which decides what follows. Strikes have a layout of
 * their own without the kind, written by `getMagicActionJson` and read back by `readMagic`; the
 * numbers carry no names, so the two must keep the same order.
 */
#include "Classes/battle/ActionDataObject.h"

#include "Classes/Custom/Soldier/Soldier.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/core/Json.h"
#include "Classes/core/Ratio.h"

namespace {

Json::Value listOf(std::initializer_list<int> numbers) {
  Json::Value list(Json::arrayValue);
  for (const int number : numbers) list.append(number);
  return list;
}

}  // namespace

ActionDataObject::ActionDataObject() = default;
ActionDataObject::~ActionDataObject() = default;

ActionDataObject* ActionDataObject::create(int kind, int start, int end, Point from, Point to, bool flag,
                                           Soldier* soldier, DVBuilding* building) {
  auto* action = ReleasePool::add(new ActionDataObject);
  action->kind = kind;
  action->start = start;
  action->end = end;
  action->from = from;
  action->to = to;
  action->flag = flag;
  action->soldier = soldier;
  action->building = building;
  return action;
}

ActionDataObject* ActionDataObject::createMagic(int start, Point from, const StrikePoints& points, int end) {
  ActionDataObject* action = create(kMagic, start, end, from);
  action->points = points;
  return action;
}

Json::Value ActionDataObject::getActionJson() const {
  // `kMagic`, `kMove` and `kIdle` reach the default and leave just their kind. `kSearch` has no
  // start, so its x stands at index 1, where `kAttack` has the start.
  switch (kind) {
    case kAttack:
      return listOf({kind, start, truncated(to.x), truncated(to.y)});
    case kDamaged:
    case kDie:
      return listOf({kind, start});
    case kEnter:
      return listOf({kind, start, truncated(from.x), truncated(from.y)});
    case kSearch:
      return listOf({kind, truncated(from.x), truncated(from.y)});
    default:
      return listOf({kind});
  }
}

// A cast is 16 numbers: the start, 2 for `from`, 12 for the six points, the end.
Json::Value ActionDataObject::getMagicActionJson() const {
  Json::Value cast = listOf({start});
  const auto append = [&cast](Point point) {
    cast.append(point.x);
    cast.append(point.y);
  };
  append(from);
  for (const Point point : points) append(point);
  cast.append(end);
  return cast;
}

ActionDataObject* ActionDataObject::readMagic(const Json::Value& cast) {
  int index = 0;
  const auto next = [&] { return json::intAt(cast, index++); };
  // Braces make the two reads run from left to right, x before y; between function arguments that
  // order would be open.
  const auto nextPoint = [&] { return Point{static_cast<float>(next()), static_cast<float>(next())}; };
  ActionDataObject* action = create(kMagic, next());
  action->from = nextPoint();
  for (Point& point : action->points) point = nextPoint();
  action->end = next();
  return action;
}
