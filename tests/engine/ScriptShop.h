// Classes of a make-believe game, as it would open them to scripts (ScriptShop.pkg).
#pragma once

#include "engine/nodes/Menu.h"
#include "engine/script/Binding.h"
#include "engine/script/Script.h"

struct Customer : engine::Object {
  CREATE(Customer)
  bool init() { return true; }
};

class Shop : public engine::Layer {
 public:
  CREATE(Shop)
  static Shop* shared() { return current; }
  // Orders pile up with a semicolon after each one: a single order "a" leaves "a;".
  void order(std::string json) { ordered += json + ";"; }
  void pay(int gold, float tip) { paid = gold, tipped = tip; }
  void serve(Customer* customer) { served = customer ? "someone" : "nobody"; }
  // A nil from a script arrives here as an empty string and is recorded as "nothing".
  void wrap(const std::string& paper) { wrapped = paper.empty() ? "nothing" : paper; }
  // Holds one kept function at a time: the old id is released before the new one is stored, so the
  // earlier function can no longer be called. A handler of 0 means none is registered.
  void onOrder(int function) {
    engine::Script::shared().releaseFunction(handler);
    handler = function;
  }
  lua_Object customers(lua_State* state) { return engine::binding::pushList(state, waiting, "Customer"); }

  static inline Shop* current = nullptr;
  std::string ordered, served, wrapped;
  int paid = 0, handler = 0;
  float tipped = 0;
  std::vector<engine::RefPtr<Customer>> waiting;
};

class ShopButton : public engine::Button {
 public:
  CREATE(ShopButton)
};
