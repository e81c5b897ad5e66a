#include "Classes/battle/Pathing.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

void Pathing::init() { NOT_BUILT(); }
void Pathing::clear() { NOT_BUILT(); }
int64_t Pathing::millisecondNow() { return engine::Clock::milliseconds(); }
Point Pathing::toISOPixel(Point unit) {
  return {unit.x - unit.y + 1280, std::floor((unit.x + unit.y) / 2) + 408};
}
int Pathing::getPlaceInfo(int x, int y, bool nearBuilding) {
  NOT_BUILT();
  return {};
}
Path Pathing::getPath(int, int, int, const std::vector<std::string>&, int, int, bool, bool, int) {
  return {};
}
