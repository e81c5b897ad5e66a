// Timers: when they are called, with what, and what may happen inside a call.
#include <gmock/gmock.h>

#include "engine/scene/Scheduler.h"
#include "tests/support/Stage.h"

using namespace engine;
using testing::ElementsAre;
using testing::FloatEq;
using testing::FloatNear;
using testing::Pointwise;

namespace {

// A node that notes the seconds passed to each call. The hook runs after the note is made, so it
// may stop, pause or remove the node and still find its own call counted.
struct Ticker : Node {
  CREATE(Ticker)
  void tick(float seconds) {
    calls.push_back(seconds);
    if (inside) inside();
  }
  void other() { ++others; }
  std::vector<float> calls;
  int others = 0;
  std::function<void()> inside;
};

}  // namespace

class Timer : public support::Stage {
 protected:
  void SetUp() override {
    Stage::SetUp();
    ticker = Ticker::create();
  }
  // Indexes of the frames in which the timer was called, when each frame is so long.
  std::vector<int> framesCalled(int count, float seconds) {
    std::vector<int> called;
    for (int i = 1; i <= count; ++i) {
      size_t before = ticker->calls.size();
      frame(seconds);
      if (ticker->calls.size() > before) called.push_back(i);
      EXPECT_LE(ticker->calls.size(), before + 1);
    }
    return called;
  }
  Scheduler& scheduler = Scheduler::shared();
  RefPtr<Ticker> ticker;
};

TEST_F(Timer, CallsFollowIntervalDelayAndNumber) {
  // Zero times means without end, and a delay of -1 waits one interval first. After a delay of 0
  // the interval still counts from the start: frames 1, 4, 8, not 1, 5, 9. An interval of 0.6 is
  // due at 0.6, 1.2, 1.8, 2.4 and 3.0 s, which frames of 0.25 s reach in frames 3, 5, 8, 10 and
  // 12, so the overshoot carries over.
  struct {
    float interval = 0;
    int times = 0;
    float delay = -1;
    std::vector<int> frames;  // those of 12 frames of 0.25 s in which the timer is called
  } cases[] = {
      {.interval = 1, .frames = {4, 8, 12}},
      {.interval = 1, .times = 2, .frames = {4, 8}},
      {.interval = 1, .delay = 0, .frames = {1, 4, 8, 12}},
      {.interval = 0.5, .delay = 2, .frames = {8, 10, 12}},
      {.times = 3, .frames = {1, 2, 3}},
      {.times = 1, .delay = 0.6f, .frames = {3}},
      {.times = 1, .delay = 0, .frames = {1}},
      {.interval = 0.6f, .frames = {3, 5, 8, 10, 12}},
  };
  for (auto& c : cases) {
    ticker->calls.clear();
    scheduler.schedule(call(ticker.get(), &Ticker::tick), c.interval, c.times, c.delay);
    EXPECT_EQ(framesCalled(12, 0.25f), c.frames) << c.interval << " " << c.times << " " << c.delay;
    // Clears the entry, as the next case uses the same object and method and would otherwise take
    // over its passed time.
    scheduler.unscheduleAll(ticker);
  }
  EXPECT_EQ(scheduler.count(), 0);
}

TEST_F(Timer, RoundingOfFrameTimesLosesNoCall) {
  scheduler.schedule(call(ticker.get(), &Ticker::tick), 0.6f);
  // Three times 0.2f need not add up to exactly 0.6f, so a strict comparison could put the call
  // off to frame 4.
  EXPECT_THAT(framesCalled(6, 0.2f), ElementsAre(3, 6));
  ticker->calls.clear();
  scheduler.schedule(call(ticker.get(), &Ticker::tick), 1, 0, 1);
  // Over 180 frames the small errors add up, and still none of the calls may slip by a frame.
  EXPECT_THAT(framesCalled(180, kFrame), ElementsAre(60, 120, 180));
}

