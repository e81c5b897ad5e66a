/*
 * Keeps byte strings whose length and spare room stand in memory just before the first character,
 * so that an sds also works as a C string. Changes end in settle, which writes both numbers and
 * the closing zero together. Functions that may need more room go through sdsMakeRoomFor and
 * return the string, possibly at a new address: the caller must go on with the result and forget
 * the old pointer. Splitting returns an array of such strings, to be freed with sdsfreesplitres.
 */
#include "Classes/net/chat/ByteString.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/net/chat/CountedMemory.h"

namespace {

constexpr size_t kLengths = sizeof(ByteStringLengths);
constexpr size_t kMegabyte = 1 << 20;

// Behind `len` bytes all the rest is spare.
sds settle(sds s, size_t len, size_t room) {
  // The room excludes the closing zero, so len plus free stays equal to it. The block must have
  // one byte more.
  sdslengths(s) = {static_cast<int32_t>(len), static_cast<int32_t>(room - len)};
  s[len] = 0;
  return s;
}

size_t roomOf(const char* s) { return sdslen(s) + static_cast<size_t>(sdslengths(s).free); }

// A length that its 32 bits cannot hold is memory that is not there.
size_t blockSize(size_t room) { return room > INT32_MAX ? SIZE_MAX : kLengths + room + 1; }

sds resize(sds s, size_t room) {
  // Read before the reallocation, after which the old pointer no longer counts. The room must not
  // be smaller than this length.
  const size_t len = sdslen(s);
  return settle(static_cast<char*>(zrealloc(s - kLengths, blockSize(room))) + kLengths, len, room);
}

bool isBlank(char c) { return std::isspace(static_cast<unsigned char>(c)); }

sds* toArray(const std::vector<sds>& strings, int* count) {
  *count = static_cast<int>(strings.size());
  // At least one slot is requested, so an empty result still has an array, distinct from the null
  // that reports a failure.
  sds* array = static_cast<sds*>(zmalloc(std::max<size_t>(strings.size(), 1) * sizeof(sds)));
  std::copy(strings.begin(), strings.end(), array);
  return array;
}

// Read in both directions, by unescape and by sdscatrepr, so a new pair changes reading and
// writing together.
constexpr char kEscapes[][2] = {{'n', '\n'}, {'r', '\r'}, {'t', '\t'}, {'a', '\a'}, {'b', '\b'}};

// Reads what stands behind a backslash and leaves `p` on its last character.
char unescape(const char*& p) {
  // For x41 this yields 4 * 16 + 1 = 65, the letter A. The checks run left to right, so the
  // closing zero ends them before anything behind it is read.
  if (*p == 'x' && is_hex_digit(p[1]) && is_hex_digit(p[2])) {
    p += 2;
    return static_cast<char>(hex_digit_to_int(p[-1]) * 16 + hex_digit_to_int(*p));
  }
  for (const auto& [letter, meaning] : kEscapes)
    if (*p == letter) return meaning;
  // Other characters stand for themselves, which covers the backslash, both quotes and an x
  // without two hex digits.
  return *p;
}

// One argument, from its first character to the blank or the end behind it.
bool readArgument(const char*& p, std::string& argument) {
  char quote = 0;
  // A quote may open in the middle of an argument and protects blanks: a"b c" is the single
  // argument ab c.
  for (; *p && (quote || !isBlank(*p)); ++p) {
    if (!quote && (*p == '"' || *p == '\'')) {
      quote = *p;
    } else if (quote && *p == quote) {
      // A closing quote must end the argument, so "a"b is refused.
      if (p[1] && !isBlank(p[1])) return false;
      quote = 0;
    } else if (*p == '\\' && ((quote == '"' && p[1]) || (quote == '\'' && p[1] == '\''))) {
      argument += unescape(++p);
    } else {
      argument += *p;
    }
  }
  return !quote;
}

}  // namespace

sds sdsnewlen(const void* init, size_t initlen) {
  // The memory comes zeroed, so a null init gives a string of initlen zero bytes.
  sds s = static_cast<char*>(zcalloc(blockSize(initlen))) + kLengths;
  if (init) std::memcpy(s, init, initlen);
  return settle(s, initlen, initlen);
}
sds sdsnew(const char* text) { return sdsnewlen(text, text ? std::strlen(text) : 0); }
sds sdsempty() { return sdsnewlen("", 0); }
// Copies by stored length, so zero bytes inside survive; the spare room is not copied.
sds sdsdup(const char* s) { return sdsnewlen(s, sdslen(s)); }
void sdsfree(sds s) {
  if (s) zfree(s - kLengths);
}

