// Who is told or asked through an interface: null once its owner (the object that it is, or that holds it)
// has died. Whoever is fetched lives to the end of the frame, whatever the call does to him.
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
