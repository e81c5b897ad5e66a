// Nodes, their order and spaces, the stage, scenes and frames.
#include <gmock/gmock.h>

#include <cmath>

#include "engine/base/RenderThread.h"
#include "engine/nodes/ColorLayer.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Touches.h"
#include "engine/system/Notifications.h"
#include "engine/system/Settings.h"
#include "tests/support/Stage.h"
#include "tests/support/TempFolder.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// One record for hooks, destructors and the tests' own remarks, so that their order among each
// other can be compared.
std::string written;

// Writes its name and a sign at each step of its life: + on entering, ! when entered, - on
// leaving, ~ when destroyed. The base class goes first in each hook.
template <class Base>
struct Writer : Base {
  CREATE(Writer)
  using Base::init;
  bool init(const std::string& name) {
    this->name = name;
    return Base::init();
  }
  // Writes directly and not through `write`, so that `inside` is not called on an object that is
  // being destroyed.
  ~Writer() override { written += name + "~ "; }
  void onEnter() override {
    Base::onEnter();
    write("+");
  }
  void onEntered() override {
    Base::onEntered();
    write("!");
  }
  void onExit() override {
    Base::onExit();
    write("-");
  }
  void write(const std::string& step) {
    written += name + step + " ";
    // Called after the step has been written, which lets a test change the tree in the midst of a
    // hook while the record keeps its order.
    if (inside) inside(step);
  }
  std::string name;
  std::function<void(std::string)> inside;
};

using WritingNode = Writer<Node>;
using WritingScene = Writer<Scene>;

std::vector<int> tags(const Node* node) {
  std::vector<int> all;
  for (const auto& child : node->children()) all.push_back(child->tag());
  return all;
}

}  // namespace

class SceneRun : public support::Stage {
 protected:
  void SetUp() override {
    Stage::SetUp();
    // Nodes of an earlier test may have written while they died.
    written.clear();
  }
  // Hands the record over and empties it, so each comparison sees only what happened since the
  // last one.
  static std::string taken() { return std::exchange(written, ""); }
  Director& director = Director::shared();
};

TEST_F(SceneRun, ChildrenStandByZThenByOrderOfAdding) {
  Node* parent = Node::create();
  // The extremes are there because comparing by subtraction would overflow with them. Sorted, tag
  // 1 comes first, then 5 with -1, the two zeros 2 and 4, then 0 with 5, and 3 last.
  const int zs[] = {5, INT_MIN, 0, INT_MAX, 0, -1};
  for (int i = 0; i < 6; ++i) parent->add(Node::create(), zs[i], i);
  EXPECT_THAT(tags(parent), ElementsAre(1, 5, 2, 4, 0, 3));
  Node* moved = parent->child(2);
  moved->setZ(7);
  EXPECT_THAT(tags(parent), ElementsAre(1, 5, 4, 0, 2, 3));
  // Back at z 0 it stands before tag 4 again: a change of z does not touch the order of adding.
  moved->setZ(0);
  EXPECT_THAT(tags(parent), ElementsAre(1, 5, 2, 4, 0, 3));
  moved->removeFromParent();
  parent->add(moved);  // keeps z and tag, but comes as the last of its z
  EXPECT_THAT(tags(parent), ElementsAre(1, 5, 4, 2, 0, 3));
}

TEST_F(SceneRun, TagsFindTheFirstDirectChild) {
  Node *parent = Node::create(), *high = Node::create(), *low = Node::create(), *deep = Node::create();
  parent->add(high, 2, 7);
  parent->add(low, 1, 7);
  low->add(deep, 0, 8);
  // Found by standing order and not by order of adding: `low` came second but has the smaller z.
  EXPECT_EQ(parent->child(7), low);
  high->setZ(0);
  EXPECT_EQ(parent->child(7), high);
  high->setZ(2);
  EXPECT_EQ(parent->child(8), nullptr);
  EXPECT_EQ(Node::create()->tag(), -1);
  // Removes only the first match, which is `low`. The three calls after it name an unknown tag, a
  // grandchild and nothing at all, and must change nothing.
  parent->remove(7);
  parent->remove(99);
  parent->remove(deep);
  parent->remove(nullptr);
  EXPECT_EQ(parent->child(7), high);
  EXPECT_EQ(low->children().size(), 1u);
}

