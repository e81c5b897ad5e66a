// One frame of a battle or a replay, for whoever drives it: the battle HUD, or a test.
#pragma once

// Moves the battle time on by the wall clock's milliseconds times the play speed, lets a replay's strikes and
// deaths happen, and ticks the units and the defences.
void advanceBattle(int wallMilliseconds);
