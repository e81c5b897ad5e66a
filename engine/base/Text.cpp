/*
 * Turns UTF-8 into code points and back, splits text and fills placeholders from typed values.
 * Decoding and counting share nextCharacter, so they agree on the length of broken text. fillText
 * reads a placeholder with readPlaceholder, has TextValue::shown write the value and pads the
 * result; the text itself is not handed to printf as a format.
 */
#include "engine/base/Text.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdarg>
#include <cstdio>

namespace engine {

namespace {

constexpr char32_t kBroken = 0xFFFD;

// Takes one character off the text; a broken byte counts as one.
char32_t nextCharacter(std::string_view text, size_t& at) {
  auto byte = [&](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
  unsigned first = byte(at++);
  if (first < 0x80) return first;
  // C0 and C1 could only begin overlong forms and F5 upwards lies beyond U+10FFFF, so these count
  // as broken, as does a stray continuation byte.
  int more = first >= 0xC2 && first < 0xE0   ? 1
             : first >= 0xE0 && first < 0xF0 ? 2
             : first >= 0xF0 && first < 0xF5 ? 3
                                             : 0;
  if (!more) return kBroken;
  // Keeps the payload bits of the first byte. For E2 82 AC that is 2, and the next two bytes make
  // it 0x82 and then 0x20AC, the euro sign.
  char32_t character = first & (0x3F >> more);
  for (int i = 0; i < more; ++i) {
    // Past the end byte() gives 0, which fails here as well. Only the first byte has been taken by
    // then, so the next call starts right behind it and swallows no good character.
    if ((byte(at + i) & 0xC0) != 0x80) return kBroken;
    character = character << 6 | (byte(at + i) & 0x3F);
  }
  // Indexed by the number of continuation bytes; a smaller value is an overlong form, such as E0
  // 80 80 for zero.
  constexpr char32_t kSmallest[] = {0, 0x80, 0x800, 0x10000};
  bool surrogate = character >= 0xD800 && character < 0xE000;
  if (character < kSmallest[more] || character > 0x10FFFF || surrogate) return kBroken;
  at += more;
  return character;
}

void append(std::string& text, char32_t c) {
  // Surrogates and values beyond Unicode have no UTF-8 form.
  if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = kBroken;
  auto put = [&](char32_t byte) { text.push_back(static_cast<char>(byte)); };
  if (c < 0x80) return put(c);
  if (c < 0x800) {
    put(0xC0 | c >> 6);
  } else {
    if (c < 0x10000) {
      put(0xE0 | c >> 12);
    } else {
      put(0xF0 | c >> 18);
      put(0x80 | (c >> 12 & 0x3F));
    }
    put(0x80 | (c >> 6 & 0x3F));
  }
  put(0x80 | (c & 0x3F));
}

// One placeholder: %[number$][0-][width][.precision][lhz]kind
struct Placeholder {
  size_t number = 0;  // counted from 1; 0 = the next one
  bool zeros = false, left = false;
  // A precision of -1 means that none was given, while 0 is a real one.
  int width = 0, precision = -1;
  char kind = 0;
  size_t length = 0;  // in the text, the percent sign included; 0 = just a percent sign
};

Placeholder readPlaceholder(std::string_view text, size_t start) {
  Placeholder found;
  size_t at = start + 1;
  auto peek = [&] { return at < text.size() ? text[at] : '\0'; };
  auto number = [&] {
    int value = 0;
    // Capped at 99, so that a long run of digits neither overflows nor asks for huge padding; the
    // run is still read to its end.
    for (; std::isdigit(static_cast<unsigned char>(peek())); ++at)
      value = std::min(value * 10 + (peek() - '0'), 99);
    return value;
  };

  // Digits may be a position or a width, and only the dollar sign tells. In "%2$s" the 2 is the
  // position; in "%02d" reading goes back, so that the zero is seen as a flag.
  size_t digits = at;
  int position = number();
  if (position > 0 && peek() == '$') {
    ++at;
    found.number = static_cast<size_t>(position);
  } else {
    at = digits;
  }
  for (; peek() == '0' || peek() == '-'; ++at) (peek() == '0' ? found.zeros : found.left) = true;
  found.width = number();
  if (peek() == '.') {
    ++at;
    found.precision = number();
  }
  while (peek() == 'l' || peek() == 'h' || peek() == 'z') ++at;
  // With length still 0, fillText prints the percent sign and goes on with the next character as
  // plain text.
  if (!peek() || std::string_view("diusf").find(peek()) == std::string_view::npos) return found;
  found.kind = peek();
  found.length = at + 1 - start;
  return found;
}

std::string padded(std::string shown, const Placeholder& how) {
  size_t width = static_cast<size_t>(how.width);
  // An empty result stays empty, so that a value of the wrong type doesn't leave blanks. The width
  // counts bytes, not characters.
  if (shown.empty() || shown.size() >= width) return shown;
  size_t missing = width - shown.size();
  if (how.left) return shown + std::string(missing, ' ');
  bool zeros = how.zeros && how.kind != 's';
  // Zeros go behind the minus sign: -5 becomes "-005" with "%04d". Texts are filled with spaces
  // even if the zero flag is set.
  return shown.insert(zeros && shown[0] == '-' ? 1 : 0, missing, zeros ? '0' : ' ');
}

}  // namespace

std::u32string decodeUtf8(std::string_view text) {
  std::u32string result;
  result.reserve(text.size());
  for (size_t at = 0; at < text.size();) result.push_back(nextCharacter(text, at));
  return result;
}

std::string encodeUtf8(std::u32string_view text) {
  std::string result;
  result.reserve(text.size());
  for (char32_t c : text) append(result, c);
  return result;
}

size_t characterCount(std::string_view text) {
  size_t count = 0;
  for (size_t at = 0; at < text.size(); ++count) nextCharacter(text, at);
  return count;
}

std::vector<std::string> split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  // Gives one part more than there are separators: an empty text yields one empty part, "a,"
  // yields "a" and an empty one.
  for (size_t at = 0;;) {
    size_t end = text.find(separator, at);
    parts.emplace_back(text.substr(at, end == std::string_view::npos ? end : end - at));
    if (end == std::string_view::npos) return parts;
    at = end + 1;
  }
}

std::string plainNumber(int64_t number) { return std::to_string(number); }

std::string TextValue::shown(char kind, int precision, std::string (*wholeText)(int64_t)) const {
  const auto* whole = std::get_if<long long>(&value_);
  const auto* fraction = std::get_if<double>(&value_);
  if (kind == 's') {
    if (whole) return wholeText(*whole);
    if (fraction) return formatText("%g", *fraction);
    return std::get<std::string>(value_);
  }
  if (!whole && !fraction) return "";  // a text where a number belongs
  if (kind == 'f')
    return formatText("%.*f", precision < 0 ? 6 : precision, whole ? static_cast<double>(*whole) : *fraction);
  if (whole) return wholeText(*whole);
  // Cut towards zero, so 2.9 shows as 2; infinity and NaN show nothing.
  return std::isfinite(*fraction) ? formatText("%.0f", std::trunc(*fraction)) : "";
}

std::string fillText(std::string_view text, const std::vector<TextValue>& values,
                     std::string (*wholeText)(int64_t)) {
  std::string result;
  size_t next = 0;
  for (size_t at = 0; at < text.size();) {
    if (text[at] != '%') {
      result.push_back(text[at++]);
    } else if (text.substr(at, 2) == "%%") {
      result.push_back('%');
      at += 2;
    } else if (Placeholder found = readPlaceholder(text, at); found.length == 0) {
      result.push_back(text[at++]);
    } else {
      // A numbered placeholder doesn't move `next`: in "%2$s %s" the second one takes the first
      // value.
      size_t index = found.number ? found.number - 1 : next++;
      if (index < values.size())
        result += padded(
            values[index].shown(found.kind, found.precision, found.width ? plainNumber : wholeText), found);
      at += found.length;
    }
  }
  return result;
}

std::string formatTextList(const char* format, va_list values) {
  va_list again;
  // The measuring pass uses up its list, so it gets a copy and the writing pass the original.
  va_copy(again, values);
  int length = std::vsnprintf(nullptr, 0, format, again);
  va_end(again);
  if (length <= 0) return "";
  std::string result(static_cast<size_t>(length), '\0');
  // The extra byte is for the closing zero, which lands on the string's own.
  std::vsnprintf(result.data(), result.size() + 1, format, values);
  return result;
}

std::string formatText(const char* format, ...) {
  va_list values;
  va_start(values, format);
  std::string result = formatTextList(format, values);
  va_end(values);
  return result;
}

}  // namespace engine
