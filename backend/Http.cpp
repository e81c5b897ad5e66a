/*
 * Answers HTTP requests, with one run of serve for each connection. It reads a request, asks the
 * handler, and sends the reply with whatever delay, cut or slow pace that reply demands, until
 * either side wants to end. Bytes received beyond one request stay in the connection's buffer and
 * begin the next. Leaving serve is how every failure, drop or cut ends the exchange.
 */
#include "backend/Http.h"

#include <poll.h>
#include <strings.h>

#include <algorithm>
#include <cstdlib>

namespace backend {

namespace {

// More than the longest replay the game uploads; a client that claims more is cut off.
constexpr size_t kMaxHead = 64 * 1024, kMaxBody = 64 * 1024 * 1024;

// Finds a header's first occurrence, whatever the case of its name, and gives "" when there is
// none. The search starts at the first line's end, so the request line is never taken for a
// header.
std::string header(const std::string& head, const std::string& name) {
  for (size_t line = head.find("\r\n"); line != std::string::npos; line = head.find("\r\n", line)) {
    line += 2;
    if (strncasecmp(head.c_str() + line, name.c_str(), name.size()) || head[line + name.size()] != ':')
      continue;
    // An empty value makes this stop at the line's own "\r", which gives an empty text.
    const size_t start = head.find_first_not_of(" \t", line + name.size() + 1);
    return start == std::string::npos ? "" : head.substr(start, head.find("\r\n", start) - start);
  }
  return "";
}

// Takes the next request off the connection. False when that has ended, or makes no sense.
bool receiveRequest(int socket, std::string& buffer, std::string& head, HttpRequest& request) {
  size_t end;
  while ((end = buffer.find("\r\n\r\n")) == std::string::npos) {
    if (buffer.size() > kMaxHead || !receiveSome(socket, buffer)) return false;
  }
  // Keeps the first "\r\n" of the four bytes, so that the last header ends like all the others;
  // the buffer loses all four.
  head = buffer.substr(0, end + 2);
  buffer.erase(0, end + 4);

  // "GET /a?b=1 HTTP/1.1" is split at its two blanks into method "GET", path "/a" and query "b=1".
  const size_t blank = head.find(' '), blank2 = head.find(' ', blank + 1);
  if (blank == std::string::npos || blank2 == std::string::npos) return false;
  request.method = head.substr(0, blank);
  request.path = head.substr(blank + 1, blank2 - blank - 1);
  if (const size_t mark = request.path.find('?'); mark != std::string::npos) {
    request.query = request.path.substr(mark + 1);
    request.path.resize(mark);
  }

  // Without the header this is 0, and the request has no body.
  const size_t length = std::strtoul(header(head, "Content-Length").c_str(), nullptr, 10);
  if (length > kMaxBody) return false;
  // Such a client may hold its body back until it gets this interim answer, so it must go out
  // before the wait for the body.
  if (!strcasecmp(header(head, "Expect").c_str(), "100-continue") &&
      !sendAll(socket, "HTTP/1.1 100 Continue\r\n\r\n")) {
    return false;
  }
  while (buffer.size() < length) {
    if (!receiveSome(socket, buffer)) return false;
  }
  // The buffer may already hold part of the next request, so exactly this many bytes are taken.
  request.body = buffer.substr(0, length);
  buffer.erase(0, length);
  return true;
}

const char* reason(int status) {
  switch (status) {
    case 200:
      return "OK";
    case 404:
      return "Not Found";
    default:
      return status < 500 ? "Refused" : "Failed";
  }
}

}  // namespace

HttpServer::HttpServer(Handler handler)
    : handler_(std::move(handler)), listener_([this](int socket) { serve(socket); }) {}

bool HttpServer::open() { return listener_.open(); }

void HttpServer::close() { listener_.close(); }

void HttpServer::serve(int socket) {
  std::string buffer;
  for (bool keep = true; keep;) {
    std::string head;
    HttpRequest request;
    if (!receiveRequest(socket, buffer, head, request)) return;

    const std::string wish = header(head, "Connection");
    // HTTP/1.1 keeps a connection unless told to close it; older versions close it unless told to
    // keep it.
    keep = head.find("HTTP/1.1") != std::string::npos ? strcasecmp(wish.c_str(), "close") != 0
                                                      : strcasecmp(wish.c_str(), "keep-alive") == 0;

    const HttpReply reply = handler_(request);
    if (!wait(socket, reply.delayMs) || reply.drop) return;
    // The length is that of the whole body even when cutAt sends less, so the client can notice
    // that bytes are missing.
    std::string answer = "HTTP/1.1 " + std::to_string(reply.status) + " " + reason(reply.status) +
                         "\r\nContent-Type: " + reply.type +
                         "\r\nContent-Length: " + std::to_string(reply.body.size()) +
                         "\r\nConnection: " + (keep ? "keep-alive" : "close") + "\r\n\r\n";
    if (reply.trickleMs > 0) return trickle(socket, answer, reply);
    answer += reply.cutAt < 0 ? reply.body : reply.body.substr(0, static_cast<size_t>(reply.cutAt));
    if (!sendAll(socket, answer) || reply.cutAt >= 0) return;
  }
}

void HttpServer::trickle(int socket, const std::string& head, const HttpReply& reply) const {
  if (!sendAll(socket, head)) return;
  for (const char byte : reply.body)
    if (!sendAll(socket, {byte}) || !wait(socket, reply.trickleMs)) return;
}

// Ends early, with false, when the client or the closing server hangs up.
bool HttpServer::wait(int socket, int milliseconds) const {
  if (milliseconds <= 0) return true;
  // Only a hang-up wakes the poll early, not further data from the client. A result of 0 means
  // that the full time has passed.
  pollfd hangUp{socket, POLLRDHUP, 0};
  return poll(&hangUp, 1, milliseconds) == 0;
}

}  // namespace backend