TEST_F(SceneRun, ALoopOverChildrenSurvivesWhatItsBodyRemovesAndAdds) {
  // A counted reference, as the drain inside the loop would otherwise free the parent as well.
  RefPtr<Node> parent = Node::create();
  for (int i = 0; i < 5; ++i) parent->add(Node::create(), 0, i);
  std::vector<int> seen;
  for (const auto& child : parent->children()) {
    seen.push_back(child->tag());
    if (child->tag() == 1) {
      parent->removeAll();
      // Frees whatever waits in the pool right away, so that only the list under the loop can
      // still keep the removed children alive. The child added next is not part of that list.
      ReleasePool::drain();
      parent->add(Node::create(), 0, 9);
    }
  }
  EXPECT_THAT(seen, ElementsAre(0, 1, 2, 3, 4));
  EXPECT_THAT(tags(parent), ElementsAre(9));
}

TEST_F(SceneRun, BadAddsAreRefusedAndAChildMayMoveOver) {
  Node *a = Node::create(), *b = Node::create(), *c = Node::create();
  a->add(nullptr);
  a->add(b);
  // Would make a circle, as `b` already hangs below `a`; the next line would make the smallest
  // one.
  b->add(a);
  b->add(b);
  EXPECT_EQ(a->parent(), nullptr);
  EXPECT_TRUE(b->children().empty());
  // `b` still has a parent here; adding it elsewhere takes it out of `a` first.
  c->add(b);
  EXPECT_TRUE(a->children().empty());
  EXPECT_EQ(b->parent(), c);
}

TEST_F(SceneRun, PlacesFollowAnchorScaleAndTurnAtOnce) {
  Node *parent = Node::create(), *child = Node::create();
  parent->setContentSize({100, 40});
  parent->setAnchor(0.5f, 0.5f);
  parent->setPosition(200, 100);
  parent->add(child);
  child->setContentSize({10, 10});
  child->setPosition(100, 40);
  // The parent's corner lies at 200 - 50 and 100 - 20, that is (150, 80); the child's place (100,
  // 40) is added to it.
  EXPECT_EQ(child->toWorld({0, 0}), (Point{250, 120}));
  parent->setScale(-2, 0.5f);
  // Seen from the anchor the child stands at (50, 20). Scaled by -2 and 0.5 that is (-100, 10),
  // which from (200, 100) leads to (100, 110).
  EXPECT_EQ(child->toWorld({0, 0}), (Point{100, 110}));
  // Mirrored, but a rectangle of positive width all the same: 200 x 20 around the anchor.
  EXPECT_EQ(parent->bounds(), (Rect{100, 90, 200, 20}));
  parent->setScale(1);
  parent->setRotation(90);  // clockwise: what was right is below
  Point corner = child->toWorld({0, 0});
  // A quarter turn clockwise makes (20, -50) of (50, 20), hence (220, 50).
  EXPECT_NEAR(corner.x, 220, 0.001);
  EXPECT_NEAR(corner.y, 50, 0.001);
  Point back = child->toLocal(corner);
  EXPECT_NEAR(back.length(), 0, 0.001);
  // The child's own axes now point down and to the right, so it covers what lies right of 220 and
  // below 50. The point at 218 is just outside.
  EXPECT_TRUE(child->contains({222, 48}));
  EXPECT_FALSE(child->contains({218, 48}));
  parent->setScale(0, 1);
  // A scale of 0 cannot be turned back into local coordinates; the answer must be no, even for a
  // point that the node itself gave.
  EXPECT_FALSE(child->contains(child->toWorld({5, 5})));
}

