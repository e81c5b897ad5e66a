#include "Classes/ui/common/ModalWindow.h"

#include "engine/scene/Action.h"

void ModalWindow::onEnter() {
  Layer::onEnter();
  if (!getIsPlayAction()) return;
  setScale(0);
  run(act::scaleTo(0.15f, 1));
}

void ModalWindow::closeMenu(Node* sender) {
  if (!getIsPlayAction()) return doCallbackCloseMenu();
  run(act::sequence(act::delay(0), act::call(call(this, &ModalWindow::doCallbackCloseMenu))));
}

void ModalWindow::doCallbackCloseMenu() { removeFromParent(); }
