// Gold for missing resources, for time, and for places.
#include "Classes/ui/common/SmallDialog.h"
#include "engine/base/Log.h"

void SmallDialog::payGoldToUpgradeBuild(Node* sender) { NOT_BUILT(); }
void SmallDialog::payGoldToBuildBuilding(Node* sender) { NOT_BUILT(); }
void SmallDialog::payGoldToBuildAccelerate(Node* sender) { NOT_BUILT(); }
void SmallDialog::payGoldToSpeedHero(Node* sender) { NOT_BUILT(); }
void SmallDialog::completeHeroUpgrade(Node* sender) { NOT_BUILT(); }
void SmallDialog::completeHeroRepair(Node* sender) { NOT_BUILT(); }
void SmallDialog::allianceTechMenuCallback(Node* sender) { NOT_BUILT(); }
void SmallDialog::onItemHeroVipAugment(Node* sender) { NOT_BUILT(); }
