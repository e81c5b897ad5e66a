// The start-up's tests: a device that has never run the game, its Java side, and stand-in servers.
#pragma once

#include "Classes/core/Prelude.h"
#include "backend/Backend.h"
#include "host/Servers.h"
#include "tests/support/Phone.h"
#include "tests/support/Stage.h"

using host::waitForServers;

class StartStage : public support::Stage {
 protected:
  void SetUp() override;

  // Runs frames of a sixtieth of a second; what was asked of the servers is answered in between.
  static void play(float seconds);

  backend::Backend server;
  support::Phone phone;
};
