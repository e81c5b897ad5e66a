// What the deployed commanders give to one kind of units.
#pragma once

struct CommanderEffect {
  float atk = 0, def = 0, hlp = 0, cri = 0;
};
