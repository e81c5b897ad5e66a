// What the player asked for on the command line of ./play.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "host/Identity.h"

namespace host {

struct Options {
  bool help = false;  // the usage is asked for, and no game
  bool headless = false;
  bool log = false;                // all of the game's log, not only its warnings
  int width = 1280, height = 720;  // pixels of the window
  std::string script;              // file of the input script
  std::string backend;             // "HOST:PORT" of running servers; empty: the shell starts its own
  std::string player;              // what the shell's own servers give a new account; empty: "beginner"
  std::string data;                // the player's folder
  std::string language;
  Identity identity;
  std::string resources = "build/content";

  static const char* usage();
  // Returns nothing, and says why on the standard error, when the arguments make no sense.
  static std::optional<Options> read(const std::vector<std::string>& arguments);
};

}  // namespace host
