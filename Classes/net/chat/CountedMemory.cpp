/*
 * Hands out blocks with their size stored in front and keeps a running total of the bytes in use.
 * Callers hold the address behind that prefix, so a block must go back through zfree or zrealloc,
 * not straight to free.
 */
#include "Classes/net/chat/CountedMemory.h"

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <cstring>

namespace {

// The size stands in front of each block, in as much room as keeps the block aligned for every type.
constexpr size_t kPrefix = alignof(std::max_align_t);
static_assert(kPrefix >= sizeof(size_t));

void zmallocOomAbort(size_t size) {
  std::fprintf(stderr, "zmalloc: Out of memory trying to allocate %zu bytes\n", size);
  std::fflush(stderr);
  std::abort();
}

std::atomic<size_t> used{0};
std::atomic<void (*)(size_t)> outOfMemory{zmallocOomAbort};

// A size of 10 becomes 12 + 4 = 16. This is a figure for the statistics: the block still has only
// 10 bytes to write to.
size_t counted(size_t size) { return ((size + 3) & ~size_t{3}) + 4; }
char* start(const void* block) { return static_cast<char*>(const_cast<void*>(block)) - kPrefix; }
size_t sizeOf(const void* block) {
  size_t size;
  std::memcpy(&size, start(block), sizeof size);
  return size;
}

void* keep(void* memory, size_t size) {
  if (!memory) {
    // Should the handler return after all, the abort keeps a null block from reaching the caller.
    outOfMemory.load()(size);
    std::abort();
  }
  std::memcpy(memory, &size, sizeof size);
  used += counted(size);
  return static_cast<char*>(memory) + kPrefix;
}

// Near the top the sum would wrap to a small number and yield a block that is too short; SIZE_MAX
// makes the allocation fail instead.
size_t withPrefix(size_t size) { return size > SIZE_MAX - kPrefix ? SIZE_MAX : size + kPrefix; }

}  // namespace

void* zmalloc(size_t size) { return keep(std::malloc(withPrefix(size)), size); }
void* zcalloc(size_t size) { return keep(std::calloc(1, withPrefix(size)), size); }

void* zrealloc(void* block, size_t size) {
  if (!block) return zmalloc(size);
  // The old size must be read before realloc, which may release the block; keep then counts the
  // new one.
  used -= counted(sizeOf(block));
  return keep(std::realloc(start(block), withPrefix(size)), size);
}

void zfree(void* block) {
  if (!block) return;
  used -= counted(sizeOf(block));
  std::free(start(block));
}

size_t zmalloc_size(const void* block) { return counted(sizeOf(block)); }

char* zstrdup(const char* text) {
  const size_t size = std::strlen(text) + 1;
  return static_cast<char*>(std::memcpy(zmalloc(size), text, size));
}

void zlibc_free(void* block) { std::free(block); }
size_t zmalloc_used_memory() { return used; }
size_t zmalloc_get_rss() { return used; }
float zmalloc_get_fragmentation_ratio() { return 1; }
size_t zmalloc_get_private_dirty() { return 0; }
void zmalloc_enable_thread_safeness() {}
void zmalloc_set_oom_handler(void (*handler)(size_t)) { outOfMemory = handler; }
