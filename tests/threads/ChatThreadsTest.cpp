// The chat's connection against the stand-in server, built with the thread sanitizer. A "second" lasts 10 ms.
#include <dirent.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <thread>

#include "Classes/core/Json.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/net/chat/ChatClient.h"
#include "Classes/net/chat/ChatProtocol.h"
#include "Classes/net/chat/CountedMemory.h"
#include "Classes/net/chat/SocketHandler.h"
#include "backend/Chat.h"
#include "engine/base/Log.h"

namespace {

ChatPlayer player;  // only ever touched by the test's thread, as the game is by the rendering thread

// How many threads or open files the process has.
size_t countIn(const char* folder) {
  // The count includes "." and "..", and for open files the descriptor of this very directory.
  // These extras are the same each time, so compare two counts and do not read one as an exact
  // number.
  size_t count = 0;
  DIR* directory = opendir(folder);
  while (readdir(directory)) ++count;
  closedir(directory);
  return count;
}

template <class Condition>
bool soon(Condition condition) {
  // 20000 tries with 1 ms of sleep between them wait for 20 seconds or a little more. The
  // condition runs again on each try, so it may gather results as it goes, as in hear.
  for (int patience = 20000; patience > 0; --patience) {
    if (condition()) return true;
    usleep(1000);
  }
  return false;
}

class ChatThreads : public testing::Test {
 protected:
  void SetUp() override {
    ServerSettings& settings = ServerSettings::shared();
    settings.rc4Word = "secret";
    settings.chatToken = "token";
    SocketHandler::second = 10;
    // These four values return in the log-in line as uid, channel, ts and nickname.
    player = {7, 57, 1000, "Ada"};
    ASSERT_TRUE(server.open());
  }
  // The client is one object shared by all the tests here, so its connection and unread texts
  // would reach the next one. It disconnects first, because a live connection could add texts
  // after the cleaning.
  void TearDown() override {
    chat.disConnect();
    chat.cleanData();
  }

  void connect() { ASSERT_EQ(chat.connectChatServer("127.0.0.1", server.port()), 0); }
  // A connect that returns 0 does not yet mean that the server has handled the log-in; tests wait
  // here before they broadcast, or the text could find no client on the channel.
  bool online(int64_t channel) {
    return soon([&] { return server.clients(channel) == 1; });
  }
  // Waits for that many texts.
  std::vector<std::string> hear(size_t count) {
    // getData hands each text out once, so they are gathered over several calls. The result may
    // hold more than count, or fewer when the time runs out, so callers check what they need.
    std::vector<std::string> all;
    soon([&] {
      for (std::string& text : chat.getData()) all.push_back(std::move(text));
      return all.size() >= count;
    });
    return all;
  }

  backend::ChatServer server{"secret", "token"};
  SocketHandler& chat = *SocketHandler::shared();
};

}  // namespace

// Outside the unnamed namespace, so that other source files can link to it. It returns a copy of
// the player as he is at the moment of the call.
ChatPlayer ownChatPlayer() { return player; }

TEST_F(ChatThreads, logInAndHandTextsOver) {
  connect();
  ASSERT_TRUE(online(57));
  const Json::Value login = server.received().front();
  EXPECT_EQ(json::compact(login),
            R"({"access_token":"token","channel":57,"nickname":"Ada","ts":1000,"type":"login","uid":7})"
            "\n");
  const std::string largest(kLargestChatText, 'x');
  server.broadcast(57, "ours");
  server.broadcast(1, "world", 1);
  server.broadcast(57, largest, 1);
  const std::vector<std::string> heard = hear(4);  // the log-in's echo first
  ASSERT_EQ(heard.size(), 4u);
  EXPECT_EQ(heard[1], "ours");
  EXPECT_EQ(heard[2], "world");
  EXPECT_EQ(heard[3], largest);
  EXPECT_TRUE(chat.getData().empty());

  // One byte above the limit is refused, but the connection survives: the next line is sent and
  // comes back.
  EXPECT_EQ(chat.sendChatRequest(std::string(kLargestChatText + 1, 'x')), -1);
  const std::string line = R"({"channel":57,"type":"chat","text":")" + std::string(8000, 'y') + "\"}";
  EXPECT_EQ(chat.sendChatRequest(line), 0);
  EXPECT_EQ(hear(1), std::vector<std::string>{line});
}

