// The game's own windows, opened by taps for the second time: the longest frame from the tap until the window
// stands with the server's answer in it, up to the hand-over to the graphics card.
#include <vector>

#include "Classes/ui/main/HudSlots.h"
#include "benches/Bench.h"
#include "benches/Game.h"
#include "engine/draw/Renderer.h"

namespace {

using host::tag;

struct Road {
  const char* name;
  std::vector<host::Target> taps;  // from the base; the last one opens the window
};

const Road kRoads[] = {
    {"shop", {tag(hud::kShopMenu)}},
    {"shop's goods", {tag(hud::kShopMenu), "baowu"}},
    {"attack menu", {tag(hud::kAttackMenu)}},
    {"battle log", {tag(hud::kBattleLogMenu)}},
    {"smithy", {tag(hud::kSmithyMenu)}},
    {"settings", {tag(hud::kSettingsMenu)}},
    {"messages", {tag(hud::kMessagesMenu)}},
    {"achievements", {tag(hud::kAchievementsMenu), "achievement"}},
    {"sign-in", {tag(hud::kSignInMenu)}},
    {"arena", {tag(hud::kArenaMenu)}},
    {"vip", {tag(hud::kVipMenu)}},
    {"rankings", {"icon_glass.png"}},
    // From here on a building stays selected, and its bar hides the lower buttons.
    {"upgrade", {"barracks.b1", "action_upgrade"}},
    {"barracks", {"barracks.b1", "action_train"}},
    {"training centre", {"techcenter.tc1", "action_research"}},
    {"hero hall", {"herohall.h1", "action_commander"}},
    {"command centre", {"commandCenter.cc", "action_commandercenter"}},
    {"alliance", {"bastion.b1", "action_alliance"}},
};

void press(host::Player& player, const host::Target& target) {
  const bool done = player.press(target);
  bench::need(done, player.fault());
}

double longestFrame(host::Player& player, const host::Target& opener) {
  Renderer& renderer = Renderer::shared();
  double longest = 0, began = 0;
  player.afterFrame = [&] {
    Director::shared().running()->visit(renderer, Transform{});
    // Before the first frame the player was looking for the button.
    if (began > 0) longest = std::max(longest, bench::workedMilliseconds() - began);
    renderer.flush();
    began = bench::workedMilliseconds();
  };
  press(player, opener);
  player.afterFrame = nullptr;
  return longest;
}

double openAndClose(host::Player& player, const Road& road) {
  for (size_t i = 0; i + 1 < road.taps.size(); ++i)
    if (!player.canPress(road.taps[i + 1])) press(player, road.taps[i]);
  player.wait(1);
  const double longest = longestFrame(player, road.taps.back());
  press(player, "head_cancel.png");
  player.wait(1);
  return longest;
}

}  // namespace

int main() {
  bench::Game game;
  bench::need(game.player.expect("#140", 30), "the log-in");
  for (const char* greeting : {"#140/100", "#129/100"}) press(game.player, greeting);
  for (const Road& road : kRoads) {
    openAndClose(game.player, road);
    bench::row(std::string("open/") + road.name,
               std::min(openAndClose(game.player, road), openAndClose(game.player, road)), "ms");
  }
}
