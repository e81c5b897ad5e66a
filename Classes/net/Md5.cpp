/*
 * Hashes the text with OpenSSL and spells the digest out in hexadecimal.
 */
#include "Classes/net/Md5.h"

#include <openssl/evp.h>

std::string md5(const std::string& text) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned length = 0;
  EVP_Digest(text.data(), text.size(), digest, &length, EVP_md5(), nullptr);
  std::string hex;
  for (unsigned i = 0; i < length; ++i) {
    // The high half comes first: 0x3f gives "3f".
    hex += "0123456789abcdef"[digest[i] >> 4];
    hex += "0123456789abcdef"[digest[i] & 15];
  }
  return hex;
}
