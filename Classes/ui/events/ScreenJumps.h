// Ways from one screen into another.
#pragma once

#include <string>

// The shop over the main HUD: at an entry of a block, or on its first page for block -1.
void JumpShopUI(int block, const std::string& entry);
