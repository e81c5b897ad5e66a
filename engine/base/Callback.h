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
  Callback(BoundMethod<T, Method> bound) : target_(bound.target) {
    // As a member of Object the same method has the same bytes whichever class it was named through.
    using Plain = typename MethodOf<Method>::template Of<Object>;
    auto method = static_cast<Plain>(static_cast<typename MethodOf<Method>::template Of<T>>(bound.method));
    static_assert(sizeof(Plain) <= sizeof(method_));
    std::memcpy(method_.data(), &method, sizeof(Plain));
    invoke_ = &invoke<T, Method>;
  }

  template <class F,
            class = std::enable_if_t<std::is_invocable_v<F, Args...> && !std::is_same_v<F, Callback>>>
  Callback(F function) {
    std::function<void(Args...)> shared(std::move(function));
    if (shared) function_ = RefPtr<Function>::adopt(new Function(std::move(shared)));
  }

  // The target, or the function with all it holds, stays alive until the call returns.
  void operator()(Args... args) const {
    if (invoke_) {
      if (RefPtr<Object> target = target_.get()) invoke_(target, method_, args...);
    } else if (RefPtr<Function> function = function_) {
      function->run(args...);
    }
  }

  explicit operator bool() const { return invoke_ ? target_.get() != nullptr : function_.get() != nullptr; }
  Object* target() const { return target_.get(); }

  // Same live target, same method; plain functions equal nothing.
  bool operator==(const Callback& other) const {
    return invoke_ && other.invoke_ && method_ == other.method_ && target_.get() &&
           target_.get() == other.target_.get();
  }

 private:
  using Bytes = std::array<unsigned char, 2 * sizeof(void*)>;

  template <class M>
  struct MethodOf;
  template <class F, class C>
  struct MethodOf<F C::*> {
    template <class T>
    using Of = F T::*;
    using Owner = C;
  };

  struct Function : Object {
    explicit Function(std::function<void(Args...)> function) : run(std::move(function)) {}
    std::function<void(Args...)> run;
  };

  template <class T, class M>
  static void invoke(Object* target, Bytes bytes, Args... args) {
    typename MethodOf<M>::template Of<Object> plain;
    std::memcpy(&plain, bytes.data(), sizeof(plain));
    auto method = static_cast<M>(static_cast<typename MethodOf<M>::template Of<T>>(plain));
    typename MethodOf<M>::Owner* owner = static_cast<T*>(target);
    if constexpr (std::is_invocable_v<M, T*, Args...>)
      (owner->*method)(args...);
    else
      (owner->*method)();
  }

  WeakPtr<Object> target_;
  Bytes method_{};
  void (*invoke_)(Object*, Bytes, Args...) = nullptr;
  RefPtr<Function> function_;
};

}  // namespace engine
