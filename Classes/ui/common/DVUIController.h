// Base of every full-screen panel: a 960 x 640 design area in the middle of the window with its frame and a
// close button. Swallows touches, pops in, and closes on the next frame.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVUIController : public Layer {
 public:
  CREATE(DVUIController)
  bool init() override { return initUICtrl(); }
  virtual bool initUICtrl();
  virtual void closeMenu(Node* sender);
};
