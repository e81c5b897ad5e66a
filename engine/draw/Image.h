// Pixels in memory, read from PNG, JPEG or the game's own packed container, told apart by their content.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Image {
  int width = 0, height = 0;
  std::vector<uint8_t> rgba;  // rows from top to bottom, straight alpha

  static std::optional<Image> decode(std::string_view bytes);
  std::string encodePng() const;

  // Key of packed pictures: four 32-bit words, set once at start.
  static void setPackKey(const std::array<uint32_t, 4>& key);
};

}  // namespace engine