TEST_F(SceneRun, ALayerTurnsAboutItsMiddleAndStandsByItsCorner) {
  Layer* layer = Layer::create();
  EXPECT_EQ(layer->contentSize(), (Size{960, 640}));
  layer->setPosition(10, 20);
  EXPECT_EQ(layer->toWorld({0, 0}), (Point{10, 20}));
  layer->setScale(0.5f);
  // The middle stays at (490, 340) while the halves shrink to 240 and 160, which puts the corner
  // at (250, 180).
  EXPECT_EQ(layer->toWorld({0, 0}), (Point{250, 180}));
  layer->setScale(1);
  layer->setAnchor(0.5f, 0.5f);
  // Setting an anchor ends the special rule: the layer now stands by its middle, like other nodes
  // by their anchor.
  EXPECT_EQ(layer->toWorld({480, 320}), (Point{10, 20}));
}

TEST_F(SceneRun, LookIsHandedOnOnlyWhenToldSo) {
  Node *top = Node::create(), *middle = Node::create(), *leaf = Node::create();
  top->add(middle);
  middle->add(leaf);
  top->setOpacity(128);
  top->setColor({255, 0, 100});
  // Beyond the range, and shown as 255.
  middle->setOpacity(400);
  EXPECT_EQ(middle->shownColor(), (Color4{255, 255, 255, 255}));
  top->setPassesLook(true);
  EXPECT_EQ(middle->shownColor(), (Color4{255, 0, 100, 128}));
  // `top` reaches only its children; for the leaf to get the look, `middle` must pass it on too.
  EXPECT_EQ(leaf->shownColor(), (Color4{255, 255, 255, 255}));
  middle->setPassesLook(true);
  leaf->setOpacity(128);
  // 128 of 255 times 128 of 255 gives 64, while the colour comes down unchanged because the nodes
  // between are white.
  EXPECT_EQ(leaf->shownColor(), (Color4{255, 0, 100, 64}));
}

TEST_F(SceneRun, HooksRunFromTheParentDownAtEachEntry) {
  WritingNode *parent = WritingNode::create("a"), *child = WritingNode::create("b");
  parent->add(child);
  // Keeps the parent, and the child with it, alive while it is off the stage.
  RefPtr<Node> kept(parent);
  scene()->add(parent);
  EXPECT_EQ(taken(), "a+ b+ a! b! ");
  scene()->add(parent);  // once more: it leaves and comes back
  EXPECT_EQ(taken(), "a- b- a+ b+ a! b! ");
  child->inside = [&](const std::string& step) {
    // The child is already leaving with its parent, so taking it out now must not make it leave a
    // second time.
    if (step == "-") child->removeFromParent();  // while its parent leaves
  };
  parent->removeFromParent();
  EXPECT_EQ(taken(), "a- b- ");
  EXPECT_TRUE(parent->children().empty());
}

TEST_F(SceneRun, ChildrenAddedInsideAHookEnterOnce) {
  WritingNode* parent = WritingNode::create("a");
  parent->inside = [&](const std::string& step) {
    if (step == "+") parent->add(WritingNode::create("b"));
    if (step == "!") parent->add(WritingNode::create("c"));
  };
  scene()->add(parent);
  // b, added while a enters, joins the walk that is going on. c comes when a has entered, so it
  // goes through both of its steps at once, ahead of the ! of b.
  EXPECT_EQ(taken(), "a+ b+ a! c+ c! b! ");
}

TEST_F(SceneRun, AHookThatMovesANodeHasTheLastWord) {
  Node *parent = Node::create(), *sibling = Node::create(), *refuge = Node::create();
  WritingNode* child = WritingNode::create("a");
  parent->add(child);
  parent->add(sibling);
  scene()->add(parent);
  scene()->add(refuge);
  sibling->run(act::delay(5));
  // Moves the sibling to a place on stage while the parent is taking both off. The removal must
  // then leave the sibling's action alone.
  child->inside = [&](const std::string&) { refuge->add(sibling); };
  parent->removeFromParent();
  EXPECT_TRUE(sibling->onStage());
  EXPECT_EQ(sibling->actionCount(), 1);
  EXPECT_TRUE(child->discarded());

  // Cleared before the next entry, which would otherwise move the sibling again.
  child->inside = nullptr;
  scene()->add(parent);
  EXPECT_FALSE(child->discarded());
  child->inside = [&](const std::string& step) {
    if (step == "-") refuge->add(child);
  };
  // Adding first takes the child out of its old parent, and the leaving hook puts it into
  // `refuge`. That later wish wins, so the sibling does not get it.
  sibling->add(child);
  EXPECT_EQ(child->parent(), refuge);
  EXPECT_TRUE(sibling->children().empty());
  // The hook refers to locals of this test and must not run when the stage is cleared after it.
  child->inside = nullptr;
}

