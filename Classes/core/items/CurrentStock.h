// A stock of which one instance is current: that of the base loaded last. A new one replaces it.
#pragma once

#include <json/value.h>

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"

template <class T>
class CurrentStock : public Object {
 public:
  static T* create(const Json::Value& stock) {
    current_ = RefPtr<T>::adopt(new T);
    current_->init(stock);
    return current_;
  }
  static T* shared() { return current_; }
  static T* orEmpty() { return current_ ? current_.get() : create({}); }  // for changes that must not be lost
  static void drop() { current_ = nullptr; }

 private:
  static inline RefPtr<T> current_;
};
