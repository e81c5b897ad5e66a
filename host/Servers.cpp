#include "host/Servers.h"

#include <thread>

#include "Classes/core/ServerSettings.h"
#include "backend/Backend.h"
#include "engine/system/HttpClient.h"
#include "engine/system/UpdateManager.h"

namespace host {

void useServers(std::string address) {
  if (const size_t scheme = address.find("://"); scheme != std::string::npos) address.erase(0, scheme + 3);
  while (address.ends_with("/")) address.pop_back();
  ServerSettings& settings = ServerSettings::shared();
  settings.apiHost = settings.serverListHost = address;
  settings.contentServer = "http://" + address;
  settings.chatHost = address.substr(0, address.find(':'));
}

void useServers(const backend::Backend& servers) {
  useServers(servers.apiHost());
  ServerSettings::shared().chatPort = servers.chatPort();
  ServerSettings::shared().updatePublicKey = servers.updateKey();
}

void waitForServers() {
  while (engine::HttpClient::busy() || engine::UpdateManager::busy())
    std::this_thread::sleep_for(std::chrono::microseconds(200));
}

}  // namespace host
