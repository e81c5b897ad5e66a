#include "engine/draw/Renderer.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <numeric>

#include "engine/base/Log.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Batching.h"
#include "engine/draw/TextLayout.h"

namespace engine {

namespace {

// As many quads as 16-bit indices reach; the index buffer is the same for every window of so many.
constexpr size_t kWindow = 65536 / 4;

// Choosing among textures costs time for each pixel: a quad that covers this share of the window or more is
// worth a call that draws from its texture alone.
constexpr float kLargeShare = 1.f / 16;
bool oneTextureACall = false;

enum Program { kOneTexture, kManyTextures };
enum Attribute : GLuint { kPosition, kTexturePlace, kColor, kStyle };  // the same in both programs

// With premultiplied alpha, added light is a colour that covers nothing.
constexpr const char* kVertexShader = R"(
uniform vec4 view;  // scale, offset
attribute vec2 position;
attribute vec2 texturePlace;
attribute vec4 color;
attribute vec3 style;  // slot, covers, grey
varying vec2 place;
varying vec4 tint;
varying vec2 slotAndGrey;
void main() {
  gl_Position = vec4(position * view.xy + view.zw, 0.0, 1.0);
  place = texturePlace;
  tint = vec4(color.rgb * color.a, color.a * style.y);
  slotAndGrey = style.xz;
})";

// Half floats are too coarse to find a pixel in a large sheet.
constexpr const char* kFragmentShader = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
uniform sampler2D pictures[SLOTS];
varying vec2 place;
varying vec4 tint;
varying vec2 slotAndGrey;
void main() {
  vec4 color;
#if SLOTS == 1
  color = texture2D(pictures[0], place);
#else
  float slot = slotAndGrey.x;
  if (slot < 3.5) {
    if (slot < 0.5) color = texture2D(pictures[0], place);
    else if (slot < 1.5) color = texture2D(pictures[1], place);
    else if (slot < 2.5) color = texture2D(pictures[2], place);
    else color = texture2D(pictures[3], place);
  } else {
    if (slot < 4.5) color = texture2D(pictures[4], place);
    else if (slot < 5.5) color = texture2D(pictures[5], place);
    else if (slot < 6.5) color = texture2D(pictures[6], place);
    else color = texture2D(pictures[7], place);
  }
#endif
  color *= tint;
  gl_FragColor = vec4(mix(color.rgb, vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), slotAndGrey.y), color.a);
})";

GLuint compile(GLenum kind, const char* source) {
  const GLuint shader = glCreateShader(kind);
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  if (!good) {
    char text[1024] = "";
    glGetShaderInfoLog(shader, sizeof text, nullptr, text);
    warn("shader refused: %s", text);
  }
  return shader;
}

GLuint link(size_t slots) {
  const std::string fragmentSource = "#define SLOTS " + std::to_string(slots) + kFragmentShader;
  const GLuint program = glCreateProgram(), vertex = compile(GL_VERTEX_SHADER, kVertexShader),
               fragment = compile(GL_FRAGMENT_SHADER, fragmentSource.c_str());
  glAttachShader(program, vertex);
  glAttachShader(program, fragment);
  glBindAttribLocation(program, kPosition, "position");
  glBindAttribLocation(program, kTexturePlace, "texturePlace");
  glBindAttribLocation(program, kColor, "color");
  glBindAttribLocation(program, kStyle, "style");
  glLinkProgram(program);
  glUseProgram(program);
  std::vector<GLint> units(slots);
  std::iota(units.begin(), units.end(), 0);
  glUniform1iv(glGetUniformLocation(program, "pictures"), static_cast<GLsizei>(slots), units.data());
  glDeleteShader(vertex);
  glDeleteShader(fragment);
  return program;
}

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

void batchLessWithoutGraphicsCard() {
  const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  oneTextureACall = name && std::string_view(name).starts_with("llvmpipe");
}

Renderer& Renderer::shared() { return *Singleton<Renderer>::get(); }

