#include "engine/script/Script.h"

#include <cstdlib>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/script/Binding.h"
#include "engine/script/Kit.h"
#include "engine/system/Files.h"

extern "C" int luaopen_cjson(lua_State* state);
int tolua_engine_open(lua_State* state);

namespace engine {
namespace {

// Keys of the registry; their addresses count.
const char kFunctions = 0, kTraceback = 0;

void* keyOf(const char& key) { return const_cast<char*>(&key); }

int print(lua_State* state) {
  std::string line;
  for (int i = 1; i <= lua_gettop(state); ++i) {
    lua_getglobal(state, "tostring");
    lua_pushvalue(state, i);
    lua_call(state, 1, 1);
    const char* text = lua_tostring(state, -1);
    line += (i > 1 ? "\t" : "") + std::string(text ? text : "?");
    lua_pop(state, 1);
  }
  log("script: %s", line.c_str());
  return 0;
}

// Text only: prepared bytecode can reach any memory.
int load(lua_State* state, const char* code, size_t size, const char* name) {
  if (size == 0 || *code != LUA_SIGNATURE[0]) return luaL_loadbuffer(state, code, size, name);
  lua_pushliteral(state, "a script must be text");
  return LUA_ERRSYNTAX;
}

int loadString(lua_State* state) {
  size_t size;
  const char* code = luaL_checklstring(state, 1, &size);
  if (load(state, code, size, luaL_optstring(state, 2, code)) == 0) return 1;
  lua_pushnil(state);
  lua_insert(state, -2);
  return 2;
}

int now(lua_State* state) {
  lua_pushnumber(state, static_cast<lua_Number>(Clock::seconds()));
  return 1;
}

int chance(lua_State* state) {
  lua_pushnumber(state, Random::unit());
  return 1;
}

// What tells a function from others, also from its like that the script has made when it ran before: its
// place in the code. Functions of the libraries have none.
std::string originOf(lua_State* state, int index) {
  lua_Debug info;
  lua_pushvalue(state, index);
  lua_getinfo(state, ">S", &info);
  const void* own = *info.what == 'C' ? lua_topointer(state, index) : nullptr;
  return formatText("%s:%d-%d %p", info.short_src, info.linedefined, info.lastlinedefined, own);
}

int steady(lua_State* state) {
  lua_pushnumber(state, Clock::steady());
  return 1;
}

// A script runs inside a frame: one that works so long in one call from the game will never end.
constexpr double kMostSeconds = 2;
constexpr int kStepsBetweenLooks = 10'000;
double workEnds = 0;
int callDepth = 0;

// Lua calls this after every so many steps, and at each call of a function: a single one of the libraries, or
// of another coroutine, can take as long as thousands of steps.
void watchWork(lua_State* state, lua_Debug*) {
  if (Clock::worked() < workEnds) return;
  // From now on every step fails, or a pcall would catch the error and go on.
  lua_sethook(state, watchWork, LUA_MASKCOUNT, 1);
  luaL_error(state, "the script does not end");
}

// Only a running script can be refused memory: elsewhere nobody catches Lua's error.
constexpr size_t kMostBytes = 64 << 20;

void* allocate(void* state, void* block, size_t oldSize, size_t size) {
  if (size == 0) {
    std::free(block);
    return nullptr;
  }
  const auto used = static_cast<size_t>(lua_gc(static_cast<lua_State*>(state), LUA_GCCOUNT, 0)) * 1024;
  if (callDepth > 0 && size > oldSize && used + size - oldSize > kMostBytes) return nullptr;
  return std::realloc(block, size);
}

// Some functions of the libraries and of nodes trust their callers too far: these stand in front of them.
constexpr const char* kGuards = R"(
local abs, plainUnpack, plainAdd, parent = math.abs, unpack, Node.add, Node.parent
local insert, rep, sparse, encode = table.insert, string.rep, cjson.encode_sparse_array, cjson.encode
local type, pairs, error = type, pairs, error
unpack = function(list, first, last)
  first, last = first or 1, last or #list
  if not (abs(first) < 2^30 and abs(last) < 2^30) then error("too many results to unpack", 2) end
  return plainUnpack(list, first, last)
end
table.insert = function(list, position, ...)
  local place = select("#", ...) > 0 and tonumber(position) or 0
  if not (place >= 0 and place < 2^31) then error("no such place in a list", 2) end
  return insert(list, position, ...)
end
string.rep = function(text, count) return rep(text, text == "" and 0 or count) end
-- Whether a list with gaps becomes an object may be chosen, but not that it is written with all its gaps.
cjson.encode_sparse_array = function(convert) return sparse(convert) end
-- A value is written in one call, in which nothing is watched: so its size is counted first, repetitions
-- included.
local function size(value)
  if type(value) == "string" then return #value end
  local sum = 1
  if type(value) == "table" then
    for key, each in pairs(value) do
      sum = sum + size(key) + size(each)
      if sum > 2^24 then error("too much to encode", 0) end
    end
  end
  return sum
end
cjson.encode = function(value)
  size(value)
  return encode(value)
end
cjson.new, cjson.encode_max_depth, cjson.decode_max_depth = nil
for _, name in ipairs {"find", "match", "gmatch", "gfind", "gsub"} do
  local search = string[name]
  string[name] = function(text, pattern, ...)
    local plain = name == "find" and select(2, ...)
    if type(pattern) == "string" and #pattern > 1000 and not plain then error("pattern too long", 2) end
    return search(text, pattern, ...)
  end
end
-- No steps are counted in a handler that Lua itself calls for the error of an endless script.
xpcall = function(body, handler)
  return (function(done, ...) if done then return true, ... end return false, handler(...) end)(pcall(body))
end
Node.add = function(...)
  plainAdd(...)
  local node, child = ...
  if child and not parent(child) then error("this node cannot be added here", 2) end
end
)";

// What is left of the standard libraries, with the engine's clock and chance in place of the machine's.
constexpr const char* kPrelude = R"(
local now, chance, steady, time, date, floor = now, chance, steady, os.time, os.date, math.floor
local modules = {cjson = cjson, kit = kit, string = string, table = table, math = math}
os = {
  time = function(when) return when and time(when) or now() end,
  date = function(format, when) return date(format, when or now()) end,
  difftime = function(a, b) return a - b end,
  clock = steady,
}
math.random = function(low, high)
  if not low then return chance() end
  if not high then low, high = 1, low end
  return floor(low) + floor(chance() * (floor(high) - floor(low) + 1))
end
math.randomseed = function() end
require = function(name) return modules[name] or error("no module '" .. tostring(name) .. "'", 2) end
dofile, loadfile, load, newproxy, string.dump = nil
_G.now, _G.chance, _G.steady = nil
)";

}  // namespace