TEST_F(Timer, MissedIntervalsAreDroppedAndTheRestCountsOn) {
  scheduler.schedule(call(ticker.get(), &Ticker::tick), 1);
  // Three intervals end in this frame but make one call, which gets the whole 3.75 s. The
  // remaining 0.75 s count on, so 0.25 s more bring the next call.
  frame(3.75f);
  frame(0.25f);
  frame(0.5f);
  EXPECT_THAT(ticker->calls, ElementsAre(3.75f, 0.25f));
  frame(0.5f);
  // The argument is the time since the last call, 0.5 + 0.5, not the length of the frame.
  EXPECT_THAT(ticker->calls, ElementsAre(3.75f, 0.25f, 1));
}

TEST_F(Timer, TinyFramesAreFine) {
  scheduler.schedule(call(ticker.get(), &Ticker::tick));
  scheduler.schedule(call(ticker.get(), &Ticker::other), 0.5f);
  // All 50 frames together last 5e-9 s: the timer without an interval is still called in each, and
  // the one of 0.5 s not yet.
  frames(50, 1e-10f);
  EXPECT_EQ(ticker->calls.size(), 50u);
  EXPECT_EQ(ticker->others, 0);
}

TEST_F(Timer, OneEntryForAnObjectAndItsMethod) {
  auto timer = call(ticker.get(), &Ticker::tick);
  scheduler.schedule(timer, 1);
  frame(0.75f);
  scheduler.schedule(timer, 0.5f);  // the time that has passed counts for the new interval
  EXPECT_EQ(scheduler.count(), 1);
  // 0.75 + 0.01 s is already past the new interval of 0.5 s, so the call comes at once.
  frame(0.01f);
  EXPECT_EQ(ticker->calls.size(), 1u);

  ticker->scheduleOnce(call(ticker.get(), &Ticker::other), 1);
  scene()->add(ticker);
  frame(0.75f);
  // Unlike schedule above, this forgets the 0.75 s that have passed, so the call comes 0.75 + 0.25
  // s from here.
  ticker->scheduleOnce(call(ticker.get(), &Ticker::other), 1);  // its wait begins anew
  frame(0.75f);
  EXPECT_EQ(ticker->others, 0);
  frame(0.25f);
  EXPECT_EQ(ticker->others, 1);
}

TEST_F(Timer, MayBeStoppedAndSetAgainInsideItsOwnCall) {
  auto timer = call(ticker.get(), &Ticker::tick);
  // Removing the entry first drops its passed time. Called in frame 1, the timer therefore waits a
  // full 0.5 s and comes again in frame 3.
  ticker->inside = [&] {
    scheduler.unschedule(timer);
    scheduler.schedule(timer, 0.5f);
  };
  scheduler.schedule(timer);
  EXPECT_THAT(framesCalled(6, 0.25f), ElementsAre(1, 3, 5));

  // The entry ends with this call, but ending it must not take away the one that was just set in
  // its place.
  ticker->inside = [&] { scheduler.schedule(timer, 0, 1, 0.5f); };  // a single call that sets itself
  scheduler.schedule(timer, 0, 1, 0);
  EXPECT_THAT(framesCalled(5, 0.25f), ElementsAre(1, 3, 5));

  ticker->inside = [&] { scheduler.unscheduleAll(ticker); };
  scheduler.schedule(timer);
  // Its turn comes after the ticker's in the same frame, so it must be dropped although the pass
  // over the timers has begun.
  scheduler.schedule(call(ticker.get(), &Ticker::other));  // would be called later in the same frame
  EXPECT_THAT(framesCalled(3, 0.25f), ElementsAre(1));
  EXPECT_EQ(ticker->others, 0);
  scheduler.unschedule(timer);  // nothing runs: nothing happens
}