void Renderer::start(int surfaceWidth, int surfaceHeight) {
  const bool first = !started();
  surfaceWidth_ = surfaceWidth;
  surfaceHeight_ = surfaceHeight;
  if (first)
    setView({static_cast<float>(surfaceWidth), static_cast<float>(surfaceHeight)},
            {0, 0, static_cast<float>(surfaceWidth), static_cast<float>(surfaceHeight)});
  // A new context knows nothing of the old one's programs.
  if (first || !glIsProgram(program_[0])) newContext();
}

void Renderer::newContext() {
  count_ = 0;
  batches_.clear();
  Texture::forgetAll();

  for (size_t i = 0; i < std::size(program_); ++i) {
    program_[i] = link(i == kOneTexture ? 1 : kSlots);
    viewUniform_[i] = glGetUniformLocation(program_[i], "view");
  }

  std::vector<uint16_t> indices;
  indices.reserve(kWindow * 6);
  for (size_t corner = 0; corner < kWindow * 4; corner += 4)
    for (const size_t i : {0, 1, 2, 2, 1, 3}) indices.push_back(static_cast<uint16_t>(corner + i));
  glGenBuffers(1, &indexBuffer_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof indices[0]),
               indices.data(), GL_STATIC_DRAW);
  glGenBuffers(1, &vertexBuffer_);
  glGenFramebuffers(1, &framebuffer_);

  white_ = Texture::create(Image{1, 1, {255, 255, 255, 255}}, 1, PixelFormat::Rgba8888);
  TextLayout::dropGlyphs();
  Pictures::shared().restore();
}

void Renderer::setView(Size design, Rect viewPixels) {
  if (!CHECK_THAT(design.width > 0 && design.height > 0 && !viewPixels.empty())) return;
  design_ = design;
  viewPixels_ = viewPixels;
}

