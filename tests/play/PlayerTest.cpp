// The player's own tools: they find what is there, and notice what is wrong.
#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>

#include "Classes/STL/ListView.h"
#include "Classes/STL/Widgets.h"
#include "Classes/buildings/DVBuilding.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/buildings/kinds/DVProducer.h"
#include "Classes/core/Ask.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Platform.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/common/DVUIController.h"
#include "Classes/ui/common/HelpUIController.h"
#include "Classes/ui/common/SureDialog.h"
#include "engine/nodes/EditBox.h"
#include "engine/scene/Director.h"
#include "host/player/Player.h"
#include "host/player/Roamer.h"
#include "host/player/ScreenCheck.h"
#include "tests/play/Play.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr int kOverTheHud = 5000;

class Player : public Play {
 protected:
  template <class Window, class... Args>
  static Window* open(Args... args) {
    // The atlas is loaded before the window is made, which may ask for its pictures. The window
    // goes onto the running scene, so there has to be one already.
    Pictures::shared().loadAtlas("pvr/Main_UI.plist");
    Window* window = Window::create(args...);
    Director::shared().running()->add(window, kOverTheHud);
    return window;
  }

  Callback<Node*> notes(const std::string& what) {
    // The callback keeps its own copy of the name but points to the fixture, so its button must
    // not be pressed after the test.
    return [this, what](Node*) { pressed.push_back(what); };
  }

  // Returns the message of a step that should fail.
  static std::string failureOf(const std::function<void()>& step) {
    // The reporter takes the failures of this thread for itself while it lives, so they do not
    // fail the running test. A fatal one may come as an exception, which ends the step and is
    // swallowed. Only the first message is returned, or an empty text when the step went well.
    testing::TestPartResultArray results;
    try {
      const testing::ScopedFakeTestPartResultReporter reporter(&results);
      step();
    } catch (const testing::AssertionException&) {
    }
    return results.size() > 0 ? results.GetTestPartResult(0).message() : "";
  }

  Texts pressed;
};

}  // namespace

TEST_F(Player, PressesOnlyWhatAFingerReaches) {
  given.width = 1422;
  logIn();
  auto* panel = open<DVUIController>();
  addLabel(panel, tr("help"), {480, 608}, kTitle);
  addButton(panel, kYellowButton, tr("help"), {200, 100}, notes("key"));
  addButton(panel, kGreenButton, "", {480, 100}, notes("picture"));
  addButton(panel, kBlueButton, "", {760, 100}, notes("tag"), {.tag = 4711});
  // This label covers the blue button without taking touches, so "150" ends on the button below
  // and the tag is noted twice. A number has to match as a whole: "Take 15" is not found in "Take
  // 150 now".
  addLabel(panel, "Take 150 now", {760, 100}, {.z = 3});
  addButton(panel, kYellowButton, "Grey", {200, 500}, notes("grey"))->setEnabled(false);
  // "help" is the title of the panel as well as a button; the noted "key" shows that the button is
  // chosen.
  for (const char* name : {"help", "tab_button_normal.png", "#4711", "150"}) press(name);
  EXPECT_THAT(pressed, ElementsAre("key", "picture", "tag", "tag"));
  EXPECT_FALSE(sees("Take 15"));
  EXPECT_THAT(failureOf([&] { press("Grey"); }), HasSubstr("it is disabled"));

  open<SureDialog>("Really?");
  expect("Really?");
  EXPECT_THAT(failureOf([&] { press("help"); }),
              testing::AllOf(HasSubstr("the touch went to SureDialog"), HasSubstr("\"Really?\" at")));
  closeWindow();
  expectNo("Really?");
  EXPECT_TRUE(canPress("help"));
  // Still the four presses from before: neither failed one got through to a button.
  EXPECT_EQ(pressed.size(), 4u);
}

