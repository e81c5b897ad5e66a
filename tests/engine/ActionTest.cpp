// Actions: exact ends, the time that passes between them, stopping from inside, what they keep alive.
#include <gmock/gmock.h>

#include <cmath>

#include "engine/scene/Action.h"
#include "tests/support/Stage.h"

using namespace engine;
using testing::ElementsAre;

// Every test begins with a fresh node of 100 x 50 points on the scene and an empty `written`.
// Actions append letters to it, so its text shows which steps ran and in which order.
class ActionRun : public support::Stage {
 protected:
  void SetUp() override {
    Stage::SetUp();
    node = Node::create();
    node->setContentSize({100, 50});
    scene()->add(node);
  }
  // An action that writes a letter.
  Action* letter(char c) {
    // The lambda holds the bare fixture pointer, so such an action may run only while its test
    // does.
    return act::call([this, c] { written += c; });
  }
  // The text written so far, after each of `count` frames.
  std::vector<std::string> written_after(int count, float seconds) {
    std::vector<std::string> all;
    // An entry is the whole text so far, not what the frame added: a frame in which nothing runs
    // repeats the entry before it.
    while (count-- > 0) {
      frame(seconds);
      all.push_back(written);
    }
    return all;
  }
  // This reference keeps the node alive while a test has it off the scene.
  RefPtr<Node> node;
  std::string written;
};

TEST_F(ActionRun, EndsAreExactWhateverTheFrames) {
  // Ends are compared exactly, so adding the way to the start isn't good enough. From y = 1e6,
  // where floats lie 0.0625 apart, 1e6 + (33.3 - 1e6) gives 33.3125; the last step has to set the
  // end itself.
  const Point end{0.1f + 700.7f, 33.3f};
  for (float seconds : {0.013f, 0.1f, 5.0f}) {
    node->setPosition(123.4f, 1e6f);
    node->setScale(0.3f);
    node->setRotation(77.7f);
    node->setOpacity(13);
    node->setColor({1, 2, 3});
    Action* all =
        act::together(act::moveTo(1, end), act::scaleTo(0.5f, 1.1f, -0.7f), act::rotateTo(0.9f, -33.3f),
                      act::easeOut(act::fadeTo(0.7f, 201), 3), act::tintTo(0.3f, {9, 250, 7}),
                      act::easeExponentialIn(act::flip(0.4f, 0, 180)));
    node->run(all);
    // A hundred frames of 0.013 s make 1.3 s, more than the longest action of 1 s even if the
    // first frame doesn't count. Frames of 5 s overshoot all the ends at once.
    for (int i = 0; i < 100; ++i) frame(seconds);
    EXPECT_EQ(node->position(), end);
    EXPECT_EQ(node->scaleX(), 1.1f);
    EXPECT_EQ(node->scaleY(), -0.7f);
    EXPECT_EQ(node->rotation(), -33.3f);
    EXPECT_EQ(node->opacity(), 201);
    EXPECT_EQ(node->color(), (Color{9, 250, 7}));
    EXPECT_EQ(node->flip(), 180);
    EXPECT_EQ(node->actionCount(), 0);
  }
}

TEST_F(ActionRun, TimeBeginsAtTheFirstStep) {
  node->run(act::moveTo(1, {100, 0}));
  frame(20);  // a scene that took long to load
  // The first frame only starts the action, so its 20 s are not counted. The next 0.25 of 1 s then
  // covers a quarter of the 100 points.
  EXPECT_EQ(node->position(), (Point{0, 0}));
  frame(0.25f);
  EXPECT_EQ(node->position(), (Point{25, 0}));
}

TEST_F(ActionRun, NoTimeIsLostBetweenTheStepsOfASequence) {
  std::vector<RefPtr<Action>> steps;
  for (int i = 0; i < 10; ++i) steps.push_back(act::moveBy(0.1f, {10, 0}));
  node->run(act::sequence(steps));
  // This frame starts the first step, so the seven that follow count in full.
  frame(0);
  for (int i = 0; i < 7; ++i) frame(0.07f);
  // Seven frames of 0.07 s are 0.49 s at 100 points a second, hence 49. The second frame ends at
  // 0.14 s, past the first step's end at 0.1 s, and the 0.04 s left over must go to the second
  // step.
  EXPECT_NEAR(node->position().x, 49, 0.01);
}

