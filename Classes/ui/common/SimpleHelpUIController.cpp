#include "Classes/ui/common/SimpleHelpUIController.h"

#include "Classes/STL/Widgets.h"
#include "Classes/ui/common/HelpList.h"

bool SimpleHelpUIController::init(const std::string& titleKey, const std::string& contentPrefix, int count) {
  if (!initParagraphs(contentPrefix, count)) return false;
  addTitle(tr(titleKey));
  return true;
}

bool SimpleHelpUIController::initParagraphs(const std::string& prefix, int count) {
  if (!initUICtrl()) return false;
  setTouchPriority(priority::kPanelMenu, true);
  addFrame(this, Style::Field, {910, 560}, {480, 20}, {.anchor = {0.5f, 0}});
  addIcon(this, "UI/skyline.png", {480, 24}, {.scale = 2, .anchor = {0.5f, 0}});
  add(HelpList::create(prefix, count, HelpList::Look{{20, 30, 920, 540}, 850}), 1);
  return true;
}
