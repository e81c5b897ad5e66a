// Windows over each other: only the upper one reacts, and any of them may close at any moment.
#include "Classes/STL/DVScrollLayer.h"
#include "Classes/STL/DVScrollView.h"
#include "Classes/STL/ListView.h"
#include "Classes/core/DvGM.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/common/SureDialog.h"
#include "Classes/ui/common/TabUIController.h"
#include "engine/scene/Touches.h"
#include "tests/game/UiStage.h"

namespace {

// These follow from the layout in Panel::init. The list spans y 40 to 520 and its rows are 100
// high, so the top row is centred at 470 and its button stands at 50 + 150 = 200. The view at 550,
// 90 puts its button at 700, 150. Whoever moves something in init has to move these as well.
constexpr Point kListButton{200, 470}, kMenuButton{700, 300}, kViewButton{700, 150}, kCloseAt{910, 601};

// A list with a button in each row, a scroll view with one, and a plain button of any priority.
class Panel : public DVUIController {
 public:
  CREATE(Panel)
  using DVUIController::init;
  // The using line above keeps the base's own init visible, which this overload would otherwise
  // hide. Only the menu button gets the priority passed in; the list and view buttons keep the
  // default of addButton.
  bool init(int priority) {
    if (!initUICtrl()) return false;
    // Fifty rows of 100 in a list 480 high leave plenty to scroll, which the drag test needs.
    addList(this, {50, 40, 400, 480}, {400, 100}, 50, call(this, &Panel::fillRow));
    addButton(this, kYellowButton, "", kMenuButton, call(this, &Panel::count), {.priority = priority});
    auto* view = DVScrollView::create(Size{300, 120});
    view->setPosition(550, 90);
    // Twice as wide as the view and just as high, so there is room to scroll sideways only.
    view->setContentExtent({600, 120});
    addButton(view->container(), kBlueButton, "", {150, 60}, call(this, &Panel::count));
    add(view, 1);
    return true;
  }
  void fillRow(TableCell* row, int index) {
    addButton(row, kYellowButton, std::to_string(index), {150, 50}, call(this, &Panel::count));
  }
  // Every button of the panel ends here, so taps tells how many were hit but not which. The call
  // to onTap comes last because it may close the panel.
  void count(Node* sender) {
    ++taps;
    if (onTap) onTap(this);
  }
  int taps = 0;
  std::function<void(Panel*)> onTap;
};

class Windows : public UiStage {
 protected:
  // Returns after 12 frames, so that callers touch a window that already stands. The plain pointer
  // keeps nothing alive: a test that looks at a window after its closing wraps it in a RefPtr, or
  // in a WeakPtr to see it go.
  static Panel* open(int priority, int z = 1) {
    auto* panel = Panel::create(priority);
    scene()->add(panel, z);
    frames(12);
    return panel;
  }
  // One tap for each kind of button, so a panel that reacts gains exactly 3 and a covered one
  // gains 0.
  static void tapEverything() {
    for (Point place : {kListButton, kMenuButton, kViewButton}) {
      tap(place);
      frames(2);
    }
  }
};

// The RefPtrs keep the closed panels in memory, so that taps and onStage can still be asked
// afterwards.
TEST_F(Windows, OnlyTheUpperOneReacts) {
  // The lower a window, the more urgent its buttons: what counts is who covers whom.
  const RefPtr<Panel> panels[] = {open(-415), open(-255), open(-201)};
  const RefPtr<SmallDialog> dialog = SmallDialog::creatRevengeTips("?");
  panels[2]->add(dialog.get(), 100);
  frames(12);

  tapEverything();
  // With the dialog on top even the close button of the window below must be dead, so all three
  // panels stay on stage.
  tap(kCloseAt);
  frames(3);
  for (const auto& panel : panels) {
    EXPECT_EQ(panel->taps, 0);
    EXPECT_TRUE(panel->onStage());
  }

  tap({480, 170});  // the dialog's own button
  EXPECT_TRUE(dialog->onStage()) << "it closes on the next frame";
  frames(2);
  EXPECT_FALSE(dialog->onStage());
  // Works from the top down: the uppermost panel takes all three taps, those beneath still have
  // none, and closing it uncovers the next. A panel that had reacted too early would show more
  // than 3 in its own turn.
  for (int upper = 2; upper >= 0; --upper) {
    tapEverything();
    EXPECT_EQ(panels[upper]->taps, 3) << upper;
    for (int lower = 0; lower < upper; ++lower) EXPECT_EQ(panels[lower]->taps, 0) << lower;
    tap(kCloseAt);
    frames(2);
    EXPECT_FALSE(panels[upper]->onStage());
  }
}

TEST_F(Windows, AnyMayCloseAtAnyMoment) {
  // In turn: closed, removed at once, closed by a timer, swept away with the whole scene, and
  // closed twice. The timer's 0.05 seconds have to pass within the ten frames waited below.
  const std::function<void(Panel*)> ways[] = {
      [](Panel* panel) { panel->closeMenu(nullptr); },
      [](Panel* panel) { panel->removeFromParent(); },  // a reply that comes during the callback
      [](Panel* panel) { panel->scheduleOnce(call(panel, &Panel::doCallbackCloseMenu), 0.05f); },
      [](Panel* panel) { Director::shared().replace(Scene::create()); },
      [](Panel* panel) {
        panel->closeMenu(nullptr);
        panel->closeMenu(nullptr);
      }};
  for (const auto& close : ways) {
    for (Point place : {kListButton, kMenuButton, kViewButton}) {
      // This one lies beneath the window under test, so the closing happens with another window
      // still open.
      open(-201);
      // A WeakPtr turns empty only when the last reference goes, so the check below proves that
      // the panel was freed, not merely taken off the stage.
      WeakPtr<Panel> panel = open(-201);
      panel->onTap = close;
      tap(place);
      frames(10);
      EXPECT_FALSE(panel) << "a closed window is gone";
      // Closed while a finger is on a button, on the list and on the window itself.
      for (Point held : {place, Point{250, 60}, Point{500, 500}}) {
        WeakPtr<Panel> touched = open(-201);
        Touches::shared().began(1, held);
        close(touched);
        // By now the window is gone while finger 1 is still down. The move and the lift that
        // follow are delivered without it and must not reach for it.
        frames(10);
        Touches::shared().moved(1, held + Point{0, 30});
        Touches::shared().ended(1, held);
        EXPECT_FALSE(touched);
      }
      EXPECT_FALSE(DvGM::shared()->getHasAnotherMenuWorking());
    }
  }
}

TEST_F(Windows, AListIsDraggedByItsButtons) {
  Panel* panel = open(-201);
  Touches::shared().began(0, kListButton);
  // Each step gives the whole way from the start, not an increment: 20, 40 and so on up to 200.
  // That is far enough to be a drag, so the button under the finger must not count it as a tap.
  for (int i = 1; i <= 10; ++i) Touches::shared().moved(0, kListButton + Point{0, 20.0f * i});
  Touches::shared().ended(0, kListButton + Point{0, 200});
  EXPECT_EQ(panel->taps, 0);
  // Gives the list time to come to rest. The tap after it shows that the buttons still answer once
  // a drag is over.
  frames(60);
  tap({200, 290});
  EXPECT_EQ(panel->taps, 1);
}

TEST_F(Windows, ListsAndPagesAreDraggedByButtonsOfAnyPriorityInAnyWindow) {
  for (const bool inDialog : {false, true})
    for (const bool paged : {false, true})
      for (const int priority : {0, -255, -315}) {
        // Message writes bools as words, so a failure with pages in a plain window at -255 is
        // labelled falsetrue-255.
        SCOPED_TRACE(testing::Message() << inDialog << paged << priority);
        Node* window = inDialog ? static_cast<Node*>(SmallDialog::create()) : DVUIController::create();
        auto* view = ScrollView::create(Size{400, 300});
        view->setContentExtent({1200, 300});
        // Three pages of 400 are as wide as the 1200 of the plain view. In both cases content is
        // the node that holds the button and moves under the finger, so its position tells how far
        // the drag has gone.
        Node* content = paged ? DVScrollLayer::create(400.0f, 3, Size{400, 300}, Point{}) : view->container();
        window->add(paged ? content : view, 5);
        int taps = 0;
        addButton(content, kBlueButton, "", {300, 50}, [&](Node*) { ++taps; }, {.priority = priority});
        show(window);
        frames(12);
        tap({300, 50});
        frames(20);
        began({300, 50});
        // The finger goes 200 to the left and the content has to follow by more than 100. The one
        // tap counted below comes from before the drag.
        for (int i = 1; i <= 10; ++i) moved({300 - 20.0f * i, 50});
        ended({100, 50});
        EXPECT_LT(content->position().x, -100);
        EXPECT_EQ(taps, 1);
      }
}

TEST_F(Windows, TheStripOfTabsIsDraggedByATab) {
  auto* window = ReleasePool::add(new TabUIController);
  window->initUI();
  std::vector<DVAttentionMenuItem*> tabs;
  // Tab i belongs to the page with tag i + 100, so the sixth tab shows the child with tag 106.
  for (int i = 1; i <= 9; ++i) {
    tabs.push_back(window->addTab("tab", i));
    window->add(Node::create(), 1, i + 100);
  }
  show(window);
  frames(12);
  // Chooses the first tab. The chosen tab is the disabled one, which is how the checks below
  // recognise it.
  EXPECT_TRUE(window->doButtonActionDefault(false, false));

  // Taken in world coordinates, because the strip moves and not the tab within it.
  const float before = tabs[0]->toWorld({0, 0}).x;
  Touches::shared().began(0, {400, 549});
  // Moves from 390 down to 110 and lifts at 100, 300 in all from where the finger came down; the
  // check asks for more than 250.
  for (int x = 390; x > 100; x -= 20) Touches::shared().moved(0, {static_cast<float>(x), 549});
  Touches::shared().ended(0, {100, 549});
  frames(60);
  EXPECT_LT(tabs[0]->toWorld({0, 0}).x, before - 250);
  EXPECT_FALSE(tabs[0]->enabled()) << "a drag selects nothing";

  tap(tabs[5]->toWorld({70, 24}));
  for (int i = 1; i <= 9; ++i) {
    EXPECT_EQ(tabs[i - 1]->enabled(), i != 6);
    EXPECT_EQ(window->child(i + 100)->visible(), i == 6);
  }
}

TEST_F(Windows, StandInTheMiddleWhateverHoldsThem) {
  // At fixed height the 960 wide design is shown in 1136, so its middle moves by (1136 - 960) / 2
  // = 88, from 480 to 568.
  Director::shared().start(nullptr, 1136, 640);
  Director::shared().setDesign({960, 640}, Director::Policy::FixedHeight);
  auto* outer = DVUIController::create();
  auto* inner = DVUIController::create();
  auto* dialog = SmallDialog::creatShopBuyItem(5, nullptr);
  outer->add(inner);
  addFrame(inner, Style::Field, {300, 200}, {400, 300})->add(dialog);
  show(outer);
  frames(12);
  // The inner window must not add the shift of 88 to that of the outer one, or its middle would
  // come to 656.
  for (const Node* window : {outer, inner}) EXPECT_EQ(window->toWorld({480, 320}), (Point{568, 320}));
  EXPECT_EQ(dialog->child(92)->toWorld({344, 216.5f}), (Point{568, 320}));
}

TEST_F(Windows, ATouchCountsAsAScreenAction) {
  NetAPI::shareInstance()->setTimeStamp(500);
  open(-201);
  // There is no button here, so it is the touch itself that sets the time.
  tap({500, 500});
  EXPECT_EQ(NetAPI::shareInstance()->getLastScreenActionTime(), 500);
}

TEST_F(Windows, TutorialsKeepADialogOpen) {
  auto* dialog = SmallDialog::creatUICtrlJumpShop();
  show(dialog);
  // While this flag is set closeMenu has no effect. The same call closes the dialog once the flag
  // is down, so nothing else was holding it.
  DvGM::shared()->setCurNewTask(true);
  dialog->closeMenu(nullptr);
  frames(3);
  EXPECT_TRUE(dialog->onStage());
  DvGM::shared()->setCurNewTask(false);
  dialog->closeMenu(nullptr);
  frames(3);
  EXPECT_EQ(scene()->children().size(), 0u);
}

TEST_F(Windows, AHiddenParentComesBackWithItsDialog) {
  Node* parent = Node::create();
  show(parent);
  auto* dialog = SmallDialog::creatRevengeTips("?");
  parent->add(dialog, 1, 135);
  // Hides the dialog along with its parent. Closing the dialog is what must show the parent again.
  parent->setVisible(false);
  dialog->closeMenu(nullptr);
  frames(3);
  EXPECT_TRUE(parent->visible());
}

TEST_F(Windows, AConfirmDialogKeepsWhomItIsForUntilItCloses) {
  constexpr Point kConfirm{663, 183};
  // First the dialog stands beside its asker and outlives it, so it must keep the asker alive
  // until the answer is given. Then it stands inside the asker and goes with it, so nobody
  // answers.
  for (const bool inItsAsker : {false, true}) {
    int answers = 0;
    const WeakPtr<Panel> asker = open(0);
    asker->onTap = [&](Panel*) { ++answers; };
    auto* dialog = SureDialog::create("?");
    dialog->setMenuSelector(call(asker.get(), &Panel::count));
    (inItsAsker ? static_cast<Node*>(asker.get()) : scene())->add(dialog, 200);
    asker->closeMenu(nullptr);
    frames(20);
    // Two taps with no frame between them must still give a single answer.
    tap(kConfirm), tap(kConfirm);
    frames(4);
    EXPECT_EQ(answers, inItsAsker ? 0 : 1);
    EXPECT_FALSE(asker);
    EXPECT_EQ(scene()->children().size(), 0u);
  }
  // Without a selector there is nobody to tell, and confirming must simply close the dialog.
  scene()->add(SureDialog::create("for nobody"));
  frames(20);
  tap(kConfirm);
  frames(3);
  EXPECT_EQ(scene()->children().size(), 0u);
}

TEST_F(Windows, ClosingAQuestionDoesNotForgetTheRevengeThatIsFought) {
  DvGM::shared()->setIsRevenge(1);
  DvGM::shared()->setIsAllianceRevenge(true);
  scene()->add(SmallDialog::createUICtrlRevengeWarning(77, true, 0));
  frames(12);
  // Only the question is closed here; both revenge flags were set before it opened and have to
  // survive it.
  tap({480, 170});
  frames(3);
  EXPECT_EQ(scene()->children().size(), 0u);
  EXPECT_TRUE(DvGM::shared()->getIsRevenge());
  EXPECT_TRUE(DvGM::shared()->getIsAllianceRevenge());
}

TEST_F(Windows, TheAttackNoticeCountsDown) {
  auto* dialog = SmallDialog::creatAttackWarningTime(62);
  show(dialog);
  const auto text = [&] { return dialog->getSmallLabel()->text(); };
  EXPECT_EQ(text(), tr("SurplusTime", "1:02"));
  // Each frame lasts a whole second: 62 shows 1:02, one frame later 1:01, and sixty more leave
  // 0:01.
  frame(1);
  EXPECT_EQ(text(), tr("SurplusTime", "1:01"));
  for (int i = 0; i < 60; ++i) frame(1);
  EXPECT_EQ(text(), tr("SurplusTime", "0:01"));
  // Runs past zero on purpose: the text must change to the closing words and stay there.
  for (int i = 0; i < 3; ++i) frame(1);
  EXPECT_EQ(text(), tr("BeingAttackOver"));
}

}  // namespace
