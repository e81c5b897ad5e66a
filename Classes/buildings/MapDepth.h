// The map of a base: its size, and the order in which what stands and flies on it is drawn.
#pragma once

#include "engine/base/Geometry.h"

inline constexpr engine::Size kMapSize{2560, 2048};

// What stands on the ground has this z-order less its y: the lower on the map, the further in front.
inline constexpr int kStandingZ = 2000;
inline constexpr int kFlyerZ = 8000;  // of a flyer, until its first move

inline int standingZ(engine::Point place) { return kStandingZ - static_cast<int>(place.y); }
