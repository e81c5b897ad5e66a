#include "tests/game/StartStage.h"

#include <algorithm>
#include <filesystem>
#include <thread>

#include "Classes/core/ServerSettings.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "engine/system/HttpClient.h"
#include "engine/system/Java.h"
#include "engine/system/Settings.h"
#include "engine/system/UpdateManager.h"

void StartStage::SetUp() {
  Files::shared().setPackagedDirectory(std::filesystem::absolute("build/content").string() + "/");
  Files::shared().setWritableDirectory(device.path());
  Settings::shared().load(device.path() + "preferences.json");
  ServerSettings& servers = ServerSettings::shared();
  servers.apiHost = servers.serverListHost = server.apiHost();
  servers.contentServer = "http://" + server.apiHost();
  java = {{"Dovrane.getPackagename", "android_mm"},
          {"Dovrane.getUserid", "ada"},
          {"Dovrane.getVersonName", "3.5"}};
  Java::setStandIn(
      [this](const std::string& method, const std::vector<std::string>&) { return java[method]; });
  watchLog([this](const std::string& line) { logged.push_back(line); });
  Stage::SetUp();
}

void StartStage::TearDown() {
  HttpClient::shared().dropAll();
  Stage::TearDown();
  watchLog(nullptr);
  Java::setStandIn(nullptr);
}

void StartStage::play(float seconds) {
  for (int left = static_cast<int>(seconds * 60); left > 0; --left) {
    frame();
    waitForServers();
  }
}

void StartStage::waitForServers() {
  while (HttpClient::shared().busy() || UpdateManager::busy())
    std::this_thread::sleep_for(std::chrono::microseconds(200));
}

bool StartStage::wasLogged(const std::string& line) const {
  return std::find(logged.begin(), logged.end(), line) != logged.end();
}
