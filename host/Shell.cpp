#include "host/Shell.h"

#include <unistd.h>

#include <clocale>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <thread>

#include "Classes/core/Platform.h"
#include "Classes/core/SettingKeys.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/Director.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/Java.h"
#include "engine/system/Settings.h"
#include "host/Servers.h"

namespace host {

using engine::Clock;
using engine::Director;
using engine::Files;
using engine::Surface;

namespace {

constexpr const char* kAccounts = "servers.json";  // what the shell's own servers keep in the player's folder
constexpr int64_t kScriptBegins = 1'700'000'000;   // seconds since 1970; the same for every run
constexpr unsigned kLongestFrame = 100;            // seconds; requests give up earlier
constexpr int kNeighboursTurn = 600;               // seconds
constexpr double kFarewell = 3;                    // seconds for what the game still sends when it is closed

void hangs(int) {
  const char text[] = "The game hangs: no frame has ended for 100 seconds.\n";
  if (write(STDERR_FILENO, text, sizeof text - 1) < 0) _exit(4);
  _exit(3);
}

std::string playersFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  const char* home = std::getenv("HOME");
  return data && *data ? std::string(data) + "/dovrane"
                       : std::string(home ? home : ".") + "/.local/share/dovrane";
}

}  // namespace

bool Shell::open(const std::vector<std::string>& arguments) {
  // The Java machine takes over the user's locale, and with it a comma in place of the decimal point.
  std::setlocale(LC_NUMERIC, "C");
  const auto options = Options::read(arguments);
  if (!options) return false;
  options_ = *options;
  if (options_.help) {
    std::puts(Options::usage());
    std::fflush(nullptr);
    _exit(0);
  }
  engine::showLog(options_.log);
  if (!openScript() || !openFolder() || !window_.open(options_.width, options_.height, options_.headless))
    return false;
  window_.onSeen = [this](bool seen) { setPaused(!seen); };
  openServers();
  return true;
}

bool Shell::openScript() {
  if (!scripted()) return true;
  if (std::filesystem::is_directory(options_.script)) {
    std::fprintf(stderr, "%s is a folder, not a script.\n", options_.script.c_str());
    return false;
  }
  std::ifstream file(options_.script);
  std::stringstream text;
  text << file.rdbuf();
  std::string fault = file ? "" : "it can't be read";
  if (file) script_ = Script::read(text.str(), fault);
  if (script_) {
    std::signal(SIGALRM, hangs);
    engine::Random::seed(1);
    return true;
  }
  std::fprintf(stderr, "%s: %s\n", options_.script.c_str(), fault.c_str());
  return false;
}

bool Shell::openFolder() {
  namespace fs = std::filesystem;
  std::error_code error;
  folder_ = options_.data.empty() ? playersFolder() : options_.data;
  if (options_.headless && scripted() && options_.data.empty()) {
    std::string fresh = fs::temp_directory_path(error).string() + "/dovrane.XXXXXX";
    ownFolder_ = mkdtemp(fresh.data()) != nullptr;
    folder_ = fresh;
  }
  fs::create_directories(folder_, error);
  folder_ = fs::absolute(folder_, error).string() + "/";
  if (access(folder_.c_str(), W_OK) != 0) {
    std::fprintf(stderr, "%s can't be written.\n", folder_.c_str());
    return false;
  }
  // A folder that is kept holds times of its last run, so there the clock must not go back.
  if (scripted()) Clock::hold(ownFolder_ ? kScriptBegins * 1'000'000 : Clock::microseconds());

  Files::shared().setPackagedDirectory(fs::absolute(options_.resources, error).string() + "/");
  Files::shared().setWritableDirectory(folder_);
  if (!Files::shared().claimWritableDirectory()) {
    std::fprintf(stderr, "Dovrane is already running with the folder %s.\n", folder_.c_str());
    return false;
  }
  for (const char* own : {kAccounts, "user"}) Files::shared().guard(folder_ + own);
  engine::Settings::shared().load(folder_ + "preferences.json");
  if (!options_.language.empty()) engine::Device::setLanguage(options_.language);
  return true;
}

void Shell::tellOfOldAccounts() const {
  if (options_.player.empty()) return;
  if (!options_.backend.empty())
    std::fprintf(stderr, "--player has no effect: the servers at %s decide.\n", options_.backend.c_str());
  else if (std::filesystem::exists(folder_ + kAccounts))
    std::fprintf(stderr, "--player has no effect: %s has its player. --data names another folder.\n",
                 folder_.c_str());
}

void Shell::openServers() {
  tellOfOldAccounts();
  if (!options_.backend.empty()) return useServers(options_.backend);
  backend::Options servers;
  servers.settingsPath = Files::shared().packagedDirectory() + "settings.json";
  servers.clock = Clock::seconds;
  servers.account = options_.player.empty() ? "beginner" : options_.player;
  servers.statePath = folder_ + kAccounts;
  servers.turnSeconds = kNeighboursTurn;
  servers_ = std::make_unique<backend::Backend>(servers);
  useServers(*servers_);
}

std::string Shell::javaAnswer(const std::string& method) const { return options_.identity.answers()[method]; }

bool Shell::next() {
  if (started_) window_.show();
  // The first launch chooses English; without a choice the texts follow the device.
  if (!started_ && !options_.language.empty()) engine::Settings::shared().lend(setting::kLanguage, "");
  started_ = true;
  if (!scripted()) return window_.readEvents(true) && nextOfWindow();
  runScript();
  return false;
}

bool Shell::nextOfWindow() {
  while (paused_) {
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    if (!window_.readEvents(true)) return false;
  }
  return !Director::shared().ended();
}

// The script runs the frames itself, and draws only for its shots.
void Shell::runScript() {
  Director::shared().setDrawing(false);
  Player player;
  player.afterFrame = [this] {
    alarm(kLongestFrame);
    engine::Java::run(kMainActivity, "giveAnswers");
    if (window_.readEvents(false)) return;
    failed_ = true;
    close();
  };
  script_->onPause = [this](bool paused) { setPaused(paused); };
  alarm(kLongestFrame);
  const std::string fault = script_->run(player);
  failed_ = !fault.empty();
  std::fflush(stdout);
  if (failed_) std::fprintf(stderr, "%s: %s\n", options_.script.c_str(), fault.c_str());
}

void Shell::setPaused(bool paused) {
  if (paused == paused_) return;
  paused_ = paused;
  if (paused) return Surface::paused();
  Surface::resumed();
  engine::Java::run(kMainActivity, "resumed");
}

void Shell::close() {
  alarm(0);
  // As on a phone, the game goes to the background first, and sends what the player did last.
  setPaused(true);
  waitForServers(kFarewell);
  servers_.reset();
  engine::Settings::shared().flush();
  if (const auto& missing = engine::Pictures::shared().missing(); !missing.empty()) {
    std::printf("Asked for and missing:\n");
    for (const std::string& name : missing) std::printf("  %s\n", name.c_str());
  }
  std::error_code error;
  if (ownFolder_) std::filesystem::remove_all(folder_, error);
  // As on a phone, the process ends with everything in place: nothing is taken apart behind the game's back.
  std::fflush(nullptr);
  _exit(failed_ ? 1 : 0);
}

}  // namespace host
