// What a scene is made of: a place, a look, children, timers, actions and touches.
// Origin lower left, y up; a child's origin is the lower-left corner of its parent's content box.
#pragma once

#include <climits>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"
#include "engine/base/List.h"
#include "engine/base/Object.h"
#include "engine/base/Property.h"
#include "engine/scene/Touch.h"

namespace engine {

class Action;
class Renderer;

class Node : public Object {
 public:
  CREATE(Node)
  Node();
  ~Node() override;
  virtual bool init() { return true; }

  // --- Place and size, in points of the parent
  virtual void setPosition(Point position);
  void setPosition(float x, float y) { setPosition(Point{x, y}); }
  Point position() const { return position_; }
  void setAnchor(Point fraction);  // of the content size: the point that is placed, scaled and turned about
  void setAnchor(float x, float y) { setAnchor(Point{x, y}); }
  Point anchor() const { return anchor_; }
  virtual void setContentSize(Size size);  // before scaling
  Size contentSize() const { return size_; }
  float width() const { return size_.width; }
  float height() const { return size_.height; }
  void setScale(float scale) { setScale(scale, scale); }
  void setScale(float x, float y);
  void setScaleX(float x) { setScale(x, scaleY_); }
  void setScaleY(float y) { setScale(scaleX_, y); }
  float scale() const { return scaleX_; }
  float scaleX() const { return scaleX_; }
  float scaleY() const { return scaleY_; }
  void setRotation(float degrees);  // clockwise
  float rotation() const { return rotation_; }
  void setFlip(float degrees);  // about the vertical axis through the middle: x shrinks by its cosine
  float flip() const { return flip_; }

  // --- Look
  virtual void setVisible(bool visible) { visible_ = visible; }  // a hidden node hides its subtree
  bool visible() const { return visible_; }
  bool visibleWithAncestors() const;
  virtual void setOpacity(int opacity) {
    opacity_ = static_cast<uint8_t>(opacity < 0 ? 0 : opacity > 255 ? 255 : opacity);
  }
  int opacity() const { return opacity_; }
  virtual void setColor(Color color) { color_ = color; }
  Color color() const { return color_; }
  void setPassesLook(bool passes) { passesLook_ = passes; }  // hands colour and opacity on to the children
  Color4 shownColor() const;                                 // with what the parents hand on

  // --- Family. A child that has a parent already moves over from there. A removed node lives to the end of
  // the frame, so that whatever closes its own window may go on. When `onEnter` or `onExit` moves a node that
  // is just being added or removed, it stays where they put it.
  void add(Node* child) { add(child, child ? child->z_ : 0); }
  void add(Node* child, int z) { add(child, z, child ? child->tag_ : -1); }
  virtual void add(Node* child, int z, int tag);
  Node* child(int tag) const;  // direct children, the first match
  template <class T>
  T* child(int tag) const {
    return dynamic_cast<T*>(child(tag));
  }
  // In the order of drawing, as they are now: a loop over them may add and remove.
  List<RefPtr<Node>> children() const;
  Node* parent() const { return parent_; }
  virtual void removeFromParent(bool cleanUp = true);  // clean-up ends all actions and timers of the subtree
  void remove(Node* child, bool cleanUp = true);
  void remove(int tag, bool cleanUp = true);
  void removeAll(bool cleanUp = true);
  // Removed with clean-up, itself or with an ancestor, and not added again: it only waits for its end.
  bool discarded() const { return parent_ ? parent_->discarded() : discarded_; }
  void setZ(int z);
  int z() const { return z_; }
  void setTag(int tag) { tag_ = tag; }
  int tag() const { return tag_; }

  // --- Stage: called at each entry; a parent's own work comes before its children's. Call the base's
  // version.
  virtual void onEnter();
  virtual void onEntered();  // the scene's change is complete
  virtual void onExit();
  bool onStage() const { return onStage_; }

