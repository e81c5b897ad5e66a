// Answers that come when the window that asked has closed, and log-ins whose answer says nothing.
#include "Classes/ui/hero/RecruitHeroNode.h"
#include "Classes/ui/main/HudSlots.h"
#include "backend/Backend.h"
#include "tests/play/hero/Heroes.h"

using LateAnswers = Heroes;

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
    launch();
    expect("wrongResponse");
    press("confirm");
    expect("mainui_btn_attack.png", 30);
  }
}
