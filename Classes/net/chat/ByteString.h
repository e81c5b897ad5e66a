// Growable byte strings that may hold zero bytes and yet pass as terminated texts: the pointer leads to the
// first byte, the lengths stand before it. An operation that returns a string may have moved it: keep the
// result in place of the old pointer.
#pragma once

#include <cstdarg>
#include <cstddef>
#include <cstdint>

using sds = char*;

struct ByteStringLengths {
  int32_t len, free;  // bytes in use, and spare ones behind them; then a zero byte
};

extern "C" {

sds sdsnewlen(const void* init, size_t initlen);  // zero bytes for null
sds sdsnew(const char* text);
sds sdsempty();
sds sdsdup(const char* s);
void sdsfree(sds s);

size_t sdsAllocSize(const char* s);
void sdsupdatelen(sds s);  // up to the first zero byte
void sdsclear(sds s);
sds sdsMakeRoomFor(sds s, size_t addlen);
sds sdsRemoveFreeSpace(sds s);
void sdsIncrLen(sds s, int incr);  // after that many bytes were written behind the used ones
sds sdsgrowzero(sds s, size_t newlen);

sds sdscatlen(sds s, const void* t, size_t n);
sds sdscat(sds s, const char* text);
sds sdscatsds(sds s, const char* t);
sds sdscpylen(sds s, const char* t, size_t n);  // in place of what was there
sds sdscpy(sds s, const char* text);
sds sdscatvprintf(sds s, const char* format, va_list args);
[[gnu::format(printf, 2, 3)]] sds sdscatprintf(sds s, const char* format, ...);
sds sdscatrepr(sds s, const char* p, size_t len);  // quoted, with escapes

sds sdstrim(sds s, const char* cset);      // takes these characters off both ends
void sdsrange(sds s, int start, int end);  // keeps start to end; negative ones count from the end
void sdstolower(sds s);
void sdstoupper(sds s);
sds sdsmapchars(sds s, const char* from, const char* to, size_t setlen);
int sdscmp(const char* a, const char* b);

// Arrays of new strings, for sdsfreesplitres. Null for a separator or a length that makes no sense.
sds* sdssplitlen(const char* s, int len, const char* sep, int seplen, int* count);
// Arguments of a command line, with "…" and '…'; null when a quote is not closed or runs into a word.
sds* sdssplitargs(const char* line, int* argc);
void sdsfreesplitres(sds* tokens, int count);

sds sdsfromlonglong(long long value);
int is_hex_digit(char c);
int hex_digit_to_int(char c);
}

inline ByteStringLengths& sdslengths(const char* s) {
  return reinterpret_cast<ByteStringLengths*>(const_cast<char*>(s))[-1];
}
inline size_t sdslen(const char* s) { return static_cast<size_t>(sdslengths(s).len); }
