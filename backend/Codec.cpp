#include "backend/Codec.h"

#include <openssl/evp.h>

#include <cctype>
#include <numeric>
#include <utility>

namespace backend {

std::string md5(const std::string& text) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned length = 0;
  EVP_Digest(text.data(), text.size(), digest, &length, EVP_md5(), nullptr);
  static const char kDigits[] = "0123456789abcdef";
  std::string hex;
  for (unsigned i = 0; i < length; ++i) {
    hex += kDigits[digest[i] >> 4];
    hex += kDigits[digest[i] & 15];
  }
  return hex;
}

std::string rc4(const std::string& key, std::string text) {
  if (key.empty()) return text;
  uint8_t box[256];
  std::iota(box, box + 256, 0);
  for (int i = 0, j = 0; i < 256; ++i) {
    j = (j + box[i] + static_cast<uint8_t>(key[i % key.size()])) & 255;
    std::swap(box[i], box[j]);
  }
  uint8_t i = 0, j = 0;
  for (char& c : text) {
    j += box[++i];
    std::swap(box[i], box[j]);
    c = static_cast<char>(c ^ box[static_cast<uint8_t>(box[i] + box[j])]);
  }
  return text;
}

static int hexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  const int lower = std::tolower(static_cast<unsigned char>(c));
  return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : -1;
}

static std::string decode(const std::string& text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '%' && i + 2 < text.size() && hexDigit(text[i + 1]) >= 0 && hexDigit(text[i + 2]) >= 0) {
      out += static_cast<char>(hexDigit(text[i + 1]) * 16 + hexDigit(text[i + 2]));
      i += 2;
    } else {
      out += text[i] == '+' ? ' ' : text[i];
    }
  }
  return out;
}

std::map<std::string, std::string> parseForm(const std::string& text) {
  std::map<std::string, std::string> fields;
  for (size_t start = 0; start < text.size();) {
    const size_t end = std::min(text.find('&', start), text.size());
    const size_t equals = std::min(text.find('=', start), end);
    fields[decode(text.substr(start, equals - start))] =
        equals < end ? decode(text.substr(equals + 1, end - equals - 1)) : "";
    start = end + 1;
  }
  return fields;
}

}  // namespace backend
