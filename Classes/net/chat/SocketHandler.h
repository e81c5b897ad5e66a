// The game's end of the chat: a thread keeps the connection, logs in, and lays received texts aside for the
// chat panel, which takes them once a second. All of it is called on the rendering thread; only lines may
// also be sent from the chat thread.
#pragma once

#include <string>
#include <vector>

// What the chat thread knows of the game: a copy, renewed by `connectChatServer` and `getData`.
struct ChatPlayer {
  int id = 0, allianceId = 0;  // the alliance is 0 for a player on their own
  int time = 0;                // the server's clock
  std::string name;
};
ChatPlayer ownChatPlayer();  // on the rendering thread

class SocketHandler {
 public:
  static SocketHandler* shared();

  // Returns at once; the thread connects, and again a second after each failure or end, until `disConnect`.
  // 0, or the error that kept the thread from starting. A connection that is still open ends first.
  int connectChatServer(const std::string& host, int port);
  int disConnect();                              // tells the thread to end, and gives it a second for that
  int sendChatRequest(const std::string& text);  // 0 when it was written, else -1

  // What was received since, in order; after a flood the last texts of each channel. Each is one JSON
  // document.
  std::vector<std::string> getData();
  void cleanData();

  static void giveTheServerTime();  // blocks for a second; a clock that a test holds moves on instead
  static int second;                // the milliseconds of a second in these waits; tests have fewer
};