  // --- Spaces
  Transform toParentTransform() const;
  Transform toWorldTransform() const;
  Point toWorld(Point local) const { return toWorldTransform().apply(local); }
  Point toLocal(Point world) const;
  Point toLocal(const Touch* touch) const { return toLocal(touch->location); }
  Rect bounds() const { return toParentTransform().apply(Rect{0, 0, size_.width, size_.height}); }
  bool contains(Point world) const;  // inside the content box; never for a scale of 0
  // Visible with all its ancestors, and `world` inside every clipping view above it.
  bool reachable(Point world) const;
  virtual bool clips(Point world) const { return false; }  // a view answers true for points it cuts off
  // What a window covers is asked for a touch only after the window, whatever the priorities.
  virtual bool isWindow() const { return false; }

  // --- Timers: rest while the node is off stage. call(this, &Shop::tick) with `void tick(float)` or `void
  // tick()`. Interval 0 = every frame; times 0 = for ever; a delay below 0 = one interval.
  void schedule(Callback<float> timer, float interval = 0, int times = 0, float delay = -1);
  void scheduleOnce(Callback<float> timer, float delay) { schedule(std::move(timer), 0, 1, delay); }
  void unschedule(const Callback<float>& timer);
  void unscheduleAll();

  // --- Actions: wait while the node is off stage
  Action* run(Action* action);
  void stop(Action* action);
  void stopAction(int tag);
  Action* action(int tag) const;
  void stopActions();
  int actionCount() const;

  // --- Touches, for nodes that registered with Touches. "Began" says whether it claims the finger.
  virtual bool touchBegan(Touch* touch) { return false; }
  virtual void touchMoved(Touch* touch) {}
  virtual void touchEnded(Touch* touch) {}
  virtual void touchCancelled(Touch* touch) {}

  // --- Drawing: children with negative z, the node itself, the other children
  virtual void visit(Renderer& renderer, const Transform& parent);
  virtual void draw(Renderer& renderer, const Transform& world) {}

 protected:
  // The position is that of the lower-left corner, whatever the anchor.
  void placeByCorner(bool byCorner) {
    byCorner_ = byCorner;
    transformStale_ = true;
  }
  // The child among whose children `child`, `remove` and `removeAll` work in place of this node's own.
  virtual Node* holder() const { return nullptr; }

 private:
  friend class Director;
  friend class Actions;
  void enterStage();
  void finishEntry();
  void leaveStage();
  void cleanUp();
  void sortChildren() const;
  void updateTransform() const;
  bool drawnBefore(const Node& sibling) const;
  int generations() const;
  bool mayAdopt(const Node* child) const;

  Point position_;
  mutable Transform toParent_;  // without the position
  mutable bool transformStale_ = true;
  bool visible_ = true, passesLook_ = false, onStage_ = false, entered_ = false, byCorner_ = false;
  bool discarded_ = false;
  uint8_t opacity_ = 255;
  Color color_;
  mutable bool unsorted_ = false;
  mutable List<RefPtr<Node>> children_;
  Node* parent_ = nullptr;     // cleared by the parent
  Action* actions_ = nullptr;  // those that run on it; kept by Actions
  Size size_;
  Point anchor_;
  float scaleX_ = 1, scaleY_ = 1, rotation_ = 0, flip_ = 0;
  int z_ = 0, tag_ = -1;
  uint64_t order_ = 0;  // grows with each node that is added: decides among children of equal z
};

// A node with the size of the window that can take touches. Scales and turns about its middle, and is placed
// by its lower-left corner until an anchor is set on it.
class Layer : public Node {
 public:
  CREATE(Layer)
  Layer();
  bool init() override;

  void setTouchEnabled(bool enabled);  // off at first; registers at each entry
  void setTouchPriority(int priority, bool swallows);
  int touchPriority() const { return touchPriority_; }

  void onEnter() override;
  void onExit() override;
  virtual void registerTouches();  // at the layer's priority; a layer may register otherwise

 private:
  bool touchEnabled_ = false, touchSwallows_ = false;
  int touchPriority_ = 0;
};

class Scene : public Node {
 public:
  CREATE(Scene)
  bool init() override;
};

}  // namespace engine
