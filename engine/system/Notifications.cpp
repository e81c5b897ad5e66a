/*
 * Keeps named listeners in the order they were added and calls the matching ones directly from
 * post(), which tells by their ids who is still listening.
 */
#include "engine/system/Notifications.h"

#include <algorithm>

namespace engine {

Notifications& Notifications::shared() {
  static Notifications notifications;
  return notifications;
}

void Notifications::listen(const std::string& name, Callback<const std::string&> listener) {
  // Listeners that have died are swept out here, or the list would keep growing.
  std::erase_if(entries_, [](const Entry& entry) { return !entry.listener; });
  const bool known = std::ranges::any_of(
      entries_, [&](const Entry& entry) { return entry.name == name && entry.listener == listener; });
  if (!known && listener) entries_.push_back({++lastId_, name, std::move(listener)});
}

void Notifications::stop(const std::string& name, const Callback<const std::string&>& listener) {
  std::erase_if(entries_,
                [&](const Entry& entry) { return entry.name == name && entry.listener == listener; });
}

void Notifications::stopAll(Object* target) {
  // A null target removes nothing, not even entries whose own target is null.
  std::erase_if(entries_, [&](const Entry& entry) { return target && entry.listener.target() == target; });
}

void Notifications::post(const std::string& name, const std::string& payload) {
  // A copy: a listener may stop itself or others, who must then hear nothing more, and may add new ones.
  std::vector<Entry> hearing;
  std::ranges::copy_if(entries_, std::back_inserter(hearing),
                       [&](const Entry& entry) { return entry.name == name; });
  // If A and B listen and A stops B, B is still in the copy, but its id is gone from entries_ and
  // it is skipped.
  for (const Entry& entry : hearing)
    if (std::ranges::any_of(entries_, [&](const Entry& other) { return other.id == entry.id; }))
      entry.listener(payload);
}

}  // namespace engine