TEST_F(SceneRun, ARemovedNodeEndsItsTimersAndActionsUnlessItIsKeptWhole) {
  RefPtr<Node> node = Node::create();
  Node* deep = Node::create();
  node->add(deep);
  deep->schedule([](float) {});
  deep->run(act::delay(5));
  scene()->add(node);
  node->removeFromParent(false);
  // One timer and one action, both kept by `false`, though they belong to a node deeper down.
  EXPECT_EQ(deep->actionCount() + Scheduler::shared().count(), 2);
  scene()->add(node);
  // Without `false` a removal ends them throughout the subtree.
  scene()->removeAll();
  EXPECT_EQ(deep->actionCount() + Scheduler::shared().count(), 0);
}

TEST_F(SceneRun, AReplacementTakesEffectBetweenFrames) {
  WritingScene* first = WritingScene::create("first");
  director.replace(first);
  frame();
  taken();
  first->schedule([&](float) {
    director.replace(WritingScene::create("second"));
    // The wish is only noted: until the frame's change of scenes the old one is still running.
    EXPECT_EQ(director.running(), first);
    written += "still ";
  });
  first->run(act::sequence(act::delay(0), act::call([] { written += "action "; })));
  frame();
  // "action" is missing, because the old scene is gone before the call in its sequence gets its
  // turn.
  EXPECT_EQ(taken(), "still first- first~ second+ second! ");
  frame();
  EXPECT_EQ(taken(), "");
}

TEST_F(SceneRun, AnActionMayReplaceItsSceneAndGoOn) {
  WritingScene* old = WritingScene::create("old");
  director.replace(old);
  frame();
  taken();
  struct Target : Node {
    // Gives up whatever else could hold this node, the scene, the parent and the pool, and then
    // reads a member. Only the running action can still keep it alive.
    void leave() {
      Director::shared().replace(Scene::create());
      removeFromParent();
      ReleasePool::drain();
      written += "alive" + std::to_string(tag()) + " ";
    }
  };
  auto* target = ReleasePool::add(new Target);
  old->add(target, 0, 3);
  target->run(act::call(call(target, &Target::leave)));
  frame();
  EXPECT_EQ(taken(), "alive3 old- old~ ");
}

TEST_F(SceneRun, APushedSceneLetsTheOneBelowRest) {
  WritingScene* below = WritingScene::create("below");
  int ticks = 0;
  below->schedule([&](float) { ++ticks; });
  director.replace(below);
  frame();
  taken();
  WritingScene* above = WritingScene::create("above");
  director.push(above);
  frame();
  EXPECT_EQ(taken(), "below- above+ above! ");
  // The timers of a frame run before its change of scenes, so `below` ticked once more in the
  // frame that put `above` on top.
  EXPECT_EQ(ticks, 1);  // of the frame before the change
  frame();
  EXPECT_EQ(ticks, 1);
  director.pop();
  EXPECT_EQ(director.running(), above);
  frame();
  EXPECT_EQ(taken(), "above- above~ below+ below! ");
  frame();
  // The timer survived the rest and goes on counting, without being set up anew.
  EXPECT_EQ(ticks, 2);
  director.pop();  // the last scene stays
  frame();
  EXPECT_EQ(director.running(), below);
}

TEST_F(SceneRun, TheLastWordOfAFrameCounts) {
  Scene* before = director.running();
  director.push(WritingScene::create("a"));
  director.pop();
  frame();
  EXPECT_EQ(director.running(), before);
  // Pushed and popped within one frame, the scene is destroyed without ever having entered.
  EXPECT_EQ(taken(), "a~ ");
  director.replace(WritingScene::create("c"));
  director.replace(WritingScene::create("b"));
  frame();
  // Only the last replacement enters; the one before it is dropped unseen.
  EXPECT_EQ(taken(), "b+ b! c~ ");
}

