// What the deployed commanders give to one kind of units.
#pragma once

#include "Classes/core/Ratio.h"

struct CommanderEffect {
  float atk = 0, def = 0, hlp = 0, cri = 0;

  int critPercent() const { return truncated((cri + 0.0099) * 100); }  // rounded up
};
