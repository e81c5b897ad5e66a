// Ways from one screen into another, over the main HUD.
#pragma once

#include <string>

void JumpUI(const std::string& name);  // "BattlefieldUICtrl" or "AchievementLayer"
// Opens the shop at an entry of a block, or on its first page for kNoBlock.
void JumpShopUI(int block, const std::string& entry);
void JumpSmithUI(int tab);  // 0 equipment, 1 gems
void JumpBuildingTip(const std::string& category, const std::string& name);

bool smithyIsOpen();

void closeMessageCentre();
