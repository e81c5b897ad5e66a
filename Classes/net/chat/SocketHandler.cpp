#include "Classes/net/chat/SocketHandler.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <system_error>
#include <thread>
#include <utility>

#include "Classes/core/Json.h"
#include "Classes/core/Prelude.h"
#include "Classes/net/chat/ChatClient.h"
#include "Classes/net/chat/ChatOperations.h"
#include "Classes/net/chat/ChatProtocol.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

int SocketHandler::second = 1000;

namespace {

// One run of the chat thread. Each has a stop request of its own, so that none is taken for another's.
struct Run {
  const std::string host;
  const int port;
  const std::chrono::milliseconds second;
  std::shared_ptr<Run> previous;  // ends before this one begins

  std::mutex mutex = {};
  std::condition_variable wake = {};
  bool stopping = false, ended = false;

  void set(bool Run::*flag) {
    const std::lock_guard lock(mutex);
    this->*flag = true;
    wake.notify_all();
  }
  // Waits that long, or until the stop request; true when there is one.
  bool stopped(int seconds = 0) {
    std::unique_lock lock(mutex);
    return wake.wait_for(lock, second * seconds, [this] { return stopping; });
  }
  void awaitEnd() {
    std::unique_lock lock(mutex);
    wake.wait(lock, [this] { return ended; });
  }
};

// What was received and waits for the game, in the order of its arrival. The game comes once a second, but
// not while it sleeps, and a server may flood: of each channel only the last texts stay.
class Waiting {
 public:
  void put(std::string text) {
    const bool world = json::intAt(json::parse(text), "channel") == ChatOperations::kWorldChannel;
    const std::lock_guard lock(mutex_);
    texts_.push_back({world, std::move(text)});
    if (std::ranges::count(texts_, world, &Text::world) > kMostOfAChannel)
      texts_.erase(std::ranges::find(texts_, world, &Text::world));
  }
  std::vector<std::string> takeAll() {
    const std::lock_guard lock(mutex_);
    std::vector<std::string> all;
    for (Text& text : std::exchange(texts_, {})) all.push_back(std::move(text.text));
    return all;
  }

 private:
  static constexpr int kMostOfAChannel = 200;  // more than the chat panel shows
  struct Text {
    bool world;  // else of the alliance
    std::string text;
  };
  std::mutex mutex_;
  std::deque<Text> texts_;
};

// Never destroyed, as the chat thread may still use it while the process ends.
struct State {
  std::shared_ptr<Run> run;        // the last one
  chatContext* context = nullptr;  // guarded by `sendLock`
  Waiting received;
  std::mutex playerLock;
  ChatPlayer player;
};
State& state() {
  static auto* all = new State;
  return *all;
}

void renewPlayer() {
  ChatPlayer player = ownChatPlayer();
  const std::lock_guard lock(state().playerLock);
  state().player = std::move(player);
}

void chatCallBack(void* text) {
  std::string line = static_cast<const char*>(text);
  log("chat call back: %zu bytes", line.size());
  state().received.put(std::move(line));
}

void logIn() {
  ChatPlayer player;
  {
    const std::lock_guard lock(state().playerLock);
    player = state().player;
  }
  const int channel = player.allianceId > 0 ? player.allianceId : ChatOperations::kWorldChannel;
  SocketHandler::shared()->sendChatRequest(
      chatLoginText(channel, "login", player.id, player.name, player.time));
}

void chatThreadLoop(const std::shared_ptr<Run>& run) {
  if (run->previous) run->previous->awaitEnd();
  run->previous = nullptr;
  chatContext* context = chatInit();
  {
    const std::lock_guard lock(sendLock);
    state().context = context;
  }
  chatRegisterHandler(context, chatCallBack);
  while (!run->stopped()) {
    if (chatConnect(context, run->host.c_str(), run->port) != 0) {
      log("聊天连接失败，重新发送登陆请求，开始连接");
    } else if (!run->stopped()) {
      logIn();
      if (run->stopped(2)) break;
      log("聊天连接成功");
      chatEventLoop(context);
    }
    log("失败!!!");
    if (!run->stopped(1)) log("失败22");
  }
  log("失败333");
  log("杀死聊天线程");
  {
    const std::lock_guard lock(sendLock);
    state().context = nullptr;
    chatDisconnect(context);
  }
  run->set(&Run::ended);
}

void stopThread() {
  if (state().run) state().run->set(&Run::stopping);
  const std::lock_guard lock(sendLock);
  if (state().context) chatHangUp(state().context);
}

}  // namespace

SocketHandler* SocketHandler::shared() {
  static SocketHandler handler;
  return &handler;
}

int SocketHandler::connectChatServer(const std::string& host, int port) {
  renewPlayer();
  stopThread();
  const std::shared_ptr<Run> run(new Run{host, port, std::chrono::milliseconds(second), state().run});
  try {
    std::thread(chatThreadLoop, run).detach();
  } catch (const std::system_error& error) {
    warn("no chat thread: %s", error.what());
    return error.code().value();
  }
  state().run = run;
  return 0;
}

int SocketHandler::disConnect() {
  stopThread();
  giveTheServerTime();
  return 0;
}

void SocketHandler::giveTheServerTime() {
  const std::chrono::duration<double, std::milli> wait(second);
  engine::Clock::held() ? engine::Clock::advance(wait / std::chrono::seconds(1))
                        : std::this_thread::sleep_for(wait);
}

int SocketHandler::sendChatRequest(const std::string& text) {
  const std::lock_guard lock(sendLock);
  return chatSend(state().context, text.c_str());
}

std::vector<std::string> SocketHandler::getData() {
  renewPlayer();
  return state().received.takeAll();
}
void SocketHandler::cleanData() { state().received.takeAll(); }