TEST_F(ActionRun, DurationZeroGoesOnAtOnceAndDelayZeroOnTheNextFrame) {
  node->run(act::sequence(act::moveTo(0, {5, 5}), letter('a'), act::delay(0), letter('b'), act::hide(),
                          act::place({7, 7}), letter('c')));
  // The first frame finishes the move of no duration, writes "a" and stops at the delay. The
  // second runs everything after it, since none of those steps takes time, and the third finds
  // nothing left.
  EXPECT_THAT(written_after(3, 0.1f), ElementsAre("a", "abc", "abc"));
  EXPECT_FALSE(node->visible());
  EXPECT_EQ(node->position(), (Point{7, 7}));
}

TEST_F(ActionRun, ARepeatedActionMakesAtMostOneRoundAFrame) {
  node->run(act::forever(letter('x')));
  node->run(act::repeat(act::sequence(act::delay(0.1f), letter('o')), 3));
  // A round of `letter('x')` takes no time, so without a limit per frame the first loop would
  // never return. The thousand frames together last only 1e-7 s, so the delay of 0.1 s doesn't end
  // and no "o" is written.
  for (int i = 0; i < 1000; ++i) frame(1e-10f);
  EXPECT_EQ(written, std::string(1000, 'x'));
  written.clear();
  // Ten seconds would be enough for a hundred rounds of the delay, yet each frame adds one "o".
  // After the third the repeat is over and only "x" goes on.
  EXPECT_THAT(written_after(4, 10), ElementsAre("xo", "xoxo", "xoxoxo", "xoxoxox"));
}

TEST_F(ActionRun, RoundsKeepTheirRate) {
  node->run(act::forever(act::moveBy(0.1f, {1, 0})));
  frame(0);
  for (int i = 0; i < 600; ++i) frame(1.0f / 60);
  // 600 frames of 1/60 s are 10 s, or 100 rounds of 0.1 s at one point each. The tolerance leaves
  // room for about one round that is just ending.
  EXPECT_NEAR(node->position().x, 100, 1.1);
  float before = node->position().x;
  frame(30);  // missed rounds are not made up for
  for (int i = 0; i < 6; ++i) frame(1.0f / 60);
  // Making up for 30 s would add about 300 points. The long frame may finish a round and the six
  // short ones, 0.1 s together, about one more, so 4 is a roomy bound.
  EXPECT_LT(node->position().x, before + 4);
}

TEST_F(ActionRun, StoppingFromInsideRunsNoRemainingStep) {
  std::function<void()> cases[] = {
      [&] { node->stopActions(); },
      [&] { node->stopAction(5); },
      [&] { node->removeFromParent(); },
  };
  for (auto& stop : cases) {
    // Only the removal leaves the node without a parent; this check keeps the cases independent of
    // their order.
    if (!node->parent()) scene()->add(node);
    written.clear();
    // The tag belongs to the whole sequence, so `stopAction(5)` ends the sequence from within one
    // of its own steps.
    node->run(act::sequence(letter('a'), act::call(stop), letter('b'))->tagged(5));
    frames(3);
    EXPECT_EQ(written, "a");
    EXPECT_EQ(node->actionCount(), 0);
  }
}

TEST_F(ActionRun, AnActionMayBeRunAgainAlsoFromInsideItself) {
  RefPtr<Action> action;
  int rounds = 0;
  // `action` is captured by reference because it is still null while the sequence is being built.
  // The first two calls start the sequence over before "b" is reached, the third lets it go on:
  // "a", "a", "ab".
  action = act::sequence(letter('a'), act::call([&] {
                           if (++rounds < 3) node->run(action);
                         }),
                         letter('b'));
  node->run(action);
  frames(6);
  EXPECT_EQ(written, "aaab");
  // `rounds` is already 3, so from here on a run writes a plain "ab".
  node->run(action);
  frames(2);
  EXPECT_EQ(written, "aaabab");
  node->run(action);
  node->run(action);  // one object runs once
  EXPECT_EQ(node->actionCount(), 1);
}

