/*
 * Builds a help window from a backdrop and a list of numbered paragraphs; `init` adds the title,
 * while `initParagraphs` leaves it out for subclasses that set it later.
 */
#include "Classes/ui/common/SimpleHelpUIController.h"

#include "Classes/STL/Widgets.h"
#include "Classes/ui/common/Backdrop.h"
#include "Classes/ui/common/HelpList.h"

bool SimpleHelpUIController::init(const std::string& titleKey, const std::string& contentPrefix, int count) {
  // A failed base set-up ends here, before any title is added.
  if (!initParagraphs(contentPrefix, count)) return false;
  addTitle(tr(titleKey));
  return true;
}

bool SimpleHelpUIController::initParagraphs(const std::string& prefix, int count) {
  if (!initUICtrl()) return false;
  setTouchPriority(priority::kPanelMenu, true);
  addBackdrop(this, {25, 20, 910, 560});
  add(HelpList::create(prefix, count, HelpList::Look{{20, 30, 920, 540}, 850}), 1);
  return true;
}
