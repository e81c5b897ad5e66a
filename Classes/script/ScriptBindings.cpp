#include "Classes/script/ScriptBindings.h"

#include "Classes/script/GameCalls.h"
#include "engine/script/Binding.h"
#include "engine/script/Script.h"

int tolua_game_open(lua_State* state);  // made from Game.pkg

void openGameScripts() { Script::shared().open(tolua_game_open); }

lua_Object buildingsOf(const DVBuildingSystem* system, lua_State* state, const std::string& category,
                       const std::string& name) {
  return binding::pushList(state, system->getBuildArrayByCategory(category, name), "DVBuilding");
}

lua_Object heroesOf(DVHeroesInfo* roster, lua_State* state) {
  lua_newtable(state);
  for (const auto& [id, hero] : roster->getMyHeroes()) {
    binding::pushObject(state, hero, "Object");
    lua_setfield(state, -2, id.c_str());
  }
  return lua_gettop(state);
}