void Renderer::beginFrame() {
  callsNow_ = quadsNow_ = 0;
  if (!started()) return;
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::endFrame() {
  flush();
  drawCalls_ = callsNow_;
  quads_ = quadsNow_;
}

// --- Collecting

inline bool Renderer::inSight(const Vertex c[4]) const {
  const Size shown = shownSize();
  const auto all = [&](auto beyond) { return beyond(c[0]) && beyond(c[1]) && beyond(c[2]) && beyond(c[3]); };
  return !(all([](const Vertex& v) { return v.x <= 0; }) || all([](const Vertex& v) { return v.y <= 0; }) ||
           all([&](const Vertex& v) { return v.x >= shown.width; }) ||
           all([&](const Vertex& v) { return v.y >= shown.height; }));
}

// The texture's place in the last batch; begins a new one where that cannot take it.
inline uint8_t Renderer::slotFor(unsigned texture, bool alone) {
  if (!batches_.empty() && count_ % kWindow != 0) {
    Batch& batch = batches_.back();
    size_t slot = 0;
    while (slot < batch.used && batch.textures[slot] != texture) ++slot;
    if (alone ? slot == 0 && batch.used == 1 : slot < batch.room) {
      if (alone) batch.room = 1;
      if (slot == batch.used) batch.textures[batch.used++] = texture;
      return static_cast<uint8_t>(slot);
    }
  }
  batches_.push_back({.first = count_, .textures = {texture}, .used = 1, .room = alone ? 1 : kSlots});
  return 0;
}

void Renderer::append(const State& state, const Vertex corners[4]) {
  const Size shown = shownSize();
  const float area = std::abs((corners[1].x - corners[0].x) * (corners[2].y - corners[0].y) -
                              (corners[1].y - corners[0].y) * (corners[2].x - corners[0].x));
  const Corner::Style style{
      slotFor(state.texture, oneTextureACall || area >= shown.width * shown.height * kLargeShare),
      state.blend == Blend::Normal, state.shader == Shader::Grey, 0};
  if ((count_ + 1) * 4 > corners_.size()) corners_.resize(std::max<size_t>(1024, corners_.size() * 2));
  Corner* to = &corners_[count_++ * 4];
  for (int i = 0; i < 4; ++i) to[i] = {corners[i], style};
}

void Renderer::add(const State& state, const Vertex corners[4]) {
  if (clips_.empty())
    append(state, corners);
  else
    addClipped(state, corners);
}

// Quads are cut here, in design points: no state of the card changes, so clips cost no draw calls, and they
// are the same in every target and for every angle.
void Renderer::addClipped(const State& state, const Vertex corners[4]) {
  bool whole = true;
  for (const Edge& edge : clips_) {
    int inside = 0;
    for (int i = 0; i < 4; ++i) inside += edge.distance(corners[i]) >= 0;
    if (inside == 0) return;
    whole = whole && inside == 4;
  }
  if (whole) return append(state, corners);

  cut_.assign({corners[0], corners[1], corners[3], corners[2]});
  for (const Edge& edge : clips_) {
    cutNext_.clear();
    for (size_t i = 0; i < cut_.size(); ++i) {
      const Vertex &from = cut_[i], &to = cut_[(i + 1) % cut_.size()];
      const float here = edge.distance(from), there = edge.distance(to);
      if (here >= 0) cutNext_.push_back(from);
      if ((here >= 0) != (there >= 0)) cutNext_.push_back(mix(from, to, here / (here - there)));
    }
    cut_.swap(cutNext_);
  }
  addFan(state, cut_);
}

void Renderer::addFan(const State& state, const std::vector<Vertex>& convex) {
  for (size_t i = 1; i + 1 < convex.size(); i += 2) {
    const Vertex quad[4] = {convex[i], convex[0], convex[i + 1], convex[std::min(i + 2, convex.size() - 1)]};
    append(state, quad);
  }
}

void Renderer::pushClip(const Rect& rect, const Transform& world) {
  Point corners[4] = {world.apply(Point{rect.x, rect.y}), world.apply(Point{rect.right(), rect.y}),
                      world.apply(Point{rect.right(), rect.top()}), world.apply(Point{rect.x, rect.top()})};
  const Point along = corners[1] - corners[0], up = corners[3] - corners[0];
  const float area = along.x * up.y - along.y * up.x;
  if (rect.empty() || area == 0 || !std::isfinite(area)) {
    clips_.insert(clips_.end(), 4, Edge{0, 0, 1});  // lets nothing through
    return;
  }
  if (area < 0) std::swap(corners[1], corners[3]);  // mirrored
  for (int i = 0; i < 4; ++i) {
    const Point from = corners[i], edge = corners[(i + 1) % 4] - from;
    clips_.push_back({-edge.y, edge.x, edge.x * from.y - edge.y * from.x});
  }
}

void Renderer::popClip() {
  if (CHECK_THAT(clips_.size() >= 4)) clips_.resize(clips_.size() - 4);
}

// --- Shapes

void Renderer::drawFrame(const Frame& frame, const Transform& world, Color4 color, Blend blend, Shader shader,
                         bool flipX, bool flipY) {
  if (!frame.texture) return;
  const float left = flipX ? frame.size.width - frame.offset.x : frame.offset.x;
  const float bottom = flipY ? frame.size.height - frame.offset.y : frame.offset.y;
  const float width = flipX ? -frame.rect.width : frame.rect.width;
  const float height = flipY ? -frame.rect.height : frame.rect.height;

  const Point corner = world.apply(Point{left, bottom});
  const Point along{world.a * width, world.b * width}, up{world.c * height, world.d * height};

  const State state{frame.texture->handle(), blend, shader};
  Vertex corners[4];
  const auto place = [&](int i, float x, float y) {
    corners[i].x = x;
    corners[i].y = y;
    corners[i].color = color;
  };
  place(0, corner.x, corner.y);
  place(1, corner.x + along.x, corner.y + along.y);
  place(2, corner.x + up.x, corner.y + up.y);
  place(3, corner.x + along.x + up.x, corner.y + along.y + up.y);
  if (!inSight(corners)) return;

  const Rect& kept = frame.texture->kept();
  const Point unit = frame.texture->unit();
  const float u = unit.x, v = unit.y, u0 = (frame.rect.x - kept.x) * u, v0 = (frame.rect.y - kept.y) * v;
  if (frame.turned) {
    const float u1 = u0 + frame.rect.height * u, v1 = v0 + frame.rect.width * v;
    corners[0].u = corners[1].u = u0;
    corners[2].u = corners[3].u = u1;
    corners[0].v = corners[2].v = v0;
    corners[1].v = corners[3].v = v1;
  } else {
    const float u1 = u0 + frame.rect.width * u, v1 = v0 + frame.rect.height * v;
    corners[0].u = corners[2].u = u0;
    corners[1].u = corners[3].u = u1;
    corners[0].v = corners[1].v = v1;
    corners[2].v = corners[3].v = v0;
  }
  add(state, corners);
}

void Renderer::drawPart(const Frame& frame, const Rect& part, const Rect& target, const Transform& world,
                        Color4 color, Blend blend, Shader shader) {
  const Rect shown = part.intersection({frame.offset.x, frame.offset.y, frame.rect.width, frame.rect.height});
  if (shown.empty() || part.empty()) return;
  Frame piece;
  piece.texture = frame.texture;
  piece.turned = frame.turned;
  piece.size = shown.size();
  // Cut off at the left, and at the top as the upright picture stands.
  const float left = shown.x - frame.offset.x, below = shown.y - frame.offset.y,
              above = frame.rect.height - below - shown.height;
  piece.rect = {frame.rect.x + (frame.turned ? below : left), frame.rect.y + (frame.turned ? left : above),
                shown.width, shown.height};
  const float scaleX = target.width / part.width, scaleY = target.height / part.height;
  const Transform place{
      scaleX, 0, 0, scaleY, target.x + (shown.x - part.x) * scaleX, target.y + (shown.y - part.y) * scaleY};
  drawFrame(piece, world * place, color, blend, shader);
}

void Renderer::drawQuad(Texture* texture, const Vertex corners[4], Blend blend, Shader shader) {
  if (!texture) texture = white_;
  if (inSight(corners)) add({texture ? texture->handle() : 0, blend, shader}, corners);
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
  const Transform line{along.x, along.y, -along.y, along.x, from.x, from.y};
  drawRect({0, -width / 2, length, width}, world * line, color);
}

void Renderer::drawPolygon(const std::vector<Point>& convex, const Transform& world, Color4 color) {
  const auto corner = [&](size_t i) {
    const Point p = world.apply(convex[std::min(i, convex.size() - 1)]);
    return Vertex{p.x, p.y, 0, 0, color};
  };
  // Two triangles of the fan a quad.
  for (size_t i = 1; i + 1 < convex.size(); i += 2) {
    const Vertex quad[4] = {corner(i), corner(0), corner(i + 1), corner(i + 2)};
    drawQuad(nullptr, quad);
  }
}

// --- Drawing

Size Renderer::pixelsPerPoint() const {
  if (targets_.empty()) return {viewPixels_.width / design_.width, viewPixels_.height / design_.height};
  const Texture& texture = *targets_.back().texture;
  return {static_cast<float>(texture.pixelWidth()) / texture.size().width,
          static_cast<float>(texture.pixelHeight()) / texture.size().height};
}

void Renderer::prepareDrawing() {
  // Targets are drawn top down, as pictures are stored.
  const bool surface = targets_.empty();
  const Size shown = shownSize();
  if (surface)
    glViewport(static_cast<GLint>(std::lround(viewPixels_.x)), static_cast<GLint>(std::lround(viewPixels_.y)),
               static_cast<GLsizei>(std::lround(viewPixels_.width)),
               static_cast<GLsizei>(std::lround(viewPixels_.height)));
  else
    glViewport(0, 0, targets_.back().texture->pixelWidth(), targets_.back().texture->pixelHeight());
  const float up = surface ? 1.f : -1.f;
  for (size_t i = 0; i < std::size(program_); ++i) {
    glUseProgram(program_[i]);
    glUniform4f(viewUniform_[i], 2 / shown.width, 2 * up / shown.height, -1, -up);
  }
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(count_ * 4 * sizeof(Corner)), corners_.data(),
               GL_STREAM_DRAW);
  for (const GLuint attribute : {kPosition, kTexturePlace, kColor, kStyle})
    glEnableVertexAttribArray(attribute);
}

