/*
 * Turns unit keys into picture paths, numbers and card sprites.
 */
#include "Classes/ui/common/UnitKeys.h"

#include <algorithm>
#include <cctype>
#include <charconv>

#include "Classes/Custom/Soldier/UnitKind.h"
#include "Classes/STL/Widgets.h"

std::string unitIconPath(const std::string& key) {
  // Slashes and dots never reach the path. The parameter is unsigned because isalnum is undefined
  // for negative characters.
  const bool plain =
      !key.empty() && std::ranges::all_of(key, [](unsigned char c) { return std::isalnum(c); });
  return plain ? "UI/soilders/" + rosterName(key) + "_s.png" : "";
}

int unitNumber(const std::string& key, char letter) {
  int number = 0;
  // "h101" with 'h' gives 101; number stays 0 when no digits follow the letter.
  if (const size_t at = key.find(letter); at != std::string::npos)
    std::from_chars(key.data() + at + 1, key.data() + key.size(), number);
  return number;
}

Sprite* addUnitCard(Node* parent, const std::string& key, Point place) {
  Sprite* card = addIcon(parent, "UI/commadsoldier_full.png", place, {.z = 6});
  addIcon(card, unitIconPath(key), {card->width() / 2, 43}, {.scale = 0.9f});
  return card;
}
