// The renderer's side towards OpenGL: the context, its two programs, draw calls and render targets.
#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <numeric>

#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/TextLayout.h"

namespace engine {

namespace {

// These are also the indices into `program_` and `viewUniform_`.
enum Program { kOneTexture, kManyTextures };
// Because the numbers agree, `drawBatch` can change programs without setting the vertex pointers
// again.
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
// Takes the larger one of the two copies that come into question: shrunk by less than half no line breaks, enlarged
// it would blur.
#define PICTURE(slot) texture2D(pictures[slot], place, -0.5)
varying vec2 place;
varying vec4 tint;
varying vec2 slotAndGrey;
void main() {
  vec4 color;
#if SLOTS == 1
  color = PICTURE(0);
#else
  float slot = slotAndGrey.x;
  if (slot < 3.5) {
    if (slot < 0.5) color = PICTURE(0);
    else if (slot < 1.5) color = PICTURE(1);
    else if (slot < 2.5) color = PICTURE(2);
    else color = PICTURE(3);
  } else {
    if (slot < 4.5) color = PICTURE(4);
    else if (slot < 5.5) color = PICTURE(5);
    else if (slot < 6.5) color = PICTURE(6);
    else color = PICTURE(7);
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
  // A refused shader leaves a line in the log, and its handle is returned like any other.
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
  // Places given to attributes count only from the next link on, so these calls must stand before
  // `glLinkProgram`.
  glBindAttribLocation(program, kPosition, "position");
  glBindAttribLocation(program, kTexturePlace, "texturePlace");
  glBindAttribLocation(program, kColor, "color");
  glBindAttribLocation(program, kStyle, "style");
  glLinkProgram(program);
  // `glUniform1iv` writes to the program in use. Sampler i is tied to texture unit i, the same
  // number that `drawBatch` uses for a batch's slot.
  glUseProgram(program);
  std::vector<GLint> units(slots);
  std::iota(units.begin(), units.end(), 0);
  glUniform1iv(glGetUniformLocation(program, "pictures"), static_cast<GLsizei>(slots), units.data());
  // The program still holds both shaders, so OpenGL only marks them here and frees them together
  // with it.
  glDeleteShader(vertex);
  glDeleteShader(fragment);
  return program;
}

}  // namespace

void Renderer::start(int surfaceWidth, int surfaceHeight) {
  const bool first = !started();
  surfaceWidth_ = surfaceWidth;
  surfaceHeight_ = surfaceHeight;
  // Until `setView` is called one point is one pixel. A later start for another size keeps the
  // view as it was set.
  if (first)
    setView({static_cast<float>(surfaceWidth), static_cast<float>(surfaceHeight)},
            {0, 0, static_cast<float>(surfaceWidth), static_cast<float>(surfaceHeight)});
  // A new context knows nothing of the old one's programs.
  if (first || !glIsProgram(program_[0])) newContext();
}

void Renderer::newContext() {
  // Quads collected earlier carry texture handles of the old context and must not be drawn in the
  // new one.
  count_ = 0;
  batches_.clear();
  Texture::forgetAll();

  for (size_t i = 0; i < std::size(program_); ++i) {
    // `started` looks at the first of these, so from here on the renderer counts as started.
    program_[i] = link(i == kOneTexture ? 1 : kSlots);
    viewUniform_[i] = glGetUniformLocation(program_[i], "view");
  }

  std::vector<uint16_t> indices;
  indices.reserve(kWindow * 6);
  // The first quad gives 0, 1, 2, 2, 1, 3, the second 4, 5, 6, 6, 5, 7. The last corner has index
  // 65535, the largest that 16 bits hold.
  for (size_t corner = 0; corner < kWindow * 4; corner += 4)
    for (const size_t i : {0, 1, 2, 2, 1, 3}) indices.push_back(static_cast<uint16_t>(corner + i));
  glGenBuffers(1, &indexBuffer_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof indices[0]),
               indices.data(), GL_STATIC_DRAW);
  glGenBuffers(1, &vertexBuffer_);
  glGenFramebuffers(1, &framebuffer_);

