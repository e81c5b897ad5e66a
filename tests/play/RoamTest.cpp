// Walks without a plan, for what breaks where the screens meet. tools/roam takes many and long ones.
#include <gmock/gmock.h>

#include <cstdio>
#include <cstdlib>
#include <random>

#include "Classes/MainLoadingLayer.h"
#include "Classes/core/I18N.h"
#include "backend/Backend.h"
#include "backend/Calendar.h"
#include "engine/draw/Pictures.h"
#include "engine/nodes/Label.h"
#include "engine/scene/Director.h"
#include "engine/system/HttpClient.h"
#include "host/player/Player.h"
#include "host/player/Roamer.h"
#include "tests/play/Holdings.h"
#include "tests/play/tutorial/Guided.h"
#include "tests/support/Stage.h"

namespace {

constexpr const char* kAccounts[] = {"rich", "new", "beginner"};
constexpr int kWidths[] = {960, 1138, 1422};
constexpr const char* kEditions[] = {"android_mm",
                                     "com.pexal.kr.google.dovrane",
                                     "com.pexal.jp.google.dovrane",
                                     "com.pexal.ar.google.dovrane",
                                     "com.pexal.kr.naver.dovrane",
                                     "android_hk",
                                     "android_zb"};
constexpr int kMishapOneIn = 20;
constexpr int kStride = 5;     // steps, between which the line or the phone may fail
constexpr int kStretch = 150;  // touches, after which the way home is looked for

enum class Line { Good, Bad };

// Toasts stand on the scene itself. The whole screen takes too long to read in each frame.
bool toastsALoss() {
  const Scene* scene = Director::shared().running();
  return scene && std::ranges::any_of(scene->children(), [](const Node* child) {
           const auto* label = dynamic_cast<const Label*>(child);
           return label && label->text() == tr("lostConnection");
         });
}

class Roaming : public Guided {
 protected:
  // The number says who walks, on which phone, and when. Twelve in a row take each account through every
  // phase of every event.
  void walk(unsigned number, int touches, Line line) {
    chance_.seed(number);
    setOut(number);
    host::Player player;
    player.staysAwake = true;
    host::Roamer roamer(player, number);
    bool halted = false;  // by a dialog that leads on only through a new log-in
    player.afterFrame = [&] {
      taught_ = taught_ || guided();
      halted = halted || Director::shared().paused();
      told_ = !MainLoadingLayer::instance() && (told_ || toastsALoss());
    };
    int spoiled = 0;
    while (roamer.touches() < touches) {
      const int end = std::min(touches, roamer.touches() + (guided() ? kStretch / 5 : kStretch));
      if (line == Line::Bad) server().spoilOneIn(kMishapOneIn, chance_());
      while (roamer.touches() < end) {
        if (line == Line::Bad) meetMishaps();
        roamer.roam(kStride);
      }
      letAnswersCome();
      spoiled = server().spoilOneIn(0);
      ASSERT_NO_FATAL_FAILURE(comeHome(roamer));
      if (line == Line::Good) expectNoRefusal();
      ASSERT_NO_FATAL_FAILURE(expectNothingAstray(player, roamer, line));
    }
    EXPECT_FALSE(halted && line == Line::Good);
    ASSERT_NO_FATAL_FAILURE(expectTheBaseToWork(roamer));
    expectNothingMissing();

    std::printf(
        "walked: touches %d\nwalked: spoiled %d\nwalked: delayed %zu\nwalked: backgrounds %d\n"
        "walked: compared %d\n",
        roamer.touches(), spoiled, delayed_, backgrounds_, compared_);
    for (const auto& [haunt, count] : roamer.haunts())
      std::printf("walked: in %s %d\n", haunt.c_str(), count);
  }

 private:
  template <class Row, size_t kRows>
  Row anyOf(const Row (&rows)[kRows]) {
    return rows[chance_() % kRows];
  }

  void setOut(unsigned number) {
    given.account = kAccounts[number % std::size(kAccounts)];
    given.language = anyOf(support::kLanguages);
    given.width = anyOf(kWidths);
    given.edition = anyOf(kEditions);
    given.greeted = true;
    given.clocksApart = 11;  // the game bears with 10, and a tick may be due
    if (chance_() % 2 == 0) given.socialId = "FB1001", given.friends = {"neighbour2", "stranger"};
    size_t turn = number / std::size(kAccounts);
    for (const auto& [event, phases] : backend::allPhases())
      server().startPhase(event, phases[turn++ % phases.size()]);
    std::printf("%s, %s, %d, %s\n", given.account.c_str(), given.language.c_str(), given.width,
                given.edition.c_str());
    // In the tutorial the neighbours would wait for its end, and attack at a log-in that only compares.
    if (given.account != "beginner") server().askNeighboursTurn();
    logIn();
  }

  // The servers' own delay passes in no time for the game, so answers are held back here.
  void meetMishaps() {
    constexpr double kAbsences[] = {1, 20, 200, 4000};  // seconds; the last is too long to go on
    constexpr int kDelays[] = {1, 1, 3, 8};             // strides: from a few seconds to half a minute
    if (held_ == 1) letAnswersCome();
    if (held_ > 0)
      --held_;
    else if (chance_() % kMishapOneIn == 0)
      held_ = anyOf(kDelays), holdAnswers(true);
    if (chance_() % 30 == 0) background(anyOf(kAbsences)), ++backgrounds_;
  }

