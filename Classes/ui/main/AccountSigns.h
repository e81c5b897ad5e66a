// What a change of the own account puts on the HUD besides its numbers.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/base/Callback.h"
#include "engine/scene/Node.h"

// Rays and a banner in the middle of the screen; `done` runs when they have faded.
void showLevelUp(Node* hud, int level, const Callback<>& done);
void removeLevelUp(Node* hud);

// Shows where the name is changed, unless the player has been there or is in the tutorial.
void showRenameHint(Node* hud);