TEST_F(ActionRun, TagsFindAndStop) {
  // The largest and smallest int are ordinary tags. The actions repeat forever, so none of them
  // leaves by itself.
  Action* first = node->run(act::forever(letter('a'))->tagged(INT_MAX));
  node->run(act::forever(letter('b'))->tagged(INT_MIN));
  node->run(act::forever(letter('c')));
  EXPECT_EQ(node->action(INT_MAX), first);
  EXPECT_EQ(node->action(3), nullptr);
  node->stopAction(INT_MAX);
  node->stopAction(3);
  node->stopAction(-1);  // no tag was given: nothing is meant
  frame();
  // The first action was stopped before any frame, so it never wrote its "a"; the untagged one was
  // not touched by -1.
  EXPECT_EQ(written, "bc");
}

TEST_F(ActionRun, ActionsWaitOffStageAndGoOnAtTheNextEntry) {
  node->run(act::sequence(act::delay(1), letter('a'), act::removeSelf(false), letter('b')));
  frame(0);
  frame(0.5f);
  // With false the node keeps its actions while it is off the stage; a plain `removeFromParent()`
  // ends them.
  node->removeFromParent(false);
  frames(3, 10);
  EXPECT_EQ(written, "");
  scene()->add(node);
  // The delay goes on from 0.5 s, without the frames spent off stage: 0.9 s here, still short of 1
  // s, and 1.1 s after the next frame.
  frame(0.4f);
  EXPECT_EQ(written, "");
  frame(0.2f);
  EXPECT_EQ(written, "a");  // it took its node off in the middle of a step
  EXPECT_EQ(node->parent(), nullptr);
  scene()->add(node);
  frame();
  // The sequence stopped right after the removal, and its last step runs once the node is back on
  // the scene.
  EXPECT_EQ(written, "ab");
}

namespace {
// Writes "!" when it is called and "~" when it dies, so one string shows both events in order. It
// keeps a reference to that string, which has to outlive it.
struct Receiver : Node {
  explicit Receiver(std::string& out) : out(out) {}
  ~Receiver() override { out += "~"; }
  void hear() { out += "!"; }
  std::string& out;
};
}  // namespace

TEST_F(ActionRun, ACallKeepsItsObjectUntilItHasRunWasStoppedOrTheNodeWent) {
  // An adopted object doesn't wait in the release pool: it dies the moment its last holder lets
  // go, which makes the time of the "~" exact.
  auto fresh = [&] { return RefPtr<Receiver>::adopt(new Receiver(written)); };
  auto run = [&](Receiver* receiver) {
    node->run(act::sequence(act::delay(0.1f), act::call(call(receiver, &Receiver::hear)), act::delay(9)));
  };
  // The temporary reference ends with this statement, so from here on the action alone keeps the
  // receiver.
  run(fresh());
  frames(2, 1);
  // The sequence still has most of its delay of 9 s to go, so the object was released after its
  // call and not at the end of the sequence.
  EXPECT_EQ(written, "!~");

  written.clear();
  run(fresh());
  frame(0);
  EXPECT_EQ(written, "");
  node->stopActions();
  EXPECT_EQ(written, "~");

  written.clear();
  run(fresh());
  frame(0);
  node->removeFromParent();
  EXPECT_EQ(written, "~");

  // An action never keeps its own node, nor what would only be reached through it.
  written.clear();
  {
    auto own = fresh(), parent = fresh();
    // Were the targets kept here, `own` would hold its action and the action would hold `own`, and
    // neither could ever die.
    own->run(act::sequence(act::delay(1), act::call(call(own.get(), &Receiver::hear)),
                           act::call(call(parent.get(), &Receiver::hear))));
    parent->add(own);
    scene()->add(parent);
    frame(0);
    // With false the sequence is still waiting in `own`, so the two deaths can't be put down to
    // its being stopped.
    parent->removeFromParent(false);
  }
  ReleasePool::drain();
  EXPECT_EQ(written, "~~");
}

TEST_F(ActionRun, AMoveMayGetANewEndBeforeEachStep) {
  MoveAction* move = act::moveTo(1, {100, 0});
  // The end rises by 10 before each step, the starting one included: (100, 10), (100, 20), (100,
  // 30). Progress is applied to the newest end, so the second step gives half of (100, 20).
  move->onStep = [](MoveAction* action) { action->setEnd(action->end() + Point{0, 10}); };
  node->run(move);
  frame(0);
  frame(0.5f);
  EXPECT_EQ(node->position(), (Point{50, 10}));  // half of the way to (100, 20), from the first start
  frame(0.5f);
  EXPECT_EQ(node->position(), (Point{100, 30}));

  MoveAction* leaving = act::moveBy(1, {100, 0});
  // The action is stopped between its own callback and the move that would follow, and that move
  // must not happen any more.
  leaving->onStep = [&](MoveAction*) { node->stopActions(); };
  node->run(leaving);
  frames(2, 0.5f);
  EXPECT_EQ(node->position(), (Point{100, 30}));
}

