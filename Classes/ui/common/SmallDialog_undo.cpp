// Cancelled work, removed buildings and dismissed heroes, with what comes back for them.
#include "Classes/ui/common/SmallDialog.h"
#include "engine/base/Log.h"

void SmallDialog::stop(Node* sender) { NOT_BUILT(); }
void SmallDialog::cancelRemoveObstacle(Node* sender) { NOT_BUILT(); }
void SmallDialog::removeBuilding(Node* sender) { NOT_BUILT(); }
void SmallDialog::stopHeroUpgrade(Node* sender) { NOT_BUILT(); }
void SmallDialog::conversionSoul(Node* sender) { NOT_BUILT(); }
