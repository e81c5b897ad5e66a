// For tests that look for leaks: hears of each object that a `create` makes, before its `init` runs.
#pragma once

#include <functional>

namespace engine {

class Object;

void watchNewObjects(std::function<void(Object*)> watcher);  // null to stop

}  // namespace engine
