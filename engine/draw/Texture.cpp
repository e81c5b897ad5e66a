/*
 * Turns RGBA pictures into OpenGL ES textures and keeps a register of the textures that exist. A
 * picture is cut to the part to keep, premultiplied by its alpha, scaled down if the card can't
 * take its size, reduced to 16 bits where the format asks for it, and stored, for small pictures
 * with a chain of halved copies. Sizes are held in points and turned into pixels on upload.
 * Without a started renderer a texture has its measures but no handle, and upload must run again
 * once there is a context.
 */
#include "engine/draw/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"

namespace engine {

namespace {

// Read when a texture is trimmed, which then keeps the format as its own; a later change leaves
// existing textures as they are.
PixelFormat currentFormat = PixelFormat::Rgba8888;

struct GlFormat {
  GLenum format, type;
};

// OpenGL ES 2 wants the internal format to equal the format of the data, so one value serves for
// both. Rgb565 stores no alpha.
GlFormat glFormat(PixelFormat format) {
  switch (format) {
    case PixelFormat::Rgba4444:
      return {GL_RGBA, GL_UNSIGNED_SHORT_4_4_4_4};
    case PixelFormat::Rgb565:
      return {GL_RGB, GL_UNSIGNED_SHORT_5_6_5};
    default:
      return {GL_RGBA, GL_UNSIGNED_BYTE};
  }
}

// A copy of a box in a picture whose rows are `stride` pixels long.
std::vector<uint8_t> premultiplied(const uint8_t* rgba, int width, int height, int stride) {
  std::vector<uint8_t> result(static_cast<size_t>(width) * height * 4);
  uint8_t* to = result.data();
  for (int y = 0; y < height; ++y) {
    const uint8_t* from = rgba + static_cast<size_t>(y) * stride * 4;
    for (int x = 0; x < width; ++x, from += 4, to += 4) {
      const unsigned alpha = from[3];
      // Adding 128 and then multiplying by 257 and shifting by 16 divides by 255 with rounding,
      // without a division: 200 at alpha 128 gives 25728 * 257 >> 16 = 100, and 255 at alpha 255
      // stays 255.
      for (size_t c = 0; c < 3; ++c) to[c] = static_cast<uint8_t>((from[c] * alpha + 128) * 257 >> 16);
      to[3] = static_cast<uint8_t>(alpha);
    }
  }
  return result;
}

// Thresholds in a noise whose neighbours differ much: unlike a regular pattern it leaves no grid when the
// picture is scaled.
constexpr int kNoiseSide = 64;
// Computed once, on the first call. A fraction is below 1, so thresholds run from 0 to 254;
// reduced() relies on 255 not occurring.
const std::array<uint8_t, kNoiseSide * kNoiseSide>& noise() {
  static const auto thresholds = [] {
    std::array<uint8_t, kNoiseSide * kNoiseSide> result;
    const auto fraction = [](double value) { return value - std::floor(value); };
    for (size_t i = 0; i < result.size(); ++i) {
      const auto x = static_cast<double>(i % kNoiseSide), y = static_cast<double>(i / kNoiseSide);
      result[i] =
          static_cast<uint8_t>(fraction(52.9829189 * fraction(0.06711056 * x + 0.00583715 * y)) * 255);
    }
    return result;
  }();
  return thresholds;
}

// Fewer bits a channel, with noise so that soft gradients show no bands. All channels of a pixel share the
// threshold: none gets above its alpha.
std::vector<uint16_t> reduced(const uint8_t* rgba, int width, int height, PixelFormat format) {
  const auto& thresholds = noise();
  std::vector<uint16_t> result(static_cast<size_t>(width) * height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const size_t i = static_cast<size_t>(y) * width + x;
      const uint8_t* p = rgba + i * 4;
      const unsigned threshold =
          thresholds[static_cast<size_t>(y % kNoiseSide * kNoiseSide + x % kNoiseSide)];
      // The threshold decides whether the division goes up or down. With most = 15, a channel of
      // 128 gives 1920, which becomes 7 for thresholds below 120 and 8 from there on. 0 stays 0
      // and 255 stays `most`, as the threshold is less than 255.
      const auto bits = [&](int channel, unsigned most) { return (p[channel] * most + threshold) / 255; };
      result[i] =
          static_cast<uint16_t>(format == PixelFormat::Rgb565
                                    ? bits(0, 31) << 11 | bits(1, 63) << 5 | bits(2, 31)
                                    : bits(0, 15) << 12 | bits(1, 15) << 8 | bits(2, 15) << 4 | bits(3, 15));
    }
  }
  return result;
}

// Averages blocks of `factor` x `factor` pixels.
std::vector<uint8_t> shrunk(const uint8_t* rgba, int width, int height, int factor) {
  // A rest that fills no block is dropped: 5 pixels at factor 2 become 2. A side shorter than the
  // factor still gives one pixel, and the std::min below then ends its block at the edge, so count
  // is never 0.
  const int newWidth = std::max(1, width / factor), newHeight = std::max(1, height / factor);
  std::vector<uint8_t> result(static_cast<size_t>(newWidth) * newHeight * 4);
  for (int y = 0; y < newHeight; ++y) {
    for (int x = 0; x < newWidth; ++x) {
      unsigned sum[4] = {}, count = 0;
      for (int row = y * factor; row < std::min(height, (y + 1) * factor); ++row) {
        for (int column = x * factor; column < std::min(width, (x + 1) * factor); ++column, ++count)
          for (int c = 0; c < 4; ++c) sum[c] += rgba[(static_cast<size_t>(row) * width + column) * 4 + c];
      }
      for (int c = 0; c < 4; ++c)
        result[(static_cast<size_t>(y) * newWidth + x) * 4 + c] = static_cast<uint8_t>(sum[c] / count);
    }
  }
  return result;
}

// Fills the texture that is bound. Level 0 is the picture, each further one half as large as the one before.
void storeLevel(int level, const uint8_t* premultiplied, int width, int height, PixelFormat format) {
  const auto [channels, type] = glFormat(format);
  // Declared outside the branch because data points into it until glTexImage2D has copied the
  // pixels.
  std::vector<uint16_t> small;
  const void* data = premultiplied;
  if (format != PixelFormat::Rgba8888) {
    small = reduced(premultiplied, width, height, format);
    data = small.data();
  }
  // Rows lie without gaps. Three 16-bit pixels take 6 bytes, but with an alignment of 4 the card
  // would read 8 for each row and slant the picture.
  glPixelStorei(GL_UNPACK_ALIGNMENT, format == PixelFormat::Rgba8888 ? 4 : 2);
  glTexImage2D(GL_TEXTURE_2D, level, static_cast<GLint>(channels), width, height, 0, channels, type, data);
}

// Plain OpenGL ES 2 allows smaller copies only for sides that are powers of two; this extension
// lifts that. glGetString gives null when there is no context.
bool cardShrinksAnySize() {
  const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
  return extensions && std::strstr(extensions, "GL_OES_texture_npot");
}

void storeSmallerCopies(const uint8_t* rgba, int width, int height, PixelFormat format) {
  std::vector<uint8_t> copy;
  // The chain must reach 1 x 1, or the texture counts as incomplete and samples black: 200 x 50,
  // 100 x 25, 50 x 12 and so on. Each level is made from the 8-bit pixels of the one before, so
  // the noise of reduced() doesn't add up.
  for (int level = 1; width > 1 || height > 1; ++level) {
    // shrunk() has finished its result before the old copy is replaced, so rgba may point into
    // copy here.
    copy = shrunk(rgba, width, height, 2);
    rgba = copy.data();
    width = std::max(1, width / 2);
    height = std::max(1, height / 2);
    storeLevel(level, rgba, width, height, format);
  }
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
}

bool isOpaque(const Image& image) {
  for (size_t alpha = 3; alpha < image.rgba.size(); alpha += 4)
    if (image.rgba[alpha] < 255) return false;
  return true;
}

// The box around what is not transparent, in pixels, with a clear rim, so that edges stay soft.
Rect paintedBox(const Image& image) {
  int left = image.width, right = 0, top = image.height, bottom = 0;
  for (int y = 0; y < image.height; ++y) {
    const uint8_t* alpha = image.rgba.data() + static_cast<size_t>(y) * image.width * 4 + 3;
    int first = 0, end = image.width;
    while (first < end && alpha[first * 4] == 0) ++first;
    // A row without paint doesn't count. Past this check some alpha is not 0, which also ends the
    // loop that moves `end` back.
    if (first == end) continue;
    while (alpha[(end - 1) * 4] == 0) --end;
    left = std::min(left, first);
    right = std::max(right, end);
    top = std::min(top, y);
    bottom = y + 1;
  }
  // `right` is at least 1 once anything is painted, so 0 means a wholly clear picture. One pixel
  // is kept, since a texture needs sides above zero.
  if (right == 0) return {0, 0, 1, 1};
  // Paint in columns 10 to 19 gives left 10 and right 20, hence a box from 9 with a width of 12.
  // The intersection takes the rim away where paint touches the edge of the picture.
  return Rect{left - 1.f, top - 1.f, right - left + 2.f, bottom - top + 2.f}.intersection(
      {0, 0, static_cast<float>(image.width), static_cast<float>(image.height)});
}

// The first pixel and the number of them, for a stretch of a side that is `points` long.
std::pair<int, int> inPixels(float from, float length, float points, int pixels) {
  // Density comes from the picture at hand, so one with other pixel dimensions yields the same
  // stretch in points. Rounding absorbs the float error of the way through points and back; the
  // clamps keep at least one pixel and stay inside the side.
  const float density = static_cast<float>(pixels) / points;
  const int first = std::clamp(static_cast<int>(std::lround(from * density)), 0, pixels - 1);
  return {first, std::clamp(static_cast<int>(std::lround(length * density)), 1, pixels - first)};
}

int largestSide() {
  GLint side = 0;
  if (Renderer::shared().started()) glGetIntegerv(GL_MAX_TEXTURE_SIZE, &side);
  return std::max(side, 2048);
}

}  // namespace

