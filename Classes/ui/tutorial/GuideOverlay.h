// What the tutorial and the equipment guide share: a worker who speaks, an arrow, and one area of the window
// through which touches reach the game. A guide says in a table what each of its steps shows.
#pragma once

#include <optional>
#include <string>

#include "Classes/core/Prelude.h"
#include "engine/scene/Node.h"

class DVLabel;

// Where a step's arrow points.
struct GuideAim {
  enum Kind {
    Nothing,
    OverEdge,    // `area` from the middle of the lower edge of a screen
    Middle,      // from the middle of the window
    HudButton,   // from the button under the HUD's child `tag`
    BarButton,   // from the action bar's button `tag`
    PlaceButton  // from the button that confirms a new building
  } kind = Nothing;
  Rect area{};
  int tag = 0;

  Rect inWindow() const;  // empty while the button is not there
};

inline GuideAim overEdge(float x, float y, float w, float h) { return {GuideAim::OverEdge, {x, y, w, h}}; }
inline GuideAim fromMiddle(float x, float y, float w, float h) { return {GuideAim::Middle, {x, y, w, h}}; }
inline GuideAim makeCenterRect(float w, float h) { return fromMiddle(-w / 2, -h / 2, w, h); }
inline GuideAim hudButton(int tag, float side) {
  return {GuideAim::HudButton, {-side / 2, -side / 2, side, side}, tag};
}
Node* hudButtonUnder(int tag);  // null without a HUD

struct GuideStep {
  enum Dialog { Stays, Up, Bottom, Low, Center, Hidden } dialog = Stays;  // where the worker would stand
  GuideAim aim{};
  bool continues = false;  // it shows the continue button
  int arrowLift = 40;      // of the tip over the area's middle; below 0 the arrow points up
};

class GuideOverlay : public Layer {
 public:
  enum Tag { kContinueButton = 100, kDialog = 101 };

  bool init() override;
  void onEnter() override;
  bool touchBegan(Touch* touch) override;

  virtual void taskPlanByIndex(int step) = 0;
  virtual void continueButClick() { taskPlanByIndex(step_ + 1); }
  bool indexIsContinue() const { return continueMenu_->visible(); }

 protected:
  static constexpr float kCheckSeconds = 0.01f;

  virtual void check();  // goes on when the button that it waits for has been pressed
  virtual void touchedText() {}

  void show(const GuideStep& step, const std::string& text);
  void followAim();  // keeps the arrow on its button, as buttons slide in and the map moves
  static void enablePanning(bool enabled);
  static void dropTextures();

  int step_ = 1;
  int lastTouch_ = -1;  // server second
  Rect highlight_;
  WeakPtr<Node> arrow_;
  WeakPtr<DVLabel> continueLabel_;

 private:
  void addParts();
  void setRayFrameBy(Rect area);
  void standAside();
  Size fitBubble(float wordsWidth);
  void playArrowAction();

  GuideStep shown_;
  std::string words_;
  Point wished_{40, 200};       // the middle of his left side
  std::optional<Rect> beside_;  // what he has made room for
  Point arrowTip_;              // at rest
  WeakPtr<Node> dialog_, continueMenu_, continueButton_;
  WeakPtr<DVLabel> text_;
};
