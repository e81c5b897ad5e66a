// A picture on the graphics card. Its size is in points.
#pragma once

#include <functional>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/draw/Image.h"
#include "engine/draw/PixelFormat.h"

namespace engine {

class Texture : public Object {
 public:
  // `density`: pixels a point.
  static Texture* create(const Image& image, float density, PixelFormat format = pixelFormat());
  ~Texture() override;

  Size size() const { return {pixelWidth_ / density_, pixelHeight_ / density_}; }
  float density() const { return density_; }
  int pixelWidth() const { return pixelWidth_; }
  int pixelHeight() const { return pixelHeight_; }
  PixelFormat format() const { return format_; }
  unsigned handle() const { return handle_; }

  void upload(const Image& image);  // again after a lost context, or new content of the same size
  void uploadPart(int x, int y, int width, int height, const uint8_t* rgba);

 private:
  friend class RenderTarget;
  unsigned handle_ = 0;
  int pixelWidth_ = 0, pixelHeight_ = 0;
  float density_ = 1;
  PixelFormat format_ = PixelFormat::Rgba8888;
};

}  // namespace engine
