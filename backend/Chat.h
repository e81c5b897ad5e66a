// The chat server: hands each line to everyone on its channel, the sender included. Channel 1 is the world
// and reaches everyone who has logged in; other channels are alliances.
#pragma once

#include <json/json.h>

#include <map>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "backend/Listener.h"

namespace backend {

// A frame is "*", its whole length in two bytes (low byte first), 3, 0 and the enciphered text.
std::string encodeFrame(const std::string& key, const std::string& text);
// Takes one frame off the front of the buffer; false when none is complete.
bool takeFrame(const std::string& key, std::string& buffer, std::string& text);

class ChatServer {
 public:
  ChatServer(std::string key, std::string token);
  ~ChatServer() { close(); }

  bool open() { return listener_.open(); }
  void close() { listener_.close(); }
  int port() const { return listener_.port(); }
  void hangUp() { listener_.hangUp(); }

  // To everyone on the channel, in writes of at most `piece` bytes.
  void broadcast(int64_t channel, const std::string& text, size_t piece = SIZE_MAX);
  // The same, but while nobody is on the channel the text waits for the next who logs in there.
  void announce(int64_t channel, const std::string& text);
  // Sends the bytes as they are to every client.
  void sendRaw(const std::string& bytes);

  std::vector<Json::Value> received() const;
  size_t clients(int64_t channel) const;

 private:
  void serve(int socket);
  void handle(int socket, const std::string& text);
  void sendUnheard();
  void sendTo(int64_t channel, const std::string& bytes, size_t piece);

  const std::string key_, token_;
  mutable std::mutex mutex_;                   // guards the members below and keeps frames whole
  std::map<int, std::set<int64_t>> channels_;  // of each logged-in client, by socket
  std::vector<Json::Value> received_;
  std::map<int64_t, std::string> unheard_;  // the frames that wait for a listener, by channel
  Listener listener_;
};

}  // namespace backend
