// Ways from one screen into another, over the main HUD.
#pragma once

#include <string>

void JumpUI(const std::string& name);  // "BattlefieldUICtrl" or "AchievementLayer"
// At an entry of a block, or on the shop's first page for block -1.
void JumpShopUI(int block, const std::string& entry);
void JumpSmithUI(int tab);  // 0 equipment, 1 gems
void JumpBuildingTip(const std::string& category, const std::string& name);

bool ownsBuilding(const std::string& category, const std::string& name);
bool smithyIsOpen();
inline constexpr int kSmithyLevel = 3;  // of the headquarters

void closeMessageCentre();
