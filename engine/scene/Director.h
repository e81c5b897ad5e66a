// Runs the frames: posted functions, finished requests, timers, actions, scene changes, drawing.
#pragma once

#include <vector>

#include "engine/scene/Application.h"
#include "engine/scene/Node.h"

namespace engine {

class Director {
 public:
  enum class Policy { FixedHeight, ExactFit };  // width follows the screen | the design size fills the screen

  static Director& shared();

  // --- For the game
  void setDesign(Size size, Policy policy);
  // In design points, whatever the number of pixels.
  Size windowSize() const { return window_; }
  Point center() const { return {window_.width / 2, window_.height / 2}; }

  void run(Scene* first);
  void replace(Scene* scene);  // between frames; as `run` when there is none
  void push(Scene* scene);     // the one below is kept and rests
  void pop();
  Scene* running() const { return running_; }
  // The scene that runs after this frame: the home of whatever must not leave with the running one.
  Scene* upcoming() const { return stack_.empty() ? nullptr : stack_.back().get(); }
  void end();  // nothing runs after this frame, and the shell exits
  bool ended() const { return ended_; }

  void pause();  // timers, actions and finished requests wait; drawing, touches, posted functions go on
  void resume();
  bool paused() const { return paused_; }
  void stopAnimation();  // background: the time away never arrives as one large step
  void startAnimation();

  // --- For the shell; touches go to Touches in design points. Drawing is switched off before `start` where
  // there is no OpenGL.
  void start(Application* application, int surfaceWidth, int surfaceHeight);  // first surface: launches
  void surfaceRestored(int surfaceWidth, int surfaceHeight);  // lost context: pictures come again
  void resize(int surfaceWidth, int surfaceHeight);           // same design size, with bars
  void frame(float seconds);
  void setDrawing(bool on);  // off: the frame runs, but is not drawn
  Point toDesign(float surfaceX, float surfaceYFromTop) const;
  void enterBackground();
  void enterForeground();

 private:
  void layOut();
  void openRenderer();
  void dropTop();
  void changeScene();
  void draw();
  void close();

  Application* application_ = nullptr;
  std::vector<RefPtr<Scene>> stack_;  // as it will be after this frame
  RefPtr<Scene> running_;
  Size window_{960, 640}, surface_{960, 640};
  Rect view_{0, 0, 960, 640};  // of the window on the surface, in pixels
  Policy policy_ = Policy::FixedHeight;
  bool paused_ = false, animating_ = true, ended_ = false, background_ = false, skipTime_ = false,
       drawing_ = true, rendererOpen_ = false;
};

}  // namespace engine
