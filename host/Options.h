// What the player asked for on the command line of ./play.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace host {

struct Options {
  bool headless = false;
  int width = 1280, height = 720;  // pixels of the window
  std::string script;              // file of the input script
  std::string backend;             // "http://HOST:PORT" of running servers; empty: the shell starts its own
  std::string player = "new";      // what the shell's own servers give a new account: "new" or "rich"
  std::string data;                // the player's folder
  std::string language;
  std::string resources = "build/content";

  static const char* usage();
  // Nothing, and a line on the standard error, when the arguments make no sense.
  static std::optional<Options> read(const std::vector<std::string>& arguments);
};

}  // namespace host
