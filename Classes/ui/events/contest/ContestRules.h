// Where a player stands in the contest, and what its pages say of that. `race` is the "d" of the
// reply about the points race.
#pragma once

#include <json/value.h>

#include <string>

enum class ContestStanding { Racing, RaceJustEnded, Settlement, Qualified, NotQualified };
ContestStanding contestStanding(const Json::Value& race, int now);
const char* whyRaceIsOver(ContestStanding standing);  // a text's key; "" while attacks count

std::string divisionText(const Json::Value& area);
std::string awardText(const Json::Value& award);  // of one that waits or has been claimed
const char* roundName(int round);                 // a text's key; 0 is the round of 32, 4 the final
inline constexpr int kContestRounds = 5;
