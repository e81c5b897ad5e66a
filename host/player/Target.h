// What a player means on the screen. A name is one of
//
//   "confirm"        the key of a text, in whatever language runs; its placeholders stand for anything
//   "Ada", "1200"    a text as it is shown, or whole words of it
//   "UI/buy.png"     a picture; its folder may be left out
//   "#7", "#129/7"   a tag, and a tag somewhere below another
//   "barracks.b1"    a building of the base that is shown: category and name
//
// When a name fits several things, whole texts go before parts of texts, then the upper and the left one.
#pragma once

#include <string>
#include <utility>

#include "engine/base/Geometry.h"

namespace engine {
class Node;
}

namespace host {

struct Target {
  Target(const char* name) : name(name) {}
  Target(std::string name) : name(std::move(name)) {}
  Target(const engine::Node* node) : name("the node given"), node(node) {}

  // The one in the same row, card or box as another thing: Target("donate").beside("Ada").
  Target beside(std::string other) const {
    Target narrowed = *this;
    narrowed.neighbour = std::move(other);
    return narrowed;
  }
  // One of several, counted from 0 in the order of reading; buildings in the order of their numbers.
  Target nth(int number) const {
    Target narrowed = *this;
    narrowed.index = number;
    return narrowed;
  }

  std::string name, neighbour;
  int index = -1;
  const engine::Node* node = nullptr;
};

inline Target tag(int number) { return "#" + std::to_string(number); }

}  // namespace host
