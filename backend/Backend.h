// Stand-ins for the servers the game talks to, on free ports of this machine: the game API, account scripts,
// update packages, server list and pictures on one HTTP port, the chat on another. They run from construction
// to destruction, on threads of their own. Every operation may be called from any thread.
#pragma once

#include <json/json.h>

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "backend/Chat.h"
#include "backend/GameApi.h"
#include "backend/Http.h"
#include "backend/Receipt.h"

namespace backend {

struct Options {
  // "settings.json" of the resource folder; the game's tables are read from the same folder when they are
  // there.
  std::string settingsPath = "content/settings.json";
  Json::Value settings;  // in place of the file's values when it is an object
  // Server time in seconds; asked from the servers' threads. Default: the machine's clock.
  std::function<int64_t()> clock;
  std::string account = "new";  // what a first log-in finds: "new", "beginner" (in the tutorial) or "rich"
  std::string statePath;        // where the accounts are kept; empty: nowhere
  std::string event, phase;     // when named, that event has just entered that phase (Calendar.cpp)
  // The neighbours take a turn at a log-in, at most that often; 0: only when one is asked for.
  int64_t turnSeconds = 0;
};

// What goes wrong with a request.
enum class Trouble {
  Dropped,     // the connection ends and the action does not run
  AnswerLost,  // the action runs, then the connection ends
  Delayed,     // the action runs; its answer takes a third of a second of real time
  Refused,     // the server answers with an error code
  Denied,      // the server answers that the player's rank does not allow it
  Garbled,     // the action runs; half of its answer arrives
};

class Backend {
 public:
  explicit Backend(const Options& options = {});
  ~Backend();
  Backend(const Backend&) = delete;

  std::string apiHost() const;  // "127.0.0.1:PORT"
  int chatPort() const;
  std::string updateKey() const;  // the public half of what signs the update packages

  // Every API request that has arrived, the refused ones included.
  std::vector<ApiRequest> requests() const;
  size_t countRequests(const std::string& action) const;
  void clearRequests();

  // The next `times` requests of the action ("" is any) are answered with exactly this reply: an own body or
  // status, a delay, a cut, a dropped connection. With keepAnswer the action runs and its answer is the body.
  // A name with "/" stands for the part of a path: "/packageVersion.php".
  void misbehave(const std::string& action, HttpReply reply, int times = 1, bool keepAnswer = false);
  void spoil(const std::string& action, Trouble trouble, int times = 1);
  // From now on one request in so many, of any kind, is dropped, refused, or its answer lost or garbled; 0
  // ends that. Returns how many it has been so far.
  int spoilOneIn(int requests, unsigned seed = 0);

  // Sees, and may change, every reply of the game API before it goes out; on the servers' thread.
  void editReplies(std::function<void(const std::string& action, Json::Value& reply)> edit);

  // Turns the calendar so that the event has just entered the phase; false when there is no such row. The
  // game hears of it at its next log-in.
  bool startPhase(const std::string& event, const std::string& phase);
  // At the next log-in outside the tutorial the neighbours refill their stocks, attack (unless a shield is
  // up), ask for troops, donate, apply and say something in the chat.
  void askNeighboursTurn();

  // While on, clients are refused as if no server ran.
  void refuseConnections(bool refuse);

  // The chat: what was received, lines of others, restarts. Its port stays the same when it is closed and
  // opened.
  ChatServer& chat();
  // A line as another player would send it.
  void sendChatLine(int64_t channel, int64_t sender, const std::string& name, const std::string& message);

  // What the version files say and the package holds: file name to content.
  void setUpdatePackage(const std::string& version, const std::map<std::string, std::string>& files);

  // A store reports that the player has paid for a product ("g1").
  Receipt bookPurchase(const std::string& pid, const std::string& product);

  // The partner store reports an order as paid; before that it is open.
  void payOrder(const std::string& order, int gold);

  // Looks at, or changes, an account's log-in document ("d"); also before its first log-in.
  void withAccount(const std::string& pid, const std::function<void(Json::Value&)>& change);
  void withAlliance(int64_t id, const std::function<void(Json::Value&)>& change);  // its stored record
  void withWorld(const std::function<void(Json::Value&)>& change);  // all that is stored (World.h)

 private:
  struct Parts;
  const std::unique_ptr<Parts> parts_;
};

}  // namespace backend