TEST_F(SceneRun, PauseHoldsTimersAndActionsOnly) {
  int ticks = 0, posted = 0;
  scene()->schedule([&](float) { ++ticks; });
  // Would be done at its first step, so the position shows whether actions moved at all.
  scene()->run(act::moveTo(0, {5, 5}));
  director.pause();
  RenderThread::post([&] { ++posted; });
  frames(3, 10);
  EXPECT_EQ(ticks, 0);
  EXPECT_EQ(scene()->position(), (Point{0, 0}));
  // Work posted to the render thread is done while the game is paused, as is the change of scenes
  // below.
  EXPECT_EQ(posted, 1);
  WritingScene* next = WritingScene::create("next");
  next->schedule([&](float seconds) {
    ++ticks;
    EXPECT_EQ(seconds, 0.5f);  // the pause itself does not count
    // Pausing takes effect within the frame: the second timer of the same scene must not run any
    // more.
    director.pause();
  });
  next->schedule([&](float) { ADD_FAILURE() << "runs after the pause"; });
  director.replace(next);
  frame();
  EXPECT_EQ(taken(), "next+ next! ");
  director.resume();
  // Pauses are not counted, and a second `resume` does no harm.
  director.resume();
  frame(0.5f);
  frame(0.5f);
  EXPECT_EQ(ticks, 1);
}

TEST_F(SceneRun, TimeInTheBackgroundNeverArrives) {
  struct Counted : Application {
    bool launched() override { return true; }
    void enteredBackground() override { written += "away "; }
    void enteringForeground() override { written += "back "; }
  } application;
  director.start(&application, 1280, 640);
  std::vector<float> ticks;
  frame();
  scene()->schedule([&](float seconds) { ticks.push_back(seconds); });
  // Must be ignored, and so must the second `enterBackground` below: the record holds a single
  // "away" and a single "back".
  director.enterForeground();  // without a matching background
  Touches::shared().began(0, {1, 1});
  const support::TempFolder folder;
  Settings::shared().load(folder.path() + "settings.json");
  Settings::shared().setInt("coins", 7);
  director.enterBackground();
  // Going to the background writes the settings to disk at once, with no frame in between.
  EXPECT_THAT(folder.read("settings.json"), testing::HasSubstr("7")) << "the game may not come back";
  director.enterBackground();
  // Fingers that were down are cancelled, as their end may never be reported.
  EXPECT_EQ(Touches::shared().fingers(), 0);
  frame(100);
  director.enterForeground();
  frame(1000);
  frame(0.5f);
  // The frame of 100 seconds in the background ticks nothing, and the first one after the return
  // reports 0 instead of 1000. From then on time counts normally.
  EXPECT_THAT(ticks, ElementsAre(0, 0.5f));
  EXPECT_EQ(taken(), "away back ");
  // The application is a local of this test, so the director has to let go of it.
  director.start(nullptr, 960, 640);
}

TEST_F(SceneRun, ANewSurfaceIsToldAndTouchesNothingElse) {
  struct Listener : Object {
    void hear() { written += "restored "; }
  };
  auto listener = RefPtr<Listener>::adopt(new Listener);
  Notifications::shared().listen("event_come_to_foreground", call(listener.get(), &Listener::hear));
  director.replace(WritingScene::create("scene"));
  frame();
  taken();
  director.pause();
  director.surfaceRestored(960, 640);
  frame();
  // The scene writes nothing: it neither leaves nor enters when only the surface is new.
  EXPECT_EQ(taken(), "restored ");
  EXPECT_TRUE(director.paused());
}

