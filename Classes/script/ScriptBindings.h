// Opens to scripts what they may reach of the game.
#pragma once

void openGameScripts();
