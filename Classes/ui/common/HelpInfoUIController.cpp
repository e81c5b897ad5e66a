/*
 * Builds a smaller window on the common panel setup. It calls initArea instead of initUICtrl,
 * which would add the full-size frame and a second close button, and then adds its own frame,
 * title and list.
 */
#include "Classes/ui/common/HelpInfoUIController.h"

#include "Classes/STL/Widgets.h"
#include "Classes/ui/common/Backdrop.h"
#include "Classes/ui/common/HelpList.h"

bool HelpInfoUIController::init(const std::string& titleKey, const std::string& contentKey, int count) {
  initArea(priority::kPanelMenu);
  addFrame(this, Style::Window, {580, 603}, {480, 320});
  addBackdrop(this, {210, 44, 540, 510});
  LabelLook title = kTitle;
  title.fit = 420;
  // Only this title gets size 33; the others keep the size of kTitle, all within 420 points.
  if (titleKey == "helpinfo_ranking") title.size = 33;
  addLabel(this, tr(titleKey), {480, 588}, title);
  addButton(this, kCloseButton, "", {733, 588}, call(this, &HelpInfoUIController::closeMenu),
            {.z = 3, .priority = priority::kPanelMenu});
  add(DVHelpInfoNode::create(contentKey, count), 1);
  return true;
}
