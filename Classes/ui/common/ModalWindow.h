// Base of panels and dialogs: takes every touch that comes to it, dims what it covers and hides it from
// touches, pops in, and closes on the next frame, when the callback that closes it is done.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/base/Property.h"
#include "engine/scene/Node.h"

class ModalWindow : public Layer {
 public:
  PROPERTY(bool, IsPlayAction, true)  // false: stands and goes at once

  virtual void closeMenu(Node* sender);
  virtual void doCallbackCloseMenu();  // the closing itself

  // Its position is meant on the screen, whatever it is put into: panels hold panels and dialogs.
  bool isWindow() const override { return true; }
  void onEnter() override;
  void visit(engine::Renderer& renderer, const engine::Transform& parent) override;
  bool touchBegan(Touch* touch) override { return true; }

 private:
  bool placed_ = false;
};
