// Delivers named messages at once to whoever listens. A listener that has died hears nothing.
#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"

namespace engine {

class Notifications {
 public:
  static Notifications& shared();

  void listen(const std::string& name, Callback<const std::string&> listener);  // twice is once
  void stop(const std::string& name, const Callback<const std::string&>& listener);
  void stopAll(Object* target);
  void post(const std::string& name, const std::string& payload = "");

 private:
  struct Entry {
    int id;
    std::string name;
    Callback<const std::string&> listener;
  };
  std::vector<Entry> entries_;
  int lastId_ = 0;
};

}  // namespace engine
