// The most that an attack can take from a base, once its buildings have entered the battle.
#pragma once

#include "Classes/battle/BattleMode.h"
#include "Classes/core/Resource.h"

class BaseBody;

Resources lootOnOffer(const BaseBody& base, BattleMode mode);

// The part of that loot which comes from the account's stock. `protection`: the share that low levels leave
// an attacker.
Resources lootInStock(const Resources& stock, float protection, BattleMode mode);
