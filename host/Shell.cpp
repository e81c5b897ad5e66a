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

#include "Classes/core/ServerSettings.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Renderer.h"
#include "engine/nodes/EditBox.h"
#include "engine/scene/Director.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/HttpClient.h"
#include "engine/system/Java.h"
#include "engine/system/Settings.h"
#include "engine/system/UpdateManager.h"

namespace host {

using engine::Clock;
using engine::Director;
using engine::Files;
using engine::Surface;

namespace {

constexpr int64_t kScriptBegins = 1'700'000'000;  // seconds since 1970; the same for every run
constexpr unsigned kLongestFrame = 100;           // seconds; requests give up earlier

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
  if (!openScript() || !openFolder() || !window_.open(options_.width, options_.height, options_.headless))
    return false;
  window_.onSeen = [this](bool seen) { setPaused(!seen); };
  openServers();
  return true;
}

bool Shell::openScript() {
  if (!scripted()) return true;
  std::ifstream file(options_.script);
  std::stringstream text;
  text << file.rdbuf();
  std::string fault = file ? "" : "it can't be read";
  if (auto steps = file ? readScript(text.str(), fault) : std::nullopt) {
    steps_ = std::move(*steps);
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
  engine::Settings::shared().load(folder_ + "preferences.json");
  if (!options_.language.empty()) engine::Device::setLanguage(options_.language);
  return true;
}

void Shell::openServers() {
  ServerSettings& settings = ServerSettings::shared();
  std::string host = options_.backend;
  if (host.empty()) {
    backend::Options servers;
    servers.settingsPath = Files::shared().packagedDirectory() + "settings.json";
    servers.clock = Clock::seconds;
    servers.account = options_.player;
    servers.statePath = folder_ + "servers.json";
    servers_ = std::make_unique<backend::Backend>(servers);
    host = servers_->apiHost();
    settings.chatPort = servers_->chatPort();
  } else if (const size_t scheme = host.find("://"); scheme != std::string::npos) {
    host = host.substr(scheme + 3);
  }
  while (host.ends_with("/")) host.pop_back();
  settings.apiHost = settings.serverListHost = host;
  settings.contentServer = "http://" + host;
  settings.chatHost = host.substr(0, host.find(':'));
}

bool Shell::next() {
  if (started_) {
    if (!shot_.empty()) saveShot();
    if (!scripted()) window_.show();
  }
  // The first launch chooses English; without a choice the texts follow the device.
  if (!started_ && !options_.language.empty()) engine::Settings::shared().setText("language", "");
  started_ = true;
  if (!window_.readEvents(!scripted())) {
    failed_ = scripted();
    return false;
  }
  return !scripted() ? nextOfWindow() : nextOfScript();
}

bool Shell::nextOfWindow() {
  while (paused_) {
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    if (!window_.readEvents(true)) return false;
  }
  return !Director::shared().ended();
}

bool Shell::nextOfScript() {
  alarm(kLongestFrame);
  while (!failed_) {
    if (framesLeft_ > 0) {
      waitForAnswers();
      --framesLeft_;
      Clock::advance(kFrameSeconds);
      if (paused_) continue;  // time passes, and nobody draws
      Director::shared().setDrawing(!shot_.empty());
      return true;
    }
    if (step_ == steps_.size()) return false;
    if (Director::shared().ended()) {
      std::fprintf(stderr, "The game has ended before its script.\n");
      failed_ = true;
    } else {
      perform(steps_[step_++]);
    }
  }
  return false;
}

// What was asked of the servers is answered before the clock moves on, however long it takes.
void Shell::waitForAnswers() {
  while (engine::HttpClient::busy() || engine::UpdateManager::busy())
    std::this_thread::sleep_for(std::chrono::microseconds(200));
}

void Shell::perform(const Step& step) {
  switch (step.kind) {
    case Step::Kind::Frames:
      framesLeft_ = step.number;
      break;
    case Step::Kind::Down:
      touch(Surface::Finger::Down, step);
      break;
    case Step::Kind::Move:
      touch(Surface::Finger::Moved, step);
      break;
    case Step::Kind::Up:
      touch(Surface::Finger::Up, step);
      break;
    case Step::Kind::Type:
      if (!engine::EditBox::current()) engine::log("type: no field is being edited");
      engine::EditBox::typed(step.text);
      break;
    case Step::Kind::Shot:
      shot_ = step.text;
      framesLeft_ = 1;
      break;
    case Step::Kind::Pause:
      setPaused(true);
      break;
    case Step::Kind::Resume:
      setPaused(false);
      break;
    case Step::Kind::Quit:
      step_ = steps_.size();
      break;
  }
}

// The script speaks in design points, a surface in pixels.
void Shell::touch(Surface::Finger what, const Step& step) {
  const engine::Point origin = Director::shared().toDesign(0, 0), one = Director::shared().toDesign(1, 1);
  Surface::touch(
      what, step.number,
      {(step.where.x - origin.x) / (one.x - origin.x), (step.where.y - origin.y) / (one.y - origin.y)});
}

void Shell::setPaused(bool paused) {
  if (paused == paused_) return;
  paused_ = paused;
  if (paused) return Surface::paused();
  Surface::resumed();
  engine::Java::run("com/pexal/dovrane/Dovrane", "resumed");
}

void Shell::saveShot() {
  std::ofstream file(shot_, std::ios::binary);
  file << engine::Renderer::shared().readPixels().encodePng();
  file.close();
  if (!file) {
    std::fprintf(stderr, "%s can't be written.\n", shot_.c_str());
    failed_ = true;
  }
  shot_.clear();
}

void Shell::close() {
  alarm(0);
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
