/*
 * Turns a way between two points into a bearing, and bearings into the numbered sectors that pick
 * a picture.
 */
#include "Classes/Custom/Soldier/Facing.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kDegreesPerRadian = 57.29578f;
constexpr float kSectorWidth = 360.0f / kFigureSectors;

// Where each sector ends, clockwise from straight up, which lies in the middle of sector 21.
constexpr int kSectorUp = 21;
constexpr float kSectorEnds[kShotSectors] = {
    10.835f,  30.64f,  46.38f,  58.29f,   67.475f,  74.925f,  81.385f, 87.27f,  92.83f,  98.715f,  105.175f,
    112.625f, 121.71f, 133.62f, 149.36f,  169.165f, 190.835f, 210.67f, 226.38f, 238.29f, 247.475f, 254.925f,
    261.385f, 267.27f, 272.83f, 278.751f, 285.175f, 292.625f, 301.81f, 313.72f, 329.46f, 349.265f};

}  // namespace

float pointAngle(Point from, Point to) {
  const Point way = to - from;
  // A vertical way is settled first, as the slope below divides by way.x. A way of (1, 1) gives 90
  // - 45 = 45, and (-1, 1) gives 270 + 45 = 315.
  if (way.x == 0) return way.y < 0 ? 180 : 0;
  return (way.x > 0 ? 90 : 270) - std::atan(way.y / way.x) * kDegreesPerRadian;
}

int sector16(float angle, float firstBound) {
  if (angle < kUnitFirstBound) angle += 360;
  const float sector = std::floor((angle - firstBound) / kSectorWidth) + 1;
  return sector >= 1 && sector <= kFigureSectors ? static_cast<int>(sector) : 1;
}

int CalculateIndex2(float angle) {
  // Bearing 0 passes no end and gives 21; 90 passes eight and gives 29; 355 passes all 32 and
  // comes round to 21.
  const auto passed = std::ranges::upper_bound(kSectorEnds, angle) - kSectorEnds;
  return (kSectorUp - 1 + static_cast<int>(passed)) % kShotSectors + 1;
}

int sectorToward(int sector, int goal) {
  if (sector == goal) return sector;
  const bool clockwise =
      sector < goal ? goal - sector <= kFigureSectors / 2 : sector - goal > kFigureSectors / 2;
  // Adding 15 is a step back that can't go below zero. From 15 towards 2 the step leads to 16.
  return (sector - 1 + (clockwise ? 1 : kFigureSectors - 1)) % kFigureSectors + 1;
}

Point ellipseSidePos(float rx, float ry, float angle) {
  return {rx * std::sin(angle / kDegreesPerRadian), ry * std::cos(angle / kDegreesPerRadian)};
}
