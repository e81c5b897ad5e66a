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
  static Renderer& shared();

  // The surface in pixels, and the design size shown on it. Call `start` for the first surface, for another
  // size of it and after a lost context: it notices a new context and brings every texture back.
  void start(int surfaceWidth, int surfaceHeight);
  bool started() const { return program_[0] != 0; }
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
  struct State {
    unsigned texture;
    Blend blend;
    Shader shader;
  };
  // A vertex as the card gets it.
  struct Corner {
    Vertex vertex;
    struct Style {
      uint8_t slot, covers, grey, unused;  // its texture among those of the batch; 0 or 1; 0 or 1
    } style;
  };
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
  // Of the surface, or the target that is being drawn into.
  Size shownSize() const { return targets_.empty() ? design_ : targets_.back().texture->size(); }

  void add(const State& state, const Vertex corners[4]);
  bool inSight(const Vertex corners[4]) const;
  void addClipped(const State& state, const Vertex corners[4]);
  void append(const State& state, const Vertex corners[4]);
  uint8_t slotFor(unsigned texture, bool large);
  void prepareDrawing();
  void drawBatch(const Batch& batch, size_t quads);
  void addFan(const State& state, const std::vector<Vertex>& convex);

  Size design_{960, 640};
  Rect viewPixels_{0, 0, 960, 640};
  int surfaceWidth_ = 960, surfaceHeight_ = 640;

  unsigned program_[2] = {}, vertexBuffer_ = 0, indexBuffer_ = 0, framebuffer_ = 0;
  int viewUniform_[2] = {};
  RefPtr<Texture> white_;

  std::vector<Corner> corners_;  // grows and keeps its size; `count_` quads are in use
  size_t count_ = 0;
  std::vector<Batch> batches_;
  int drawCalls_ = 0, quads_ = 0, callsNow_ = 0, quadsNow_ = 0;
  std::vector<Edge> clips_;  // four a clip
  std::vector<Vertex> cut_, cutNext_;
  std::vector<Target> targets_;
};

}  // namespace engine
