/*
 * Runs the game inside the test's process, frame by frame, against servers in the same process.
 * The first use of parts() builds phone, servers, game and player from what the test has given;
 * launch() then starts the game or reloads it, and logIn() drives frames until the loading scene
 * is gone. Touches and looks go to the player, and must() turns a step that failed into the end of
 * the test. What concerns the servers goes through server(), which first lets them finish.
 * expectNothingLost() ties both sides together by comparing the base before and after a new
 * log-in.
 */
#include "tests/play/Play.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>

#include "Classes/DovraneApp.h"
#include "Classes/MainLoadingLayer.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/I18N.h"
#include "Classes/core/Platform.h"
#include "Classes/net/chat/SocketHandler.h"
#include "Classes/ui/main/HudSlots.h"
#include "backend/Backend.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/SizesOnly.h"
#include "engine/nodes/EditBox.h"
#include "engine/system/Files.h"
#include "engine/system/HttpClient.h"
#include "engine/system/Settings.h"
#include "host/Identity.h"
#include "host/Servers.h"
#include "host/player/Player.h"
#include "host/player/Roamer.h"
#include "host/player/Screen.h"
#include "host/player/ScreenCheck.h"
#include "tests/play/Holdings.h"
#include "tests/support/Offscreen.h"
#include "tests/support/Phone.h"
#include "tests/support/Stage.h"

namespace {

constexpr int kHeight = 640;
// 720 / 640 is 1.125, so a design width of 1138 gives 1280.25, which launch() rounds to 1280.
constexpr float kGalleryScale = 720.0f / kHeight;  // shots are taken at 1280x720, as ./play shows the game
constexpr double kSettle = 0.3;
constexpr int kLongestLogIn = 300;  // frames

// Null without GALLERY, which callers take as the sign that no pictures are wanted.
const char* gallery() { return std::getenv("GALLERY"); }

backend::Options serverOptions(const std::string& account, const std::string& event,
                               const std::string& phase) {
  backend::Options options;
  options.settingsPath = Files::shared().packagedDirectory() + "settings.json";  // the tables lie beside it
  options.clock = Clock::seconds;
  options.account = account;
  options.event = event;
  options.phase = phase;
  return options;
}

// Runs frames of no length until no answer is left, so that a late one cannot open a window again
// after the removal. A paused game might leave answers lying, hence the way out of the loop.
void closeGreetings() {
  while (HttpClient::shared().answers() > 0) {  // the notices may be among them
    Director::shared().frame(0);
    host::waitForServers();
    if (Director::shared().paused()) break;
  }
  for (const hud::Slot slot : {hud::kMessageCentre, hud::kNotices}) removeFromHud(slot);
}

// Ends the test.
[[noreturn]] void stop(const std::string& why, Here here) {
  // The failure is noted at the test's own line first; googletest takes this exception as already
  // reported and adds no second one. Being thrown, it also ends the test from within helpers and
  // lambdas, where an ASSERT would leave only the function it stands in.
  ADD_FAILURE_AT(here.file, here.line) << why;
  throw testing::AssertionException({testing::TestPartResult::kFatalFailure, here.file, here.line, ""});
}

}  // namespace

// Members are built in this order and destroyed in reverse, so the game goes before the servers
// and the phone.
struct Play::Parts {
  explicit Parts(const Given& given) : server(serverOptions(given.account, given.event, given.phase)) {
    host::useServers(server);
    for (const auto& [method, answer] :
         host::Identity{given.edition, given.socialId, given.friends}.answers())
      phone.java[method] = answer;
    // Must follow the loop, so that the social id replaces any answer the identity gave for this
    // method. user() reads the same entry to find the account.
    if (!given.socialId.empty()) phone.java["Dovrane.getUserid"] = given.socialId;
    player.staysAwake = true;
  }
  const std::string& user() { return phone.java["Dovrane.getUserid"]; }

  support::Phone phone;
  backend::Backend server;
  DovraneApp application;
  host::Player player;
  host::ScreenCheck check;
  bool launched = false;
};

Play::Play() {
  // SDL's dummy driver plays no sound and needs no device; the variable has to stand before SDL
  // opens its audio.
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  readSizesOnly(!gallery());
  showLog(std::getenv("LOG"));
  support::holdTimeAndChance();
  SocketHandler::second = 5;  // the chat's thread counts in real time
}

// A test may end while answers are held, so they are released first. The scenes end here in the
// body, while parts_ still lives, for members are destroyed only afterwards.
Play::~Play() {
  HttpClient::shared().hold(false);
  support::endScenes();
}

// Built at the first use, so a test can still fill in what is given. Later changes to account,
// event, phase, edition, socialId or friends have no effect, whereas language and greeted are read
// anew at each log-in.
Play::Parts& Play::parts() {
  if (!parts_) parts_ = std::make_unique<Parts>(given);
  return *parts_;
}

// Takes the shot before stop() throws, while the screen is still as the failed step left it.
void Play::must(bool done, Here here) {
  if (done) return;
  shot(std::string("failed/") + testing::UnitTest::GetInstance()->current_test_info()->name());
  stop(parts().player.fault(), here);
}

