#include "engine/script/Binding.h"

#include <unordered_map>

#include "engine/script/Script.h"

namespace engine::binding {
namespace {

struct Class {
  int depth;
  Test isOne;
};

// Never destroyed: Lua may drop its last references when the process ends.
auto& classes() {
  static auto* all = new std::unordered_map<std::string, Class>;
  return *all;
}

// What each value of Lua refers to. Only the address of the value counts, so that nothing a script does to
// values or their classes can forge a reference.
auto& references() {
  static auto* all = new std::unordered_map<const void*, WeakPtr<Object>>;
  return *all;
}

// The most special bound class that the object belongs to.
std::string classOf(Object* object, const char* fallback) {
  std::string best = fallback;
  int depth = -1;
  for (const auto& [name, kind] : classes())
    if (kind.depth > depth && kind.isOne(object)) {
      best = name;
      depth = kind.depth;
    }
  return best;
}

// Pushes the registry's table of values by object; it does not keep them alive.
void pushKnownValues(lua_State* state) {
  static const char key = 0;
  lua_pushlightuserdata(state, const_cast<char*>(&key));
  lua_rawget(state, LUA_REGISTRYINDEX);
  if (lua_istable(state, -1)) return;
  lua_pop(state, 1);
  lua_newtable(state);
  lua_newtable(state);
  lua_pushliteral(state, "v");
  lua_setfield(state, -2, "__mode");
  lua_setmetatable(state, -2);
  lua_pushlightuserdata(state, const_cast<char*>(&key));
  lua_pushvalue(state, -2);
  lua_rawset(state, LUA_REGISTRYINDEX);
}

// Registry key of the metatable for values of a class.
std::string valuesOf(const std::string& className) { return "engine." + className; }

// Pushes the functions of a class, or nil.
void pushClass(lua_State* state, const char* name) {
  lua_getfield(state, LUA_REGISTRYINDEX, valuesOf(name).c_str());
  if (!lua_istable(state, -1)) return;
  lua_getfield(state, -1, "functions");
  lua_remove(state, -2);
}

// Keeps the metatable on top of the stack from scripts.
void hide(lua_State* state) {
  lua_pushboolean(state, false);
  lua_setfield(state, -2, "__metatable");
}

// Looks among the value's own fields, which scripts may add and which stand in its environment, then among
// the functions of its class.
int getField(lua_State* state) {
  lua_getfenv(state, 1);
  lua_pushvalue(state, 2);
  lua_rawget(state, -2);
  if (!lua_isnil(state, -1)) return 1;
  lua_pushvalue(state, 2);
  lua_gettable(state, lua_upvalueindex(1));
  return 1;
}

int setField(lua_State* state) {
  lua_getfenv(state, 1);
  lua_insert(state, 2);
  lua_settable(state, 2);
  return 0;
}

// Called by Lua when it has dropped a value.
int forget(lua_State* state) {
  references().erase(lua_touserdata(state, 1));
  return 0;
}

}  // namespace

void addClass(lua_State* state, const char* name, const char* base, Test isOne) {
  const auto parent = classes().find(base);
  classes()[name] = {parent == classes().end() ? 0 : parent->second.depth + 1, isOne};

  lua_newtable(state);
  const int functions = lua_gettop(state);
  lua_newtable(state);
  pushClass(state, base);
  lua_setfield(state, -2, "__index");
  hide(state);
  lua_setmetatable(state, functions);
  lua_pushvalue(state, functions);
  lua_setglobal(state, name);

  lua_newtable(state);
  lua_pushvalue(state, functions);
  lua_setfield(state, -2, "functions");
  lua_pushvalue(state, functions);
  lua_pushcclosure(state, getField, 1);
  lua_setfield(state, -2, "__index");
  lua_pushcfunction(state, setField);
  lua_setfield(state, -2, "__newindex");
  lua_pushcfunction(state, forget);
  lua_setfield(state, -2, "__gc");
  hide(state);
  lua_setfield(state, LUA_REGISTRYINDEX, valuesOf(name).c_str());
  lua_settop(state, functions - 1);
}

int fail(lua_State* state, const char* text) {
  lua_pushstring(state, text);
  return lua_error(state);
}

void pushObject(lua_State* state, const Object* constant, const char* className) {
  auto* object = const_cast<Object*>(constant);
  if (!object) return lua_pushnil(state);
  pushKnownValues(state);
  lua_pushlightuserdata(state, object);
  lua_rawget(state, -2);
  const auto known = references().find(lua_touserdata(state, -1));
  // Another object may have lived at this address before.
  if (known == references().end() || known->second.get() != object) {
    lua_pop(state, 1);
    references()[lua_newuserdata(state, 1)] = object;
    lua_getfield(state, LUA_REGISTRYINDEX, valuesOf(classOf(object, className)).c_str());
    lua_setmetatable(state, -2);
    lua_newtable(state);
    lua_setfenv(state, -2);
    lua_pushlightuserdata(state, object);
    lua_pushvalue(state, -2);
    lua_rawset(state, -4);
  }
  lua_remove(state, -2);
}

Object* objectAt(lua_State* state, int index, const char* className) {
  const auto reference = references().find(lua_touserdata(state, index));
  Object* object = reference == references().end() ? nullptr : reference->second.get();
  if (!object || !className) return object;
  const std::string name = className;
  const auto kind = classes().find(name.starts_with("const ") ? name.substr(6) : name);
  return kind != classes().end() && kind->second.isOne(object) ? object : nullptr;
}

int keepFunction(lua_State* state, int index) {
  Script& script = Script::shared();
  lua_pushvalue(state, index);
  lua_xmove(state, script.state(), 1);  // the caller may be a coroutine
  const int handle = script.keepFunction(-1);
  lua_pop(script.state(), 1);
  return handle;
}

}  // namespace engine::binding
