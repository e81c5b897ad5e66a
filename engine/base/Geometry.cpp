/*
 * Computes overlaps of rectangles, upright bounds of transformed ones and inverse transforms, each
 * as a new value.
 */
#include "engine/base/Geometry.h"

#include <algorithm>
#include <cmath>

namespace engine {

float Point::length() const { return std::hypot(x, y); }

Rect Rect::intersection(const Rect& other) const {
  float left = std::max(x, other.x), bottom = std::max(y, other.y);
  return {left, bottom, std::max(0.f, std::min(right(), other.right()) - left),
          std::max(0.f, std::min(top(), other.top()) - bottom)};
}

Rect Transform::apply(const Rect& r) const {
  Point origin = apply(r.origin());
  Point across{a * r.width, b * r.width}, up{c * r.height, d * r.height};
  // An edge that points left or down shifts the corner: a quarter turn of a 4 by 2 rectangle at
  // the origin gives x -2, width 2, height 4.
  float left = std::min(0.f, across.x) + std::min(0.f, up.x);
  float bottom = std::min(0.f, across.y) + std::min(0.f, up.y);
  return {origin.x + left, origin.y + bottom, std::abs(across.x) + std::abs(up.x),
          std::abs(across.y) + std::abs(up.y)};
}

Transform Transform::inverse() const {
  // With a zero determinant the result is the identity, so who must tell the cases apart asks
  // invertible() first.
  if (!invertible()) return {};
  float f = 1 / (a * d - b * c);
  return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
}

}  // namespace engine
