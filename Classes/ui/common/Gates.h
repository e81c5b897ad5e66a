// What is checked before something is done, in the order in which the player hears of it:
//
//   if (refused({{tickets <= 0, "AllianceIns_noTicket"}, {occupied, "AllianceIns_occupied"}})) return;
//   if (!mayAttack({Need::NoAttackPending, Need::Troops, Need::Order, Need::BattleCost})) return;
#pragma once

#include <json/value.h>

#include <initializer_list>

#include "Classes/core/Resource.h"

struct Refusal {
  bool holds;
  const char* key;  // of the toast; "" refuses without a word
};
bool refused(std::initializer_list<Refusal> refusals);

// A gift waits until the own storages have room for all of it. Of what is larger than they are it only waits
// for some room, and for none where there is no such storage: the rest would keep it waiting for ever. A gift
// whose answer is still to come goes before it.
bool refusedAsTooMuch(const Resources& gift);
bool refusedAsTooMuch(const Json::Value& rewards);  // [{"name", "num"}, …]

// Without troops there is a toast; without an order or the metal, the way to the shop.
enum class Need { NoAttackPending, Troops, Order, BattleCost };
bool mayAttack(std::initializer_list<Need> needs);

// Whether a request that the game waited for has worked. False: the player has been told why not.
bool replyOk(const Json::Value& reply);

// The levels of the headquarters from which these are open.
inline constexpr int kSmithyLevel = 3, kGemsLevel = 4, kRankingsLevel = 4, kTransformationLevel = 4;

int shownHeadquartersLevel();
bool ownsBuilding(const std::string& category, const std::string& name = "");  // "": of any name
// True after the toast that names the level from which it opens.
bool refusedBelowHeadquarters(int level);

bool isOwnId(int playerId);
int ownAllianceId();  // 0 = none
bool hasBastion();    // without one there is no alliance to be had
bool isShielded();    // an attack would end the own shield: ask first

// Asks the server, and waits for it. True: the next battle counts as the revenge for that report. False: the
// player has been told why not.
bool prepareRevenge(int target, int reportId);

void visitBase(int playerId);
