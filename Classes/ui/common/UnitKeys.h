// What screens read from the key of a unit: "c1", "h11" or "h101", "m2".
#pragma once

#include <string>

// "" for a key of anything but letters and digits: records of other players name kinds too.
std::string unitIconPath(const std::string& key);
int unitNumber(const std::string& key, char letter);  // after the first such letter; 0 where there is none
