/*
 * Points the game's server settings at an address or at the shell's own servers, and waits for
 * open requests and updates up to a time limit.
 */
#include "host/Servers.h"

#include <thread>

#include "Classes/core/ServerSettings.h"
#include "backend/Backend.h"
#include "engine/system/HttpClient.h"
#include "engine/system/UpdateManager.h"

namespace host {

void useServers(const std::string& address) {
  ServerSettings& settings = ServerSettings::shared();
  settings.apiHost = settings.serverListHost = address;
  settings.contentServer = "http://" + address;
  // "localhost:8080" gives "localhost"; the chat port is not touched here.
  settings.chatHost = address.substr(0, address.find(':'));
}

void useServers(const backend::Backend& servers) {
  useServers(servers.apiHost());
  ServerSettings::shared().chatPort = servers.chatPort();
  ServerSettings::shared().updatePublicKey = servers.updateKey();
}

// The time is counted in steps, since the game's clock may be held.
void waitForServers(double mostSeconds) {
  constexpr double kStep = 200e-6;
  // A limit of 0.01 seconds makes about 50 steps. Infinity less a step stays infinity, so the
  // default has no limit.
  for (double left = mostSeconds; left > 0 && (engine::HttpClient::busy() || engine::UpdateManager::busy());
       left -= kStep)
    std::this_thread::sleep_for(std::chrono::duration<double>(kStep));
}

}  // namespace host