size_t sdsAllocSize(const char* s) { return kLengths + roomOf(s) + 1; }
// For callers that have shortened the text by writing a zero into it; the room stays the same.
void sdsupdatelen(sds s) { settle(s, std::strlen(s), roomOf(s)); }
void sdsclear(sds s) { settle(s, 0, roomOf(s)); }

sds sdsMakeRoomFor(sds s, size_t addlen) {
  if (static_cast<size_t>(sdslengths(s).free) >= addlen) return s;
  const size_t needed = sdslen(s) + addlen;
  // Doubles what is needed, with at most a megabyte on top, so repeated appending rarely
  // reallocates. Length 10 plus 5 with no spare gives room for 30, hence 15 spare once the 5 are
  // written.
  return resize(s, needed + std::min(needed, kMegabyte));
}
sds sdsRemoveFreeSpace(sds s) { return resize(s, sdslen(s)); }
// For callers that have written into the spare room themselves. A positive step must fit into that
// room; a negative one cuts the end off.
void sdsIncrLen(sds s, int incr) { settle(s, sdslen(s) + incr, roomOf(s)); }
sds sdsgrowzero(sds s, size_t newlen) {
  const size_t len = sdslen(s);
  if (newlen <= len) return s;
  s = sdsMakeRoomFor(s, newlen - len);
  // The spare room may still hold bytes of an earlier, longer text.
  std::memset(s + len, 0, newlen - len);
  return settle(s, newlen, roomOf(s));
}

sds sdscatlen(sds s, const void* t, size_t n) {
  // This can move the string, so t must not point into s.
  s = sdsMakeRoomFor(s, n);
  std::memcpy(s + sdslen(s), t, n);
  return settle(s, sdslen(s) + n, roomOf(s));
}
sds sdscat(sds s, const char* text) { return sdscatlen(s, text, std::strlen(text)); }
sds sdscatsds(sds s, const char* t) { return sdscatlen(s, t, sdslen(t)); }
sds sdscpylen(sds s, const char* t, size_t n) {
  // Clearing first lets the old text's room be reused, so the block grows only if n exceeds the
  // whole room.
  sdsclear(s);
  return sdscatlen(s, t, n);
}
sds sdscpy(sds s, const char* text) { return sdscpylen(s, text, std::strlen(text)); }

sds sdscatvprintf(sds s, const char* format, va_list args) {
  va_list again;
  // Measuring uses up an argument list, so it gets a copy and the original remains for the
  // writing.
  va_copy(again, args);
  const int length = std::max(0, std::vsnprintf(nullptr, 0, format, again));
  va_end(again);
  // One more than the length, because vsnprintf counts its closing zero in the size it is given.
  s = sdsMakeRoomFor(s, static_cast<size_t>(length) + 1);
  std::vsnprintf(s + sdslen(s), static_cast<size_t>(length) + 1, format, args);
  sdsIncrLen(s, length);
  return s;
}
sds sdscatprintf(sds s, const char* format, ...) {
  va_list args;
  va_start(args, format);
  s = sdscatvprintf(s, format, args);
  va_end(args);
  return s;
}

// Writes a quoted form that sdssplitargs can read back. Bytes outside printable ASCII without a
// letter in kEscapes become two hex digits, so a byte of 1 is written as \x01.
sds sdscatrepr(sds s, const char* p, size_t len) {
  s = sdscatlen(s, "\"", 1);
  for (const char c : std::string_view(p, len)) {
    const auto* escape =
        std::find_if(std::begin(kEscapes), std::end(kEscapes), [c](const auto& e) { return e[1] == c; });
    if (c == '\\' || c == '"')
      s = sdscatprintf(s, "\\%c", c);
    else if (escape != std::end(kEscapes))
      s = sdscatprintf(s, "\\%c", (*escape)[0]);
    else if (c >= ' ' && c <= '~')
      s = sdscatlen(s, &c, 1);
    else
      s = sdscatprintf(s, "\\x%02x", static_cast<unsigned char>(c));
  }
  return sdscatlen(s, "\"", 1);
}

