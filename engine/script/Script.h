// The Lua 5.1 engine. The engine's nodes are bound as typed objects, and the game opens its own classes on
// the same state. Errors are logged and never end the game; scripts get no way to files, processes or native
// code.
#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>

#include "engine/base/Object.h"

struct lua_State;

namespace engine {

class Script {
 public:
  static Script& shared();  // made, with the engine's own bindings, on first use

  lua_State* state() const { return state_; }
  // Adds the classes of a package description: open(tolua_game_open).
  void open(int (*package)(lua_State*));

  // One call from the game may take two seconds. A function that was ended then is never called again,
  // neither by a timer nor by a button, until its script comes in another version.
  bool runFile(const std::string& name);
  bool runText(const std::string& code, const std::string& name = "script");

  // Functions kept for the game; handles are never 0 and never used again.
  int keepFunction(int stackIndex);
  void releaseFunction(int handle);
  bool callFunction(int handle, const std::string& argument);
  bool callFunction(int handle, Object* argument);

  // Puts an object on the stack as a value of the bound class, or of the derived class that it belongs to. It
  // turns invalid when the object dies: using it then is a Lua error. Null gives nil.
  void push(Object* object, const char* className);
  // The live object at an index if it is one of that class or of a class derived from it; else null.
  static Object* object(lua_State* state, int index, const char* className);

 private:
  Script();
  void pushFunctions();
  bool callKept(int handle, const std::function<void()>& pushArgument);
  bool call(int arguments);

  lua_State* state_;
  int lastHandle_ = 0;
  std::set<std::string> endless_;           // where the functions stand that were ended
  std::map<std::string, size_t> versions_;  // of the scripts, by name
};

// Owns a kept function.
class ScriptFunction {
 public:
  explicit ScriptFunction(int handle) : handle_(handle) {}
  ~ScriptFunction() { Script::shared().releaseFunction(handle_); }
  ScriptFunction(const ScriptFunction&) = delete;
  int handle() const { return handle_; }

 private:
  int handle_;
};

}  // namespace engine
