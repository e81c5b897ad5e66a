// The alliance's instance and war, reached from the own base by taps.
#pragma once

#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "tests/play/reports/Reports.h"

class AllianceEvents : public Reports {
 protected:
  static Json::Value serverSays(const char* action) {
    Json::Value reply = NetAPI::shareInstance()->request(action, {}, true);
    Director::shared().running()->remove(NetLink::kSpinnerTag);  // it waits for an ordinary answer
    return reply;
  }
  // The action's next answer is what the server would say now, as `change` leaves it.
  void forge(const char* action, const std::function<void(Json::Value& d)>& change) {
    Json::Value reply = serverSays(action);
    change(reply["d"]);
    server().misbehave(action, {.body = json::compact(reply)});
  }
  int own(const char* member) { return json::intAt(account(), "u", member); }
};
