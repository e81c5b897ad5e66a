/*
 * Remembers which thread renders and queues functions for it. runPosted takes the whole queue at
 * once and calls the functions outside the lock, so they may post again.
 */
#include "engine/base/RenderThread.h"

#include <atomic>
#include <thread>

#include "engine/base/Inbox.h"

namespace engine {

namespace {

// The default id belongs to no running thread and means that none is claimed.
std::atomic<std::thread::id> renderThread{};

Inbox<std::function<void()>>& posted() {
  static auto* functions = new Inbox<std::function<void()>>;
  return *functions;
}

}  // namespace

void RenderThread::claim() { renderThread = std::this_thread::get_id(); }

bool RenderThread::isCurrent() {
  std::thread::id claimed = renderThread;
  return claimed == std::thread::id{} || claimed == std::this_thread::get_id();
}

void RenderThread::post(std::function<void()> function) {
  // Calling an empty function would throw, so none gets into the queue.
  if (function) posted().put(std::move(function));
}

void RenderThread::runPosted() {
  // Functions that are posted by these wait for the next frame.
  for (auto& function : posted().takeAll()) function();
}

}  // namespace engine