  // White times the tint is the tint, so plain shapes use the same programs as pictures and can
  // share their batches.
  white_ = Texture::create(Image{1, 1, {255, 255, 255, 255}}, 1, PixelFormat::Rgba8888);
  TextLayout::dropGlyphs();
  Pictures::shared().restore();
}

void Renderer::batchLessWithoutGraphicsCard() {
  const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  // Without a context `glGetString` gives null, and the flag is then false.
  oneTextureACall_ = name && std::string_view(name).starts_with("llvmpipe");
  // `largeArea_` depends on the flag and has to follow it.
  noteShownSize();
}

void Renderer::beginFrame() {
  callsNow_ = quadsNow_ = 0;
  if (!started()) return;
  // `glClear` pays no heed to the viewport, so the bars round the view turn black as well.
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::endFrame() {
  // Has to come before the counts are copied, as it adds the last batches to them.
  flush();
  // Drawn by the processor, frames would pile up on a busy machine: without a window nobody waits for them.
  if (oneTextureACall_) glFinish();
  drawCalls_ = callsNow_;
  quads_ = quadsNow_;
}

// --- Drawing

Size Renderer::pixelsPerPoint() const {
  // A view 1920 pixels wide that shows a design of 960 points gives 2.
  if (targets_.empty()) return {viewPixels_.width / design_.width, viewPixels_.height / design_.height};
  const Texture& texture = *targets_.back().texture;
  return {static_cast<float>(texture.pixelWidth()) / texture.size().width,
          static_cast<float>(texture.pixelHeight()) / texture.size().height};
}

void Renderer::prepareDrawing() {
  // Targets are drawn top down, as pictures are stored.
  const bool surface = targets_.empty();
  if (surface)
    glViewport(static_cast<GLint>(std::lround(viewPixels_.x)), static_cast<GLint>(std::lround(viewPixels_.y)),
               static_cast<GLsizei>(std::lround(viewPixels_.width)),
               static_cast<GLsizei>(std::lround(viewPixels_.height)));
  else
    glViewport(0, 0, targets_.back().texture->pixelWidth(), targets_.back().texture->pixelHeight());
  // OpenGL's lowest row is the first in memory. Turning y round in a target puts the top of the
  // picture there, as in a texture that was loaded.
  const float up = surface ? 1.f : -1.f;
  for (size_t i = 0; i < std::size(program_); ++i) {
    glUseProgram(program_[i]);
    // Maps points to the range from -1 to 1: with a width of 960, x = 480 gives 0. On the surface
    // y = 0 lands at -1, in a target at 1.
    glUniform4f(viewUniform_[i], 2 / shown_.width, 2 * up / shown_.height, -1, -up);
  }
  glEnable(GL_BLEND);
  // The shader has already multiplied colour by alpha. At alpha 0.5 half of what lies below
  // remains; for added light the alpha is 0, so all of it remains and the colour comes on top.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  // All batches of the flush go up together; each `drawBatch` then picks its range.
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(count_ * sizeof corners_[0]), corners_.data(),
               GL_STREAM_DRAW);
  for (const GLuint attribute : {kPosition, kTexturePlace, kColor, kStyle})
    glEnableVertexAttribArray(attribute);
}

void Renderer::drawBatch(const Batch& batch, size_t quads) {
  // Indices count from these pointers. The first batch of a flush starts at quad 0 and so always
  // sets them; later batches in the same window use them as they are.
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
  // Spare slots get a texture too, or one may still hold the target that is drawn into. Slot 0 comes last and
  // stays the active one: textures are filled there.
  for (size_t slot = one ? 1 : kSlots; slot-- > 0;) {
    glActiveTexture(static_cast<GLenum>(GL_TEXTURE0 + slot));
    glBindTexture(GL_TEXTURE_2D, batch.textures[slot < batch.used ? slot : 0]);
  }
  // The start within the window, in bytes: a batch that begins at quad 16394 is the tenth after
  // 16384 and starts at 10 * 6 * 2 = 120.
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(quads * 6), GL_UNSIGNED_SHORT,
                 reinterpret_cast<const void*>(batch.first % kWindow * 6 * sizeof(uint16_t)));
}

void Renderer::flush() {
  if (count_ == 0) return;
  if (started()) {
    prepareDrawing();
    // A batch does not store its length: it ends where the next one begins, and the last at
    // `count_`.
    for (size_t i = 0; i < batches_.size(); ++i)
      drawBatch(batches_[i], (i + 1 < batches_.size() ? batches_[i + 1].first : count_) - batches_[i].first);
  }
  // Counted before `start` too, so the numbers are there even when nothing is drawn.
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
  // Without a context the image has its full size and all its bytes are 0.
  if (!started()) return image;
  glPixelStorei(GL_PACK_ALIGNMENT, 4);
  glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.rgba.data());
  if (surface) {
    // OpenGL hands out the lowest row first, so the surface is turned over. Targets were drawn top
    // down and come out right.
    for (size_t top = 0, bottom = static_cast<size_t>(image.height) - 1; top < bottom; ++top, --bottom)
      std::swap_ranges(&image.rgba[top * row], &image.rgba[top * row] + row, &image.rgba[bottom * row]);
    for (size_t i = 3; i < image.rgba.size(); i += 4) image.rgba[i] = 255;  // nothing shines through it
  } else {
    for (size_t i = 0; i < image.rgba.size(); i += 4) {
      // Undoes the multiplication by alpha, rounded: 64 at alpha 128 gives (16320 + 64) / 128 =
      // 128. Added light can exceed its alpha, hence the limit of 255; at alpha 0 nothing can be
      // divided and the colour stays.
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
  // One framebuffer serves every target; only the texture attached to it changes. 0 is the
  // surface.
  glBindFramebuffer(GL_FRAMEBUFFER, targets_.empty() ? 0 : framebuffer_);
  if (!targets_.empty())
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                           targets_.back().texture->handle(), 0);
}

void Renderer::beginTarget(Texture* texture, Color4 clear) {
  // What was collected so far belongs to the surface or the outer target and must be drawn before
  // the switch.
  flush();
  // The outer clips are in points of what is interrupted and mean nothing in here, so the target
  // begins without any.
  targets_.push_back({texture, std::exchange(clips_, {})});
  noteShownSize();
  if (!started()) return;
  bindTarget();
  const float alpha = static_cast<float>(clear.a) / 255, scale = alpha / 255;
  // The clear colour is premultiplied like all that is drawn: red 255 at alpha 51 becomes 0.2 for
  // both.
  glClearColor(clear.r * scale, clear.g * scale, clear.b * scale, alpha);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::endTarget() {
  if (!CHECK_THAT(!targets_.empty())) return;
  // Must run while the target is still the last in `targets_`, because `prepareDrawing` takes
  // viewport and direction from it.
  flush();
  clips_ = std::move(targets_.back().outerClips);
  targets_.pop_back();
  noteShownSize();
  // Attaches the outer target again without clearing it, so its drawing goes on where it was
  // interrupted.
  if (started()) bindTarget();
}

}  // namespace engine
