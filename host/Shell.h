// Runs the game on a desktop: folders, window, stand-in servers, and the input script when there is one.
// Under a script all time, the wall clock included, moves on by a sixtieth of a second a frame.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "backend/Backend.h"
#include "host/Options.h"
#include "host/Script.h"
#include "host/Window.h"

namespace host {

class Shell {
 public:
  bool open(const std::vector<std::string>& arguments);
  const std::string& folder() const { return folder_; }  // the player's; ends in "/"
  const Window& window() const { return window_; }
  backend::Backend* servers() const { return servers_.get(); }  // null when the options name others
  std::string javaAnswer(const std::string& method) const;  // what the options say to a question of Java's

  // Finishes the last frame and waits until another one is due; false at the end.
  bool next();
  [[noreturn]] void close();

 private:
  bool scripted() const { return !options_.script.empty(); }
  bool openFolder();
  bool openScript();
  void openServers();
  void tellOfOldAccounts() const;
  void runScript();
  bool nextOfWindow();
  void setPaused(bool paused);

  Options options_;
  std::string folder_;
  bool ownFolder_ = false;  // made for this run, and removed after it
  Window window_;
  std::unique_ptr<backend::Backend> servers_;

  std::optional<Script> script_;
  bool paused_ = false, failed_ = false, started_ = false;
};

}  // namespace host
