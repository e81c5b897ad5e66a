// Points, sizes and rectangles in design points (origin lower left, y up), colours and 2D transforms.
#pragma once

#include <cstdint>

namespace engine {

struct Size {
  float width = 0, height = 0;
  // Compares the floats exactly, without tolerance.
  bool operator==(const Size&) const = default;
  Size operator*(float f) const { return {width * f, height * f}; }
};

struct Point {
  float x = 0, y = 0;
  bool operator==(const Point&) const = default;
  Point operator+(Point p) const { return {x + p.x, y + p.y}; }
  Point operator-(Point p) const { return {x - p.x, y - p.y}; }
  Point operator*(float f) const { return {x * f, y * f}; }
  float length() const;
  float distance(Point p) const { return (*this - p).length(); }
};

// t is not clamped: 0 gives a, 0.5 the middle, and values outside 0 to 1 go beyond the two points.
inline Point lerp(Point a, Point b, float t) { return a + (b - a) * t; }

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  bool operator==(const Rect&) const = default;
  float right() const { return x + width; }
  float top() const { return y + height; }
  Point origin() const { return {x, y}; }
  Point center() const { return {x + width / 2, y + height / 2}; }
  Size size() const { return {width, height}; }
  // A negative width or height counts as empty too.
  bool empty() const { return width <= 0 || height <= 0; }
  // All four edges belong to the rectangle, so a point on the edge between two neighbours is in
  // both, and a rectangle of zero size still contains its origin.
  bool contains(Point p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
  Rect intersection(const Rect& other) const;
};

struct Color {
  uint8_t r = 255, g = 255, b = 255;
  bool operator==(const Color&) const = default;
};

struct Color4 {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  bool operator==(const Color4&) const = default;
};

inline constexpr Color kWhite{255, 255, 255}, kBlack{0, 0, 0}, kRed{255, 0, 0}, kGreen{0, 255, 0},
    kYellow{255, 255, 0}, kGray{166, 166, 166};

// x' = a x + c y + tx, y' = b x + d y + ty
struct Transform {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
  Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  // First `inner`, then this one.
  Transform operator*(const Transform& inner) const {
    // The axes of `inner` go through the linear part alone, its offset gets tx and ty as well.
    // Scaling by 2 after a shift by 3 gives tx 6, the other order gives 3.
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
  }
  // Smallest upright rectangle around the transformed one.
  Rect apply(const Rect& r) const;
  // Refuses only a determinant of exactly zero, as when one axis is scaled by 0; inverse() divides
  // by it.
  bool invertible() const { return a * d - b * c != 0; }
  Transform inverse() const;
};

}  // namespace engine
