// A window onto a larger container that is dragged, flung and bounces; clips drawing and touches.
// Offset: the container's place in the view: x from 0 (left end) down to view width - content width, y from
// view height - content height (top) up to 0 (bottom). Placed by its lower-left corner.
#pragma once

#include <optional>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/scene/Touches.h"

namespace engine {

class ScrollView;

class ScrollDelegate {
 public:
  virtual ~ScrollDelegate() = default;
  virtual void scrolled(ScrollView* view) {}
  virtual void zoomed(ScrollView* view) {}
};

class ScrollView : public Layer, public Draggable {
 public:
  enum class Direction { Horizontal, Vertical, Both };

  CREATE(ScrollView)
  ScrollView();
  bool init() override { return init(Size{200, 200}); }
  bool init(Size view, Node* container = nullptr);

  void setViewSize(Size size);
  Size viewSize() const { return contentSize(); }
  void setContainer(Node* container);  // an empty one at first
  Node* container() const { return container_; }
  virtual void setContentExtent(Size size);  // of the container
  Size contentExtent() const;
  virtual void setDirection(Direction direction) { direction_ = direction; }
  Direction direction() const { return direction_; }
  void setBounces(bool bounces) { bounces_ = bounces; }  // may be pulled beyond its ends
  void setClipping(bool on) { clipping_ = on; }
  void setScrollEnabled(bool on);  // off: what is inside still takes taps
  // The priority is -201 at first, without swallowing. That of the nearest registered ancestor counts where
  // it is lower, so that a view works inside any panel.
  void setPriority(int priority) { setTouchPriority(priority, false); }

  virtual void setOffset(Point offset, bool animated = false);
  void glideTo(Point offset, float seconds);  // as an animated setOffset, in that time
  Point offset() const;
  Point minOffset() const;  // right end, top
  Point maxOffset() const;  // left end, bottom
  void setZoom(float scale, bool animated = false);
  float zoom() const;
  void setDelegate(ScrollDelegate* delegate, Object* owner);  // forgotten when the owner dies

  bool dragging() const { return finger_.get(); }
  bool moved() const { return moved_; }  // this touch went further than a tap
  bool scrolling() const override { return dragging() && moved_ && offset() != offsetBefore_; }
  Point lastTouch() const { return lastTouch_; }  // in the view's own space

  // The touch steps may be overridden and called from outside (a layer that feeds the view).
  bool touchBegan(Touch* touch) override;
  void touchMoved(Touch* touch) override;
  void touchEnded(Touch* touch) override;
  void touchCancelled(Touch* touch) override;

  void registerTouches() override;
  void onEnter() override;
  void onExit() override;
  bool clips(Point world) const override { return clipping_ && !contains(world); }
  void add(Node* child, int z, int tag) override;  // into the container; found and removed there too
  using Node::add;
  void visit(Renderer& renderer, const Transform& parent) override;

 protected:
  ScrollDelegate* delegate() const { return delegate_.get(); }
  Node* holder() const override { return container_; }
  bool follows(const Touch* touch) const { return touch && finger_ == touch; }
  static bool isTap(const Touch* touch) { return touch->start.distance(touch->location) < 10; }
  virtual void offsetChanged() {}    // before the delegate hears of it
  Point rested(Point offset) const;  // the nearest place where the view comes to rest

 private:
  struct Way {
    double time;
    Point way;
  };
  struct Glide {  // to a place and a zoom within a time
    Point from, to;
    float fromZoom, toZoom, seconds, elapsed;
  };
  void place(Point offset);
  void startGlide(Point offset, float zoom, float seconds);
  void letGo(Point speed);
  void halt();
  void tick(float seconds);
  bool scrollsAlong(Direction axis) const;

  RefPtr<Node> container_;
  Delegate<ScrollDelegate> delegate_;
  Direction direction_ = Direction::Both;
  bool bounces_ = true, clipping_ = true, scrollEnabled_ = true, moved_ = false;
  WeakPtr<Touch> finger_;
  Point lastTouch_, offsetBefore_, speed_;
  double beganAt_ = 0;
  std::vector<Way> ways_;  // of the last moments of a drag: they give the speed of a fling
  std::optional<Glide> glide_;
};

}  // namespace engine