TEST_F(Player, ScrollsToARowAndTypes) {
  logIn();
  auto* panel = open<DVUIController>();
  addList(panel, {40, 140, 880, 400}, {880, 100}, 30, [this](TableCell* cell, int row) {
    addLabel(cell, "Row " + std::to_string(row), {100, 50});
    // Row 21 has no button, so that beside() would be caught if it took one from a neighbouring
    // row.
    if (row != 21) addButton(cell, kYellowButton, "Take", {700, 50}, notes(std::to_string(row)));
  });
  auto* field = EditBox::create(Size{300, 50}, nullptr);
  field->setText("old");
  field->setPosition(480, 70);
  field->setPriority(-201);
  panel->add(field, 1);
  wait(0.3);

  // nth() counts from nought: of the buttons in view, this is the one of row 1.
  press(Target("Take").nth(1));
  EXPECT_FALSE(canPress("Row 20"));
  scrollTo("Row 20");
  press(Target("Take").beside("Row 20"));
  scrollTo("Row 21");
  EXPECT_FALSE(canPress(Target("Take").beside("Row 21")));
  scrollTo("Row 0");
  EXPECT_THAT(pressed, ElementsAre("1", "20"));
  // The line break ends the typing and does not become part of the text.
  type("old", "new\n");
  EXPECT_EQ(field->text(), "new");
  EXPECT_FALSE(field->editing());
}

TEST_F(Player, TheCheckFindsEachFault) {
  const auto label = [](Node* panel, Point place) { return addLabel(panel, "Twelve crates of oil", place); };
  const std::pair<const char*, std::function<void(Node*)>> cases[] = {
      {"UI/nowhere.png is missing", [](Node* p) { addIcon(p, "UI/nowhere.png", {}); }},
      {"noSuchText is missing", [](Node* p) { addLabel(p, tr("noSuchText"), {}); }},
      {"lies under",
       [&](Node* p) {
         label(p, {400, 300}), label(p, {500, 305});
       }},
      {"is hidden by",
       [&](Node* p) {
         // The overlap alone does not decide the fault: here the picture, added later, covers the
         // label, while in the next case the label is raised to 3 and runs onto the button.
         label(p, {400, 300}), addIcon(p, "button_yellow.png", {500, 300});
       }},
      {"runs onto",
       [&](Node* p) {
         label(p, {400, 300})->setZ(3), addButton(p, kBlueButton, "", {540, 300}, {});
       }},
      {"leaves its backdrop",
       [&](Node* p) {
         // The field reaches from 325 to 475, which is too narrow for the text.
         addFrame(p, Style::Field, {150, 60}, {400, 300}), label(p, {400, 300});
       }},
      {"leaves the window",
       [&](Node* p) {
         label(p, {940, 300});
       }},
      {"is shrunk to",
       [](Node* p) {
         addLabel(p, "Twelve crates of oil", {400, 300}, {.fit = 110});
       }},
      {"is not reached",
       [](Node* p) {
         addButton(p, kBlueButton, "", {400, 300}, {}), addButton(p, kCloseButton, "", {400, 300}, {});
       }},
  };
  logIn();
  for (const auto& [fault, spoil] : cases) {
    auto* panel = open<DVUIController>();
    spoil(panel);
    EXPECT_THAT(failureOf([&] { checkNow("spoiled"); }), HasSubstr(fault));
    // The same screen must pass once the label and the button are named as exceptions.
    checkNow("spoiled", {"Twelve crates of oil", "blue_button.png"});
    panel->removeFromParent();
  }
}

TEST_F(Player, ChecksAScreenInSixLanguages) {
  std::set<std::string> titles;
  checkScreen("Help", [&] {
    open<HelpUIController>();
    titles.insert(textOf("help"));
  });
  // A set keeps equal titles once, so six of them prove that the language did change between the
  // rounds.
  EXPECT_EQ(titles.size(), 6u);
}

TEST_F(Player, NoticesWhatTheServerWasNotTold) {
  editAccount([](Json::Value& d) { d["u"]["gold"] = 500; });
  logIn();
  expectNothingLost();
  // These three changes are made in the game alone. A new log-in brings back the server's state,
  // so the 500 + 7 gold shows as 507 before and 500 after.
  ownAccount()->addGold(7);
  DVBuildingSystem* base = currentBuildingSystem(true);
  base->allOf<DVProducer>().front()->reStartProduct();
  base->removeObstacle(base->getBuildArrayByCategory("obstacle").front());
  EXPECT_THAT(failureOf([&] { expectNothingLost(); }),
              testing::AllOf(HasSubstr("account.gold: 507 before the log-in, 500 after it"),
                             HasSubstr(".holds: "), HasSubstr("building.obstacle.")));
}