void Renderer::drawBatch(const Batch& batch, size_t quads) {
  if (batch.first % kWindow == 0) {
    const auto at = [&](size_t field) {
      return reinterpret_cast<const void*>(batch.first * 4 * sizeof(Corner) + field);
    };
    glVertexAttribPointer(kPosition, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), at(offsetof(Corner, vertex.x)));
    glVertexAttribPointer(kTexturePlace, 2, GL_FLOAT, GL_FALSE, sizeof(Corner),
                          at(offsetof(Corner, vertex.u)));
    glVertexAttribPointer(kColor, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Corner),
                          at(offsetof(Corner, vertex.color)));
    glVertexAttribPointer(kStyle, 3, GL_UNSIGNED_BYTE, GL_FALSE, sizeof(Corner), at(offsetof(Corner, style)));
  }
  const bool one = batch.used == 1;
  glUseProgram(program_[one ? kOneTexture : kManyTextures]);
  // Spare slots too, or one may still hold the target that is drawn into. Slot 0 comes last: textures are
  // filled there.
  for (size_t slot = one ? 1 : kSlots; slot-- > 0;) {
    glActiveTexture(static_cast<GLenum>(GL_TEXTURE0 + slot));
    glBindTexture(GL_TEXTURE_2D, batch.textures[slot < batch.used ? slot : 0]);
  }
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(quads * 6), GL_UNSIGNED_SHORT,
                 reinterpret_cast<const void*>(batch.first % kWindow * 6 * sizeof(uint16_t)));
}

