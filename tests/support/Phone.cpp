/*
 * Puts the engine's process-wide services into the state of a fresh phone and takes the hooks out
 * again at the end. The constructor points files and settings at the temporary folder, then
 * installs one callback that records Java calls and one that collects log lines. The destructor
 * drops the HTTP requests before it removes both callbacks.
 */
#include "tests/support/Phone.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "engine/system/HttpClient.h"
#include "engine/system/Java.h"
#include "engine/system/Settings.h"
#include "tests/support/Stage.h"

namespace support {

Phone::Phone() {
  usePackagedResources();
  engine::Files::shared().setWritableDirectory(folder.path());
  engine::Settings::shared().load(folder.path() + "preferences.json");
  engine::Java::setStandIn([this](const std::string& method, const std::vector<std::string>& arguments) {
    std::string& call = calls_[method].emplace_back();
    for (const std::string& argument : arguments)
      call += (&argument == arguments.data() ? "" : ",") + argument;
    // A method that is not in the table gets an empty answer, and an empty entry in it.
    return java[method];
  });
  // The callback shares ownership of the lines and does not capture this, so a late log line still
  // finds its mutex.
  engine::watchLog([lines = logged_](const std::string& line) {
    const std::lock_guard lock(lines->mutex);
    lines->all.push_back(line);
  });
}

Phone::~Phone() {
  engine::HttpClient::shared().dropAll();
  engine::watchLog(nullptr);
  engine::Java::setStandIn(nullptr);
}

std::vector<std::string> Phone::logged() const {
  const std::lock_guard lock(logged_->mutex);
  return logged_->all;
}

void Phone::forgetLogged() {
  const std::lock_guard lock(logged_->mutex);
  logged_->all.clear();
}

bool Phone::wasLogged(const std::string& part) const {
  return std::ranges::any_of(logged(), [&](const std::string& line) { return line.find(part) != line.npos; });
}

std::vector<std::string> Phone::javaCalls(const std::string& method) const {
  const auto found = calls_.find(method);
  return found == calls_.end() ? std::vector<std::string>() : found->second;
}

}  // namespace support