PixelFormat pixelFormat() { return currentFormat; }
void setPixelFormat(PixelFormat format) { currentFormat = format; }

// `kept` is the stored part of `size`, in points; its sides must not be 0, as unit_ divides by
// them. Registering here is what lets totalBytes() and forgetAll() reach the texture.
Texture::Texture(Size size, Rect kept) : size_(size), kept_(kept), unit_{1 / kept.width, 1 / kept.height} {
  all().insert(this);
}

Texture::~Texture() {
  all().erase(this);
  // No handle means nothing was stored, or forgetAll() has dropped it; the card then has nothing
  // to delete.
  if (!handle_) return;
  Renderer::shared().flush();  // what waits there may still be drawn from this texture
  glDeleteTextures(1, &handle_);
}

Texture* Texture::create(const Image& image, float density, PixelFormat format) {
  return create(image, density, format,
                {0, 0, static_cast<float>(image.width), static_cast<float>(image.height)});
}

// size_ remains that of the whole picture, only kept_ gets smaller, so the clear margin costs no
// memory on the card.
Texture* Texture::trimmed(const Image& image, float density) {
  return create(image, density, pixelFormat(), paintedBox(image));
}

Texture* Texture::create(const Image& image, float density, PixelFormat format, Rect keptPixels) {
  // Written as !(density > 0) so that NaN is turned away too.
  if (image.width <= 0 || image.height <= 0 || !(density > 0)) return nullptr;
  const Size size{static_cast<float>(image.width) / density, static_cast<float>(image.height) / density};
  const Rect kept{keptPixels.x / density, keptPixels.y / density, keptPixels.width / density,
                  keptPixels.height / density};
  Texture* texture = ReleasePool::add(new Texture(size, kept));
  // Must come before upload(), which picks the layout of the pixels by it.
  texture->format_ = format;
  texture->upload(image);
  return texture;
}

