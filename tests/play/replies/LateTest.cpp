// Answers that come when the window that asked has closed, and servers that answer with nothing but errors.
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/ui/battle/CommandUI.h"
#include "Classes/ui/common/Gates.h"
#include "Classes/ui/hero/RecruitHeroNode.h"
#include "Classes/ui/main/HudSlots.h"
#include "backend/Backend.h"
#include "engine/scene/Director.h"
#include "tests/play/hero/Heroes.h"

using LateAnswers = Heroes;

// Lets an answer arrive after the window that asked for it has been closed, and checks that its
// gain is not lost. Each case starts from a new log-in and follows its way to the button that
// asks. The answers are held back before that button is pressed and released once the windows are
// closed, so the order of these steps is the point of the test.
TEST_F(LateAnswers, BringWhatTheyBringInTime) {
  const struct {
    Texts way;
    std::string ask;
    const char* keep;  // the button that takes what the answer has brought
  } cases[] = {
      {{"prize"}, "getAward", nullptr},
      {{tag(hud::kShopMenu).name, "bag", "items", "herocard.a1_s.png", "use"}, "confirm", "besurerecruit"},
      {{"herohall.h1", "action_commander", "recruitHero"},
       tag(RecruitHeroNode::kFirstMenuTag).name + "/1",
       "besurerecruit"},
  };
  roster({{101, "o1"}});
  for (const auto& [way, ask, keep] : cases) {
    SCOPED_TRACE(way.front());
    given.greeted = !keep;  // with the mail that holds the prize
    logIn();
    for (const std::string& step : way) {
      // Scrolls only for what is not in view yet.
      if (!sees(step)) scrollTo(step);
      press(step);
    }
    holdAnswers(true);
    press(ask);
    while (sees(kClose)) closeWindow();
    holdAnswers(false);
    wait(1);
    if (keep) press(keep);
    expectNothingLost();
  }
}

TEST_F(LateAnswers, ALogInThatIsAnsweredWithNothingLeadsOn) {
  for (const char* answer : {R"({"c": 1})", R"({"c": 1, "d": {"eid": 2}})"}) {
    SCOPED_TRACE(answer);
    server().misbehave("init.getUserinfo", {.body = answer});
    // Starts the game without waiting for the base, as the spoilt answer keeps it from coming up
    // until the error is confirmed.
    launch();
    expect("wrongResponse");
    press("confirm");
    expect("mainui_btn_attack.png", 30);
  }
}

// All but the log-in fails, again and again.
TEST_F(LateAnswers, AServerThatOnlyFailsLeavesABaseToLookAtAndTellsWhoChangesIt) {
  const std::string failures[] = {"null", R"({"c": -1, "s": {"u": {"action": "user.takeResource"}}})"};
  for (const std::string& failure : failures) {
    SCOPED_TRACE(failure);
    server().editReplies([&](const std::string& action, Json::Value& reply) {
      if (action != "init.getUserinfo") reply = json::parse(failure);
    });
    logIn();
    // A long stretch of failing requests, after which the game must still run and the shop must
    // still open.
    skip(150);
    ASSERT_FALSE(Director::shared().paused());
    press("mainui_btn_shop.png"), closeWindow();
    // A request of the player's own: its failure has to be shown to him.
    NetAPI::shareInstance()->request("user.takeResourceAll");
    expect("wrongResponse");
    // The server has to answer properly again before the confirmation, which loads the base anew.
    server().editReplies({});
    press("confirm");
    expect("mainui_btn_attack.png", 30);
    expectNothingLost();
  }
}

TEST_F(LateAnswers, WhoVisitsSomebodyWhoIsGoneHearsItAndIsLedHome) {
  logIn();
  const std::pair<const char*, std::function<void()>> trips[] = {
      {"playerIsGone", [] { visitBase(4711); }},
      {"replayIsWrong",
       [] { CommandUI::setIsReplay(true), DvGM::shared()->getReplayDataWithFidAndBattleId(10001, 4711); }}};
  for (const auto& [reason, setOut] : trips) {
    // Clears the log, so that the log-in request found below belongs to this trip.
    forgetSent();
    setOut();
    expect(reason);
    EXPECT_FALSE(Director::shared().paused());
    wait(0.5), shot(reason);
    press("confirm");
    expect("mainui_btn_attack.png");
    // The base is asked for again, but marked as no new log-in.
    EXPECT_EQ(lastSent("init.getUserinfo")["ifLogin"], false) << "it has been loaded anew";
    wait(2);
    expectNothingLost();
  }
}
