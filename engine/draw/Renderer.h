// Collects triangles and hands them to OpenGL in few calls: what shares texture, shader and blend state in a
// row becomes one. The only place that calls OpenGL, with Texture and RenderTarget.
#pragma once

#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Pictures.h"

namespace engine {

enum class Blend { Normal, Additive };
enum class Shader { Plain, Grey, Glyph };

struct Vertex {
  float x, y;
  float u, v;
  Color4 color;  // premultiplied by the renderer's shaders, straight here
};

class Renderer {
 public:
  static Renderer& shared();

  // The surface in pixels, the design size shown on it, and where: bars stay around the view rectangle.
  void start(int surfaceWidth, int surfaceHeight);  // first surface and after a lost context
  void setView(Size design, Rect viewPixels);
  Size design() const { return design_; }
  float pixelsPerPoint() const { return viewPixels_.width / design_.width; }

  void beginFrame();                           // clears
  void endFrame();                             // flushes
  void setDrawing(bool on) { drawing_ = on; }  // frames that nobody looks at collect, but call nothing

  // A frame whose full-size box has its lower-left corner at the transform's origin.
  void drawFrame(const Frame& frame, const Transform& world, Color4 color, Blend blend = Blend::Normal,
                 Shader shader = Shader::Plain, bool flipX = false, bool flipY = false);
  // Four corners (lower left, lower right, upper left, upper right) with the texture's u, v from 0 to 1.
  void drawQuad(Texture* texture, const Vertex corners[4], Blend blend = Blend::Normal,
                Shader shader = Shader::Plain);
  void drawRect(const Rect& rect, const Transform& world, Color4 color);
  void drawLine(Point from, Point to, const Transform& world, Color4 color, float width = 1);
  void drawPolygon(const std::vector<Point>& convex, const Transform& world, Color4 color);

  // Only what lies inside is drawn until the matching pop; nested clips intersect; turned boxes clip rightly.
  void pushClip(const Rect& rect, const Transform& world);
  void popClip();

  void flush();
  Image readPixels();  // the frame as drawn, for shots and tests

  int drawCalls() const { return drawCalls_; }  // of the last frame
  int quads() const { return quads_; }

 private:
  friend class RenderTarget;
  struct State {
    unsigned texture = 0;
    Blend blend = Blend::Normal;
    Shader shader = Shader::Plain;
    bool operator==(const State&) const = default;
  };
  Vertex* reserve(const State& state, int vertices);

  Size design_{960, 640};
  Rect viewPixels_{0, 0, 960, 640};
  int surfaceWidth_ = 960, surfaceHeight_ = 640;
  bool drawing_ = true;
  State state_;
  std::vector<Vertex> vertices_;
  int drawCalls_ = 0, quads_ = 0, callsNow_ = 0, quadsNow_ = 0;
  std::vector<Rect> clips_;
};

}  // namespace engine
