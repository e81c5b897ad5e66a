/*
 * Builds the smithy panel as two pages, equipment and gems, that a row of tabs shows in turn. The
 * gem page is handed closeMenu2, which closes without any check, while closeMenu first decides
 * whether the player goes back to a tower or has to wait for a gem request.
 */
#include "Classes/ui/army/smithy/SmithUIController.h"

#include "Classes/STL/Widgets.h"
#include "Classes/battle/defences/DVTower.h"
#include "Classes/core/DvGM.h"
#include "Classes/ui/army/smithy/SmithDiamondNode.h"
#include "Classes/ui/army/smithy/SmithEquipNode.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/main/TowerPmUICtrl.h"

namespace {

// The positions of the pages in tabs_, so init has to add them in this order.
enum Tab { kEquipment, kGems };

}  // namespace

SmithUIController* SmithUIController::create() { return make<SmithUIController>(); }

bool SmithUIController::init() {
  if (!initUICtrl()) return false;
  Node* equipment = SmithEquipNode::create(this);
  add(equipment, 1, kEquipNodeTag);
  gems_ =
      SmithDiamondNode::create(SmithDiamondNode::Window::Smithy, call(this, &SmithUIController::closeMenu2));
  add(gems_, 1);
  Menu* menu = addMenu(this, priority::kPanelMenu, 101);
  tabs_.add(addButton(menu, kGreenButton, tr("upgradeEquip"), {380, 609},
                      call(this, &SmithUIController::doItemEquip)),
            equipment);
  tabs_.add(addButton(menu, kGreenButton, tr("upgradeDiamond"), {580, 609},
                      call(this, &SmithUIController::doItemDiamond)),
            gems_);
  tabs_.select(kEquipment);
  return true;
}

void SmithUIController::doItemEquip() {
  MainUICtrl* hud = MainUICtrl::shareMainUICtrl();
  // When the guide takes over, the panel closes at once and the tab stays as it was.
  if (hud && hud->sendToEquipmentGuide()) return closeMenu2(nullptr);
  tabs_.select(kEquipment);
}

void SmithUIController::doItemDiamond() { tabs_.select(kGems); }

DVTower* SmithUIController::getTowerBuilding() const { return tower_; }
void SmithUIController::setTowerBuilding(DVTower* tower) { tower_ = tower; }

void SmithUIController::closeMenu(Node* sender) {
  if (DvGM::shared()->getIsTowerPmToSmith()) {
    // Cleared before the tower's panel opens, so the way back is used once. If the tower is gone
    // by now, the smithy just closes.
    DvGM::shared()->setIsTowerPmToSmith(false);
    if (tower_) {
      TowerPmUICtrl::pushLayerWithBuilding(tower_);
      openOnHud(TowerPmUICtrl::shared(), hud::kOverPanel);
    }
  } else if (gems_->visible() && !gems_->getRequestReturned()) {
    // An unanswered request holds the panel only while the gem page is in view.
    return;
  }
  closeMenu2(sender);
}
