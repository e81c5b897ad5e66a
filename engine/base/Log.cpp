/*
 * Formats each line, prints it to stderr and passes it to one optional watcher. Both log and warn
 * go through tell; hiding the log stops only the printing, so the watcher hears hidden lines too.
 */
#include "engine/base/Log.h"

#include <atomic>
#include <cstdarg>
#include <cstdio>
#include <mutex>

#include "engine/base/Text.h"

namespace engine {

namespace {

// Made on first use and never deleted, so that destructors of static objects can still log while
// the process ends.
std::mutex& lock() {
  static auto* mutex = new std::mutex;
  return *mutex;
}

std::function<void(const std::string&)>& watcher() {
  static auto* function = new std::function<void(const std::string&)>;
  return *function;
}

std::atomic<bool> logShown{true};

void tell(const std::string& line, bool printed) {
  std::function<void(const std::string&)> watch;
  {
    std::lock_guard guard(lock());
    if (printed) std::fwrite((line + "\n").data(), 1, line.size() + 1, stderr);
    // Copied under the lock, so that watchLog may replace the function while the copy runs.
    watch = watcher();
  }
  if (watch) watch(line);  // unlocked: it may log
}

}  // namespace

void log(const char* format, ...) {
  va_list values;
  va_start(values, format);
  tell(formatTextList(format, values), logShown);
  va_end(values);
}

void warn(const char* format, ...) {
  va_list values;
  va_start(values, format);
  tell(formatTextList(format, values), true);
  va_end(values);
}

void showLog(bool shown) { logShown = shown; }

void watchLog(std::function<void(const std::string&)> function) {
  std::lock_guard guard(lock());
  watcher() = std::move(function);
}

void reportFailedCheck(const char* condition, const char* file, int line) {
  warn("check failed: %s (%s:%d)", condition, file, line);
}

}  // namespace engine
