// The game's link to a stand-in server: held clock, an empty scene, the game's texts, and a fresh NetAPI for
// the player "ada".
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "backend/Backend.h"
#include "tests/support/Phone.h"
#include "tests/support/Stage.h"

class NetStage : public support::Stage {
 protected:
  void SetUp() override;
  void TearDown() override;

  // Runs frames until every answer has come and been delivered.
  static void answered();
  // Logs in, and builds the own base.
  void logIn();

  // Hands the game a reply as if the server had sent it.
  static void hear(const Json::Value& reply);
  static void hear(const std::string& body, int status = 200);
  static Json::Value success(const std::string& action, const Json::Value& data = Json::Value());

  std::vector<backend::ApiRequest> sent(const std::string& action) const;
  static std::string toastShown();   // the last one; "" when there is none
  static std::string dialogShown();  // what the dialog in front says
  static bool halted() { return engine::Director::shared().paused(); }

  support::Phone phone;
  std::unique_ptr<backend::Backend> server;
  NetAPI* net = nullptr;
};
