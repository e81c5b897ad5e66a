#include "Classes/ui/common/ModalWindow.h"

#include <utility>

#include "engine/draw/Renderer.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touches.h"

namespace {

constexpr Color4 kVeil{4, 14, 30, 140};

// From a node's lower-left corner to the point that is placed, whatever its scale is at the moment.
Point cornerOffset(const Node* node) {
  const Point anchor{node->anchor().x * node->width(), node->anchor().y * node->height()};
  return node->position() + anchor - node->toParentTransform().apply(anchor);
}

}  // namespace

void ModalWindow::onEnter() {
  Layer::onEnter();
  // The scales of the nodes around it don't count: the parent may still be popping in.
  if (!std::exchange(placed_, true))
    for (const Node* around = parent(); around; around = around->parent())
      setPosition(position() - around->position() + cornerOffset(around));
  if (isWindow()) Touches::shared().cancelUnder(this);
  if (!getIsPlayAction()) return;
  setScale(0);
  run(act::scaleTo(0.15f, 1));
}

void ModalWindow::visit(engine::Renderer& renderer, const engine::Transform& parent) {
  const Size window = Director::shared().windowSize();
  if (visible() && isWindow()) renderer.drawRect({0, 0, window.width, window.height}, {}, kVeil);
  Layer::visit(renderer, parent);
}

void ModalWindow::closeMenu(Node* sender) {
  if (!getIsPlayAction()) {
    Touches::shared().rest();  // a second tap may come before the next frame
    return doCallbackCloseMenu();
  }
  Touches::shared().setLeaving(this, true);
  const auto leave = [this] {
    doCallbackCloseMenu();
    Touches::shared().setLeaving(this, false);  // it may have refused to go
  };
  run(act::sequence(act::delay(0), act::call(leave)));
}

void ModalWindow::doCallbackCloseMenu() { removeFromParent(); }
