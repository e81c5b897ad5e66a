/*
 * Builds the command centre window from two tabs, or three while a237 is open, and starts on the
 * first. The pages are created once at init and chosen by index, so the order of the addTab calls
 * must match the numbers in doCommandCenter, doRecruit and doFusion.
 */
#include "Classes/ui/hero/CommandCenterUICtrl.h"

#include "Classes/STL/Widgets.h"
#include "Classes/buildings/UpgradeEvent.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/OpenWindow.h"
#include "Classes/ui/hero/DVCommaderCenterNode.h"
#include "Classes/ui/hero/FusionHeroNode.h"
#include "Classes/ui/hero/RecruitHeroNode.h"

CommandCenterUICtrl* CommandCenterUICtrl::shared() { return OpenWindow<CommandCenterUICtrl>::shared(); }

bool CommandCenterUICtrl::init() {
  if (!shownSoldierConfig() || !initUICtrl()) return false;
  OpenWindow<CommandCenterUICtrl>::set(this);
  const bool fusion = getIsActiveOpen("a237");
  addTab("CommandCenter", fusion ? 280 : 370, &CommandCenterUICtrl::doCommandCenter,
         DVCommaderCenterNode::create(), 0);
  addTab("recruitHero", fusion ? 480 : 590, &CommandCenterUICtrl::doRecruit, RecruitHeroNode::create(), 110);
  // Added last, so that its absence does not shift the indexes of the other two.
  if (fusion) addTab("fusionHero", 685, &CommandCenterUICtrl::doFusion, FusionHeroNode::create(), 110);
  doCommandCenter();
  return true;
}

void CommandCenterUICtrl::addTab(const char* title, float x, void (CommandCenterUICtrl::*action)(),
                                 Node* page, int z) {
  add(page, z);
  tabs_.add(addButton(this, kGreenButton, tr(title), {x, 611}, call(this, action), {.z = 101}), page);
}