// --- Coming and going

void Play::launch() {
  Parts& my = parts();
  Director& director = Director::shared();
  const bool again = std::exchange(my.launched, true);
  if (!again) {
    const float scale = gallery() ? kGalleryScale : 1;
    const int width = static_cast<int>(std::lround(static_cast<float>(given.width) * scale)),
              height = static_cast<int>(kHeight * scale);
    // Without a gallery the && stops before any offscreen surface is opened. Drawing is switched
    // off again as soon as start() has returned.
    director.setDrawing(gallery() && support::openOffscreen(width, height));
    director.start(&my.application, width, height);
    director.setDrawing(false);
  }
  // The loading scene reads the texts.
  Settings::shared().setText("language", given.language);
  if (!again) return director.frame(0);

  // From here on only for a reload. The servers first finish what was sent, then the answers are
  // dropped, so that none meant for the old scenes reaches the new ones.
  host::waitForServers();
  HttpClient::shared().dropAll();
  DvGM::shared()->setIfLogin(true);
  reloadGame();
  director.frame(0);
}

void Play::logIn(Here here) {
  if (!given.greeted) editAccount([](Json::Value& document) { document["fun"]["sysRd"]["flag"] = true; });
  launch();
  // Time passes for the scenes, but not for the servers: nothing changes over a log-in but what was lost.
  for (int frames = 0; MainLoadingLayer::instance(); ++frames) {
    if (frames == kLongestLogIn) stop("The log-in does not end. To be seen:\n" + seen(), here);
    host::waitForServers();
    // The first frame lasts 0.25 s and those up to number 149 no time at all. If the loading scene
    // is still there, frames 150 to 299 last 0.1 s each, 15 s together, for what waits on a timer;
    // at 300 the test stops.
    Director::shared().frame(frames == 0 ? 0.25f : frames < kLongestLogIn / 2 ? 0 : 0.1f);
  }
  host::waitForServers();
  Director::shared().frame(0);
  if (!given.greeted) closeGreetings();
  parts().check.forgetMissing();
}

// Requests under way are served at the old time before the clock jumps. The jump is one step
// without frames, so its length costs nothing.
void Play::comeBackAfter(double seconds, Here here) {
  host::waitForServers();
  Clock::advance(seconds);
  logIn(here);
}

// The servers take what the game sends on leaving before the time passes. The player may be idle
// only for the short wait at the end, in which the game can notice its absence.
void Play::background(double seconds) {
  constexpr double kUntilTheGameLooks = 2.5;  // at the time it was away
  Director::shared().enterBackground();
  host::waitForServers();
  Clock::advance(seconds, true);
  Director::shared().enterForeground();
  parts().player.staysAwake = false;
  wait(kUntilTheGameLooks);
  parts().player.staysAwake = true;
}

// --- Fingers

void Play::press(const Target& target, Here here) { must(parts().player.press(target), here); }

void Play::pressTwice(const Target& target, Here here) {
  parts().player.tapTwice(placeOf(target, here));
  wait(0.5);
}

void Play::hold(const Target& target, double seconds, Here here) {
  must(parts().player.press(target, seconds), here);
}

void Play::type(const Target& field, const std::string& text, Here here) {
  press(field, here);
  // The number of erasures is fixed before the loop, as the text shrinks within it. With no field
  // open it is 0.
  for (size_t left = EditBox::current() ? EditBox::current()->text().size() : 0; left > 0; --left)
    EditBox::erase();
  type(text, here);
}

void Play::type(const std::string& text, Here here) {
  must(parts().player.type(text), here);
  wait(kSettle);
}

void Play::scrollTo(const Target& target, Here here) { must(parts().player.scrollTo(target), here); }

void Play::tap(Point where) {
  parts().player.tap(where);
  wait(kSettle);
}

void Play::drag(Point from, Point to, double seconds, double holdFirst) {
  parts().player.drag(from, to, seconds, holdFirst);
  wait(kSettle);
}

void Play::pinch(Point a, Point b, float factor) {
  parts().player.pinch(a, b, factor, kSettle);
  wait(kSettle);
}

void Play::roam(int steps, int seed) {
  host::Roamer(parts().player, static_cast<unsigned>(seed)).roam(steps);
}

// --- Eyes

void Play::expect(const Target& target, double withinSeconds, Here here) {
  must(parts().player.expect(target, withinSeconds), here);
}

// Looks once and does not wait, so something still on its way out counts as seen.
void Play::expectNo(const Target& target, Here here) {
  if (sees(target)) stop('"' + target.name + "\" is seen:\n" + seen(), here);
}

bool Play::sees(const Target& target) { return host::Player::sees(target); }
bool Play::canPress(const Target& target) { return parts().player.canPress(target); }

// expect() ends the test if the target does not show up, so the second look may use its result
// unchecked.
Point Play::placeOf(const Target& target, Here here) {
  expect(target, 3, here);
  const host::Screen screen;
  return host::Player::seen(screen, target)->whole.center();
}

