// The game's functions in a form that Lua can call, for Classes/script/Game.pkg.
#pragma once

#include <tolua++.h>

#include <string>

#include "Classes/STL/DVAttentionMenuItem.h"
#include "Classes/STL/DVMenuItem.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/army/SoldierConfig.h"
#include "Classes/core/items/ItemConfig.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/ServerTime.h"
#include "Classes/ui/common/RewardIcon.h"
#include "Classes/ui/hero/HeroUICtrl.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/main/ScreenJumps.h"
#include "Classes/ui/social/MessageUICtrol.h"
#include "engine/nodes/Sprite.h"

// Lua tables: buildings in a list, heroes by their ids.
lua_Object buildingsOf(const DVBuildingSystem* system, lua_State* state, const std::string& category,
                       const std::string& name);
lua_Object heroesOf(DVHeroesInfo* roster, lua_State* state);
