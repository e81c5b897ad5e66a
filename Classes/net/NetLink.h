// The sending side of the link to the game server: every change of the player's state and every query is one
// signed request. An operation is one line: request("user.buyWorker", {{"num", n}}). Screens use NetAPI.
#pragma once

#include <json/value.h>

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Classes/core/Prelude.h"
#include "Classes/core/Resource.h"
#include "engine/base/Callback.h"
#include "engine/base/Property.h"

namespace engine {
struct HttpResponse;
}

class NetLink : public Object {
 public:
  static constexpr int kSpinnerTag = 2147483647;  // of the running scene's child, while an answer is awaited

  PROPERTY(int, LoginStamp, 0)            // server second of this log-in
  PROPERTY(int, TimeStamp, 0)             // the server's clock, in seconds
  PROPERTY(int, LastScreenActionTime, 0)  // of the player's last touch
  PROPERTY(int, lastMoveMapTime, 0)       // only set: the idle check goes by LastScreenActionTime
  PROPERTY(int, ScriptRequestHandler, 0)  // kept script function for replies without a handler here; 0 = none

  const std::string& getUserPid() const { return userPid_; }
  void setUserPid(const std::string& pid) { userPid_ = pid; }
  const std::string& getUserMid() const { return userMid_; }
  void setUserMid(const std::string& mid) { userMid_ = mid; }

  // Sends an action with its parameters and the ones that every request carries. A synchronous one holds the
  // game up for at most 10 seconds and returns the reply, {"c": 10000} when none came; any other returns 0.
  using Parameters = std::initializer_list<std::pair<const char*, Json::Value>>;
  Json::Value request(const char* action, Parameters parameters = {}, bool sync = false);
  // The same for a request {"params": {…}} that the caller has filled.
  Json::Value requestWith(const char* action, Json::Value& request, bool sync = false);

  void putPublicDataToParams(Json::Value& request) const;
  static std::string getSessionid(int stamp, const std::string& pid);
  Json::Value messageToServerWithParams(Json::Value request, const std::string& action, bool sync);
  // Sent past the tutorial's gate; nobody hears the answer.
  void messageToServerWithParamsWithoutCallback(Json::Value request, const std::string& action);
  int checkNetwork() const { return 1; }

  // Whether an action has been sent and not been answered yet. Windows ask here: they come and go meanwhile.
  bool isUnderWay(std::string_view action) const;
  // What the game has taken for the request sent last; it comes back if the server refuses.
  void noteCost(const Resources& resources, int gold);
  // What the game has shown as done for the request sent last; `undo` runs if the server refuses.
  void noteUndo(Callback<> undo);

  virtual void onHttpRequestCompleted(const HttpResponse& response) = 0;

 protected:
  // A request of the game itself, from its sending to its answer.
  struct Sent {
    std::string action;
    Resources resources{};  // what it has cost, where it can be given back
    int gold = 0;
    Callback<> undo = {};
    bool answered = false;
  };
  // As above; and when it is lost or refused, the player may have to know.
  virtual void onRequestCompleted(const Sent& sent, const HttpResponse& response) = 0;
  // A request that the game waited for got no answer, or none that can be read.
  virtual void onBlockingLost(const std::string& action) = 0;

  Json::Value send(Json::Value request, const std::string& action, bool sync,
                   Callback<const HttpResponse&> done);
  // A server's answer or a script's request; null unless all of it is JSON.
  static Json::Value readReply(const std::string& body, bool* readable = nullptr);

  int userId_ = 0;  // the player's number, from the log-in

 private:
  std::string seal(Json::Value& request, const std::string& action);

  std::string userPid_, userMid_;
  int requestCount_ = 0;
  std::vector<std::weak_ptr<Sent>> underWay_;  // they live as long as an answer is awaited
};
