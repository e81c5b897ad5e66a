/*
 * Keeps one TCP connection whose input is read by a single thread while others may write. The
 * reader connects, then loops: it waits for input, gathers bytes in `ibuf`, cuts frames off its
 * front and hands each text to the handler. Senders build a frame in `obuf` and write it at once.
 * `ibuf` is touched by the reader alone and so needs no lock. A handler must be registered before
 * the loop starts.
 */
#include "Classes/net/chat/ChatClient.h"

#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <new>

#include "Classes/core/Prelude.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/net/chat/ChatProtocol.h"
#include "Classes/net/chat/CountedMemory.h"
#include "engine/base/Log.h"

std::mutex sendLock;

namespace {

constexpr int kReadSize = 512;
constexpr int kPatience = 1000;  // milliseconds of one wait

void closeSocket(chatContext* context) {
  const std::lock_guard lock(sendLock);
  if (context->fd != -1) close(context->fd);
  context->fd = -1;
}

// Waits for input and reads some of it. False when the connection has ended.
bool receive(chatContext* context) {
  pollfd waiting{context->fd, POLLIN, 0};
  // A second without input is no error: returning true lets the event loop look at `running`
  // again.
  if (poll(&waiting, 1, kPatience) == 0) return true;
  // Making room may move the string, so the place to read to is worked out only afterwards.
  context->ibuf = sdsMakeRoomFor(context->ibuf, kReadSize);
  const ssize_t size = read(context->fd, context->ibuf + sdslen(context->ibuf), kReadSize);
  if (size > 0) {
    sdsIncrLen(context->ibuf, static_cast<int>(size));
    return true;
  }
  if (size < 0 && (errno == EAGAIN || errno == EINTR)) return true;
  if (size < 0)
    log("Error reading from the server: %s", std::strerror(errno));
  else
    log("Client closed connection: %d", context->fd);
  return false;
}

}  // namespace

chatContext* chatInit() {
  auto* context = new (zcalloc(sizeof(chatContext))) chatContext{};
  context->fd = -1;
  context->ibuf = sdsempty();
  context->obuf = sdsempty();
  return context;
}

int chatConnect(chatContext* context, const char* host, int port) {
  if (std::strlen(host) > kLongestHost) return -1;
  closeSocket(context);
  std::memset(context->host, 0, sizeof context->host);
  std::strcpy(context->host, host);
  context->port = port;
  sdsclear(context->ibuf);
  const int fd = anetTcpConnect(context->err, host, port);
  if (fd < 0) return -1;
  anetEnableTcpNoDelay(nullptr, fd);
  // A server that reads nothing must not hold up whoever sends, nor those who wait for `sendLock`.
  if (anetNonBlock(context->err, fd) != 0) {
    log("Can't set the socket in non blocking mode: %s", context->err);
    close(fd);
    return -1;
  }
  // The descriptor is published last: until then chatSend finds -1 and refuses, and the slow
  // connecting holds up no sender.
  const std::lock_guard lock(sendLock);
  sdsclear(context->obuf);
  context->fd = fd;
  return 0;
}

int chatRegisterHandler(chatContext* context, void (*handler)(void* text)) {
  context->handler = handler;
  return 0;
}

int chatEventLoop(chatContext* context) {
  context->running = 1;
  const std::string key = ServerSettings::shared().rc4Word;
  std::string text;
  // One read may bring several frames or only part of one. All complete ones are handed over
  // before the next wait, and the rest stays in `ibuf`. The text is valid only during the
  // handler's call.
  while (context->running && receive(context)) {
    while (takeFrame(context->ibuf, text, key)) context->handler(text.data());
  }
  context->running = 0;
  closeSocket(context);
  return 0;
}

int chatSend(chatContext* context, const char* text) {
  const size_t length = std::strlen(text);
  if (!context || context->fd < 0 || length > kLargestChatText) return -1;
  context->obuf = encodeFrame(context->obuf, {text, length}, ServerSettings::shared().rc4Word);
  const size_t size = sdslen(context->obuf);
  log("send data:%zu %zu", length, size);
  const bool whole = anetWrite(context->fd, context->obuf, size) == static_cast<ssize_t>(size);
  sdsclear(context->obuf);
  if (!whole) chatHangUp(context);
  return whole ? 0 : -1;
}

void chatHangUp(chatContext* context) {
  context->running = 0;
  // This wakes the reader, whose read then returns 0, but leaves the closing to it: a number
  // closed here could be given to another file while the reader still polls it.
  if (context->fd != -1) shutdown(context->fd, SHUT_RDWR);
}

int chatDisconnect(chatContext* context) {
  if (!context) return -1;
  context->running = 0;
  // Closed directly, because closeSocket would wait for the lock that the caller already holds.
  if (context->fd != -1) close(context->fd);
  sdsfree(context->ibuf);
  sdsfree(context->obuf);
  context->~chatContext();
  zfree(context);
  return 0;
}

sds chatLogin2(chatContext* context, int uid, const std::string& accessToken, int ts) {
  return sdscatprintf(sdsempty(), R"({"type":"login","uid":%d,"access_token":"%s","ts":%d})", uid,
                      accessToken.c_str(), ts);
}
