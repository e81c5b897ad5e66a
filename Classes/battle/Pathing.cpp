#include "Classes/battle/Pathing.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

void Pathing::init() { NOT_BUILT(); }
void Pathing::clear() { NOT_BUILT(); }
int64_t Pathing::millisecondNow() { return engine::Clock::milliseconds(); }
void Pathing::getPath(float isoX, float isoY, int kind, const std::vector<DVBuilding*>& targets, int targetX,
                      int targetY, bool flagA, bool flagB, int c, int d) {
  NOT_BUILT();
}
