// The box beside a player's row: the name with its VIP badge, and a button for each thing one can do. A touch
// anywhere else hides it, and so does each of its buttons.
//
//   popup_ = PlayerPopup::addTo(this);
//   popup_->show(row, 480, name, vipLevel, {{"visitmember", call(this, &Ranks::visit)}});
#pragma once

#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class PlayerPopup : public Layer {
 public:
  struct Offer {
    const char* key;
    Callback<Node*> action;
  };

  static PlayerPopup* addTo(Node* parent, int z = 200);
  // Its tip points at the middle of the row's height, `x` from the row's left end; it stays on the screen.
  void show(const Node* row, float x, const std::string& name, int vipLevel,
            const std::vector<Offer>& offers);
  void hide() { setVisible(false); }

  bool isWindow() const override { return true; }
  bool touchBegan(Touch* touch) override;
};
