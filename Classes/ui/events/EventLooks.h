// Buttons and colours that the windows of the events share.
#pragma once

#include "Classes/STL/Widgets.h"

inline constexpr ButtonLook kBackButton{"back_button.png"};
inline constexpr Color kSoftGreen{130, 235, 100};  // bright enough for a dark field
