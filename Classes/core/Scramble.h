// The light scramble of the shipped tables and scripts: a fixed amount on every byte, one for even and one
// for odd positions. It keeps curious eyes off, no more.
#pragma once

#include <cstdint>
#include <string>

inline std::string unscramble(std::string bytes, uint8_t even, uint8_t odd) {
  for (size_t i = 0; i < bytes.size(); ++i) bytes[i] = static_cast<char>(bytes[i] - (i % 2 ? odd : even));
  return bytes;
}
