// One finger from its beginning to its end.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Touch : public Object {
 public:
  int id = 0;
  Point location, previous, start;  // design points, origin lower left; Node::toLocal converts
};

}  // namespace engine
