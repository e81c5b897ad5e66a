// The start-up's tests: a device that has never run the game, its Java side, and stand-in servers.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/Prelude.h"
#include "backend/Backend.h"
#include "tests/support/Stage.h"
#include "tests/support/TempFolder.h"

class StartStage : public support::Stage {
 protected:
  void SetUp() override;
  void TearDown() override;

  // Frames of a sixtieth of a second; what was asked of the servers is answered in between.
  static void play(float seconds);
  static void waitForServers();
  bool wasLogged(const std::string& line) const;

  backend::Backend server;
  support::TempFolder device;
  std::map<std::string, std::string> java;  // answers by "Class.method"
  std::vector<std::string> logged;
};
