#include "engine/base/Log.h"

#include <cstdarg>
#include <cstdio>
#include <mutex>

#include "engine/base/Text.h"

namespace engine {

namespace {

std::mutex& lock() {
  static auto* mutex = new std::mutex;
  return *mutex;
}

std::function<void(const std::string&)>& watcher() {
  static auto* function = new std::function<void(const std::string&)>;
  return *function;
}

}  // namespace

void log(const char* format, ...) {
  va_list values;
  va_start(values, format);
  std::string line = formatTextList(format, values);
  va_end(values);

  std::function<void(const std::string&)> watch;
  {
    std::lock_guard guard(lock());
    std::fwrite((line + "\n").data(), 1, line.size() + 1, stderr);
    watch = watcher();
  }
  if (watch) watch(line);  // unlocked: it may log
}

void watchLog(std::function<void(const std::string&)> function) {
  std::lock_guard guard(lock());
  watcher() = std::move(function);
}

void reportFailedCheck(const char* condition, const char* file, int line) {
  log("check failed: %s (%s:%d)", condition, file, line);
}

}  // namespace engine
