// Draws the rings that show a range, behind everything else on a map. Only the own and the alliance base have
// one.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/nodes/SpriteBatch.h"

class DVBatchOrnament : public Object {
 public:
  static DVBatchOrnament* create(Node* map);
  bool initWithParent(Node* parent);

  // A ring around the node; who asked for it removes it. Null without its picture.
  Sprite* addDefAreaNode(const Node* node, float radius);
  Sprite* addDefAreaNodeRed(const Node* node, float radius);

 private:
  Sprite* addRing(const char* format, const Node* node, float radius);

  RefPtr<SpriteBatch> batch_;
};
