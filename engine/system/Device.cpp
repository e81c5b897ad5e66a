/*
 * Keeps two process-wide answers, the kind of device and its language, each replaceable by a
 * setter; the language is taken from the environment on first use.
 */
#include "engine/system/Device.h"

#include <cstdlib>

namespace engine {
namespace {

Device::Target currentTarget = Device::Target::Android;

// "zh" of "zh_CN.UTF-8"; machines without a language count as English.
std::string languageOfMachine() {
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(name);
    if (!value || !*value) continue;
    const std::string code = std::string(value).substr(0, 2);
    // "C", "C.UTF-8" and "POSIX" name no language; cut to two characters they read "C", "C." and
    // "PO".
    return code == "C" || code == "C." || code == "PO" ? "en" : code;
  }
  return "en";
}

std::string& currentLanguage() {
  static std::string language = languageOfMachine();
  return language;
}

}  // namespace

Device::Target Device::target() { return currentTarget; }
void Device::setTarget(Target target) { currentTarget = target; }
std::string Device::language() { return currentLanguage(); }
void Device::setLanguage(std::string code) { currentLanguage() = std::move(code); }

}  // namespace engine
