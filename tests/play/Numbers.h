#pragma once

#include <string>

// The number with which a text begins, whatever stands between its thousands.
inline int numberIn(std::string text) {
  std::erase(text, ',');
  return std::stoi(text);
}
