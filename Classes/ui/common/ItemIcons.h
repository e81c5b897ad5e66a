// The icons of a piece of equipment and of a gem, wherever they are shown: in a cell of 87 x 87 points, with
// the level at its upper left corner. They are placed by their middle, and hand their opacity on.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"

class EquipmentModel;

inline constexpr Size kItemCell{87, 87};
inline constexpr int kRareQuality = 10;  // has no levels, and cannot be strengthened

std::string getItemBgByPj(int quality);  // the name of a frame

Sprite* makePieceIcon(const std::string& name, int quality, int level);
Sprite* makePieceIcon(const EquipmentModel& piece);

// A gem's key is its kind and level: "d1-3".
struct GemKey {
  explicit GemKey(const std::string& key);
  std::string attributeName() const;  // of what it raises

  std::string kind;
  int level = 0;
};
Sprite* makeGemIcon(const std::string& key, const std::string& background = "");

void addItemCount(Node* icon, int count);  // "x3" at its lower right corner