TEST_F(Timer, ADeadTargetIsNotCalledAndItsAddressIsFree) {
  struct Body : Object {
    void tick() { ++ticks; }
    int ticks = 0;
  };
  auto body = RefPtr<Body>::adopt(new Body);
  scheduler.schedule(call(body.get(), &Body::tick));
  scheduler.pause(body);
  // Fixed storage lets two bodies live one after the other at the same address, which a heap would
  // not promise.
  alignas(Body) unsigned char place[sizeof(Body)];
  Body* first = new (place) Body;
  scheduler.schedule(call(first, &Body::tick));
  scheduler.pause(first);
  first->~Body();
  body = nullptr;
  Body* second = new (place) Body;
  scheduler.schedule(call(second, &Body::tick));
  frame();
  // A stale pause of the first body would give 0 here, and its stale timer would give 2.
  EXPECT_EQ(second->ticks, 1);
  // The body lives on the stack without a reference count to end it, so its timer and its
  // destructor are seen to by hand.
  scheduler.unscheduleAll(second);
  second->~Body();
}

TEST_F(Timer, ATimerMayRemoveItsOwnNodeAndGoOn) {
  Ticker* shown = Ticker::create();
  WeakPtr<Ticker> weak = shown;
  scene()->add(shown);
  int done = 0;
  // The hook is itself a member of the node it removes. The node has to stay alive until the call
  // returns, as calls is read after the drain, and must be gone once the frame is over.
  shown->inside = [&, shown] {
    shown->removeFromParent();
    ReleasePool::drain();
    done = static_cast<int>(shown->calls.size());
  };
  shown->schedule(call(shown, &Ticker::tick));
  frame();
  EXPECT_EQ(done, 1);
  EXPECT_EQ(weak.get(), nullptr);
}

TEST_F(Timer, ANodesTimersRestOffStageAndTheSchedulersDoNot) {
  ticker->schedule(call(ticker.get(), &Ticker::tick));
  scheduler.schedule(call(ticker.get(), &Ticker::other));
  frames(2);
  EXPECT_EQ(ticker->calls.size(), 0u);
  EXPECT_EQ(ticker->others, 2);
  scene()->add(ticker);
  frame();
  EXPECT_EQ(ticker->calls.size(), 1u);
  // With false the node keeps its timers and takes them up again on its return.
  ticker->removeFromParent(false);
  frame();
  EXPECT_EQ(ticker->calls.size(), 1u);
  scene()->add(ticker);
  frame();
  EXPECT_EQ(ticker->calls.size(), 2u);

  scheduler.pause(ticker);
  frame();
  ticker->removeFromParent(false);
  scene()->add(ticker);  // entering does not undo the pause
  frame();
  EXPECT_EQ(ticker->calls.size(), 2u);
  scheduler.resume(ticker);
  frame();
  EXPECT_EQ(ticker->calls.size(), 3u);

  // Without false the node's timers end, including the one set through the scheduler. The ticker
  // is still held by the test, so it is the removal and not its death that clears them.
  ticker->removeFromParent();
  frame();
  EXPECT_EQ(scheduler.count(), 0);
}

TEST_F(Timer, APauseOutlastsTheTimers) {
  const auto tick = call(ticker.get(), &Ticker::tick);
  scene()->add(ticker);
  ticker->schedule(tick);
  scheduler.pause(ticker);
  // The pause belongs to the node and not to an entry, so it holds with no timers left and applies
  // to the one set next.
  ticker->unschedule(tick);
  ticker->unscheduleAll();
  ticker->schedule(tick);
  frame();
  EXPECT_TRUE(ticker->calls.empty());
  scheduler.resume(ticker);
  frame();
  EXPECT_EQ(ticker->calls.size(), 1u);
}

TEST_F(Timer, APlainFunctionGoesWithItsNode) {
  auto held = std::make_shared<int>(0);
  Node* node = Node::create();
  scene()->add(node);
  node->schedule([held](float) { ++*held; }, 0, 2);
  frames(3);
  EXPECT_EQ(*held, 2);
  // After its second and last call the function is destroyed, which leaves the test as the only
  // holder.
  EXPECT_EQ(held.use_count(), 1);
  node->schedule([held](float) { ++*held; });
  node->removeFromParent();
  // Checked without a frame in between: the removal itself lets go of the function.
  EXPECT_EQ(held.use_count(), 1);
}
