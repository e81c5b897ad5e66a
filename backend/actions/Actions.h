// What the game server does for each action. A handler changes the account and returns the reply's "d"; the
// tables stand beside the handlers, a file a topic.
#pragma once

#include <json/json.h>

#include <string>
#include <vector>

#include "backend/Json.h"
#include "backend/World.h"

namespace backend {

struct Call {
  World& world;
  const Json::Value& params;
  Json::Value& account;
  Json::Value& info;  // the account's log-in document
  Json::Value& user;  // "u" of it
  Json::Value reply;  // further members of the whole reply: "c", "t", "s" ...
  const int64_t now;

  int64_t number(const char* key) const { return toInt(at(params, key)); }
  std::string text(const char* key) const { return toText(at(params, key)); }
  bool flag(const char* key) const { return toBool(at(params, key)); }
};

struct Action {
  const char* name;
  Json::Value (*run)(Call&);
};

extern const std::vector<Action> kLoginActions;

}  // namespace backend
