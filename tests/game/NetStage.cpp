/*
 * Ties a test to a server of its own. Setting up starts the server on the game's held clock,
 * points the game at it and then creates the NetAPI; tearing down drops the open requests before
 * the server goes. Replies reach the game in two ways: answered() runs frames while real requests
 * are out, and hear() calls the completion handler directly with a made-up response. Afterwards
 * the tests read what the server received and which labels and dialogs the scene holds.
 */
#include "tests/game/NetStage.h"

#include <thread>

#include "Classes/core/DvGM.h"
#include "Classes/core/ServerSettings.h"
#include "Classes/map/PlayerBody.h"
#include "Classes/ui/common/SmallDialog.h"
#include "engine/base/Clock.h"
#include "engine/nodes/Label.h"
#include "engine/system/HttpClient.h"
#include "host/Servers.h"

void NetStage::SetUp() {
  Stage::SetUp();
  backend::Options options;
  options.clock = Clock::seconds;
  server = std::make_unique<backend::Backend>(options);
  host::useServers(*server);
  net = NetAPI::create("ada", ServerSettings::shared().accessWord);
}

void NetStage::TearDown() {
  HttpClient::shared().dropAll();
  server = nullptr;
  Stage::TearDown();
}

// Returns early when the game is halted, so requests may still be open then; resume and call it
// again to go on. The limit of 30 seconds is real time, because the game's own clock is held.
void NetStage::answered() {
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
  while (HttpClient::shared().awaited() && !halted()) {
    ASSERT_LT(std::chrono::steady_clock::now(), end) << "no answer";
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    frame(0);
  }
}

void NetStage::logIn() {
  PlayerBody::create();
  answered();
  ASSERT_EQ(net->getTimeStamp(), Clock::seconds());
  frames(10, 0);  // the base is built
}

void NetStage::hear(const std::string& body, int status) {
  HttpResponse response;
  response.status = status;
  response.ok = status == 200;
  response.body = body;
  NetAPI::shareInstance()->onHttpRequestCompleted(response);
}

void NetStage::hear(const Json::Value& reply) { hear(json::compact(reply)); }

Json::Value NetStage::success(const std::string& action, const Json::Value& data) {
  Json::Value reply;
  reply["c"] = 1;
  reply["s"]["u"]["action"] = action;
  reply["d"] = data;
  return reply;
}

std::vector<backend::ApiRequest> NetStage::sent(const std::string& action) const {
  std::vector<backend::ApiRequest> found;
  for (const backend::ApiRequest& request : server->requests())
    if (request.action == action) found.push_back(request);
  return found;
}

std::string NetStage::toastShown() {
  std::string text;
  for (const auto& child : scene()->children())
    if (const auto* label = dynamic_cast<Label*>(child.get())) text = label->text();
  return text;
}

std::string NetStage::dialogShown() {
  std::string text;
  for (const auto& child : scene()->children())
    if (const auto* dialog = dynamic_cast<SmallDialog*>(child.get())) text = dialog->getSmallLabel()->text();
  return text;
}
