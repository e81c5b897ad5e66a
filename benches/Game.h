// The whole game for a bench: a rich player in his base, against the stand-in servers, in simulated time.
#pragma once

#include <cstdio>
#include <cstdlib>
#include <string>

#include "Classes/DovraneApp.h"
#include "backend/Backend.h"
#include "engine/base/Clock.h"
#include "engine/scene/Director.h"
#include "engine/system/Files.h"
#include "host/Servers.h"
#include "host/player/Player.h"
#include "tests/support/Offscreen.h"
#include "tests/support/Phone.h"
#include "tests/support/Stage.h"

namespace bench {

// Starts the application without a window, against a Backend in the same process, and gives a
// bench a player to drive it with. The order of the members is the order of set-up: options()
// fixes time and chance before the server, the application and the player are made, and only then
// does the constructor open the surface and start the Director. Each step that can fail goes
// through need(), which ends the process.
inline void need(bool done, const std::string& what) {
  if (done) return;
  std::fprintf(stderr, "failed: %s\n", what.c_str());
  // Leaves without running destructors, since the game may be only half set up here.
  std::_Exit(1);
}

struct Game {
  static constexpr int kWidth = 1138, kHeight = 640;

  Game() : server(options()) {
    host::useServers(server);
    player.staysAwake = true;
    need(support::openOffscreen(kWidth, kHeight), "OpenGL");
    engine::Director::shared().start(&application, kWidth, kHeight);
    engine::Director::shared().setDrawing(false);
  }
  ~Game() {
    // This body runs before the members are destroyed, so the server and the application still
    // exist while the scenes end.
    host::waitForServers();
    support::endScenes();
  }

  const support::Phone phone;
  backend::Backend server;
  DovraneApp application;
  host::Player player;

 private:
  static backend::Options options() {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    support::holdTimeAndChance();
    backend::Options options;
    options.settingsPath = engine::Files::shared().packagedDirectory() + "settings.json";
    options.clock = engine::Clock::seconds;
    options.account = "rich";
    return options;
  }
};

}  // namespace bench
