// Asynchronous HTTP: one worker, requests in order of sending, answers on the rendering thread.
#pragma once

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/base/Callback.h"
#include "engine/system/HttpTransfer.h"

namespace engine {

class HttpClient {
 public:
  static HttpClient& shared();
  ~HttpClient();

  void send(HttpRequest request, Callback<const HttpResponse&> done);
  void dropAll();  // requests that are queued or under way, and answers that wait to be delivered
  // Nobody hears of the answers, but the requests still go out, until one of them finds the line dead.
  void dropAnswers();

  size_t answers() const;  // how many wait to be delivered
  void deliver();          // the oldest answer; the director does so in each frame that is not paused
  void hold(bool held) { held_ = held; }              // for tests: no answer counts as come
  bool awaited() const { return !waiting_.empty(); }  // some answer has not been delivered yet
  // A request of any client is queued or under way; answers that wait to be delivered don't count.
  static bool busy();

 private:
  struct Job;
  void work();

  // Callbacks know their targets, so they stay on the rendering thread; the worker sees plain jobs.
  std::map<int, Callback<const HttpResponse&>> waiting_;
  int lastId_ = 0;
  bool held_ = false;

  mutable std::mutex mutex_;
  std::condition_variable wake_;
  std::deque<std::shared_ptr<Job>> queue_, finished_;
  std::shared_ptr<Job> current_;
  bool stopping_ = false;
  std::thread worker_;
};

}  // namespace engine
