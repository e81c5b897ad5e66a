// The text label of every screen: by itself "Arial.ttf" at 24, and addLabel (Widgets.h) makes another
// size by its scale, size / 24.
#pragma once

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/NineSlice.h"

class DVLabel : public Label {
 public:
  // The font is accepted and not used.
  static DVLabel* create(const std::string& text, const std::string& font = "");

  void setAlignment(Align alignment);
  // Texts of some languages stand a little higher, and position() includes that shift.
  void setPosition(Point place) override;
  using Node::setPosition;
  PROPERTY(bool, Shifts, true)

  // From now on every text that is too large for the place shrinks into it. One that is far too wide is first
  // broken into two lines, where the place has a height.
  void fitInto(Size place);
  void setText(const std::string& text) override;
  // A dark, half clear strip behind the letters, for messages over the map.
  void addStrip();

 private:
  void fit();
  void layOutStrip();

  Size place_;
  WeakPtr<NineSlice> strip_;
  bool broken_ = false;
};
