// A callback that does not outlive its target: `call(this, &Shop::buy)` is a comparable pair of a weak target
// and a method; a dead target makes it do nothing. A lambda serves where identity does not matter.
// A method may take fewer parameters than the callback carries (all or none).
#pragma once

#include <array>
#include <cstring>
#include <functional>

#include "engine/base/Object.h"

namespace engine {

template <class T, class Method>
struct BoundMethod {
  T* target;
  Method method;
};

template <class T, class Method>
BoundMethod<T, Method> call(T* target, Method method) {
  return {target, method};
}

template <class... Args>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  template <class T, class Method>
  Callback(BoundMethod<T, Method> bound) : target_(bound.target), bound_(true) {
    static_assert(sizeof(Method) <= sizeof(method_));
    std::memcpy(method_.data(), &bound.method, sizeof(Method));
    function_ = [target = bound.target, method = bound.method](Args... args) {
      if constexpr (std::is_invocable_v<Method, T*, Args...>)
        (target->*method)(args...);
      else
        (target->*method)();
    };
  }

  template <class F,
            class = std::enable_if_t<std::is_invocable_v<F, Args...> && !std::is_same_v<F, Callback>>>
  Callback(F function) : function_(std::move(function)) {}

  // The target stays alive until its method returns.
  void operator()(Args... args) const {
    if (!*this) return;
    RefPtr<Object> keep(target_.get());
    auto function = function_;
    function(args...);
  }

  explicit operator bool() const { return function_ && (!bound_ || target_.get()); }
  Object* target() const { return target_.get(); }

  // Same live target, same method; plain functions equal nothing.
  bool operator==(const Callback& other) const {
    return bound_ && other.bound_ && target_.get() && target_.get() == other.target_.get() &&
           method_ == other.method_;
  }

 private:
  WeakPtr<Object> target_;
  bool bound_ = false;
  std::array<unsigned char, 2 * sizeof(void*)> method_{};
  std::function<void(Args...)> function_;
};

}  // namespace engine
