/*
 * Builds a tab and a help list from each row of kTabs and tags the list with its tab's tag plus
 * kPageTag. The first tab is selected last, when all lists are there.
 */
#include "Classes/ui/common/HelpUIController.h"

#include "Classes/STL/Widgets.h"
#include "Classes/ui/common/HelpList.h"

namespace {

constexpr struct {
  int tag;
  const char* key;
  // Has to match the number of texts: "building" reads building_content_1 to building_content_22,
  // and a 23rd would not be shown.
  int lines;
} kTabs[] = {{181, "soldiertype", 13},
             {182, "building", 22},
             {183, "items", 13},
             {184, "strategy", 10},
             {185, "functionDeclaration", 28}};

}  // namespace

bool HelpUIController::init() {
  if (!initUI()) return false;
  setTouchPriority(priority::kPanelMenu, true);
  setTitle("help");
  for (const auto& tab : kTabs) {
    addTab(tr(tab.key), tab.tag);
    add(DVHelpNode::create(tab.key, tab.lines), 1, tab.tag + kPageTag);
  }
  setSelectedTab(kTabs[0].tag);
  return true;
}
