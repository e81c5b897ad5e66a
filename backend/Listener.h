// A TCP port of this machine, served with one thread a connection. Made once and closed or opened as often as
// wanted: the port number stays the same.
#pragma once

#include <atomic>
#include <functional>
#include <list>
#include <mutex>
#include <string>
#include <thread>

namespace backend {

class Listener {
 public:
  // Talks to one client; returns when the conversation is over. The listener closes the socket.
  using Serve = std::function<void(int socket)>;

  explicit Listener(Serve serve) : serve_(std::move(serve)) {}
  ~Listener() { close(); }
  Listener(const Listener&) = delete;

  bool open();
  // Hangs up on every client and waits for their threads; until the next open() clients are refused.
  void close();
  // Hangs up on every client, but goes on listening.
  void hangUp();

  int port() const { return port_; }

 private:
  struct Connection {
    int socket = -1;
    bool done = false;
    std::thread thread;
  };

  void acceptClients();
  void joinFinished(bool all);

  const Serve serve_;
  int socket_ = -1;
  std::atomic<int> port_{0};
  std::thread accepting_;
  std::mutex mutex_;  // guards the list
  std::list<Connection> connections_;
};

// Blocking; false when the peer is gone. Never raises a signal.
bool sendAll(int socket, const std::string& bytes);
// Appends what has arrived, waiting for at least one byte; false when the peer is gone.
bool receiveSome(int socket, std::string& buffer);

}  // namespace backend
