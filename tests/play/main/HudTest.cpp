// The main HUD: its numbers, its badges, the row of events and what its buttons refuse.
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/LiveConfig.h"
#include "Classes/core/NetAccount.h"
#include "Classes/core/Scramble.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/main/DVScrollBar.h"
#include "Classes/ui/main/HudBadges.h"
#include "Classes/ui/main/MainUICtrl.h"
#include "backend/Backend.h"
#include "backend/Calendar.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/ProgressBar.h"
#include "engine/script/Script.h"
#include "engine/system/Files.h"
#include "host/player/Screen.h"
#include "tests/play/Play.h"

namespace {

using testing::HasSubstr;

// Gives the tests the HUD that is currently on screen, a way to replace it, and the metal counter
// as the player reads it.
class Hud : public Play {
 protected:
  static MainUICtrl* shown() { return MainUICtrl::shareMainUICtrl(); }
  // A second HUD, as the next base would make it.
  static MainUICtrl* anew() {
    // The parent is taken first, because once the old HUD is removed there is no way to reach it
    // through shown(). The tests go on using shown() afterwards and expect it to mean the fresh
    // HUD.
    Node* parent = shown()->parent();
    shown()->removeFromParent();
    MainUICtrl* fresh = MainUICtrl::create();
    // The amount is given before the HUD joins the stage, so its counter has a target of 1000 and
    // a bar at 50 percent from the first frame.
    fresh->setRa(1000, 50);
    parent->add(fresh, 20);
    return fresh;
  }
  static std::string metal() { return onHud(hud::kRaBar)->child<Label>(11)->text(); }
};

class HudShapes : public Hud, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Widths, HudShapes, testing::Values(960, 1138, 1422),
                         testing::PrintToStringParamName());

