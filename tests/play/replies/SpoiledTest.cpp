// No reply, whatever is wrong with one of its members, ends the game, holds it up or shuts the player in.
#include "tests/play/replies/Spoiled.h"

#include <cstdio>
#include <cstdlib>

#include "Classes/MainLoadingLayer.h"
#include "Classes/core/Json.h"
#include "Classes/net/NetAPI.h"
#include "Classes/net/RoutedActions.h"
#include "backend/Backend.h"
#include "engine/base/Clock.h"
#include "engine/scene/Touches.h"
#include "engine/system/HttpTransfer.h"
#include "host/player/Player.h"
#include "host/player/Roamer.h"
#include "host/player/Screen.h"

namespace {

using backend::Trouble;

constexpr double kStride = 0.35;  // seconds a frame
// With kStride this makes 200 * 0.35, or 70 seconds of game time, before settle gives up and
// deliver reports a dead end.
constexpr int kPatience = 200;    // such frames

// Read anew at each call. An unset variable gives otherwise, and a text that does not begin with a
// number gives 0.
size_t setting(const char* name, size_t otherwise) {
  const char* text = std::getenv(name);
  return text ? std::strtoul(text, nullptr, 10) : otherwise;
}

// The kind of the window in front.
std::string front() {
  const Node* window = host::Screen().topWindow();
  return window ? typeid(*window).name() : "";
}

// A member is its path from the top of the reply and must not be empty. So c, s and s/x are
// envelope, and so is s/x/action with all that lies below it, while s/x/data is left to the
// handler.
bool isEnvelope(const spoiling::Member& member) {
  return member[0] == "c" || (member[0] == "s" && (member.size() < 3 || member[2] == "action"));
}

// The members that each delivery spoils. Those that share one are equally deep, so that none hides another.
std::vector<std::vector<size_t>> share(const std::vector<spoiling::Member>& members, size_t journeys) {
  const bool singly = journeys == 0 || setting("SPOIL_SINGLY", 0);
  // Rounded up: 10 members over 4 journeys give at most 3 to a delivery. Without journeys singly
  // is true, and the division is not reached.
  const size_t most = singly ? 1 : (members.size() + journeys - 1) / journeys;
  std::map<size_t, std::vector<size_t>> byDepth;
  for (size_t i = 0; i < members.size(); ++i) byDepth[members[i].size()].push_back(i);
  std::vector<std::vector<size_t>> shares;
  for (const auto& [depth, all] : byDepth) {
    // Members at the top go alone. Deeper ones are dealt out in turn: 8 of them at 3 to a delivery
    // need 3 shares, which get 3, 3 and 2. As each depth is rounded up by itself, there can be
    // more shares than journeys.
    const size_t first = shares.size(), count = depth == 1 ? all.size() : (all.size() + most - 1) / most;
    shares.resize(first + count);
    for (size_t i = 0; i < all.size(); ++i) shares[first + i % count].push_back(all[i]);
  }
  return shares;
}

}  // namespace

void Spoiled::pressAll(const Texts& targets) {
  for (const std::string& target : targets) {
    // The lost reply opens nothing more, so taps after the request would fail for want of their
    // targets.
    if (losing_ && server().countRequests(action_) > 0) return;
    if (!sees(target)) wait(2 * kStride, kStride);
    if (!sees(target)) scrollTo(target);
    press(target);
  }
}

void Spoiled::poke(const Texts& targets) {
  for (const std::string& target : targets) {
    // The screen is read anew for each target, since the tap before may have changed it.
    const host::Screen screen;
    const host::Sight* sight = host::Player::seen(screen, target);
    if (!sight) continue;
    Touches::shared().began(0, sight->whole.center());
    Touches::shared().ended(0, sight->whole.center());
    wait(2 * kStride, kStride);
  }
}

void Spoiled::travel(const Texts& targets) {
  pressAll(targets);
  settle();
}

void Spoiled::settle() {
  const Director& director = Director::shared();
  // Loading may begin a frame or two after the tap, so the first look has to come later.
  wait(2 * kStride, kStride);
  for (int i = 0; i < kPatience && !director.paused(); ++i) {
    if (!DVLoadingDoor::standsIn(director.running()) && !MainLoadingLayer::instance()) break;
    wait(kStride, kStride);
  }
}

