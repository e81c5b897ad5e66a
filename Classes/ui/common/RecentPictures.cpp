#include "Classes/ui/common/RecentPictures.h"

#include <deque>

#include "Classes/core/Prelude.h"
#include "engine/draw/Pictures.h"

void letGoLater(const std::string& file) {
  constexpr size_t kKept = 12;  // some 15 MB; the way into a battle lets go of them too
  static auto& kept = *new std::deque<std::string>;
  std::erase(kept, file);
  kept.push_back(file);
  if (kept.size() <= kKept) return;
  Pictures::shared().removeUnused(kept.front());
  kept.pop_front();
}
