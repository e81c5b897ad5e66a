// The two guides, played by somebody who knows none of their steps.
#include <set>

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DVUIConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/common/SmallDialog.h"
#include "Classes/ui/events/DVGuideNode.h"
#include "Classes/ui/main/HudSlots.h"
#include "Classes/ui/social/IllegalWords.h"
#include "Classes/ui/tutorial/NewTaskView.h"
#include "backend/Backend.h"
#include "engine/base/Random.h"
#include "engine/nodes/TableView.h"
#include "engine/scene/Action.h"
#include "tests/play/tutorial/Guided.h"

namespace {

// Adds to Guided the starting points and final checks that the tests share. The account is chosen
// in the constructor, before a test body runs, so a test can still replace it ahead of logIn().
class Tutorial : public Guided {
 protected:
  Tutorial() { given.account = "beginner"; }

  // `owned` is a piece that lies in the bag already.
  void startEquipmentGuide(const char* owned = nullptr) {
    given.account = "rich";
    // Empties the bag and marks "f1" as done, so that the smithy greets him as a newcomer. Without
    // this the rich account would not be led into the guide.
    editAccount([owned](Json::Value& d) {
      d["a"]["equipment"] = Json::objectValue, d["fun"]["guide"]["f1"] = true;
      d["s"]["soilders.c1"]["level"] = 1;
      if (!owned) return;
      Json::Value& piece = d["a"]["equipment"]["1"];
      piece["name"] = owned, piece["level"] = 1, piece["type"] = "s";
    });
    logIn();
    press(tag(hud::kSmithyMenu));  // it sends a newcomer to the guide
    press(tag(DVGuideNode::kEquipment));
    // A failed ASSERT leaves only this helper, which therefore has to return void.
    ASSERT_TRUE(guided());
    wait(0.6);
  }

  // Describes the base by kind and place and leaves the buildings' numbers out, since the server
  // gives its own. As a set it does not depend on their order.
  static std::set<std::tuple<std::string, float, float>> layout() {
    std::set<std::tuple<std::string, float, float>> all;
    for (const DVBuilding* building : currentBuildingSystem(true)->getAllBuildings())
      all.emplace(building->kindKey(), building->position().x, building->position().y);
    return all;
  }

  // Compares the finished account with what the tutorial should have built. `but` names the
  // differences that a test allows between the game and the server.
  void expectAllWasDone(const Texts& but = {}) {
    EXPECT_EQ(ownAccount()->getName(), "Ada");
    const Json::Value kept = account();
    // "rt" holds the step to resume at, so it must be gone once the guide is over.
    EXPECT_FALSE(kept.isMember("rt"));
    EXPECT_EQ(kept["u"]["workers"], 2);
    EXPECT_EQ((*kept["b"]["basement"]["basement"]["_ab"].begin())["level"], 2);
    for (const auto& [category, name] :
         {std::pair{"tower", "t1"}, {"producer", "rb"}, {"storage", "s1"}, {"barracks", "b1"}})
      EXPECT_EQ(kept["b"][category][name]["_ab"].size(), 1u) << category;
    expectNothingLost(but);
    // Comes after expectNothingLost(), which loads the game again, so it also shows that the guide
    // does not start a second time.
    EXPECT_FALSE(guided());
  }

  // The guide lies over the screens on purpose, but never over what he speaks of.
  void look(const std::string& name) {
    // Names the pictures that may overlap others here; any other overlap still counts against the
    // screen.
    checkNow(name, {"guide_dialog.png", "guide_worker.png", "guide_arrow.png", "guide_hand.png",
                    "saleIcon.png", "battlefield_up_kuang.png"});
    if (!sees("guide_dialog.png")) return;
    const Node* bubble = nodeOf("guide_dialog.png");
    // The text is the last child of the bubble.
    const Rect words = bubble->children()[bubble->children().size() - 1]->bounds();
    // The text needs more room below it, 28 instead of 12, when the bubble has its button to go
    // on. That is the case when the button is there and no arrow is.
    EXPECT_GT(words.y, sees("guide_arrow.png") || !sees("btn_play_speed.png") ? 12 : 28) << name;
    EXPECT_TRUE(words.x > 30 && words.right() < bubble->width() && words.top() < bubble->height()) << name;
    if (arrow()) expectFree(pointedAt(arrow()), bubble, name);
  }

