#include "Classes/script/ScriptBindings.h"

#include "Classes/script/GameCalls.h"
#include "engine/script/Binding.h"
#include "engine/script/Script.h"

int tolua_game_open(lua_State* state);  // made from Game.pkg

namespace {

// What the player has, under the names that scripts know. A log-in makes all of it anew, so it is looked up
// at each use; before the first one it is nil.
constexpr struct {
  const char *name, *className;
  const Object* (*find)();
} kOwn[] = {
    {"account", "NetAccount", []() -> const Object* { return ownAccount(); }},
    {"inventory", "ItemConfig", []() -> const Object* { return currentItemConfig(true); }},
    {"army", "SoldierConfig", []() -> const Object* { return currentSoldierConfig(true); }},
    {"buildings", "DVBuildingSystem", []() -> const Object* { return currentBuildingSystem(true); }},
};

// Lua asks here for a global that no script has set.
int findOwn(lua_State* state) {
  const std::string_view name = lua_type(state, 2) == LUA_TSTRING ? lua_tostring(state, 2) : "";
  for (const auto& own : kOwn)
    if (name == own.name) {
      binding::pushObject(state, own.find(), own.className);
      return 1;
    }
  return 0;
}

}  // namespace

void openGameScripts() {
  Script::shared().open(tolua_game_open);
  lua_State* state = Script::shared().state();
  lua_newtable(state);
  lua_pushcfunction(state, findOwn);
  lua_setfield(state, -2, "__index");
  lua_pushboolean(state, false);  // out of the reach of scripts
  lua_setfield(state, -2, "__metatable");
  lua_setmetatable(state, LUA_GLOBALSINDEX);
}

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
