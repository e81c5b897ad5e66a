// Memory whose blocks know their size, for the chat client's byte strings. From any thread. No caller ever
// sees a null block: when memory runs out, the process ends with a message.
#pragma once

#include <cstddef>

extern "C" {

void* zmalloc(size_t size);
void* zcalloc(size_t size);                // zero-filled
void* zrealloc(void* block, size_t size);  // a null block is a new one
void zfree(void* block);                   // null is allowed
// As the statistics count the block: rounded up to a multiple of 4, and 4 more.
size_t zmalloc_size(const void* block);
char* zstrdup(const char* text);
void zlibc_free(void* block);  // for memory that the C library gave out itself

// Statistics: the bytes in use. All memory counts as resident.
size_t zmalloc_used_memory();
size_t zmalloc_get_rss();
float zmalloc_get_fragmentation_ratio();
size_t zmalloc_get_private_dirty();
void zmalloc_enable_thread_safeness();  // it always is

void zmalloc_set_oom_handler(void (*handler)(size_t size));  // gets the size asked for, and must not return
}