sds sdstrim(sds s, const char* cset) {
  const std::string text(s, sdslen(s));
  const size_t first = text.find_first_not_of(cset), last = text.find_last_not_of(cset);
  // Nothing but characters from the set, or an empty string, leaves an empty result.
  if (first == std::string::npos) {
    sdsclear(s);
    return s;
  }
  std::memcpy(s, text.data() + first, last + 1 - first);
  return settle(s, last + 1 - first, roomOf(s));
}

// Both ends are included, and negative positions count from the end: -3 to -1 on "Hello" keeps
// positions 2 to 4, "llo". A start behind the end leaves nothing.
void sdsrange(sds s, int start, int end) {
  const int64_t len = sdslengths(s).len;
  const auto fromEnd = [len](int64_t at) { return at < 0 ? std::max<int64_t>(at + len, 0) : at; };
  const int64_t first = fromEnd(start), last = std::min(fromEnd(end), len - 1);
  const size_t kept = static_cast<size_t>(std::max<int64_t>(last - first + 1, 0));
  // Source and target can overlap, which memcpy does not allow.
  if (kept) std::memmove(s, s + first, kept);
  settle(s, kept, roomOf(s));
}

void sdstolower(sds s) {
  for (size_t i = 0; i < sdslen(s); ++i)
    s[i] = static_cast<char>(std::tolower(static_cast<unsigned char>(s[i])));
}
void sdstoupper(sds s) {
  for (size_t i = 0; i < sdslen(s); ++i)
    s[i] = static_cast<char>(std::toupper(static_cast<unsigned char>(s[i])));
}
// Replaces byte for byte: from "ho" to "01" turns "hello" into "0ell1". Both sets need setlen
// bytes, and for a duplicate in the first set the earliest entry wins.
sds sdsmapchars(sds s, const char* from, const char* to, size_t setlen) {
  for (size_t i = 0; i < sdslen(s); ++i) {
    if (const void* found = std::memchr(from, s[i], setlen))
      s[i] = to[static_cast<const char*>(found) - from];
  }
  return s;
}
int sdscmp(const char* a, const char* b) {
  const int common = std::memcmp(a, b, std::min(sdslen(a), sdslen(b)));
  // If the common part is equal, the shorter string comes first: "ab" against "abc" gives -1.
  return common ? common : sdslengths(a).len - sdslengths(b).len;
}

// Empty parts are kept: "a,,b" split at a comma gives three strings, and "a," gives "a" and an
// empty one. An empty text gives an array with count 0, a bad length null.
sds* sdssplitlen(const char* s, int len, const char* sep, int seplen, int* count) {
  *count = 0;
  if (seplen < 1 || len < 0) return nullptr;
  std::vector<sds> parts;
  const char *part = s, *end = s + len;
  for (bool more = len > 0; more;) {
    const char* next = std::search(part, end, sep, sep + seplen);
    parts.push_back(sdsnewlen(part, static_cast<size_t>(next - part)));
    more = next != end;
    part = next + seplen;
  }
  return toArray(parts, count);
}

sds* sdssplitargs(const char* line, int* argc) {
  std::vector<sds> arguments;
  for (const char* p = line;;) {
    while (isBlank(*p)) ++p;
    if (!*p) return toArray(arguments, argc);
    std::string argument;
    const bool whole = readArgument(p, argument);
    // Even a broken argument is added, so the clean-up below frees it with the others.
    arguments.push_back(sdsnewlen(argument.data(), argument.size()));
    if (whole) continue;
    sdsfreesplitres(toArray(arguments, argc), static_cast<int>(arguments.size()));
    *argc = 0;
    // Null means wrong quoting; a blank line gives an array with count 0 instead.
    return nullptr;
  }
}

// The array has no end mark, so count must be the one the split returned.
void sdsfreesplitres(sds* tokens, int count) {
  if (!tokens) return;
  std::for_each(tokens, tokens + count, sdsfree);
  zfree(tokens);
}

sds sdsfromlonglong(long long value) { return sdscatprintf(sdsempty(), "%lld", value); }
int is_hex_digit(char c) { return std::isxdigit(static_cast<unsigned char>(c)) ? 1 : 0; }
// Letters count from 10 in either case, so F gives 15. Other characters give 0, the same as the
// digit 0, so check with is_hex_digit first.
int hex_digit_to_int(char c) {
  return !is_hex_digit(c) ? 0 : c <= '9' ? c - '0' : std::tolower(static_cast<unsigned char>(c)) - 'a' + 10;
}
