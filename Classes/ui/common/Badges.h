// The small signs beside a player's name.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"

std::string getVipPicNameByLevel(int level);  // "" for a level that has no picture
// Adds the badge to the parent of the label `name`, behind its end; none for a level that has no picture.
Sprite* addVipBadge(Node* name, int level, float scale = 0.6f, int tag = -1);

std::string levelIconFrame(const std::string& style);  // "s1" to "s3" are bought; any other is the plain one
Sprite* addPlayerLevel(Node* parent, const std::string& style, int level, Point place, float textSize = 23);

inline constexpr int kAllianceIcons = 35;
std::string allianceIconFrame(int picture);  // the first one for a number that has none
