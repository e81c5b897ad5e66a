// The rules of the single widgets.
#include "Classes/STL/Countdown.h"
#include "Classes/STL/DVBuildingStatusTip.h"
#include "Classes/STL/DVMenuItemLongTouch.h"
#include "Classes/STL/DVMenuItemTitle.h"
#include "Classes/STL/DVScale9SpriteMenuItem.h"
#include "Classes/STL/DVScrollLayer.h"
#include "Classes/STL/IconGrid.h"
#include "Classes/STL/ListView.h"
#include "Classes/STL/PXProgressTimer.h"
#include "Classes/STL/PXTextInfoNode.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/GoldPrices.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/HelpList.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/common/TabUIController.h"
#include "engine/scene/Touches.h"
#include "tests/game/UiStage.h"

namespace {

using Widgets = UiStage;

// A position that is set is moved up by an amount that depends on the language. With Japanese, 100
// becomes 106.
TEST_F(Widgets, LabelsStandHigherInSomeLanguages) {
  const std::pair<const char*, float> shifts[] = {
      {"English", 0}, {"Korean", 3}, {"Arabic", 3}, {"Japanese", 6}, {"Russian", 5}};
  auto* label = DVLabel::create("text", "UI/font/korean.fnt");
  // The bitmap font that was asked for is not used; Arial takes its place.
  EXPECT_EQ(label->style().font, "Arial.ttf");
  for (const auto& [language, shift] : shifts) {
    speak(language);
    // Set twice, since the shift must count from the given position and not pile up on the last
    // one.
    for (int again = 0; again < 2; ++again) {
      label->setPosition(100, 100);
      EXPECT_EQ(label->position(), (Point{100, 100 + shift})) << language;
    }
  }
}

// The shrinking is shown once per second of the server's clock, for all buttons together, while
// the action runs on every press.
TEST_F(Widgets, AButtonShowsOnePressASecondAndAlwaysActs) {
  int acted = 0;
  Node* panel = Node::create();
  DVMenuItem* first = addButton(panel, kYellowButton, "", {200, 300}, [&](Node*) { ++acted; });
  DVMenuItem* second = addButton(panel, kYellowButton, "", {600, 300}, [&](Node*) { ++acted; });
  show(panel);
  Touches& touches = Touches::shared();

  // The first round starts a new second, the second one stays in it, so there neither button
  // shrinks. Two presses in each of two rounds make four actions.
  for (const bool newSecond : {true, false}) {
    if (newSecond) NetAPI::shareInstance()->setTimeStamp(1000);
    touches.began(0, {200, 300});
    EXPECT_FLOAT_EQ(first->scale(), newSecond ? 0.8f : 1);
    touches.began(1, {600, 300});  // another finger, while the first button is held
    EXPECT_FLOAT_EQ(second->scale(), 1);
    touches.ended(1, {600, 300});
    touches.ended(0, {200, 300});
    EXPECT_FLOAT_EQ(first->scale(), 1);
  }
  EXPECT_EQ(acted, 4);
  // Without a usable picture or kind there is no button, and the caller gets null.
  EXPECT_EQ(DVMenuItem::create("", "UI/blue_button.png"), nullptr);
  EXPECT_EQ(DVScale9SpriteMenuItem::createWithFile(1, {100, 50}, {}), nullptr);
}

TEST_F(Widgets, NumbersInBadges) {
  // The badge sits 5 inside the right and upper edges of the button: 150 - 5 = 145 and 48 - 5 =
  // 43.
  auto* wide = DVMenuItemTitle::createScale9SpriteWithFile(0, {150, 48}, {});
  wide->setTitleNum(12);
  EXPECT_EQ(wide->getTitleLabel()->position(), (Point{145, 43}));
  EXPECT_EQ(wide->getTitleLabel()->text(), "12");
  EXPECT_TRUE(wide->getRedBg()->visible());
  // A negative number is stored as 0, and 0 hides the badge.
  wide->setTitleNum(-3);
  EXPECT_EQ(wide->getTitleNum(), 0);
  EXPECT_FALSE(wide->getRedBg()->visible());
}

TEST_F(Widgets, ABubbleIsAsWideAsItsText) {
  auto* tip = DVBuildingStatusTip::create();
  // Without text only the margins are left, 20 in all. The height does not depend on the text.
  tip->setTipString("");
  EXPECT_EQ(tip->contentSize(), (Size{20, 52}));
}

// The limit is set once, while the labels are still empty, and must hold for every text that
// follows.
TEST_F(Widgets, TextsFitTheirPlacesAlsoLaterOnes) {
  DVLabel* label = DVLabel::create("");
  label->fitInto({100, 40});
  DVLabel* line = addLabel(scene(), "", {}, {.size = 12, .fit = 100});
  // The short text comes last on purpose: a label that was shrunk for a long text must grow back.
  // The half point allowed below is for rounding.
  for (const char* text :
       {"Подтвердить", "Подтвердить немедленное завершение строительства",
        "确认立即完成所有正在进行的建筑升级工程", "Donaudampfschifffahrtsgesellschaft", "OK"}) {
    label->setText(text);
    line->setText(text);
    EXPECT_LE(label->bounds().width, 100.5f) << text;
    EXPECT_LE(label->bounds().height, 40.5f) << text;
    EXPECT_LE(line->bounds().width, 100.5f) << text;
  }
  EXPECT_FLOAT_EQ(label->scale(), 1) << "a short text has its full size again";
  // For this label full size means 0.5, which is how its size of 12 is reached.
  EXPECT_FLOAT_EQ(line->scale(), 0.5f);
}

// In Japanese the shift is 6, so reading a position and setting it again would lift a label each
// time if the shift were added twice.
TEST_F(Widgets, PlacedLabelsAndToastsDoNotCreep) {
  speak("Japanese");
  DVLabel* label = addLabel(scene(), "text", {100, 100}, {.tag = 1});
  label->setPosition(label->position());
  EXPECT_EQ(label->position().y, 100);
  // Taken away so that the scene's children are only the toasts.
  label->removeFromParent();
  // A new toast makes room by lifting the older ones. After three of them the first two must still
  // be 29 apart.
  for (int i = 0; i < 3; ++i) showToast("toast");
  const auto toasts = scene()->children();
  EXPECT_EQ(toasts[0]->position().y - toasts[1]->position().y, 29);
}

TEST_F(Widgets, WhatIsMissingOrTooDearStillShows) {
  EXPECT_EQ(addIcon(scene(), "UI/nobodyPaintedThis.png", {})->parent(), scene());
  // The price is 50. Owning exactly that is enough and stays white; 49 turns the price, the last
  // child of the button, to the other colour.
  for (const auto& [owned, color] : {std::pair{50, kWhite}, {49, kTooDear}}) {
    const auto parts = addCostButton(scene(), "rc", 50, {}, nullptr, {}, owned)->children();
    EXPECT_EQ(parts[parts.size() - 1]->color(), color);
  }
}

TEST_F(Widgets, ACountdownFollowsTheServersClockAndEndsOnce) {
  NetAPI* server = NetAPI::shareInstance();
  server->setTimeStamp(1000);
  Label* label = addLabel(scene(), "", {});
  int ends = 0;
  // Both countdowns run on the same label, and the later one replaces the first. Otherwise the
  // first would have ended at 1002.
  for (int end : {1001, 1005})
    Countdown::start(
        label, end, [](int left) { return std::to_string(left); }, [&] { ++ends; });
  // At 1002 there are 1005 - 1002 = 3 seconds left. At 1009 the end is long past: the text stops
  // at 0 instead of going below, and the end is told once, not again at 1010.
  for (const auto& [now, text, ended] : {std::tuple{1002, "3", 0}, {1009, "0", 1}, {1010, "0", 1}}) {
    server->setTimeStamp(now);
    frames(2, 1);
    EXPECT_EQ(label->text(), text);
    EXPECT_EQ(ends, ended);
  }
}

// A held button goes on acting by itself. Lifting the finger, moving it off, losing the touch,
// disabling the button and taking its scene away must each stop it.
TEST_F(Widgets, AHeldButtonRepeatsUntilAnythingEndsIt) {
  const std::function<void(Button*)> endings[] = {
      [](Button*) {
        ended({100, 100});
      },
      [](Button*) {
        moved({400, 400});
      },
      [](Button*) { Touches::shared().cancelAll(); }, [](Button* button) { button->setEnabled(false); },
      [](Button* button) { button->parent()->removeFromParent(false); }};
  for (const auto& end : endings) {
    int steps = 0;
    show();
    Button* button = addButton(
        scene(), DVMenuItemLongTouch::create("blue_button.png", [&](Node*) { ++steps; }), {100, 100});
    began({100, 100});
    // Long enough for five steps. The 30 frames after the ending would bring more if the hold were
    // still running.
    frames(42);
    EXPECT_EQ(steps, 5);
    end(button);
    frames(30);
    EXPECT_EQ(steps, 5);
    // Some endings leave the finger down, which would disturb the next round.
    Touches::shared().cancelAll();
  }
}

// However long the finger stays within these lengths, one step is counted: either the hold makes
// it or the lift does, but not both.
TEST_F(Widgets, ATapActsOnceAndAHoldNoMoreWhenItsStepEndsIt) {
  int steps = 0;
  bool refuses = false;
  show();
  const auto step = [&](Node* button) {
    ++steps;
    // The button is told to stop from inside its own step, so the hold has to cope with being
    // ended while it is calling.
    if (refuses) static_cast<DVMenuItemLongTouch*>(button)->endHold();
  };
  addButton(scene(), DVMenuItemLongTouch::create("blue_button.png", step), {100, 100});
  // A refused hold may last 90 frames and still counts one step. Without the refusal, 20 frames is
  // the longest tried here, since a longer hold repeats.
  for (const bool refusing : {false, true})
    for (const int length : {1, 6, 9, 15, 18, refusing ? 90 : 20}) {
      refuses = refusing;
      steps = 0;
      began({100, 100});
      frames(length);
      ended({100, 100});
      EXPECT_EQ(steps, 1) << length << " frames, refusing: " << refusing;
    }
}

// A finger that moved less than 50 still taps. From 50 on it drags: the grid moves and the icon
// hears nothing.
TEST_F(Widgets, AGridOfIconsTellsATapFromADrag) {
  for (const auto& [way, taps] : {std::pair{0.0f, 1}, {49.0f, 1}, {50.0f, 0}}) {
    int tapped = 0;
    auto* grid = IconGrid::create(Size{300, 300}, Callback<Node*>([&](Node*) { ++tapped; }));
    // The content is three times as wide as the view, so that there is something to drag.
    grid->setContentExtent({900, 300});
    Node* icon = Node::create();
    icon->setContentSize({200, 200});
    grid->addItem(icon);
    show(grid);
    began({100, 100}), moved({100 - way, 100}), ended({100 - way, 100});
    EXPECT_EQ(tapped, taps) << way;
    EXPECT_EQ(grid->offset().x < 0, taps == 0) << way;
  }
}

TEST_F(Widgets, AListIsLaidOutWhenItIsMadeAndWhenItsShapeChanges) {
  const Callback<TableCell*, int> fill([](TableCell*, int) {});
  auto* grid = GridView::create(Size{200, 200}, Size{100, 100}, 20, fill);
  // The offset is set before the grid is shown. Showing it must not lay it out anew, which would
  // lose the place.
  grid->setOffset({0, -300});
  show(grid);
  EXPECT_EQ(grid->offset().y, -300);

  ListView* list = addList(scene(), {0, 0, 200, 200}, {200, 100}, 3, fill);
  // Rows of their own heights add up: 50 + 60 + 400 = 510. Lying on its side, the list counts
  // widths instead: 3 * 200 = 600.
  list->setSizes({{200, 50}, {200, 60}, {200, 400}});
  EXPECT_EQ(list->contentExtent().height, 510);
  list->setDirection(ListView::Direction::Horizontal);
  EXPECT_EQ(list->contentExtent().width, 600);
}

// A short title gets the least width of 140, a long one its text plus 40. The first tab reaches
// from 20 to 160 and the next begins at 170, which leaves a gap of 10.
TEST_F(Widgets, TabsStandSideBySide) {
  auto* window = ReleasePool::add(new TabUIController);
  window->initUI();
  EXPECT_FALSE(window->doButtonActionDefault(false, false));
  DVAttentionMenuItem* tabs[] = {window->addTab("A", 1), window->addTab(std::string(12, 'W'), 2)};
  EXPECT_EQ(tabs[0]->contentSize(), (Size{140, 48}));
  EXPECT_EQ(tabs[0]->position().x, 90);
  EXPECT_FLOAT_EQ(tabs[1]->width(), tabs[1]->getTitleLabel()->width() + 40);
  EXPECT_FLOAT_EQ(tabs[1]->position().x, 170 + tabs[1]->width() / 2);
  EXPECT_TRUE(window->doButtonActionDefault(true, false));
  EXPECT_TRUE(tabs[0]->enabled());
}

// Notes the page at the moment it is told of a change, so the tests see both how often that
// happens and in which order. The sender has to be the scroll layer.
struct PageWatcher : Object, DVScrollLayerDelegate {
  void pageChanged(Node* sender) override {
    pages.push_back(dynamic_cast<DVScrollLayer*>(sender)->getCurrentPage());
  }
  std::vector<int> pages;
};

// Three pages, each 400 wide, first placed at x 80. Page 2 therefore rests at 80 - 400 = -320 and
// page 3 at -720.
class Pages : public UiStage {
 protected:
  void SetUp() override {
    UiStage::SetUp();
    pages = DVScrollLayer::create(400.0f, 3, Size{400, 300}, Point{80, 100});
    // The watcher is passed twice, once as an object and once as the delegate.
    pages->setTarget(watcher.get(), watcher.get());
    show(pages);
  }
  // The way is cut into ten moves, as a real finger would make it. The eight frames after it are
  // enough for the layer to come to rest.
  void drag(float way) const {
    Touches::shared().began(0, {200, 200});
    for (int i = 1; i <= 10; ++i) Touches::shared().moved(0, {200 + way * 0.1f * static_cast<float>(i), 200});
    Touches::shared().ended(0, {200 + way, 200});
    frames(8);
  }
  DVScrollLayer* pages = nullptr;
  // The test itself keeps the watcher alive. adopt takes over the reference that `new` made, so
  // none is left over.
  RefPtr<PageWatcher> watcher = RefPtr<PageWatcher>::adopt(new PageWatcher);
};

TEST_F(Pages, ADragSnapsToAPage) {
  // 90 is too short a way and the page slides back; 120 turns it. Only the turn is told to the
  // watcher.
  drag(-90);
  EXPECT_EQ(pages->position().x, 80);
  // A new drag is taken only some frames after the last. The eight in drag() are too few, and
  // these three more are enough.
  frames(3);
  drag(-120);
  EXPECT_EQ(pages->position().x, -320);
  EXPECT_EQ(watcher->pages, std::vector<int>{2});

  drag(-120);  // comes too soon after the last drag, and is ignored
  EXPECT_EQ(pages->getCurrentPage(), 2);
  frames(10);
  // The pages begin at x 80, so a finger at 60 does not touch them.
  Touches::shared().began(0, {60, 200});
  EXPECT_FALSE(pages->getIsTouched()) << "beside the pages";
  Touches::shared().ended(0, {60, 200});

  // The touch is lost in the middle of a drag, with no lift to start the snapping, and the layer
  // must still return to its page.
  Touches::shared().began(0, {200, 200});
  Touches::shared().moved(0, {20, 200});
  Touches::shared().cancelAll();
  frames(10);
  EXPECT_EQ(pages->position().x, -320) << "a lost finger leaves no half page";
}

// The arrow's step and the drag share one idea of the current page, so going back to page 1 counts
// as a change.
TEST_F(Pages, ADragTellsOfTheWayBackFromAnArrowsPage) {
  pages->moveToRight();
  frames(100);
  drag(120);
  EXPECT_EQ(watcher->pages, (std::vector<int>{2, 1}));
}

TEST_F(Pages, ArrowsStep) {
  // There is nothing left of page 1, so no movement begins.
  pages->moveToLeft();
  EXPECT_FALSE(pages->getIsScrolling());
  pages->moveToRight();
  // An arrow's step is much slower than the snap after a drag: it is still under way after 90
  // frames and over after 96.
  frames(90);
  EXPECT_TRUE(pages->getIsScrolling());
  frames(6);
  EXPECT_FALSE(pages->getIsScrolling());
  EXPECT_EQ(pages->position().x, -320);
  EXPECT_EQ(watcher->pages, std::vector<int>{2});
  // A page past the end becomes the last one, and it is there at once, without scrolling.
  pages->setCurContain(7);
  EXPECT_EQ(pages->getCurrentPage(), 3);
  EXPECT_EQ(pages->position().x, -720);
  pages->moveToRight();
  EXPECT_EQ(pages->getCurrentPage(), 3);
}

TEST_F(Widgets, AGridPutsAsManyCellsIntoARowAsFit) {
  struct {
    Size view, cell;
    int columns;
    Point fifth;  // where cell 5 stands, from the top left
  } cases[] = {{{440, 300}, {110, 90}, 4, {110, 90}},
               {{450, 300}, {110, 90}, 4, {113.75f, 90}},
               {{100, 300}, {110, 90}, 1, {0, 450}}};
  for (const auto& each : cases) {
    auto* grid = GridView::create(each.view, each.cell, 9, Callback<TableCell*, int>([](TableCell*, int) {}));
    show(grid);
    EXPECT_EQ(grid->getColCount(), each.columns);
    // In the single column cell 5 starts 450 down, below the view of 300, so it is not asked for.
    if (each.columns > 1) {
      const Node* fifth = grid->cellAt(5);
      ASSERT_TRUE(fifth);
      EXPECT_EQ(fifth->position().x, each.fifth.x) << each.view.width;
      // Positions count from the bottom, so the distance from the top is the height of the content
      // less the cell's upper edge.
      EXPECT_EQ(grid->contentExtent().height - fifth->position().y - each.cell.height, each.fifth.y);
    }
    // Whole-number division that rounds up: nine cells in four columns make (8 + 4) / 4 = 3 rows.
    EXPECT_EQ(grid->contentExtent().height,
              each.cell.height * static_cast<float>((8 + each.columns) / each.columns));
  }
}

TEST_F(Widgets, BarsByKindAndKey) {
  auto* bar = PXProgressTimer::createWithNumber(0, 40, 60, "120");
  EXPECT_EQ(bar->getTitleLabel()->text(), tr("attack") + ": 120");
  // A bar needs its number as text; null gives no bar.
  EXPECT_EQ(PXProgressTimer::createWithNumber(0, 40, 60, nullptr), nullptr);
  EXPECT_EQ(PXProgressTimer::createWithTarget("df", 1, 1)->getBarType(), kPXDefence);
  // An unknown key falls back to attack, while a kind outside the range has an empty title.
  EXPECT_EQ(PXProgressTimer::createWithTarget("x", 1, 1)->getBarType(), kPXAttack);
  EXPECT_EQ(PXProgressTimer::getTitleFromType(16), "");
  EXPECT_EQ(PXProgressTimer::getTitleFromType(-1), "");
  // Dividing by 0.0f gives infinity, which must be stored as 0 and not as a full bar.
  bar->setPercentage1(5 / 0.0f);  // of a maximum that is 0
  EXPECT_EQ(bar->getPercentage1(), 0);
}

// Only rows with exactly one "+++" get their two labels, hence four children from four rows. The
// others keep their place empty: the last value still has the number 2003, and the first stands
// three rows above it.
TEST_F(Widgets, RowsOfTitlesAndValues) {
  auto* block = PXTextInfoNode::textInfo2ColWithArray({"Attack+++12", "no value", "a+++b+++c", "Range+++3"});
  EXPECT_EQ(block->children().size(), 4u);
  EXPECT_EQ(block->child<Label>(2000)->text(), "12");
  EXPECT_EQ(block->child<Label>(2003)->text(), "3");
  EXPECT_EQ(block->child(2003)->position().y, 0);
  EXPECT_GT(block->child(2000)->position().y, 60);
}

// Length divided by the limit, rounded up: 130 by 59 makes 3. A line break starts a new line, and
// an empty text counts as one.
TEST_F(Widgets, LinesAreCountedInBytes) {
  EXPECT_EQ(getLineCount(std::string(130, 'a'), 122), 2);
  EXPECT_EQ(getLineCount(std::string(130, 'a'), 59), 3);
  EXPECT_EQ(getLineCount("a\nb", 122), 2);
  EXPECT_EQ(getLineCount("", 122), 1);
}

TEST_F(Widgets, GoldForTimeAndResources) {
  // Time costs at least 1 gold, even for 0 seconds, and a second over the hour already raises the
  // price from 19 to 20.
  const std::pair<int, int> times[] = {{0, 1},     {60, 1},    {600, 5},   {1200, 8},
                                       {3600, 19}, {3601, 20}, {7200, 36}, {86400, 299}};
  for (const auto& [seconds, gold] : times) EXPECT_EQ(goldForTime(seconds), gold) << seconds;
  // Here an amount of 0 is free, but a negative one costs the least price of 1.
  const std::pair<int, int> amounts[] = {{0, 0},    {-5, 1},     {200, 1},    {1000, 3},
                                         {5000, 9}, {10000, 15}, {100000, 77}};
  for (const auto& [amount, gold] : amounts) EXPECT_EQ(goldForResource(amount), gold) << amount;
}

// The long text comes first and last, so its layout must not depend on what the label showed in
// between.
TEST_F(Widgets, AMessageHasEvenLinesHoweverOftenItChanges) {
  Label* message = SmallDialog::creatRevengeTips("?")->getSmallLabel();
  const std::string text = "A message that is a little too long for one line";
  for (const std::string& shown : {text, std::string("short"), std::string(), text}) {
    message->setText(shown);
    if (shown.empty()) continue;
    // The width on a single line is the measure: two even lines are each about half of it, with 60
    // to spare for where the words break.
    const float whole = Label::create(shown, 24.0f)->width();
    EXPECT_EQ(message->lines(), shown == text ? 2 : 1);
    EXPECT_LT(message->width(), whole / static_cast<float>(message->lines()) + 60);
  }
}

TEST_F(Widgets, ThePickerStaysBetweenOneAndAll) {
  auto* dialog = SmallDialog::createUseVipCard("vipcard.v1", 3);
  show(dialog);
  // The dialog gets time to open before it is tapped.
  frames(12);
  const auto count = [&] { return dialog->child<Label>(988)->text(); };
  constexpr Point kMinus{360, 320}, kPlus{600, 320};
  // Minus cannot go below 1, and five taps on plus stop at the three cards there are. The last
  // minus shows that the taps beyond the end were not saved up.
  tap(kMinus);
  EXPECT_EQ(count(), "1");
  for (int i = 0; i < 5; ++i) tap(kPlus);
  EXPECT_EQ(count(), "3");
  tap(kMinus);
  EXPECT_EQ(count(), "2");
}

}  // namespace
