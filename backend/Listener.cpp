/*
 * Accepts TCP clients on the loopback address and serves each on a thread of its own. open()
 * starts the accepting thread, which puts clients into connections_ and hands their sockets to
 * serve_. A client's thread only marks itself done; joinFinished() joins it and closes the socket,
 * at the next accept or in close().
 */
#include "backend/Listener.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>

namespace backend {

bool Listener::open() {
  if (socket_ >= 0) return true;
  const int made = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  const int on = 1;
  setsockopt(made, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  // port_ is 0 before the first successful open(), so the system picks a free port; its number is
  // stored below and later calls bind the same one.
  address.sin_port = htons(static_cast<uint16_t>(port_));
  socklen_t size = sizeof address;
  if (bind(made, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(made, 64) != 0 ||
      getsockname(made, reinterpret_cast<sockaddr*>(&address), &size) != 0) {
    std::fprintf(stderr, "backend: cannot listen on port %d: %s\n", port_.load(), std::strerror(errno));
    if (made >= 0) ::close(made);
    return false;
  }
  port_ = ntohs(address.sin_port);
  socket_ = made;
  accepting_ = std::thread(&Listener::acceptClients, this);
  return true;
}

void Listener::close() {
  if (socket_ < 0) return;
  shutdown(socket_, SHUT_RDWR);  // wakes accept()
  // Waiting for the accepting thread first means that no client can enter the list after hangUp(),
  // which would leave joinFinished(true) waiting for it.
  accepting_.join();
  ::close(socket_);
  socket_ = -1;
  hangUp();
  joinFinished(true);
}

void Listener::hangUp() {
  const std::lock_guard<std::mutex> lock(mutex_);
  for (const Connection& connection : connections_) shutdown(connection.socket, SHUT_RDWR);
}

void Listener::acceptClients() {
  for (;;) {
    const int client = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC);
    if (client < 0) {
      if (errno == ECONNABORTED || errno == EINTR) continue;
      return;
    }
    joinFinished(false);
    const int on = 1;
    setsockopt(client, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    const std::lock_guard<std::mutex> lock(mutex_);
    // A list keeps its elements in place, so the reference that the thread holds stays valid, even
    // through splice().
    Connection& connection = connections_.emplace_back();
    connection.socket = client;
    connection.thread = std::thread([this, &connection] {
      serve_(connection.socket);
      // Waits until acceptClients() has stored the thread and released the lock. The socket is
      // shut down but not closed, so its number cannot be reused while hangUp() may still reach
      // it.
      const std::lock_guard<std::mutex> end(mutex_);
      shutdown(connection.socket, SHUT_RDWR);
      connection.done = true;
    });
  }
}

void Listener::joinFinished(bool all) {
  std::list<Connection> finished;
  {
    const std::lock_guard<std::mutex> lock(mutex_);
    for (auto it = connections_.begin(); it != connections_.end();) {
      const auto next = std::next(it);
      if (all || it->done) finished.splice(finished.end(), connections_, it);
      it = next;
    }
  }
  // Joined without the lock, because a thread that is ending needs it to mark itself done.
  for (Connection& connection : finished) {
    connection.thread.join();
    ::close(connection.socket);
  }
}

bool sendAll(int socket, const std::string& bytes) {
  for (size_t sent = 0; sent < bytes.size();) {
    const ssize_t n = send(socket, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
    if (n < 0 && errno == EINTR) continue;
    if (n <= 0) return false;
    sent += static_cast<size_t>(n);
  }
  return true;
}

bool receiveSome(int socket, std::string& buffer) {
  char bytes[16384];
  ssize_t n;
  do {
    n = recv(socket, bytes, sizeof bytes, 0);
  } while (n < 0 && errno == EINTR);
  if (n <= 0) return false;
  buffer.append(bytes, static_cast<size_t>(n));
  return true;
}

}  // namespace backend
