// A singleton that may be asked for while it is being made: the pointer is set before `init` runs.
// `static Shop* shared() { return Singleton<Shop>::get(); }`
#pragma once

namespace engine {

template <class T>
class Singleton {
 public:
  static T* get() {
    if (!instance_) {
      instance_ = new T;
      if constexpr (requires { instance_->init(); }) instance_->init();
    }
    return instance_;
  }
  static T* existing() { return instance_; }

  // Names another object, or none, as the one instance; who makes and ends it decides.
  static void set(T* instance) { instance_ = instance; }

 private:
  static inline T* instance_ = nullptr;
};

}  // namespace engine
