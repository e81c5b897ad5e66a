// What happens to a building's record beside its level: jobs, damage, and the clocks that stop meanwhile.
#pragma once

#include <json/json.h>

#include "backend/Base.h"

namespace backend {

enum Status { kIdle, kConstruction, kUpgrade, kRepair };

// Whether what the building's level gives is there: not while it is under construction, nor while a
// half-built one is repaired. The game has the same rule.
bool isFinished(const Building& building);

// Begins a job; the building's own work rests until it is over.
void beginJob(const Tables& tables, Json::Value& info, const Building& building, Status status, int64_t start,
              int64_t seconds);
// Ends a job, finished or not; the building's own work goes on from `when`.
void endJob(const Tables& tables, Json::Value& info, const Building& building, int64_t when);
// Gives each finished hall its first hero, the same one that the game makes without asking. The roster may
// hold others already, which the command centre has brought.
void welcomeFirstHeroes(const Tables& tables, Json::Value& info);
// Ends every job whose time is up, with all that follows from it.
void finishJobs(const World& world, Json::Value& info);

// The building is left with that share of its life and repairs itself; a running job waits. A mine is spent.
void damage(const World& world, Json::Value& info, const Building& building, double lifeLeft);

// What a producer holds. "lt" is the second from which that was made, or minus the amount while it rests.
int64_t output(const Tables& tables, const Building& producer, int64_t now);
void setOutput(const Tables& tables, const Building& producer, int64_t amount, int64_t now);
// The "lt" of a working producer that holds the amount.
int64_t producingSince(const Tables& tables, const Building& producer, int64_t amount, int64_t now);

// At a log-in: obstacles grow again, and the chest event deals out its chests.
void growObstacles(const World& world, Json::Value& account);
void dealChests(const World& world, Json::Value& account);
Json::Value chestPrizes();  // a chest holds one of them

}  // namespace backend
