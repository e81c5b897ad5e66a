/*
 * Directs the host to the test's own servers before the stage is set up, and passes time in whole
 * frames, waiting for the servers after each.
 */
#include "tests/game/StartStage.h"

void StartStage::SetUp() {
  host::useServers(server);
  Stage::SetUp();
}

void StartStage::play(float seconds) {
  for (int left = static_cast<int>(seconds * 60); left > 0; --left) {
    frame();
    waitForServers();
  }
}