Texture* Texture::blank(int pixelWidth, int pixelHeight, Size size) {
  Texture* texture = ReleasePool::add(new Texture(size, {0, 0, size.width, size.height}));
  // Only the pixels are limited to what the card takes; the size in points stays as asked.
  texture->pixelWidth_ = std::clamp(pixelWidth, 1, largestSide());
  texture->pixelHeight_ = std::clamp(pixelHeight, 1, largestSide());
  texture->clear();
  return texture;
}

void Texture::upload(const Image& image) {
  const size_t pixels = static_cast<size_t>(image.width) * image.height;
  if (!CHECK_THAT(pixels > 0 && image.rgba.size() == pixels * 4)) return;
  const auto [left, width] = inPixels(kept_.x, kept_.width, size_.width, image.width);
  const auto [top, height] = inPixels(kept_.y, kept_.height, size_.height, image.height);
  // Set before the check for a context, so that totalBytes() and hasSmallerCopies() have measures
  // to work with even then.
  pixelWidth_ = width;
  pixelHeight_ = height;
  if (!Renderer::shared().started()) return;  // its pixels are read anew when there is a context
  // An opaque picture goes to the card as it is: a copy of some megabytes takes longer than reading a photo.
  const uint8_t* rgba = image.rgba.data();
  std::vector<uint8_t> data;
  // isOpaque() comes last because it may read every pixel. A part of an opaque picture is copied
  // as well: its rows must follow each other without gaps for the card.
  if (width < image.width || height < image.height || !isOpaque(image)) {
    data =
        premultiplied(rgba + (static_cast<size_t>(top) * image.width + left) * 4, width, height, image.width);
    rgba = data.data();
  }
  const int side = largestSide(), longest = std::max(width, height);
  if (longest > side) {
    // Rounded up: 5000 pixels with a limit of 2048 give 3 and thus 1666, where 2 would leave 2500.
    const int factor = (longest + side - 1) / side;
    log("picture of %d x %d pixels is too large for the graphics card: scaled down by %d", image.width,
        image.height, factor);
    data = shrunk(rgba, width, height, factor);
    rgba = data.data();
    pixelWidth_ = std::max(1, width / factor);
    pixelHeight_ = std::max(1, height / factor);
  }
  store(rgba);
  // After store(), which binds the texture and sets the filter back to one that uses level 0
  // alone.
  if (hasSmallerCopies() && cardShrinksAnySize())
    storeSmallerCopies(rgba, pixelWidth_, pixelHeight_, format_);
}