void Renderer::flush() {
  if (count_ == 0) return;
  if (started()) {
    prepareDrawing();
    for (size_t i = 0; i < batches_.size(); ++i)
      drawBatch(batches_[i], (i + 1 < batches_.size() ? batches_[i + 1].first : count_) - batches_[i].first);
  }
  callsNow_ += static_cast<int>(batches_.size());
  quadsNow_ += static_cast<int>(count_);
  count_ = 0;
  batches_.clear();
}

Image Renderer::readPixels() {
  flush();
  const bool surface = targets_.empty();
  Image image;
  image.width = surface ? surfaceWidth_ : targets_.back().texture->pixelWidth();
  image.height = surface ? surfaceHeight_ : targets_.back().texture->pixelHeight();
  const size_t row = static_cast<size_t>(image.width) * 4;
  image.rgba.resize(row * static_cast<size_t>(image.height));
  if (!started()) return image;
  glPixelStorei(GL_PACK_ALIGNMENT, 4);
  glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.rgba.data());
  if (surface) {
    for (size_t top = 0, bottom = static_cast<size_t>(image.height) - 1; top < bottom; ++top, --bottom)
      std::swap_ranges(&image.rgba[top * row], &image.rgba[top * row] + row, &image.rgba[bottom * row]);
    for (size_t i = 3; i < image.rgba.size(); i += 4) image.rgba[i] = 255;  // nothing shines through it
  } else {
    for (size_t i = 0; i < image.rgba.size(); i += 4) {
      const unsigned alpha = image.rgba[i + 3];
      for (size_t c = 0; alpha && c < 3; ++c)
        image.rgba[i + c] =
            static_cast<uint8_t>(std::min(255u, (image.rgba[i + c] * 255u + alpha / 2) / alpha));
    }
  }
  return image;
}

// --- Targets

void Renderer::bindTarget() {
  glBindFramebuffer(GL_FRAMEBUFFER, targets_.empty() ? 0 : framebuffer_);
  if (!targets_.empty())
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                           targets_.back().texture->handle(), 0);
}

void Renderer::beginTarget(Texture* texture, Color4 clear) {
  flush();
  targets_.push_back({texture, std::exchange(clips_, {})});
  if (!started()) return;
  bindTarget();
  const float alpha = static_cast<float>(clear.a) / 255, scale = alpha / 255;
  glClearColor(clear.r * scale, clear.g * scale, clear.b * scale, alpha);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::endTarget() {
  if (!CHECK_THAT(!targets_.empty())) return;
  flush();
  clips_ = std::move(targets_.back().outerClips);
  targets_.pop_back();
  if (started()) bindTarget();
}

}  // namespace engine