// While the game sleeps, nobody takes the texts.
TEST_F(ChatThreads, keepTheLastOfEachChannelFromAFlood) {
  const auto line = [](int channel, int number) {
    return R"({"channel":)" + std::to_string(channel) + R"(,"number":)" + std::to_string(number) + "}";
  };
  connect();
  ASSERT_TRUE(online(57));
  hear(1);  // the log-in's echo
  // Static, so that a thread still inside the log callback does not touch a variable that is gone.
  // It therefore has to be set to 0 by hand.
  static std::atomic<int> received;
  received = 0;
  engine::watchLog([](const std::string& line) { received += line.starts_with("chat call back"); });
  std::vector<std::string> ours;
  for (int i = 0; i < 20; ++i) server.broadcast(57, ours.emplace_back(line(57, i)));
  constexpr int kFlood = 5000;
  for (int i = 0; i < kFlood; ++i) server.broadcast(1, line(1, i));
  server.broadcast(57, ours.emplace_back(line(57, 20)));
  // 5000 texts of channel 1 and 21 of channel 57, so 5021 lines in the log.
  ASSERT_TRUE(soon([&] { return received == kFlood + std::ssize(ours); }));
  engine::watchLog(nullptr);
  usleep(100'000);  // the last one is laid aside after its line in the log
  std::vector<std::string> heard = chat.getData();
  // Most of the flood has to be thrown away, but all 21 texts of channel 57 must survive in their
  // order, and the newest text of channel 1 with them.
  EXPECT_LT(heard.size(), 500u);
  ASSERT_GT(heard.size(), ours.size());
  EXPECT_EQ(heard.back(), ours.back());
  EXPECT_EQ(heard[heard.size() - 2], line(1, kFlood - 1));
  std::erase_if(heard, [](const std::string& text) { return text.starts_with(R"({"channel":1,)"); });
  EXPECT_EQ(heard, ours);
}

TEST_F(ChatThreads, comeBackAfterTheServerRestartsOnTheChannelOfThatMoment) {
  connect();
  ASSERT_TRUE(online(57));
  server.broadcast(57, "before");
  // The length is given because the text contains zero bytes, at which a plain literal would end.
  // The client is left waiting for the rest of a frame, and must forget that beginning when it
  // connects again.
  server.sendRaw(std::string("*\xff\x00\x03\x00 half a frame", 18));
  EXPECT_EQ(hear(2).back(), "before");
  // Changed while the old connection still stands on channel 57; without an alliance the next
  // log-in has to arrive on channel 1.
  player.allianceId = 0;
  chat.getData();
  server.close();
  EXPECT_TRUE(soon([&] { return chat.sendChatRequest("{}") == -1; }));
  // With a second of 10 ms, these 50 ms are five seconds to the client.
  usleep(50000);  // some attempts in vain
  ASSERT_TRUE(server.open());
  ASSERT_TRUE(online(1));
  EXPECT_EQ(server.clients(57), 0u);
  server.broadcast(1, "after");
  EXPECT_EQ(hear(2).back(), "after");
}

TEST_F(ChatThreads, openAndCloseInQuickTurnAHundredTimes) {
  connect();
  ASSERT_TRUE(online(57));
  chat.disConnect();
  server.close();  // so that only the client's threads and files are counted
  // Connections are taken down in the background, so the counts below wait until the chat's memory
  // is all given back.
  ASSERT_TRUE(soon([] { return zmalloc_used_memory() == 0; }));
  const size_t files = countIn("/proc/self/fd");
  const size_t threads = countIn("/proc/self/task");
  ASSERT_TRUE(server.open());
  SocketHandler::second = 1;
  for (int i = 0; i < 100; ++i) {
    player.id = i;
    connect();
    // The pauses grow from 0 to 4950 microseconds, so that the connection is cut at different
    // stages of its making.
    if (i % 3 == 0) usleep(i * 50);
    if (i % 4 == 0) chat.sendChatRequest("{}");
    if (i % 5) chat.disConnect();  // else the next one replaces it
  }
  // The rounds above used 0 to 99, so this id marks the log-in of the last connection.
  player.id = 1000;
  connect();
  // Lines of the connections before may still come after it.
  ASSERT_TRUE(soon([&] {
    return std::ranges::any_of(server.received(),
                               [](const Json::Value& line) { return json::intAt(line, "uid") == 1000; });
  }));
  ASSERT_TRUE(online(57));
  server.broadcast(57, "still here");
  EXPECT_TRUE(soon([&] {
    const auto heard = chat.getData();
    return std::find(heard.begin(), heard.end(), "still here") != heard.end();
  }));
  chat.disConnect();
  // The server was closed when the first counts were taken, so it has to be closed for these too.
  server.close();
  EXPECT_TRUE(soon([&] { return countIn("/proc/self/task") <= threads; }));
  EXPECT_TRUE(soon([&] { return countIn("/proc/self/fd") <= files; }));
  EXPECT_EQ(zmalloc_used_memory(), 0u);
}

TEST_F(ChatThreads, serveTwoClientsThatTalkAtOnce) {
  connect();
  ASSERT_TRUE(online(57));
  // The second client runs on its own context; both send while they receive.
  static std::atomic<int> heard;
  heard = 0;
  chatContext* bert = chatInit();
  ASSERT_EQ(chatConnect(bert, "127.0.0.1", server.port()), 0);
  chatRegisterHandler(bert, [](void* text) {
    heard += json::textAt(json::parse(static_cast<char*>(text)), "type") == "chat";
  });
  const auto say = [&](const std::string& text) {
    // The test's thread and the talking one both send through bert, so sending and hanging up take
    // turns under this lock.
    const std::lock_guard lock(sendLock);
    return chatSend(bert, text.c_str());
  };
  ASSERT_EQ(say(chatLoginText(57, "login", 8, "Bert", 1000)), 0);
  std::thread reading([&] { chatEventLoop(bert); });
  ASSERT_TRUE(soon([&] { return server.clients(57) == 2; }));
  std::thread talking([&] {
    for (int i = 0; i < 100; ++i) say(R"({"channel":57,"type":"chat","from":"Bert"})");
  });
  for (int i = 0; i < 100; ++i) chat.sendChatRequest(R"({"channel":1,"type":"chat","from":"Ada"})");
  talking.join();
  // Bert hears his own 100 lines and Ada's 100. Log-in echoes have another type and do not count.
  EXPECT_TRUE(soon([&] { return heard == 200; }));
  // The 200 chat lines and Ada's own log-in echo make 201; Bert's log-in may add one more.
  EXPECT_GE(hear(202).size(), 201u);

  {
    const std::lock_guard lock(sendLock);
    // Hanging up makes chatEventLoop return, without which the join below would not end.
    // chatDisconnect has to wait for that join, since the reading thread uses the context until
    // then.
    chatHangUp(bert);
  }
  reading.join();
  EXPECT_EQ(say("{}"), -1);
  EXPECT_EQ(chatDisconnect(bert), 0);
}

// A server that stops reading: the frame that no longer fits ends the connection, and the next one is whole.
TEST_F(ChatThreads, neverGoOnInTheMiddleOfAFrame) {
  char error[kSocketErrorSize];
  int port = 0;
  // Port 0 lets the system choose a free one, which anetSockName then reads back.
  const int deaf = anetTcpServer(error, 0, "127.0.0.1");
  anetSockName(deaf, nullptr, &port);
  chat.connectChatServer("127.0.0.1", port);
  const int first = anetTcpAccept(error, deaf, nullptr, nullptr);
  const std::string line(kLargestChatText, 'x');
  ASSERT_TRUE(soon([&] { return chat.sendChatRequest(line) == 0; }));
  // Nobody reads at the other end, so the socket's buffers fill until a frame does not fit. The
  // limit of 10000 ends the loop should sending never fail.
  int sent = 0;
  while (chat.sendChatRequest(line) == 0 && sent < 10000) ++sent;
  EXPECT_GT(sent, 0);
  EXPECT_LT(sent, 10000);
  EXPECT_EQ(chat.sendChatRequest(line), -1);
  const int second = anetTcpAccept(error, deaf, nullptr, nullptr);  // made anew
  char start[2];
  EXPECT_EQ(anetRead(second, start, 2), 2);
  // A frame begins with '*'. The rest of the frame that was cut off would show up here as 'x'.
  EXPECT_EQ(start[0], '*');
  close(first);
  close(second);
  close(deaf);
}

TEST_F(ChatThreads, logNoTypedTextAndNoToken) {
  static std::mutex lock;
  static std::string all;
  engine::watchLog([](const std::string& line) {
    const std::lock_guard guard(lock);
    all += line;
  });
  connect();
  ASSERT_TRUE(online(57));
  EXPECT_EQ(chat.sendChatRequest(R"({"channel":57,"type":"chat","text":"my secret"})"), 0);
  hear(2);
  // Disconnected before the callback is removed, so that the lines logged while closing are
  // searched as well.
  chat.disConnect();
  engine::watchLog(nullptr);
  const std::lock_guard guard(lock);
  // Without this, a log that was not captured at all would pass the two searches below.
  EXPECT_NE(all, "");
  // "secret" is both the cipher word from SetUp and part of the typed text, so one search covers
  // the two.
  EXPECT_EQ(all.find("secret"), std::string::npos);
  EXPECT_EQ(all.find("token"), std::string::npos);
}
