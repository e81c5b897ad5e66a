/*
 * Recognises a picture by its first bytes and decodes it into RGBA rows; for decodeSize() it stops
 * once width and height are known and leaves rgba empty. Both go through read(), which picks one
 * of three decoders. Each of them checks the size with sane() before it makes room for pixels, and
 * gives nullopt on failure. Packed pictures also need setPackKey() to have been called.
 * encodePng() goes the other way.
 */
#include "engine/draw/Image.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <png.h>
#include <zlib.h>

// clang-format off
#include <cstdio>
#include <jpeglib.h>
#include <jerror.h>
// clang-format on

#include <csetjmp>
#include <cstring>

#include "engine/draw/SizesOnly.h"

namespace engine {

namespace {

std::optional<std::array<uint8_t, 16>> packKey;

// No picture of the game comes near this; a damaged header must not ask for gigabytes.
bool sane(uint64_t width, uint64_t height) {
  // The area allows 64 MB of RGBA in different shapes: 32768 by 512 just passes. In 64 bits the
  // product of two such sides can't overflow.
  return width > 0 && height > 0 && width <= 32768 && height <= 32768 && width * height <= 4096 * 4096;
}

std::optional<Image> decodePng(std::string_view bytes, bool pixels) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return std::nullopt;
  Image image;
  bool good = sane(png.width, png.height);
  image.width = static_cast<int>(png.width);
  image.height = static_cast<int>(png.height);
  if (good && pixels) {
    png.format = PNG_FORMAT_RGBA;
    // PNG_IMAGE_SIZE counts by the format, so that has to be set first.
    image.rgba.resize(PNG_IMAGE_SIZE(png));
    good = png_image_finish_read(&png, nullptr, image.rgba.data(), 0, nullptr);
  }
  png_image_free(&png);
  if (!good) return std::nullopt;
  return image;
}

struct JpegErrors {
  jpeg_error_mgr manager;  // first: the library knows this part only
  jmp_buf out;
  jpeg_progress_mgr progress;
};

// Everything that the library's jump out of an error must not skip lives in the caller.
bool readJpeg(std::string_view bytes, jpeg_decompress_struct& jpeg, JpegErrors& errors, Image& image,
              bool pixels) {
  // Gives 0 when called and 1 when error_exit jumps back here out of a library call below.
  if (setjmp(errors.out)) return false;
  jpeg_create_decompress(&jpeg);
  // Creating the decompressor clears the struct except for err, so this can't be set earlier.
  jpeg.progress = &errors.progress;
  jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
  jpeg_read_header(&jpeg, TRUE);
  if (!sane(jpeg.image_width, jpeg.image_height)) return false;
  image.width = static_cast<int>(jpeg.image_width);
  image.height = static_cast<int>(jpeg.image_height);
  if (!pixels) return true;
  // This format of libjpeg-turbo writes four bytes for each pixel with alpha 255, so the rows go
  // straight into rgba.
  jpeg.out_color_space = JCS_EXT_RGBA;
  jpeg_start_decompress(&jpeg);
  image.rgba.resize(size_t{jpeg.output_width} * jpeg.output_height * 4);
  while (jpeg.output_scanline < jpeg.output_height) {
    JSAMPROW row = image.rgba.data() + size_t{jpeg.output_scanline} * jpeg.output_width * 4;
    jpeg_read_scanlines(&jpeg, &row, 1);
  }
  jpeg_finish_decompress(&jpeg);
  return true;
}

std::optional<Image> decodeJpeg(std::string_view bytes, bool pixels) {
  jpeg_decompress_struct jpeg{};
  JpegErrors errors;
  // A small file can hold thousands of passes over the whole picture; real ones have some ten.
  errors.progress.progress_monitor = [](j_common_ptr info) {
    constexpr int kMostPasses = 100;
    if (reinterpret_cast<j_decompress_ptr>(info)->input_scan_number > kMostPasses)
      info->err->error_exit(info);
  };
  // Fills in the default handlers, so ours have to be set after it. The default error_exit would
  // end the process.
  jpeg.err = jpeg_std_error(&errors.manager);
  errors.manager.error_exit = [](j_common_ptr info) {
    longjmp(reinterpret_cast<JpegErrors*>(info->err)->out, 1);
  };
  // The library fills what a cut file lacks with grey and only warns.
  errors.manager.emit_message = [](j_common_ptr info, int level) {
    const int code = info->err->msg_code;
    // Levels below 0 are warnings. The two that tell of missing data become errors; other messages
    // are dropped.
    if (level < 0 && (code == JWRN_JPEG_EOF || code == JWRN_HIT_MARKER)) info->err->error_exit(info);
  };
  Image image;
  const bool good = readJpeg(bytes, jpeg, errors, image, pixels);
  // Reached after success, refusal and a jump alike, so the library's memory is released in each
  // case.
  jpeg_destroy_decompress(&jpeg);
  if (!good) return std::nullopt;
  return image;
}

// A packed picture, little-endian:
//   0  "DVPK"
//   4  u32 version (1), u32 width, u32 height
//  16  first counter block (16 bytes)
//  32  AES-128-CTR of the zlib stream of the rows (RGBA, top to bottom, straight alpha)
// end  HMAC-SHA256 over everything before it (32 bytes), with the same key
constexpr size_t kPackHead = 32, kPackMac = 32;

uint32_t word(std::string_view bytes, size_t at) {
  uint32_t value = 0;
  // Starts at the highest byte: 01 02 00 00 gives 0x0201. The cast keeps bytes from 0x80 up from
  // turning negative. The caller makes sure that four bytes are there.
  for (size_t i = 4; i-- > 0;) value = value << 8 | static_cast<uint8_t>(bytes[at + i]);
  return value;
}

std::optional<Image> decodePacked(std::string_view bytes, bool pixels) {
  // With at least 64 bytes the head can be read and the sizes computed below don't fall under
  // zero.
  if (!packKey || bytes.size() < kPackHead + kPackMac || word(bytes, 4) != 1) return std::nullopt;
  const auto* data = reinterpret_cast<const uint8_t*>(bytes.data());
  const size_t signedSize = bytes.size() - kPackMac;
  uint8_t mac[EVP_MAX_MD_SIZE];
  unsigned macSize = 0;
  // Width and height are used only once this matches. It covers the whole file, so the beginning
  // alone is refused even when just the size is wanted.
  if (!HMAC(EVP_sha256(), packKey->data(), static_cast<int>(packKey->size()), data, signedSize, mac,
            &macSize) ||
      macSize != kPackMac || CRYPTO_memcmp(mac, data + signedSize, kPackMac) != 0)
    return std::nullopt;

  const uint32_t width = word(bytes, 8), height = word(bytes, 12);
  if (!sane(width, height)) return std::nullopt;
  Image image{static_cast<int>(width), static_cast<int>(height), {}};
  if (!pixels) return image;

  std::vector<uint8_t> packed(signedSize - kPackHead);
  EVP_CIPHER_CTX* cipher = EVP_CIPHER_CTX_new();
  int written = 0;
  // Counter mode has no padding: the output is as long as the input, and no final call is needed.
  const bool clear =
      cipher && EVP_DecryptInit_ex(cipher, EVP_aes_128_ctr(), nullptr, packKey->data(), data + 16) &&
      EVP_DecryptUpdate(cipher, packed.data(), &written, data + kPackHead, static_cast<int>(packed.size()));
  EVP_CIPHER_CTX_free(cipher);
  if (!clear) return std::nullopt;

  image.rgba.resize(size_t{width} * height * 4);
  uLongf size = image.rgba.size();
  // size goes in as the room and comes out as the bytes written. A stream with more or fewer bytes
  // than the header's width and height call for is refused.
  if (uncompress(image.rgba.data(), &size, packed.data(), packed.size()) != Z_OK || size != image.rgba.size())
    return std::nullopt;
  return image;
}

std::optional<Image> read(std::string_view bytes, bool pixels) {
  if (bytes.starts_with("\x89PNG")) return decodePng(bytes, pixels);
  if (bytes.starts_with("\xFF\xD8\xFF")) return decodeJpeg(bytes, pixels);
  if (bytes.starts_with("DVPK")) return decodePacked(bytes, pixels);
  return std::nullopt;
}

}  // namespace

std::optional<Image> Image::decode(std::string_view bytes) { return read(bytes, true); }
std::optional<Image> decodeSize(std::string_view bytes) { return read(bytes, false); }

std::string Image::encodePng() const {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = static_cast<png_uint_32>(width);
  png.height = static_cast<png_uint_32>(height);
  png.format = PNG_FORMAT_RGBA;
  png.flags = PNG_IMAGE_FLAG_FAST;
  // An upper bound, so one write is enough; the string is cut to the real length afterwards. A
  // failed write gives an empty string.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
  std::string bytes(size, '\0');
  if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, rgba.data(), 0, nullptr)) return {};
  bytes.resize(size);
  return bytes;
}

void Image::setPackKey(const std::array<uint32_t, 4>& key) {
  packKey.emplace();
  // The lowest byte of a word comes first: 0x04030201 becomes 1, 2, 3, 4.
  for (size_t i = 0; i < 16; ++i) (*packKey)[i] = static_cast<uint8_t>(key[i / 4] >> (i % 4 * 8));
}

}  // namespace engine
