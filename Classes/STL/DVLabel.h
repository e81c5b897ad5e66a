// The text label of every screen: always "Arial.ttf" at 24; another size is a scale of size / 24. Screens
// make theirs with addLabel (Widgets.h).
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Label.h"

class DVLabel : public Label {
 public:
  // The font is accepted and not used.
  static DVLabel* create(const std::string& text, const std::string& font = "");

  void setAlignment(Align alignment);
  // Some languages stand a little higher: position() tells the place with that shift.
  void setPosition(Point place) override;
  using Node::setPosition;
};