// Every journey finds the same world. Walls are most of a base, and all alike: one stays.
void Spoiled::keepWorld() {
  server().withWorld([&](Json::Value& world) {
    for (Json::Value& account : world["accounts"])
      for (const char* category : {"defense", "landmine", "obstacle"})
        for (const std::string& kind : json::members(json::at(account, "info", "b", category))) {
          Json::Value& records = account["info"]["b"][category][kind]["_ab"];
          // Removes from the front until one is left: of three records the first two go.
          for (const std::string& id : json::members(records))
            if (records.size() > 1) records.removeMember(id);
        }
    world_ = world;
  });
  began_ = Clock::microseconds();
}

void Spoiled::restoreWorld() {
  server().editReplies({});
  server().withWorld([&](Json::Value& world) { world = world_; });
  Clock::hold(began_);
}

void Spoiled::journey() {
  ++journeys_;
  restoreWorld();
  // The log-in comes before the editor is set, so its own replies stay whole. For init.getUserinfo
  // the road itself is the log-in.
  if (action_ != "init.getUserinfo") logIn();
  asked_ = 0;
  server().editReplies([this](const std::string& action, Json::Value& reply) {
    if (action != action_) return;
    ++asked_;
    // A null reply_ takes over the server's real reply; any other value is sent in its place.
    reply_.isNull() ? reply_ = reply : reply = reply_;
  });
  road_->go(*this);
  settle();
  server();  // has answered
  ASSERT_GT(asked_, 0) << action_ << " was not sent. To be seen:\n" << seen();
  window_ = front();
}

// Hands reply_ to the client as if a request had just been answered, so that an open window takes
// it without a tap.
void Spoiled::hear() {
  HttpResponse response;
  response.ok = true, response.status = 200, response.body = json::compact(reply_);
  NetAPI::shareInstance()->onHttpRequestCompleted(response);
}

bool Spoiled::hasWayOn() {
  const host::Screen screen;
  return std::any_of(screen.sights().rbegin(), screen.sights().rend(), [&](const host::Sight& sight) {
    return sight.kind == host::Sight::Kind::Button && host::Player::obstacleTo(screen, sight).empty();
  });
}

void Spoiled::deliver(const std::string& what) {
  const Road& road = *road_;
  // Counted before the skip, so a number means the same delivery in a run that begins later.
  if (static_cast<size_t>(++deliveries_) < setting("SPOIL_FROM", 0)) return;
  if (road.journeys == 0 && (Director::shared().paused() || window_ != front())) {
    // The window has to be opened again by a good reply. Emptying reply_ makes journey take the
    // server's real one; the spoiled one then comes back for hear.
    const Json::Value spoiled = std::exchange(reply_, {});
    journey();
    server();
    reply_ = spoiled;
  }
  std::fprintf(stderr, "%d. %s%s\n", deliveries_, action_.c_str(), what.c_str());
  road.journeys == 0 ? hear() : journey();
  wait(3 * kStride, kStride);  // rows are built, and the clocks of a second tick
  if (road.look) road.look(*this);
  for (int waited = 0; !hasWayOn(); ++waited) {
    ASSERT_LT(waited, kPatience) << action_ << what << "\nNo button can be pressed. To be seen:\n" << seen();
    wait(kStride, kStride);
  }
  if (road.journeys > 0 && setting("SPOIL_ROAM", 0) > 0) {
    server().editReplies({});
    ASSERT_NO_FATAL_FAILURE(leadHome(static_cast<int>(setting("SPOIL_ROAM", 0)))) << action_ << what;
  }
  server();  // is done with the reply
}

void Spoiled::leadHome(int roaming) {
  host::Player player;
  player.staysAwake = true;
  host::Roamer roamer(player, deliveries_);
  roamer.roam(roaming);
  ASSERT_TRUE(roamer.goHome()) << "No way leads home. To be seen:\n" << seen();
}

