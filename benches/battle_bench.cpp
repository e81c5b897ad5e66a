// 200 units against the largest base, with the real pictures; and the path search on that base.
#include <queue>

#include "Classes/MainLoadingLayer.h"
#include "Classes/battle/PathingObject.h"
#include "Classes/buildings/DVBuildingSystem.h"
#include "Classes/map/BaseBody.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/map/MapLayer.h"
#include "benches/Bench.h"
#include "benches/Game.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"
#include "host/Servers.h"
#include "host/player/Player.h"
#include "tests/support/Commander.h"

namespace {

using bench::need;
using bench::workedMilliseconds;

// Plays the same battle several times, each from the same two saved accounts and the same random
// seed, so that the runs can be compared. main() copies both accounts once; begin() puts the
// copies back and lets attack() lead the player home and out again. measureFrames() plays a whole
// battle with drawing off and times each frame. One more battle is then begun for the path search,
// which needs the base still untouched, and for measureDrawing(), which plays that battle to its
// end.
constexpr int kRuns = 3;
constexpr float kSecondsBetweenDrops = 0.03f;
constexpr const char* kEnemy = "neighbour10";
// The account is put back by name and attacked by number: both constants must mean the same base,
// or the battles would run against one that is never reset.
constexpr int kEnemyId = 10010;

// The c entries add up to 198 and the two h entries make it 200; the three m entries come on top.
const support::Army kArmy = {{"c1", 40},  {"c2", 40},  {"c3", 12},  {"c4", 20},  {"c5", 10},   {"c6", 12},
                             {"c7", 10},  {"c8", 6},   {"c9", 8},   {"c10", 10}, {"c101", 10}, {"c102", 6},
                             {"c103", 4}, {"c104", 4}, {"c105", 3}, {"c106", 3}, {"h1", 1},    {"h2", 1},
                             {"m1", 1},   {"m2", 1},   {"m5", 1}};

// Works from the first start as well as from a finished battle: backHome() is called only while a
// battle runs, and the wait also covers the loading.
RefPtr<support::Commander> attack(host::Player& player) {
  DvGM* game = DvGM::shared();
  if (BattleLogic::running()) game->backHome();
  need(player.waitUntil(
           [&] { return !MainLoadingLayer::instance() && game->getisMyHome() && !BattleLogic::running(); },
           30),
       "coming home");
  player.wait(3);
  // Seeded only now, because the time spent at home may use up a varying count of random numbers.
  Random::seed(1);
  game->gotoGhostHouseByFid(kEnemyId, false, 0, 0, 0);
  need(player.waitUntil([] { return BattleLogic::running(); }, 10), "the attack");
  player.wait(3);
  return support::Commander::create();
}

// A scale below 1 centres on the map point (0, 0), any other on (0, -12).
void zoom(float scale) {
  MapLayer* map = shownBody()->getMapLayer();
  map->setScale(scale);
  map->getZoomController()->centerOnPoint(support::mapPoint(0, scale < 1 ? 0 : -12));
}

// Draws one frame of zero seconds, so that the battle stands still while it is counted, and
// switches drawing off again for the steps in between.
int drawCalls() {
  Director::shared().setDrawing(true);
  Director::shared().frame(0);
  Director::shared().setDrawing(false);
  return Renderer::shared().drawCalls();
}

struct Times {
  double speed, worstFrame;
};

// Speed is battle time over processor time: 60 seconds of battle computed in 3 give 20. Only the
// work of this thread counts.
Times measureFrames(RefPtr<support::Commander> commander) {
  double played = 0, worked = 0, worst = 0;
  commander->dropAll(kSecondsBetweenDrops);
  for (; !commander->isOver(); played += host::kFrameSeconds * 1000) {
    // The clock moves by the same step as the frame, outside the timed part, so that code reading
    // the clock and code given the seconds agree.
    Clock::advance(host::kFrameSeconds);
    const double before = workedMilliseconds();
    Director::shared().frame(host::kFrameSeconds);
    const double frame = workedMilliseconds() - before;
    worked += frame;
    worst = std::max(worst, frame);
  }
  commander->end();
  return {played / worked, worst};
}

// Prints the highest numbers that any second of the battle reaches.
void measureDrawing(host::Player& player, support::Commander* commander) {
  // Each maximum is kept on its own, so the three may come from different seconds.
  int far = 0, near = 0;
  size_t textureBytes = 0;
  for (commander->dropAll(kSecondsBetweenDrops); !commander->isOver(); player.wait(1)) {
    zoom(shownBody()->getMapLayer()->getZoomController()->getOptimalZoomOutLimit());
    far = std::max(far, drawCalls());
    zoom(1.5f);
    near = std::max(near, drawCalls());
    textureBytes = std::max(textureBytes, Texture::totalBytes());
  }
  bench::row("battle/draw calls", far, "");
  bench::row("battle/draw calls, near", near, "");
  bench::row("battle/textures", static_cast<double>(textureBytes) / (1 << 20), "MB");
}

// What the way to the nearest building of the category costs, by the same rules as in the game's search.
int dijkstra(Point start, Category wanted) {
  Grid& grid = Grid::shared();
  using Entry = std::pair<int, const PathingObject*>;
  // With std::greater the cheapest entry is on top; the default would give the dearest.
  std::priority_queue<Entry, std::vector<Entry>, std::greater<>> open;
  std::vector<int> cost(grid.cells.size(), INT_MAX);
  const auto costOf = [&](const PathingObject* cell) -> int& { return cost[cell - grid.cells.data()]; };
  const PathingObject* first = &grid.nearest(Pathing::fromISO(start));
  // The assignment yields the cost it stores, so the cell's record and its queue entry cannot
  // differ.
  open.emplace(costOf(first) = 0, first);
  while (!open.empty()) {
    const auto [g, cell] = open.top();
    open.pop();
    // A cell is queued again whenever a cheaper way to it is found. Its older, dearer entries stay
    // in the queue and are passed over here.
    if (g > costOf(cell)) continue;
    for (int way = 0; way < PathingObject::kWays; ++way) {
      const PathingObject* next = cell->neighbours[way];
      if (!next) continue;
      // The search ends beside the building: the cost is that of the last cell before it, without
      // the step into it.
      if (next->category == wanted) return g;
      // Odd ways cost 10 and even ones 14, the usual whole numbers for a straight and a diagonal
      // step. Two odd steps and an even one make 34, plus the extra cost of the cells entered.
      const int through = g + (way % 2 ? 10 : 14) + next->extraCost;
      if (through < costOf(next)) open.emplace(costOf(next) = through, next);
    }
  }
  return -1;
}

void measurePathSearch() {
  std::vector<Point> starts;
  // 22 values of along with two starts each give 44 starts along two edges; with three categories
  // a run makes 132 searches, by which the time is divided.
  for (int along = -22; along < 22; along += 2)
    starts.insert(starts.end(), {support::mapPoint(along, -22), support::mapPoint(21, along)});
  // Being volatile, it keeps the compiler from dropping searches whose result nobody uses.
  volatile size_t sink = 0;
  const auto timeOf = [&](auto search) {
    return bench::fastest([&] {
             for (const Point start : starts)
               for (const char* wanted : {"basement", "storage", "tower"}) sink = search(start, wanted);
           }) /
           static_cast<double>(starts.size() * 3);
  };
  const double own = timeOf([](Point start, const char* wanted) {
    return Pathing::getPath(static_cast<int>(start.x), static_cast<int>(start.y), 0, {wanted}, -1, -1, true,
                            false, 1)
        .size();
  });
  bench::row("path search", own, "ms", timeOf([](Point start, const char* wanted) {
               return dijkstra(start, categoryNamed(wanted).id);
             }));
}

}  // namespace

