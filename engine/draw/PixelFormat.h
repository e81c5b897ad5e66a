// The format in which pictures are kept on the graphics card, for those loaded from now on.
#pragma once

namespace engine {

enum class PixelFormat { Rgba8888, Rgba4444, Rgb565 };

PixelFormat pixelFormat();
void setPixelFormat(PixelFormat format);

// Another format while a screen is built; puts the old one back.
class PixelFormatScope {
 public:
  explicit PixelFormatScope(PixelFormat format) : old_(pixelFormat()) { setPixelFormat(format); }
  ~PixelFormatScope() { setPixelFormat(old_); }
  PixelFormatScope(const PixelFormatScope&) = delete;

 private:
  PixelFormat old_;
};

}  // namespace engine
