// Base64 in lines of 76 characters, and the plain form into a buffer of the caller.
#pragma once

#include <string>

struct ZBase64 {
  static std::string Encode(const char* data, int length);
  // Adds the number of bytes to `outLength`. Line ends are skipped.
  static std::string Decode(const char* data, int length, int& outLength);
};

// Both write a terminating zero byte and return the length without it.
int base64_encode(const unsigned char* src, unsigned length, unsigned char* dst);
int base64_decode(const unsigned char* src, unsigned length, unsigned char* dst);  // up to the first "="
