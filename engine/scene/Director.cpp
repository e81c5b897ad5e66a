/*
 * Runs the game frame by frame and decides which scene is on stage. The shell calls `start` with
 * the first surface, then `frame` over and over; the sizes it reports become a view that drawing
 * and touch conversion share. Calls that change scenes edit only the stack, and `changeScene`
 * later compares its top with the running scene to let one leave and the other enter. Pausing,
 * stopping and ending only set flags, which take effect where `frame` tests them.
 */
#include "engine/scene/Director.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/RenderThread.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Touches.h"
#include "engine/system/HttpClient.h"
#include "engine/system/Notifications.h"
#include "engine/system/Settings.h"

namespace engine {

Director& Director::shared() {
  static auto* director = new Director;
  return *director;
}

// --- Sizes

void Director::setDesign(Size size, Policy policy) {
  if (!CHECK_THAT(size.width > 0 && size.height > 0)) return;
  policy_ = policy;
  window_ = size;
  // The width given yields to the shape of the surface: a height of 640 on 1920 x 1080 makes a
  // window 1137.8 wide.
  if (policy == Policy::FixedHeight) window_.width = size.height * surface_.width / surface_.height;
  layOut();
}

// Where the window stands on the surface: bars stay around it when the shapes differ.
void Director::layOut() {
  view_ = {0, 0, surface_.width, surface_.height};
  if (policy_ == Policy::FixedHeight) {
    // The smaller ratio keeps the whole window visible: 960 x 640 on 1920 x 1600 takes min(2, 2.5)
    // = 2, so the view is 1920 x 1280 and starts at y 160.
    float scale = std::min(surface_.width / window_.width, surface_.height / window_.height);
    Size size = window_ * scale;
    view_ = {(surface_.width - size.width) / 2, (surface_.height - size.height) / 2, size.width, size.height};
  }
  if (rendererOpen_) Renderer::shared().setView(window_, view_);
}

// Turns y over, then undoes the view. With a 960 x 640 window in the view {0, 160, 1920, 1280} of
// a 1920 x 1600 surface, (960, 400) becomes (480, 520). A point on a bar lands outside the window.
Point Director::toDesign(float x, float yFromTop) const {
  return {(x - view_.x) / view_.width * window_.width,
          (surface_.height - yFromTop - view_.y) / view_.height * window_.height};
}

// --- Scenes. The stack changes at once, what runs follows between the frames.

void Director::run(Scene* first) { replace(first); }

void Director::dropTop() {
  RefPtr<Scene> top = stack_.back();
  stack_.pop_back();
  if (top != running_) top->cleanUp();  // the running one lives until the change
}

// A scene replaced before it ran is cleaned up without ever entering. Going back to the running
// scene within the same frame therefore changes nothing on stage.
void Director::replace(Scene* scene) {
  if (!CHECK_THAT(scene != nullptr)) return;
  RefPtr<Scene> next(scene);
  if (!stack_.empty() && stack_.back() != next) dropTop();
  if (stack_.empty() || stack_.back() != next) stack_.push_back(next);
}

void Director::push(Scene* scene) {
  if (CHECK_THAT(scene && std::find(stack_.begin(), stack_.end(), RefPtr<Scene>(scene)) == stack_.end()))
    stack_.push_back(scene);
}

void Director::pop() {
  if (CHECK_THAT(stack_.size() > 1)) dropTop();
}

void Director::changeScene() {
  if (upcoming() == running_) return;
  if (RefPtr<Scene> old = running_) {
    // Hooks called from here may still edit the stack, so the search below and `upcoming` read it
    // afterwards. A scene merely covered by a push is found there and keeps its timers and
    // actions.
    old->leaveStage();
    if (std::find(stack_.begin(), stack_.end(), old) == stack_.end()) old->cleanUp();
  }
  running_ = upcoming();
  if (!running_) return;
  RefPtr<Scene> entering = running_;
  entering->enterStage();
  entering->finishEntry();
}

void Director::end() { ended_ = true; }

// --- Time

void Director::pause() { paused_ = true; }
void Director::resume() { paused_ = false; }

void Director::stopAnimation() { animating_ = false; }

void Director::startAnimation() {
  if (!animating_) skipTime_ = true;
  animating_ = true;
}

void Director::frame(float seconds) {
  if (ended_) return close();
  if (!animating_) return;
  // The exchange comes first so that this frame uses up the flag whatever the time. A negative
  // time or a NaN fails the comparison and counts as 0.
  if (std::exchange(skipTime_, false) || !(seconds > 0)) seconds = 0;

  RenderThread::runPosted();
  // Any answer may pause the game: the others wait then.
  for (size_t answers = HttpClient::shared().answers(); answers > 0 && !paused_; --answers)
    HttpClient::shared().deliver();
  // Tested again before each step, since a timer may pause the game before the actions have their
  // turn.
  if (!paused_) Scheduler::shared().advance(seconds);
  if (!paused_) Actions::shared().advance(seconds);
  // An end called up to here closes before a new scene could enter; a later one waits for the next
  // frame.
  if (ended_) return close();
  changeScene();
  Touches::shared().frame(seconds);
  if (drawing_) draw();
  ReleasePool::drain();
}

void Director::close() {
  while (!stack_.empty()) dropTop();
  // The stack is empty now, so the running scene leaves, is cleaned up, and none follows it.
  changeScene();
  ReleasePool::drain();
}

// --- Drawing

void Director::openRenderer() {
  if (std::exchange(rendererOpen_, true)) return;
  Renderer::shared().start(static_cast<int>(surface_.width), static_cast<int>(surface_.height));
  Renderer::shared().setView(window_, view_);
}

void Director::setDrawing(bool on) { drawing_ = on; }

void Director::draw() {
  openRenderer();
  Renderer& renderer = Renderer::shared();
  renderer.beginFrame();
  if (running_) running_->visit(renderer, Transform{});
  renderer.endFrame();
}

// --- The shell

void Director::start(Application* application, int surfaceWidth, int surfaceHeight) {
  RenderThread::claim();
  application_ = application;
  ended_ = paused_ = background_ = false;
  animating_ = true;
  // One point is one pixel until the game calls `setDesign`. A window size set before `start` is
  // overwritten here, so the call belongs in `launched`.
  surface_ = window_ = {static_cast<float>(surfaceWidth), static_cast<float>(surfaceHeight)};
  layOut();
  if (drawing_) openRenderer();
  if (application_ && !application_->launched()) {
    warn("the application did not start");
    end();
  }
  skipTime_ = true;  // what the start took
}

void Director::surfaceRestored(int surfaceWidth, int surfaceHeight) {
  surface_ = {static_cast<float>(surfaceWidth), static_cast<float>(surfaceHeight)};
  layOut();
  if (std::exchange(rendererOpen_, false)) openRenderer();  // which makes again what the context held
  Notifications::shared().post("event_come_to_foreground");
}

void Director::resize(int surfaceWidth, int surfaceHeight) {
  if (surfaceWidth <= 0 || surfaceHeight <= 0) return;  // minimised
  surface_ = {static_cast<float>(surfaceWidth), static_cast<float>(surfaceHeight)};
  if (rendererOpen_) Renderer::shared().start(surfaceWidth, surfaceHeight);
  layOut();
}

void Director::enterBackground() {
  if (std::exchange(background_, true)) return;
  Touches::shared().cancelAll();
  if (application_) application_->enteredBackground();
  // Follows the application's hook, so that settings changed there are written too.
  Settings::shared().flush();  // the system may end the game without another word
  stopAnimation();
}

void Director::enterForeground() {
  if (!std::exchange(background_, false)) return;
  startAnimation();
  if (application_) application_->enteringForeground();
}

}  // namespace engine
