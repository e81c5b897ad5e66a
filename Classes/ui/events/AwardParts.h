// What the pages of awards and events have in common.
#pragma once

#include <string>

#include "Classes/STL/Widgets.h"

inline constexpr ButtonLook kAwardButton = kLitButton.withTextSize(22);
inline constexpr ButtonPlace kOverPages{.priority = priority::kTabMenu};
inline constexpr Color kSpentGrey{166, 166, 166}, kSoonGreen{110, 214, 70};
inline constexpr const char* kPlatform = "UI/traingcenter/train_soldier_bg.png";

// Adds the picture scaled, so that its longer side has that length.
Sprite* addFitted(Node* parent, const std::string& picture, Point place, float length,
                  const IconLook& look = {});
// Adds nothing for an unknown key.
void addRewardIcon(Node* parent, const std::string& key, Point place, float width);
void addSeparator(Node* parent, Point left, float width);
