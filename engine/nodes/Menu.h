// Buttons and the menu that gives them touches. The menu stands at the middle of the window until it is
// placed and swallows only when an enabled, visible button lies under the finger and inside every clipping
// view above it.
#pragma once

#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"

namespace engine {

class Button : public Node {
 public:
  CREATE(Button)
  Button() { setAnchor(0.5f, 0.5f); }
  using Node::init;
  // Any nodes; missing ones fall back to the normal one, and none at all is legal.
  bool init(Node* normal, Node* pressed, Node* disabled, Callback<Node*> action);

  void setPicture(Node* normal);  // also the button's size
  void setPressedPicture(Node* pressed);
  void setDisabledPicture(Node* disabled);
  Node* picture() const { return normal_; }

  void setAction(Callback<Node*> action) { action_ = std::move(action); }
  virtual void setEnabled(bool enabled);
  bool enabled() const { return enabled_; }
  bool held() const { return held_; }
  // What it does costs the player something: a hasty finger (Touches::isHasty) does not press it, unless the
  // last press was the same purchase: a row of those goes as fast as the player taps.
  void setCosts(bool costs) { costs_ = costs; }
  bool takesFinger() const;  // the newest one
  void onEnter() override;

  void setOpacity(int opacity) override;  // reaches its own pictures only
  void setColor(Color color) override;

  // Hooks: a finger comes onto the button and leaves it (slides off, is released or cancelled).
  virtual void pressed();
  virtual void released();
  virtual void activate();  // runs the action with this button as the sender

 private:
  void look();
  void putPicture(RefPtr<Node>& place, Node* picture);
  void showPicture();
  RefPtr<Node> pictures_;  // stays below the other children when a picture is swapped
  RefPtr<Node> normal_, pressed_, disabled_;
  Callback<Node*> action_;
  bool enabled_ = true, held_ = false, costs_ = false;
  double hiddenAt_ = 0;  // last, in Touches::secondsSeen; kept for what costs something
};

class Menu : public Layer {
 public:
  CREATE(Menu)
  Menu();
  bool init() override;
  template <class... Buttons>
  bool init(Button* first, Buttons*... rest) {
    if (!init()) return false;
    add(first);
    (add(rest), ...);
    return true;
  }

  // A disabled menu lets touches pass; its buttons keep their look.
  void setEnabled(bool enabled) { enabled_ = enabled; }
  bool enabled() const { return enabled_; }
  void setPriority(int priority);     // -128 at first
  void alignHorizontally(float gap);  // from the left, about the menu's place
  void alignVertically(float gap);    // from the top

  Button* buttonAt(Point world) const;         // the one that a finger there would press
  Button* touched() const { return button_; }  // the one that the finger has come down on, if there is one

  void onExit() override;
  bool touchBegan(Touch* touch) override;
  void touchMoved(Touch* touch) override;
  void touchEnded(Touch* touch) override;
  void touchCancelled(Touch* touch) override;

 private:
  void align(bool horizontally, float gap);
  bool inside(Point world) const;
  void press(bool down);
  void letGo();

  WeakPtr<Touch> finger_;
  RefPtr<Button> button_;  // where the finger began
  Rect area_;              // the place of that button before its hooks scaled it
  bool pressed_ = false;   // the finger is on it
  bool enabled_ = true;
};

}  // namespace engine
