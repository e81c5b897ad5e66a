// The event in which chests stand in the bases: they are guarded, in its last days robbed, and on the very
// last opened.
#pragma once

inline constexpr const char* kChestEvent = "a225";

enum class ChestPhase { Guarding, Robbing, Opening };
ChestPhase chestPhaseAt(int time);   // on the server's clock
bool chestsCanBeRobbedAt(int time);  // never outside the event
