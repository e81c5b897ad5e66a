// UTF-8 text: characters, splitting, numbers, and placeholders filled from typed arguments.
#pragma once

#include <cstdarg>
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

std::u32string decodeUtf8(std::string_view text);  // broken bytes become U+FFFD
std::string encodeUtf8(std::u32string_view text);
size_t characterCount(std::string_view text);
std::vector<std::string> split(std::string_view text, char separator);

std::string plainNumber(int64_t number);  // its digits and nothing between them

// One value for a placeholder. Whole numbers, fractions and texts convert by themselves.
class TextValue {
 public:
  template <class T, class = std::enable_if_t<std::is_integral_v<T> || std::is_enum_v<T>>>
  TextValue(T value) : value_(static_cast<long long>(value)) {}
  TextValue(double value) : value_(value) {}
  TextValue(const char* value) : value_(std::string(value ? value : "")) {}
  TextValue(std::string value) : value_(std::move(value)) {}

  std::string shown(char kind, int precision, std::string (*wholeText)(int64_t) = plainNumber) const;
  const std::variant<long long, double, std::string>& value() const { return value_; }

 private:
  std::variant<long long, double, std::string> value_;
};

// Fills %d, %i, %u, %s, %f, %.2f, %02d, %%, %1$s … from the values; whatever the text holds, a wrong or
// missing value prints nothing and no memory is read: texts come from files that anyone may have written.
// `wholeText` writes the whole numbers, but for those of a given width, as in "%02d".
std::string fillText(std::string_view text, const std::vector<TextValue>& values,
                     std::string (*wholeText)(int64_t) = plainNumber);

// For the program's own formats ("doorLoading%d.png"): checked by the compiler, no length limit.
[[gnu::format(printf, 1, 2)]] std::string formatText(const char* format, ...);
std::string formatTextList(const char* format, va_list values);

}  // namespace engine
