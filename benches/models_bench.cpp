// What a log-in costs: filling the models of the own base, and its HUD, from a large reply.
#include <filesystem>

#include "Classes/core/DvConfig.h"
#include "Classes/core/DvGM.h"
#include "Classes/core/Json.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/map/GameBackground.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/net/chat/SocketHandler.h"
#include "benches/Bench.h"
#include "engine/draw/Image.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Files.h"

namespace {

// Builds one large reply in memory and feeds it to the same base again and again, so neither a
// server nor the making of the reply is timed. largeReply() takes its names from the game's own
// configuration, which is why main() sets the content folder first. The background and the base
// are created once and outlive all runs. Each run empties the background, hands in the reply, lets
// the scheduler go on for five steps and drains the pool.
Json::Value at(int64_t number) { return static_cast<Json::Int64>(number); }

// Every kind of troops and missiles, 40 heroes deployed where there is room, 500 pieces of equipment.
Json::Value largeReply() {
  const DvConfig* config = DvConfig::shared();
  Json::Value reply;
  // A reference into the reply: all that follows is written below its "d".
  Json::Value& info = reply["d"];
  info["reg"]["flag"] = 1;
  info["u"] = json::parse(R"({"id": 7, "name": "ada", "level": 40, "xp": 90000, "gold": 5})");
  const auto equipment = json::members(config->getEquipConfig());
  for (int i = 1; i <= 500; ++i) {
    Json::Value& item = info["a"]["equipment"][std::to_string(i)];
    // The remainder goes round the list of names, so 500 pieces can be made from any smaller
    // number of kinds. The levels go round from 1 to 9 in the same way.
    item["name"] = equipment[static_cast<size_t>(i) % equipment.size()];
    item["level"] = at(1 + i % 9);
  }
  int worn = 0;
  for (const std::string& type : json::members(config->getSoldierConfig())) {
    Json::Value& troop = info["s"]["soilders." + type];
    troop["level"] = 5;
    for (const char* line : {"d", "df", "l", "s"}) {
      troop["attr"][line]["_p"] = 3;
      troop["attr"][line]["base"] = 100;
      // Counts on over all lines and types, 1 to 4 for the first type and 5 to 8 for the second,
      // so no two values are the same.
      troop["attr"][line]["equipment"] = ++worn;
    }
  }
  for (const std::string& kind : json::members(config->getMissileConfig()))
    info["missile"]["d"]["missile." + kind]["l"] = 3;
  for (int i = 0; i < 40; ++i) {
    const std::string roster = i % 2 ? "h1" : "h2", id = std::to_string(1000 + i);
    const auto types = json::members(json::at(config->getHeroesConfig(), "data", roster));
    Json::Value& hero = info["hero"]["d"][roster]["data"][id];
    hero["c"] = types[static_cast<size_t>(i) % types.size()];
    hero["l"] = 10;
    hero["life"]["v"] = 50;
    hero["command"]["lv"] = 5;
    // All 40 heroes are owned, but only the first six are deployed, in places 1 to 6.
    if (i >= 6) continue;
    Json::Value& deployed = info["hero"]["deploy"][std::to_string(i + 1)];
    deployed["hid"] = id;
    deployed["type"] = roster;
    deployed["c"] = hero["c"];
  }
  return reply;
}

}  // namespace

int main() {
  SocketHandler::second = 0;  // the wait for the chat server is no work
  Files::shared().setPackagedDirectory(std::filesystem::absolute("build/content").string() + "/");
  Image::setPackKey(ServerSettings::shared().textureKey);
  ServerSettings::shared().apiHost = "127.0.0.1:1";  // nobody answers there
  const Json::Value reply = largeReply();
  const RefPtr<GameBackground> background = GameBackground::create();
  const RefPtr<PlayerBody> base = PlayerBody::create();
  bench::row("log-in's models", bench::fastest([&] {
               background->removeAll();  // the HUD of the run before
               base->getUserInfoEnd(reply);
               // Work that the reply puts off to later frames belongs to the log-in, so it is run
               // inside the timed part.
               for (int frame = 0; frame < 5; ++frame) Scheduler::shared().advance(0.01f);
               // Drained in every run, or the objects of 50 log-ins would pile up.
               ReleasePool::drain();
             }),
             "ms");
}
