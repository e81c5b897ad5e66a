// Finds what is wrong with the look of the top window. Without a window it looks at everything but the map
// and the toasts.
#pragma once

#include <set>
#include <string>
#include <vector>

namespace host {

class ScreenCheck {
 public:
  void forgetMissing();  // pictures and texts that were asked for until now are not this screen's

  // One line for each fault; empty for a sound screen. `meant` names things that are to look as they do (by
  // the names of Target.h), and pictures and texts that may be missing.
  std::string faults(const std::vector<std::string>& meant = {});

 private:
  std::set<std::string> knownMissing_;
};

}  // namespace host
