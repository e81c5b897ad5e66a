#include "Classes/ui/common/ModalWindow.h"

#include <utility>

#include "engine/scene/Action.h"

void ModalWindow::onEnter() {
  Layer::onEnter();
  // By their places alone: the parent may still be popping in.
  if (!std::exchange(placed_, true))
    for (const Node* around = parent(); around; around = around->parent())
      setPosition(position() - around->position());
  if (!getIsPlayAction()) return;
  setScale(0);
  run(act::scaleTo(0.15f, 1));
}

void ModalWindow::closeMenu(Node* sender) {
  if (!getIsPlayAction()) return doCallbackCloseMenu();
  run(act::sequence(act::delay(0), act::call(call(this, &ModalWindow::doCallbackCloseMenu))));
}

void ModalWindow::doCallbackCloseMenu() { removeFromParent(); }
