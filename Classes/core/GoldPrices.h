// What a player pays in gold for what he lacks: pure functions.
#pragma once

int goldForShortfall(int amount);      // of ra or rb
int goldForRareShortfall(int amount);  // of rc