TEST_F(Player, TimePassesForGameAndServers) {
  logIn();
  const int start = now();
  skip(1800);
  EXPECT_EQ(now(), start + 1800);
  EXPECT_EQ(NetAPI::shareInstance()->getTimeStamp(), now());
  // More than 25 reports in 1800 seconds means one about every 70 seconds or sooner.
  EXPECT_GT(sent("c.updateStatus").size(), 25u);
  background(100);
  EXPECT_FALSE(Director::shared().paused());
  idle(400);
  EXPECT_TRUE(Director::shared().paused());
  comeBackAfter(3 * 86400);
  EXPECT_EQ(NetAPI::shareInstance()->getTimeStamp(), now());
}

TEST_F(Player, HeldAnswersWait) {
  // Answers are held before the launch, so that the first request goes out but no account can come
  // of it.
  holdAnswers(true);
  launch();
  wait(3);
  EXPECT_EQ(sent("init.getUserinfo").size(), 1u);
  EXPECT_FALSE(ownAccount());
  holdAnswers(false);
  waitUntil([] { return ownAccount(); });
}

TEST_F(Player, RoamsTheSameWayForASeed) {
  const auto walk = [&](int seed) {
    logIn();
    auto* panel = open<DVUIController>();
    wait(0.3);
    nodeOf("head_cancel.png")->parent()->parent()->setVisible(false);
    for (int i = 0; i < 8; ++i)
      addButton(panel, kCloseButton, "", {100.0f + 100 * i, 300}, notes(std::to_string(i)));
    wait(0.3);
    roam(20, seed);
    // The list is emptied for the next walk, since all three share it.
    return std::exchange(pressed, {});
  };
  const Texts first = walk(1);
  EXPECT_EQ(std::set(first.begin(), first.end()).size(), 8u) << "what was not tried comes first";
  EXPECT_EQ(walk(1), first);
  EXPECT_NE(walk(2), first);
}

TEST_F(Player, FindsTheWayHomeUnlessThereIsNone) {
  logIn();
  host::Player player;
  player.staysAwake = true;
  host::Roamer roamer(player, 1);
  press("mainui_btn_attack.png");
  press("attackLevel");
  EXPECT_TRUE(roamer.goHome());
  expect("mainui_btn_shop.png");

  open<DVUIController>();
  wait(0.3);
  nodeOf("head_cancel.png")->parent()->parent()->setVisible(false);
  // Without its closing button the window cannot be left, and goHome() has to say so rather than
  // go on trying.
  EXPECT_FALSE(roamer.goHome());
}

TEST_F(Player, IsWhoItIsToldToBe) {
  given.edition = "com.pexal.kr.google.dovrane";
  given.socialId = "FB1001";
  given.friends = {"neighbour2", "Zoe"};
  logIn();
  EXPECT_EQ(lastSent("init.getUserinfo")["pf"], "kr_google");
  EXPECT_EQ(lastSent("init.getUserinfo")["testerid"], "FB1001");
  Platform::sharePlantform()->getFriendsInfo();
  wait(0.3);
  // Of the two friends only neighbour2 is known to the servers as a player; Zoe ends up among
  // those not installed.
  EXPECT_EQ(DvGM::shared()->getFriendsInfo().size(), 1u);
  EXPECT_TRUE(DvGM::shared()->getNotInstalledFriends().isMember("Zoe"));
}

TEST_F(Player, FindsABuildingByItsKind) {
  logIn();
  for (const char* kind : {"barracks.b1", "tower.t1"}) {
    press(kind);
    EXPECT_EQ(ask(DvGM::shared()->getLightBuilding(), &DVBuilding::kindKey), kind);
  }
  open<SureDialog>("Really?");
  EXPECT_THAT(failureOf([&] { press("barracks.b1"); }), HasSubstr("the touch went to"));
}

TEST_F(Player, ALogInAsksForNothingThatIsMissing) {
  logIn();
  wait(2);
  EXPECT_EQ(host::ScreenCheck().faults(), "");
}