TEST_P(HudShapes, HoldsTheLargestNumbersAndTheLongestName) {
  // The width and the name are set before checkScreen brings up the game, while the numbers in the
  // callback go straight into the running account.
  given.width = GetParam();
  editAccount([](Json::Value& d) { d["u"]["name"] = "WWWWWWWWWWWW"; });
  checkScreen("Hud" + std::to_string(given.width), [&] {
    NetAccount* account = ownAccount();
    account->setGold(9'999'999), account->setCredit(9'999'999), account->setWarpoint(99'999);
    // The limit is raised before the amount, so the amount never stands above it. The shield gets
    // 30 days less 9 seconds, which is 29d23h in two units and so among the longest texts it can
    // show.
    account->setMaxRa(99'999'999), account->setRa(99'999'999), account->setProtect(now() + 30 * 86400 - 9);
    shown()->setShopMsg(12);
    wait(1);
  });
}

TEST_F(Hud, ACounterRunsUpToTheLatestValue) {
  logIn();
  anew();
  EXPECT_EQ(metal(), "0");
  wait(0.1);
  // The count starts at 0 and heads for 1000, so a tenth of a second later it must have moved but
  // still be below half.
  EXPECT_THAT(std::stoi(metal()), testing::AllOf(testing::Gt(0), testing::Lt(500)));
  // The new value arrives while the first count is still running. After 1.5 seconds the label has
  // to read 1,200, not the 1,000 that the first count was heading for.
  shown()->setRa(1200, 60);
  wait(1.5);
  EXPECT_EQ(metal(), "1,200") << "what changes during the count is not overwritten by its end";
  EXPECT_EQ(onHud(hud::kRaBar)->child<ProgressBar>(15)->percentage(), 60);
  // There is no wait before the next check: this change has to be on the label at once, without a
  // count.
  shown()->setRa(7, 1);
  EXPECT_EQ(metal(), "7");
}

TEST_F(Hud, TheShieldShowsTwoUnitsAndUraniumNeedsAStorage) {
  logIn();
  // The text holds the two largest units that are not zero. 90061 seconds are 1d 1h 1m 1s and give
  // "1d1h"; 86401 are a day and a second and give "1d1s", passing over the empty hours and
  // minutes. A time already past gives "None".
  for (const auto& [left, text] : {std::pair{59, "59s"}, {90061, "1d1h"}, {86401, "1d1s"}, {-5, "None"}}) {
    shown()->setProtect(now() + left);
    EXPECT_THAT(textOf(tag(hud::kShieldBar)), HasSubstr(text));
  }
  EXPECT_TRUE(onHud(hud::kRcBar)->visible());
  ownAccount()->setMaxRc(0);
  EXPECT_FALSE(onHud(hud::kRcBar)->visible());
  // At the width of 960 this is 250 + 240 / 3 = 330, the place of the metal bar once uranium has
  // no storage.
  EXPECT_EQ(onHud(hud::kRaBar)->position().x, 250 + (960 - 720) / 3);
}

TEST_F(Hud, EventsThatRunStandInARowAndMakeWayForTheActionBar) {
  logIn();
  // The switches are emptied and just two events are made active before the HUD is built anew, so
  // the row is made from a known set and its places can be checked exactly, 100 apart.
  updateMessageConfig([](Json::Value& config) { config["switch"] = Json::arrayValue; });
  DvConfig::shared()->setActiveConfig(json::parse(R"({"a229": {}, "a245": {}})"));
  anew();
  EXPECT_EQ(placeOf("ArenaRankingIcon.png").x, 198);
  EXPECT_EQ(placeOf("alliancebattle.png").x, 298);
  shown()->setEventOption(false);
  expectNo("ArenaRankingIcon.png"), expectNo("RegistrationIcon.png");
  shown()->setEventOption(true);
  // Bringing the row back must restore what stood there before and not also show buttons that had
  // no place in it.
  expect("ArenaRankingIcon.png"), expectNo("icon_Checkpoint.png"), expectNo("gohome");
}

class HudOf : public Hud, public testing::WithParamInterface<std::string> {
 protected:
  // Counts the texts below the window's title and tabs.
  static int textsOnThePage() {
    // The screen is read once, and a text counts only if it is seen, belongs to the topmost window
    // and is not on the map. The limit of 530 in height leaves out the title and the tabs, which
    // are there even on a blank page.
    const host::Screen screen;
    return std::ranges::count_if(screen.sights(), [&](const host::Sight& sight) {
      return sight.kind == host::Sight::Kind::Text && !sight.onMap && sight.window == screen.topWindow() &&
             sight.whole.y < 530 && screen.isSeen(sight);
    });
  }
};
INSTANTIATE_TEST_SUITE_P(Accounts, HudOf, testing::Values("new", "rich"),
                         [](const auto& account) { return account.param; });

TEST_P(HudOf, NoButtonOpensABlankPageInAnyPhase) {
  given.account = GetParam();
  for (size_t number = 0; number < 4; ++number) {
    // Each round puts the events into their next phase and starts over for those with fewer: with
    // two phases an event goes through 0, 1, 0, 1, with three through 0, 1, 2, 0. The phases must
    // be set before logIn.
    for (const auto& [event, phases] : backend::allPhases())
      server().startPhase(event, phases[number % phases.size()]);
    logIn();
    for (const int menu : {hud::kHallOfFameMenu, hud::kChestMenu, hud::kArenaMenu, hud::kInstanceMenu,
                           hud::kFirstPurchaseMenu, hud::kSignInMenu, hud::kMessagesMenu}) {
      // Not every button is there for each account and phase; a missing one is passed over, not
      // counted as a failure.
      if (!canPress(tag(menu))) continue;
      press(tag(menu)), wait(1);
      SCOPED_TRACE("menu " + std::to_string(menu) + " in phases " + std::to_string(number));
      if (!canPress(kClose)) continue;  // a toast has said why not
      EXPECT_GT(textsOnThePage(), 0) << seen();
      shot("Pages/" + given.account + std::to_string(number) + "-" + std::to_string(menu));
      closeWindow();
    }
  }
}

TEST_F(Hud, ANewPlayerIsToldWhatHeLacks) {
  given.account = "new";
  logIn();
  ownAccount()->setPopulation(0);
  // The battle button is pressed twice with the same refusal, so it has to explain itself again
  // and not only the first time. The population was set to zero for its sake.
  for (const auto& [button, refusal] : {std::pair{"mainui_btn_smith.png", tr("stageOpen", 3)},
                                        {"icon_glass.png", tr("stageOpen", 4)},
                                        {"alliancebattle.png", tr("AllianceIns_noAlliance")},
                                        {"action", tr("lacksoldiers")},
                                        {"action", tr("lacksoldiers")}}) {
    press(button);
    expect(refusal);
    // The pause lets one refusal go before the next press, which matters most for the last two
    // rows, where the old text could be taken for the new one.
    wait(5, 0.5);
  }
  const auto arrows = [] {
    // A pointer counts as true when the arrow is there. However many barracks the base has,
    // exactly one may carry it, and pressing barracks.b1 must take it away.
    return std::ranges::count_if(currentBuildingSystem(true)->getBuildArrayByCategory("barracks"),
                                 [](Node* barracks) { return barracks->child(kTagGuideArrow); });
  };
  EXPECT_EQ(arrows(), 1);
  press("barracks.b1");
  EXPECT_EQ(arrows(), 0);
}

TEST_F(Hud, TheMessageCentreRunsTheScriptsOfItsEventsAndNoOtherFile) {
  logIn();
  const std::string folder = Files::shared().writableDirectory() + "luaScript/";
  std::filesystem::create_directories(folder);
  const ServerSettings& words = ServerSettings::shared();
  Json::Value events;
  events["a7"] = Json::objectValue;  // an event whose script has not come
  // "../a1" is written next to the script folder, not in it, so the file does exist and could run.
  // Its name must still be missing from both results.
  for (const char* name : {"a225", "a5", "a12", "../a1"}) {
    // Each script adds its own name and a space to one Lua variable, so the text in the end tells
    // which scripts ran and in what order.
    const std::string code = std::string("ran = (ran or '') .. '") + name + " '";
    // unscramble with both offsets negated does the reverse, so the files are stored scrambled, as
    // the game expects to read them.
    std::ofstream(folder + name + ".aul") << unscramble(code, -words.scrambleEven, -words.scrambleOdd);
    events[name] = Json::objectValue;
  }
  DvConfig::shared()->setActiveConfig(events);
  press("mainui_btn_active.png");
  // The first run goes by event number: 5, 12, 225. The variable is cleared afterwards, or the
  // second run would add to this text.
  EXPECT_TRUE(Script::shared().runText("assert(ran == 'a5 a12 a225 ', ran) ran = nil"));
  // This way the scripts run in the order of their names as text, where "a12" comes before "a225"
  // and "a5" last.
  shown()->doFirstDoubleMenu();
  EXPECT_TRUE(Script::shared().runText("assert(ran == 'a12 a225 a5 ', ran)"));
}

TEST_F(Hud, AVipLevelWithoutAPictureHasNoBadge) {
  logIn();
  // Level 11 comes first, so the badge has to go and then come back when the level has a picture
  // again.
  for (const auto& [level, badge] : {std::pair{11, false}, {0, true}}) {
    ownAccount()->setVipLevel(level);
    EXPECT_EQ(onHud(hud::kVipMenu) != nullptr, badge) << level;
  }
}

TEST(HudBadges, TheFirstDayThatWaitsDecides) {
  // A reward counts when its flag is 1 and its day is not beyond "q". With q at 5, days 7 and 15
  // are still to come and nothing shows. With q at 9, day 2 has flag 2 and is passed over, so day
  // 3 decides, not day 7, which alone gives only the glow. A plain 0 in place of the object gives
  // no badge.
  const std::pair<const char*, SignInBadge> cases[] = {
      {R"({"q": 10, "reward": {"7": {"flag": 1}}})", {.glow = true}},
      {R"({"q": 5, "reward": {"7": {"flag": 1}, "15": {"flag": 1}}})", {}},
      {R"({"q": 9, "reward": {"2": {"flag": 2}, "3": {"flag": 1}, "7": {"flag": 1}}})", {true, true}},
      {"0", {}}};
  for (const auto& [sign, badge] : cases) EXPECT_EQ(signInBadge(json::parse(sign)), badge) << sign;
}

TEST_F(Hud, TheTickerShowsItsMessagesInTurnAndGoes) {
  logIn();
  // The weak pointer does not keep the ticker alive, so it turns empty when the ticker has left
  // the HUD, and the wait below ends on that. "m11" has a kind outside the 1 to 12 tried further
  // down and must not stop the others from being shown.
  WeakPtr<DVScrollBar> ticker = DVScrollBar::createWithValue(json::parse(R"({"s": 10, "d": {
      "m2": {"f": 5, "c": "Second"}, "m11": {"f": 99},
      "m10": {"f": 1, "p": 2, "n": "First", "r": [{"name": "herocard.a1", "num": 3}]}}})"));
  ticker->setPosition(480, 400);
  shown()->add(ticker);
  expect("First", 3);
  wait(1);
  shot("Ticker");
  expectNo("Second");
  expect("Second", 15);
  waitUntil([&] { return !ticker; });

  for (int kind = 1; kind <= 12; ++kind) {
    // The name stands in both "n" and "c", so whichever of them a kind uses, some piece of the
    // news has to contain it.
    Json::Value message =
        json::parse(R"({"n": "Ada", "c": "Ada", "p": 2, "area": 1, "num": 3, "target": "1"})");
    message["f"] = kind;
    EXPECT_THAT(newsPieces(message), testing::Contains(testing::Field(&NewsPiece::text, HasSubstr("Ada"))))
        << kind;
  }
}

}  // namespace
