// Play-throughs of what gives awards: the ways to the windows.
#pragma once

#include <algorithm>

#include "Classes/core/DvConfig.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Json.h"
#include "Classes/ui/main/HudSlots.h"
#include "tests/play/reports/Reports.h"

// Adds to the reports' play-throughs the ways to tasks and achievements, and edits that prepare a
// base for them.
class Awards : public Reports {
 protected:
  static constexpr int kDay = 86400;

  void openTasks(const std::string& category = "dailyTask1") {
    press("achievementIcon.png"), press(category);
  }
  void openAchievements() { press("achievementIcon.png"), press("achievement"); }
  void without(const std::string& category) {
    editAccount([&](Json::Value& d) { d["b"].removeMember(category); });
  }
  // Leaves each neighbour of levels 7 to 10 with nothing but its headquarters. The enemy set
  // beforehand is lost: afterwards it is neighbour10.
  void weakenOpponents() {
    for (int level = 7; level <= 10; ++level) {
      enemy = "neighbour" + std::to_string(level);
      enemyBase({{"basement", "basement", 7, -2, -2}});
    }
  }
  // One building with the arrow is enough; a category without buildings gives false.
  static bool arrowIsAt(const std::string& category) {
    return std::ranges::any_of(shownBuildingSystem()->getBuildArrayByCategory(category),
                               [](const DVBuilding* building) { return building->child(kTagGuideArrow); });
  }
};
