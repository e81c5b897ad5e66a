// A base whose buildings answer to taps: one lights a building and opens its action bar, another puts the
// light out. What the own base adds to that (dragging, placing, rows of walls) comes in through the hooks.
#pragma once

#include <vector>

#include "Classes/map/BaseBody.h"

class DVBuilding;

class EditableBody : public BaseBody {
 public:
  EditableBody();
  ~EditableBody() override;

  DVBuilding* getSelectedBuilding() const { return selected_; }  // under the finger that came down last
  void setSelectedBuilding(DVBuilding* building);
  DVBuilding* isTouchBuilding(Touch* touch) const;
  void setEditMode(bool on);
  void setBuildingsShowArea(bool show, bool unused = false);
  void drawHome();  // ends the outline of the buildings' zones

  bool touchBegan(Touch* touch) override;
  void touchEnded(Touch* touch) override;
  void touchCancelled(Touch* touch) override;

 protected:
  WeakPtr<DVBuilding> selected_, newBuilding_;
};
