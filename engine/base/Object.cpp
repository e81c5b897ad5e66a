#include "engine/base/Object.h"

#include <vector>

#include "engine/base/ObjectWatch.h"

namespace engine {

namespace {

// Never destroyed: objects may still be made and dropped while the process ends.
std::vector<Object*>& pool() {
  static auto* objects = new std::vector<Object*>;
  return *objects;
}

std::function<void(Object*)>& watcher() {
  static auto* function = new std::function<void(Object*)>;
  return *function;
}

}  // namespace

void watchNewObjects(std::function<void(Object*)> function) { watcher() = std::move(function); }

Object::~Object() {
  if (!life_) return;
  life_->alive = false;
  unwatch(life_);
}

void Object::destroy() {
  refs_ = kDying;
  if (life_) life_->alive = false;
  delete this;
}

Object::Life* Object::watch() {
  if (!life_) life_ = new Life{.alive = refs_ < kDying / 2};
  ++life_->watchers;
  return life_;
}

void Object::unwatch(Life* life) {
  if (life && --life->watchers == 0) delete life;
}

void ReleasePool::hold(Object* fresh) {
  pool().push_back(fresh);
  if (watcher()) watcher()(fresh);
}

void ReleasePool::keep(Object* object) {
  if (!object || (!pool().empty() && pool().back() == object)) return;
  object->retain();
  pool().push_back(object);
}

void ReleasePool::drain() {
  // Objects that the destructors make live until the next frame's end.
  auto objects = std::exchange(pool(), {});
  for (Object* object : objects) object->release();
}

}  // namespace engine