TEST_F(ActionRun, CurvesAndTheirWayBack) {
  // Halfway along a cubic curve the two control points weigh 3/8 each and the end 1/8: x = 37.5 +
  // 12.5 = 50 and y = 37.5 + 37.5 = 75.
  MoveAction* there = act::bezierBy(1, {0, 100}, {100, 100}, {100, 0});
  node->run(act::sequence(there, there->reversed()));
  frame(0);
  frame(0.5f);
  Point top = node->position();
  EXPECT_NEAR(top.x, 50, 0.01);
  EXPECT_NEAR(top.y, 75, 0.01);
  frame(0.5f);
  EXPECT_EQ(node->position(), (Point{100, 0}));
  frame(0.5f);
  EXPECT_NEAR(node->position().distance(top), 0, 0.01);
  frame(0.5f);
  EXPECT_NEAR(node->position().length(), 0, 0.01);
  // A move to a fixed place has no way back of its own, as its start is known only when it runs,
  // so callers must expect null.
  EXPECT_EQ(act::moveTo(1, {1, 1})->reversed(), nullptr);
}

TEST_F(ActionRun, AScaleActionTellsItsProgress) {
  std::vector<float> told;
  node->run(act::scaleTo(1, 2, 2, [&](float progress) {
    told.push_back(progress);
    // The scale is set before the progress is told, so a listener sees the node as it is at that
    // progress.
    EXPECT_FLOAT_EQ(node->scale(), 1 + progress);
  }));
  frame(9);
  frames(3, 0.5f);
  // The long first frame tells 0 because time begins there. The third of the later frames comes
  // after the end and tells nothing.
  EXPECT_THAT(told, ElementsAre(0, 0.5f, 1));
}

TEST_F(ActionRun, ACardTurnsAboutItsMiddleAndStaysMirrored) {
  node->setPosition(200, 0);
  node->run(act::flip(1, 0, 180));
  frame(0);
  frame(0.5f);
  EXPECT_NEAR(node->bounds().width, 0, 0.01);
  // At 90 degrees the card is edge on: its width is 0, but its middle stays at 200 + 50.
  EXPECT_NEAR(node->bounds().center().x, 250, 0.01);
  frame(1);
  // Mirrored about x = 250, the left edge at 200 now lies at 300. The turn remains after the
  // action has ended.
  EXPECT_EQ(node->toWorld({0, 10}), (Point{300, 10}));
}

TEST_F(ActionRun, RunByAnotherActionItStepsBeforeTheFrameIsShown) {
  node->run(act::call([&] { node->run(act::fadeIn(1)); }));
  frame();
  // The inner action gets its first step within the same frame; otherwise the node would be shown
  // once at full opacity before fading in.
  EXPECT_EQ(node->opacity(), 0);
  // A call that runs the next one each time still lets the frame end.
  std::function<void()> again = [&] {
    written += 'x';
    node->run(act::call([&] { again(); }));
  };
  again();
  frame();
  // The bound only says that a frame runs a few links of the chain and then returns, not how many.
  EXPECT_LT(written.size(), 5u);
  // The waiting action refers to the local `again`, so it has to go before the test returns.
  node->stopActions();
}

TEST_F(ActionRun, AnActionInTwoSequencesRunsInTheLaterOne) {
  Node* other = Node::create();
  scene()->add(other);
  Action* move = act::moveBy(1, {10, 0});
  node->run(act::sequence(move, letter('a')));
  other->run(act::sequence(move, letter('b')));
  // The second `sequence` takes the move over, and the whole first sequence leaves its node with
  // it. That is why "a" is never written.
  EXPECT_EQ(node->actionCount(), 0);
  frames(2, 0.5f);
  EXPECT_EQ(other->position(), (Point{5, 0}));
  frame(0.5f);
  EXPECT_EQ(written, "b");
}
