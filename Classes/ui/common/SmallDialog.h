// The small message box of the game, in named variants: each pairs a text with buttons and an action.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Label.h"

class DVBuilding;

class SmallDialog : public Layer {
 public:
  static SmallDialog* creatNoScreenAction(bool playAction);
  static SmallDialog* creatRevengeTips(const char* text);
  static SmallDialog* creatUICtrlJumpShop();
  static SmallDialog* creatWithLackMoneyAndType(int gold, int type, DVBuilding* building);

  Label* getSmallLabel() const { return nullptr; }
};