TEST_F(SceneRun, DesignSizesAndTouchesFollowTheSurface) {
  // FixedHeight takes the width from the surface: 2400 x 640 / 1080 is 1422.2. A later surface of
  // another shape gets borders instead of a new design size: 840 high leaves 100 above and below,
  // 2120 wide at twofold scale leaves 100 on each side. ExactFit stretches, so the middle stays
  // the middle.
  struct {
    Director::Policy policy;
    Size surface, later, window;
    Point touched, design;  // on the later surface, from its upper left corner
  } cases[] = {
      {.policy = Director::Policy::FixedHeight,
       .surface = {2400, 1080},
       .later = {2400, 1080},
       .window = {1422.2222f, 640},
       .touched = {0, 1080},
       .design = {0, 0}},
      {.policy = Director::Policy::FixedHeight,
       .surface = {960, 640},
       .later = {960, 840},
       .window = {960, 640},
       .touched = {480, 100},
       .design = {480, 640}},
      {.policy = Director::Policy::FixedHeight,
       .surface = {960, 640},
       .later = {2120, 1280},
       .window = {960, 640},
       .touched = {100, 1280},
       .design = {0, 0}},
      {.policy = Director::Policy::ExactFit,
       .surface = {1000, 1000},
       .later = {2000, 500},
       .window = {960, 640},
       .touched = {1000, 250},
       .design = {480, 320}},
  };
  for (auto& c : cases) {
    director.start(nullptr, static_cast<int>(c.surface.width), static_cast<int>(c.surface.height));
    // Until a design is set, one unit is one pixel.
    EXPECT_EQ(director.windowSize(), c.surface);
    director.setDesign({960, 640}, c.policy);
    // An empty surface must neither change the design size nor spoil the scale for the real one
    // that follows.
    director.resize(0, 0);  // minimised
    director.resize(static_cast<int>(c.later.width), static_cast<int>(c.later.height));
    EXPECT_FLOAT_EQ(director.windowSize().width, c.window.width);
    EXPECT_EQ(director.windowSize().height, c.window.height);
    // Touches count from the top and the design from the bottom, so y is turned over: 1080 on a
    // surface 1080 high becomes 0.
    Point design = director.toDesign(c.touched.x, c.touched.y);
    EXPECT_NEAR(design.distance(c.design), 0, 0.001) << design.x << " " << design.y;
  }
}

TEST_F(SceneRun, AfterTheEndNothingRuns) {
  int ticks = 0;
  WritingScene* last = WritingScene::create("last");
  last->schedule([&](float) {
    ++ticks;
    director.end();
  });
  director.replace(last);
  frames(4);
  // Entered in the first frame, ended by its timer in the second; the two frames after that run
  // nothing.
  EXPECT_EQ(ticks, 1);
  EXPECT_TRUE(director.ended());
  EXPECT_EQ(director.running(), nullptr);
  EXPECT_EQ(taken(), "last+ last! last- last~ ");
}

// --- Drawing order needs a surface.

class SceneDrawn : public support::DrawnStage {};

TEST_F(SceneDrawn, NegativeZIsDrawnBeforeTheNodeItselfAndHiddenOnesNotAtAll) {
  auto field = [](Color4 color) { return ColorLayer::create(color, Size{50, 50}); };
  Node *parent = field({255, 0, 0, 255}), *below = field({0, 255, 0, 255}), *above = field({0, 0, 255, 255}),
       *hidden = field({255, 255, 255, 255});
  parent->setPosition(100, 100);
  parent->add(above, 1);
  parent->add(below, -1);
  parent->add(hidden, 2);
  below->setPosition(-25, 0);
  above->setPosition(25, 0);
  hidden->setVisible(false);
  scene()->add(parent);
  // Across, `below` covers 75 to 125, the parent 100 to 150 and `above` 125 to 175, each 50 wide.
  // The hidden white one would cover the parent completely.
  Image picture = shot();
  EXPECT_EQ(pixel(picture, {80, 110}), 0x00ff00ffu);
  // Here the green and the red field overlap, and red wins because the parent is drawn after its
  // child with z -1. At 140 blue lies over red in the same way.
  EXPECT_EQ(pixel(picture, {110, 110}), 0xff0000ffu);
  EXPECT_EQ(pixel(picture, {140, 110}), 0x0000ffffu);
}
