// Everything the servers remember: the accounts, each with the very document that its log-in reply shows, the
// alliances and the replays.
#pragma once

#include <json/json.h>

#include <functional>
#include <string>
#include <vector>

#include "backend/Tables.h"

namespace backend {

struct ChatLine {
  int64_t sender;
  std::string name, message;
  int64_t channel = 1;  // the world, or an alliance
};

struct World {
  Tables tables;
  std::function<int64_t()> clock;
  int64_t behind = 0;       // seconds by which the clock of the player who asks is behind
  std::string newAccount;   // the kind that a first log-in makes (Base.h)
  std::string statePath;    // empty: nothing is written
  int64_t turnSeconds = 0;  // between two turns of the neighbours; 0: only when one is asked for
  bool turnAsked = false;
  std::vector<ChatLine> said;  // by neighbours, not yet handed to the chat
  // "accounts": by player text, each {"id", "stamps", "info": the log-in reply's "d", "reports"};
  // "alliances": by id; "replays": by battle id; "lastId": for whatever needs a number of its own;
  // "founded": the second from which the calendar counts; "calendar": events whose clock was turned.
  Json::Value data;

  int64_t now() const { return clock() - behind; }
  int64_t newId();
  int64_t newBattleId();  // the time, unless that is taken

  // A file that cannot be read is kept beside the new one, and play starts afresh.
  void load();
  void save() const;

  // The account of a player, made at the first log-in.
  Json::Value& account(const std::string& pid);
  // Null when nobody has that number.
  Json::Value* accountById(int64_t id);

 private:
  void addAccount(const std::string& pid, Json::Value info);
};

}  // namespace backend
