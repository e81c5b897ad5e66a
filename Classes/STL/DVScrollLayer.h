// Equal pages side by side: a drag snaps to a page, arrow buttons step through them. The owner adds page n
// (from 1) at x = (n - 1) * width, and the layer to a panel.
#pragma once

#include "Classes/core/Prelude.h"
#include "engine/base/Property.h"
#include "engine/scene/Touches.h"

class DVScrollLayerDelegate {
 public:
  virtual ~DVScrollLayerDelegate() = default;
  virtual void pageChanged(Node* sender) = 0;
  virtual void fingerOnPages(bool down) {}
};

class DVScrollLayer : public Layer, public Draggable {
 public:
  // Layers with these two tags behave differently from the others.
  static constexpr int kDailyAwardsTag = 3001;       // its IsMoved becomes kTouched at the first touch
  static constexpr int kTransformedTroopsTag = 741;  // can be moved again sooner after a step by an arrow
  static constexpr int kTouched = 2;

  CREATE(DVScrollLayer)
  using Layer::init;
  virtual bool init(float width, int count, Size viewSize, Point origin);

  // `target` is told of page changes for as long as `owner` lives.
  void setTarget(DVScrollLayerDelegate* target, Object* owner);
  DVScrollLayerDelegate* getTarget() const { return owner_ ? target_ : nullptr; }

  PROPERTY(int, Count, 0)
  PROPERTY(float, Width, 0)  // of a page
  PROPERTY(Size, ViewSize, Size())
  PROPERTY(bool, ClipsToBounds, true)
  PROPERTY(int, IsMoved, 0)                             // kTouched, or what the screen sets
  virtual int getCurrentPage() const { return page_; }  // from 1
  virtual bool getIsScrolling() const { return scrolling_; }
  virtual bool getIsTouched() const { return touched_; }

  void moveToLeft() { step(-1); }
  void moveToRight() { step(1); }
  void setCurContain(int page);  // without scrolling
  void resetIsScrolling() { scrolling_ = false; }

  bool scrolling() const override { return touched_ && dragged_; }
  void registerTouches() override;
  bool touchBegan(Touch* touch) override;
  void touchMoved(Touch* touch) override;
  void touchEnded(Touch* touch) override;
  void touchCancelled(Touch* touch) override;
  void onExit() override;
  bool clips(Point world) const override;
  void visit(Renderer& renderer, const Transform& parent) override;

 private:
  Rect window() const { return {origin_.x, origin_.y, ViewSize_.width, ViewSize_.height}; }
  float pageX(int page) const { return origin_.x + static_cast<float>(1 - page) * Width_; }
  void step(int way);
  void block(float seconds);  // no touch for a while
  void snap();                // to the current page, after a drag
  void tellOfFinger(bool down);

  DVScrollLayerDelegate* target_ = nullptr;
  WeakPtr<Object> owner_;
  int page_ = 1, toldPage_ = 1;
  Point origin_;  // the position while page 1 is shown
  bool scrolling_ = false, touched_ = false, dragged_ = false;
  float touchX_ = 0, xBefore_ = 0;
};
