// One connection to the chat server, run by one thread; other threads may send. `sendLock` guards what both
// touch: the descriptor and the output.
#pragma once

#include <atomic>
#include <mutex>
#include <string>

#include "Classes/net/chat/ByteString.h"
#include "Classes/net/chat/Sockets.h"

constexpr size_t kLongestHost = 100;

struct chatContext {
  char host[kLongestHost + 1];
  int port;
  char err[kSocketErrorSize];   // of the last failed socket operation
  int fd;                       // -1 while closed; changes only under `sendLock`
  std::atomic<int> running;     // 1 while the read loop runs; 0 ends it
  sds ibuf;                     // received, not yet cut into frames
  sds obuf;                     // frames to write
  void (*handler)(void* text);  // gets every text received
};

extern std::mutex sendLock;

chatContext* chatInit();
int chatConnect(chatContext* context, const char* host,
                int port);  // blocks; 0, or -1 with the reason in `err`
int chatRegisterHandler(chatContext* context, void (*handler)(void* text));
int chatEventLoop(chatContext* context);  // reads until the connection ends or `running` is 0

// These three are called with `sendLock` held.
// A text that could not be written whole ends the connection: nothing may follow half a frame. 0 when it was
// written, else -1.
int chatSend(chatContext* context, const char* text);
void chatHangUp(chatContext* context);     // ends the read loop and whatever waits on the socket
int chatDisconnect(chatContext* context);  // releases the context

// The log-in in its short form, as a new byte string.
sds chatLogin2(chatContext* context, int uid, const std::string& accessToken, int ts);
