// What the device tells of itself: its kind and its language.
#pragma once

#include <string>

namespace engine {

class Device {
 public:
  enum class Target { Android, Phone, Tablet };

  static Target target();                // the desktop reports itself as Android
  static void setTarget(Target target);  // by tests
  static std::string language();         // "en", "zh", "ko", "ar", "ja", "ru", …
  static void setLanguage(std::string code);
};

}  // namespace engine
