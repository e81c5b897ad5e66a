// The RC4 stream cipher, for the client id and the chat. Enciphering and deciphering are the same step.
#pragma once

#include <cstddef>
#include <string_view>

extern "C" {

struct rc4_state {
  unsigned char s[256];
  unsigned char i, j;
};

void rc4_init(rc4_state* state, const unsigned char* key, int keyLength);
// Goes on where the last call of the same state ended; `in` and `out` may be the same buffer.
void rc4_crypt(rc4_state* state, const unsigned char* in, unsigned char* out, int length);
}

// A whole text in its place, from the beginning of the key.
void rc4(char* bytes, size_t length, std::string_view key);
