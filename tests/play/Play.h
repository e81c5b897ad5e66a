// The whole game in a test: from its loading scene, against the stand-in servers, in simulated time, through
// real touches. host/player/Target.h says how things on the screen are named.
//
// Read AGiftCodeCountsOnce in tests/play/social/SettingsTest.cpp first, and Looks below it. A test prepares
// the account with editAccount(), starts the game with logIn(), does what a player would do and looks for
// what he would see. It ends with expectNothingLost(): the server must know all that the game shows.
//
// A step that cannot be done ends the test at its line, and says what could be seen and what lay on top.
// Each test needs a process of its own: build/test/test_play --gtest_filter=Options.AGiftCodeCountsOnce
// GALLERY=folder writes the shots, 720 high; LOG=1 shows the game's log.
#pragma once

#include <gtest/gtest.h>
#include <json/value.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "host/player/Target.h"

namespace backend {
class Backend;
}

class NetAccount;

using host::tag;
using host::Target;

// The line of the test that asks. Clang 14 has no std::source_location with g++'s library.
struct Here {
  const char* file;
  int line;
  static Here current(const char* file = __builtin_FILE(), int line = __builtin_LINE()) {
    return {file, line};
  }
};

class Play : public testing::Test {
 protected:
  using Point = engine::Point;
  using Texts = std::vector<std::string>;
  using Edit = std::function<void(Json::Value&)>;

  Play();
  ~Play() override;

  // --- Who plays, and on what: set before anything else is called
  struct Given {
    std::string account = "rich";      // "beginner" (in the tutorial), "new"
    std::string language = "English";  // "Chinese", "Korean", "Arabic", "Japanese", "Russian"
    int width = 960;                   // of the design, 640 high: also 1138 and 1422
    std::string edition = "android_mm";
    std::string socialId;      // "FB1001": logged in through the social network
    Texts friends;             // there: "neighbour1" to "neighbour9" play the game, any other name does not
    std::string event, phase;  // the event has just entered that phase (backend/Calendar.cpp)
    // The message centre and the notices open by themselves, and a reward mail waits. Otherwise logIn()
    // closes them, and the mail counts as claimed, so that they do not open again on each way home.
    bool greeted = false;
    int clocksApart = 2;  // seconds that expectNothingLost() allows between the game's clock and the servers'
  } given;

  // --- Coming and going
  // Starts the game, or starts it anew, and returns when the own base is shown. The clock stands meanwhile.
  void logIn(Here = Here::current());
  void launch();  // the same without waiting, for log-ins that go wrong: follow it with wait() or expect()
  void comeBackAfter(double seconds,
                     Here = Here::current());  // the game is closed that long; days cost nothing
  void background(double seconds);             // and back to the foreground

  // --- Fingers. Each waits up to 3 s until its target can be reached, and lets the game run 0.3 s
  // afterwards: windows have popped in, answers have come. A building is first brought into view.
  void press(const Target& target, Here = Here::current());
  void pressTwice(const Target& target, Here = Here::current());  // both taps arrive before the next frame
  void hold(const Target& target, double seconds, Here = Here::current());
  void type(const Target& field, const std::string& text, Here = Here::current());  // in place of its text
  void type(const std::string& text, Here = Here::current());   // into the field being edited; "\n" is return
  void scrollTo(const Target& target, Here = Here::current());  // drags the lists until it is in view
  void tap(Point where);                                        // whatever is there
  void drag(Point from, Point to, double seconds = 0.3, double holdFirst = 0);
  void pinch(Point a, Point b, float factor);
  void roam(int steps, int seed);  // random taps, holds, drags, words and waits

  // --- Eyes. What is hidden, out of view or under a window is not seen; toasts are.
  void expect(const Target& target, double withinSeconds = 10, Here = Here::current());
  void expectNo(const Target& target, Here = Here::current());
  bool sees(const Target& target);
  bool canPress(const Target& target);  // now: it is seen, enabled, and a finger reaches it
  Point placeOf(const Target& target, Here = Here::current());
  engine::Node* nodeOf(const Target& target, Here = Here::current());
  std::string textOf(const Target& target, Here = Here::current());  // with all texts in it: textOf(tag(7))
  std::string seen();                                                // texts and buttons with their places
  void shot(const std::string& name);                                // $GALLERY/name.png; nothing without it

  // --- Time, in seconds. The player stays awake: only idle() and background() meet the idle check.
  void wait(double seconds, double step = 1.0 / 60);  // a frame a step
  void skip(double seconds) { wait(seconds, 1); }     // for minutes and hours
  void waitUntil(const std::function<bool()>& done, double withinSeconds = 10, Here = Here::current());
  void idle(double seconds);
  static int now();  // on the servers' clock

  // --- Servers. With "backend/Backend.h": server().spoil("user.buyItem", backend::Trouble::Dropped) and its
  // kin, startPhase, askNeighboursTurn, sendChatLine, other players' accounts.
  backend::Backend& server();
  // The log-in document ("d") as the server keeps it; the game sees a change at its next log-in.
  void editAccount(const Edit& change);
  Json::Value account();
  std::vector<Json::Value> sent(const std::string& action);  // the "params" of each request, oldest first
  Json::Value lastSent(const std::string& action, Here = Here::current());
  void forgetSent();
  void holdAnswers(bool held);  // a slow line: requests arrive, their answers wait; blocking ones do not

  // --- What play-throughs of many topics do (Play_steps.cpp)
  static constexpr const char* kClose = "UI/head_cancel.png";
  void closeWindow(Here here = Here::current()) { press(kClose, here); }
  void openCentre(const std::string& tab, Here = Here::current());  // the message centre
  void goHome(Here = Here::current());                              // from another base, without a finger
  static NetAccount* own();                                         // the account as the game has it
  static int gold();
  // Before the log-in:
  void holdPost(int post);  // in the alliance
  void leaveAlliance();
  static void sendArmyAway(Json::Value& d);  // for editAccount: no troops and no missiles

  // --- The phone
  void javaAnswers(const std::string& method, const std::string& answer);  // "Dovrane.getIsZelbor", "no"
  Texts javaCalls(const std::string& method);  // the arguments of each call, joined by ","
  bool wasLogged(const std::string& part);

  // --- Checks
  // In each of the six languages: logs in with the account as it is now, runs `open`, and fails on a missing
  // picture or text; a text over another, under a picture, outside its backdrop or the window, or shrunk
  // below 60 %; a button that a tap does not reach. It looks at the top window, or without one at all but the
  // map. `meant` names texts, pictures and buttons whose faults are meant. Shots: $GALLERY/name/Language.png.
  void checkScreen(const std::string& name, const std::function<void()>& open, const Texts& meant = {},
                   Here = Here::current());
  // The same for what is on the screen now, in this language: for further pages inside `open`, and for
  // screens that take long to reach.
  void checkNow(const std::string& name, const Texts& meant = {}, Here = Here::current());
  // Notes what the own base holds, logs in anew and compares. `but` names the beginnings of what may differ,
  // as a failure prints them: "account.xp".
  void expectNothingLost(const Texts& but = {}, Here = Here::current());

 private:
  struct Parts;
  Parts& parts();
  void must(bool done, Here here);
  std::unique_ptr<Parts> parts_;
};
