// The game server's one address: checks a request's envelope, runs the action and wraps the answer.
#pragma once

#include <json/json.h>

#include <functional>
#include <map>
#include <set>
#include <string>

#include "backend/World.h"
#include "backend/actions/Actions.h"

namespace backend {

struct ApiRequest {
  std::string action;
  Json::Value params;
  Json::Value document;                       // the whole request
  std::map<std::string, std::string> fields;  // of the form
  std::string refusal;                        // why it was refused; empty when it was accepted
};

// The reply to a request that is not carried out.
Json::Value refusal(const std::string& action, int64_t now);
Json::Value denial(const std::string& action, int64_t now);  // for a reason that the player can be told

class GameApi {
 public:
  explicit GameApi(World& world);

  // `body` is that of the POST; `request` is filled in with what was understood of it.
  Json::Value answer(const std::string& body, ApiRequest& request);

 private:
  std::string check(const ApiRequest& request, const std::string& text);

  World& world_;
  int64_t latest_ = 0;  // when an action last took place; no later one takes place before
  std::map<std::string, Json::Value (*)(Call&)> actions_;
  std::set<std::string> unknown_;                      // actions without a handler, each logged once
  std::map<std::string, std::set<std::string>> seen_;  // request ids by player
};

}  // namespace backend
