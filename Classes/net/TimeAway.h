// How long ago the game went to the background, whatever has become of the phone and its clock meanwhile.
#pragma once

#include <cstdint>

int64_t microsecondsAway();