int main() {
  bench::Game game;
  backend::Backend& server = game.server;
  host::Player& player = game.player;

  Json::Value attacker, defender;
  server.withAccount("ada", [&](Json::Value& account) {
    support::giveArmy(account, kArmy, 8);
    attacker = account;
  });
  server.withAccount(kEnemy, [&](Json::Value& account) { defender = account; });

  const auto begin = [&] {
    // Comes before the accounts are put back, so that work left from the last battle cannot change
    // the fresh copies.
    host::waitForServers();
    server.withAccount("ada", [&](Json::Value& account) { account = attacker; });
    server.withAccount(kEnemy, [&](Json::Value& account) { account = defender; });
    return attack(player);
  };

  // The start values lose against any real run. The best speed and the best worst frame may come
  // from different runs.
  Times best{.speed = 0, .worstFrame = 1e9};
  for (int run = 0; run < kRuns; ++run) {
    const Times times = measureFrames(begin());
    best = {std::max(best.speed, times.speed), std::min(best.worstFrame, times.worstFrame)};
  }
  bench::row("battle/speed", best.speed, "x");
  bench::row("battle/worst frame", best.worstFrame, "ms");
  const RefPtr<support::Commander> commander = begin();
  measurePathSearch();
  measureDrawing(player, commander);
}
