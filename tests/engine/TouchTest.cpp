// Who gets a finger, and for how long.
#include <gmock/gmock.h>

#include "engine/scene/Touches.h"
#include "tests/support/Stage.h"

using namespace engine;

namespace {

// Shared by all windows, so that it shows the order between them. The fixture empties it before
// each test.
std::string written;

// Writes its name at each step of a touch: a = began, A = claimed, then m, e, c.
struct Window : Layer {
  CREATE(Window)
  using Layer::init;
  // Touches are switched on here, but the window registers when it enters the scene, so the order
  // of adding decides between equal priorities.
  bool init(const std::string& name, int priority, bool swallows, bool claims = true) {
    if (!Layer::init()) return false;
    this->name = name, this->claims = claims;
    setTouchPriority(priority, swallows);
    setTouchEnabled(true);
    return true;
  }
  void write(const char* step) {
    // The step is written before the hook runs, so what the hook sets off appears after it.
    written += name + step + " ";
    if (inside) inside(step);
  }
  bool touchBegan(Touch*) override {
    // Writes + for a finger it claims and - for one it declines; after a - no further steps of
    // that finger arrive.
    write(claims ? "+" : "-");
    return claims;
  }
  void touchMoved(Touch*) override { write("m"); }
  void touchEnded(Touch*) override { write("e"); }
  void touchCancelled(Touch*) override { write("c"); }
  std::string name;
  bool claims = true;
  std::function<void(std::string)> inside;
};

// Notes where a finger lands in its own space and declines it, so nothing else follows.
struct Place : Layer {
  CREATE(Place)
  bool touchBegan(Touch* touch) override {
    point = toLocal(touch);
    return false;
  }
  Point point;
};

}  // namespace

class TouchOrder : public support::Stage {
 protected:
  void SetUp() override {
    Stage::SetUp();
    written.clear();
  }
  Window* window(const char* name, int priority, bool swallows, bool claims = true) {
    Window* window = Window::create(name, priority, swallows, claims);
    scene()->add(window);
    return window;
  }
  std::string tapped() {
    written.clear();
    tap({10, 10});
    return written;
  }
  Touches& touches = Touches::shared();
};

TEST_F(TouchOrder, LowestPriorityFirstThenTheLastRegistered) {
  window("a", 0, false);
  // The extreme priorities would overflow if two were compared by subtraction.
  window("b", INT_MAX, false);
  window("c", 0, false, false);
  window("d", INT_MIN, false);
  // Of the two at priority 0, c was registered last and is asked first. It declines, so it gets no
  // end, and the others hear the end in the order of their claims.
  EXPECT_EQ(tapped(), "d+ c- a+ b+ de ae be ");
}

TEST_F(TouchOrder, AClaimThatSwallowsEndsTheSearch) {
  window("map", 0, false);
  window("panel", -1, true);
  Window* dialog = window("dialog", -1, true);
  EXPECT_EQ(tapped(), "dialog+ dialoge ");
  // Swallowing takes effect only with a claim, so a window that declines lets the search go on to
  // the panel.
  dialog->claims = false;
  EXPECT_EQ(tapped(), "dialog- panel+ panele ");
  dialog->setTouchPriority(3, true);
  dialog->claims = true;
  EXPECT_EQ(tapped(), "panel+ panele ");
  dialog->setTouchPriority(-1, true);  // in front again, as the last registered
  EXPECT_EQ(tapped(), "dialog+ dialoge ");
  dialog->removeFromParent();
  EXPECT_EQ(tapped(), "panel+ panele ");
}

TEST_F(TouchOrder, AParentRegistersBeforeItsChildren) {
  Window* parent = Window::create("parent", 0, true);
  // Added while the parent is off stage. Both register when the parent enters, the parent first,
  // so the child is the later one and stands in front.
  parent->add(Window::create("child", 0, true));
  scene()->add(parent);
  EXPECT_EQ(tapped(), "child+ childe ");
  // Keeps the parent alive while no scene holds it.
  RefPtr<Window> kept(parent);
  parent->removeFromParent(false);
  EXPECT_EQ(tapped(), "");
  scene()->add(parent);
  EXPECT_EQ(tapped(), "child+ childe ");
}

TEST_F(TouchOrder, HiddenOnesAndThoseSwitchedOffAreNotAsked) {
  Window* outer = window("outer", 0, false);
  Window* inner = Window::create("inner", 0, false);
  outer->add(inner);
  inner->setOpacity(0);  // touched like any other
  EXPECT_EQ(tapped(), "inner+ outer+ innere outere ");
  // Hiding the outer window also silences the inner one, while switching off its touches further
  // down affects only itself.
  outer->setVisible(false);
  EXPECT_EQ(tapped(), "");
  outer->setVisible(true);
  outer->setTouchEnabled(false);
  EXPECT_EQ(tapped(), "inner+ innere ");
}

