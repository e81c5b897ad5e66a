// What other parts of the servers need of an alliance: its record, its troops and its technologies.
#pragma once

#include "backend/actions/Actions.h"

namespace backend {

extern const std::vector<Action> kAllianceTechActions;

Json::Value* ownAlliance(Call& call);  // the stored record; null when the player is in none
bool hasApplied(const Json::Value& account, const Json::Value& alliance);  // and has no answer yet
int64_t housingOfAll(const Tables& tables, const Json::Value& troops);     // {kind: {level: count}}
int64_t housedAllies(const Tables& tables, const Json::Value& info);       // in the bastion

enum Technology { kMissileSpeed = 4, kBattleCredit, kCommanderXp, kRoomForAllies };
// What a technology gives a member, at the level that his game was last told.
double technology(const Tables& tables, const Json::Value& info, Technology which);
// Ends the jobs of the alliance whose time is up, and writes its levels into the player's log-in document.
void learnTechnologies(Call& call);
// Tells the account of a research whose end its game has shown by itself.
void noticeResearch(Call& call);
// Adds the levels, the donations and the running research, as the alliance's window reads them.
void describeTechnology(Call& call, Json::Value& data);

}  // namespace backend
