// Directions on the map: bearings in degrees (0 is up, clockwise), and the sectors in which figures, weapons
// and shots are drawn. A bound belongs to the sector that follows it.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/base/Geometry.h"

inline constexpr int kFigureSectors = 16, kShotSectors = 32;
inline constexpr float kWalkerFirstBound = 135, kUnitFirstBound = 123.75f;

float pointAngle(Point from, Point to);                 // 0 for equal points
int sector16(float angle, float firstBound);            // 1 to 16, of equal width
int CalculateIndex2(float angle);                       // 1 to 32, as wide as they look on the slanted ground
int sectorToward(int sector, int goal);                 // of 16: the next one on the shorter way round
Point ellipseSidePos(float rx, float ry, float angle);  // from its middle
