// What it means to the player that a request, or its answer, is lost: one table of the actions (Loss.cpp).
#pragma once

#include <string_view>

enum class Loss {
  Told,    // he asked for something to look at, and may ask again
  Unseen,  // he knows nothing of it: it is only a record, or is sent again by itself
  Search,  // for an opponent
  Stuck,   // the answer is the place that he is on the way to
  Apart,   // he has spent, gained, moved or ordered something, or settled a battle: only a new log-in tells
           // whether the server knows of it
};

Loss lossOf(std::string_view action);
