// Moves and scales a layer under the fingers: one pans and flings it, two zoom about their middle. Whatever
// happens, the layer's bounds cover the window. The bodies steer it through its switches.
#pragma once

#include <vector>

#include "Classes/core/Prelude.h"
#include "engine/scene/Action.h"

class DVPanZoomController : public Object {
 public:
  static DVPanZoomController* create(Layer* node);
  bool initWithNode(Layer* node);

  PROPERTY(WeakPtr<Layer>, Node, nullptr)
  PROPERTY(bool, CenterOnPinch, true)    // nobody asks: a pinch always zooms about the fingers
  PROPERTY(bool, ZoomOnDoubleTap, true)  // nor for this: a double tap is two taps on a building
  PROPERTY(float, ZoomRate, 0.002f)      // scale a point of finger distance
  PROPERTY(float, ZoomInLimit, 0.5f)     // the largest scale
  PROPERTY(float, ZoomOutLimit, 1)       // the smallest
  PROPERTY(float, SwipeVelocityMultiplier, 100)
  PROPERTY(float, ScrollDuration, 0.4f)  // seconds of a fling
  PROPERTY(float, ScrollDamping, 0.4f)   // share of the way to the finger that each of its moves makes
  PROPERTY(float, PinchDamping, 0.8f)
  PROPERTY(float, PinchDistanceThreshold, 5)
  PROPERTY(float, DoubleTapZoomDuration, 0.2f)
  PROPERTY(float, ZoomCenteringDamping, 0.9f)
  PROPERTY(Rect, BoundingRect, Rect())  // of the layer: what has to cover the window
  PROPERTY(Rect, WindowRect, Rect())
  virtual float getOptimalZoomOutLimit() const;  // where the bounds just cover the window
  PROPERTY(bool, IsStopMove, false)              // troops are being dropped: moves count for nothing
  PROPERTY(bool, IsMoveBuilding, false)          // a building is being dragged; ends with the finger
  PROPERTY(bool, IsMultipoint, false)            // two fingers are down
  PROPERTY(bool, IsEnableTouch, true)
  PROPERTY(bool, IsEnableScroll, true)

  void enableWithTouchPriority(int priority, bool swallows);
  void disable();

  // The layer hands its fingers on.
  virtual bool touchBegan(Touch* touch);
  virtual void touchMoved(Touch* touch);
  virtual void touchEnded(Touch* touch);
  bool isDragged() const;  // a finger has taken the layer further than a tap would
  bool isPinched() const { return IsMultipoint_ && pinched_; }

  void updatePosition(Point position);
  Point boundPos(Point position) const;  // the nearest position at which the bounds cover the window

  // Brings a point of the layer to the middle of the window, or a share of the way there.
  void centerOnPoint(Point point, float share = 1);
  void centerOnPoint(Point point, float seconds, float easeRate);
  void centerOnPointPixels(Point point, float share) { centerOnPoint(point, share); }
  void centerPixelsActionOnPoint(Point point);  // glides there until a finger comes down
  void cancelCenterAction();

 private:
  struct Sample {
    double time;
    Point place;
  };
  void beginPan();
  void beginPinch();
  void pinch();
  void fling();
  Point flickSpeed() const;
  void record(const Touch* touch);
  void rest();
  void glideTo(Point position, float seconds, float easeRate);
  void bring(Point point, Point place, float share = 1);
  void scheduleCenter();
  void zoomOffSchdule();
  void endEaseBack();
  float fingerDistance() const;
  Point fingerMiddle() const;

  std::vector<RefPtr<Touch>> fingers_;  // two at most
  std::vector<Sample> trail_;           // of the finger that pans, while it may still become a fling
  Point grip_;                          // the point of the layer that the fingers hold
  float startDistance_ = 0, startScale_ = 1;
  bool pinched_ = false;  // two fingers have set out together, and no other has come down since
  Point centerTarget_;
};

// Scales the controller's layer while a point of it stays in the middle of the window.
struct DVPanZoomControllerScale {
  static TimedAction* create(float seconds, float scale, DVPanZoomController* controller, Point middle);
};
