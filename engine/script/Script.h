// The Lua 5.1 engine. The engine's nodes are bound as typed objects, and the game opens its own classes on
// the same state. Errors are logged and never end the game; scripts get no way to files, processes or native
// code.
#pragma once

#include <string>

#include "engine/base/Object.h"

struct lua_State;

namespace engine {

class Script {
 public:
  static Script& shared();  // made, with the engine's own bindings, on first use

  lua_State* state() const { return state_; }
  bool runFile(const std::string& name);
  bool runText(const std::string& code, const std::string& name = "script");

  // Functions kept for the game; handles are never 0.
  int keepFunction(int stackIndex);
  void releaseFunction(int handle);
  bool callFunction(int handle, const std::string& argument);

  // Puts an object on the stack as a value of the bound class. It turns invalid when the object dies: using
  // it then is a Lua error. Null gives nil.
  void push(Object* object, const char* className);
  // The live object at an index if it is one of that class or of a class derived from it; else null.
  static Object* object(lua_State* state, int index, const char* className);

 private:
  Script();
  ~Script();
  lua_State* state_ = nullptr;
};

}  // namespace engine
