// Play-throughs of the shop: the ways to its pages, and what a player has.
#pragma once

#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/shop/ShopUICtrol.h"
#include "backend/Backend.h"
#include "engine/scene/Touches.h"
#include "host/player/Screen.h"
#include "tests/play/Play.h"

class ShopPlay : public Play {
 protected:
  static constexpr const char* kPay = "button_yellow.png";

  // Scrolls first, since the target may lie outside the visible part of a list, where a press
  // would not reach it.
  void pick(const Target& target, Here here = Here::current()) {
    scrollTo(target, here), press(target, here);
  }
  // Works from outside the shop and from a page within it: the menu is pressed only while there is
  // no shop, and an open page is left by its back button before the category is picked.
  void open(const std::string& category, Here here = Here::current()) {
    if (!ShopUICtrol::shared()) press(tag(hud::kShopMenu), here);
    if (sees("back_button.png")) press("back_button.png", here);
    pick(category, here);
  }
  void buy(const std::string& category, const Target& goods, Here here = Here::current()) {
    open(category, here), pick(goods, here), press(kPay, here);
  }
};
