// Flags by which the two tutorials and the buttons they point at talk to each other.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"
#include "engine/base/Singleton.h"

class DVUIConfig : public Object {
 public:
  static DVUIConfig* shared() { return Singleton<DVUIConfig>::get(); }
  virtual bool init() {
    EnableHold_ = Drag_ = true;
    IsActivate_ = IsOpenView_ = IsMoveChoseOther_ = false;
    return true;
  }

  PROPERTY(bool, EnableHold, true)
  PROPERTY(bool, Drag, true)
  PROPERTY(bool, IsActivate, false)  // the button that a tutorial waits for has been pressed
  PROPERTY(bool, IsOpenView, false)  // the tutorial has opened a panel
  PROPERTY(bool, IsMoveChoseOther, false)
};

// A button that the guide may be pointing at has been pressed. Nothing happens while that guide does not run.
void tellTutorial();
void tellEquipmentGuide();
