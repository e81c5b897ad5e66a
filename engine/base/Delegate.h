// A pointer to somebody who is told or asked through an interface. It turns null once the owner (the object
// that has the interface, or holds what has it) dies. After `get` the owner lives to the end of the frame,
// whatever the call does to him.
#pragma once

#include "engine/base/Object.h"

namespace engine {

template <class Interface>
class Delegate {
 public:
  Delegate() = default;
  Delegate(Interface* delegate, Object* owner) : delegate_(delegate), owner_(owner) {}

  Interface* get() const {
    if (!delegate_ || !owner_) return nullptr;
    ReleasePool::keep(owner_);
    return delegate_;
  }

 private:
  Interface* delegate_ = nullptr;
  WeakPtr<Object> owner_;
};

}  // namespace engine