Script& Script::shared() {
  static Script* script = new Script;  // kept functions are released until the very end
  return *script;
}

Script::Script() : state_(luaL_newstate()) {
  lua_setallocf(state_, allocate, state_);
  const luaL_Reg libraries[] = {
      {"", luaopen_base},
      {LUA_TABLIBNAME, luaopen_table},
      {LUA_STRLIBNAME, luaopen_string},
      {LUA_MATHLIBNAME, luaopen_math},
      {LUA_OSLIBNAME, luaopen_os},
      {LUA_DBLIBNAME, luaopen_debug},
  };
  for (const auto& [name, function] : libraries) {
    lua_pushcfunction(state_, function);
    lua_pushstring(state_, name);
    lua_call(state_, 1, 0);
  }
  lua_pushlightuserdata(state_, keyOf(kTraceback));
  lua_getglobal(state_, "debug");
  lua_getfield(state_, -1, "traceback");
  lua_remove(state_, -2);
  lua_rawset(state_, LUA_REGISTRYINDEX);
  lua_pushnil(state_);
  lua_setglobal(state_, "debug");

  lua_pushcfunction(state_, luaopen_cjson);
  lua_call(state_, 0, 1);
  lua_setglobal(state_, "cjson");
  for (const auto& [name, function] : {luaL_Reg{"print", print},
                                       {"loadstring", loadString},
                                       {"now", now},
                                       {"chance", chance},
                                       {"steady", steady}})
    lua_register(state_, name, function);
  open(tolua_engine_open);
  runText(kGuards, "guards");
  openKit(*this);
  runText(kPrelude, "prelude");
}

