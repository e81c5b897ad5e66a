// A small HTTP/1.1 server: GET and POST, content length, connections kept open when the client wants it.
#pragma once

#include <functional>
#include <string>

#include "backend/Listener.h"

namespace backend {

struct HttpRequest {
  std::string method, path, query, body;
};

struct HttpReply {
  int status = 200;
  std::string body = {};
  std::string type = "application/json";
  int delayMs = 0;
  // Only this many bytes of the body are sent, then the connection ends; negative: all.
  int cutAt = -1;
  int trickleMs = 0;  // between any two bytes of the body
  // The connection ends without an answer.
  bool drop = false;
};

class HttpServer {
 public:
  // Called from the threads of the connections, several at once.
  using Handler = std::function<HttpReply(const HttpRequest&)>;

  explicit HttpServer(Handler handler);
  ~HttpServer() { close(); }

  bool open();
  void close();
  int port() const { return listener_.port(); }

 private:
  void serve(int socket);
  void trickle(int socket, const std::string& head, const HttpReply& reply) const;
  bool wait(int socket, int milliseconds) const;

  const Handler handler_;
  Listener listener_;
};

}  // namespace backend
