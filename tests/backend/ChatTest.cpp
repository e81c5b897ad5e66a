/*
 * Tests the chat server through plain TCP sockets. A ChatClient packs JSON documents into frames
 * with the word both sides know, and takes the answers out of a buffer one frame at a time. A
 * connection must log in with the token before it hears anything. Since documents are heard in the
 * order in which they came, a test that expects a certain one next also shows that nothing else
 * arrived before it.
 */
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

#include "backend/Backend.h"
#include "backend/Json.h"
#include "tests/backend/Client.h"

using backend::at;
using backend::Backend;
using backend::toInt;
using backend::toText;

namespace {

// Owns one connection from construction to destruction. It cannot be copied, as both copies would
// close the same socket. A failed connect does not throw but leaves `connected` false.
class ChatClient {
 public:
  explicit ChatClient(const Backend& server) {
    tables_.load("content/settings.json");
    socket_ = socket(AF_INET, SOCK_STREAM, 0);
    // After ten seconds of silence a receive gives up, so that a line that does not come fails the
    // test instead of hanging it.
    const timeval patience{10, 0};
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<uint16_t>(server.chatPort()));
    connected = connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0;
  }
  ~ChatClient() { close(socket_); }
  ChatClient(const ChatClient&) = delete;

  void send(const std::string& text, size_t piece = SIZE_MAX) {
    const std::string frame = backend::encodeFrame(tables_.word("rc4Word"), text);
    // The step is cut to what is left: 10 bytes in pieces of 4 go out as 4, 4 and 2. It also keeps
    // the default piece, SIZE_MAX, from overflowing `at`.
    for (size_t at = 0; at < frame.size(); at += std::min(piece, frame.size() - at)) {
      backend::sendAll(socket_, frame.substr(at, piece));
    }
  }

  void logIn(int channel, const char* name, const char* type = "login") {
    Json::Value line;
    line["access_token"] = tables_.word("chatToken");
    line["channel"] = channel;
    line["nickname"] = name;
    line["type"] = type;
    send(backend::compact(line));
  }

  // Carries neither token nor name; the server has to know the speaker from the log-in on this
  // connection.
  void say(int channel, const std::string& message, size_t piece = SIZE_MAX) {
    Json::Value line;
    line["type"] = "chat";
    line["channel"] = channel;
    line["content"]["message"] = message;
    send(backend::compact(line), piece);
  }

  // The next document; null when the server hung up or says nothing.
  Json::Value hear() {
    std::string text;
    // TCP keeps no borders between documents. One receive may bring half a frame or several, so
    // what is left over stays in buffer_ for the next call.
    while (!backend::takeFrame(tables_.word("rc4Word"), buffer_, text)) {
      if (!backend::receiveSome(socket_, buffer_)) return Json::Value();
    }
    Json::Value line;
    backend::parse(text, line);
    return line;
  }
  std::string hearMessage() { return toText(at(hear(), "content", "message")); }

  bool connected = false;

 private:
  backend::Tables tables_;
  int socket_;
  std::string buffer_;
};

}  // namespace

TEST(Chat, twoPlayersTalkInTheWorldAndInTheirAlliances) {
  Backend server;
  ChatClient ada(server), bert(server);
  ada.logIn(1, "Ada");
  EXPECT_EQ(toText(at(ada.hear(), "nickname")), "Ada");
  bert.logIn(57, "Bert");
  const Json::Value echo = bert.hear();
  EXPECT_EQ(toText(at(echo, "type")), "login");
  // The echo must not hand the token on.
  EXPECT_TRUE(at(echo, "access_token").isNull());

  ada.say(1, "hello");
  EXPECT_EQ(ada.hearMessage(), "hello");
  EXPECT_EQ(bert.hearMessage(), "hello");

  // An alliance's line stays in the alliance; the largest line, byte by byte, arrives whole.
  const std::string longLine(8000, 'x');
  bert.say(57, "ours");
  // Sent after "ours", yet it is the next thing Ada hears: the alliance's line has passed her by.
  bert.say(1, longLine, 1);
  EXPECT_EQ(bert.hearMessage(), "ours");
  EXPECT_EQ(ada.hearMessage(), longLine);

  ada.logIn(1, "Ada", "quit");
  EXPECT_EQ(toText(at(ada.hear(), "type")), "quit");
  EXPECT_EQ(bert.hearMessage(), longLine);
  EXPECT_EQ(toText(at(bert.hear(), "type")), "quit");
  // Bert logged in to channel 57 but is counted in channel 1 too, the one that all hear.
  EXPECT_EQ(server.chat().clients(1), 1u);
}

TEST(Chat, withoutTheTokenNothingIsHeard) {
  Backend server;
  ChatClient stranger(server), ada(server);
  stranger.send(R"({"type":"login","channel":1,"access_token":"guess"})");
  stranger.say(1, "let me in");
  stranger.send("garbage");
  ada.logIn(1, "Ada");
  // Her echo proves only that her own line was handled. The stranger's lines come over another
  // connection and may lag behind, hence the wait.
  ada.hear();
  while (server.chat().received().size() < 3) usleep(1000);
  server.sendChatLine(1, 7, "Cleo", "hi");
  EXPECT_EQ(ada.hearMessage(), "hi");
  EXPECT_EQ(server.chat().clients(1), 1u);
}

TEST(Chat, restartsOnTheSamePort) {
  Backend server;
  ChatClient ada(server);
  ada.logIn(1, "Ada");
  ada.hear();
  // Closing also ends the connections that exist, so Ada hears null, and a new client cannot
  // connect until the chat is open again.
  server.chat().close();
  EXPECT_TRUE(ada.hear().isNull());
  EXPECT_FALSE(ChatClient(server).connected);
  server.chat().open();
  ChatClient again(server);
  again.logIn(1, "Ada");
  EXPECT_EQ(toText(at(again.hear(), "type")), "login");
}

TEST(Chat, openAndCloseInQuickTurn) {
  Backend server;
  // These clients leave without reading their echo, so the server meets connections that end while
  // it may still be answering.
  for (int i = 0; i < 200; ++i) {
    ChatClient client(server);
    client.logIn(1, "Ada");
  }
  ChatClient last(server);
  last.logIn(1, "Ada");
  EXPECT_FALSE(last.hear().isNull());
}

TEST(Chat, whatANeighbourSaidAtTheLogInWaitsForTheChat) {
  Backend server;
  // The order matters: the neighbours take their turn and the player logs in to the game while no
  // chat connection exists. What was said must be kept, and follows the echo of the chat log-in.
  server.askNeighboursTurn();
  Client(server).logIn();
  ChatClient ada(server);
  ada.logIn(1, "ada");
  EXPECT_EQ(toText(at(ada.hear(), "type")), "login");
  EXPECT_NE(ada.hearMessage(), "");
}
