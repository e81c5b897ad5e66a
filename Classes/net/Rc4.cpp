/*
 * Builds a byte permutation from the key and draws from it a stream that is combined with the data
 * by exclusive or. rc4_init must come before rc4_crypt, which changes the state as it goes, so
 * both sides must process the same number of bytes in the same order. rc4 does both steps with a
 * fresh state.
 */
#include "Classes/net/Rc4.h"

#include <numeric>
#include <utility>

void rc4_init(rc4_state* state, const unsigned char* key, int keyLength) {
  std::iota(state->s, state->s + 256, static_cast<unsigned char>(0));
  state->i = state->j = 0;
  // Without a key the table stays in ascending order; going on would divide by zero in the modulo
  // below.
  if (keyLength <= 0) return;
  unsigned char j = 0;
  for (int k = 0; k < 256; ++k) {
    // The key is repeated to cover the 256 steps: with 5 bytes, step 7 uses key[2]. The cast keeps
    // the sum within the table.
    j = static_cast<unsigned char>(j + state->s[k] + key[k % keyLength]);
    std::swap(state->s[k], state->s[j]);
  }
}

void rc4_crypt(rc4_state* state, const unsigned char* in, unsigned char* out, int length) {
  unsigned char* s = state->s;
  for (int k = 0; k < length; ++k) {
    // As an unsigned char the index wraps from 255 to 0 by itself and stays within the table.
    const unsigned char i = ++state->i;
    const unsigned char j = state->j = static_cast<unsigned char>(state->j + s[i]);
    std::swap(s[i], s[j]);
    // The input byte is read before the output byte is written, which is what lets both buffers be
    // the same.
    out[k] = in[k] ^ s[static_cast<unsigned char>(s[i] + s[j])];
  }
}

void rc4(char* bytes, size_t length, std::string_view key) {
  rc4_state state;
  rc4_init(&state, reinterpret_cast<const unsigned char*>(key.data()), static_cast<int>(key.size()));
  auto* data = reinterpret_cast<unsigned char*>(bytes);
  rc4_crypt(&state, data, data, static_cast<int>(length));
}