TEST_F(TouchOrder, RegisteringAndRemovingDuringADispatchAreSafe) {
  Window* last = window("last", 9, false);
  Window* first = window("first", 0, false);
  // In the midst of the first window's turn, one window that is still to be asked goes, a new one
  // comes and the asked one leaves. The list being walked must bear all three, and the window that
  // left hears neither an end nor a cancel.
  first->inside = [&](const std::string& step) {
    if (step != "+") return;
    last->removeFromParent();
    ReleasePool::drain();
    window("new", 5, false);  // is asked from the next finger on
    first->removeFromParent();
    // Already unregistered by its removal, so a second removal must do nothing.
    touches.remove(first);
  };
  EXPECT_EQ(tapped(), "first+ ");
  EXPECT_EQ(tapped(), "new+ newe ");
}

TEST_F(TouchOrder, EachFingerHasItsOwnClaimers) {
  Window* left = window("left", 0, true);
  Window* right = window("right", 1, true);
  touches.began(1, {1, 1});
  // Changes the answer for new fingers only: finger 1 stays with the left window, which still gets
  // its move and end.
  left->claims = false;
  touches.began(2, {2, 2});
  right->inside = [&](const std::string&) {};
  touches.moved(2, {3, 3});
  touches.moved(1, {4, 4});
  // No finger 7 has begun, so nobody hears of it.
  touches.moved(7, {4, 4});
  touches.ended(1, {4, 4});
  EXPECT_EQ(touches.fingers(), 1);
  touches.cancelAll();
  // The finger was cancelled just above, so its end goes nowhere.
  touches.ended(2, {3, 3});
  EXPECT_EQ(written, "left+ left- right+ rightm leftm lefte rightc ");
}

TEST_F(TouchOrder, CancellingInsideADispatchLeavesNobodyHolding) {
  Window* front = window("front", 0, false);
  window("back", 1, false);
  front->inside = [&](const std::string& step) {
    if (step == "m") touches.cancelAll();
  };
  touches.began(0, {1, 1});
  touches.moved(0, {2, 2});
  EXPECT_EQ(touches.fingers(), 0);
  // The prefix stops before the last letter of the front window's next step. Whether the back
  // window hears the move before its cancel is left open.
  EXPECT_EQ(written.substr(0, 24), "front+ back+ frontm fron");
  EXPECT_THAT(written, testing::HasSubstr("backc"));

  written.clear();
  front->inside = [&](const std::string& step) {
    if (step == "+") touches.cancelAll();
  };
  touches.began(0, {1, 1});
  // The cancel comes before the front window has returned its claim. It is told of the cancel all
  // the same, and the back window is not asked.
  EXPECT_EQ(written, "front+ frontc ");
  EXPECT_EQ(touches.fingers(), 0);
}

TEST_F(TouchOrder, ALostEndCancelsTheOldFinger) {
  window("a", 0, false);
  touches.began(0, {1, 1});
  // The same finger begins twice without an end, so the first touch is cancelled before the second
  // is offered.
  touches.began(0, {2, 2});
  touches.ended(0, {2, 2});
  EXPECT_EQ(written, "a+ ac a+ ae ");
}

TEST_F(TouchOrder, AWindowThatLeavesLetsNobodyHaveAFinger) {
  window("map", 1, false);
  Window* dialog = window("dialog", 0, true);
  dialog->add(Window::create("button", 0, true));
  touches.began(1, {1, 1});
  // Cancels the finger held by the button inside the dialog, so the end that follows reaches
  // nobody.
  touches.setLeaving(dialog, true);
  touches.ended(1, {1, 1});
  EXPECT_EQ(written, "button+ buttonc ");
  // The leaving dialog still stops the search: its own button is silent, and the map behind it
  // gets nothing either.
  EXPECT_EQ(tapped(), "");
  window("above", 0, false);
  // Registered last, it is asked before the dialog and is not affected by the leaving.
  EXPECT_EQ(tapped(), "above+ abovee ");
  touches.setLeaving(dialog, false);
  EXPECT_EQ(tapped(), "above+ button+ abovee buttone ");
}

TEST_F(TouchOrder, AWindowCancelsTheFingersOnWhatItCovers) {
  Window* list = window("list", 0, true);
  touches.began(1, {1, 1});
  Window* dialog = window("dialog", 0, true);
  touches.began(2, {1, 1});
  touches.cancelUnder(dialog);
  // Only the list loses its finger; the dialog keeps its own.
  EXPECT_EQ(written, "list+ dialog+ listc ");
  // The dialog lies in front of the list, not under it, so its finger stays.
  touches.cancelUnder(list);
  EXPECT_EQ(touches.fingers(), 1);
}

TEST_F(TouchOrder, TheNearestRegisteredAncestorGivesThePriority) {
  Window* panel = window("panel", -300, true);
  Node *row = Node::create(), *table = Node::create();
  panel->add(row);
  row->add(table);
  // Neither table nor row is registered, so the search climbs to the panel. The scene has no such
  // ancestor and gets the fallback passed in.
  EXPECT_EQ(touches.priorityAround(table, -201), -300);
  EXPECT_EQ(touches.priorityAround(scene(), -201), -201);
}

TEST_F(TouchOrder, PointsConvertToAnyNodesSpace) {
  Place* place = Place::create();
  place->setTouchEnabled(true);
  place->setPosition(100, 50);
  scene()->add(place);
  tap({110, 70});
  // 110 - 100 and 70 - 50.
  EXPECT_EQ(place->point, (Point{10, 20}));
}
