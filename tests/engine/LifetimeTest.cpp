// Whoever is running stays alive: seeded runs of random operations, in which every callback makes more of
// them (closing its own window, too) and then goes on to use itself. The tree must stay whole, and nothing
// may leak.
#include <random>
#include <set>

#include "engine/nodes/EditBox.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/TableView.h"
#include "engine/scene/Action.h"
#include "engine/scene/Touches.h"
#include "tests/support/Stage.h"

using namespace engine;

namespace {

// Seeded anew for each run, so that the number of a failing seed is enough to repeat it.
std::mt19937 chance;
// From 0 to `count` - 1, so `count` must not be 0. The remainder is taken by hand since the
// standard fixes the numbers of the generator, but not those of its distributions.
int pick(int count) { return static_cast<int>(chance() % static_cast<unsigned>(count)); }
Point anywhere() { return {static_cast<float>(pick(120)), static_cast<float>(pick(120))}; }

// Addresses of the helpers and windows that exist, entered by constructors and erased by
// destructors. They are only compared, so one may ask after an object that is already gone.
std::set<const Object*> living;
// Weak, so that the list keeps no window alive; dead entries stay until `anyNode` sweeps them out.
std::vector<WeakPtr<Node>> known;
int callbacks = 0;
int operationsLeft = 0;  // of those that callbacks may make in this turn

// `operate` and `mischief` call each other by way of the callbacks; `operationsLeft` is what ends
// that recursion.
void operate(Node* on);

// What every callback does: something to `node` or another, then a look whether `self` is still there.
void mischief(const Object* self, Node* node) {
  ++callbacks;
  // While the budget lasts, one callback in three does something, and a third of those take `node`
  // out of its parent. Without a node, `operate` picks one itself.
  if (operationsLeft > 0 && pick(3) == 0) {
    --operationsLeft;
    if (node && pick(3) == 0)
      node->removeFromParent();
    else
      operate(node);
  }
  ASSERT_TRUE(living.contains(self));
}

// Source and delegate of a window's views; the window is its only owner and may drop it.
struct Helper : Object, TableSource, TableDelegate, EditDelegate {
  Helper() { living.insert(this); }
  ~Helper() override { living.erase(this); }
  // `self` is the helper but the node is its window: closing the window may drop the helper in the
  // midst of its own callback, and that is what the check looks for.
  void told() { mischief(this, window); }

  int rowCount(TableView*) override { return told(), 8; }
  Size rowSize(TableView*, int) override { return told(), Size{100, 30}; }
  TableCell* row(TableView* table, int) override {
    told();
    // Uses the table after `told`, which may have closed the window around it; the table has to
    // outlast its own question.
    TableCell* used = table->usedCell();
    return used ? used : TableCell::create();
  }
  void scrolled(ScrollView*) override { told(); }
  void rowTouched(TableView*, TableCell*) override { told(); }
  void rowHighlighted(TableView*, TableCell*) override { told(); }
  void rowUnhighlighted(TableView*, TableCell*) override { told(); }
  void rowRecycled(TableView*, TableCell*) override { told(); }
  void editBegan(EditBox*) override { told(); }
  void editChanged(EditBox*, const std::string&) override { told(); }
  void editReturned(EditBox*) override { told(); }
  void editEnded(EditBox*) override { told(); }

  // Weak, since the window owns the helper: two counted references would keep each other alive and
  // `living` would never empty.
  WeakPtr<Node> window;
};

struct Window : Layer {
  CREATE(Window)
  Window() {
    living.insert(this);
    known.push_back(this);
    // Members are initialised before this body runs, so the helper is already there.
    helper->window = this;
    setTouchEnabled(true);
  }
  ~Window() override { living.erase(this); }
  void told() { mischief(this, this); }

  void onEnter() override { Layer::onEnter(), told(); }
  void onEntered() override { told(); }
  void onExit() override { Layer::onExit(), told(); }
  // Claims the finger, so that its moves and its end come to this window as well.
  bool touchBegan(Touch*) override { return told(), true; }
  void touchMoved(Touch*) override { told(); }
  void touchEnded(Touch*) override { told(); }
  void touchCancelled(Touch*) override { told(); }

