// Play-throughs among other players.
#pragma once

#include <thread>

#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/NetAccount.h"
#include "Classes/map/CurrentBody.h"
#include "Classes/ui/main/HudSlots.h"
#include "backend/Backend.h"
#include "engine/base/Text.h"
#include "engine/scene/Director.h"
#include "tests/play/Play.h"

class Social : public Play {
 protected:
  static constexpr int kOwnAlliance = 57, kWren = 10007;

  // Waits for what other threads bring in real time: chat lines and photos.
  void await(const std::function<bool()>& done, Here here = Here::current()) {
    for (int tries = 0; tries < 4000 && !done(); ++tries) {
      std::this_thread::sleep_for(std::chrono::milliseconds(3));
      wait(0.1, 0.1);
    }
    waitUntil(done, 0.1, here);
  }
  void awaitSight(const Target& target, Here here = Here::current()) {
    await([&] { return sees(target); }, here);
  }

  void expectVisitOf(int id, Here here = Here::current()) {
    waitUntil([=] { return !ownBaseIsShown() && shownAccount() && shownAccount()->getGameId() == id; }, 10,
              here);
    wait(2);
  }

  // The next request of the action gets this "d".
  void answerWith(const std::string& action, const Json::Value& data) {
    Json::Value reply;
    reply["c"] = 1, reply["t"] = now(), reply["s"]["u"]["action"] = action, reply["d"] = data;
    server().misbehave(action, {.body = json::compact(reply)});
  }
};