void Spoiled::spoilAction() {
  reply_ = {};
  ASSERT_NO_FATAL_FAILURE(journey());
  const Json::Value real = reply_;
  ASSERT_EQ(real["c"], 1) << action_;
  std::vector<spoiling::Member> members = spoiling::membersOf(real);
  if (!road_->envelope) std::erase_if(members, isEnvelope);
  for (size_t turn = 0; turn < setting("SPOIL_TURNS", 1); ++turn)
    for (const std::vector<size_t>& shared : share(members, road_->journeys)) {
      std::string what;
      reply_ = real;
      // The way depends on the member's index, the action and the turn: member 3 of fun.getNotice,
      // which has 13 characters, gets 16 % kWays, and the next turn moves it on by one.
      for (const size_t i : shared)
        what += " " + spoiling::spoil(reply_, members[i], (i + action_.size() + turn) % spoiling::kWays);
      deliver(what);
    }
  std::fprintf(stderr, "%s: %zu members; so far %d deliveries, %d journeys\n", action_.c_str(),
               members.size(), deliveries_, journeys_);
}

// When a request or its answer is lost, either nothing differs afterwards or the player has been told, and he
// can ask again. When it is refused, nothing differs.
void Spoiled::loseAction() {
  for (const auto& [trouble, what] : {std::pair{Trouble::Dropped, " is lost"},
                                      {Trouble::AnswerLost, " loses its answer"},
                                      {Trouble::Denied, " is refused"}}) {
    SCOPED_TRACE(action_ + what);
    restoreWorld();
    if (action_ != "init.getUserinfo") logIn();
    // What was sent before is forgotten first, so that the count speaks for this walk and not for
    // an earlier one.
    const auto walk = [&] {
      forgetSent();
      road_->go(*this);
      settle();
      ASSERT_GT(server().countRequests(action_), 0u) << "It was not sent. To be seen:\n" << seen();
    };
    server().spoil(action_, trouble);
    losing_ = true;
    ASSERT_NO_FATAL_FAILURE(walk());
    losing_ = false;
    // Both are read before leadHome, which may close the dialog that they ask about.
    const bool told = sees("lostConnection"), reloads = Director::shared().paused();
    ASSERT_NO_FATAL_FAILURE(leadHome());
    DvGM::shared()->setLightBuilding(nullptr);
    if (trouble == Trouble::Denied && !reloads && !road_->once) {  // nothing shows it as done
      ASSERT_NO_FATAL_FAILURE(walk());
      ASSERT_NO_FATAL_FAILURE(leadHome());
    }
    if (!told) expectNothingLost();
    // An obstacle whose clearing goes on cannot be cleared again.
    if (!told || reloads || action_ == "user.stopRecycleObstacle") continue;
    ASSERT_NO_FATAL_FAILURE(walk());
  }
}

void Spoiled::onEachRoad(const std::function<void()>& test) {
  if (GetParam().phone) GetParam().phone(*this);
  editAccount([](Json::Value& d) {  // each troop is built at each log-in
    for (Json::Value& troop : d["s"]) troop["_c"] = std::min(troop["_c"].asInt(), 2);
  });
  keepWorld();
  const std::pair fresh{world_, began_};
  for (const Road& road : GetParam().roads) {
    road_ = &road;
    // Each road starts from the world as it was before any given, so that no road's preparations
    // reach the next.
    std::tie(world_, began_) = fresh;
    restoreWorld();
    given.greeted = false;
    if (road.given) road.given(*this);
    keepWorld();
    for (const std::string& action : road.actions) action_ = action, test();
  }
}

TEST_P(Spoiled, EachMemberInTurn) {
  onEachRoad([this] { spoilAction(); });
}
TEST_P(Spoiled, ALostOrRefusedRequestIsNoSuccess) {
  onEachRoad([this] { loseAction(); });
}

// The names come from operator<< for District, so they must differ from each other and hold only
// letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(Replies, Spoiled, testing::ValuesIn(Spoiled::districts()),
                         testing::PrintToStringParamName());

// Checks one direction only: a road whose action has no handler is no failure here.
TEST(SpoiledReplies, EveryActionWithAHandlerHasItsRoad) {
  std::set<std::string> reached;
  for (const District& district : Spoiled::districts())
    for (const Road& road : district.roads) reached.insert(road.actions.begin(), road.actions.end());
  for (const std::string& action : routedActions())
    EXPECT_TRUE(reached.contains(action)) << action << " has no row in Roads.cpp";
}
