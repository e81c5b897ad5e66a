// Pointer to the one open window of a kind: set by the window's `init`, empty once that window has gone.
#pragma once

#include "engine/scene/Node.h"

template <class T>
class OpenWindow {
 public:
  static T* shared() { return window_ && !window_->discarded() ? window_.get() : nullptr; }
  static void set(T* window) { window_ = window; }
  static void clear(T* window) {
    if (window_.get() == window) window_ = nullptr;
  }

 private:
  static inline engine::WeakPtr<T> window_;
};
