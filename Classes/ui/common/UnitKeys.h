// What screens read from the key of a unit: "c1", "h11" or "h101", "m2".
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Sprite.h"

// "" for a key with anything but letters and digits, which another player's record may hold.
std::string unitIconPath(const std::string& key);
// The unit's picture on a card, whose head strip has room for a count.
Sprite* addUnitCard(Node* parent, const std::string& key, Point place);
int unitNumber(const std::string& key, char letter);  // after the first such letter; 0 where there is none
