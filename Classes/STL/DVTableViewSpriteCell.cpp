/*
 * Keeps one picture per cell: setting a new one takes the old one out, and a reset leaves none.
 */
#include "Classes/STL/DVTableViewSpriteCell.h"

void DVTableViewSpriteCell::setSprite(Node* sprite) {
  if (sprite_) sprite_->removeFromParent();
  sprite_ = sprite;
  setIsChange(false);
  if (!sprite) return;
  sprite->setAnchor(0, 0);
  sprite->setPosition(0, 0);
  add(sprite);
}

void DVTableViewSpriteCell::reset() {
  TableCell::reset();
  setSprite(nullptr);
}