// Windows show many small pictures at half their size and less.
bool Texture::hasSmallerCopies() const {
  constexpr int kSmall = 200;
  return shrunk_ || std::max(pixelWidth_, pixelHeight_) <= kSmall;
}

void Texture::keepSmallerCopies() {
  if (hasSmallerCopies()) return;
  // Remembered even when there is no handle yet, so that the next upload() makes the copies.
  shrunk_ = true;
  if (!handle_ || !cardShrinksAnySize()) return;
  glBindTexture(GL_TEXTURE_2D, handle_);
  glGenerateMipmap(GL_TEXTURE_2D);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
}

void Texture::clear() {
  store(std::vector<uint8_t>(static_cast<size_t>(pixelWidth_) * pixelHeight_ * 4).data());
}

void Texture::store(const uint8_t* premultiplied) {
  Renderer& renderer = Renderer::shared();
  if (!renderer.started()) return;
  if (handle_) {
    renderer.flush();  // what waits to be drawn still means the old content
  } else {
    glGenTextures(1, &handle_);
  }
  glBindTexture(GL_TEXTURE_2D, handle_);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  // Without the extension for any size, OpenGL ES 2 samples sides that are no powers of two only
  // with clamped edges and a filter without smaller copies.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  storeLevel(0, premultiplied, pixelWidth_, pixelHeight_, format_);
}

void Texture::uploadPart(int x, int y, int width, int height, const uint8_t* rgba) {
  // Subtracting from the texture's side rather than adding to x keeps large values from
  // overflowing.
  const bool inside =
      x >= 0 && y >= 0 && width > 0 && height > 0 && x <= pixelWidth_ - width && y <= pixelHeight_ - height;
  if (!CHECK_THAT(inside) || !handle_) return;
  const std::vector<uint8_t> data = premultiplied(rgba, width, height, width);
  const auto [format, type] = glFormat(format_);
  glBindTexture(GL_TEXTURE_2D, handle_);
  if (format_ == PixelFormat::Rgba8888) {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, format, type, data.data());
  } else {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 2);
    // The noise is counted from the corner of the part, not from that of the texture.
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, format, type,
                    reduced(data.data(), width, height, format_).data());
  }
}

std::unordered_set<Texture*>& Texture::all() {
  // Never deleted, so textures that go away while the program ends can still take themselves out
  // of it.
  static auto& textures = *new std::unordered_set<Texture*>;
  return textures;
}

size_t Texture::totalBytes() {
  size_t bytes = 0;
  for (const Texture* texture : all()) {
    const size_t own = static_cast<size_t>(texture->pixelWidth_) * texture->pixelHeight_ *
                       (texture->format_ == PixelFormat::Rgba8888 ? 4 : 2);
    // Each copy has a quarter of the pixels of the one before, and 1 + 1/4 + 1/16 + ... comes to
    // 4/3: 40000 bytes count as 53333.
    bytes += texture->hasSmallerCopies() ? own * 4 / 3 : own;
  }
  return bytes;
}

// For a lost context, whose handles mean nothing any more. They are not deleted, since a new
// context may give the same numbers to other textures; with 0, the next store() asks for a new
// one.
void Texture::forgetAll() {
  for (Texture* texture : all()) texture->handle_ = 0;
}

}  // namespace engine