  RefPtr<Helper> helper = RefPtr<Helper>::adopt(new Helper);
  WeakPtr<TableView> table;
};

Window* windowWithAView() {
  Window* window = Window::create();
  Helper* helper = window->helper;
  if (const int kind = pick(3); kind == 0) {
    window->table = TableView::create(Size{100, 100}, helper, helper, helper);
    window->add(window->table);
  } else if (kind == 1) {
    EditBox* box = EditBox::create(Size{200, 200}, nullptr);
    box->setDelegate(helper, helper);
    window->add(box);
  } else {
    // The lambda takes a plain pointer: a counted one would close a circle from the window through
    // menu and button back to itself.
    Button* button = Button::create(nullptr, nullptr, nullptr, [window](Node*) { window->told(); });
    button->setContentSize({200, 200});
    Menu* menu = Menu::create(button);
    // Moved to the corner, where the random fingers fall: `anywhere` stays below 120 on both axes.
    menu->setPosition(0, 0);
    window->add(menu);
  }
  return window;
}

Node* anyNode() {
  std::erase_if(known, [](const auto& node) { return !node; });
  // The running scene comes up one time in four, and whenever no window is left; testing for that
  // first also keeps `pick` from getting a 0.
  return known.empty() || pick(4) == 0 ? Director::shared().running()
                                       : known[pick(static_cast<int>(known.size()))].get();
}

void operate(Node* on) {
  Node* node = on && pick(2) ? on : anyNode();
  auto* window = dynamic_cast<Window*>(node);
  const auto tell = [window](auto...) { window->told(); };
  // A scene is no `Window` and gets only the first four cases. The others use `window` or `tell`,
  // which need a window, and so the scene itself is never removed or emptied here.
  switch (pick(window ? 13 : 4)) {
    case 0:
    case 1:
      return node->add(windowWithAView(), pick(3));
    case 2:
      // May ask for the impossible, such as a node inside itself or inside its own descendant; the
      // tree has to refuse that.
      return node->add(anyNode());
    case 3:
      if (pick(20) == 0) Director::shared().replace(Scene::create());
      if (pick(20) == 0) Director::shared().push(Scene::create());
      // Popping is drawn twice as often as pushing, which keeps the stack of scenes low.
      if (pick(10) == 0) Director::shared().pop();
      return;
    case 4:
      return node->removeFromParent(pick(2));
    case 5:
      return node->removeAll(pick(2));
    case 6:
      return node->schedule(tell, 0, pick(3));
    case 7:
      node->run(act::repeat(act::sequence(act::delay(0), act::call(tell), act::moveBy(0.02f, {})), 2));
      return;
    case 8:
      node->run(act::together(act::removeSelf(pick(2)), act::call(tell)));
      return;
    case 9:
      return pick(2) ? node->stopActions() : node->unscheduleAll();
    case 10:
      // Drops the only owner of the helper, perhaps while that helper is running one of its
      // callbacks.
      window->helper = nullptr;
      return;
    case 11:
      // The table is missing in windows with another view, or once it was removed. The row is from
      // 0 to 7, matching `rowCount`.
      if (window->table) pick(2) ? window->table->reload() : window->table->updateRow(pick(8));
      return;
    case 12:
      return pick(2) ? node->setZ(pick(3)) : node->setVisible(pick(4));
  }
}

// Walks down from a root: each child must name the node above as its parent, stand there only
// once, and agree with the root about being on stage.
void expectWhole(const Node* node, bool onStage) {
  ASSERT_EQ(node->onStage(), onStage);
  std::set<const Node*> seen;
  for (const auto& child : node->children()) {
    ASSERT_EQ(child->parent(), node);
    ASSERT_TRUE(seen.insert(child).second);
    expectWhole(child, onStage);
  }
}

class Lifetime : public support::Stage {
 protected:
  static void turn() {
    // A fresh budget for each turn, shared by all callbacks that the turn sets off.
    operationsLeft = 6;
    const Point where = anywhere();
    switch (pick(8)) {
      case 0:
        return frame();
      case 1:
        return began(where), ended(where);
      case 2:
        // Half of the time the finger stays down, so later turns and removals meet a touch that is
        // still going on.
        return began(where, 1), moved(anywhere(), 1), pick(2) ? ended(where, 1) : frame();
      case 3:
        return pick(2) ? EditBox::typed("a") : EditBox::returnPressed();
      default:
        return operate(nullptr);
    }
  }
};

}  // namespace

TEST_F(Lifetime, CallbacksMayDestroyTheirOwnersAndGoOn) {
  // Up to 200 runs of 500 turns; both loops stop at the first failure, since a damaged tree would
  // only produce more of them.
  for (unsigned seed = 1; seed <= 200 && !HasFailure(); ++seed) {
    SCOPED_TRACE(seed);
    chance.seed(seed);
    for (int i = 0; i < 500 && !HasFailure(); ++i) {
      turn();
      expectWhole(scene(), true);
      // Windows without a parent are roots of trees off the stage; those below them are checked on
      // the way down.
      for (const auto& node : known)
        if (node && !node->parent()) expectWhole(node, false);
    }
    // From here on callbacks only count and check. That lets `known` be walked below, as no new
    // window can be appended and no entry swept out during the loop.
    operationsLeft = 0;
    Touches::shared().cancelAll();
    for (const auto& node : known)
      if (node) node->removeFromParent();
    frames(3);
    EXPECT_EQ(living.size(), 0u);
  }
  // Guards the test itself: over 100,000 turns this asks for more than one callback in every two,
  // so a run in which hardly anything happens does not pass.
  EXPECT_GT(callbacks, 50'000);
}
