/*
 * Sends HTTP requests one after another on a worker thread and hands the answers back on the
 * thread that calls deliver(). send() files the callback in waiting_ under a new id and queues a
 * job with that id; work() takes the job from queue_ through current_ to finished_, where
 * deliver() matches it with its callback. The mutex guards the queues, current_ and stopping_,
 * while waiting_, lastId_ and held_ are used without it and must stay on the calling thread.
 */
#include "engine/system/HttpClient.h"

#include <atomic>

#include "engine/base/Clock.h"

namespace engine {
namespace {

std::atomic<size_t> requests{0};  // of all clients, until they are answered or dropped

}  // namespace

struct HttpClient::Job {
  int id;
  HttpRequest request;
  HttpTransfer transfer;
  HttpResponse response;
  bool unheard = false;
  const int64_t asked = Clock::sinceStart();

  Job(int id, HttpRequest request) : id(id), request(std::move(request)) {}
};

HttpClient& HttpClient::shared() {
  static HttpClient client;
  return client;
}

HttpClient::~HttpClient() {
  dropAll();
  {
    std::lock_guard lock(mutex_);
    stopping_ = true;
  }
  wake_.notify_all();
  if (worker_.joinable()) worker_.join();
}

void HttpClient::send(HttpRequest request, Callback<const HttpResponse&> done) {
  waiting_[++lastId_] = std::move(done);
  {
    std::lock_guard lock(mutex_);
    queue_.push_back(std::make_shared<Job>(lastId_, std::move(request)));
    ++requests;
    if (!worker_.joinable()) worker_ = std::thread(&HttpClient::work, this);
  }
  wake_.notify_one();
}

void HttpClient::dropAll() {
  waiting_.clear();
  std::lock_guard lock(mutex_);
  // The job under way is counted off here as well, so work() must skip its own decrement for it:
  // two queued and one running take off 3.
  requests -= queue_.size() + (current_ ? 1 : 0);
  queue_.clear();
  finished_.clear();
  if (current_) current_->transfer.cancelled = true;
  current_ = nullptr;
}

void HttpClient::dropAnswers() {
  waiting_.clear();
  std::lock_guard lock(mutex_);
  finished_.clear();
  for (const auto& job : queue_) job->unheard = true;
  if (current_) current_->unheard = true;
}

size_t HttpClient::answers() const {
  std::lock_guard lock(mutex_);
  return held_ ? 0 : finished_.size();
}

void HttpClient::deliver() {
  std::shared_ptr<Job> job;
  {
    std::lock_guard lock(mutex_);
    if (finished_.empty()) return;
    job = std::move(finished_.front());
    finished_.pop_front();
  }
  job->response.age = static_cast<double>(Clock::sinceStart() - job->asked) * 1e-6;
  // The entry leaves the map before its callback runs, so the callback may itself call send() or
  // dropAll().
  if (auto entry = waiting_.extract(job->id)) entry.mapped()(job->response);
}

bool HttpClient::busy() { return requests > 0; }

void HttpClient::work() {
  std::unique_lock lock(mutex_);
  while (true) {
    wake_.wait(lock, [this] { return stopping_ || !queue_.empty(); });
    if (stopping_) return;
    const std::shared_ptr<Job> job = current_ = std::move(queue_.front());
    queue_.pop_front();
    lock.unlock();
    job->response = job->transfer.run(job->request);
    lock.lock();
    if (current_ != job) continue;  // dropped meanwhile
    current_ = nullptr;
    // Three unheard jobs still queued behind a dead line take 3 off the counter, and this job 1
    // more below.
    if (!job->unheard)
      finished_.push_back(job);
    else if (job->response.status == -1)  // later requests must not wait for each of these to time out
      requests -= std::erase_if(queue_, [](const auto& queued) { return queued->unheard; });
    --requests;
  }
}

}  // namespace engine
