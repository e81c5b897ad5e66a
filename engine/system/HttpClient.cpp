#include "engine/system/HttpClient.h"

#include <algorithm>

namespace engine {

struct HttpClient::Job {
  int id;
  HttpRequest request;
  HttpTransfer transfer;
  HttpResponse response;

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
    if (!worker_.joinable()) worker_ = std::thread(&HttpClient::work, this);
  }
  wake_.notify_one();
}

void HttpClient::dropAll() {
  waiting_.clear();
  std::lock_guard lock(mutex_);
  queue_.clear();
  finished_.clear();
  if (current_) current_->transfer.cancelled = true;
  current_ = nullptr;
}

void HttpClient::deliver(size_t most) {
  size_t count;
  {
    std::lock_guard lock(mutex_);
    count = std::min(most, finished_.size());
  }
  // One at a time: an answer may lead to `dropAll`, and then the others must stay silent.
  while (count-- > 0) {
    std::shared_ptr<Job> job;
    {
      std::lock_guard lock(mutex_);
      if (finished_.empty()) return;
      job = std::move(finished_.front());
      finished_.pop_front();
    }
    auto entry = waiting_.extract(job->id);
    if (entry) entry.mapped()(job->response);
  }
}

bool HttpClient::busy() const {
  std::lock_guard lock(mutex_);
  return current_ || !queue_.empty();
}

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
    finished_.push_back(job);
  }
}

}  // namespace engine
