// What generated bindings stand on. A package description (engine/script/Engine.pkg shows one) includes this
// header; `add_script_binding` in CMakeLists.txt turns it into code, and `Script::open` puts it to use.
//
// An object keeps its own lifetime: Lua holds a weak reference, and a class is found out from the object
// itself, so that no script can pass off one thing as another. Objects derive from engine::Object first.
#pragma once

#include <tolua++.h>
#include <lua.hpp>

#include <limits>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/Object.h"

namespace engine::binding {

using Test = bool (*)(Object*);
// The class becomes a global table, to be filled with its functions; it finds those of its base as well.
void addClass(lua_State* state, const char* name, const char* base, Test isOne);

template <class T>
void addClass(lua_State* state, const char* name, const char* base) {
  addClass(state, name, base, [](Object* object) {
    if constexpr (std::is_base_of_v<Object, T>)
      return dynamic_cast<T*>(object) != nullptr;
    else
      return false;  // a class of static functions
  });
}

void pushObject(lua_State* state, const Object* object, const char* className);  // null gives nil
// The live object at an index when it is one of the class; else null.
Object* objectAt(lua_State* state, int index, const char* className);
int fail(lua_State* state, const char* text);  // a Lua error of exactly this text

inline bool isObject(lua_State* state, int index, const char* className) {
  return objectAt(state, index, className);
}
inline bool isObjectOrNil(lua_State* state, int index, const char* className) {
  return lua_isnil(state, index) || isObject(state, index, className);
}
template <class T>
T* toObject(lua_State* state, int index) {
  return dynamic_cast<T*>(objectAt(state, index, nullptr));
}

// nil stands for a text that has a default: `std::string picture = ""`.
inline bool isText(lua_State* state, int index, bool hasDefault) {
  return lua_type(state, index) == LUA_TSTRING || (hasDefault && lua_isnoneornil(state, index));
}
inline bool isNumber(lua_State* state, int index, bool hasDefault) {
  return lua_type(state, index) == LUA_TNUMBER || (hasDefault && lua_isnone(state, index));
}
// Whole numbers are cut towards zero; what does not fit becomes the nearest that does.
template <class T>
T toNumber(lua_State* state, int index, lua_Number fallback) {
  const lua_Number value = lua_isnone(state, index) ? fallback : lua_tonumber(state, index);
  if constexpr (std::is_integral_v<T>) {
    if (value != value) return 0;
    if (value <= static_cast<lua_Number>(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
    if (value >= static_cast<lua_Number>(std::numeric_limits<T>::max())) return std::numeric_limits<T>::max();
  }
  return static_cast<T>(value);
}

int keepFunction(lua_State* state, int index);

// A list of objects as a Lua table, for a function declared as `lua_Object name(lua_State* state, …)`.
template <class List>
lua_Object pushList(lua_State* state, const List& objects, const char* className) {
  lua_newtable(state);
  int index = 0;
  for (const auto& object : objects) {
    pushObject(state, &*object, className);
    lua_rawseti(state, -2, ++index);
  }
  return lua_gettop(state);
}

}  // namespace engine::binding
