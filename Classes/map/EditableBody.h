// A base whose buildings answer to taps: one lights a building and opens its action bar, another puts the
// light out. What the own base adds to that (dragging, placing, rows of walls) comes in through the hooks.
#pragma once

#include <vector>

#include "Classes/map/BaseBody.h"

class DVBuilding;

class EditableBody : public BaseBody {
 public:
  DVBuilding* getSelectedBuilding() const { return selected_; }  // under the finger that came down last
  void setSelectedBuilding(DVBuilding* building);
  DVBuilding* isTouchBuilding(const Touch* touch) const;
  void setEditMode(bool on);
  void tapBuilding(DVBuilding* building);  // collects from it; if that brings nothing, its action bar opens
  void setBuildingsShowArea(bool show, bool unused = false);

  bool touchBegan(Touch* touch) override;
  void touchEnded(Touch* touch) override { liftFinger(touch, true); }
  void touchCancelled(Touch* touch) override { liftFinger(touch, false); }

 protected:
  virtual void grab(const Touch* touch);  // a finger has come down on `selected_`, or on the ground
  virtual void endDrag() {}               // it has left again, and that was no tap

  WeakPtr<DVBuilding> selected_, newBuilding_;
  bool editMode_ = false;
  // These hold for one gesture, until its last finger has left.
  bool touchMoved_ = false, pinched_ = false, namesShown_ = false;

 private:
  void liftFinger(Touch* touch, bool mayTap);
  void tapGround();
  bool collect(DVBuilding* building);
  void removeGuideArrows(const DVBuilding* tapped);

  std::vector<RefPtr<Touch>> touches_;
};
