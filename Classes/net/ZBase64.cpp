/*
 * Converts between bytes and Base64 text in two forms. ZBase64 works with strings, and Encode
 * breaks its text into lines by calling base64_encode for one line at a time. The plain functions
 * write into a buffer that the caller must have made large enough. Both decoders take the text
 * apart with takeGroup, so they skip line ends and treat foreign characters alike.
 */
#include "Classes/net/ZBase64.h"

#include <openssl/evp.h>

#include <cstring>
#include <string_view>

namespace {

// 57 bytes make 19 groups of three and so 76 characters. It must stay a multiple of 3, or padding
// would appear in the middle of the text.
constexpr int kBytesPerLine = 57;

unsigned sixBits(char c) {
  static constexpr std::string_view kAlphabet =
      "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  const size_t value = kAlphabet.find(c);
  // Padding and characters outside the alphabet count as zero bits; they are not reported as
  // errors.
  return value == std::string_view::npos ? 0 : static_cast<unsigned>(value);
}

// Takes a group of four characters off the text; one that the text's end cuts short counts as padded.
std::string takeGroup(std::string_view& text) {
  // Starts out as padding, so places that the text does not fill are already marked as missing.
  char group[] = "====";
  int length = 0;
  for (; length < 4 && !text.empty(); text.remove_prefix(1))
    if (text[0] != '\r' && text[0] != '\n') group[length++] = text[0];
  // One character carries just 6 bits, too few for a byte.
  if (length < 2) return "";
  const unsigned bits =
      sixBits(group[0]) << 18 | sixBits(group[1]) << 12 | sixBits(group[2]) << 6 | sixBits(group[3]);
  const char bytes[] = {static_cast<char>(bits >> 16), static_cast<char>(bits >> 8), static_cast<char>(bits)};
  // The padding decides how many of the three bytes are real: "TQ==" gives the one byte "M",
  // "TWE=" gives "Ma".
  return {bytes, group[2] == '=' ? 1u : group[3] == '=' ? 2u : 3u};
}

}  // namespace

std::string ZBase64::Encode(const char* data, int length) {
  std::string text;
  for (int at = 0; at < length; at += kBytesPerLine) {
    const int count = std::min(kBytesPerLine, length - at);
    // The extra byte holds the terminating zero that base64_encode writes.
    unsigned char line[kBytesPerLine / 3 * 4 + 1];
    const int written =
        base64_encode(reinterpret_cast<const unsigned char*>(data) + at, static_cast<unsigned>(count), line);
    text.append(reinterpret_cast<const char*>(line), static_cast<size_t>(written));
    // A full line gets its line end even when it is the last: 57 bytes end with one, 58 bytes end
    // with four characters and none.
    if (count == kBytesPerLine) text += "\r\n";
  }
  return text;
}

std::string ZBase64::Decode(const char* data, int length, int& outLength) {
  std::string bytes;
  // A negative length counts as empty. Padding does not end the loop, so "TQ==TQ==" gives "MM",
  // whereas base64_decode stops after the first "M".
  for (std::string_view text(data, static_cast<size_t>(std::max(length, 0))); !text.empty();)
    bytes += takeGroup(text);
  outLength += static_cast<int>(bytes.size());
  return bytes;
}

// Needs room for 4 characters per group of three bytes begun, plus the zero: 4 bytes of input take
// 9.
int base64_encode(const unsigned char* src, unsigned length, unsigned char* dst) {
  return EVP_EncodeBlock(dst, src, static_cast<int>(length));
}

int base64_decode(const unsigned char* src, unsigned length, unsigned char* dst) {
  int written = 0;
  std::string_view text(reinterpret_cast<const char*>(src), length);
  // Without a "=" find returns npos, and substr then keeps the whole text.
  for (text = text.substr(0, text.find('=')); !text.empty();) {
    const std::string bytes = takeGroup(text);
    std::memcpy(dst + written, bytes.data(), bytes.size());
    written += static_cast<int>(bytes.size());
  }
  // Needs one byte of room behind the data. Decoded bytes may contain zeros themselves, so rely on
  // the returned length.
  dst[written] = 0;
  return written;
}
