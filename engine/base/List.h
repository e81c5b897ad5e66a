// A list that loops may read while it changes: what a loop holds stays as it was, also when its own body adds
// and removes. Copies share their items until one of them changes. Rendering thread only.
#pragma once

#include <vector>

#include "engine/base/Object.h"

namespace engine {

template <class T>
class List {
 public:
  using value_type = T;
  using const_iterator = typename std::vector<T>::const_iterator;

  const std::vector<T>& all() const {
    static const std::vector<T> none;
    return items_ ? items_->all : none;
  }
  const_iterator begin() const { return all().begin(); }
  const_iterator end() const { return all().end(); }
  auto rbegin() const { return all().rbegin(); }
  auto rend() const { return all().rend(); }
  size_t size() const { return all().size(); }
  bool empty() const { return all().empty(); }
  const T& operator[](size_t index) const { return all()[index]; }
  const T& front() const { return all().front(); }
  const T& back() const { return all().back(); }

  std::vector<T>& change() {
    if (!items_ || items_->refCount() > 1) {
      auto own = RefPtr<Items>::adopt(new Items);
      own->all = all();
      items_ = own;
    }
    return items_->all;
  }

 private:
  struct Items : Object {
    std::vector<T> all;
  };
  RefPtr<Items> items_;
};

}  // namespace engine
