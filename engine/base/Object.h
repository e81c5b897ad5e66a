// Reference-counted base of nodes and plain objects, and the pointers to them. Rendering thread only.
// RefPtr owns, WeakPtr knows and turns null when the object dies, raw pointers are for parameters and locals.
#pragma once

#include <cstddef>
#include <type_traits>
#include <utility>

namespace engine {

class Object {
 public:
  Object() = default;
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;
  virtual ~Object();

  int refCount() const { return refs_; }

 private:
  template <class T>
  friend class RefPtr;
  template <class T>
  friend class WeakPtr;
  friend class ReleasePool;

  // Outlives the object while weak pointers look at it.
  struct Life {
    bool alive = true;
    int watchers = 1;  // the object itself is one
  };

  // Counted on top of the references while the destructors run, so that nothing can end the object twice.
  static constexpr int kDying = 1 << 30;

  void retain() { ++refs_; }
  void release() {
    if (--refs_ == 0) destroy();
  }
  void destroy();
  Life* watch();
  static void unwatch(Life* life);

  int refs_ = 1;
  Life* life_ = nullptr;
};

// Owning pointer.
template <class T>
class RefPtr {
 public:
  RefPtr() = default;
  RefPtr(std::nullptr_t) {}
  RefPtr(T* object) : object_(object) { retain(); }
  RefPtr(const RefPtr& other) : RefPtr(other.object_) {}
  RefPtr(RefPtr&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  RefPtr(const RefPtr<U>& other) : RefPtr(other.get()) {}
  ~RefPtr() { drop(object_); }

  RefPtr& operator=(RefPtr other) noexcept {
    std::swap(object_, other.object_);
    return *this;
  }

  // Takes over the count that `new` gave the object.
  static RefPtr adopt(T* fresh) {
    RefPtr result;
    result.object_ = fresh;
    return result;
  }

  T* get() const { return object_; }
  operator T*() const { return object_; }
  T* operator->() const { return object_; }
  T& operator*() const { return *object_; }

 private:
  void retain() {
    if (object_) static_cast<Object*>(object_)->retain();
  }
  static void drop(T* object) {
    if (object) static_cast<Object*>(object)->release();
  }

  T* object_ = nullptr;
};

// Knows an object without keeping it alive.
template <class T>
class WeakPtr {
 public:
  WeakPtr() = default;
  WeakPtr(std::nullptr_t) {}
  WeakPtr(T* object) : object_(object), life_(object ? static_cast<Object*>(object)->watch() : nullptr) {}
  WeakPtr(const RefPtr<T>& object) : WeakPtr(object.get()) {}
  WeakPtr(const WeakPtr& other) : WeakPtr(other.get()) {}
  WeakPtr(WeakPtr&& other) noexcept
      : object_(std::exchange(other.object_, nullptr)), life_(std::exchange(other.life_, nullptr)) {}
  ~WeakPtr() { Object::unwatch(life_); }

  WeakPtr& operator=(WeakPtr other) noexcept {
    std::swap(object_, other.object_);
    std::swap(life_, other.life_);
    return *this;
  }

  T* get() const { return life_ && life_->alive ? object_ : nullptr; }
  operator T*() const { return get(); }
  T* operator->() const { return get(); }

 private:
  T* object_ = nullptr;
  Object::Life* life_ = nullptr;
};

// Holds objects until the end of the frame: fresh ones, so that a caller has time to keep them, and those
// whose code may still be running when their owner lets go of them.
class ReleasePool {
 public:
  template <class T>
  static T* add(T* fresh) {
    hold(fresh);
    return fresh;
  }
  static void keep(Object* object);  // although everybody else lets go of it
  // Called by the director after every frame.
  static void drain();

 private:
  static void hold(Object* fresh);
};

// What every static `create` does: makes the object and runs its `init`; null when that says false.
template <class T, class... Args>
T* make(Args&&... args) {
  T* object = ReleasePool::add(new T);
  return object->init(std::forward<Args>(args)...) ? object : nullptr;
}

// A plain `static T* create(...)` that passes its arguments to `init`.
#define CREATE(T)                                        \
  template <class... Args>                               \
  static T* create(Args&&... args) {                     \
    return engine::make<T>(std::forward<Args>(args)...); \
  }

}  // namespace engine
