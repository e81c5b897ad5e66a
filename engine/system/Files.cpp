/*
 * Finds, reads and replaces files below a set of directories. Look-ups pass through fullPath,
 * which tries a relative name in each search path in turn and takes an absolute one only below the
 * writable directory or a directory that was once searched. Writing by name ends in replace, which
 * swaps in a finished copy. The packaged directory brings a resources.json, from which the answers
 * of density and fonts come.
 */
#include "engine/system/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "engine/base/Log.h"
#include "engine/system/JsonText.h"

namespace engine {
namespace {

// Makes the path absolute and ends it in "/", so that others can be compared with it.
std::string directoryPath(const std::string& path) {
  // Empty means "not set" to the callers; further down, an empty result would become "/", the root
  // of the disk.
  if (path.empty()) return path;
  std::error_code error;
  std::string whole = std::filesystem::absolute(path, error).lexically_normal().string();
  if (whole.empty() || whole.back() != '/') whole += '/';
  return whole;
}

// Looks at whole parts between slashes: "a/../b" leads up, "a..b/c" does not.
bool leadsUp(std::string_view name) {
  for (size_t start = 0; start <= name.size();) {
    size_t end = std::min(name.find('/', start), name.size());
    if (name.substr(start, end - start) == "..") return true;
    start = end + 1;
  }
  return false;
}

bool isFile(const std::string& path) {
  struct stat info;
  return stat(path.c_str(), &info) == 0 && S_ISREG(info.st_mode);
}

bool writeAll(int file, std::string_view bytes) {
  while (!bytes.empty()) {
    ssize_t written = ::write(file, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    // One call may take fewer bytes than it was given; the next round writes the rest.
    bytes.remove_prefix(static_cast<size_t>(written));
  }
  return true;
}

// A rename changes the directory, not the file, so the new name can be lost in a crash until the
// directory itself is flushed. Failure is ignored, as the file is already in place.
void syncDirectory(const std::string& path) {
  int directory = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (directory < 0) return;
  fsync(directory);
  close(directory);
}

}  // namespace

Files& Files::shared() {
  static Files files;
  return files;
}

void Files::setPackagedDirectory(std::string path) {
  const std::string old = packaged_;
  packaged_ = directoryPath(path);
  auto paths = paths_;
  // The new directory goes to the end of the list, so those put before it still win.
  std::erase(paths, old);
  paths.push_back(packaged_);
  // Must come before the read below: fullPath refuses an absolute path whose directory is not yet
  // among the roots.
  setSearchPaths(std::move(paths));

  density_ = 1;
  densities_.clear();
  fonts_.clear();
  const std::string list = packaged_ + "resources.json";
  if (!isFile(list)) return warn("no %s: pictures count one pixel a point", list.c_str());
  const Json::Value resources = parseJsonObject(read(list).value_or(""));
  if (const Json::Value& density = resources["density"]; density.isNumeric() && density.asFloat() > 0)
    density_ = density.asFloat();
  else
    warn("%s: no density", list.c_str());
  const Json::Value& folders = resources["densities"];
  for (const std::string& folder : folders.isObject() ? folders.getMemberNames() : std::vector<std::string>{})
    if (folders[folder].isNumeric() && folders[folder].asFloat() > 0)
      densities_.emplace_back(folder, folders[folder].asFloat());
  for (const Json::Value& font : resources["fonts"])
    if (font.isString()) fonts_.push_back(font.asString());
}

float Files::density(std::string_view name) const {
  // The name as it reads inside the resource folder, however it was spelled.
  std::string plain = std::filesystem::path(name).lexically_normal().string();
  // Directories may lie inside each other, so the longest one that fits is cut off: with roots
  // "/a/" and "/a/b/", "/a/b/ui/x.png" becomes "ui/x.png".
  size_t root = plain.starts_with(writable_) ? writable_.size() : 0;
  for (const std::string& known : roots_)
    if (plain.starts_with(known)) root = std::max(root, known.size());
  plain.erase(0, root);
  // Sorted by name, so the longest match comes last.
  for (auto entry = densities_.rbegin(); entry != densities_.rend(); ++entry)
    if (plain.starts_with(entry->first)) return entry->second;
  return density_;
}

void Files::setWritableDirectory(std::string path) {
  writable_ = directoryPath(path);
  std::error_code error;
  std::filesystem::create_directories(writable_, error);
  if (error) warn("cannot make %s: %s", writable_.c_str(), error.message().c_str());
}

bool Files::claimWritableDirectory() {
  // The lock lasts as long as its descriptor is open. The old one is closed first, or claiming the
  // same directory again would collide with this process's own lock.
  if (claim_ >= 0) close(claim_);
  claim_ = open(writable_.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  // A disk that knows no locks keeps nobody from playing.
  return claim_ < 0 || flock(claim_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

void Files::setSearchPaths(std::vector<std::string> paths) {
  paths_.clear();
  for (const std::string& path : paths) {
    const std::string directory = directoryPath(path);
    // A repeated directory keeps its first place, which is how putFirst moves a known one to the
    // front.
    if (directory.empty() || std::ranges::count(paths_, directory)) continue;
    paths_.push_back(directory);
    // Roots are never removed, so a full path found earlier stays valid after its directory leaves
    // the search.
    if (!std::ranges::count(roots_, directory)) roots_.push_back(directory);
  }
}

void Files::putFirst(const std::string& directory) {
  auto paths = paths_;
  paths.insert(paths.begin(), directory);
  setSearchPaths(std::move(paths));
}

// The closing "/" of each directory makes the prefix exact: "/data/game/" does not fit
// "/data/game2/x". An empty writable_ would fit every path.
bool Files::isKnownPath(const std::string& path) const {
  return (!writable_.empty() && path.starts_with(writable_)) ||
         std::ranges::any_of(roots_, [&](const std::string& root) { return path.starts_with(root); });
}

std::string Files::fullPath(std::string_view name) const {
  if (name.empty()) return "";
  const std::string text(name);
  // A zero byte would end the name early in the system calls, which would then open another file
  // than the one checked here.
  if (leadsUp(name) || name.find('\0') != name.npos || (name[0] == '/' && !isKnownPath(text))) {
    warn("refused file name %s", text.c_str());
    return "";
  }
  if (name[0] == '/') return isFile(text) ? text : "";
  for (const std::string& directory : paths_)
    if (std::string path = directory + text; isFile(path)) return path;
  return "";
}

std::optional<std::string> Files::read(std::string_view name) const {
  const std::string path = fullPath(name);
  if (path.empty()) return std::nullopt;
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return std::nullopt;
  std::string bytes;
  struct stat info;
  // The size is just a hint for the memory; reading goes on until the file ends.
  if (fstat(file, &info) == 0) bytes.reserve(static_cast<size_t>(info.st_size));
  char part[65536];
  ssize_t count;
  while ((count = ::read(file, part, sizeof part)) > 0 || (count < 0 && errno == EINTR))
    if (count > 0) bytes.append(part, static_cast<size_t>(count));
  close(file);
  if (count < 0) {
    warn("cannot read %s: %s", path.c_str(), std::strerror(errno));
    return std::nullopt;
  }
  return bytes;
}

// Leaves the order of the search paths aside, so a directory put first there does not matter here.
std::string Files::newestPath(std::string_view name) const {
  if (!name.empty() && name[0] == '/') return fullPath(name);
  for (const std::string& directory : {writable_, packaged_})
    if (!directory.empty())
      if (std::string path = fullPath(directory + std::string(name)); !path.empty()) return path;
  return "";
}

bool Files::write(std::string_view name, std::string_view bytes) const {
  const bool whole = !writable_.empty() && name.starts_with(writable_);
  if (writable_.empty() || name.empty() || leadsUp(name) || name.find('\0') != name.npos ||
      (name[0] == '/' && !whole)) {
    warn("refused to write %s", std::string(name).c_str());
    return false;
  }
  return replace(whole ? std::string(name) : writable_ + std::string(name), bytes);
}

bool Files::replace(const std::string& path, std::string_view bytes) {
  const std::string directory = std::filesystem::path(path).parent_path().string();
  std::error_code error;
  if (!directory.empty()) std::filesystem::create_directories(directory, error);

  // The copy lies beside its target because a rename is atomic only within one file system.
  std::string fresh = path + ".XXXXXX";
  const int file = mkostemp(fresh.data(), O_CLOEXEC);
  // The bytes must reach the disk before the rename, or a crash could leave the name on an
  // incomplete file.
  bool done = file >= 0 && writeAll(file, bytes) && fsync(file) == 0;
  // Kept at once, since close and unlink may change errno.
  int reason = errno;
  if (file >= 0) {
    close(file);
    if (done && std::rename(fresh.c_str(), path.c_str()) != 0) {
      done = false;
      reason = errno;
    }
    if (!done) unlink(fresh.c_str());
  }
  if (done)
    syncDirectory(directory.empty() ? "." : directory);
  else
    warn("cannot write %s: %s", path.c_str(), std::strerror(reason));
  return done;
}

// Without dots and slashes, a name that passes stays a single part of a path.
bool Files::isPlainName(std::string_view name) {
  return !name.empty() && std::ranges::all_of(name, [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
  });
}

}  // namespace engine