  // What a finger there would touch can be seen whole, and what is written on it.
  static void expectFree(Point aim, const Node* bubble, const std::string& name) {
    // Finds the thing under the aim and then compares each of its visible parts with each picture
    // of the bubble.
    const host::Screen screen;
    const Node *button = nullptr, *card = nullptr;
    for (const host::Sight& sight : screen.sights()) {
      // The guide's own nodes are left out, or the bubble itself could be taken for the thing
      // pointed at.
      if (!sight.shown.contains(aim) || host::holds(bubble->parent(), sight.node.get())) continue;
      if (const Node* found = dynamic_cast<const Button*>(sight.node.get())) button = found;
      if (const Node* found = dynamic_cast<const TableCell*>(sight.node.get())) card = found;
    }
    // A button within a table cell is the real target, so the cell counts only where no button was
    // found. With neither, the loop below checks nothing.
    const Node* thing = button ? button : card;
    for (const host::Sight& part : screen.sights()) {
      if (!thing || !host::holds(thing, part.node.get())) continue;
      if (!part.isPicture() && part.kind != host::Sight::Kind::Text) continue;
      for (const host::Sight& cover : screen.sights())
        if (cover.isPicture() && host::holds(bubble, cover.node.get())) {
          // Uses the cover's whole area but only the shown part of the target, as what is scrolled
          // out of sight cannot be covered.
          EXPECT_TRUE(cover.whole.intersection(part.shown).empty())
              << name << ": " << screen.describe(cover) << " covers " << screen.describe(part);
        }
    }
  }
};

struct Phone {
  int width;
  const char* language;
};
// GoogleTest finds this overload by the argument's type and builds the test names from it. The
// languages therefore have to differ and contain only letters, digits or underscores.
void PrintTo(const Phone& phone, std::ostream* out) { *out << phone.language; }

// Sets width and language before logIn(), as both must be known when the game starts. The account
// stays the beginner's of Tutorial.
class TutorialOn : public Tutorial, public testing::WithParamInterface<Phone> {
 protected:
  TutorialOn() { given.width = GetParam().width, given.language = GetParam().language; }
};
// Each of the three widths comes with two languages, which covers different scripts without trying
// every pair.
INSTANTIATE_TEST_SUITE_P(Phones, TutorialOn,
                         testing::Values(Phone{960, "English"}, Phone{1138, "Russian"}, Phone{1422, "Arabic"},
                                         Phone{960, "Korean"}, Phone{1138, "Japanese"},
                                         Phone{1422, "Chinese"}),
                         testing::PrintToStringParamName());

TEST_P(TutorialOn, TheArrowLeadsFromTheFirstFrameToTheEnd) {
  logIn();
  // Keep the stock as it was when the guide last spoke. Whatever he owns beyond that at the end
  // came with the final step.
  int ra = 0, rb = 0;
  follow([&] {
    // Adding 100 keeps the names at three digits, so they sort in the order of play: step 9 is
    // Tutorial109. The suffix keeps a battle report apart from the screen of the same step.
    look("Tutorial" + std::to_string(100 + step()) + (sees("battle.goHome") ? "report" : ""));
    ra = ownAccount()->getRa(), rb = ownAccount()->getRb();
  });
  EXPECT_TRUE(ownAccount()->getRa() > ra && ownAccount()->getRb() > rb) << "the supplies are a gift";
  // Guided counts a victory when a report shows 100%, so both battles must be won completely by
  // following the arrow.
  EXPECT_EQ(victories, 2);
  EXPECT_EQ(sent("fun.newGuildStep").size(), 8u);
  EXPECT_EQ(sent("fun.changeUserName").size(), 4u);
  EXPECT_TRUE(DVUIConfig::shared()->getDrag());
  EXPECT_TRUE(onHud(hud::kMessageCentre));
  expectAllWasDone();

  // Runs once for each language, since the names are translated: every one must pass the filter
  // that also judges typed names.
  for (int number = 1; number <= 481; ++number) {
    const std::string name = tr("playerName" + std::to_string(number));
    ASSERT_TRUE(IllegalWords::checkWords(name)) << name;
  }
}

TEST_P(TutorialOn, TheEquipmentGuideEndsWithAStrengthenedPiece) {
  startEquipmentGuide();
  // Counts from 11, so that the page numbers have two digits and sort in order.
  int page = 10;
  follow([&] { look("EquipmentGuide" + std::to_string(++page)); });
  for (const char* action : {"user.useEquipment", "user.upgradeEquipment"})
    EXPECT_EQ(sent(action).size(), 1u) << action;
  expectNothingLost();
}

TEST_F(Tutorial, TheEquipmentGuideEndsThoughTheFirstPieceCannotBeWornOrStrengthened) {
  // Each round sets up the account afresh with one piece already in the bag, so the guide meets a
  // piece for which its usual step is impossible.
  for (const char* owned : {"sd21", "srd"}) {
    startEquipmentGuide(owned);
    follow();
  }
}

TEST_F(Tutorial, TheEquipmentGuideLetsGoWhenItsPurchaseIsLost) {
  startEquipmentGuide();
  // The purchase gets no answer. The guide must end by itself instead of waiting for the piece,
  // and after the reload the smithy must be open to him again.
  server().spoil("user.buyEquipment", backend::Trouble::Dropped);
  follow();
  expect("lostConnection");
  press("confirm");
  expect("mainui_btn_attack.png", 30);
  press(tag(hud::kSmithyMenu));
}

TEST_F(Tutorial, WhatTheGameAsksByItselfWaitsForTheGuideOrCanBeClosed) {
  given.account = "rich";
  javaAnswers("Dovrane.getIsZelbor", "no");
  startEquipmentGuide();
  DVBuilding* headquarters = currentBuildingSystem(true)->getBuildingByInfo("basement", "basement");
  const int level = headquarters->getLevel();
  // Set on the building in the game only. From level 3 the game asks by itself to register, which
  // must not happen during the guide.
  headquarters->setLevel(3);
  wait(0.5);
  expectNo("registerInfo");
  // Opened by hand to show that the question, if it does appear during the guide, can still be
  // closed.
  openOnHud(SmallDialog::creatHarbekLoginCallBack({}, true), hud::kDialog);
  expect("registerInfo");
  closeWindow();
  expectNo("registerInfo");
  // Put back for the rest of the guide. Raised again afterwards, the same level does bring the
  // question up.
  headquarters->setLevel(level);
  follow();
  headquarters->setLevel(3);
  expect("registerInfo");
}

TEST_F(Tutorial, ATapAtTheEdgeOfTheWearButtonLocksNobodyIn) {
  // The points below are fixed screen positions that belong to this width.
  given.width = 960;
  // Points along the left and right edges of the button, where the guide and the button could
  // disagree on whether it was hit.
  for (const Point corner : {Point{261, 141}, {261, 151}, {409, 151}, {261, 179}, {409, 179}}) {
    startEquipmentGuide();
    followUntil([&] { return sees("equipGuide7"); });
    wait(1.1);
    tap(corner);
    wait(0.1);
    // Runs into the patience limit of followUntil() if the tap has left the player stuck.
    follow();
  }
}

TEST_F(Tutorial, FlingingTheMapByTheArrowLocksNobodyIn) {
  logIn();
  follow([&] {
    if (!sees("guide_arrow.png") || !sees("guide_dialog.png")) return;
    const Point aim = pointedAt(nodeOf("guide_arrow.png"));
    // Drags to the far side in a tenth of a second, which flings the map: from x = 300 to 950,
    // from x = 700 to 10. The pause lets it come to rest before the guide goes on.
    drag(aim, {aim.x < 480 ? 950.0f : 10.0f, 10}, 0.1), wait(2, 0.1);
  });
  expectAllWasDone();
}

TEST_F(Tutorial, TheRewardCannotBeScrolledAwayFromTheArrow) {
  logIn();
  followUntil([] { return step() == 51; });
  const Point aim = pointedAt(arrow());
  // If the list followed this drag, the arrow would point at an empty place and follow() would get
  // stuck.
  drag(aim, aim + Point{0, 100});
  follow();
}

TEST_F(Tutorial, ARaidThatIsRepeatedAfterAReloadHasItsPictures) {
  const auto raidBegins = [] { return step() == 9; };
  // Two step reports are lost, so the server does not know how far he is. The second log-in then
  // leads up to the raid again, whereas someone who quits at step 9 otherwise goes on at 10.
  server().spoil("fun.newGuildStep", backend::Trouble::Dropped, 2);
  logIn();
  followUntil(raidBegins);
  logIn();
  followUntil(raidBegins);
  wait(3);
  EXPECT_EQ(Pictures::shared().missing().size(), 0u);
}

TEST_F(Tutorial, InTheFullSpeedEventTheArrowPointsAtTheButtonThatPays) {
  // The event changes prices and with them the buttons. obey() taps only where the arrow points,
  // so a wrong aim would stop the guide.
  given.event = "a230", given.phase = "on";
  logIn();
  follow();
  expectAllWasDone();
}

TEST_F(Tutorial, AJobThatRunsOutWhileThePlayerLooksOnCostsNothing) {
  logIn();
  // At each of these steps a job is running, and 25 seconds are enough for it to end by itself. No
  // difference in gold is allowed afterwards, so he must not be charged for finishing it.
  for (const int finish : {8, 17, 27, 33}) {
    followUntil([=] { return step() >= finish; });
    skip(25);
  }
  follow();
  expectAllWasDone();
}

TEST_F(Tutorial, WhoQuitsGoesOnAtTheCheckpointAndLosesNothing) {
  logIn();
  // Each pair is the step at which he quits and the one at which he finds himself again. {8, 3}
  // goes back and plays the steps again, {9, 10} moves on, and equal numbers such as {28, 28} mark
  // a checkpoint.
  const std::pair<int, int> kQuitAndResume[] = {{2, 1},   {8, 3},   {9, 10},  {11, 13}, {21, 13},
                                                {27, 13}, {28, 28}, {33, 28}, {34, 34}, {38, 34},
                                                {42, 44}, {49, 44}, {52, 50}};
  for (const auto& [quit, resume] : kQuitAndResume) {
    followUntil([at = quit] { return step() >= at; });
    // The layout matters only at a checkpoint. Elsewhere steps are repeated or passed over, so the
    // base may differ and the set stays empty.
    const auto stood = quit == resume ? layout() : decltype(layout()){};
    // At a checkpoint the server has built what the player has, in the same places, under numbers of its own.
    quit == resume ? expectNothingLost({"building."}) : logIn();
    EXPECT_TRUE(quit != resume || stood == layout()) << quit;
    wait(0.6);
    // Stops at the first wrong step, since every later pair builds on the one before.
    ASSERT_EQ(step(), resume) << "after " << quit;
  }
  follow();
  expectAllWasDone();
}

TEST_F(Tutorial, ItIsNotTakenForOverWhileTheServerDoesNotKnow) {
  logIn();
  followUntil([] { return step() == 52; });
  // Loses the report of the last stage. The guide ends on the screen, but the server still has it
  // open, so the next log-in has to bring it back.
  server().spoil("fun.newGuildStep", backend::Trouble::Dropped);
  follow();
  expect("lostConnection");
  logIn();
  follow();
  expectAllWasDone();
  // A further log-in shows that the server has now been told.
  logIn();
  EXPECT_FALSE(DvGM::shared()->getCurNewTask());
}

TEST_F(Tutorial, StrayFingersAndLongPausesLockNobodyIn) {
  logIn();
  const auto anywhere = [](Point from, int reach) {
    return from + Point{static_cast<float>(Random::between(-reach, reach)),
                        static_cast<float>(Random::between(-reach, reach))};
  };
  follow([&] {
    if (!sees("guide_arrow.png") || !sees("guide_dialog.png")) return;
    const Point aim = pointedAt(nodeOf("guide_arrow.png"));
    // Three rounds of stray touches at most, and only while the player is in control. Taps fall
    // within 318 of the middle of the screen, drags start within 70 of the arrow's aim.
    for (int i = 0; i < 3 && DvGM::shared()->getCurIsPlayer(); ++i) {
      tap(anywhere({480, 320}, 318)), skip(1);
      drag(anywhere(aim, 70), anywhere({480, 320}, 300)), skip(1);
    }
    // Waits until the job is done by itself, so the button to finish it for gold may vanish under
    // the arrow.
    if (sees("action_complete")) skip(70);
  });
  expectAllWasDone({"account.gold"});  // the server cannot know that he waited in place of paying
}

TEST_F(Tutorial, TroopsThatWereReadyBeforeHePaidLockNobodyIn) {
  constexpr int kFinishTheTroops = 38;
  logIn();
  followUntil([] { return step() == kFinishTheTroops; });
  // Four minutes are enough for the troops to finish before he pays. As above, the gold may
  // differ, because the server expects the payment.
  skip(240);
  follow();
  expectAllWasDone({"account.gold"});
}

TEST_F(Tutorial, AStepWhoseBuildingIsMissingCanBeLeft) {
  // Each pair gives the step stored in "rt" and the one that has to follow. Without its producer
  // the step has nothing to point at, hence no arrow, and it must still let the player go on.
  for (const auto& [task, next] : {std::pair{"9n", 10}, {"2n", 3}, {"35n", 40}}) {
    editAccount([name = task](Json::Value& d) {
      d["b"].removeMember("producer");
      d["rt"] = Json::objectValue;
      d["rt"][name] = 1;
    });
    logIn();
    wait(0.6);
    EXPECT_FALSE(sees("guide_arrow.png")) << task;
    followUntil([at = next] { return step() == at; });
  }
}

TEST_F(Tutorial, ANameMustPassTheFilterAndSkippingBringsTheWholeBase) {
  // Starts at the step that asks for the name, without playing the ones before it.
  editAccount([](Json::Value& d) { d["rt"] = Json::objectValue, d["rt"]["45n"] = 1; });
  logIn();
  // A lone line break counts as no name. Both refusals must leave the input open, as the loop and
  // the random name use it again.
  for (const auto& [name, refusal] : {std::pair{"\n", "noInputName"}, {"A da\n", "wordContainNoSpace"}}) {
    type("name_input_box.png", name);
    press("confirm");
    expect(refusal);
  }
  press("btn_random.png");
  press("confirm");
  EXPECT_EQ(step(), 46);
  EXPECT_EQ(account()["u"]["name"], ownAccount()->getName());

  // Puts the account back to an early step, so that the base found after skipping cannot come from
  // steps that were played.
  editAccount([](Json::Value& d) { d["rt"] = Json::objectValue, d["rt"]["n1"] = 1; });
  NewTaskView::jumpNewTask();
  wait(5, 0.1);
  EXPECT_FALSE(guided());
  EXPECT_TRUE(currentBuildingSystem(true)->getBuildingByInfo("barracks", "b1"));
}

}  // namespace
