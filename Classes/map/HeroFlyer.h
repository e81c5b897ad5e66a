// The flyer that sets a hero down, at his hall or in a battle: it comes down with flame and dust, waits, and
// leaves straight up.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

struct HeroFlight {
  static constexpr float kDustAfter = 0.9f;

  float waitSeconds;
  float leavesTo, leaveSeconds;  // a height on the map
  float dustSeconds;
};

void flyHeroIn(Node* map, Point point, const HeroFlight& flight);