  void letAnswersCome() {
    holdAnswers(false);
    if (std::exchange(held_, 0) > 0) delayed_ += HttpClient::shared().answers();
  }

  // Where a guide has the say, it can be followed on.
  void comeHome(host::Roamer& roamer) {
    constexpr int kPatience = 30, kStepsFollowed = 4;
    ASSERT_TRUE(roamer.goHome()) << "This cannot be left:\n" << seen();
    for (int followed = 0, tries = 0; guided() && followed < kStepsFollowed; ++tries) {
      ASSERT_LT(tries, kPatience) << "The guide is stuck at step " << step() << ":\n" << seen();
      const int before = step();
      obey();
      if (tries > 2 && sees("battle.end")) dropSomewhere();  // the hand has gone at a stray drop
      ASSERT_TRUE(roamer.goHome()) << "This cannot be left:\n" << seen();
      if (step() != before) ++followed, tries = 0;
    }
  }

  void dropSomewhere() {
    const Point place{static_cast<float>(chance_() % given.width), static_cast<float>(150 + chance_() % 350)};
    drag(place, place, 0.05, 2);
    wait(3, 0.1);
  }

  // At home no mode of the last trip is left, and the servers have what the game shows, unless the player has
  // been told that they may not.
  void expectNothingAstray(host::Player& player, host::Roamer& roamer, Line line) {
    player.wait(3, 0.1);  // a lost request's dialog may only come now
    ASSERT_TRUE(roamer.goHome()) << "This cannot be left:\n" << seen();
    if (guided()) return;
    EXPECT_EQ(tripsLeftovers(), "");
    // Where the record of the tutorial's last steps was lost, they come again with their gifts.
    const bool comesAgain = std::exchange(taught_, false) && line == Line::Bad;
    if (std::exchange(told_, false) || comesAgain) return logIn();
    constexpr int kPatience = 120;  // seconds; a heartbeat sets the game's clock in half of them
    for (int waited = 0; waited < kPatience && !Holdings::areSettled(given.clocksApart); ++waited)
      wait(1, 0.25);
    expectNothingLost();
    ++compared_;
  }

  static std::string tripsLeftovers() {
    const DvGM* game = DvGM::shared();
    std::string names;
#define TRIP(Type, Name, first) \
  if (game->get##Name() != first) names += " " #Name;
#define OTHER(...)
    DVGM_PROPERTIES(OTHER, OTHER, TRIP, OTHER)
#undef TRIP
#undef OTHER
    return names;
  }

  // What the game lets the player do, the server takes.
  void expectNoRefusal() {
    for (const backend::ApiRequest& request : server().requests())
      EXPECT_EQ(request.refusal, "") << request.action << request.params;
    forgetSent();
  }

  void expectTheBaseToWork(host::Roamer& roamer) {
    wait(3, 0.1);  // a spoiled reply may be on its way
    do {
      ASSERT_NO_FATAL_FAILURE(comeHome(roamer));
    } while (guided());
    forgetSent();
    skip(62);
    EXPECT_FALSE(sent("c.updateStatus").empty()) << "the clock stands";
    ASSERT_TRUE(roamer.goHome()) << seen();
    press("mainui_btn_shop.png");
    closeWindow();
    // A tap on the building that is chosen lets it go, and other work that ends just now closes the bar.
    for (int taps = 0; taps < 3 && !sees("action_info"); ++taps) press("basement.basement");
    press("action_info");
    expect("head_cancel.png");
    expectNoRefusal();
  }

  void expectNothingMissing() {
    EXPECT_THAT(Pictures::shared().missing(), testing::IsEmpty());
    EXPECT_THAT(I18N::getInstance()->missing(), testing::IsEmpty());
    for (const char* silence : {"no effect ", "no music ", "cannot play "})
      EXPECT_FALSE(wasLogged(silence)) << silence << "(LOG=1 names the file)";
  }

  std::mt19937 chance_;
  int held_ = 0;         // so many strides to go until the answers come
  bool told_ = false;    // since the last log-in: that the line has failed
  bool taught_ = false;  // since the last comparison: the tutorial has gone on
  size_t delayed_ = 0;
  int backgrounds_ = 0, compared_ = 0;
};

TEST_F(Roaming, ARichPlayerBreaksNothing) { walk(0, 600, Line::Good); }
TEST_F(Roaming, ANewPlayerBreaksNothing) { walk(1, 600, Line::Good); }
TEST_F(Roaming, ABeginnerGetsThroughTheTutorialWhateverElseHeTouches) { walk(2, 300, Line::Good); }
TEST_F(Roaming, OnABadLineThePlayerComesBackToABaseThatWorks) { walk(3, 600, Line::Bad); }

TEST_F(Roaming, DISABLED_AsTheToolAsks) {
  unsigned number = 0;
  int touches = 0;
  char line = 0;
  const char* wish = std::getenv("WALK");
  ASSERT_TRUE(wish && std::sscanf(wish, "%u %d %c", &number, &touches, &line) == 3) << "WALK='7 2000 good'";
  walk(number, touches, line == 'b' ? Line::Bad : Line::Good);
}

}  // namespace
