/*
 * Hashes and ciphers strings, splits form text into decoded fields and shifts bytes by given
 * amounts. The functions stand apart and keep nothing between calls except the fetched RC4 cipher.
 * GameApi::answer passes a request's body through parseForm, and its check compares md5 sums with
 * what the client sent.
 */
#include "backend/Codec.h"

#include <openssl/evp.h>
#include <openssl/provider.h>

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <memory>

#include "backend/Json.h"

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

// The cipher sits in OpenSSL's legacy provider, which is loaded beside everything else that uses OpenSSL.
static const EVP_CIPHER* rc4Cipher() {
  // Runs once, at the first use, while other threads wait. The library context is kept because the
  // cipher belongs to it; a failed fetch stays null, which rc4 tests.
  static const EVP_CIPHER* const cipher = [] {
    OSSL_LIB_CTX* library = OSSL_LIB_CTX_new();
    OSSL_PROVIDER_load(library, "legacy");
    return EVP_CIPHER_fetch(library, "RC4", nullptr);
  }();
  return cipher;
}

// Works in place on its own copy of the text. RC4 is its own inverse, so the same call with the
// same key also deciphers.
std::string rc4(const std::string& key, std::string text) {
  if (key.empty() || text.empty()) return text;
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                EVP_CIPHER_CTX_free);
  auto* bytes = reinterpret_cast<unsigned char*>(text.data());
  int length = 0;
  // The cipher is chosen before the key is given, because the key's length must be set in between;
  // RC4 would otherwise read 16 bytes.
  const bool done =
      rc4Cipher() && EVP_EncryptInit_ex2(context.get(), rc4Cipher(), nullptr, nullptr, nullptr) &&
      EVP_CIPHER_CTX_set_key_length(context.get(), static_cast<int>(key.size())) &&
      EVP_EncryptInit_ex2(context.get(), nullptr, reinterpret_cast<const unsigned char*>(key.data()), nullptr,
                          nullptr) &&
      EVP_EncryptUpdate(context.get(), bytes, &length, bytes, static_cast<int>(text.size()));
  if (!done) std::fprintf(stderr, "backend: OpenSSL has no RC4; the chat will not be understood\n");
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
    // "%41" gives 4 * 16 + 1 = 65, an "A". A "%" without two hexadecimal digits after it stays as
    // it is.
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
    // Held to the field's end, so that in "a&b=1" the "=" of b is not taken for a's. A field
    // without "=" gets an empty value, and a repeated name keeps its last one.
    const size_t equals = std::min(text.find('=', start), end);
    fields[decode(text.substr(start, equals - start))] =
        equals < end ? decode(text.substr(equals + 1, end - equals - 1)) : "";
    start = end + 1;
  }
  return fields;
}

// Bytes at even and odd places have an amount each: with 3 and 5, the bytes 10, 20 become 13, 25,
// and Undo subtracts the same. Sums wrap at 256, so undoing restores every byte.
std::string scramble(std::string bytes, const Json::Value& settings, Scramble way) {
  const int64_t amounts[] = {toInt(at(settings, "scrambleEven")), toInt(at(settings, "scrambleOdd"))};
  for (size_t i = 0; i < bytes.size(); ++i)
    bytes[i] = static_cast<char>(bytes[i] + static_cast<int>(way) * amounts[i & 1]);
  return bytes;
}

}  // namespace backend
