// A locked queue by which another thread hands plain data to the rendering thread.
#pragma once

#include <mutex>
#include <utility>
#include <vector>

namespace engine {

template <class T>
class Inbox {
 public:
  void put(T item) {
    std::lock_guard lock(mutex_);
    items_.push_back(std::move(item));
  }
  std::vector<T> takeAll() {
    std::lock_guard lock(mutex_);
    return std::exchange(items_, {});
  }

 private:
  std::mutex mutex_;
  std::vector<T> items_;
};

}  // namespace engine
