// A window onto a larger container that is dragged, flung and bounces; clips drawing and touches.
// Offset: the container's place in the view: x from 0 (left end) down to view width - content width, y from
// view height - content height (top) up to 0 (bottom). Placed by its lower-left corner.
#pragma once

#include "engine/nodes/ClipNode.h"

namespace engine {

class ScrollView;

class ScrollDelegate {
 public:
  virtual ~ScrollDelegate() = default;
  virtual void scrolled(ScrollView* view) {}
  virtual void zoomed(ScrollView* view) {}
};

class ScrollView : public Layer {
 public:
  enum class Direction { Horizontal, Vertical, Both };

  CREATE(ScrollView)
  ScrollView();
  bool init() override { return init(Size{200, 200}); }
  bool init(Size view, Node* container = nullptr);

  void setViewSize(Size size);
  Size viewSize() const { return contentSize(); }
  void setContainer(Node* container);
  Node* container() const { return container_; }
  virtual void setContentExtent(Size size);  // of the container
  Size contentExtent() const;
  void setDirection(Direction direction) { direction_ = direction; }
  Direction direction() const { return direction_; }
  void setBounces(bool bounces) { bounces_ = bounces; }
  void setClipping(bool on) { clipping_ = on; }
  void setScrollEnabled(bool on);  // off: what is inside still takes taps
  bool scrollEnabled() const { return scrollEnabled_; }
  // Priority -201 without swallowing, or the nearest registered ancestor's where that is lower.
  void setPriority(int priority);

  virtual void setOffset(Point offset, bool animated = false);
  Point offset() const;
  Point minOffset() const;
  Point maxOffset() const;
  void setZoom(float scale, bool animated = false);
  float zoom() const;
  void setDelegate(ScrollDelegate* delegate, Object* owner);  // forgotten when the owner dies

  bool dragging() const { return dragging_; }
  bool moved() const { return moved_; }           // this touch went further than a tap
  Point lastTouch() const { return lastTouch_; }  // in the view's own space

  // The touch steps may be overridden and called from outside (a layer that feeds the view).
  bool touchBegan(Touch* touch) override;
  void touchMoved(Touch* touch) override;
  void touchEnded(Touch* touch) override;
  void touchCancelled(Touch* touch) override;

  void registerTouches() override;
  bool clips(Point world) const override { return clipping_ && !contains(world); }
  void add(Node* child, int z, int tag) override;  // into the container
  using Node::add;
  void visit(Renderer& renderer, const Transform& parent) override;

 protected:
  ScrollDelegate* delegate() const { return owner_ ? delegate_ : nullptr; }

 private:
  void glide(float seconds);
  void settle(bool animated);
  Point clamped(Point offset) const;

  RefPtr<Node> container_;
  ScrollDelegate* delegate_ = nullptr;
  WeakPtr<Object> owner_;
  Direction direction_ = Direction::Both;
  bool bounces_ = true, clipping_ = true, scrollEnabled_ = true, dragging_ = false, moved_ = false,
       ownPriority_ = false;
  Point lastTouch_, speed_, target_;
  bool toTarget_ = false;
};

}  // namespace engine