void Script::open(int (*package)(lua_State*)) {
  const int top = lua_gettop(state_);
  package(state_);
  lua_settop(state_, top);
}

bool Script::runFile(const std::string& name) {
  const auto code = Files::shared().read(name);
  if (!code) warn("no script %s", name.c_str());
  return code && runText(*code, name);
}

bool Script::runText(const std::string& code, const std::string& name) {
  // An update may have mended the script.
  const size_t version = std::hash<std::string>()(code);
  if (std::exchange(versions_[name], version) != version)
    std::erase_if(endless_, [&](const std::string& origin) { return origin.starts_with(name + ":"); });
  if (load(state_, code.data(), code.size(), ("=" + name).c_str()) == 0) return call(0);
  const char* text = lua_tostring(state_, -1);
  warn("script error: %s", text ? text : "?");
  lua_pop(state_, 1);
  return false;
}

// Calls the function below its arguments and takes all of them off the stack.
bool Script::call(int arguments) {
  const int place = lua_gettop(state_) - arguments;
  const std::string origin = originOf(state_, place);
  if (endless_.contains(origin)) {
    lua_settop(state_, place - 1);
    return false;
  }
  lua_pushlightuserdata(state_, keyOf(kTraceback));
  lua_rawget(state_, LUA_REGISTRYINDEX);
  lua_insert(state_, place);
  if (callDepth++ == 0) {
    workEnds = Clock::worked() + kMostSeconds;
    lua_sethook(state_, watchWork, LUA_MASKCOUNT | LUA_MASKCALL, kStepsBetweenLooks);
  }
  const bool done = lua_pcall(state_, arguments, 0, place) == 0;
  --callDepth;
  if (!done) {
    const char* text = lua_tostring(state_, -1);
    warn("script error: %s", text ? text : "(no text)");
    if (Clock::worked() >= workEnds) endless_.insert(origin);
  }
  lua_settop(state_, place - 1);
  // What filled the memory must not be in the way of the next script.
  if (!done) lua_gc(state_, LUA_GCCOLLECT, 0);
  return done;
}

void Script::pushFunctions() {
  lua_pushlightuserdata(state_, keyOf(kFunctions));
  lua_rawget(state_, LUA_REGISTRYINDEX);
  if (lua_istable(state_, -1)) return;
  lua_pop(state_, 1);
  lua_newtable(state_);
  lua_pushlightuserdata(state_, keyOf(kFunctions));
  lua_pushvalue(state_, -2);
  lua_rawset(state_, LUA_REGISTRYINDEX);
}

int Script::keepFunction(int stackIndex) {
  lua_pushvalue(state_, stackIndex);
  pushFunctions();
  lua_insert(state_, -2);
  lua_rawseti(state_, -2, ++lastHandle_);
  lua_pop(state_, 1);
  return lastHandle_;
}

void Script::releaseFunction(int handle) {
  pushFunctions();
  lua_pushnil(state_);
  lua_rawseti(state_, -2, handle);
  lua_pop(state_, 1);
}

bool Script::callKept(int handle, const std::function<void()>& pushArgument) {
  pushFunctions();
  lua_rawgeti(state_, -1, handle);
  lua_remove(state_, -2);
  if (!lua_isfunction(state_, -1)) {
    lua_pop(state_, 1);
    warn("no script function %d", handle);
    return false;
  }
  pushArgument();
  return call(1);
}

bool Script::callFunction(int handle, const std::string& argument) {
  return callKept(handle, [&] { lua_pushlstring(state_, argument.data(), argument.size()); });
}

bool Script::callFunction(int handle, Object* argument) {
  return callKept(handle, [&] { push(argument, "Object"); });
}

void Script::push(Object* object, const char* className) { binding::pushObject(state_, object, className); }

Object* Script::object(lua_State* state, int index, const char* className) {
  return binding::objectAt(state, index, className);
}

}  // namespace engine
