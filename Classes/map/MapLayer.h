// What a base stands on: the ground, and over it in map coordinates the buildings, units and outlines. Its
// controller moves and scales it under the fingers.
#pragma once

#include "Classes/core/Prelude.h"
#include "Classes/map/DVPanZoomController.h"
#include "engine/nodes/SpriteBatch.h"
#include "engine/scene/Touches.h"

class MapLayer : public Layer, public Draggable {
 public:
  CREATE(MapLayer)
  bool init() override;
  void onEnter() override;
  void onExit() override;
  void draw(Renderer& renderer, const Transform& world) override;

  PROPERTY(RefPtr<DVPanZoomController>, Controller, nullptr)
  PROPERTY(bool, IsDrawBorder, false)                // of the area for buildings, while they are edited
  PROPERTY(RefPtr<SpriteBatch>, BatchNode, nullptr)  // where another base lets no troops land
  DVPanZoomController* getZoomController() const { return Controller_; }

  void loadBg(int mapId);
  void mapFarIn();  // the view comes nearer when a base opens
  void centerOnPoint(Point point);
  void nodeMoveByPoint(Point way);
  void setIsEnableScroll(bool enabled);
  Point touchPointToWorldCoord(const Touch* touch) const { return toLocal(touch); }
  Point boundPos(Point point) const;  // the nearest point of the map

  void drawPlayerHome();
  void removeDrawMyhome(Node* zone);

  bool scrolling() const override { return Controller_->isDragged(); }
  bool touchBegan(Touch* touch) override { return Controller_->touchBegan(touch); }
  void touchMoved(Touch* touch) override { Controller_->touchMoved(touch); }
  void touchEnded(Touch* touch) override { Controller_->touchEnded(touch); }
  void touchCancelled(Touch* touch) override { Controller_->touchEnded(touch); }

 private:
  void layGround(Sprite* picture, Rect area, int tag);
};
