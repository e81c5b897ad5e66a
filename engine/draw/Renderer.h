// Collects quads and hands them to OpenGL in few calls: one draws from up to eight textures, whatever the
// blend and shader. What lies outside the window is dropped. The only place that calls OpenGL, with Texture
// and RenderTarget.
#pragma once

#include <array>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Pictures.h"

namespace engine {

enum class Blend { Normal, Additive };
enum class Shader { Plain, Grey };

struct Vertex {
  float x, y;
  float u, v;
  Color4 color;  // straight alpha; the shaders multiply
};

class Renderer {
 public:
  Renderer();
  static Renderer& shared();

  // The surface in pixels, and the design size shown on it. Call `start` for the first surface, for another
  // size of it and after a lost context: it notices a new context and brings every texture back.
  void start(int surfaceWidth, int surfaceHeight);
  bool started() const { return program_[0] != 0; }
  // Where OpenGL is only imitated by the processor, calls cost little, but each pixel pays for all textures
  // of its call (2.6 times the time for a full base). Needs the context; on a graphics card it changes
  // nothing.
  void batchLessWithoutGraphicsCard();
  // Where the design is shown, in pixels from the surface's lower left; bars stay around it.
  void setView(Size design, Rect viewPixels);
  Size pixelsPerPoint() const;  // along each axis; of the surface, or the target that is being drawn into

  void beginFrame();  // clears
  void endFrame();    // flushes

  // A frame whose full-size box has its lower-left corner at the transform's origin.
  void drawFrame(const Frame& frame, const Transform& world, Color4 color, Blend blend = Blend::Normal,
                 Shader shader = Shader::Plain, bool flipX = false, bool flipY = false);
  // A part of a frame, stretched over `target`. `part` is in points from the lower left of the full size: the
  // frame may lie trimmed and turned in its sheet.
  void drawPart(const Frame& frame, const Rect& part, const Rect& target, const Transform& world,
                Color4 color, Blend blend = Blend::Normal, Shader shader = Shader::Plain);
  // Four corners (lower left, lower right, upper left, upper right) with u, v from 0 to 1 over what the
  // texture keeps, v downwards. No texture = plain colour.
  void drawQuad(Texture* texture, const Vertex corners[4], Blend blend = Blend::Normal,
                Shader shader = Shader::Plain);
  void drawRect(const Rect& rect, const Transform& world, Color4 color);
  void drawLine(Point from, Point to, const Transform& world, Color4 color, float width = 1);
  void drawPolygon(const std::vector<Point>& convex, const Transform& world, Color4 color);

  // Only what lies inside is drawn until the matching pop; nested clips intersect; turned boxes clip rightly.
  void pushClip(const Rect& rect, const Transform& world);
  void popClip();

  void flush();
  // What was drawn, for shots and tests: the surface, or the render target that is being drawn into.
  Image readPixels();

  int drawCalls() const { return drawCalls_; }  // of the last frame
  int quads() const { return quads_; }

 private:
  friend class RenderTarget;
  friend class TextLayout;
  using Quad = std::array<Vertex, 4>;
  struct State {
    unsigned texture;
    Blend blend;
    Shader shader;
  };
  // A vertex as the card gets it.
  struct Corner {
    Vertex vertex;
    struct Style {
      uint8_t slot;    // its texture among those of the batch
      uint8_t covers;  // 0: its light is added to what lies below
      uint8_t grey;    // 0 or 1
      uint8_t unused;
    } style;
  };
  // 16-bit indices reach so many quads. More are drawn window by window, each with the same index buffer.
  static constexpr size_t kWindow = 65536 / 4;
  static constexpr size_t kSlots = 8;  // what every card can draw from at once
  // Quads that go to the card in one call.
  struct Batch {
    size_t first;
    std::array<unsigned, kSlots> textures{};
    size_t used = 0, room = kSlots;
  };
  // The side of a clip's edge on which `x * point.x + y * point.y >= least`.
  struct Edge {
    float x, y, least;
    float distance(const Vertex& v) const { return x * v.x + y * v.y - least; }
  };
  // A render target being drawn into, with the clips of what it interrupts.
  struct Target {
    RefPtr<Texture> texture;
    std::vector<Edge> outerClips;
  };

  void newContext();
  void bindTarget();
  void beginTarget(Texture* texture, Color4 clear);
  void endTarget();
  void noteShownSize();

  void add(State state, const Quad& corners);
  bool inSight(const Quad& corners) const;
  void addClipped(State state, const Quad& corners);
  void append(State state, const Quad& corners);
  uint8_t slotFor(unsigned texture, bool large);
  void prepareDrawing();
  void drawBatch(const Batch& batch, size_t quads);
  void addFan(State state, const std::vector<Vertex>& convex);

  Size design_{960, 640};
  Rect viewPixels_{0, 0, 960, 640};
  int surfaceWidth_ = 960, surfaceHeight_ = 640;
  Size shown_;           // in points, of the surface or the target that is being drawn into
  float largeArea_ = 0;  // a quad of this area or more is drawn from its texture alone
  bool oneTextureACall_ = false;

  unsigned program_[2] = {}, vertexBuffer_ = 0, indexBuffer_ = 0, framebuffer_ = 0;
  int viewUniform_[2] = {};
  RefPtr<Texture> white_;

  std::vector<std::array<Corner, 4>> corners_;  // grows and keeps its size; `count_` quads are in use
  size_t count_ = 0;
  std::vector<Batch> batches_;
  int drawCalls_ = 0, quads_ = 0, callsNow_ = 0, quadsNow_ = 0;
  std::vector<Edge> clips_;  // four a clip
  std::vector<Vertex> cut_, cutNext_;
  std::vector<Target> targets_;
};

}  // namespace engine
