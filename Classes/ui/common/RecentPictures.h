// Pictures that a single window shows leave the cache after it, but not at once: reading them takes longer
// than a frame, and the player often opens the same window again.
#pragma once

#include <string>

void letGoLater(const std::string& file);
