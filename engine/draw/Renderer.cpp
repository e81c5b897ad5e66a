// From shapes to quads in batches. What becomes of them is in Renderer_card.cpp.
#include "engine/draw/Renderer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Singleton.h"

namespace engine {

namespace {

// Choosing among textures costs time for each pixel: a quad that covers this share of the window or more is
// worth a call that draws from its texture alone.
constexpr float kLargeShare = 1.f / 16;

// The difference is taken as int and may be negative: from 200 to 100 at 0.25 gives 175.
uint8_t mix(uint8_t a, uint8_t b, float t) {
  return static_cast<uint8_t>(std::lround(static_cast<float>(a) + static_cast<float>(b - a) * t));
}

Vertex mix(const Vertex& a, const Vertex& b, float t) {
  return {a.x + (b.x - a.x) * t,
          a.y + (b.y - a.y) * t,
          a.u + (b.u - a.u) * t,
          a.v + (b.v - a.v) * t,
          {mix(a.color.r, b.color.r, t), mix(a.color.g, b.color.g, t), mix(a.color.b, b.color.b, t),
           mix(a.color.a, b.color.a, t)}};
}

}  // namespace

Renderer::Renderer() { noteShownSize(); }

Renderer& Renderer::shared() { return *Singleton<Renderer>::get(); }

void Renderer::setView(Size design, Rect viewPixels) {
  if (!CHECK_THAT(design.width > 0 && design.height > 0 && !viewPixels.empty())) return;
  design_ = design;
  viewPixels_ = viewPixels;
  noteShownSize();
}

// Has to run after each change of the view, of the innermost target or of `oneTextureACall_`,
// since `inSight` and `append` rely on both results. A design of 960 by 640 makes 38400 square
// points large. A limit of 0 makes every quad large, so that no call mixes textures.
void Renderer::noteShownSize() {
  shown_ = targets_.empty() ? design_ : targets_.back().texture->size();
  largeArea_ = oneTextureACall_ ? 0 : shown_.width * shown_.height * kLargeShare;
}

// --- Collecting

// Sprites come by the thousand: what each passes is inline, so that its corners stay in registers until they
// are written into the frame's buffer.
[[gnu::always_inline]] inline bool Renderer::inSight(const Quad& c) const {
  // A quad is dropped only when all four corners lie beyond the same side. One that covers the
  // whole window with its corners outside is kept; so is one that passes a window corner at a
  // slant without touching it, which costs a quad but shows nothing.
  const auto any = [&](auto inside) { return inside(c[0]) || inside(c[1]) || inside(c[2]) || inside(c[3]); };
  return any([](const Vertex& v) { return v.x > 0; }) && any([](const Vertex& v) { return v.y > 0; }) &&
         any([&](const Vertex& v) { return v.x < shown_.width; }) &&
         any([&](const Vertex& v) { return v.y < shown_.height; });
}

// The texture's place in the last batch; begins a new one where that cannot take it.
inline uint8_t Renderer::slotFor(unsigned texture, bool alone) {
  // At each multiple of `kWindow` a new batch must begin, even for the same texture: 16-bit
  // indices cannot reach further, and `drawBatch` moves its vertex pointers only for a batch that
  // starts exactly there.
  if (!batches_.empty() && count_ % kWindow != 0) {
    Batch& batch = batches_.back();
    size_t slot = 0;
    while (slot < batch.used && batch.textures[slot] != texture) ++slot;
    // A large quad joins only a batch that holds its texture and no other; setting the room to 1
    // then keeps other textures out. For a small quad, a slot equal to `used` means that its
    // texture is new, and it is added if there is room.
    if (alone ? slot == 0 && batch.used == 1 : slot < batch.room) {
      if (alone) batch.room = 1;
      if (slot == batch.used) batch.textures[batch.used++] = texture;
      return static_cast<uint8_t>(slot);
    }
  }
  batches_.push_back({.first = count_, .textures = {texture}, .used = 1, .room = alone ? 1 : kSlots});
  return 0;
}

[[gnu::always_inline]] inline void Renderer::append(State state, const Quad& c) {
  // Twice the triangle of the first three corners, which is the exact area of a parallelogram. The
  // sign depends on mirroring and is dropped.
  const float area = std::abs((c[1].x - c[0].x) * (c[2].y - c[0].y) - (c[1].y - c[0].y) * (c[2].x - c[0].x));
  const Corner::Style style{slotFor(state.texture, area >= largeArea_), state.blend == Blend::Normal,
                            state.shader == Shader::Grey, 0};
  // `count_` and not the vector's size says where the next quad goes. Doubling from 256 keeps the
  // copying rare while a frame grows.
  if (count_ == corners_.size()) corners_.resize(std::max<size_t>(256, count_ * 2));
  corners_[count_++] = {{{c[0], style}, {c[1], style}, {c[2], style}, {c[3], style}}};
}

[[gnu::always_inline]] inline void Renderer::add(State state, const Quad& corners) {
  if (!inSight(corners)) return;
  if (clips_.empty())
    append(state, corners);
  else
    addClipped(state, {corners[0], corners[1], corners[2], corners[3]});
}

// Quads are cut here, in design points: no state of the card changes, so clips cost no draw calls, and they
// are the same in every target and for every angle.
void Renderer::addClipped(State state, const Quad& corners) {
  bool whole = true;
  // A look at the corners alone settles most simple cases: wholly beyond one edge means nothing to
  // draw, inside all of them means no cut. Only a quad that is neither goes through the cutting
  // below.
  for (const Edge& edge : clips_) {
    int inside = 0;
    for (int i = 0; i < 4; ++i) inside += edge.distance(corners[i]) >= 0;
    if (inside == 0) return;
    whole = whole && inside == 4;
  }
  if (whole) return append(state, corners);

  // The last two corners change places, because cutting walks round the outline while a quad lists
  // its corners row by row.
  cut_.assign({corners[0], corners[1], corners[3], corners[2]});
  // Each edge cuts what the edges before it have left. The shape stays convex, which `addFan`
  // needs; if nothing is left, the remaining rounds and the fan do nothing.
  for (const Edge& edge : clips_) {
    cutNext_.clear();
    for (size_t i = 0; i < cut_.size(); ++i) {
      const Vertex &from = cut_[i], &to = cut_[(i + 1) % cut_.size()];
      const float here = edge.distance(from), there = edge.distance(to);
      if (here >= 0) cutNext_.push_back(from);
      // The two distances lie on different sides of zero, so the divisor is never 0. With 3 here
      // and -1 there the new corner lies at 3 / 4 of the way, and its colour and texture place are
      // mixed in the same share.
      if ((here >= 0) != (there >= 0)) cutNext_.push_back(mix(from, to, here / (here - there)));
    }
    cut_.swap(cutNext_);
  }
  addFan(state, cut_);
}

// The index buffer draws corners 0, 1, 2 and 2, 1, 3 of a quad, so with `convex[0]` second both
// triangles meet in it. Five corners give the quads 1, 0, 2, 3 and 3, 0, 4, 4; the repeated corner
// makes a triangle without area. Fewer than three corners give nothing.
void Renderer::addFan(State state, const std::vector<Vertex>& convex) {
  for (size_t i = 1; i + 1 < convex.size(); i += 2)
    append(state, {convex[i], convex[0], convex[i + 1], convex[std::min(i + 2, convex.size() - 1)]});
}

void Renderer::pushClip(const Rect& rect, const Transform& world) {
  Point corners[4] = {world.apply(Point{rect.x, rect.y}), world.apply(Point{rect.right(), rect.y}),
                      world.apply(Point{rect.right(), rect.top()}), world.apply(Point{rect.x, rect.top()})};
  const Point along = corners[1] - corners[0], up = corners[3] - corners[0];
  // Positive when the corners run counter-clockwise, negative when the transform mirrors.
  const float area = along.x * up.y - along.y * up.x;
  if (rect.empty() || area == 0 || !std::isfinite(area)) {
    // The distance is -1 at every point. Four of them are pushed, as for any clip, so that
    // `popClip` removes the right number.
    clips_.insert(clips_.end(), 4, Edge{0, 0, 1});  // lets nothing through
    return;
  }
  // Puts the corners back in counter-clockwise order; otherwise the inside would lie on the wrong
  // side of every edge.
  if (area < 0) std::swap(corners[1], corners[3]);  // mirrored
  for (int i = 0; i < 4; ++i) {
    const Point from = corners[i], edge = corners[(i + 1) % 4] - from;
    // The inside is to the left of the edge. Distances are scaled by its length, which does no
    // harm, as only signs and ratios are used: for an edge from (0, 5) along (10, 0) `least` is
    // 50, and a point at height 7 gets 20.
    clips_.push_back({-edge.y, edge.x, edge.x * from.y - edge.y * from.x});
  }
}

void Renderer::popClip() {
  // `beginTarget` puts the outer clips aside, so a pop within a target cannot reach them.
  if (CHECK_THAT(clips_.size() >= 4)) clips_.resize(clips_.size() - 4);
}

// --- Shapes

void Renderer::drawFrame(const Frame& frame, const Transform& world, Color4 color, Blend blend, Shader shader,
                         bool flipX, bool flipY) {
  if (!frame.texture) return;
  // A flipped frame starts at the mirrored edge and runs back with a negative width. With a full
  // width of 100, an offset of 10 and a kept width of 30 it starts at 90 and ends at 60, so
  // trimmed margins are mirrored too.
  const float left = flipX ? frame.size.width - frame.offset.x : frame.offset.x;
  const float bottom = flipY ? frame.size.height - frame.offset.y : frame.offset.y;
  const float width = flipX ? -frame.rect.width : frame.rect.width;
  const float height = flipY ? -frame.rect.height : frame.rect.height;

  const Point corner = world.apply(Point{left, bottom});
  const Point along{world.a * width, world.b * width}, up{world.c * height, world.d * height};

  const Rect& kept = frame.texture->kept();
  const Point unit = frame.texture->unit();
  // `rect` has the upright size; a turned frame takes up its height across the sheet and its width
  // downwards.
  const Size inSheet = frame.turned ? Size{frame.rect.height, frame.rect.width} : frame.rect.size();
  const float u0 = (frame.rect.x - kept.x) * unit.x, u1 = u0 + inSheet.width * unit.x;
  const float v0 = (frame.rect.y - kept.y) * unit.y, v1 = v0 + inSheet.height * unit.y;

  const auto at = [&](Point place, Point upright, Point turned) {
    const Point in = frame.turned ? turned : upright;
    return Vertex{place.x, place.y, in.x, in.y, color};
  };
  // v runs downwards, so the lower corners of an upright frame get `v1`. Turned clockwise, the
  // picture's lower left lies at the upper left in the sheet and its upper left at the upper
  // right.
  add({frame.texture->handle(), blend, shader},
      {at(corner, {u0, v1}, {u0, v0}), at(corner + along, {u1, v1}, {u0, v1}),
       at(corner + up, {u0, v0}, {u1, v0}), at(corner + along + up, {u1, v0}, {u1, v1})});
}

void Renderer::drawPart(const Frame& frame, const Rect& part, const Rect& target, const Transform& world,
                        Color4 color, Blend blend, Shader shader) {
  const Rect shown = part.intersection({frame.offset.x, frame.offset.y, frame.rect.width, frame.rect.height});
  if (shown.empty() || part.empty()) return;
  Frame piece;
  // The piece keeps an offset of zero and its size is what is shown, so `drawFrame` puts it right
  // at the origin of `place`.
  piece.texture = frame.texture;
  piece.turned = frame.turned;
  piece.size = shown.size();
  // How much of the kept part is cut off on each side, as the upright picture stands.
  const float left = shown.x - frame.offset.x, below = shown.y - frame.offset.y,
              above = frame.rect.height - below - shown.height;
  // Sheet places count from the top left, hence `above` for an upright frame. In a turned one the
  // picture's lower side lies on the left and its left side on top.
  piece.rect = {frame.rect.x + (frame.turned ? below : left), frame.rect.y + (frame.turned ? left : above),
                shown.width, shown.height};
  const float scaleX = target.width / part.width, scaleY = target.height / part.height;
  // Where `part` reaches into a trimmed margin, the piece moves inwards by as much. If 10 points
  // are stretched to 20 and the first 2 are margin, it starts 4 points into the target.
  const Transform place{
      scaleX, 0, 0, scaleY, target.x + (shown.x - part.x) * scaleX, target.y + (shown.y - part.y) * scaleY};
  drawFrame(piece, world * place, color, blend, shader);
}

void Renderer::drawQuad(Texture* texture, const Vertex corners[4], Blend blend, Shader shader) {
  // Before the first `start` there is no white texture either, and handle 0 is noted. Such a quad
  // never reaches OpenGL: `flush` skips drawing, and `newContext` throws away what was collected.
  if (!texture) texture = white_;
  add({texture ? texture->handle() : 0, blend, shader}, {corners[0], corners[1], corners[2], corners[3]});
}

void Renderer::drawRect(const Rect& rect, const Transform& world, Color4 color) {
  const Point lowerLeft = world.apply(Point{rect.x, rect.y}),
              lowerRight = world.apply(Point{rect.right(), rect.y}),
              upperLeft = world.apply(Point{rect.x, rect.top()}),
              upperRight = world.apply(Point{rect.right(), rect.top()});
  const Vertex corners[4] = {{lowerLeft.x, lowerLeft.y, 0, 0, color},
                             {lowerRight.x, lowerRight.y, 0, 0, color},
                             {upperLeft.x, upperLeft.y, 0, 0, color},
                             {upperRight.x, upperRight.y, 0, 0, color}};
  drawQuad(nullptr, corners);
}

void Renderer::drawLine(Point from, Point to, const Transform& world, Color4 color, float width) {
  const float length = from.distance(to);
  if (!(length > 0)) return;
  const Point along = (to - from) * (1 / length);
  // The x axis of this transform runs along the line, so the rectangle below lies centred on it
  // with half the width on each side.
  const Transform line{along.x, along.y, -along.y, along.x, from.x, from.y};
  drawRect({0, -width / 2, length, width}, world * line, color);
}

void Renderer::drawPolygon(const std::vector<Point>& convex, const Transform& world, Color4 color) {
  const auto corner = [&](size_t i) {
    // The index is held at the last corner, so that an odd triangle at the end repeats it. With
    // fewer than three corners this is never called.
    const Point p = world.apply(convex[std::min(i, convex.size() - 1)]);
    return Vertex{p.x, p.y, 0, 0, color};
  };
  // Each quad draws two triangles of the fan.
  for (size_t i = 1; i + 1 < convex.size(); i += 2) {
    const Vertex quad[4] = {corner(i), corner(0), corner(i + 1), corner(i + 2)};
    drawQuad(nullptr, quad);
  }
}

}  // namespace engine