// The node belongs to the game: fetch it anew after frames have run, for it may be gone by then.
Node* Play::nodeOf(const Target& target, Here here) {
  expect(target, 3, here);
  const host::Screen screen;
  return host::Player::seen(screen, target)->node;
}

std::string Play::textOf(const Target& target, Here here) {
  const Node* node = nodeOf(target, here);
  return host::Screen().textsIn(node);
}

std::string Play::seen() { return host::Screen().list(); }

void Play::shot(const std::string& name) {
  if (!gallery()) return;
  // A name may hold slashes, as in "failed/" or a screen's name before the language, so the
  // folders are made first.
  const std::filesystem::path file = std::string(gallery()) + "/" + name + ".png";
  std::filesystem::create_directories(file.parent_path());
  EXPECT_TRUE(parts().player.saveShot(file)) << parts().player.fault();
}

// --- Time

void Play::wait(double seconds, double step) { parts().player.wait(seconds, step); }

void Play::waitUntil(const std::function<bool()>& done, double withinSeconds, Here here) {
  must(parts().player.waitUntil(done, withinSeconds), here);
}

void Play::idle(double seconds) {
  parts().player.staysAwake = false;
  skip(seconds);
  parts().player.staysAwake = true;
}

int Play::now() { return static_cast<int>(Clock::seconds()); }

// --- Servers

backend::Backend& Play::server() {
  host::waitForServers();
  return parts().server;
}

void Play::editAccount(const std::function<void(Json::Value&)>& change) {
  server().withAccount(parts().user(), change);
}

Json::Value Play::account() {
  Json::Value copy;
  editAccount([&](Json::Value& document) { copy = document; });
  return copy;
}

std::vector<Json::Value> Play::sent(const std::string& action) {
  std::vector<Json::Value> found;
  for (const backend::ApiRequest& request : server().requests())
    if (request.action == action) found.push_back(request.params);
  return found;
}

Json::Value Play::lastSent(const std::string& action, Here here) {
  if (const std::vector<Json::Value> found = sent(action); !found.empty()) return found.back();
  std::string others;
  for (const backend::ApiRequest& request : server().requests()) others += " " + request.action;
  // stop() never returns, so no value is needed after it.
  stop(action + " was not sent, only:" + others + "\nTo be seen:\n" + seen(), here);
}

void Play::forgetSent() { server().clearRequests(); }
void Play::holdAnswers(bool held) { HttpClient::shared().hold(held); }

// --- The phone

void Play::javaAnswers(const std::string& method, const std::string& answer) {
  parts().phone.java[method] = answer;
}
Play::Texts Play::javaCalls(const std::string& method) { return parts().phone.javaCalls(method); }
bool Play::wasLogged(const std::string& part) { return parts().phone.wasLogged(part); }

// --- Checks

void Play::checkScreen(const std::string& name, const std::function<void()>& open, const Texts& meant,
                       Here here) {
  // Taken once and put back before each language, so that whatever the opening step spends or
  // changes is there again for the next.
  const Json::Value before = account();
  const std::string own = given.language;
  for (const char* language : support::kLanguages) {
    SCOPED_TRACE(language);
    given.language = language;
    editAccount([&](Json::Value& document) { document = before; });
    logIn(here);
    open();
    checkNow(name, meant, here);
  }
  given.language = own;
}

// A fault is noted without ending the test, so checkScreen() goes on to the other languages.
void Play::checkNow(const std::string& name, const Texts& meant, Here here) {
  wait(kSettle);
  const std::string language = I18N::getInstance()->getCurLanguage();
  shot(name + "/" + language);
  if (const std::string faults = parts().check.faults(meant); !faults.empty())
    ADD_FAILURE_AT(here.file, here.line) << name << " in " << language << ":\n" << faults;
}

// Order matters: held answers are let go and late uploads get their 6 s, in 24 frames, before the
// base is noted. Noted earlier, a change still queued would look lost after the log-in.
void Play::expectNothingLost(const Texts& but, Here here) {
  if (DvGM::shared()->getCurPlace() != kPlaceOwnBase) stop("The player is not at home.", here);
  constexpr double kLateUploads = 6;  // seconds; queues are sent a while after their last change
  holdAnswers(false);
  DvGM::shared()->setLightBuilding(nullptr);  // what is lifted comes down, as by a tap beside it
  wait(kLateUploads, 0.25);
  const Holdings before(given.clocksApart);
  // Read before the log-in, so that only chests and obstacles which that log-in brings are
  // excused, not those which already stood.
  const Json::Value stood = account()["b"];
  logIn(here);
  // It is a fault when a chest or an obstacle is back that the player has removed.
  Texts excused = Holdings::broughtByTime(stood);
  // Entries are beginnings of lines: "account.xp" would also excuse a line that begins with
  // "account.xpMax".
  excused.insert(excused.end(), but.begin(), but.end());
  if (const std::string lost = before.differencesTo(Holdings(given.clocksApart), excused); !lost.empty())
    ADD_FAILURE_AT(here.file, here.line) << "The server knows otherwise:\n" << lost;
}
