// The log: printf-style, from any thread, of any length. No secret and no typed chat goes in here.
#pragma once

#include <functional>
#include <string>

namespace engine {

[[gnu::format(printf, 1, 2)]] void log(const char* format, ...);

// The same for what the person at the machine must know: a fault, something missing.
[[gnu::format(printf, 1, 2)]] void warn(const char* format, ...);
void showLog(bool shown);  // false: only warnings are printed

// Gets every line as well, for tests and for the lists that the shell prints; null to stop.
void watchLog(std::function<void(const std::string&)> watcher);

void reportFailedCheck(const char* condition, const char* file, int line);

}  // namespace engine

// An assertion that reports and goes on; its value tells whether the condition held.
#define CHECK_THAT(condition) \
  ((condition) ? true : (::engine::reportFailedCheck(#condition, __FILE__, __LINE__), false))
