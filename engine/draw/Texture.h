// A picture on the graphics card, with premultiplied alpha. Its size is in points.
#pragma once

#include <string>
#include <unordered_set>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/draw/Image.h"
#include "engine/draw/PixelFormat.h"

namespace engine {

class Texture : public Object {
 public:
  // `density`: pixels a point. What is too large for the card is scaled down; its size in points stays.
  static Texture* create(const Image& image, float density, PixelFormat format = pixelFormat());
  // Holds no more than the box around what is not transparent; its size stays that of the whole picture.
  static Texture* trimmed(const Image& image, float density);
  // Transparent, to be drawn into or filled by parts.
  static Texture* blank(int pixelWidth, int pixelHeight, Size size);
  ~Texture() override;

  const std::string& file() const { return file_; }
  Size size() const { return size_; }
  const Rect& kept() const { return kept_; }  // what the card holds, in points from the top left
  Point unit() const { return unit_; }        // u and v of one point
  int pixelWidth() const { return pixelWidth_; }
  int pixelHeight() const { return pixelHeight_; }
  unsigned handle() const { return handle_; }  // 0 while there is no graphics context

  static size_t totalBytes();  // what all textures take on the card, or would take if there were one

  // For a picture that is shown at half its size and less: without smaller copies, thin lines would break.
  // Small pictures have them anyway. Not for sheets, whose frames would run into each other.
  void keepSmallerCopies();

  void upload(const Image& image);  // again after a lost context, or new content of the same size
  // `rgba` has straight alpha. What this frame has already drawn from that part may show the new content.
  void uploadPart(int x, int y, int width, int height, const uint8_t* rgba);

 private:
  friend class Pictures;
  friend class Renderer;
  Texture(Size size, Rect kept);
  static Texture* create(const Image& image, float density, PixelFormat format, Rect keptPixels);
  void store(const uint8_t* premultiplied);
  bool hasSmallerCopies() const;
  void clear();

  static std::unordered_set<Texture*>& all();
  static void forgetAll();  // the context that held them is gone

  unsigned handle_ = 0;
  int pixelWidth_ = 0, pixelHeight_ = 0;
  Size size_;
  Rect kept_;
  Point unit_;
  PixelFormat format_ = PixelFormat::Rgba8888;
  bool shrunk_ = false;
  std::string file_;  // what it is restored from; empty = comes back transparent
};

}  // namespace engine
