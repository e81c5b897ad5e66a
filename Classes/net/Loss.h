// What it means to the player that a request or its answer is lost, or that the answer cannot be read; and
// what a refusal means: one table of the actions (Loss.cpp).
#pragma once

#include <string_view>

// Codes of a reply that have a reason of their own.
enum ReplyCode {
  kNoAnswer = 10000,  // made by the game itself, for a request that it waited for
  kOtherDevice = -249,
  kAllianceGone = -500,
  kHasAlliance = -501,
  kContestOver = -502,
  kSkillRefused = -503,
};

// Whether a reply with this code is none: it never came, cannot be read, or tells of a failure without a
// reason.
constexpr bool isNoAnswer(int code) {
  const bool isRefusal = code == kOtherDevice || (code <= kAllianceGone && code >= kSkillRefused);
  return code == kNoAnswer || (code <= 0 && !isRefusal);
}

enum class Loss {
  Told,    // he asked for something to look at, and may ask again
  Unseen,  // he knows nothing of it: it is only a record, or is sent again by itself
  Search,  // for an opponent
  Stuck,   // the answer is the place that he is on the way to
  Apart,   // he has spent, gained, moved or ordered something, or settled a battle: only a new log-in tells
           // whether the server knows of it
};

// By a code or an error with a reason of its own; any other refusal loads the game anew.
enum class Refused {
  Told,       // the game waits for the answer before it books anything: the player only hears the reason
  GivenBack,  // what has been taken is noted with the request (NetLink::noteCost), and comes back. "flag":
              // false refuses too; of other actions that is an ordinary answer
  Apart,      // the game has booked more than that: only a new log-in undoes it
};

Loss lossOf(std::string_view action);
Refused refusedMeans(std::string_view action);
